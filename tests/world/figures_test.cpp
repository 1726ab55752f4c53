/*
 * Checks what the world draws around characters and NPCs, and what it asks the server for. A test
 * puts figures into the world, changes them directly or through server messages given to hear(),
 * and lets the game run with steps(). The outcome is read from painted texts, from the size and
 * light of a painted area, from the table of small pictures, or from asked(), which hands over the
 * requests sent since it was last called. Much of the state lies in shared tables and singletons,
 * so tests fill or empty these before the steps that read them. Waiting is mostly replaced by
 * moving a stored time or count.
 */
#include <set>

#include "graphics/image_cache.h"
#include "graphics/small_image_table.h"
#include "net/hold_order.h"
#include "net/item_type.h"
#include "net/task_id.h"
#include "practice/packet.h"
#include "support/world_test.h"
#include "texts/text_table.h"
#include "world/char/body_part.h"
#include "world/char/char_effect.h"
#include "world/char/clan_icon.h"
#include "world/char/companion_pet.h"
#include "world/effects/effect_anim.h"
#include "world/effects/effect_instance.h"
#include "world/effects/effect_list.h"
#include "world/effects/hit_effect.h"
#include "world/effects/overlay_object.h"
#include "world/effects/screen_effects.h"
#include "world/game_tables.h"
#include "world/item/ground_item.h"
#include "world/item/item.h"
#include "world/npc/bean_tree.h"
#include "world/npc/npc_char.h"
#include "world/painted_box.h"
#include "world/player_options.h"
#include "world/shots/arrow.h"
#include "world/shots/arrow_style.h"
#include "world/shots/dart_template.h"
#include "world/skill/skill_animation.h"

using enum ServerCommand;

namespace {

using practice::Packet;

// What one sees around characters and NPCs.
class FiguresTest : public WorldTest {
 protected:
  // Templates are found by their position, so the shared table is first filled up to the wanted
  // kind: on an empty table, kind 6 adds seven entries with the ids 0 to 6. Kinds that exist
  // already stay as they are, and a second NPC of the same kind shares its template.
  NpcPtr addNpc(int kind, int x) {
    auto& kinds = NpcChar::shared().npcTemplates;
    while (std::ssize(kinds) <= kind) {
      kinds.push_back(std::make_shared<NpcTemplate>());
      kinds.back()->id = static_cast<int>(std::ssize(kinds)) - 1;
      kinds.back()->name = "npc";
    }
    // Taken before the push, so that the index of the NPC equals its place in the list.
    const int index = static_cast<int>(things.npcs.size());
    things.npcs.push_back(std::make_shared<NpcChar>(index, CharState::Stand, x, GROUND, kind, 0));
    return things.npcs.back();
  }
};

}  // namespace

TEST_F(FiguresTest, AHitIsReadOverWhomItHurts) {
  const CharPtr other = addChar(5, own.x + 60);
  // The shown hp of the own character has to start level with the real one, because the test
  // compares the two after the first blow.
  other->hp = other->maxHp = own.hp = own.maxHp = own.shownHp.value = 100;
  for (Char* const who : std::initializer_list<Char*>{&own, other.get()}) {
    SCOPED_TRACE(who->charId);
    PendingHit::land(who->takeHit(12));
    EXPECT_GT(who->hurtTicks, 0);
    steps(2);
    // This checks two things in one line. In the round of the own character its bar must still
    // stand above the real hp; in the round of the other one isOwn is false, so the own bar must
    // have come down by then.
    EXPECT_EQ(own.shownHp.value > own.hp, who->isOwn) << "the bar waits";
    EXPECT_TRUE(isPainted("-12"));
    PendingHit::land(who->takeHit(0));
    steps(2);
    EXPECT_TRUE(isPainted(TextTable::instance().missText));
    who->fightMode = FightMode::TRAINING;
    // Set back so that the next check proves that the blow in training hurts by itself, and not
    // that the ticks of an earlier blow are still running.
    who->hurtTicks = 0;
    PendingHit::land(who->takeHit(34));
    EXPECT_GT(who->hurtTicks, 0);
    steps(2);
    EXPECT_FALSE(isPainted("-34")) << "training counts nothing";
    // Training hides the number but not the loss: 100 - 12 - 0 - 34 = 54.
    EXPECT_EQ(who->hp, 54);
    // Gives the own bar time to catch up, which the second round relies on.
    steps(60);
  }
}

TEST_F(FiguresTest, TheHpOfOthersFallsAMomentAfterTheBlow) {
  const CharPtr other = addChar(5, own.x + 60);
  other->hp = other->maxHp = 100;
  steps(1);
  // The second blow starts from where the first one ended: the bar has to stay at 100 and then
  // reach 60, then stay at 60 and reach 20. It is unchanged 10 steps after a blow and level after
  // 50.
  for (const int left : {60, 20}) {
    const int64_t before = other->shownHp.value;
    other->hp = left;
    other->showHurt();
    steps(10);
    EXPECT_EQ(other->shownHp.value, before);
    steps(40);
    EXPECT_EQ(other->shownHp.value, left);
  }
}

