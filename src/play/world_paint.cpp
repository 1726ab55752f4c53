/*
 * Paints one frame of the world from back to front. A flash may take over the whole frame;
 * otherwise the backdrop comes first, then the canvas is moved to the map for things, people and
 * what covers them, and at last it goes back to screen coordinates for the HUD. The painters rely
 * on the translation that their caller left, so the order of calls decides position as well as
 * depth. The left edge is laid out in one function that both the timers and the clan names read,
 * which keeps them clear of each other.
 */
#include <algorithm>

#include "automation/mod_settings.h"
#include "base/clock.h"
#include "base/guarded.h"
#include "clan/clan_book.h"
#include "engine/platform.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "net/map_id.h"
#include "panel/panel_screen.h"
#include "play/analog_stick.h"
#include "play/mod/mod_status_panel.h"
#include "play/scoreboard.h"
#include "play/status_bars.h"
#include "play/world_screen.h"
#include "texts/text_table.h"
#include "texts/times.h"
#include "ui/chat_text_field.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/char/clan.h"
#include "world/char/own_char.h"
#include "world/char/status_pictures.h"
#include "world/effects/bg_effect.h"
#include "world/effects/dust.h"
#include "world/effects/effect_layers.h"
#include "world/effects/effect_list.h"
#include "world/effects/float_texts.h"
#include "world/effects/hit_sparks.h"
#include "world/effects/name_labels.h"
#include "world/effects/overlay_object.h"
#include "world/effects/screen_effects.h"
#include "world/item/ground_item.h"
#include "world/item/item_timer.h"
#include "world/map/bg_item.h"
#include "world/map/hint_popup.h"
#include "world/map/scenery.h"
#include "world/map/tile_map.h"
#include "world/map/transport.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/npc/npc_char.h"
#include "world/player_options.h"
#include "world/talk/npc_talk.h"
#include "world/talk/server_text.h"
#include "world/talk/speech_bubble.h"

