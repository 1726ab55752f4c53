/*
 * Opens the shops and the box for a hero and answers requests to buy, sell or pay by card.
 */
#pragma once

#include "practice/world.h"

namespace practice {

enum class Shop { clothes, food };
void openShop(const Hero& hero, Shop shop);
void openBox(const Hero& hero);

void refuseCard(Visitor& visitor, const Request& request);  // nothing here costs real money
void buy(Visitor& visitor, const Request& request);
void sell(Visitor& visitor, const Request& request);

}  // namespace practice
