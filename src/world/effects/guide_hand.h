#pragma once

#include "graphics/image.h"

// The hand that shows the player where to go or what to press.
const ImagePtr& guideHand();