namespace {

constexpr int CENTER = Canvas::HCENTER | Canvas::VCENTER;

// Kept through perClient, so the image loaded in one frame is still there in the next.
struct Backdrop {
  ImagePtr image;
};

const GameCanvas& canvas() { return GameCanvas::instance(); }

// Nobody else is painted while a shop is open.
bool showsOthers() {
  const PanelScreen& panel = PanelScreen::instance();
  return !panel.isShown || (panel.type != PanelScreen::TYPE_SHOP && panel.type != PanelScreen::TYPE_MARKET);
}

template <class T>
void paintEach(const std::vector<std::shared_ptr<T>>& list, Canvas& g) {
  for (const auto& thing : list) thing->paint(g);
}

// Asks only whether a shop or market panel hides the others, not whether a character is in view.
// The own character is left to the callers, who paint it even then.
template <class Function>
void forVisibleChars(Function&& paint) {
  if (!showsOthers()) return;
  for (const CharPtr& character : MapThings::instance().chars) paint(*character);
}

void paintSpeech(Canvas& g, const Char& speaker) {
  if (speaker.speech) speaker.speech->paint(g, speaker.x, speaker.y - speaker.bodyHeight, speaker.direction);
}

// The predicate picks the depth, so one list serves several passes: layer 2 behind the people, 3
// and then the higher ones in front of them.
void paintDecorations(Canvas& g, auto isOnLayer) {
  for (BgItem& decoration : TileMap::instance().decorations) {
    if (decoration.imageId != -1 && isOnLayer(decoration.layer)) decoration.paint(g);
  }
}

// One map repeats its nearest scenery along the ground.
void paintGroundStrip(Canvas& g) {
  constexpr int aboveEnd = 70;
  const TileMap& map = TileMap::instance();
  const ImagePtr& strip = Scenery::instance().nearestLayer();
  const int width = Image::getWidth(strip);
  // A width of 0 must not reach the loop, where x would never grow.
  if (map.mapId != MapId::CLOUD_ISLAND || width == 0) return;
  for (int x = 0; x <= map.pixelWidth; x += width) {
    g.drawImage(strip, x, map.pixelHeight - Image::getHeight(strip) - aboveEnd);
  }
}

// Beams of light that move a little faster than the map.
void paintLightRow(Canvas& g) {
  const TileMap& map = TileMap::instance();
  const Camera& camera = Camera::instance();
  constexpr int darkTileSet = 28, gap = 50, top = -20;
  if (Canvas::shared().zoom < 2 || ScreenEffects::instance().isDark() || BgEffect::hasRain() ||
      map.tileSetId == darkTileSet || !map.lightImage) {
    return;
  }
  const int width = Image::getWidth(map.lightImage), height = Image::getHeight(map.lightImage);
  // A map narrower than one beam still gets one. With beams 100 wide, a map of 1500 gets 1500 /
  // 150 = 10.
  const int count = std::max(1, map.pixelWidth / (width + gap));
  // The beams hang from -20 down to height - 20; with the camera below that, none can be seen.
  if (camera.y > height + top) return;
  for (int i = 0; i < count; i++) {
    // The canvas is already moved by the camera, and half of camera.x comes off on top: when the
    // camera goes 100 to the right, a beam goes 150 to the left on the screen.
    const int x = i * (width + gap) - camera.x / 2 + 100;
    if (x + width >= camera.x && x <= camera.x + canvas().width) g.drawImage(map.lightImage, x, top);
  }
}

// Asked by the gauge's painter and by leftEdge(), so the room below the button is kept exactly
// when the gauge is painted. A value left in gorvoGauge has no effect on other maps.
bool isGorvoGaugeShown() {
  const int mapId = TileMap::instance().mapId;
  return WorldScreen::shared().gorvoGauge != 0 && (mapId == MapId::GORVO_HALL || mapId == MapId::GORVO_PEAK);
}

// Under the menu button stand, from the top: timers, the digits of a draw, the server's text. The names of
// clan members, at both edges, begin below the timers.
struct LeftEdge {
  static constexpr int TIMER_HEIGHT = 12;
  int iconsX, iconsY, timersX, timersY, digitsY, textY, clanY;
};

// Each of them stands further right where the stick is in its way.
int besideStick(int y, int height) {
  const AnalogStick& stick = *WorldScreen::shared().buttons.stick;
  return PlayerOptions::instance().hasStick ? stick.besideStick(0, 0, y, height) : 0;
}

LeftEdge leftEdge(const DigitRoll& digits) {
  constexpr int underButton = 84, underGauge = 112, iconsHeight = 38, besideButton = 32;
  const bool hasIcons = !ItemTimer::shared().icons.empty();
  const int count = static_cast<int>(ItemTimer::shared().texts.size());
  const int top = isGorvoGaugeShown() ? underGauge : underButton;
  // Without icons the timers start at 84 - 24 = 60, beside the menu button: two of them end at 84
  // and push nothing down, a third moves the end to 96. With icons and no gauge they start at 84 +
  // 38 = 122, and two end at 146.
  const int timersY = hasIcons ? top + iconsHeight : underButton - 2 * LeftEdge::TIMER_HEIGHT;
  const int end = std::max(top, timersY + count * LeftEdge::TIMER_HEIGHT);
  const int x = besideStick(top, end - top);

  const ModStatusPanel::ClockLine clock = ModStatusPanel::clock();
  // Two spans overlap when each begins before the other ends. With the clock at 90, 14 high, and
  // the timers ending at 96, the digits would run into it and go down to 104.
  const bool meetsClock = end < clock.y + clock.height && clock.y < end + DigitRoll::HEIGHT;
  const int digitsY = meetsClock ? clock.y + clock.height : end;
  const int underSongs =
      Client::current().isSecond() ? 88 : 110;  // the second client has no buttons for them
  // The text keeps room for the digits only while they are shown. The clan names start no higher
  // than underSongs, even when the timers end above it.
  return {.iconsX = x,
          .iconsY = top,
          .timersX = x + (hasIcons ? 5 : besideButton),
          .timersY = timersY,
          .digitsY = digitsY,
          .textY = 1 + (digits.isShown() ? digitsY + DigitRoll::HEIGHT : end),
          .clanY = std::max(underSongs, end)};
}

// In the lower left corner; on phones, where the stick has that, beside the other clock.
void paintServerClock(Canvas& g) {
  constexpr int globalRegion = 1, gap = 6;
  if (TextTable::instance().regionIndex != globalRegion) return;
  // A positive offset means that the local clock is ahead: at 5000 the text shows the time five
  // seconds before the local one.
  const std::string time = clockText(Clock::currentTimeMillis() - WorldScreen::shared().serverClockOffset);
  const TextFont& font = TextFont::mediumWhite();
  int x = 10, y = canvas().height - 65;
  if (engine::phone().isPhone) {
    const ModStatusPanel::ClockLine clock = ModStatusPanel::clock();
    x = clock.x + clock.width + gap;
    // Puts the lower edge of this text level with that of the other clock, whatever their heights.
    y = clock.y + clock.height - font.getHeight();
  }
  font.drawStringShadowed(g, time, x, y, TextFont::LEFT, TextFont::mediumBrown());
}

void paintWhite(Canvas& g) {
  g.setColor(0xFFFFFF);
  g.fillRect(0, 0, canvas().width, canvas().height);
}

}  // namespace

