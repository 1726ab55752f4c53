#pragma once

#include "practice/packet.h"

namespace practice {

struct Visitor;
struct Request;

Packet news();  // what the team tells every player
void sendNews(Visitor& visitor, const Request& request);

}  // namespace practice
