/*
 * Keeps a fixed set of notices and writes them all into one packet, which is the same for every
 * visitor who asks.
 */
#include "practice/news.h"

#include <iterator>

#include "practice/game.h"

namespace practice {

namespace {

// The id is sent as 16 bits, so it has to fit in them.
struct Notice {
  int id;  // clients remember by it what was read
  std::string_view title, text;
};
constexpr Notice NOTICES[] = {
    {1, "Chào mừng đến Vantaro",
     "Đây là máy chủ luyện tập. Mọi người quanh bạn đều do máy điều khiển, cứ thoải mái thử mọi thứ."},
    {2, "Thợ nâng cấp đã mở cửa", "Mang trang bị và đá mài đến trạm tàu, thợ nâng cấp sẽ làm chúng tốt hơn."},
    {3, "Tìm đệ tử", "Varbo Rulo sẽ giao một đệ tử cho ai đạt 5000 sức mạnh."},
};

}  // namespace

Packet news() {
  Packet list(ServerCommand::NEWS_LIST);
  // The count goes ahead of the entries in a single byte, which limits how long the array may
  // grow.
  list.byte(std::ssize(NOTICES));
  for (const Notice& notice : NOTICES) list.int16(notice.id).text(notice.title).text(notice.text);
  return list;
}

void sendNews(Visitor& visitor, const Request&) { visitor.send(news()); }

}  // namespace practice