// Taking away the current translation leads to 0 from wherever the painters before have moved, so
// this can be called at any point. The translation goes first because the clip is given in
// translated coordinates. The clip's height grows by what it starts above the screen, so its lower
// edge stays at the canvas height.
void WorldScreen::resetToScreen(Canvas& g) {
  constexpr int above = 200;  // what hangs over the top edge
  g.translate(-g.getTranslateX(), -g.getTranslateY());
  g.setClip(0, -above, canvas().width, canvas().height + above);
}

void WorldScreen::paint(Canvas& g) {
  // Counted anew for each frame, also for one that a flash takes over.
  OverlayObject::shared().smallEffects = 0;
  if (paintFlash(g)) return;
  NameLabels::instance().clear();
  paintBackdrop(g);
  translateToMap(g);
  paintBehindPeople(g);
  paintPeople(g);
  paintInFrontOfPeople(g);
  paintArenaEvent(g);
  BgEffect::paintFog(g);
  paintLightRow(g);
  FloatTexts::instance().paint(g);
  paintTaskArrow(g);
  statusBars.paint(g, StatusBars::view());
  // The map's translation ends here; the experience line and all after it count from the corner of
  // the screen.
  resetToScreen(g);
  paintExpLine(g);
  // A covered world loses its buttons, banner and left edge, but keeps the experience line and the
  // scoreboard.
  if (!ScreenEffects::instance().isCovered) paintOverWorld(g);
  Scoreboard::instance().paint(g);
  EffectLayers::paint(EffectLayers::instance().screen, g);
}

// A lasting flash shows only the own character, its bars and its buttons on white. True when the frame is
// done.
bool WorldScreen::paintFlash(Canvas& g) {
  const ScreenEffects::Flash flash = ScreenEffects::instance().flashNow();
  if (flash == ScreenEffects::Flash::None) return false;
  paintWhite(g);
  // Plain white ends here; the other kind goes on to show the player.
  if (flash == ScreenEffects::Flash::White) return true;
  statusBars.paint(g, StatusBars::uncoveredView());
  // Doesn't use translateToMap(), so neither shaking nor the wave moves the character here.
  // spriteOffsetY, which paintPeople() adds by itself, is already included.
  g.translate(-Camera::instance().x, Canvas::shared().spriteOffsetY - Camera::instance().y);
  Char::getOwnChar().paint(g);
  FloatTexts::instance().paint(g);
  resetToScreen(g);
  if (captcha.isShown()) captcha.paint(g);
  shared().buttons.paint(g);
  return true;
}

void WorldScreen::paintBackdrop(Canvas& g) {
  constexpr int backdropClient = 5;
  Scenery::instance().paintBackground(g, isCurrent() ? Scenery::Behind::map : Scenery::Behind::coveredMap);
  const int type = TileMap::instance().bgId;
  if (Clock::instance().clientType == backdropClient) {
    ImagePtr& backdrop = perClient<Backdrop>().image;
    if (!backdrop) backdrop = Image::loadX4(type % 2 == 0 ? "/bg/bg_ios_2.png" : "/bg/bg_ios_1.png");
    paintWhite(g);
    g.drawImage(backdrop, canvas().halfWidth, canvas().halfHeight, CENTER);
  }
  // The shade lies over the backdrop but comes before tiles and people, so it doesn't darken them.
  if ((ScreenEffects::instance().isDark() || ScreenEffects::instance().isFeast) &&
      type != Scenery::GOLDEN_WOODS)
    ScreenEffects::paintShade(g);
}

