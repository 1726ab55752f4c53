/*
 * Checks that painting a page asks for the pictures that belong to it. The tests put picture ids
 * from 8001 on into shared state (the own character, the companion, shop, lists, smith's table),
 * open a page, reset the picture table with forgetPictures and then paint or step the game. After
 * that isPictured tells which ids were given an image. The order matters: a picture asked for
 * while the page was being opened must not count as painted.
 */
#include <algorithm>

#include "automation/boss_notice.h"
#include "automation/mod_settings.h"
#include "clan/clan_book.h"
#include "graphics/small_image_table.h"
#include "panel/combine_effect.h"
#include "panel/panel_lists.h"
#include "panel/shop.h"
#include "panel/smith_table.h"
#include "panel/trade.h"
#include "support/panel_test.h"
#include "world/camera.h"
#include "world/char/clan_icon.h"
#include "world/effects/effect_instance.h"
#include "world/effects/effect_list.h"
#include "world/game_tables.h"
#include "world/map_things.h"
#include "world/npc/npc_char.h"
#include "world/skill/skill.h"

namespace {
// The table of pictures knows from now on which ones were looked for.
void forgetPictures() { SmallImageTable::announce(std::vector<int8_t>(9000)); }
// The id is a plain index, so it must stay below the 9000 entries announced by forgetPictures; the
// highest one used here is 8013.
bool isPictured(int id) { return SmallImageTable::instance().smalls[id].image != nullptr; }

// Makes a new template on each call, so the icon or type of one thing never leaks into another.
ItemPtr thingWith(int icon, int type = 0) {
  const auto kind = std::make_shared<ItemTemplate>();
  kind->iconId = icon, kind->type = type;
  const auto thing = std::make_shared<Item>();
  thing->tmpl = kind, thing->quantity = 1;
  return thing;
}
}  // namespace