TEST_F(FiguresTest, ThePlayerSeesWhatIsLeftOfWhomItChose) {
  const CharPtr other = addChar(5, own.x + 60);
  other->maxHp = 100;
  own.setFocus(other);
  // Paints nothing but the other character and returns the light of the result. Two values that
  // differ mean two different pictures, without saying what they look like.
  const auto lightAt = [&](int hp) {
    other->hp = hp;
    return paintedBox([&](Canvas& g) { other->paint(g); }).light;
  };
  EXPECT_NE(lightAt(100), lightAt(50)) << "an icon";
  other->fightMode = FightMode::DUEL;
  // 99 and 91 lie close together so that both fall under the same icon; the difference in light
  // must then come from the bar.
  EXPECT_NE(lightAt(99), lightAt(91)) << "a bar beside the same icon";
}

TEST_F(FiguresTest, ANameStandsOverItsOwnerUnlessTheyCrowd) {
  // A leading $ or # belongs to the stored name but is not shown.
  const struct { const char *name, *shown; } names[]{{"Mây", "Mây"}, {"$Canh", "Canh"}, {"#Gió", "Gió"}};
  for (const auto& [name, shown] : names) {
    SCOPED_TRACE(name);
    // Removes the neighbour of the round before, which would otherwise crowd the new name from the
    // start.
    things.chars.clear();
    addChar(5, own.x + 100)->takeName(name);
    steps(25);
    EXPECT_TRUE(isPainted(shown));
    addChar(6, own.x + 110);
    steps(25);
    EXPECT_FALSE(isPainted(shown));
  }
}

TEST_F(FiguresTest, WhatHangsOnAFigureGoesWhenItIsOver) {
  constexpr int id = 5, picture = 50;
  const CharPtr other = addChar(id, own.x + 60);
  const auto state = [&](int order) {
    return Packet(SKILL_HOLD, order).byte(HoldOrder::ON_CHARACTER).byte(HoldOrder::SHIELDED).int32(id);
  };
  hear(state(HoldOrder::START));
  hear(Packet(MISC_STATE, 2).int32(id).byte(9).int16(picture));
  // Goes at least one step and on to a tick that can be divided by 5, so the checks below start
  // from the same phase whatever the tick was before.
  do steps(1);
  while (canvas.gameTick % 5 != 0);
  ASSERT_TRUE(other->shieldGlow && other->banner);
  other->x += 40;
  other->y -= 100;
  steps(2);
  // Both effects must follow the figure to its new place: exactly in x, and within 60 in y, as
  // they do not sit at its feet.
  for (const auto& effect : {other->shieldGlow, other->banner}) {
    EXPECT_EQ(effect->x, other->x);
    EXPECT_NEAR(effect->y, other->y, 60);
  }
  EXPECT_EQ(other->banner->id, picture);
  other->isTied = true;
  hear(Packet(SKILL_HOLD, HoldOrder::END_ALL).byte(HoldOrder::ON_CHARACTER).int32(id).byte(0).int32(id));
  EXPECT_FALSE(other->isTied || other->isShielded) << "freed of everything";
  // The shield is put up again because END_ALL has just taken it away; without this the plain END
  // would have nothing to end.
  hear(state(HoldOrder::START));
  hear(state(HoldOrder::END));
  // A time long past, so the banner runs out at the next look at the clock.
  other->banner->expiresAt = 0;
  steps(10);
  EXPECT_FALSE(other->shieldGlow || other->banner);
}

TEST_F(FiguresTest, SignsShowTheZoneAndTheTimeThatIsLeft) {
  constexpr int zoneSign = 6, countdownSign = 51;
  TileMap::instance().zoneId = 14;
  addNpc(zoneSign, own.x + 60);
  const NpcPtr sign = addNpc(countdownSign, own.x - 60);
  // The message names the NPC by its kind, gives it the two pictures 1 and 2, and ends with the
  // time left: 125 seconds, shown as 02:05.
  hear(Packet(NPC_AVATARS).int16(countdownSign).byte(2).int16(1).int16(2).byte(1).int32(125));
  EXPECT_EQ(sign->imageIndex, 1);
  steps(1);
  EXPECT_TRUE(isPainted("14"));
  EXPECT_TRUE(isPainted("02:05"));
  for (int second = 0; second < 2; second++) {
    // Moves the start of the running second back by 1000 ms in place of a real wait. Two rounds
    // bring 125 down to 123, which is 02:03.
    sign->countdownSecond.since -= 1000;
    steps(2);
  }
  EXPECT_TRUE(isPainted("02:03"));
  // A whole minute passes between two updates. The countdown has to take off all the time gone by
  // and not one second per update: 123 - 60 = 63, which is 01:03.
  sign->countdownSecond.since -= 60'000;  // the machine has slept
  steps(2);
  EXPECT_TRUE(isPainted("01:03"));
}

