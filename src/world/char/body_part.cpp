/*
 * Looks up a picture of a body part and paints it for a facing; an unknown part or picture is
 * skipped silently.
 */
#include "world/char/body_part.h"

#include "graphics/small_image_table.h"
#include "world/game_tables.h"

const PartImage* partImage(int partId, const PartPlace& place) {
  const BodyPart* part = GameTables::instance().part(partId);
  return part && place.image < static_cast<int>(part->images.size()) ? &part->images[place.image] : nullptr;
}

void paintPart(Canvas& g, int partId, const PartPlace& place, int x, int y, const Side& side) {
  const PartImage* image = partImage(partId, place);
  if (!image) return;
  // Facing left, a summed offset of 5 leads to x - 5, which mirrors the figure about x. The
  // place's dy counts upward, the picture's downward.
  SmallImageTable::paint(g, image->imageId, x + side.sign * (place.dx + image->dx), y + image->dy - place.dy,
                         side.transform, side.anchor);
}