TEST_F(PagesTest, PagesShowTheirPictures) {
  // Consecutive ids from 8001 (OWN) to 8013 (UNKNOWN), one for each source, so that a picture can
  // be traced to one cause and a failure prints which is missing.
  enum { OWN = 8001, DISCIPLE, OTHER, SMITH, ITEM, PUNCH, HIDDEN, FRIEND, BOSS, LISTED, ICON, COST, UNKNOWN };
  // Faces are found through the head: own head 1 leads to 8001, the companion's 2 to 8002 and the
  // trading partner's 3 to 8003.
  Char::shared().avatarOfHead = {{1, OWN}, {2, DISCIPLE}, {3, OTHER}};
  own.outfit.head = 1, Char::getCompanion().outfit.head = 2;
  const auto partner = std::make_shared<Char>();
  partner->outfit.head = 3;
  const ItemPtr thing = thingWith(ITEM);
  // Costs one piece of another thing, so the shop has to show the picture of what is paid with
  // beside the thing itself.
  thing->priceItemCount = 1, thing->priceItemId = COST;
  own.bagItems = own.boxItems = {thing};
  Shop::instance().goods = {{thing}};
  panel.tabTable[PanelScreen::TYPE_SHOP] = {{"a"}, {"b"}};

  SkillTemplate punch;
  punch.iconId = PUNCH;
  Skill learnt;
  learnt.tmpl = &punch;
  own.charClass = std::make_shared<CharClass>();
  own.charClass->templates = {&punch};
  constexpr size_t classOfUnknownSkills = 102;
  SkillTemplate unknown;
  unknown.iconId = UNKNOWN;
  auto& classes = GameTables::instance().charClasses;
  // Grown to 103 entries, which makes back() the entry at index 102.
  classes.resize(classOfUnknownSkills + 1);
  classes.back() = std::make_shared<CharClass>();
  classes.back()->templates = {&unknown};
  // Gets no template, so the companion's skill tab is expected to show the picture from class 102
  // in its place.
  Skill notYetLearnt;
  Char::getCompanion().skills = {&learnt, &notYetLearnt};
  PanelScreen::login().intrinsicText = "a", PanelScreen::login().intrinsicIcon = HIDDEN;

  PanelLists::instance().serverRows = {{{LISTED, "a"}}};
  const SpeechLinePtr person = messageFrom(7);
  person->sender->avatarImage = FRIEND;
  PanelLists::instance().friends = {person};
  const auto boss = std::make_shared<BossNotice>();
  boss->iconId = BOSS;
  ModSettings::instance().bossNoticeMap = {{"Cua", {boss}}};
  NpcChar::shared().npcTemplates = {std::make_shared<NpcTemplate>()};
  const auto npc = std::make_shared<NpcChar>(0, 0, 0, 0, 0, SMITH);
  MapThings::instance().npcs = {npc};
  own.focus.npc = npc;
  // Opening the sheet starts a search. The clan is put in only after that has ended, so that the
  // search's own result does not replace it.
  const auto clans = [&] {
    sheet(CLAN)();
    EXPECT_TRUE(waitUntil([&] { return ClanBook::instance().searchStatus != texts.searchingClan; }));
    Clan clan;
    clan.iconId = 4;
    ClanIcon::shared().icons[clan.iconId] = std::make_shared<ClanIcon>(ClanIcon{4, "", {ICON}});
    ClanBook::instance().found = {clan};
  };
  // The tab is captured by value because the returned function runs later, when the parameter is
  // gone.
  const auto disciple = [&](int tab) {
    return [&, tab] {
      panel.rememberedTab[PanelScreen::TYPE_DISCIPLE] = tab, panel.open(PanelScreen::TYPE_DISCIPLE);
    };
  };
  // Each row tells how to reach a page and which pictures it must at least ask for; further
  // pictures do not fail the test.
  const struct {
    const char* page;
    std::function<void()> open;
    std::vector<int> pictures;
  } pages[] = {
      {"bag", sheet(BAG), {OWN, ITEM}},
      {"skills", sheet(SKILLS), {OWN, PUNCH, HIDDEN}},
      {"clans", clans, {OWN, ICON}},
      {"functions", sheet(FUNCTIONS), {OWN}},
      {"account", [&] { panel.open(PanelScreen::TYPE_ACCOUNT); }, {OWN}},
      {"destinations", [&] { panel.open(PanelScreen::TYPE_DESTINATIONS); }, {OWN}},
      {"disciple", disciple(0), {DISCIPLE}},
      {"its skills", disciple(1), {DISCIPLE, PUNCH, UNKNOWN}},
      {"trade", [&] { Trade::instance() = {partner}, panel.open(PanelScreen::TYPE_TRADE); }, {OWN, OTHER}},
      {"friends", [&] { panel.open(PanelScreen::TYPE_FRIENDS); }, {FRIEND}},
      {"server's list", [&] { panel.open(PanelScreen::TYPE_SERVER_ROWS); }, {LISTED}},
      {"bosses", [&] { panel.open(PanelScreen::TYPE_BOSS_GROUPS); }, {BOSS}},
      {"smith", [&] { panel.open(PanelScreen::TYPE_COMBINE); }, {SMITH}},
      {"shop", [&] { panel.open(PanelScreen::TYPE_SHOP); }, {SMITH, ITEM, COST}},
      {"box", [&] { panel.open(PanelScreen::TYPE_BOX); }, {526, ITEM}},
      {"zones", [&] { panel.open(PanelScreen::TYPE_ZONES); }, {561}},
  };
  // Forgetting comes between opening and painting, so a picture loaded by the opening alone is not
  // enough.
  for (const auto& [page, open, pictures] : pages) {
    open();
    forgetPictures();
    show();
    for (const int picture : pictures) EXPECT_TRUE(isPictured(picture)) << page << " " << picture;
    panel.hideNow();
  }
  // The companion's skills and the class table are shared and hold addresses of locals of this
  // test, so they are emptied before those locals die.
  Char::getCompanion().skills.clear();
  classes.clear();
}

TEST_F(PagesTest, ThePersonOrThingThatWasChosenIsShown) {
  enum { HEAD = 8001, BODY, LEGS, THING, CAPE, FLUTTERING_CAPE };
  constexpr int flutter = 8;  // steps
  auto& parts = GameTables::instance().parts;
  // Types 0, 1 and 2 get the pictures 8001, 8002 and 8003. All images of a part carry the same id,
  // so it does not matter which frame is painted.
  for (const int type : {0, 1, 2}) {
    parts.emplace_back(type);
    for (PartImage& image : parts.back().images) image.imageId = HEAD + type;
  }
  const auto cape = std::make_shared<ClanIcon>();
  cape->parts = {CAPE, FLUTTERING_CAPE};
  ClanIcon::shared().table[7] = cape;
  const SpeechLinePtr person = messageFrom(7);
  // The outfit's first three numbers index the parts added above, which needs that table to be
  // empty beforehand; 7 is the key of the cape.
  person->sender->name = "Mây", person->sender->outfit = {0, 1, 2, 7};
  PanelLists::instance().friends = {person};
  panel.open(PanelScreen::TYPE_FRIENDS);
  show();
  choose("Mây");
  forgetPictures();
  // The cape has two pictures that take turns, so one step would not be enough to see both.
  steps(flutter);
  for (const int picture : {BODY, CAPE, FLUTTERING_CAPE}) EXPECT_TRUE(isPictured(picture)) << picture;
  canvas.menu->finishClose();
  // Showing a thing replaces the person, so after another reset the body must no longer be asked
  // for.
  panel.info.showItem(*thingWith(THING));
  forgetPictures();
  steps(1);
  EXPECT_TRUE(isPictured(THING));
  EXPECT_FALSE(isPictured(BODY));
}