TEST_F(FiguresTest, AGaugeShowsWhatTheServerCountsForSomeSeconds) {
  // The first two numbers are the count and its goal, shown as 3/8; the last is how many seconds
  // the gauge stays.
  hear(Packet(MY_PROGRESS_BAR).text("Khai thác").int16(3).int16(8).int16(3));
  steps(1);
  for (int second = 0; second < 3; second++) {
    EXPECT_TRUE(isPainted("Khai thác:3/8"));
    own.countdownSecond.since -= 1000;
    steps(2);
  }
  EXPECT_FALSE(isPainted("Khai thác:3/8"));
}

TEST_F(FiguresTest, AClearedTaskTakesItsThingsAndItsSigns) {
  const auto thing = [](int type) {
    const auto item = std::make_shared<Item>();
    const auto kind = std::make_shared<ItemTemplate>();
    kind->type = type;
    item->tmpl = kind;
    return item;
  };
  // The empty slot is there on purpose: clearing the task walks through the bag and has to get
  // past it.
  own.bagItems = {thing(ItemType::TASK_ITEM), thing(ItemType::GOLD), nullptr};
  hear(Packet(NOT_MAP, NotMapSub::TASK_CLEAR));
  EXPECT_FALSE(own.task);
  // The slot is emptied but not removed, so the gold keeps its place at index 1.
  EXPECT_FALSE(own.bagItems[0]);
  EXPECT_TRUE(own.bagItems[1]);
}

TEST_F(FiguresTest, AnEffectOnAFigurePlaysAsOftenAsTheServerSays) {
  constexpr int id = 5, flash = 39, spark = 107;
  const CharPtr other = addChar(id, own.x + 60);
  hear(
      Packet(SKILL_HOLD, HoldOrder::START).byte(HoldOrder::ON_CHARACTER).byte(HoldOrder::FLASHING).int32(id));
  steps(5);
  EXPECT_EQ(std::ranges::count(EffectList::instance().effects, flash, &EffectInstance::id), 1);
  // Builds the same effect with a chosen number of rounds: 1 ends by itself, -1 goes on until it
  // is taken away.
  const auto effect = [&](int loops) {
    return Packet(CHAR_TIMED_EFFECT, 0).int32(id).int16(spark).byte(0).byte(loops).int16(-1).byte(1);
  };
  hear(effect(1));
  EXPECT_EQ(other->bodyEffects.size(), 1u);
  steps(100);
  EXPECT_TRUE(other->bodyEffects.empty()) << "once";
  // The same effect is sent twice. Since it never ends by itself, a second entry would still be
  // there after 100 steps.
  for (int i = 0; i < 2; i++) hear(effect(-1));
  steps(100);
  EXPECT_EQ(other->bodyEffects.size(), 1u) << "the second in place of the first";
  hear(Packet(CHAR_TIMED_EFFECT, 2).int32(id));
  EXPECT_TRUE(other->bodyEffects.empty());
}

TEST_F(FiguresTest, WhoIsBeamedOutIsSeenNoMore) {
  constexpr int beamOut = 2;
  addChar(5, own.x + 60);
  // Visible comes last, so the name is known to be on the screen right before the beam takes it
  // away; the last check would otherwise prove nothing.
  for (const bool isInvisible : {true, false}) {
    things.chars[0]->invisible = isInvisible;
    steps(1);
    EXPECT_EQ(isPainted("char 5"), !isInvisible);
  }
  hear(Packet(SHIP_TRAVEL).int32(5).byte(beamOut));
  steps(1);
  EXPECT_FALSE(isPainted("char 5"));
}

TEST_F(FiguresTest, HpAndKiComeBackInPulses) {
  own.hp = own.mp = 50;
  own.hpRegen = 5;
  own.mpRegen = 7;
  for (const int pulse : {1, 2}) {
    // A last pulse at time 0 is long ago, so the next one is due at once. Setting it anew in each
    // round yields one pulse per round: hp goes 50, 55, 60 and ki 50, 57, 64.
    Char::shared().longPulse.lastTime = 0;
    steps(4);
    EXPECT_EQ(own.hp, 50 + 5 * pulse);
    EXPECT_EQ(own.mp, 50 + 7 * pulse);
  }
  // Without this the steady recovery could mix with what the timed effects give.
  own.hpRegen = own.mpRegen = 0;
  enum Kind { BOTH = 0, LIFE = 4, POISON = 13 };
  // Each effect has the strength 4 and starts from 50. BOTH raises hp and ki to 54, LIFE raises hp
  // alone, and POISON takes 3 hp, one less than its strength, and leaves 47.
  for (const auto& [kind, hp, mp] : {std::tuple{BOTH, 54, 54}, {LIFE, 54, 50}, {POISON, 47, 50}}) {
    CharEffectTemplate tmpl{.type = kind};
    own.timedBonuses.assign(1, CharEffect(0, 0, 9000, 4));
    own.timedBonuses[0].tmpl = &tmpl;
    own.hp = own.mp = 50;
    Char::shared().shortPulse.lastTime = 0;
    steps(4);
    EXPECT_EQ(std::pair(own.hp, own.mp), std::pair(int64_t{hp}, int64_t{mp})) << kind;
    // The effect points to a template that lives only for this round of the loop, so it has to go
    // before the template does.
    own.timedBonuses.clear();
  }
}

