/*
 * Sends whole records of clans and of the game's static tables, and checks that each field lands
 * in its own place. The numbers in a packet mostly run upwards, so two fields read in the wrong
 * order show up as swapped values in the comparison. The tests build on state kept in shared
 * objects: the clan test updates, replaces and finally dissolves the clan it began with, and the
 * game data test sends some blocks over older entries to see them replaced. The order of the
 * messages therefore matters.
 */
#include "clan/clan_book.h"
#include "clan/clan_message.h"
#include "dispatch/game_data_blocks.h"
#include "login/game_data_handshake.h"
#include "practice/packet.h"
#include "support/bare_client_test.h"
#include "world/char/clan.h"
#include "world/char/own_char.h"
#include "world/game_tables.h"
#include "world/item/item_stat.h"
#include "world/item/item_template.h"
#include "world/map/tile_map.h"
#include "world/mob/mob.h"
#include "world/npc/npc_char.h"
#include "world/skill/skill.h"

using practice::Packet;
using enum ServerCommand;

namespace {

using Values = std::vector<int64_t>;

// Longer records of the server, each field with a value of its own.
using RecordsTest = BareClientTest;

}  // namespace

TEST_F(RecordsTest, OfAClanItsMembersAndItsBoard) {
  OwnChar& own = Char::getOwnChar();
  ClanBook& book = ClanBook::instance();
  // The record of a member is the same in three messages except for one number: the own clan's
  // list also carries the personal capsules, 29 here, before the closing int32. Passing the wrong
  // flag would shift whatever is read after it.
  const auto writeMember = [](Packet& out, bool isOwnClan) {
    out.int32(21).int16(22).int16(23).int16(24).int16(25).text("Mây").byte(1).text("9 tỉ");
    out.int32(26).int32(27).int32(28);
    if (isOwnClan) out.int32(29);
    out.int32(0);
  };
  // Checks the texts itself and returns just the numbers, so one call covers both. The personal
  // capsules are left out because not every message carries them.
  const auto toldMember = [](const ClanMember& member) {
    EXPECT_EQ(member.name + member.powerText, "Mây9 tỉ");
    return Values{member.memberId, member.head,       member.avatar,        member.leg,         member.body,
                  member.role,     member.beansGiven, member.beansReceived, member.clanCapsules};
  };
  const Values member{21, 22, 23, 24, 25, 1, 26, 27, 28};
  // The fields are id 11, name, slogan, icon 12, power, leader, then one member of at most 13, the
  // own position 2, capsules 14 and level 15. The member and the board message follow, each after
  // a count of one.
  Packet clan = Packet(CLAN_INFO).int32(11).text("Gió").text("Bay cao").byte(12).text("5 tỉ").text("Mây");
  clan.byte(1).byte(13).byte(2).int32(14).byte(15);
  writeMember(clan, true);
  clan.byte(1).byte(ClanMessage::DONATION).int32(16).int32(7).text("Mây").byte(1).int32(0).byte(2).byte(5);
  clan.byte(1);
  hear(clan);
  ASSERT_TRUE(own.clan);
  EXPECT_EQ(own.clan->name + own.clan->slogan + own.clan->power + own.clan->leaderName, "GióBay cao5 tỉMây");
  EXPECT_EQ((Values{own.clan->id, own.clan->iconId, own.clan->memberCount, own.clan->maxMembers,
                    own.clanPosition, own.clan->capsules, own.clan->level}),
            (Values{11, 12, 1, 13, 2, 14, 15}));
  EXPECT_EQ(toldMember(book.members.at(0)), member);
  // Spoiled on purpose: the 26 can return only if the update writes it. The update has no personal
  // capsules, so the 29 from the first message has to survive it.
  book.members[0].beansGiven = 0;
  Packet news(CLAN_MEMBER_UPDATE, 2);
  writeMember(news, false);
  hear(news);
  EXPECT_EQ(toldMember(book.members[0]), member);
  EXPECT_EQ(book.members[0].personalCapsules, 29);
  const ClanMessage& wish = *ClanMessage::shared().board.at(0);
  EXPECT_EQ((Values{wish.id, wish.senderId, wish.senderRole, wish.donated, wish.donationMax}),
            (Values{16, 7, 1, 2, 5}));

  hear(Packet(CLAN_SETUP, 4).byte(31).text("Bay xa"));
  EXPECT_EQ(own.clan->iconId, 31);
  EXPECT_EQ(own.clan->slogan, "Bay xa");

  // Members of another clan go to a list of their own, otherMembers, and not to the one checked
  // before.
  Packet others(CLAN_MEMBERS, 1);
  writeMember(others, false);
  hear(others);
  EXPECT_EQ(toldMember(book.otherMembers.at(0)), member);

  Packet search = Packet(CLAN_SEARCH, 1);
  search.int32(41).text("Suối").text("Êm").byte(42).text("3 tỉ").text("An").byte(43).byte(44).int32(45);
  hear(search);
  const Clan& found = book.found.at(0);
  EXPECT_EQ(found.name + found.slogan + found.power + found.leaderName, "SuốiÊm3 tỉAn");
  EXPECT_EQ((Values{found.id, found.iconId, found.memberCount, found.maxMembers, found.foundedDate}),
            (Values{41, 42, 43, 44, 45}));

  // A clan id of -1 means no clan, and nothing follows it. The member list has to go together with
  // the clan.
  hear(Packet(CLAN_INFO).int32(-1));
  EXPECT_FALSE(own.clan);
  EXPECT_TRUE(book.members.empty());
}

