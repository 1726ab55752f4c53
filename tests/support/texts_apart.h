#pragma once

#include <string>

#include "engine/run.h"

// Where its letters are, without the empty space above and below them.
engine::TextPlace lettersOf(engine::TextPlace place);

// Nothing that the last frame says lies upon something else, down to a height.
void expectTextsApart(const std::string& where, int bottom);