void WorldScreen::translateToMap(Canvas& g) const {
  Camera::instance().translateShaken(g);
  // While the wave lasts, the map stands 3 pixels to one side or the other, never in its usual
  // place. Nobody has to undo the shift, as resetToScreen() takes away the whole translation.
  if (ScreenEffects::instance().wave.isOn()) g.translate(everyNth(3) ? 3 : -3, 0);
}

void WorldScreen::paintBehindPeople(Canvas& g) const {
  TileMap& map = TileMap::instance();
  // Ships and the first layer of effects come before the tiles, so the ground covers them.
  BgEffect::paintAllShips(g);
  EffectList::instance().paintLayer1(g);
  map.paintTiles(g);
  map.paintWater(g);
  if (map.mapId == MapId::GORVO_PEAK) paintCapturedHeads(g);
  paintDecorations(g, [](int layer) { return layer == 2; });
  nearbyButton.paint(g);
  BgEffect::paintAllBack(g);
  EffectLayers::paint(EffectLayers::instance().behind, g);
  paintEach(OverlayObject::shared().moveMarkers, g);
  for (const auto& transport : Transport::shared().transports) transport->paintHole(g);
}

// The boss's prisoners look out of its bubbles.
void WorldScreen::paintCapturedHeads(Canvas& g) const {
  for (const CharPtr& character : MapThings::instance().chars) {
    if (character->captured) character->paintHeadPortrait(g, character->x, character->y, 0);
  }
  // The own character is looked at separately, as in the other passes over the characters.
  OwnChar& own = Char::getOwnChar();
  if (own.captured) own.paintHeadPortrait(g, own.x, own.y, 0);
}

void WorldScreen::paintPeople(Canvas& g) const {
  const MapThings& things = MapThings::instance();
  OwnChar& own = Char::getOwnChar();
  // All shadows come before the first NPC, so none falls on a neighbour's body.
  for (const NpcPtr& npc : things.npcs) {
    if (npc->hp > 0) npc->paintShadow(g);
  }
  paintEach(things.npcs, g);

  // From here to the opposite shift at the end all is moved by spriteOffsetY; the NPCs above are
  // not. The two must stay a pair, or everything painted afterwards on the map would be off by
  // that much.
  g.translate(0, Canvas::shared().spriteOffsetY);
  forVisibleChars([&](Char& character) {
    if (character.hasShadow) character.paintShadow(g);
  });
  own.paintShadow(g);
  EffectList::instance().paintLayer2(g);
  paintEach(things.mobs, g);
  paintEach(Transport::shared().transports, g);
  forVisibleChars([&](Char& character) { character.paint(g); });
  // After the others, so the player stands in front of them. The skills follow in a pass of their
  // own and thus lie over every character's body.
  own.paint(g);
  own.paintSkill(g);
  forVisibleChars([&](Char& character) { character.paintSkill(g); });
  paintEach(things.items, g);
  g.translate(0, -Canvas::shared().spriteOffsetY);
}

void WorldScreen::paintInFrontOfPeople(Canvas& g) const {
  const MapThings& things = MapThings::instance();
  Dust::instance().paint(g);
  HitSparks::instance().paint(g);
  const OverlayObject::Shared& objects = OverlayObject::shared();
  paintEach(objects.worldObjects, g);
  if (!canvas().lowGraphic) paintEach(objects.decorObjects, g);
  paintEach(objects.topObjects, g);
  paintDecorations(g, [](int layer) { return layer == 3; });
  paintGroundStrip(g);

  // Names come after the decorations of layer 3, which can't cover them; the front effects and the
  // higher layers below still can.
  for (const NpcPtr& npc : things.npcs) npc->paintName(g);
  EffectList::instance().paintLayer3(g);

  EffectLayers::paint(EffectLayers::instance().middle, g);
  EffectLayers::paint(EffectLayers::instance().front, g);
  BgEffect::paintAllFront(g);
  paintDecorations(g, [](int layer) { return layer > 3; });
  HintPopup::paintAll(g);
  // Speech comes last, so no name, effect or decoration of this method hides it, and the player's
  // own bubble lies on top of the others.
  for (const NpcPtr& npc : things.npcs) npc->paintSpeech(g);
  for (const CharPtr& character : things.chars) paintSpeech(g, *character);
  paintSpeech(g, Char::getOwnChar());
}

