/*
 * Draws a figure from three body parts, each placed by the pose of the frame.
 */
#include "ui/login/char_figure.h"

#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "world/char/frame_parts.h"
#include "world/world_screen.h"

void CharFigure::paint(Canvas& g, int frame, int x, int y) const {
  const FramePose& pose = framePose(frame);
  const auto paintPart = [&](int id, const PartPlace& place) {
    const BodyPart* part = WorldScreen::shared().part(id);
    // A part that is not there, or has too few images for this pose, is left out and the others
    // still appear.
    if (!part || place.image >= static_cast<int>(part->images.size())) return;
    const PartImage& image = part->images[place.image];
    // place.dy counts upwards from the feet and image.dy downwards: y 100, place.dy 30 and
    // image.dy 2 give 72.
    SmallImageTable::paint(g, image.imageId, x + place.dx + image.dx, y - place.dy + image.dy, 0, 0);
  };
  paintPart(head, pose.head);
  paintPart(leg, pose.leg);
  paintPart(body, pose.body);
}
