#pragma once

namespace practice {

struct Hero;
struct Visitor;
struct Request;

// Gems fall from the clouds, each with a small thing in it.
void openWheel(const Hero& hero);
void turnWheel(Visitor& visitor, const Request& request);

}  // namespace practice
