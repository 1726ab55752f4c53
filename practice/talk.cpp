#include "practice/talk.h"

#include "core/utf8.h"
#include "practice/game.h"
#include "practice/residents.h"
#include "practice/shops.h"

namespace practice {

namespace {

void say(const Hero& hero, int npc, std::string_view text) { hero.send(Packet(38).int16(npc).text(text)); }

void takeShip(Hero& hero, World& world, int station) {
  world.travel(hero, station, 0, -1);
  hero.inform("Tàu đã cập bến");
}

// What somebody offers when spoken to, in the order that clients count.
struct Choice {
  std::string_view caption;
  void (*then)(Visitor& visitor, Hero& hero);
};
struct Conversation {
  std::string_view greeting;
  std::vector<Choice> choices = {};
};

constexpr auto toTravellers = [](Visitor& v, Hero& hero) { takeShip(hero, v.game.world, 24); };
constexpr auto toMarsh = [](Visitor& v, Hero& hero) { takeShip(hero, v.game.world, 25); };
constexpr auto toTinkerers = [](Visitor& v, Hero& hero) { takeShip(hero, v.game.world, 26); };
constexpr auto noMarket = [](Visitor&, Hero& hero) {
  say(hero, hero.talkingTo, "Chợ Không Gian đang sửa mái, tàu chưa ghé được.");
};
constexpr auto sellClothes = [](Visitor&, Hero& hero) { openShop(hero, Shop::clothes); };
constexpr auto sellFood = [](Visitor&, Hero& hero) { openShop(hero, Shop::food); };
constexpr auto openChest = [](Visitor&, Hero& hero) { openBox(hero); };
constexpr auto nothing = [](Visitor&, Hero&) {};

const std::map<int, Conversation>& conversations() {
  static const std::map<int, Conversation> table = {
      {0,
       {"Áo choàng mới may, gió nào cũng không lọt. Cháu xem thử nhé?",
        {{"Cửa hàng", sellClothes}, {"Để sau", nothing}}}},
      {1,
       {"Lá sen khô mặc mát, lá lau khô mặc ấm. Con cần gì?",
        {{"Cửa hàng", sellClothes}, {"Để sau", nothing}}}},
      {2, {"Đinh tán loại tốt, không gỉ! Bạn mua gì?", {{"Cửa hàng", sellClothes}, {"Để sau", nothing}}}},
      {3, {"Rương đồ của bạn.", {{"Mở rương", openChest}}}},
      {5, {"Đi tiếp về phía tay phải là gặp quái. Hết HP thì dùng đậu thần, hết KI thì không bay được đâu!"}},
      {7, {"Lớn lên em sẽ lái tàu diều!"}},
      {8, {"Suỵt! Chuồn chuồn đang ngủ."}},
      {9, {"Chị Ốc Vít bảo tháo được thì phải lắp được."}},
      {10,
       {"Gió thuận rồi, đi đâu đây?",
        {{"Trạm\nLá Sen", toMarsh}, {"Trạm\nThợ Máy", toTinkerers}, {"Chợ\nKhông Gian", noMarket}}}},
      {11,
       {"Nước đang lên, bè chạy êm lắm. Đi đâu nào?",
        {{"Trạm\nLữ Khách", toTravellers}, {"Trạm\nThợ Máy", toTinkerers}, {"Chợ\nKhông Gian", noMarket}}}},
      {12,
       {"Lò hơi đủ nóng rồi! Đi đâu?",
        {{"Trạm\nLữ Khách", toTravellers}, {"Trạm\nLá Sen", toMarsh}, {"Chợ\nKhông Gian", noMarket}}}},
      {13, {"Đường nào đi mãi cũng thành quen. Cứ ra ngoài kia thử sức đi cháu."}},
      {14, {"Nước chảy đá mòn. Con cứ luyện tập đều là được."}},
      {15, {"Máy hỏng thì sửa, người mệt thì nghỉ. Nhớ lấy!"}},
      {16, {"Đùi gà, cà chua, đậu thần đây!", {{"Mua đồ ăn", sellFood}, {"Để sau", nothing}}}},
      {17, {"Khi đủ sức mạnh, kỹ năng mới sẽ tự đến với con."}},
      {18, {"Tôi đang thay lò, hôm sau hãy quay lại."}},
  };
  return table;
}

const Conversation* conversationWith(int npc) {
  const auto found = conversations().find(npc);
  return found == conversations().end() ? nullptr : &found->second;
}

void choose(Visitor& visitor, int npc, int64_t choice) {
  const Conversation* conversation = conversationWith(npc);
  if (!visitor.hero || !conversation || choice < 0 || choice >= std::ssize(conversation->choices)) return;
  visitor.hero->talkingTo = npc;
  conversation->choices[choice].then(visitor, *visitor.hero);
}

// A line in everybody's chat, with the face of who says it.
Packet chatLine(const Hero& speaker, std::string_view text, bool plain) {
  const Look look = lookOf(speaker.character);
  Packet line(92);
  line.text(speaker.character.name).text(text).int32(speaker.id());
  line.int16(look.head).int16(-1).int16(look.body).int16(-1).int16(look.leg).byte(plain).byte(0).byte(0);
  return line;
}

}  // namespace

void talkToNpc(Visitor& visitor, const Request& request) {
  if (!visitor.hero) return;
  const int npc = static_cast<int>(request.number("npcTemplateId"));
  const Conversation* conversation = conversationWith(npc);
  if (!conversation) return say(*visitor.hero, npc, "...");
  if (conversation->choices.empty()) return say(*visitor.hero, npc, conversation->greeting);
  Packet question(32);
  question.int16(npc).text(conversation->greeting).byte(static_cast<int>(conversation->choices.size()));
  for (const Choice& choice : conversation->choices) question.text(choice.caption);
  visitor.send(question);
}

void answerNpc(Visitor& visitor, const Request& request) {
  choose(visitor, static_cast<int>(request.number("npcTemplateId")), request.number("option"));
}

void chooseFromMenu(Visitor& visitor, const Request& request) {
  choose(visitor, static_cast<uint8_t>(request.number("npcTemplateId")), request.number("menuId"));
}

void chat(Visitor& visitor, const Request& request) {
  if (!visitor.hero) return;
  const std::string& text = request.text("text");
  visitor.hero->zone->tell(Packet(44).int32(visitor.hero->id()).text(text));
  answerChat(visitor.game.world, *visitor.hero, text);
}

void chatPrivately(Visitor& visitor, const Request& request) {
  if (!visitor.hero) return;
  const Hero* listener = visitor.game.world.find(static_cast<int32_t>(request.number("charId")));
  if (!listener) return visitor.hero->inform("Người này không có trong game");
  listener->send(chatLine(*visitor.hero, request.text("text"), true));
  visitor.send(chatLine(*visitor.hero, request.text("text"), true));
}

void chatWithWorld(Visitor& visitor, const Request& request) {
  if (!visitor.hero) return;
  const Packet line = chatLine(*visitor.hero, request.text("text"), false);
  for (const Hero& hero : visitor.game.world.heroes()) hero.send(line);
}

}  // namespace practice
