#pragma once

#include "practice/world.h"

// What players do with each other besides talking.
namespace practice {

void viewPlayer(Visitor& visitor, const Request& request);
void offerActions(Visitor& visitor, const Request& request);
void actOnPlayer(Visitor& visitor, const Request& request);

void manageFriends(Visitor& visitor, const Request& request);
void visitFriend(Visitor& visitor, const Request& request);
void manageEnemies(Visitor& visitor, const Request& request);
void rememberEnemy(Hero& loser, const Hero& winner);

// Duels: 3 until one falls, 4 for practice. Nobody dies of either.
void inviteToDuel(Visitor& visitor, const Request& request);
void challenge(Visitor& visitor, const Request& request);
void winDuel(Hero& winner, Hero& loser);
void endDuel(Hero& hero);
void acceptDuels(World& world);  // the computer's characters, after a moment

void showRanking(World& world, const Hero& hero);

}  // namespace practice
