#pragma once

namespace practice {

struct Visitor;
struct Request;

// The tree of magic beans, one for every character: it grows while nobody looks.
void tendTree(Visitor& visitor, const Request& request);

}  // namespace practice