TEST_F(FiguresTest, ASmallCompanionComesAlongUntilItLeaves) {
  constexpr int picture = 50;
  // Builds the start that both orders share: 1 brings a companion and is followed by its picture,
  // 0 sends it away and needs nothing more.
  const auto order = [&](int attaches) { return Packet(CHAR_FOLLOWER).int32(own.charId).byte(attaches); };
  hear(Packet(order(1)).int16(picture));
  ASSERT_TRUE(own.companionPet);
  own.x += 300;
  steps(100);
  // The companion trails behind, so it only has to come near, and it floats above the figure,
  // where y is smaller.
  EXPECT_NEAR(own.companionPet->shownX, own.x, 40);
  EXPECT_LT(own.companionPet->shownY, own.y);
  hear(order(0));
  EXPECT_FALSE(own.companionPet);
}

TEST_F(FiguresTest, ASmallCompanionMayHaveFramesOfItsOwn) {
  // The sheet is made at twice the painted size, so one frame of 24 by 24 takes 48 * 48 = 4 * 24 *
  // 24 = 2304 pixels.
  constexpr int picture = 50, size = 24, area = 4 * size * size;
  std::vector<int> pixels;
  // Three frames, one below the other, whose greys stand as 1 to 2 to 3, so the light tells which
  // frame was painted.
  for (const int colour : {0x202020, 0x404040, 0x606060}) pixels.insert(pixels.end(), area, colour);
  SmallImageTable& small = SmallImageTable::instance();
  small.smalls.resize(picture + 1);
  small.smalls[picture] = {Image::createRGBImage(pixels, 2 * size, 3 * 2 * size), picture};
  Packet frames = Packet(CHAR_FOLLOWER).int32(own.charId).byte(1).int16(picture);
  // Two frames are to be played, those with the indices 2 and 0, each 24 wide and high. The middle
  // one is never used.
  hear(frames.byte(3).byte(2).byte(2).byte(0).int16(size).int16(size));
  for (const bool isOnSheet : {false, true}) {
    if (isOnSheet) {
      small.sheetsLoaded = true;
      small.parts.resize(picture + 1);
      // Moves the picture from the single ones to the first sheet. The single entry is left empty,
      // so in the second round the frames can come only from the sheet.
      small.sheets[0] = std::exchange(small.smalls[picture].image, nullptr);
    }
    std::vector<int64_t> looks;
    for (int i = 0; i < 4; i++) {
      steps(3);
      const PaintedBox box = paintedBox([&](Canvas& g) { own.companionPet->paint(g); });
      EXPECT_EQ(std::pair(box.right - box.left, box.bottom - box.top), std::pair(size, size));
      looks.push_back(box.light);
    }
    // Sorting makes it unimportant which frame came first. Of four looks two must show the darkest
    // frame and two the one three times as bright.
    std::ranges::sort(looks);
    EXPECT_EQ(looks, (std::vector{looks[0], looks[0], 3 * looks[0], 3 * looks[0]}))
        << "the third and the first in turn";
  }
  MachineSettings::instance().simpleMode = true;
  EXPECT_TRUE(paintedBox([&](Canvas& g) { own.companionPet->paint(g); }).isEmpty());
}

TEST_F(FiguresTest, SmallCompanionsTakePartInWhatIsGained) {
  constexpr int healing = 5003, energy = 5001, power = 5002, luck = 4683, thing = 3;
  things.items.push_back(GroundItem::makePlaced(-1, thing, 20, own.x, GROUND, 0));
  GameTables::instance().darts.resize(30);
  GameTables::instance().effects.assign(60, {.frames = std::vector<EffectAnimFrame>(9)});
  const struct {
    int companion;
    Packet gain;
    size_t effects;  // a shot, or a flash on both
  } cases[]{{healing, Packet(SUB_COMMAND, CharSub::ME_HP).amount(60), 1},
            {energy, Packet(SUB_COMMAND, CharSub::ME_KI).amount(60), 1},
            {power, Packet(ME_GAIN_POWER, 0).amount(9), 2},
            {luck, Packet(ME_PICK_ITEM).int16(thing).text("").int16(1), 2}};
  // A reference to the shared list and not a copy, so it shows what each message adds after the
  // list was cleared.
  const auto& effects = OverlayObject::shared().worldObjects;
  for (const int companion : {healing, energy, power, luck}) {
    hear(Packet(CHAR_FOLLOWER).int32(own.charId).byte(1).int16(companion));
    // Runs all sixteen pairs of companion and gain. A companion answers only to its own kind of
    // gain, and the other twelve pairs must add nothing.
    for (const auto& now : cases) {
      // Set back before each message, so that the 60 it carries is above the present value every
      // time.
      own.hp = own.mp = 50;
      OverlayObject::shared().worldObjects.clear();
      hear(now.gain);
      EXPECT_EQ(effects.size(), now.companion == companion ? now.effects : 0) << companion;
    }
  }
}

