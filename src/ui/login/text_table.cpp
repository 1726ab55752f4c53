/*
 * Notes the region, fills the table, and only then flags the texts as loaded.
 */
#include "ui/login/text_table.h"

#include "core/game_canvas.h"
#include "ui/login/text_loader_vi.h"

void TextTable::load(int region) {
  regionIndex = region;
  TextLoaderVi::fill(*this);
  GameCanvas::getInstance().textsLoaded = true;
}
