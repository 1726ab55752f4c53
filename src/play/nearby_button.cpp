/*
 * Keeps a menu button over the focused player while both stand close together. update() creates,
 * moves or removes the command, and its presence is what tap() and paint() go by, so update() has
 * to run before them. The command's position is the button's centre on the screen.
 */
#include "play/nearby_button.h"

#include <algorithm>
#include <cstdlib>

#include "graphics/canvas.h"
#include "net/map_id.h"
#include "panel/panel_screen.h"
#include "play/touch_buttons.h"
#include "play/world_screen.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/screen.h"
#include "world/camera.h"
#include "world/char/own_char.h"
#include "world/effects/name_labels.h"
#include "world/map/tile_map.h"

namespace {
constexpr int SIZE = 34;
}

void NearbyButton::update() {
  const OwnChar& own = Char::getOwnChar();
  const TileMap& map = TileMap::instance();
  const CharPtr other = own.focus.character.lock();
  const bool possible = other && other->charId >= 0 && own.x > 100 && own.x < map.pixelWidth - 100 &&
                        !own.gateAtFeet() && !own.isInDuel() && !map.hasSpectators() &&
                        map.mapId != MapId::GREAT_ARENA && !PanelScreen::instance().commandList.empty() &&
                        !WorldScreen::instance().timedPrompt;
  // The button stays up to a distance of 59 sideways and 39 up or down; one more removes it.
  if (!possible || std::abs(own.x - other->x) > 59 || std::abs(own.y - other->y) > 39) {
    command.reset();
    return;
  }
  // An existing command is kept and only moved, so its state isn't lost from one update to the
  // next.
  if (!command)
    command = std::make_shared<Command>(TextTable::instance().captionMenu,
                                        [] { WorldScreen::instance().openPlayerMenu(); });
  const Camera& camera = Camera::instance();
  // Half the size is kept free at the right, because x is the centre of the button; the line below
  // does the same at the top.
  command->x = std::min(other->x - camera.x, camera.freeRight() - SIZE / 2);
  command->y = std::max(other->y - other->bodyHeight - camera.y - 30, NameLabels::FREE_TOP + SIZE / 2);
}

void NearbyButton::tap() const {
  // The local copy keeps the command alive while it runs, even if the action leads to the member
  // being reset.
  if (const auto button = command; button && button->takeTap()) button->perform();
}

void NearbyButton::paint(Canvas& g) const {
  if (!command) return;
  constexpr int touched = 20;
  const Camera& camera = Camera::instance();
  // The camera is added again, since painting happens in the world's coordinates.
  const int x = command->x + camera.x, y = command->y + camera.y;
  g.drawImage(TouchButtons::chatImage(Screen::shared().keyTouch == touched), x, y,
              Canvas::HCENTER | Canvas::VCENTER);
  // Wants the upper left corner, while the picture above is placed by its centre.
  NameLabels::instance().placeBox(command.get(), g, x - SIZE / 2, y - SIZE / 2, SIZE, SIZE);
}
