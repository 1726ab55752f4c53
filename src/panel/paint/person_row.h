#pragma once

#include <string>

class Canvas;
class Char;
class PanelScreen;
class TextFont;

// Rows of the lists of people: a face, a name and a line about them.
namespace person_row {
constexpr int FACE_WIDTH = 24, TEXT_X = 29;

void paintGround(Canvas& g, const PanelScreen& panel, int row, int y);
void paintFace(Canvas& g, const PanelScreen& panel, int headPart, int avatar, int y);  // avatar -1: the head
void paintLines(Canvas& g, const PanelScreen& panel, int y, const std::string& name, const TextFont& nameFont,
                const std::string& line, const TextFont& lineFont);
void paintNobody(Canvas& g, const PanelScreen& panel, const std::string& text, int dy = 0);
}  // namespace person_row
