#pragma once

#include <memory>

// Everything on the map that the player can point at: characters, mobs and items.
class MapTarget : public std::enable_shared_from_this<MapTarget> {
 public:
  virtual ~MapTarget() = default;

  virtual int targetX() const = 0;
  virtual int targetY() const = 0;  // the feet
  virtual int targetWidth() const = 0;
  virtual int targetHeight() const = 0;
  virtual void onChosen() {}                         // the player has just pointed at it
  virtual bool canBeChosen() const { return true; }  // by a tap

  bool isTied = false;  // by the rope of a character

  // The owning pointer to this thing; empty for one that nobody owns.
  template <class T>
  static std::shared_ptr<T> pointerTo(T* target) {
    return std::static_pointer_cast<T>(target->weak_from_this().lock());
  }
};
