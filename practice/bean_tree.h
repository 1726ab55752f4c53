#pragma once

namespace practice {

class World;
struct Hero;
struct Visitor;
struct Request;

// The tree of magic beans, one for every character: it grows while nobody looks.
void harvest(World& world, Hero& hero);
void tendTree(Visitor& visitor, const Request& request);

}  // namespace practice