TEST_F(PagesTest, TheSmithSaysAndShowsWhatHeDoes) {
  enum Kind { UPGRADE, PAIR, SEVEN, SINGLE, ANY_NUMBER };
  enum { FIRST = 8001, SECOND, GIVEN, RESULT };
  constexpr int stone = 14, done = 21, merged = 20, failed = 22;
  NpcChar::shared().npcTemplates = {std::make_shared<NpcTemplate>()};
  const auto smith = std::make_shared<NpcChar>(0, 0, 0, 0, 0, -1);
  MapThings::instance().npcs = {smith};
  const std::string spell = "Úm ba la xì bùa...", luck = "Chúc mừng con nhé",
                    pity = "Chúc con may mắn lần sau";
  // A scene lists its kind, whether it failed, the picture given and the picture of the result,
  // with -1 for none. The words are in the order in which they must first appear.
  const struct {
    CombineScene scene;
    Lines said;
    int effect;
    std::vector<int> pictures;
  } cases[] = {
      {{UPGRADE}, {spell, luck}, done, {FIRST, SECOND}},
      {{UPGRADE, true}, {spell, pity}, failed, {FIRST, SECOND}},
      {{PAIR, false, -1, RESULT}, {spell, luck}, done, {FIRST, SECOND, RESULT}},
      {{SEVEN, false, -1, RESULT}, {spell, luck}, merged, {SECOND, RESULT}},
      {{SINGLE, false, GIVEN, RESULT}, {}, done, {GIVEN, RESULT}},
      {{ANY_NUMBER, false, -1, RESULT}, {}, done, {FIRST, SECOND, RESULT}},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(std::to_string(each.scene.kind) + (each.scene.failed ? " failed" : ""));
    panel.open(PanelScreen::TYPE_COMBINE);
    show();
    SmithTable::instance().items = {thingWith(FIRST), thingWith(SECOND, stone)};
    // The smith stands in the world and the scene on the screen: adding the camera's corner to
    // half the canvas puts both at the same point, the middle of the view.
    smith->x = Camera::instance().x + canvas.halfWidth, smith->y = Camera::instance().y + canvas.halfHeight;
    CombineEffect::instance().smithId = 0, CombineEffect::instance().sceneX = canvas.halfWidth,
    CombineEffect::instance().sceneY = canvas.halfHeight;
    // Pictures, effects and speech of the case before would otherwise satisfy this one.
    forgetPictures();
    EffectList::instance().clear();
    smith->speech = nullptr;
    CombineEffect::instance().play(each.scene);
    Lines said;
    bool hasEffect = false;
    constexpr int untilHeSaidAll = 150;
    // Counts the steps during which nothing plays and stops after 150 of them, as the smith may
    // still speak once the scene is over. The limit of 1000 ends a scene that never finishes.
    for (int i = 0, rest = 0; i < 1000 && rest < untilHeSaidAll;
         i++, rest += !CombineEffect::instance().isPlaying()) {
      steps(1);
      for (const std::string& text : {spell, luck, pity}) {
        // Texts are noted once, when first seen, so a speech that stays for many steps still gives
        // a list like {spell, luck}.
        if (isPainted(text) && !std::ranges::count(said, text)) said.push_back(text);
      }
      // Gathered over all steps, because the effect may have left the list by the end.
      hasEffect |= EffectList::instance().findById(each.effect) != nullptr;
    }
    EXPECT_EQ(said, each.said);
    EXPECT_TRUE(hasEffect);
    for (const int picture : each.pictures) EXPECT_TRUE(isPictured(picture)) << picture;
    EXPECT_EQ(panel.isShown, each.scene.kind != ANY_NUMBER) << "so does only the last kind";
    panel.hideNow();
  }
  panel.open(PanelScreen::TYPE_COMBINE);
  show();
  // One thing lies on the table this time. SECOND must stay away although the earlier cases used
  // it, which shows that a scene takes its things from the table anew.
  SmithTable::instance().items = {thingWith(FIRST)};
  forgetPictures();
  CombineEffect::instance().play({UPGRADE});
  steps(30);
  EXPECT_TRUE(isPictured(FIRST));
  EXPECT_FALSE(isPictured(SECOND)) << "those stones were for another work";
}
