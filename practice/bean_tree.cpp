/*
 * Works out the beans on a character's tree from one stored time, harvestedAt, so nothing has to
 * run while they grow. tendTree either describes the tree or harvests it; harvesting moves the
 * ripe beans into the bag and starts the count again.
 */
#include "practice/bean_tree.h"

#include "net/tree_step.h"
#include "practice/bag.h"
#include "practice/descriptions.h"
#include "practice/game.h"

namespace practice {

namespace {

constexpr int MOST_BEANS = 8, TREE_PICTURE = 1401;
constexpr Millis GROWING = 60000;
constexpr std::array<std::array<int, 2>, MOST_BEANS> PLACES = {
    {{14, 40}, {30, 20}, {46, 32}, {62, 16}, {78, 38}, {24, 50}, {68, 50}, {46, 10}}};

struct Tree {
  int beans;
  int secondsLeft;  // until the next one
};

Tree treeOf(const Character& owner, Millis now) {
  const Millis age = now - owner.harvestedAt;
  const int beans = static_cast<int>(std::min<Millis>(age / GROWING, MOST_BEANS));
  // 150 seconds after the harvest there are 2 beans and 30 seconds to go, shown as 31: the extra
  // second keeps a growing tree from showing 0, which is left for the full one.
  return {beans, beans == MOST_BEANS ? 0 : static_cast<int>((GROWING - age % GROWING) / 1000 + 1)};
}

void describe(const Hero& hero, const Tree& tree) {
  Packet packet(ServerCommand::MAGIC_TREE, 0);
  packet.int16(TREE_PICTURE).text("Đậu thần").int16(0).int16(0).byte(1);
  packet.int16(tree.beans).int16(MOST_BEANS).text("").int32(tree.secondsLeft).byte(MOST_BEANS);
  for (const auto& [x, y] : PLACES) packet.byte(x).byte(y);
  hero.send(packet.flag(false));
}

}  // namespace

void harvest(World& world, Hero& hero) {
  const Millis now = world.now();
  const Tree tree = treeOf(hero.character, now);
  if (tree.beans == 0) return hero.inform("Đậu chưa chín");
  // A full bag ends it here, before harvestedAt changes, so the beans stay on the tree. A
  // successful harvest also drops the time already grown towards the next bean.
  if (!putIntoBag(hero.character, {MAGIC_BEAN, tree.beans, findItem(MAGIC_BEAN)->options}))
    return hero.inform("Hành trang đã đầy");
  hero.character.harvestedAt = now;
  hero.send(Packet(ServerCommand::MAGIC_TREE, 2).int16(0).int32(GROWING / 1000));
  hero.send(bag(hero.character));
  hero.inform("Bạn thu hoạch được " + std::to_string(tree.beans) + " hạt đậu thần");
}

void tendTree(Visitor& visitor, const Request& request) {
  if (!visitor.hero) return;
  World& world = visitor.game.world;
  if (request.number("action") == TreeStep::HARVEST) return harvest(world, *visitor.hero);
  describe(*visitor.hero, treeOf(visitor.hero->character, world.now()));
}

}  // namespace practice
