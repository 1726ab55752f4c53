#pragma once

namespace practice {

struct Hero;
struct Visitor;
struct Request;

// Gems fall from the clouds, each with a small thing in it.
constexpr int WHEEL_PRICE = 1000;  // gold for each
void openWheel(const Hero& hero);
void turnWheel(Visitor& visitor, const Request& request);

}  // namespace practice
