/*
 * Hands out the star pictures, one set for each client.
 */
#include "world/item/star_images.h"

#include "base/client.h"

const StarImages& StarImages::instance() { return perClient<StarImages>(); }
