#pragma once

class Canvas;
class Char;
class EffectImage;

// What carries a character that is high above the ground: it flies in from the edge of the picture when it is
// needed, and leaves again near the ground.
class Mount {
 public:
  static constexpr int NAMED = 30000;  // from here on a number means pictures of its own

  void setKind(int number);  // an item template, or NAMED and more
  bool isCreature() const { return kind_ == CREATURE; }
  int pictureId() const { return pictureId_; }  // -1 without pictures of its own
  bool isRidden() const { return phase_ == RIDDEN; }

  void comeTo(const Char& owner);  // once the owner has jumped or flown far enough
  void update(const Char& owner);
  bool isInView(const Char& owner) const;
  void paint(Canvas& g, const Char& owner, bool front, const EffectImage* pictures) const;

  bool isAtHand = false;  // its owner has one, and the map allows mounts

 private:
  enum Kind { OF_RACE, OF_RACE_RECOLOURED, LARGE, CREATURE };
  enum Phase { AWAY, COMING, RIDDEN, LEAVING };
  enum Side { LEFT = 0, RIGHT = 2 };  // where it flies; also how its pictures are turned

  void call(const Char& owner);
  void approach(const Char& owner);
  void carry(const Char& owner);
  void leave();
  void paintCreature(Canvas& g, bool right) const;

  Kind kind_ = OF_RACE;
  int pictureId_ = -1;
  int race_ = 0;
  Phase phase_ = AWAY;
  int x_ = 0, y_ = 0;
  Side side_ = LEFT;
  int offsetX_ = 0, offsetY_ = 0;     // of the pictures of the races
  int takeoffX_ = 0, travelled_ = 0;  // of the owner
  int bobStep_ = 0, steps_ = 0;
};