TEST_F(FiguresTest, AnArrowLeadsToThePlaceOfTheTask) {
  canvas.gameTick = 9;  // it blinks
  const struct {
    const char* what;
    // The offsets count from the figure, with y growing downwards. For "above" the place is 200 to
    // the right and 160 up, yet the sign stands straight above: height goes before width. For
    // "here" the place is so near that the sign stands close to it instead of beside the figure.
    int dx, dy, x, y;  // of the place, and of the sign for it
  } cases[]{{"left", -200, 0, -30, -15},
            {"right", 200, 0, 30, -15},
            {"above", 200, -160, 0, -75},
            {"below", 200, 160, 0, 45},
            {"here", 90, 0, 70, -45}};
  for (const auto& [what, dx, dy, x, y] : cases) {
    own.guideX = own.x + dx;
    own.guideY = own.y + dy;
    const PaintedBox sign = paintedBox([&](Canvas& g) { own.paint(g); });
    EXPECT_NEAR(sign.middleX() - own.x, x, 10) << what;
    EXPECT_NEAR(sign.middleY() - own.y, y, 10) << what;
  }
}

TEST_F(FiguresTest, WhatAFigureWearsIsAskedForByName) {
  const CharPtr other = addChar(5, own.x + 60);
  other->hp = other->maxHp = 100;
  for (Char* const who : std::initializer_list<Char*>{&own, other.get()}) {
    // The two figures wear different numbers, because a picture already asked for by the first
    // would not show up among the requests of the second.
    const std::string id = std::to_string(who->isOwn ? 3 : 4);
    who->auraId = who->setEffectId = who->hatId = who->outfit.back = std::stoi(id);
    who->auraStartAt = 0;
    // Starts with everything that should be asked for, and each request strikes out its own line.
    // What remains is named in the failure message.
    std::set<std::string> missing{"requestBackPartImage partId=" + id};
    for (const char* part :
         {"aura_#_0", "aura_#_1", "set_eff_#_0", "set_eff_#_1", "hat_sau_#", "hat_truoc_#"}) {
      missing.insert("requestImageByName name=\"" +
                     std::string(part).replace(std::string(part).find('#'), 1, id) + "\"");
    }
    steps(30);
    const Lines lines = asked();
    // The figure is painted in many of the 30 steps while no answer comes, and still the request
    // must go out once.
    EXPECT_EQ(std::ranges::count(lines, "requestBackPartImage partId=" + id), 1);
    for (const std::string& line : lines) missing.erase(line);
    EXPECT_EQ(missing, std::set<std::string>{});
  }
  PlayerOptions::instance().showsAuras = true;
  // NPCs wear auras too. Together with the new hat of the own character this shows that later
  // changes are asked for as well.
  addNpc(12, own.x - 60)->auraId = 5;
  own.hatId = 6;
  steps(1);
  const Lines lines = asked();
  for (const char* part : {"aura_5_0", "aura_5_1", "hat_sau_6"})
    EXPECT_EQ(std::ranges::count(lines, "requestImageByName name=\"" + std::string(part) + "\""), 1) << part;
}

TEST_F(FiguresTest, WhatAFigureWearsIsSeenWhenItsPictureHasCome) {
  constexpr int size = 20;
  PlayerOptions::instance().showsAuras = true;
  const auto keep = [](const std::string& name, int colour) {
    const std::vector<int> pixels(size * size, colour);
    ImageCache::put(name, Image::createRGBImage(pixels, size, size), 1);
  };
  CharPtr other;
  const auto seen = [&] { return paintedBox([&](Canvas& g) { other->paint(g); }).light; };
  // Makes a new character each time, so that no picture found by an earlier one can be kept in it.
  // seen() paints whichever character is the current one.
  const auto seenAnew = [&] {
    other = std::make_shared<Char>();
    other->x = own.x + 60;
    other->y = GROUND;
    other->auraId = other->setEffectId = other->hatId = 3;
    return seen();
  };
  // Measured while none of these pictures is in the cache, as the light to compare with.
  const int64_t usual = seenAnew();
  for (const char* part :
       {"aura_3_0", "aura_3_1", "set_eff_3_0", "set_eff_3_1", "hat_sau_3", "hat_truoc_3"}) {
    // Leaves one picture alone in the cache, so that more light can only come from that part.
    ImageCache::table().clear();
    keep(part, 0x808080);
    EXPECT_GT(seenAnew(), usual) << part;
  }
  // The last round left a grey front hat on the figure. The same character now changes its number
  // to a white hat, which proves that a picture once found is given up when the number changes.
  const int64_t withOldHat = seen();
  keep("hat_truoc_4", 0xFFFFFF);
  other->hatId = 4;
  EXPECT_GT(seen(), withOldHat) << "another hat";
}

