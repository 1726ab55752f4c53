#pragma once

class Message;

// Puts everything that a map entry lists onto the map, and finishes the entry.
void readMapObjects(Message& message);
