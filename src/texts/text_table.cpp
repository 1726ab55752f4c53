/*
 * Marks the table as loaded only after filling, so isLoaded does not run ahead of the texts.
 */
#include "texts/text_table.h"

#include "texts/text_loader_vi.h"

void TextTable::load(int region) {
  regionIndex = region;
  TextLoaderVi::fill(*this);
  isLoaded = true;
}