TEST_F(FiguresTest, TheTreeTellsWhatItBearsAndAsksWhenItsTimeIsOver) {
  constexpr int kind = 4, picture = 50;
  const auto tree = std::make_shared<BeanTree>(0, CharState::Stand, own.x + 60, GROUND, kind, 0);
  tree->setUp();
  things.beanTree = tree;
  // The tree is entered twice, as the tree and as one of the NPCs, and both entries are the same
  // object.
  things.npcs.push_back(tree);
  // The server's picture of the tree: how many of 5 beans are ripe, the seconds left, and whether
  // it is being upgraded. 62 seconds read 01:02.
  const auto state = [&](int beans, int seconds, bool upgrading) {
    Packet news = Packet(MAGIC_TREE, 0).int16(picture).text("Cây đậu").int16(0).int16(0).byte(0);
    return news.int16(beans).int16(5).text("").int32(seconds).byte(0).flag(upgrading);
  };
  // Restarts the countdown with one second less, so that no real time has to pass.
  const auto secondPasses = [&] {
    tree->restartCountdown(tree->secondsLeft - 1);
    steps(1);
  };
  hear(state(2, 62, false));
  own.task = std::make_shared<Task>(Task{TaskId::FIRST_LESSON});
  steps(1);
  EXPECT_FALSE(isPainted("2/5")) << "the first steps lead elsewhere";
  own.task.reset();
  steps(1);
  EXPECT_TRUE(isPainted("2/5") && isPainted("01:02"));
  secondPasses();
  EXPECT_TRUE(isPainted("01:01"));
  hear(state(2, 1, true));
  steps(1);
  EXPECT_TRUE(isPainted(TextTable::instance().beanUpgrading));
  // Empties the list of requests, so that the check below sees only what the end of the countdown
  // brings.
  asked();
  secondPasses();
  steps(30);
  EXPECT_TRUE(isPainted("2/5"));
  // One request for all 30 steps: the tree must not ask again while the answer is still on its
  // way.
  EXPECT_EQ(asked(), Lines{"requestMagicTree action=2"});
  constexpr int crown = 90, soon = 6;
  // Two taps in quick succession on the crown, 90 above the ground, have to open one talk and not
  // two.
  tapMap(tree->x, GROUND - crown);
  tapAgain(soon);
  steps(20);
  EXPECT_EQ(std::ranges::count(asked(), "talkToNpc npcTemplateId=-1"), 1);
  hear(state(5, 0, false));
  steps(30);
  asked();
  tap(TextTable::instance().beanHarvestable);
  steps(20);
  EXPECT_EQ(asked(), Lines{"requestMagicTree action=1"});
  hear(Packet(MAGIC_TREE, 2).int16(0).int32(60));
  steps(2);
  hear(state(0, 60, false));
  steps(2);
  EXPECT_TRUE(isPainted("0/5")) << "the beans that were still to drop are counted already";
}

TEST_F(FiguresTest, AFireworkSignGoesWithItsFireworks) {
  constexpr int fireworkSign = 50;
  addNpc(fireworkSign, own.x + 60)->images = {1};
  steps(1);
  // The label is made of the number of the kind and the name "npc" that addNpc gives to its
  // templates.
  EXPECT_EQ(std::ranges::count(engine::paintedTexts(), "[50] npc", &engine::TextPlace::text), 1);
  NpcChar::startFireworks();
  steps(105);
  EXPECT_TRUE(ScreenEffects::instance().wave.isOn());
  steps(20);
  EXPECT_FALSE(isPainted("[50] npc"));
  // The sign is still in the list of NPCs after its label has gone, so it can be chosen by hand.
  // The key must then send nothing.
  own.focus.npc = things.npcs.front();
  asked();
  press("return");
  EXPECT_EQ(asked(), Lines{}) << "nobody is there to talk to";
}

