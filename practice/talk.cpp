/*
 * Runs conversations with NPCs and the chat between players. A talk first goes to the hero's
 * current task; if that doesn't want it, a conversation is put together from a fixed table and the
 * map's routes, and shown as a plain line or as a question with choices. The question is kept in
 * hero.asked and the answer comes back as an index, so the choices must keep the order in which
 * they were sent. An answer that fits no kept question is looked up in a conversation built anew.
 * Chat goes to the zone, to one listener or to the whole world.
 */
#include "practice/talk.h"

#include <algorithm>
#include <utility>

#include "net/npc_id.h"
#include "practice/achievements.h"
#include "practice/bean_tree.h"
#include "practice/descriptions.h"
#include "practice/followers.h"
#include "practice/game.h"
#include "practice/market.h"
#include "practice/people.h"
#include "practice/residents.h"
#include "practice/routes.h"
#include "practice/shops.h"
#include "practice/smithy.h"
#include "practice/tasks.h"
#include "practice/wheel.h"
#include "practice/wishes.h"
#include "texts/amounts.h"

namespace practice {

namespace {

// The greeting is only a view, so it has to point at text that outlives the copies made of a row,
// as string literals do.
struct Conversation {
  std::string_view greeting;
  std::vector<Choice> choices = {};
};

// Without an action of its own it keeps the empty default function, so picking it does nothing. In
// {CLOTHES, LATER}, index 0 opens the shop and index 1 just ends the question.
const Choice LATER = {"Để sau"};
const Choice CLOTHES = {"Cửa hàng", [](World&, Hero& hero) { openShop(hero, Shop::clothes); }};
const Choice RANKING = {"Bảng\nxếp hạng", [](World& world, Hero& hero) { showRanking(world, hero); }};
const Choice SMITHY = {"Nâng cấp\ntrang bị", [](World&, Hero& hero) { openSmithy(hero); }};
const Choice CRYSTALS = {"Pha lê hóa\ntrang bị", [](World&, Hero& hero) { openCrystalSmithy(hero); }};
const Choice ACHIEVEMENTS = {"Thành\ntích", [](World&, Hero& hero) { showAchievements(hero); }};
const Choice DISCIPLE = {"Nhận\nđệ tử", adoptDisciple};
const Choice PARTNER = {"Nhận\nngười iuu", adoptPartner};
// Picking this asks a second question, which takes over hero.asked under the number of
// WHEEL_KEEPER. The answer has to carry that number; index 0 then opens the wheel.
const Choice WHEEL = {"Vòng quay\nmay mắn", [](World&, Hero& hero) {
                        ask(hero, NpcId::WHEEL_KEEPER,
                            "Mỗi viên ngọc mây giấu một món quà, giá " + grouped(WHEEL_PRICE) + " vàng.",
                            {{"Quay bằng\nvàng", [](World&, Hero& hero) { openWheel(hero); }}, LATER});
                      }};
const Choice MARKET = {"Chợ\nký gửi", openMarket};
const Choice BEANS = {"Thu\nhoạch", harvest};
const Choice FOOD = {"Mua đồ ăn", [](World&, Hero& hero) { openShop(hero, Shop::food); }};

// Keyed by NPC number and built on the first call. A row without choices, such as 5, ends as a
// plain line if offerRoutes() leaves its list empty.
const std::map<int, Conversation>& conversations() {
  static const std::map<int, Conversation> table = {
      {0, {"Áo choàng mới may, gió nào cũng không lọt. Cháu xem thử nhé?", {CLOTHES, LATER}}},
      {1, {"Lá sen khô mặc mát, lá lau khô mặc ấm. Con cần gì?", {CLOTHES, LATER}}},
      {2, {"Đinh tán loại tốt, không gỉ! Bạn mua gì?", {CLOTHES, LATER}}},
      {3, {"Rương đồ của bạn.", {{"Mở rương", [](World&, Hero& hero) { openBox(hero); }}}}},
      {4, {"Cây lớn lên cả khi bạn đi vắng.", {BEANS, LATER}}},
      {5, {"Đi tiếp về phía tay phải là gặp quái. Hết HP thì dùng đậu thần, hết KI thì không bay được đâu!"}},
      {7, {"Lớn lên em sẽ lái tàu diều!"}},
      {8, {"Suỵt! Chuồn chuồn đang ngủ."}},
      {9, {"Chị Ốc Vít bảo tháo được thì phải lắp được."}},
      {10, {"Sẵn sàng nhổ neo! Đi đâu đây?"}},
      {11, {"Bè đã chèo sẵn. Đi đâu đây?"}},
      {12, {"Lò đã đỏ lửa! Đi đâu đây?"}},
      {13,
       {"Đường nào đi mãi cũng thành quen. Cứ ra ngoài kia thử sức đi cháu.",
        {RANKING, ACHIEVEMENTS, LATER}}},
      {14, {"Nước chảy đá mòn. Con cứ luyện tập đều là được.", {RANKING, ACHIEVEMENTS, LATER}}},
      {15, {"Máy hỏng thì sửa, người mệt thì nghỉ. Nhớ lấy!", {RANKING, ACHIEVEMENTS, LATER}}},
      {16, {"Đùi gà, cà chua, đậu thần đây!", {FOOD, MARKET, LATER}}},
      {17, {"Khi đủ sức mạnh, kỹ năng mới sẽ tự đến với con.", {DISCIPLE, PARTNER, LATER}}},
      {18, {"Đá mài tốt, tay nghề cũng tốt. Mài món nào?", {SMITHY, LATER}}},
      {19, {"Trên mây có nhiều thứ rơi xuống lắm. Thử vận may không?", {WHEEL, RANKING, LATER}}},
      {20, {"Bước nhẹ thôi, mây mỏng lắm đấy!", {FOOD, RANKING, LATER}}},
      {21, {"Sao pha lê chỉ mọc trên đảo này thôi. Gắn một ngôi nhé?", {CRYSTALS, LATER}}},
      {23, {"Thắng không kiêu, thua không khóc. Vào sân chứ?", {FOOD, RANKING, ACHIEVEMENTS, LATER}}},
      {25, {"Phía sau cánh cổng này toàn những kẻ to xác. Dám đi không?", {LATER}}},
      {38, {"Mình vừa từ ngày mai về đây. Ở đó đèn sáng cả đêm!", {FOOD, LATER}}},
      {44, {"Mây phải tưới mỗi sáng thì mới bay được.", {LATER}}},
      {49, {"Năm ngọn núi, năm cơn gió. Ta biết lối lên.", {LATER}}},
      {53, {"Đêm nay có hai mặt trăng. Lên thuyền với tôi chứ?", {LATER}}},
      {60, {"Tro còn ấm đấy, đi đâu thì đi cho nhanh.", {FOOD, LATER}}},
      {63, {"Ngọn đèn này thấy được từ ba hành tinh.", {LATER}}},
      {67, {"Nhẹ bụng thì bay cao. Ăn gì trước khi bay không?", {FOOD, RANKING, ACHIEVEMENTS, LATER}}},
      {68, {"Gió nồm lên là bác lại nhớ biển. Đi đâu xa thì nhớ về ăn cơm nhé!"}},
      {69, {"Canh rau còn nóng đó con. Ăn no rồi hãy đi đánh nhau!"}},
      {70, {"Cái gì hỏng cứ mang về đây cậu sửa. Trừ cái đầu của cháu thôi!"}},
  };
  return table;
}

// Works on a copy of the row, so what offerRoutes() does to the choices for this map stays out of
// the shared table. A number without a row, such as 6, greets with "..." and starts with no
// choices. The visitor must have a hero.
Conversation conversationWith(const Visitor& visitor, int npc) {
  const auto found = conversations().find(npc);
  Conversation talk = found == conversations().end() ? Conversation{"..."} : found->second;
  offerRoutes(talk.choices, visitor.hero->zone->map.id, npc);
  return talk;
}

// Resolves an index without a kept question by building the conversation again, which works as
// long as the list comes out in the order the client saw. The check for a missing hero also serves
// answerNpc() and chooseFromMenu(), which leave it to this method.
void choose(Visitor& visitor, int npc, int64_t choice) {
  if (!visitor.hero || !standsOn(visitor.hero->zone->map, npc)) return;
  const Conversation talk = conversationWith(visitor, npc);
  // The comparison is signed, so a negative index is caught too: with two choices, 0 and 1 run,
  // while -1 and 2 do nothing.
  if (choice >= 0 && choice < std::ssize(talk.choices))
    talk.choices[choice].then(visitor.game.world, *visitor.hero);
}

// A line in everybody's chat, with the face of who says it. Clients show only what follows the second "|".
Packet chatLine(const Hero& speaker, std::string_view text, bool plain) {
  const Look look = lookOf(speaker.character);
  Packet line(ServerCommand::CHAT_LINE);
  std::string words(text);
  // A bar in the player's own text would count as one more separator. "a|b" goes out as "|5|a/b".
  std::ranges::replace(words, '|', '/');
  line.text(speaker.character.name).text("|5|" + words).int32(speaker.id());
  line.int16(look.head).int16(-1).int16(look.body).int16(-1).int16(look.leg).byte(plain).byte(0).byte(0);
  return line;
}

}  // namespace

void say(const Hero& hero, int npc, std::string_view text) {
  hero.send(Packet(ServerCommand::NPC_SAY).int16(npc).text(text));
}

// The captions are written before the list moves into hero.asked; moving it first would leave
// nothing to send. A new question replaces one still waiting. npc must be a valid index into
// npcTemplates().
void ask(Hero& hero, int npc, std::string_view text, std::vector<Choice> choices) {
  Packet question(ServerCommand::NPC_SAY_OPTIONS);
  question.int16(npc).text(text).byte(static_cast<int>(choices.size()));
  for (const Choice& choice : choices) question.text(choice.caption);
  hero.send(question.int16(npcTemplates()[npc].portrait));
  hero.asked = {npc, std::move(choices)};
}

bool standsOn(const MapPlan& map, int npc) {
  return std::any_of(map.npcs.begin(), map.npcs.end(),
                     [&](const auto& standing) { return standing.kind == npc; });
}

void talkToNpc(Visitor& visitor, const Request& request) {
  if (!visitor.hero) return;
  const int npc = static_cast<int>(request.number("npcTemplateId"));
  if (!standsOn(visitor.hero->zone->map, npc)) return visitor.hero->inform("Không có ai ở đây");
  // The task comes first: a talk that completes a step gets only this praise, and the hero has to
  // speak again to see the usual choices.
  if (advanceTask(*visitor.hero, TaskStep::TALK, npc)) {
    return say(*visitor.hero, npc, "Tốt lắm! Cứ thế mà tiến.");
  }
  const Conversation talk = conversationWith(visitor, npc);
  if (talk.choices.empty()) return say(*visitor.hero, npc, talk.greeting);
  ask(*visitor.hero, npc, talk.greeting, talk.choices);
}

void answerNpc(Visitor& visitor, const Request& request) {
  const int npc = static_cast<int>(request.number("npcTemplateId"));
  const int64_t option = request.number("option");
  // The NPC number alone ties an answer to its question. A kept question isn't compared with the
  // map, which lets ask() speak for somebody who stands elsewhere; choose() does compare.
  if (!visitor.hero || visitor.hero->asked.npc != npc) return choose(visitor, npc, option);
  // Emptied before the action runs, because the action may ask again, as WHEEL does, and clearing
  // afterwards would wipe the new question. The local copy also keeps the running function alive
  // while hero.asked is overwritten.
  const Question asked = std::exchange(visitor.hero->asked, {});
  if (option >= 0 && option < std::ssize(asked.choices))
    asked.choices[option].then(visitor.game.world, *visitor.hero);
}

void chooseFromMenu(Visitor& visitor, const Request& request) {
  // The cast keeps the number within 0 to 255, so -1 arrives as 255.
  choose(visitor, static_cast<uint8_t>(request.number("npcTemplateId")), request.number("menuId"));
}

void chat(Visitor& visitor, const Request& request) {
  if (!visitor.hero) return;
  const std::string& text = request.text("text");
  // A text that grants a wish ends here and isn't shown to the zone.
  if (grantWish(visitor.game.world, *visitor.hero, text)) return;
  visitor.hero->zone->tell(Packet(ServerCommand::CHAT).int32(visitor.hero->id()).text(text));
  // Comes after the broadcast, so that replies follow the line they answer.
  answerChat(visitor.game.world, *visitor.hero, text);
}

void chatPrivately(Visitor& visitor, const Request& request) {
  if (!visitor.hero) return;
  // Searches the whole world, so the listener may be on another map.
  const Hero* listener = visitor.game.world.find(static_cast<int32_t>(request.number("charId")));
  if (!listener) return visitor.hero->inform("Người này không có trong game");
  listener->send(chatLine(*visitor.hero, request.text("text"), true));
  visitor.hero->inform("Đã gửi cho " + listener->character.name);
}

void chatWithWorld(Visitor& visitor, const Request& request) {
  if (!visitor.hero) return;
  visitor.game.world.tell(chatLine(*visitor.hero, request.text("text"), false));
}

}  // namespace practice
