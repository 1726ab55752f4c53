#pragma once

#include <string>

class Message;

// A text that rises over the player, from so far above the head.
void showChange(const std::string& text, int lift, int direction, int color);

// The small creature at the player's side takes part in some gains.
void flashCompanion(int companionId);

// The player's HP and KI, with a text that tells the change.
void readOwnHp(Message& message);
void readOwnMp(Message& message);