TEST_F(FiguresTest, EachPictureOfAFigureIsPainted) {
  // The numbers from 100 on are handed out by the test and put into the tables below. Those with a
  // value of their own are set up nowhere here, so they have to come from the painting code.
  enum Picture {
    HEAD = 100,
    BODY,
    LEG,
    NPC_HEAD,
    FLAG,
    BACK,
    SPARK,
    HIT,
    ARROW,
    COMPANION,
    SIGN,
    TREE,
    GHOST = 834,
    RING = 79,
    CHEST = 265,
    ZONE_SIGN = 545,
    GLOW_BEHIND = 7598,
    GLOW_IN_FRONT = 7599
  };
  GameTables& tables = GameTables::instance();
  // The position in the table is what figures refer to: 0, 1 and 2 make up the outfit of the other
  // character, and 3 is the head given to the NPCs.
  for (const auto& [type, picture] : {std::pair{0, HEAD}, {1, BODY}, {2, LEG}, {0, NPC_HEAD}}) {
    tables.parts.emplace_back(type);
    for (PartImage& image : tables.parts.back().images) image.imageId = picture;
  }
  // The first effect has the id 1, which the second frame of the animation names. The 50 frames of
  // the other one keep it running through the six steps of its case.
  tables.effects = {{1, {{SPARK}, {SPARK}}}, {2, std::vector<EffectAnimFrame>(50, {HIT})}};
  SkillAnimation anim{.frames = std::vector<SkillAnimFrame>(50)};
  anim.frames[1].effect1 = 1;
  const ArrowStyle arrow{0, {ARROW, ARROW, ARROW}};
  const MobPtr mob = addMob(own.x + 200);
  const CharPtr other = addChar(5, own.x + 60);
  other->hp = other->maxHp = 100;
  other->outfit = {0, 1, 2};
  const auto icon = std::make_shared<ClanIcon>();
  icon->parts = {BACK};
  ClanIcon::shared().table[7] = icon;
  // Returns a function that is run later, so the kind has to be copied into it.
  const auto npc = [&](int kind) { return [=, this] { addNpc(kind, own.x - 60)->tmpl->head = 3; }; };
  const struct {
    std::vector<int> pictures;
    std::function<void()> begin = [] {};
  } cases[]{{{HEAD, BODY, LEG}},
            {{HEAD, BODY, LEG}, [&] { other->heldByEffect = true; }},
            {{FLAG}, [&] { other->teamFlag = 1, other->flagIcon = FLAG; }},
            {{BACK}, [&] { other->outfit.back = 7; }},
            {{GLOW_BEHIND, GLOW_IN_FRONT},
             [&] {
               PlayerOptions::instance().showsLevelAuras = true, other->levelIndex = 16,
               other->auraStartAt = 0;
             }},
            {{SPARK}, [&] { other->focus.mob = mob, other->startSkillAnimation(&anim, false); }},
            {{HIT},
             [&] {
               other->hitMarks = {{0, mob, &tables.effects[1]}};
             }},
            {{ARROW}, [&] { other->arrow = std::make_shared<Arrow>(other, arrow, other->x, other->y - 20); }},
            {{COMPANION},
             [&] {
               other->companionPet = std::make_shared<CompanionPet>();
               other->companionPet->imageId = COMPANION;
             }},
            {{GHOST, RING}, [&] { other->startDying(other->x, GROUND), other->state = CharState::Dead; }},
            {{CHEST}, npc(3)},
            {{ZONE_SIGN}, npc(6)},
            {{NPC_HEAD}, npc(12)},
            {{SIGN},
             [&] {
               addNpc(51, own.x - 60)->images = {SIGN, SIGN};
             }},
            {{TREE}, [&] {
               const auto tree = std::make_shared<BeanTree>(0, CharState::Stand, own.x - 60, GROUND, 4, 0);
               tree->treeImageId = TREE;
               things.npcs.push_back(tree);
             }}};
  auto& pictures = SmallImageTable::instance().smalls;
  // Painting a small picture enters its id in this table even when the image is not there. With
  // all entries emptied, an id found later proves that the picture was looked for. The size
  // reaches up to the highest number used.
  pictures.assign(GLOW_IN_FRONT + 1, {});
  PlayerOptions::instance().showsLevelAuras = false;
  other->levelIndex = 16, other->auraStartAt = 0;
  steps(6);
  EXPECT_EQ(pictures[GLOW_BEHIND].id, 0) << "the player doesn't want to see it";
  other->levelIndex = 0;
  // What a case changes mostly stays for the next ones. The dying figure therefore comes after all
  // cases that need it alive, and only NPCs follow.
  for (const auto& [ids, begin] : cases) {
    other->heldByEffect = false;
    begin();
    // Emptied after begin(), so that only what the steps themselves paint is counted.
    pictures.assign(GLOW_IN_FRONT + 1, {});
    steps(6);
    for (const int id : ids) EXPECT_EQ(pictures[id].id, id) << "nobody has looked for it";
  }
  // Pointers to members let both ways of being out of sight go through the same steps.
  for (bool Char::*const isAway : {&Char::captured, &Char::hiddenByEffect}) {
    other->startSkillAnimation(&anim, false);
    (*other).*isAway = true;
    pictures.assign(GLOW_IN_FRONT + 1, {});
    steps(6);
    EXPECT_EQ(pictures[SPARK].id, 0) << "nobody sees a blow of who is out of sight";
    (*other).*isAway = false;
  }
  // The flag put on in an earlier case is still set, so its absence here is due to paintBody
  // alone.
  pictures.assign(GLOW_IN_FRONT + 1, {});
  paintedBox([&](Canvas& g) { other->paintBody(g, 50, 50, 1, 0, false); });
  EXPECT_EQ(pictures[FLAG].id, 0) << "a dialog shows the figure alone";
}

