#pragma once

namespace practice {

struct Visitor;
struct Request;

// People of the villages
void talkToNpc(Visitor& visitor, const Request& request);
void answerNpc(Visitor& visitor, const Request& request);
void chooseFromMenu(Visitor& visitor, const Request& request);

// Players
void chat(Visitor& visitor, const Request& request);
void chatPrivately(Visitor& visitor, const Request& request);
void chatWithWorld(Visitor& visitor, const Request& request);

}  // namespace practice
