#pragma once

#include "graphics/image.h"

class Canvas;

// Paints a shadow that lies on the ground and doesn't hang over an edge.
void paintGroundShadow(Canvas& g, const ImagePtr& shadow, int x, int y, int lift = 0);
// The same for characters and big mobs, which some maps show with their whole shadow.
void paintFigureShadow(Canvas& g, const ImagePtr& shadow, int x, int y, int lift = 0);

// Back to the whole view, after something was painted in a part of it.
void clipToWorldView(Canvas& g);