TEST_F(FiguresTest, EachStateAndEachChangeHasItsEffect) {
  // Effect n gets the picture 1000 + n, so effect 80 shows as entry 1080, and the table of
  // pictures tells which effects were painted.
  constexpr int picturesOfEffects = 1000;
  auto& small = GameTables::instance().effects;
  for (int id = 1; id <= 180; id++)
    small.push_back({id, std::vector<EffectAnimFrame>(3, {picturesOfEffects + id})});
  auto& pictures = SmallImageTable::instance().smalls;
  CharPtr other;
  // The kind is copied, as it is gone when the function runs; the character is held by reference,
  // because each case puts a new one in its place.
  const auto charge = [&](Charge::Kind kind) { return [&other, kind] { other->startCharge(kind); }; };
  const struct {
    const char* what;
    std::function<void()> begin;
    std::vector<int> smallOnes;  // by the number of their pictures
    // Large effects are looked up by id in the list of effects and not by their pictures; 0 means
    // that none is expected.
    int large = 0;
  } cases[]{{"a hit", [&] { PendingHit::land(other->takeHit(1)); }, {80}},
            {"a blow", [&] { other->showHurt(); }, {8}},
            {"a new life", [&] { other->revive(); }, {109}},
            {"stunned", [&] { other->stun.start(9); }, {113}},
            {"dazed", [&] { other->isDazed = true; }, {113}},
            {"asleep", [&] { other->isAsleep = true; }, {}, 41},
            {"tied", [&] { other->isTied = true; }, {}, 32},
            {"sparkling", [&] { other->sparkle = true; }, {114}},
            {"recovering", [&] { other->recharging = true; }, {1}},
            {"strong and at rest",
             [&] {
               PlayerOptions::instance().showsLevelAuras = true;
               other->levelIndex = 13;
               other->state = CharState::Stand;
               other->motionTicks = 50;
             },
             {114, 132}},
            {"posing", [&] { other->transformPose = true; }, {154, 1}},
            {"a sphere", charge(Charge::SPHERE), {153}},
            {"a beam", charge(Charge::BEAM), {70}},
            {"heat", charge(Charge::EXPLOSION), {154, 114}},
            {"moved by somebody", [&] { other->jumpAsTold(other->x, GROUND, false); }, {60}},
            {"moved by itself", [&] { other->jumpAsTold(other->x, GROUND, true); }, {173}},
            {"a fusion", [&] { other->startFusion(4); }, {}, 34},
            {"one by earrings", [&] { other->startFusion(6); }, {}, 38},
            {"beamed out", [&] { other->hide(); }, {}, 107}};
  for (const auto& [what, begin, smallOnes, large] : cases) {
    SCOPED_TRACE(what);
    // Each case starts with a new character and without effects, so no state is left over from the
    // one before.
    things.chars.clear();
    other = addChar(5, own.x + 60);
    other->hp = other->maxHp = 100;
    PlayerOptions::instance().showsLevelAuras = false;
    OverlayObject::shared().worldObjects.clear();
    EffectList::instance().clear();
    pictures.assign(picturesOfEffects + 200, {});
    begin();
    bool hasLarge = large == 0;
    for (int i = 0; i < 30; i++) {
      // Looked for before each step and remembered, since an effect may be over long before the 30
      // steps are.
      hasLarge = hasLarge || EffectList::instance().findById(large);
      steps(1);
    }
    EXPECT_TRUE(hasLarge);
    for (const int id : smallOnes)
      EXPECT_EQ(pictures[picturesOfEffects + id].id, picturesOfEffects + id) << id;
  }
}

TEST_F(FiguresTest, TheIconsOfClansAreAskedFor) {
  constexpr int toChooseFrom = 3;
  // The answer to a search holds a clan with icon 4. As that icon is unknown its image is asked
  // for, but it must not join the icons offered for a choice.
  Packet clan = Packet(CLAN_SEARCH, 1).int32(5).text("Hội Gió").text("Bay").byte(4);
  hear(clan.text("8").text("Mây").byte(6).byte(7).int32(0));
  EXPECT_EQ(asked(), Lines{"requestClanIcon iconId=4"});
  EXPECT_TRUE(ClanIcon::shared().list.empty()) << "it is no icon to choose from";
  // Offers the icons 4 and 6. The first was met in the search, so a request goes out for 6 alone.
  Packet icons = Packet(CLAN_SETUP, toChooseFrom).byte(2);
  for (const int id : {4, 6}) icons.byte(id).text("Cánh diều").int32(5000).int32(0);
  hear(icons);
  EXPECT_EQ(asked(), Lines{"requestClanIcon iconId=6"}) << "the other one is known";
}
