#include <cctype>

#include "app/game_canvas.h"
#include "automation/boss_notices.h"
#include "automation/mod_actions.h"
#include "base/clock.h"
#include "base/game_util.h"
#include "graphics/anchor.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "net/session/message.h"
#include "panel/panel_screen.h"
#include "sound/sound_cues.h"
#include "texts/text_table.h"
#include "ui/widgets/command.h"
#include "ui/widgets/menu.h"
#include "ui/widgets/notice_box.h"
#include "ui/widgets/timed_prompt.h"
#include "world/char/char.h"
#include "world/effects/effect_layers.h"
#include "world/effects/effect_skill.h"
#include "world/effects/play_effect.h"
#include "world/npc/npc_char.h"
#include "world/world_screen.h"

// What the server and the skills start on the screen: effects, questions, scenes, texts.

void WorldScreen::createEffect(int kind, int variant, int level, int x, int y, int layer, int direction, int duration,
                               const std::vector<std::shared_ptr<EffectSprite>>& targets) {
  createEffectTimed(kind, variant, level, x, y, layer, direction, duration, targets, 0);
}

void WorldScreen::createEffectTimed(int kind, int variant, int level, int x, int y, int layer, int direction,
                                    int duration, const std::vector<std::shared_ptr<EffectSprite>>& targets,
                                    int extra) {
  startEffect(std::make_shared<EffectSkill>(kind, variant, level, x, y, layer, direction, duration, targets, extra));
}

// The effect stays where the character was, whatever it does then.
void WorldScreen::createEffectOnChar(int kind, int variant, int level, const Char& character,
                                     const std::shared_ptr<EffectSprite>& target, int layer, int duration, int spread,
                                     int extra) {
  startEffect(std::make_shared<EffectSkill>(kind, variant, level, character.copyForEffect(), target, layer, duration,
                                            spread, extra));
}

void WorldScreen::startEffect(std::shared_ptr<EffectSkill> effect) { EffectLayers::add(std::move(effect)); }

void WorldScreen::startCutIn(int x) {
  if (cutInActive) return;
  SoundCues::instance().cueBigExplode();
  cutInActive = true;
  cutInRadius = cutInSpeed = 0;
  cutInOriginX = x - shared().camera.x;
}

void WorldScreen::summonAppear(bool withEffect) {
  constexpr int arrival = 20;
  summon.phase = SummonScene::Phase::Arriving;
  flashPending = true;
  const Char& own = Char::getOwnChar();
  if (withEffect) playEffect(arrival, own.x, own.y - 77, 2, 8, 1);
}

void WorldScreen::summonLeave() {
  summon.phase = SummonScene::Phase::Leaving;
  flashPending = true;
}

void WorldScreen::dropSummon() {
  summon.phase = SummonScene::Phase::None;
  flashPending = false;
  flashFrame = 0;
}

void WorldScreen::darkenSky() {
  sceneActive = true;
  darkSkyColor = Canvas::blendChannel(0.4f, 0, GameCanvas::getInstance().bgSkyColor);
}

// Texts that start close to each other end above one another.
void WorldScreen::addFlyingText(std::string_view text, int x, int y, int stepX, int direction, int color) {
  constexpr int WAY = 10;
  auto& slots = shared().floatTexts;
  for (auto slot = slots.begin(); slot != slots.end(); ++slot) {
    if (slot->state != -1) continue;
    *slot = {std::string(text), x, y, stepX, direction < 0 ? -5 : 5, 0, WAY, 0, color};
    if (direction >= 0) return;
    for (auto before = slots.begin(); before != slot; ++before)
      if (before->state != -1 && std::abs(before->x - x) <= 20 && before->life == slot->life) slot->life += WAY;
    return;
  }
}

bool WorldScreen::addHitSpark(int x, int y, int direction) {
  for (Shared::Splash& splash : shared().splashes) {
    if (splash.state != -1) continue;
    splash = {x, y, 0, 0, direction};
    return true;
  }
  return false;
}

void WorldScreen::readZoneList(Message& message) {
  NoticeBox::hide();
  ByteReader& in = message.reader();
  std::vector<Zone> list(in.checkedCount(in.readByte(), 5));
  for (Zone& zone : list) {
    zone.id = in.readByte();
    zone.state = in.readByte();
    zone.players = in.readByte();
    zone.maxPlayers = in.readByte();
    if (in.readByte() != 1) continue;
    zone.topName1 = in.readUTF();
    zone.topRank1 = in.readInt();
    zone.topName2 = in.readUTF();
    zone.topRank2 = in.readInt();
  }
  zones = std::move(list);
  bool& wanted = ModActions::getInstance().zoneTabRequested;
  if (!wanted) return;
  wanted = false;
  PanelScreen& panel = *GameCanvas::getInstance().panel;
  panel.openZones();
  panel.show();
}

void WorldScreen::startDigitRoll(std::string_view digits, const std::string& caption) {
  roll.assign(digits.size(), {});
  for (size_t i = 0; i < digits.size() && std::isdigit(static_cast<unsigned char>(digits[i])); ++i)
    roll[i] = {digits[i] - '0', GameUtil::randomRange(0, 10), 1};
  rollLife = 100;
  rollIndex = 0;
  rollCaption = caption;
  shared().rollSeconds = 0;
  shared().rollClock = shared().rollClockStart = Clock::currentTimeMillis();
}

// A text that begins with "!" also darkens the sky while it runs.
void WorldScreen::addServerNotice(std::string text) {
  if (!text.empty() && text[0] == '!') {
    text.erase(0, 1);
    bannerHighlight = true;
  }
  if (!bannerOn) {
    bannerOn = true;
    bannerWidth = TextFont::mediumOrange().getWidth(text);
    bannerX = GameCanvas::getInstance().width;
  }
  shared().bannerTexts.push_back(text);
  BossNotices::onServerNotice(text);
}

void WorldScreen::setTopText(const std::string& text) {
  noticeText = text;
  noticeLines = TextFont::smallBlack().splitToWidth(text, 500);
}
