#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class Canvas;

// Measures, wraps and paints text. Each client has one table of fonts, addressed by name or number.
class TextFont {
 public:
  enum Anchor { LEFT = 0, RIGHT = 1, CENTER = 2 };
  // Kinds of the texts that fly up over the world.
  // clang-format off
  enum Fly {
    FLY_HIT, FLY_GOLD, FLY_GEM, FLY_CRIT, FLY_MISS, FLY_HIT_OTHER, FLY_YELLOW, FLY_MISS_OWN, FLY_GREEN,
    FLY_HP, FLY_MP
  };
  // clang-format on

  static TextFont& byId(int id);  // 0 to 32; any other number gives number 0

  static TextFont& mediumRed() { return byId(1); }
  static TextFont& mediumBlue() { return byId(2); }
  static TextFont& mediumWhite() { return byId(3); }
  static TextFont& mediumOrange() { return byId(4); }
  static TextFont& mediumBrown() { return byId(5); }
  static TextFont& mediumDarkGreen() { return byId(6); }
  static TextFont& mediumGreen() { return byId(7); }
  static TextFont& mediumSage() { return byId(8); }
  static TextFont& smallBlack() { return byId(10); }
  static TextFont& smallCyan() { return byId(11); }
  static TextFont& smallDarkGreen() { return byId(12); }
  static TextFont& smallYellow() { return byId(13); }
  static TextFont& smallGray() { return byId(14); }
  static TextFont& smallPink() { return byId(15); }
  static TextFont& smallBlue() { return byId(16); }
  static TextFont& smallLime() { return byId(17); }
  static TextFont& smallWhite() { return byId(18); }
  static TextFont& mediumMaroon() { return byId(19); }
  static TextFont& smallAmberLow() { return byId(24); }
  static TextFont& bigRed() { return byId(25); }
  static TextFont& bigYellow() { return byId(26); }
  static TextFont& bigGreen() { return byId(27); }
  static TextFont& bigWhite() { return byId(28); }
  static TextFont& bigBlue() { return byId(29); }
  static TextFont& bigRed2() { return byId(30); }
  static TextFont& mediumYellow() { return byId(32); }

  int id() const { return id_; }
  int getWidth(std::string_view text) const;  // game pixels
  int getHeight() const;
  // The same for texts that a reader can't tell apart: they may differ in blanks at the ends, invisible
  // characters, or letters that are written in another way.
  static std::string lookOf(std::string_view text);

  // On paper; some colours are darker there. Elsewhere letters need an outline or a shadow.
  void drawString(Canvas& g, std::string_view text, int x, int y, int anchor = LEFT) const;
  // With a thin dark line around the letters; large letters have one anyway and get a thicker one.
  void drawStringOutlined(Canvas& g, std::string_view text, int x, int y, int anchor) const;
  // Over a copy one pixel lower, in the colour of the other font.
  void drawStringShadowed(Canvas& g, std::string_view text, int x, int y, int anchor,
                          const TextFont& shadow) const;

  // Breaks at spaces and line feeds; a word too long for a line is cut between letters.
  std::vector<std::string> splitToWidth(std::string_view text, int maxWidth) const;
  bool fits(std::string_view text, int maxWidth) const;
  std::string shorten(std::string_view text, int maxWidth) const;  // ends in "..." where it is too long
  // Cuts the name alone, not the number behind it.
  std::string shorten(std::string_view name, int maxWidth, const std::string& number) const;

 private:
  std::string_view beginning(std::string_view text, int maxWidth) const;  // the letters that fit
  friend struct FontTable;
  enum class Style : uint8_t { plain, outlined, shadowed };
  explicit TextFont(int id) : id_(id) {}
  void draw(Canvas& g, std::string_view text, int x, int y, int anchor, Style style,
            const TextFont& partner) const;

  int id_;
};
