/*
 * Draws, measures, shortens and splits text in 33 numbered fonts that share three faces. Nearly
 * all of it goes through the FontTable of the client, which loads the faces for the current zoom
 * and keeps finished texts as pictures. draw describes a text by its look, takes the picture from
 * the table or renders it from layers, and places it by the anchor. Callers give and get game
 * pixels, while the faces measure in device pixels. Without a face nothing is drawn, and widths
 * are estimated.
 */
#include "graphics/text_font.h"

#include <algorithm>
#include <array>
#include <unordered_map>
#include <utility>

#include "base/client.h"
#include "engine/font.h"
#include "engine/utf8.h"
#include "graphics/canvas.h"

namespace {

constexpr int FONT_COUNT = 33;

constexpr std::array<int, FONT_COUNT> COLOURS = {
    0x000000, 0xFF0000, 0x637DFF, 0xFFFFFF, 0xFFAA00, 0x532905, 0x005325, 0x00CC00, 0x70B474,
    0xFFEACC, 0x000000, 0x00FFFF, 0x005325, 0xFFFF00, 0x555555, 0xFF7777, 0x0080FF, 0x84C729,
    0xEFEBEF, 0x7A1125, 0xFFDF2F, 0xE44A55, 0x3EF0E3, 0x474747, 0xF59C38, 0xFF0000, 0xFFEB04,
    0x00FF00, 0xFFFFFF, 0x009DD4, 0xFF0000, 0x000000, 0xFFFF00};
// The ring that the large fonts carry, from number 25 on.
constexpr int FIRST_RINGED = 25, LAST_RINGED = 30;
// Indexed by the font number minus 25, so the count must match the range above.
constexpr std::array<int, 6> RING_COLOURS = {0x5C0000, 0x6D6400, 0x001E00, 0x000000, 0x002430, 0x5C0000};

constexpr int INK = 0x33202A;  // colour of all other outlines, as in the pictures

// Letters without an outline or a shadow stand on paper, where the pale colours could not be read.
int onPaper(int id) {
  switch (id) {
    // clang-format off
    case 4: return 0xB05C00;
    case 7: return 0x0A8A0A;
    case 15: return 0xC8383C;
    case 17: return 0x4A7A10;
    // clang-format on
    default:
      return COLOURS[id];
  }
}

bool isRinged(int id) { return id >= FIRST_RINGED && id <= LAST_RINGED; }

struct Face {
  const char* path;
  int size;  // game pixels
};
constexpr Face FACES[] = {
    {"res/FontSys/barmeneb", 9}, {"res/FontSys/chelthm", 8}, {"res/FontSys/staccato", 11}};

int faceOf(int id) {
  // Tested first, so 31 gets the large face although it has no ring.
  if (id >= FIRST_RINGED && id <= 31) return 2;
  return (id >= 1 && id <= 9) || id == 19 || id == 32 ? 0 : 1;
}

// How much higher than asked a font stands.
int liftOf(int id) { return faceOf(id) == 0 ? 1 : id >= 10 && id <= 18 ? 2 : 0; }

engine::Color colorOf(int rgb) {
  return {static_cast<uint8_t>(rgb >> 16), static_cast<uint8_t>(rgb >> 8), static_cast<uint8_t>(rgb)};
}

// All that a picture depends on besides text and zoom; the zoom is left out because FontTable
// drops its pictures when it changes. The font numbers stay below 33 and fit a byte.
struct Look {
  uint8_t font, partner, style;
  bool operator==(const Look&) const = default;
};
struct PictureKey {
  Look look;
  std::string text;
};
// Lets the table be searched without copying the text into a string.
struct PictureKeyView {
  Look look;
  std::string_view text;
};
struct HashPicture {
  using is_transparent = void;
  template <class Key>
  size_t operator()(const Key& key) const {
    // Font 3 with partner 3 and style 0 gives 0x30300. Both key types must hash alike, or a search
    // with the view would miss stored entries.
    const size_t look = key.look.font << 16 | key.look.partner << 8 | key.look.style;
    return std::hash<std::string_view>()(key.text) ^ look * 0x9E3779B97F4A7C15ull;
  }
};
struct SamePicture {
  using is_transparent = void;
  template <class A, class B>
  bool operator()(const A& a, const B& b) const {
    return a.look == b.look && std::string_view(a.text) == std::string_view(b.text);
  }
};
using TextPicture = engine::Font::Picture;
using Pictures = std::unordered_map<PictureKey, TextPicture, HashPicture, SamePicture>;

size_t bytesOf(const Pictures::value_type& entry) {
  const auto& [key, picture] = entry;
  // A picture may have no texture, and then only its key counts.
  const size_t pixels = picture.texture ? picture.texture->width() * picture.texture->height() : 0;
  return sizeof(entry) + key.text.size() + pixels * 4;
}

}  // namespace

struct FontTable {
  std::vector<TextFont> fonts;
  std::array<std::shared_ptr<engine::Font>, 3> loaded;
  // 0 differs from any real zoom, so the first call of face loads the faces.
  int zoom = 0;  // at which the faces were loaded

