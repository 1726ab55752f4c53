#pragma once

namespace practice {

struct Hero;
struct Visitor;
struct Request;

// Clothes get better with whetstones, if the smith is lucky.
void openSmithy(const Hero& hero);
void openCrystalSmithy(const Hero& hero);
void combine(Visitor& visitor, const Request& request);

}  // namespace practice
