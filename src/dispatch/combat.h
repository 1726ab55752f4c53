#pragma once

class ByteReader;
class Char;

// Plays a skill animation by its number, on the ground or in the air. Unknown numbers do nothing.
void showSkill(Char& character, int skillPaint);

// Somebody begins or ends to fight other players.
void changeFightMode(ByteReader& in);