  // Finished texts. When `recent` is full it becomes `older`, and what was in `older` and nobody has painted
  // since is deleted.
  Pictures recent, older;
  size_t recentBytes = 0;

  FontTable() {
    // The index is the font number. byId hands out references into this vector and MarqueeText
    // uses the addresses as keys, so it must not grow later.
    for (int id = 0; id < FONT_COUNT; id++) fonts.push_back(TextFont(id));
  }

  const engine::Font* face(int id) {
    // The finished pictures are made of device pixels of the old zoom, so they go together with
    // the faces. draw calls face before picture and so never meets an outdated one.
    if (zoom != Canvas::shared().zoom) {
      zoom = Canvas::shared().zoom;
      recent.clear();
      older.clear();
      recentBytes = 0;
      for (size_t i = 0; i < loaded.size(); i++)
        loaded[i] = engine::loadFont(FACES[i].path, FACES[i].size * zoom);
    }
    return loaded[faceOf(id)].get();
  }

  template <class Make>
  const TextPicture& picture(const PictureKeyView& key, Make make) {
    constexpr size_t mostBytes = 16 << 20;
    if (const auto found = recent.find(key); found != recent.end()) return found->second;
    // Tested before the new picture is added, so the reference returned always points into
    // `recent` and survives this change. The limit is 16 * 1048576 bytes, which the last picture
    // may exceed.
    if (recentBytes >= mostBytes) {
      older = std::exchange(recent, {});
      recentBytes = 0;
    }
    // Searched after the exchange, so a text that has just moved to `older` is still found. Its
    // node is taken over without rendering it again.
    const auto found = older.find(key);
    const auto& entry = found != older.end()
                            ? *recent.insert(older.extract(found)).position
                            : *recent.emplace(PictureKey{key.look, std::string(key.text)}, make()).first;
    recentBytes += bytesOf(entry);
    return entry.second;
  }
};

namespace {

FontTable& table() { return perClient<FontTable>(); }

// Zoom 1 gives 1, zoom 2 gives 1.5 and zoom 4 gives 2.5.
float ringWidth() { return (Canvas::shared().zoom + 1) * 0.5f; }  // device pixels

}  // namespace

TextFont& TextFont::byId(int id) { return table().fonts[id >= 0 && id < FONT_COUNT ? id : 0]; }

int TextFont::getWidth(std::string_view text) const {
  const int zoom = Canvas::shared().zoom;
  const engine::Font* face = table().face(id_);
  // Rounds down to whole game pixels. Without a face each character counts as half the font size:
  // ten characters at size 9 give 45.
  return face ? face->width(text) / zoom
              : static_cast<int>(characterCount(text)) * FACES[faceOf(id_)].size / 2;
}

int TextFont::getHeight() const {
  const engine::Font* face = table().face(id_);
  // Both the 2 and the 20 are device pixels, as the division follows.
  const int lineHeight = face ? face->lineHeight() + 2 : 20;
  return lineHeight / Canvas::shared().zoom;
}

// Gives two texts the same result when they look the same on screen, even if their characters
// differ. It paints the trimmed text and keeps the opacity of its pixels; without a face the
// trimmed text itself has to do.
std::string TextFont::lookOf(std::string_view text) {
  const std::string shown = trim(text);
  const engine::Font* face = table().face(mediumBrown().id_);
  if (!face) return shown;
  const auto paint = [face](const std::string& letters) {
    constexpr engine::Font::Layer layer{0, {255, 255, 255}};
    const engine::TexturePtr texture = face->render(letters, {&layer, 1}).texture;
    std::string columns;
    if (!texture) return columns;
    const Bytes pixels = texture->pixels();
    const int width = texture->width(), height = texture->height();
    for (int x = 0; x < width; x++) {
      // Goes down each column in turn, so cutting the zeros at both ends drops the empty columns
      // left and right of the letters.
      for (int y = 0; y < height; y++) columns += static_cast<char>(pixels[(y * width + x) * 4 + 3]);
    }
    const size_t first = columns.find_first_not_of('\0');
    return first == columns.npos ? "" : columns.substr(first, columns.find_last_not_of('\0') + 1 - first);
  };
  // Where all missing letters are painted as boxes, only they themselves tell such texts apart.
  std::string boxes, missing;
  for (size_t at = 0; at < shown.size();) {
    const size_t here = at;
    // nextCharacter moves `at` on, so the bytes from `here` to `at` are one character.
    const bool isMissing = !face->has(nextCharacter(shown, at));
    const std::string letter = shown.substr(here, at - here);
    boxes += isMissing ? toUtf8(U"\U0010FFFF") : letter;
    if (isMissing) missing += letter;
  }
  const std::string look = paint(shown);
  // If the text looks the same with its missing letters swapped for a character that has no glyph,
  // they were painted as boxes. They are then added to the look, or two texts with different
  // missing letters would seem equal.
  return !missing.empty() && paint(boxes) == look ? look + missing : look;
}

