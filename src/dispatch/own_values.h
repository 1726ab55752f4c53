#pragma once

class Message;

// The player's HP and KI, with a text that tells the change.
void readOwnHp(Message& message);
void readOwnMp(Message& message);
