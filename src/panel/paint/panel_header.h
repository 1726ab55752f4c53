#pragma once

#include <cstdint>
#include <string>
#include <vector>

class Canvas;
class Char;
class PanelScreen;
class TextFont;

// The band at the top of a panel: a portrait and up to four lines beside it. Constructing one paints the
// empty band.
class PanelHeader {
 public:
  PanelHeader(const PanelScreen& panel, Canvas& g);

  void portrait(const Char& character) const;
  void picture(int smallImage) const;

  void title(const std::string& text) const;             // the first line
  void line(int number, const std::string& text) const;  // 0 to 3
  void line(int number, const std::string& text, const TextFont& font) const;
  // A name and the first of several forms that fits: a number is never cut.
  void amount(int number, const std::string& name, const std::vector<std::string>& forms) const;
  void amount(int number, const std::string& name, int64_t value) const;
  void share(int number, const std::string& name, int64_t value, int64_t whole) const;
  void centred(int y, const std::string& text, const TextFont& font, int dx = 0) const;

  // Whole blocks.
  void name(const Char& character) const;  // with its strength
  void ownStats() const;
  void followerStrength(const Char& follower) const;
  void tradeHints() const;
  void server() const;
  void place() const;  // where the player is, and where the task leads
  void account(const Char& character) const { portrait(character), name(character); }

  int lineX() const { return x_ + 60; }
  Canvas& canvas() const { return g_; }

 private:
  int roomAt(int number) const;
  void characterName(const Char& character, int y, const TextFont& font, const TextFont& shadow) const;
  void staminaBar(const Char& character, int x, int y) const;

  Canvas& g_;
  const int x_, width_;
};
