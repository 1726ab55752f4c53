#pragma once

namespace practice {

struct Hero;
struct Visitor;
struct Request;

// What a character has reached so far, each worth some rubies once.
void showAchievements(const Hero& hero);
void claimReward(Visitor& visitor, const Request& request);

}  // namespace practice
