/*
 * Checks readRequest on hand-built payloads. Small closures each write one field, payload runs
 * them in argument order, and reading turns the outcome, parsed or refused, into one string. One
 * test compares that string with a table of expected texts; the other feeds uniform filler to the
 * forms from requestForms() and fails only if an exception escapes.
 */
#include "practice/request.h"

#include <gtest/gtest.h>

#include "base/byte_writer.h"

using namespace practice;

namespace {

template <class... Fields>
Bytes payload(Fields... fields) {
  ByteWriter out;
  (fields(out), ...);
  return out.bytes();
}
auto i8(int value) {
  return [=](ByteWriter& out) { out.writeByte(value); };
}
auto i16(int value) {
  return [=](ByteWriter& out) { out.writeShort(value); };
}
auto i32(int value) {
  return [=](ByteWriter& out) { out.writeInt(value); };
}
// Captures just the pointer, so the text must outlive the closure, as a literal does.
auto utf(const char* text) {
  return [=](ByteWriter& out) { out.writeUTF(text); };
}

std::string reading(RequestCommand command, const Bytes& payload) {
  try {
    return readRequest(command, payload).toString();
  } catch (const MalformedRequest& fault) {
    // Only MalformedRequest becomes text; another exception passes through and fails the calling
    // test.
    return std::string("refused: ") + fault.what();
  }
}

}  // namespace

TEST(PracticeRequest, ReadsWholePayloadsAndNamesWhatIsWrong) {
  // Texts may list fields in another order than the bytes: attackMobs takes mob 5, then -1 with
  // its four-byte pet 300, then mob 6, and the last byte is direction 1. The i16(9) in place of a
  // password is a string length with no text after it. In 0, 2, 0xC3, 0x28 the length 2 is right,
  // but 0xC3 needs a continuation byte and 0x28 isn't one.
  const struct {
    RequestCommand command;
    Bytes payload;
    std::string expected;
  } cases[] = {
      // Sub-commands share a number
      {RequestCommand::ACCOUNT, payload(i8(0), utf("an"), utf("bí mật"), utf("5.0.0"), i8(1)),
       "login kind=1 account=\"an\" password=*** version=\"5.0.0\""},
      {RequestCommand::ACCOUNT, payload(i8(1), utf("an"), utf("x")),
       "registerAccount account=\"an\" password=***"},
      {RequestCommand::SPECIAL_SKILL, payload(i8(7)), "skillState state=7"},
      {RequestCommand::SPECIAL_SKILL, payload(i8(20), i8(3), i16(50), i16(60), i8(-1), i16(-1), i16(-1)),
       "useSpecialSkill direction=-1 skillId=3 targetX=-1 targetY=-1 x=50 y=60"},
      // Fields that depend on others
      {RequestCommand::CHAR_MOVE, payload(i8(0), i16(100)), "sendMove inAir=0 x=100"},
      {RequestCommand::CHAR_MOVE, payload(i8(1), i16(100), i16(90)), "sendMove inAir=1 x=100 y=90"},
      {RequestCommand::PLAYER_ATTACK_N_MOBS, payload(i8(5), i8(-1), i32(300), i8(6), i8(1)),
       "attackMobs direction=1 mob=5,-1,6 pet=300"},
      {RequestCommand::TRADE, payload(i8(2), i8(-1), i32(50000)), "trade action=2 index=-1 quantity=50000"},
      {RequestCommand::INPUT_FIELDS, payload(i8(2), utf("a"), utf("b")),
       "sendInputTexts count=2 text=\"a\",\"b\""},
      // What no client may send
      {RequestCommand::ACCOUNT, payload(i8(0), utf("an"), utf("x"), utf("5.0.0")),
       "refused: login: kind is missing or cut off"},
      {RequestCommand::ACCOUNT, payload(i8(0), utf("an"), i16(9)), "refused: login: password is cut off"},
      {RequestCommand::CHAR_MOVE, payload(i8(2), i16(100)), "refused: sendMove: inAir can't be 2"},
      {RequestCommand::CHAR_MOVE, payload(i8(0), i16(100), i8(0)),
       "refused: sendMove: y is missing or cut off"},
      {RequestCommand::CHAT, payload(utf("hi"), i8(0)),
       "refused: chat: text is followed by 1 bytes too many"},
      {RequestCommand::CHAT, Bytes{0, 2, 0xC3, 0x28}, "refused: chat: text is no UTF-8 text"},
      {RequestCommand::MAP_CHANGE, Bytes{1},
       "refused: requestGateChange: the command is followed by 1 bytes too many"},
      {RequestCommand::NOT_MAP, Bytes{99}, "refused: there is no request -28, first byte 99"},
  };
  for (const auto& [command, bytes, expected] : cases) EXPECT_EQ(reading(command, bytes), expected);
}

TEST(PracticeRequest, EveryFormRefusesRandomBytesWithoutHarm) {
  for (const RequestForm& form : requestForms()) {
    // Two fill bytes taken as an unsigned string length give 0, 257, 32639 or 65535; the last
    // three exceed the 39 filler bytes at most present.
    for (const uint8_t fill : {0x00, 0x01, 0x7F, 0xFF}) {
      for (size_t length = 0; length < 40; length++) {
        Bytes bytes(length, fill);
        // The sub-command goes first to select this form, which makes such payloads one byte
        // longer than length.
        if (form.subCommand != RequestForm::NONE)
          bytes.insert(bytes.begin(), static_cast<uint8_t>(form.subCommand));
        // The text is dropped, because filler that happens to fit a form may be read without a
        // refusal.
        reading(form.command, bytes);
      }
    }
  }
}