TEST_F(RecordsTest, OfTheGameData) {
  // Each kind of data is announced as expected before any block is heard.
  for (const auto kind : GameDataHandshake::KINDS) GameDataHandshake::instance().expect(kind);
  // An entry from an earlier set of templates. The full item block further down has to remove it,
  // which the lookup of id 8 checks at the end.
  ItemTemplateTable::add(std::make_shared<ItemTemplate>(ItemTemplate{.id = 8}));
  Packet map(NOT_MAP, NotMapSub::UPDATE_MAP);
  map.byte(1).byte(1).text("Làng").byte(2);
  // Neither characters nor mobs carry an id in this block: it is their place in the list, so the
  // second of each gets 1. The 1 and 2 before the menu texts give one menu of two entries, which
  // makes "Áo" menus[0][1].
  for (const char* name : {"An", "Thợ"})
    map.text(name).int16(11).int16(12).int16(13).byte(1).byte(2).text("Mua").text("Áo");
  map.byte(2);
  for (const char* name : {"Sói", "Gấu"}) map.byte(4).text(name).int32(14).byte(15).byte(16).byte(17);
  hear(map);
  EXPECT_EQ(TileMap::instance().nameOf(0), "Làng");
  const NpcTemplate& smith = *NpcChar::shared().npcTemplates.at(1);
  EXPECT_EQ(smith.name + smith.menus.at(0).at(1), "ThợÁo");
  EXPECT_EQ((Values{smith.id, smith.head, smith.body, smith.leg}), (Values{1, 11, 12, 13}));
  const MobTemplate& bear = *Mob::findTemplate(1);
  EXPECT_EQ(bear.templateName, "Gấu");
  EXPECT_EQ(
      (Values{bear.id, bear.moveKind, bear.baseHp, bear.roamRange, bear.moveSpeed, bear.projectileStyle}),
      (Values{1, 4, 14, 15, 16, 17}));

  // Heard twice, since a second block must replace the classes. If it added them, there would be
  // four and not two.
  for (int i = 0; i < 2; i++) {
    Packet skills(NOT_MAP, NotMapSub::UPDATE_SKILL);
    // One option, then two classes. The first class has an empty name and no skill templates, so
    // the reader must step over it correctly for the second to get its single template.
    skills.byte(1).byte(1).text("Sức đánh").byte(2).text("").byte(0).text("Trái Đất").byte(1);
    skills.byte(21).text("Bay").byte(22).byte(1).byte(3).int16(23).text("#").text("Bay cao").byte(1);
    skills.int16(24).byte(25).int64(26).int16(27).int32(28).int16(29).int16(30).byte(0).int16(31).int16(0);
    skills.text("a");
    hear(skills);
  }
  const GameTables& tables = GameTables::instance();
  ASSERT_EQ(tables.charClasses.size(), 2u) << "the new ones take the place of the old ones";
  EXPECT_EQ(tables.charClasses[1]->name + tables.skillOptions.at(0).name, "Trái ĐấtSức đánh");
  EXPECT_EQ(tables.charClasses[1]->id, 1);
  const SkillTemplate& flight = *tables.charClasses[1]->templates.at(0);
  const Skill& skill = *flight.skills.at(0);
  EXPECT_EQ((Values{flight.templateId, flight.maxLevel, flight.subType, flight.kind, flight.iconId, skill.id,
                    skill.level, skill.powerRequired, skill.manaCost, skill.cooldown, skill.rangeX,
                    skill.rangeY, skill.damage}),
            (Values{21, 22, 1, 3, 23, 24, 25, 26, 27, 28, 29, 30, 31}));

  // The two numbers before the name are type and race; after the description come level, power
  // required, icon, part and whether it stacks.
  const auto writeThing = [](Packet& out, const char* name) {
    out.byte(41).byte(2).text(name).text("").byte(42).int32(43).int16(44).int16(45).flag(true);
  };
  const auto items = [](int type) { return Packet(NOT_MAP, NotMapSub::UPDATE_ITEM).byte(1).byte(type); };
  hear(items(ItemBlock::Options).int32(2).text("a").byte(0).text("HP").byte(0));
  // The full block gives a count of one and starts at id 0. The block with more templates gives a
  // range instead, from 1 up to but not including 2, so the hat becomes id 1 and the shirt stays.
  Packet all = items(ItemBlock::AllTemplates).int16(1),
         more = items(ItemBlock::MoreTemplates).int16(1).int16(2);
  writeThing(all, "Áo");
  writeThing(more, "Mũ");
  hear(all);
  hear(more);
  // One animated head made of two pictures, hence one inner list of 46 and 47.
  hear(items(ItemBlock::AnimatedHeads).int16(1).byte(2).int16(46).int16(47));
  EXPECT_EQ(tables.itemOptions.at(1)->name, "HP");
  EXPECT_EQ(ItemStat(1, 5).id(), 1);
  EXPECT_FALSE(ItemTemplateTable::get(8)) << "of the old ones";
  const auto shirt = ItemTemplateTable::get(0), hat = ItemTemplateTable::get(1);
  ASSERT_TRUE(shirt && hat);
  EXPECT_EQ(shirt->name + hat->name, "ÁoMũ");
  EXPECT_EQ((Values{hat->type, hat->race, hat->level, hat->powerRequired, hat->iconId, hat->partId,
                    hat->stackable}),
            (Values{41, 2, 42, 43, 44, 45, true}));
  EXPECT_EQ(Char::shared().animatedHeads, (std::vector<std::vector<int>>{{46, 47}}));
}
