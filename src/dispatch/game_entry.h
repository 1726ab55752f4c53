#pragma once

class Message;

// Everything about the player's character, sent when it enters the game.
void readOwnChar(Message& message);
