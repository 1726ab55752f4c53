/*
 * Turns the bytes of a client's request into named values by walking a form from the table and the
 * payload side by side. readRequest picks the form through findForm, drops the first byte if that
 * byte chose the form, and lets FormReader fill the Request, which toString can then print. The
 * reader has two cursors, at_ in the form and in_ in the payload: a repeated group sends at_ back,
 * while in_ only goes forward. A mismatch ends in MalformedRequest, so a caller gets a whole
 * request or none.
 */
#include "practice/request.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <string_view>

#include "base/byte_reader.h"
#include "engine/utf8.h"

namespace practice {

namespace {

// Walks a form and a payload side by side.
class FormReader {
 public:
  FormReader(const RequestForm& form, ByteView payload, Request& into)
      : name_(form.name), form_(form.fields), in_(payload), request_(into) {}

  void readAll() {
    readList();
    // field_ still holds the name read last, so the message tells after which field the surplus
    // begins, or says "the command" if the form has no fields.
    if (in_.available()) refuse("is followed by " + std::to_string(in_.available()) + " bytes too many");
  }

 private:
  // Fields and groups up to the end of the form or of the group.
  void readList() {
    while (skipBlanks(), at_ < form_.size() && form_[at_] != ')') readItem();
  }

  void readItem() {
    const std::string word = readWord();
    if (form_[at_] == ' ') {
      readField(word[0]);
    } else {
      readRepeated(word);
    }
  }

  void readRepeated(const std::string& word) {
    const char sign = form_[at_];
    if (sign != '(') at_++;
    const int64_t other = sign == '(' || sign == '*' ? 0 : readNumber();
    // Takes the latest value of the field, so a form must read a field before a group names it:
    // back() needs at least one value. It is fetched once, before the group runs.
    const int64_t value = word == "rest" ? 0 : request_.numbers[word].back();
    // Take rest>1(b mob), b direction and the bytes 3, 5, 1. With three and then two bytes left
    // the group runs, giving the mobs 3 and 5; one byte is not more than 1, so the last one stays
    // for the direction. Only "rest>" and "*" can run a group more than once.
    const auto more = [&](int64_t done) {
      if (word == "rest") return static_cast<int64_t>(in_.available()) > other && (sign == '>' || done == 0);
      if (sign == '*') return done < value;
      return done == 0 && (sign == '=' ? value == other : sign == '!' ? value != other : value < other);
    };
    const size_t group = at_;
    for (int64_t done = 0; more(done); done++) {
      at_ = group;
      readGroup();
    }
    // A group that ran zero times has to be passed over too, so the cursor returns to the opening
    // bracket and skips from there, counting nested brackets.
    at_ = group;
    skipGroup();
  }

  void readGroup() {
    at_++;
    readList();
    at_++;
  }

  void skipGroup() {
    int depth = 0;
    do {
      depth += form_[at_] == '(' ? 1 : form_[at_] == ')' ? -1 : 0;
      at_++;
    } while (depth > 0);
  }

  void readField(char type) {
    at_++;
    field_ = readWord();
    if (type == 'u') {
      request_.texts[field_].push_back(readText());
      return;
    }
    const int64_t value = readValue(type);
    // A blank right after the name announces a range, since a comma ends a field without one. In
    // "b kind 0..1" readNumber stops at the first dot, hence the step over two characters.
    if (at_ < form_.size() && form_[at_] == ' ') {
      at_++;
      const int64_t lowest = readNumber();
      at_ += 2;
      const int64_t highest = readNumber();
      if (value < lowest || value > highest) refuse("can't be " + std::to_string(value));
    }
    request_.numbers[field_].push_back(value);
  }

  int64_t readValue(char type) {
    const size_t size = type == 'l' ? 8 : type == 'i' ? 4 : type == 's' ? 2 : 1;
    if (in_.available() < size) refuse("is missing or cut off");
    if (type == 'l') return in_.readLong();
    if (type == 'i') return in_.readInt();
    if (type == 's') return in_.readShort();
    // Bytes are signed: 255 arrives as -1, which is what conditions such as mob=-1 compare with.
    const int8_t value = in_.readByte();
    if (type == 'z' && value != 0 && value != 1) refuse("is neither yes nor no but " + std::to_string(value));
    return value;
  }

  std::string readText() {
    if (in_.available() < 2) refuse("is missing or cut off");
    const uint16_t length = in_.readUnsignedShort();
    if (length > in_.available()) refuse("is cut off");
    const Bytes bytes = in_.readBytes(length);
    const std::string text(bytes.begin(), bytes.end());
    // Decoding and encoding again gives back the same bytes only if they were well-formed, so a
    // difference means refusal.
    if (toUtf8(toCharacters(text)) != text) refuse("is no UTF-8 text");
    return text;
  }

  void skipBlanks() {
    while (at_ < form_.size() && (form_[at_] == ' ' || form_[at_] == ',')) at_++;
  }

  std::string readWord() {
    const size_t start = at_;
    while (at_ < form_.size() && std::isalnum(static_cast<unsigned char>(form_[at_]))) at_++;
    return std::string(form_.substr(start, at_ - start));
  }

  int64_t readNumber() {
    int64_t number = 0;
    const char* from = form_.data() + at_;
    at_ += std::from_chars(from, form_.data() + form_.size(), number).ptr - from;
    return number;
  }

  [[noreturn]] void refuse(const std::string& why) {
    throw MalformedRequest(name_ + ": " + (field_.empty() ? "the command" : field_) + " " + why);
  }

  const std::string name_;
  const std::string_view form_;
  ByteReader in_;
  Request& request_;
  size_t at_ = 0;
  std::string field_;
};

const RequestForm* findForm(RequestCommand command, ByteView payload) {
  const RequestForm* general = nullptr;
  for (const RequestForm& form : requestForms()) {
    if (form.command != command) continue;
    // The general row is only remembered, because a row for this very first byte may still follow.
    // With an empty payload it is the only kind that can match.
    if (form.subCommand == RequestForm::NONE) general = &form;
    if (!payload.empty() && form.subCommand == static_cast<int8_t>(payload[0])) return &form;
  }
  return general;
}

}  // namespace

Request readRequest(RequestCommand command, ByteView payload) {
  const RequestForm* form = findForm(command, payload);
  if (!form) {
    const std::string sub = payload.empty() ? "" : ", first byte " + std::to_string(int8_t(payload[0]));
    throw MalformedRequest("there is no request " + std::to_string(static_cast<int>(command)) + sub);
  }
  Request request{form->name, {}, {}};
  // Under a NONE row the first byte is still data. SPECIAL_SKILL with first byte 20 reads skillId
  // from the second byte; with first byte 3 it reads state as 3.
  FormReader(*form, form->subCommand == RequestForm::NONE ? payload : payload.subspan(1), request).readAll();
  return request;
}

std::string Request::toString() const {
  std::string line = name;
  const auto add = [&](const std::string& field, const auto& values, auto show) {
    constexpr size_t most = 12;
    line += " " + field + "=";
    for (size_t i = 0; i < std::min(values.size(), most); i++) line += (i ? "," : "") + show(values[i]);
    if (values.size() > most) line += "...";
  };
  for (const auto& [field, values] : numbers) add(field, values, [](int64_t n) { return std::to_string(n); });
  for (const auto& [field, values] : texts) {
    // Texts are masked by field name, so renaming one of these fields in the forms means renaming
    // it here as well.
    const bool secret = field == "password" || field == "guestPassword";
    add(field, values, [&](const std::string& text) { return secret ? "***" : "\"" + text + "\""; });
  }
  return line;
}

}  // namespace practice
