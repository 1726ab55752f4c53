/*
 * Splits the marks in front of a line from its text, wraps marked text to a width and picks the
 * font for a colour code. parse() peels off the colour part first and then looks for a countdown
 * in what remains. wrapMarked() puts the marks back in front of each piece, so that a painter can
 * parse every wrapped line by itself.
 */
#include "ui/text_markup.h"

#include <charconv>
#include <optional>

#include "graphics/text_font.h"

namespace {
// The whole text must be one number: an empty text, trailing characters, a plus sign or a value
// too big for an int give none.
std::optional<int> toNumber(std::string_view text) {
  int value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return value;
}

// "|colour|text" or "|colour|alignment|text"; anything else stays as it is.
void readColour(std::string_view line, MarkedLine& marked) {
  const size_t first = line.find('|', 1);
  if (first == line.npos) return;
  const auto colour = toNumber(line.substr(1, first - 1));
  if (!colour) return;
  const size_t second = line.find('|', first + 1);
  if (second == line.npos) {
    marked.text = line.substr(first + 1);
  } else {
    // Nothing is stored before all parts have parsed: in "|3|a|b" the "a" is no number, so the
    // line stays whole and without a colour.
    const auto align = toNumber(line.substr(first + 1, second - first - 1));
    if (!align || line.find('|', second + 1) != line.npos) return;
    marked.align = *align;
    marked.text = line.substr(second + 1);
  }
  marked.colour = *colour;
}

void readCountdown(MarkedLine& marked) {
  const size_t end = marked.text.find('>');
  if (!marked.text.starts_with('<') || end == marked.text.npos) return;
  const auto seconds = toNumber(marked.text.substr(1, end - 1));
  if (!seconds || *seconds <= 0) return;
  marked.countdownFrom = *seconds;
  marked.text.remove_prefix(end + 1);
}
}  // namespace

MarkedLine MarkedLine::parseColour(std::string_view line) {
  MarkedLine marked;
  marked.text = line;
  if (line.starts_with('|')) readColour(line, marked);
  return marked;
}

MarkedLine MarkedLine::parse(std::string_view line) {
  MarkedLine marked = parseColour(line);
  // Tests the raw line, so dashes behind a colour mark are ordinary text.
  marked.isRule = line.starts_with("--") && line.find_first_not_of('-') == line.npos;
  if (!marked.isRule) readCountdown(marked);
  return marked;
}

std::vector<std::string> wrapMarked(std::string_view text, int width) {
  std::vector<std::string> lines;
  int colour = MarkedLine::NO_COLOUR;
  // Runs once more at start == size, so an empty text gives one empty line and a final line break
  // gives a last empty one.
  for (size_t start = 0; start <= text.size();) {
    const std::string_view line = text.substr(start, text.find('\n', start) - start);
    start += line.size() + 1;
    const MarkedLine marked = MarkedLine::parse(line);
    if (marked.colour != MarkedLine::NO_COLOUR) colour = marked.colour;
    // The parsed text is a tail of the line, so the difference in length is exactly the marks.
    const std::string marks(line.substr(0, line.size() - marked.text.size()));
    // Small and medium fonts differ by colour, so a line without a colour is measured in the font
    // of the one before.
    const auto pieces = markupFont(colour).splitToWidth(marked.text, width);
    if (marked.isRule || pieces.empty()) {
      lines.emplace_back(line);
      continue;
    }
    for (const std::string& piece : pieces) lines.push_back(marks + piece);
  }
  return lines;
}

const TextFont& markupFont(int colour) {
  switch (colour) {
    case 0:
      return TextFont::mediumBrown();
    case 1:
      return TextFont::mediumGreen();
    case 2:
      return TextFont::mediumBlue();
    case 3:
      return TextFont::smallPink();
    case 4:
      return TextFont::smallLime();
    case 5:
      return TextFont::smallBlue();
    case 7:
      return TextFont::mediumRed();
    case 8:
      return TextFont::mediumOrange();
    default:
      return TextFont::smallBlack();
  }
}

const TextFont& markupFontOnDark(int colour) {
  switch (colour) {
    case 0:
      return TextFont::mediumWhite();
    case 1:
      return TextFont::mediumGreen();
    case 2:
      return TextFont::mediumRed();
    default:
      return TextFont::smallWhite();
  }
}