// How far the gathering in the arena has come.
void WorldScreen::paintArenaEvent(Canvas& g) const {
  constexpr int full = 100, y = 220;
  const TileMap& map = TileMap::instance();
  const int percent = ScreenEffects::instance().eventPercent;
  if (map.mapId != MapId::ENGINE_ROOM || percent == full) return;
  const StatusPictures& pictures = StatusPictures::instance();
  const Camera& camera = Camera::instance();
  const int width = Image::getWidth(pictures.hpLost), x = map.pixelWidth / 2 - width / 2;
  g.drawImage(pictures.hpLost, x, y);
  // The full bar is painted over the empty one but cut to the share reached: 40 percent of a width
  // of 50 shows 20 pixels.
  g.setClip(x, y, percent * width / full, 10);
  g.drawImage(pictures.hp, x, y);
  // The canvas is still moved to the map, so the screen's rectangle begins at the camera. Without
  // this, the fog, beams and texts that follow would be cut to the small bar.
  g.setClip(camera.x, camera.y, canvas().width, canvas().height);
}

void WorldScreen::paintOverWorld(Canvas& g) {
  guarded("ModStatusPanel::paintStatusPanel", [&] { ModStatusPanel::instance().paintStatusPanel(g); });
  g.translate(-g.getTranslateX(), -g.getTranslateY());
  paintGorvoGauge(g);
  paintFusionFlash(g);
  // resetToScreen() stands between the painters here so that a translation or clip left by one
  // doesn't reach the next.
  resetToScreen(g);
  if (captcha.isShown()) captcha.paint(g);
  shared().buttons.paint(g);
  resetToScreen(g);
  shared().buttons.paintChat(g);
  resetToScreen(g);
  banner.paint(g);
  resetToScreen(g);
  paintSoftKeys(g);
  resetToScreen(g);
  // paintClanMembers() reads the clan's id without asking, so the clan must be checked here.
  if (Char::getOwnChar().clan && !ModSettings::instance().zoneChars) paintClanMembers(g);
  // The flare skips the frames that everyNth(4) picks, which makes it flicker.
  if (ClanBook::instance().hasNews && !PanelScreen::instance().isShown && !everyNth(4)) {
    g.drawImage(Command::shared().flare, menuCommand->x + 15, menuCommand->y + 30,
                Canvas::BOTTOM | Canvas::HCENTER);
  }
  // Covers what was painted so far; the left edge and the server clock come afterwards and stay
  // readable on the white.
  if (ScreenEffects::instance().wave.isWhite()) paintWhite(g);
  paintLeftEdge(g);
  paintServerClock(g);
}

void WorldScreen::paintGorvoGauge(Canvas& g) const {
  if (!isGorvoGaugeShown()) return;
  g.setColor(0x000000);
  g.fillRect(3, 88, 54, 8);
  g.setColor(0xFF0000);
  // Capped at 50, so the bar keeps a border of 2 within its frame of 54 by 8. A value of 30 gives
  // 30 pixels.
  g.fillRect(5, 90, std::min(shared().gorvoGauge, 50), 4);
  TextFont::mediumWhite().drawStringShadowed(g, "Gorvo", 30, 98, TextFont::CENTER, TextFont::mediumBrown());
}

