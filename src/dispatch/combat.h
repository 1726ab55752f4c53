#pragma once

class Char;

// Plays a skill animation by its number, on the ground or in the air. Unknown numbers do nothing.
void showSkill(Char& character, int skillPaint);
