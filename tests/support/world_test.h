/*
 * Sets up a world without a login: the constructor builds a text map, gives the own character a
 * place and full values, and switches to the world screen. Tests then add characters, mobs and
 * skills straight to the shared objects that the screen works with, and act by taps in map
 * coordinates. Everything added stands at the height of GROUND, so distances differ in x alone.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "net/skill_kind.h"
#include "play/world_screen.h"
#include "support/connected_test.h"
#include "texts/text_table.h"
#include "world/camera.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/skill/skill.h"
#include "world/tasks/task.h"
#include "world/text_map.h"

// The own character on a wide, flat map, played by key and finger; the server only listens.
class WorldTest : public ConnectedTest {
 protected:
  static constexpr int TILE = TileMap::TILE_SIZE, GROUND = 9 * TILE;
  using Lines = std::vector<std::string>;

  explicit WorldTest(int width = 1024, int height = 600, bool phone = false)
      : ConnectedTest(width, height, phone) {
    TextTable::instance().load(0);
    // Rows 0 to 8 are open and rows 9 to 19 are ground, 40 tiles wide, which puts the upper edge
    // of the ground at 9 * TILE.
    std::vector<std::string> rows(9, std::string(40, '.'));
    rows.resize(20, std::string(40, '='));
    showTextMap(rows);
    own.charId = 1;
    own.isOwn = true;
    own.x = 10 * TILE;
    own.y = GROUND;
    own.state = CharState::Stand;
    own.hp = own.maxHp = own.mp = own.maxMp = 100;
    own.task = std::make_shared<Task>(Task{20});
    screen.switchToMe();
    WorldScreen::shared().buttons.place();
    Camera::instance().enterMap(-1, -1);
    steps(3);
    sent();
  }

  // The pointer returned is the one in the list, so a test may go on changing the character.
  CharPtr addChar(int id, int x) {
    auto character = std::make_shared<Char>();
    character->charId = id;
    character->name = "char " + std::to_string(id);
    character->x = x;
    character->y = GROUND;
    things.chars.push_back(character);
    return character;
  }

  MobPtr addMob(int x) {
    Mob::Record record;
    record.templateId = 1;
    record.hp = record.maxHp = 50;
    record.x = x;
    record.y = GROUND;
    record.state = MobState::Move;
    things.mobs.push_back(Mob::createMob(record));
    return things.mobs.back();
  }

  // A skill that strikes what stands close by.
  Skill* learnSkill(int templateId) {
    // The template goes to the table first, because the skill needs the lasting pointer that keep
    // returns. The table takes over both objects, and the caller gets a plain pointer that it must
    // not delete.
    auto tmpl = std::make_unique<SkillTemplate>();
    tmpl->templateId = templateId;
    tmpl->kind = SkillKind::STRIKE;
    auto skill = std::make_unique<Skill>();
    skill->id = templateId;
    skill->level = 1;
    skill->rangeX = skill->rangeY = 60;
    skill->tmpl = SkillTable::keep(std::move(tmpl));
    return own.currentSkill = SkillTable::add(std::move(skill));
  }

  // With the camera at x 200, map x 500 is tapped at 300 on the screen.
  void tapMap(int x, int y) { tap(x - camera.x, y - camera.y); }

  WorldScreen::Shared& world = WorldScreen::shared();
  MapThings& things = MapThings::instance();
  Camera& camera = Camera::instance();
  OwnChar& own = Char::getOwnChar();
  WorldScreen& screen = WorldScreen::instance();
};
