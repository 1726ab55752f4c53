#pragma once

#include <string>

#include "graphics/image.h"

// What the server has written and the player has not read yet. It waits until he can, also beyond the end of
// the login: it may tell why that has ended.
void addUnreadText(const std::string& text, const ImagePtr& picture = nullptr);
void showUnreadTexts();