void TextFont::draw(Canvas& g, std::string_view text, int x, int y, int anchor, Style style,
                    const TextFont& partner) const {
  const engine::Font* face = table().face(id_);
  if (!face || text.empty()) return;
  const int zoom = Canvas::shared().zoom;
  const Look look{static_cast<uint8_t>(id_), static_cast<uint8_t>(partner.id_), static_cast<uint8_t>(style)};
  // The layers are built and rendered only when the table doesn't hold this look and text yet.
  const TextPicture& picture = table().picture({look, text}, [&] {
    const bool isOutlined = style == Style::outlined;
    std::vector<engine::Font::Layer> layers;
    // The partner matters only here; the other styles pass the font itself.
    if (style == Style::shadowed) layers.push_back({zoom, colorOf(COLOURS[partner.id_])});
    if (isRinged(id_)) {
      // Ringed fonts carry their ring in every style, and an outline doubles it: at zoom 2 from
      // 1.5 to 3.
      layers.push_back({0, colorOf(RING_COLOURS[id_ - FIRST_RINGED]), ringWidth() * (isOutlined ? 2 : 1)});
    } else if (isOutlined) {
      layers.push_back({0, colorOf(INK), ringWidth()});
    }
    layers.push_back({0, colorOf(style == Style::plain ? onPaper(id_) : COLOURS[id_])});
    return face->render(text, layers);
  });
  const int width = anchor == LEFT ? 0 : face->width(text);
  // In device pixels, and any anchor other than LEFT and RIGHT centres: a width of 41 moves the
  // text back by 20.
  const int back = anchor == RIGHT ? width : anchor == LEFT ? 0 : width / 2;
  // A lift of 1 leaves y as asked, 2 puts the text one pixel higher and 0 one lower.
  g.drawText(picture.texture, text, x - 1, y + 1 - liftOf(id_), picture.left - back, picture.top);
}

void TextFont::drawString(Canvas& g, std::string_view text, int x, int y, int anchor) const {
  draw(g, text, x, y, anchor, Style::plain, *this);
}

void TextFont::drawStringOutlined(Canvas& g, std::string_view text, int x, int y, int anchor) const {
  draw(g, text, x, y, anchor, Style::outlined, *this);
}

void TextFont::drawStringShadowed(Canvas& g, std::string_view text, int x, int y, int anchor,
                                  const TextFont& shadow) const {
  draw(g, text, x, y, anchor, Style::shadowed, shadow);
}

std::string_view TextFont::beginning(std::string_view text, int maxWidth) const {
  const engine::Font* face = table().face(id_);
  const int zoom = Canvas::shared().zoom;
  // The widest text that getWidth still rounds down to maxWidth: 10 at zoom 2 allows 21 device
  // pixels. Without a face nothing is cut, so everything fits.
  return face ? face->beginning(text, (maxWidth + 1) * zoom - 1) : text;
}

bool TextFont::fits(std::string_view text, int maxWidth) const {
  return beginning(text, maxWidth).size() == text.size();
}

std::string TextFont::shorten(std::string_view text, int maxWidth) const {
  if (fits(text, maxWidth)) return std::string(text);
  // The room for the dots is taken off first, so that they fit in as well.
  return std::string(beginning(text, maxWidth - getWidth("..."))) + "...";
}

std::string TextFont::shorten(std::string_view name, int maxWidth, const std::string& number) const {
  // Only the name is cut; the number always stays whole.
  return shorten(name, maxWidth - getWidth(number)) + number;
}

// Breaks at line feeds and backspaces, and where a line grows too wide at its last space, or
// within the word if it has none. `start` is where the current line begins and `space` the last
// space in it.
std::vector<std::string> TextFont::splitToWidth(std::string_view text, int maxWidth) const {
  std::vector<std::string> lines;
  const engine::Font* face = table().face(id_);
  const int zoom = Canvas::shared().zoom;
  constexpr size_t none = std::string_view::npos;
  size_t start = 0, space = none;
  int width = 0;  // of the line so far, device pixels
  const auto endLine = [&](size_t end, size_t next) {
    lines.emplace_back(text.substr(start, end - start));
    start = next;
    space = none;
    width = 0;
  };
  for (size_t at = 0; at < text.size();) {
    const size_t here = at;
    const char32_t character = nextCharacter(text, at);
    if (character == '\n' || character == '\b') {
      // The break itself belongs to no line, and two in a row give an empty line.
      endLine(here, at);
      continue;
    }
    if (character == ' ') space = here;
    const std::string_view letter = text.substr(here, at - here);
    width += face ? face->width(letter) : getWidth(letter) * zoom;
    // Rounded down as in getWidth, so a line may use the part of a game pixel left over.
    if (width / zoom <= maxWidth) continue;
    if (space != none) {
      // With room for four equal letters, "ab cde" overflows at the d; the line "ab" ends at the
      // space, which is dropped.
      endLine(space, space + 1);
    } else {
      // A first letter that is too wide gets a line of its own; ending before it would add empty
      // lines forever.
      const size_t end = here > start ? here : at;
      endLine(end, end);
    }
    // Letters already passed after the break belong to the new line and are measured again.
    at = start;
  }
  // A rest of mere blanks is dropped, so a line feed at the end adds no empty line.
  if (!trim(text.substr(start)).empty()) lines.emplace_back(text.substr(start));
  return lines;
}
