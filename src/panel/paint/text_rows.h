#pragma once

#include <cstdint>
#include <string>

class Canvas;
class PanelScreen;

// Rows of the lists that hold texts.
namespace text_rows {
void paintGround(Canvas& g, const PanelScreen& panel, int row, int y);
void paintCaption(Canvas& g, const PanelScreen& panel, const std::string& text, int row,
                  int y);  // in the middle
void paintText(Canvas& g, const PanelScreen& panel, const std::string& text, int row,
               int y);                                          // from the left
void paintNewMark(Canvas& g, const PanelScreen& panel, int y);  // blinks
// A BaseValue with its picture; the text stands `textY` below the row's top.
void paintBaseValue(Canvas& g, const PanelScreen& panel, int value, int64_t points, int y, int textY);
}  // namespace text_rows
