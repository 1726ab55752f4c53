#pragma once

#include "graphics/image.h"

// The hand that shows the player where to go or what to press.
const ImagePtr& guideHand();

// The arrow that shows the way to what is farther, or what can be changed.
const ImagePtr& guideArrow();