void WorldScreen::paintFusionFlash(Canvas& g) const {
  const auto flashes = [](const Char& character) {
    return character.fusionFlash && Char::isInView(character);
  };
  const bool isOwn = Char::getOwnChar().fusionFlash;
  // Others count only while in view, the own character at once. The white comes only on frames
  // that everyNth(3) picks, so the world shows in between.
  if (everyNth(3) && (isOwn || std::ranges::any_of(MapThings::instance().chars,
                                                   [&](const auto& c) { return flashes(*c); }))) {
    paintWhite(g);
  }
}

void WorldScreen::paintSoftKeys(Canvas& g) {
  // The world can be painted behind another screen, and then its keys are left out.
  if (canvas().isCovered() || !isCurrent()) return;
  Screen::paint(g);
  if (Screen::shared().hovered == 1) {
    g.drawImage(Command::shared().flare, menuCommand->x + 7, menuCommand->y + 15, CENTER);
  }
}

// Members of the own clan who are out of sight, on the side where they are.
void WorldScreen::paintClanMembers(Canvas& g) const {
  constexpr int rowHeight = 12, below = 50;
  const OwnChar& own = Char::getOwnChar();
  // With a height of 320 and top at 110 this is (320 - 50 - 110) / 12 = 13. Rows 0 to 13 are used,
  // and the last begins at 266.
  const int top = leftEdge(digitRoll).clanY, mostRows = (canvas().height - below - top) / rowHeight;
  const int right = Camera::instance().freeRight();
  int leftRow = 0, rightRow = 0;
  for (const CharPtr& member : MapThings::instance().chars) {
    // An id of -1 never counts as a shared clan. A member at exactly the player's x is on neither
    // side.
    if (member->clanId == -1 || member->clanId != own.clan->id || !member->isOffScreenX() ||
        member->x == own.x)
      continue;
    const bool isLeft = member->x < own.x;
    // A reference, so each side counts its own rows. When one is full, the loop goes on, since the
    // other may have room.
    int& row = isLeft ? leftRow : rightRow;
    if (row > mostRows) continue;
    const int y = top + rowHeight * row++;
    TextFont::smallLime().drawStringShadowed(g, member->name, isLeft ? 20 : right - 25, y,
                                             isLeft ? TextFont::LEFT : TextFont::RIGHT,
                                             TextFont::smallGray());
    member->paintHpIcon(g, isLeft ? 10 : right - 15, y + 7);
  }
}

void WorldScreen::paintLeftEdge(Canvas& g) const {
  constexpr int iconSize = 24;
  const LeftEdge edge = leftEdge(digitRoll);
  // Icons are placed by their centre, hence half a size more.
  int x = edge.iconsX + iconSize / 2 + 3;
  for (const auto& timer : ItemTimer::shared().icons) {
    timer->paintIcon(g, x, edge.iconsY + iconSize / 2);
    x += iconSize;
  }
  int y = edge.timersY;
  for (const auto& timer : ItemTimer::shared().texts) {
    timer->paintText(g, edge.timersX, y);
    y += LeftEdge::TIMER_HEIGHT;
  }
  // The digits can stand at another height than the timers, so the stick is asked again.
  // digitRoll.paint() takes only a y, so the canvas is moved sideways and back.
  const int digitsX = besideStick(edge.digitsY, DigitRoll::HEIGHT);
  g.translate(digitsX, 0);
  digitRoll.paint(g, edge.digitsY);
  g.translate(-digitsX, 0);
  paintSideText(g, edge.textY);
}

void WorldScreen::paintSideText(Canvas& g, int y) const {
  constexpr int lineHeight = 18, widest = 500, margin = 5;
  const TextFont& font = TextFont::mediumWhite();
  const auto linesFrom = [&](int x) {
    return font.splitToWidth(sideText, std::min(widest, Camera::instance().freeRight() - x - 2 * margin));
  };
  // The place depends on the text's height, and the height on the width left at that place. So the
  // text is split once as if at x 0 to count its lines, and again for the x found. With
  // freeRight() at 400 and x at 60, the lines get 330 pixels.
  const int x = besideStick(y, static_cast<int>(linesFrom(0).size()) * lineHeight);
  for (const std::string& line : linesFrom(x)) {
    font.drawStringShadowed(g, line, x + margin, y, TextFont::LEFT, TextFont::mediumBrown());
    y += lineHeight;
  }
}
