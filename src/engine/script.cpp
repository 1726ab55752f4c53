/*
 * Turns the text of a script into orders and plays them as input events, one order after the
 * other. The constructor checks every line before anything plays. After that, advance is called
 * once a frame: it first hands out the events still pending, at most one a frame, and only when
 * none are left does it look at the next order, which may wait, act at once or queue new events. A
 * failure logs what was on the screen, drops everything that is left and ends the program.
 */
#include "engine/script.h"

#include <algorithm>
#include <map>
#include <optional>
#include <sstream>
#include <stdexcept>

#include "engine/key_names.h"
#include "engine/platform.h"
#include "engine/utf8.h"

namespace engine {
namespace {

using Kind = InputEvent::Kind;

constexpr int PATIENCE = 3000;  // steps that `until` waits when it is told no number: a minute

// Nothing when the word is no number.
std::optional<int> numberIn(const std::string& word) {
  // Keeps std::stoi within range: 999999 passes, 1000000 throws. Leading zeros count as digits,
  // and a minus sign makes the word no number.
  constexpr size_t mostDigits = 6;
  if (word.empty() || !std::ranges::all_of(word, [](char c) { return c >= '0' && c <= '9'; }))
    return std::nullopt;
  if (word.size() > mostDigits) throw std::invalid_argument("the number " + word + " is too large");
  return std::stoi(word);
}

// Empty when there is anything else.
std::vector<int> numbers(const std::string& text) {
  // "10 20" gives both numbers and "10 x" gives none, but a number with too many digits throws.
  std::istringstream in(text);
  std::vector<int> found;
  for (std::string word; in >> word;) {
    const auto number = numberIn(word);
    if (!number) return {};
    found.push_back(*number);
  }
  return found;
}

// Cuts a number off the end: "Đăng nhập 500" is the text and 500.
int takeLastNumber(std::string& text, int otherwise) {
  const size_t space = text.find_last_of(' ');
  // A lone "500" has no space before it, so it stays a text or a key name.
  if (space == text.npos || space + 1 == text.size()) return otherwise;
  const auto last = numberIn(text.substr(space + 1));
  if (last) text.resize(space);
  return last.value_or(otherwise);
}

// Part of a text is enough. The search runs backwards, so of several matches the one painted last
// wins. The pointer leads into the live list; don't keep it past the next painting.
const TextPlace* findText(const std::string& text) {
  const auto& texts = paintedTexts();
  const auto found = std::find_if(texts.rbegin(), texts.rend(), [&](const TextPlace& place) {
    return place.text.find(text) != std::string::npos;
  });
  return found == texts.rend() ? nullptr : &*found;
}

InputEvent pointer(Kind kind, int x, int y) {
  InputEvent event{kind};
  event.x = x;
  event.y = y;
  return event;
}

InputEvent key(Kind kind, const std::string& name) {
  InputEvent event{kind};
  event.key = name;
  return event;
}

bool isOrder(const std::string& verb, const std::string& rest) {
  static const std::map<std::string, size_t> counts = {{"wait", 1}, {"drag", 4}};
  if (const auto count = counts.find(verb); count != counts.end())
    return numbers(rest).size() == count->second;
  if (verb == "client") return rest == "new" || rest == "1" || rest == "2" || rest == "remove";
  if (verb == "quit") return rest.empty();
  // The result doesn't matter here: the call is made for its exception, so that "tap 1234567 5" is
  // refused on loading and not in the middle of play.
  if (verb == "tap") numbers(rest);  // or a text
  return !rest.empty() &&
         (verb == "until" || verb == "tap" || verb == "key" || verb == "type" || verb == "shot");
}

}  // namespace

Script::Script(const std::string& text) {
  std::istringstream in(text);
  int number = 0;
  for (std::string line; std::getline(in, line);) {
    // Empty lines and remarks count too, so that the number in a message matches the file.
    number++;
    line = trim(line);
    if (line.empty() || line[0] == '#') continue;
    // A line without a space, such as "quit", is all verb and leaves the rest empty.
    const size_t space = std::min(line.find(' '), line.size());
    Order order{number, line.substr(0, space), trim(line.substr(space))};
    try {
      read(order);
    } catch (const std::invalid_argument& error) {
      throw std::invalid_argument("line " + std::to_string(number) + ", \"" + line + "\": " + error.what());
    }
    orders_.push_back(order);
  }
}

void Script::read(Order& order) {
  constexpr int shortPress = 2;
  // Must come first: the line below takes element 0, which exists only because isOrder has found
  // exactly one number.
  if (!isOrder(order.verb, order.rest)) throw std::invalid_argument("this is no order");
  if (order.verb == "wait") order.steps = numbers(order.rest)[0];
  // A number at the end is always taken as the patience: "until Level 5" looks for "Level" during
  // 5 steps.
  if (order.verb == "until") order.steps = takeLastNumber(order.rest, PATIENCE);
  if (order.verb != "key") return;
  // "key a 10" holds the key for 10 steps, "key a" for 2. The name can be checked only after the
  // number is cut off.
  order.steps = takeLastNumber(order.rest, shortPress);
  if (!isKeyName(order.rest)) throw std::invalid_argument("no key is called " + order.rest);
}

std::vector<InputEvent> Script::advance(Program& program, int steps) {
  std::vector<InputEvent> input;
  waited_ += steps;
  while (!pending_.empty() && waited_ >= pending_.front().afterSteps) {
    // Steps beyond those needed aren't credited to the next event, so the gaps can grow but never
    // shrink.
    waited_ = 0;
    // A keyUp without a key is the pause that press adds: it takes its time but gives the program
    // no input.
    if (!pending_.front().event.key.empty() || pending_.front().event.kind != Kind::keyUp) {
      input.push_back(pending_.front().event);
    }
    pending_.pop_front();
    return input;  // one event a frame, as hands give them
  }
  if (!pending_.empty() || orders_.empty()) return input;

  Order& order = orders_.front();
  if (order.verb == "wait") {
    // An order ends in the frame that brings it to zero, and the next one is looked at a frame
    // later. So even "wait 0" takes a frame.
    order.steps -= steps;
    if (order.steps > 0) return input;
  } else if (order.verb == "until") {
    if (!findText(order.rest)) {
      order.steps -= steps;
      // This empties orders_, and `order` refers into it: it must not be used afterwards.
      if (order.steps <= 0) fail(order, "never stood on the screen");
      return input;
    }
  } else {
    perform(program, order);
  }
  // The first event that perform has queued counts its steps from here.
  waited_ = 0;
  // A failure or "quit" has already emptied the list, and taking from an empty deque is undefined.
  if (!orders_.empty()) orders_.pop_front();
  return input;
}

void Script::perform(Program& program, Order& order) {
  const int zoom = program.zoom();
  const bool hasPlaces = order.verb == "tap" || order.verb == "drag";
  const std::vector<int> values = hasPlaces ? numbers(order.rest) : std::vector<int>{};
  // Exactly two numbers are a position; everything else, even "tap 5", is a text to look for.
  if (order.verb == "tap" && values.size() == 2) {
    press(values[0] * zoom, values[1] * zoom);
  } else if (order.verb == "tap") {
    const TextPlace* place = findText(order.rest);
    if (!place) return fail(order, "does not stand on the screen");
    // Taps the middle of the text. Its place is used as recorded, without the zoom that the
    // script's own positions need.
    press(place->x + place->w / 2, place->y + place->h / 2);
  } else if (order.verb == "drag") {
    constexpr int moves = 10;
    pending_.push_back({1, pointer(Kind::pointerDown, values[0] * zoom, values[1] * zoom)});
    for (int i = 1; i <= moves; i++) {
      // Multiplies before dividing, so the last move lands exactly on the target. From 0 to 55 at
      // zoom 2, the first move is at 55 * 1 / 10 = 5 game pixels, which is 10 on the device.
      const auto between = [&](int from, int to) { return (from + (to - from) * i / moves) * zoom; };
      pending_.push_back(
          {1, pointer(Kind::pointerMove, between(values[0], values[2]), between(values[1], values[3]))});
    }
    pending_.push_back({1, pointer(Kind::pointerUp, values[2] * zoom, values[3] * zoom)});
  } else if (order.verb == "key") {
    pending_.push_back({0, key(Kind::keyDown, order.rest)});
    pending_.push_back({order.steps, key(Kind::keyUp, order.rest)});
  } else if (order.verb == "type") {
    for (size_t at = 0; at < order.rest.size();) {
      const size_t start = at;
      nextCharacter(order.rest, at);
      const std::string character = order.rest.substr(start, at - start);
      // One byte is an ASCII character and becomes a press and a release; a longer UTF-8 character
      // has no key here and arrives as text. "A" gives the key "a" with the text "A".
      const bool isKey = character.size() == 1;
      const std::string name = character == " " ? "space" : toLower(character);
      InputEvent typed = isKey ? key(Kind::keyDown, name) : InputEvent{Kind::text};
      typed.text = character;
      pending_.push_back({1, typed});
      if (isKey) pending_.push_back({1, key(Kind::keyUp, name)});
    }
  } else if (order.verb == "client") {
    program.clientOrder(order.rest);
  } else if (order.verb == "shot") {
    if (!savePicture(program, order.rest)) return fail(order, "could not be written");
  } else if (order.verb == "quit") {
    // Destroys the order that `order` refers to, so nothing may read it after this.
    orders_.clear();
    quit();
    return;
  }
}

// The pointer moves there before it presses, as a hand would. The whole tap takes at least 1 + 1 +
// 3 + 5 = 10 steps before the next order can begin.
void Script::press(int x, int y) {
  pending_.push_back({1, pointer(Kind::pointerMove, x, y)});
  pending_.push_back({1, pointer(Kind::pointerDown, x, y)});
  pending_.push_back({3, pointer(Kind::pointerUp, x, y)});
  pending_.push_back({5, InputEvent{Kind::keyUp}});  // a moment for the answer
}

// `order` usually lies in orders_, so the message is written before the lists are cleared. failed_
// then makes run return 1.
void Script::fail(const Order& order, const std::string& why) {
  logError("Script, line " + std::to_string(order.line) + ": \"" + order.rest + "\" " + why);
  std::string seen;
  for (const TextPlace& place : paintedTexts()) seen += (seen.empty() ? "" : " | ") + place.text;
  logError("On the screen: " + seen);
  failed_ = true;
  orders_.clear();
  pending_.clear();
  quit();
}

}  // namespace engine
