/*
 * Keeps the clan's board for a login and paints its entries as rows of two lines. Entries come in
 * through insert, which also clears out filled donation requests and calls dropOldest once there
 * are more than 20. The age that paintRow shows is the one updateAge stored last, so painting
 * alone doesn't advance it.
 */
#include "clan/clan_message.h"

#include <algorithm>

#include "base/client.h"
#include "base/clock.h"
#include "base/drop_oldest.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "net/request_command.h"
#include "net/requests/open_orders.h"
#include "texts/text_table.h"
#include "texts/times.h"

namespace {
constexpr size_t MOST_ENTRIES = 20;

const TextFont& roleFont(int role) {
  switch (role) {
    case 0:
      return TextFont::mediumRed();
    case 1:
      return TextFont::mediumGreen();
    case 2:
      return TextFont::mediumBlue();
    default:
      return TextFont::mediumBrown();
  }
}
}  // namespace

ClanMessage::Shared& ClanMessage::shared() { return perLogin<Shared>(); }

void ClanMessage::insert(ClanMessagePtr message, int position, bool moveToFront) {
  auto& board = shared().board;
  auto place = board.begin();
  while (place != board.end() && (*place)->id != message->id) {
    // Without the test for 0, a chat entry would count as filled with 0 of 0 and be erased. The
    // walk ends at the entry with the same id, so filled ones behind it stay for now.
    const bool isFilled = (*place)->donationMax != 0 && (*place)->donated == (*place)->donationMax;
    place = isFilled ? board.erase(place) : place + 1;
  }
  if (place != board.end()) {
    // erase returns the place of the entry that came next, so inserting there keeps the old
    // position.
    place = board.erase(place);
    if (moveToFront) place = board.begin();
  } else if (position != -1) {
    place = board.begin();
  }
  board.insert(place, std::move(message));
  if (board.size() <= MOST_ENTRIES) return;
  dropOldest(board, [](const ClanMessagePtr& each) { return each->kind == JOIN; });
}

void ClanMessage::updateAge() {
  // An entry without a time keeps its secondsAgo. If the clock is behind the entry's time, the age
  // is 0, not negative.
  if (time != 0)
    secondsAgo = static_cast<int>(std::max<int64_t>(Clock::currentTimeMillis() / 1000 - time, 0));
}

int ClanMessage::given() const {
  return donated + OpenOrders::instance().countOpen(RequestCommand::CLAN_DONATE, id);
}

void ClanMessage::paintRow(Canvas& g, int x, int y, int width) const {
  const TextTable& texts = TextTable::instance();
  const std::string age = durationText(secondsAgo) + " " + texts.agoWord;
  const TextFont& details = TextFont::mediumBrown();
  const std::string beans = " (" + std::to_string(given()) + "/" + std::to_string(donationMax) + ")";
  // Chat rows have the age to the right of the name, so the name gets less room: with a width of
  // 150 and an age 40 wide, 150 - 6 - 44 = 100.
  const int titleWidth = width - 6 - (kind == CHAT ? details.getWidth(age) + 4 : 0);
  const TextFont& titleFont = roleFont(senderRole);
  titleFont.drawString(g, titleFont.shorten(senderName, titleWidth, kind == DONATION ? beans : ""), x + 3,
                       y + 1);
  if (kind == DONATION) {
    details.drawString(g, texts.askBeans + " " + age, x + 3, y + 11);
  } else if (kind == JOIN) {
    details.drawString(g, texts.askJoin, x + 3, y + 11);
  } else if (!lines.empty()) {
    const TextFont& font = lineColour == 0 ? details : TextFont::mediumRed();
    font.drawString(g, font.shorten(lines.front() + (lines.size() > 1 ? "..." : ""), width - 6), x + 3,
                    y + 11);
    details.drawString(g, age, x + width - 3, y + 1, TextFont::RIGHT);
  }
}
