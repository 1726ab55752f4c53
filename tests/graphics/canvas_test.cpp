/*
 * Paints on a screen of 16 x 12 pixels and compares the result with rows of letters, so that a
 * failed expectation can be read as a small picture. The fixture turns a painted screen into such
 * rows, turns rows into an image, and keeps one canvas whose origin and clip last from one picture
 * to the next. Further tests look at image loading, line breaking, sliding texts and the contrast
 * of fonts.
 */
#include "graphics/canvas.h"

#include <cmath>
#include <map>

#include "graphics/marquee_text.h"
#include "graphics/text_font.h"
#include "support/client_test.h"

namespace {

class CanvasTest : public EngineTest {
 protected:
  CanvasTest() : EngineTest(16, 12) {}

  // The painted screen as text: one letter for each pixel, "." for black.
  template <class Paint>
  std::vector<std::string> painted(Paint&& paint) {
    const auto picture = engine::takePicture([&] { paint(g_); });
    const Bytes pixels = picture->pixels();
    std::vector<std::string> rows(picture->height());
    // A pixel takes four bytes, of which the fourth is not looked at. With a width of 16, byte 68
    // belongs to pixel 17 and so to row 1. A colour without a letter becomes "?", which shows up a
    // wrong mixture.
    for (size_t at = 0; at < pixels.size(); at += 4) {
      const int rgb = pixels[at] << 16 | pixels[at + 1] << 8 | pixels[at + 2];
      const auto letter = letters_.find(rgb);
      rows[at / 4 / picture->width()] += rgb == 0 ? '.' : letter == letters_.end() ? '?' : letter->second;
    }
    return rows;
  }

  // A picture from such text.
  ImagePtr picture(const std::vector<std::string>& rows) {
    std::vector<int> values;
    // The last row goes in first: {"rg", "bw"} becomes b, w, r, g. The test of the eight
    // transforms depends on this, as it expects transform 0 to give the rows back as written. A
    // letter that is not in letters_ adds no value, and the image would get too few.
    for (size_t row = rows.size(); row-- > 0;) {
      for (char letter : rows[row]) {
        for (const auto& [rgb, name] : letters_) {
          if (name == letter) values.push_back(rgb);
        }
      }
    }
    return Image::createRGBImage(values, rows[0].size(), rows.size());
  }

  static constexpr int RED = 0xFF0000;
  const std::map<int, char> letters_ = {{RED, 'r'}, {0x00FF00, 'g'}, {0x0000FF, 'b'}, {0xFFFFFF, 'w'}};
  // The order counts: scope_ needs a finished client_, and g_ is made while the scope is in force.
  Client client_{1};
  Client::Scope scope_{client_};
  Canvas g_;
};

using Rows = std::vector<std::string>;

// The rectangle must lie within the rows, as the row index is not checked.
Rows cut(const Rows& rows, int x, int y, int w, int h) {
  Rows part;
  for (int row = y; row < y + h; row++) part.push_back(rows[row].substr(x, w));
  return part;
}

}  // namespace

TEST_F(CanvasTest, MultipliesByZoomAndMovesByOrigin) {
  Canvas::shared().zoom = 2;
  const Rows rows = painted([](Canvas& g) {
    // Origin and rectangle are added before the zoom: x is (1 + 1) * 2 = 4 and y is (0 + 1) * 2 =
    // 2, and 2 x 1 becomes 4 x 2 pixels. The cut starts at 2, 1, so the red begins two columns and
    // one row into it.
    g.translate(1, 1);
    g.setColor(RED);
    g.fillRect(1, 0, 2, 1);
  });
  EXPECT_EQ(cut(rows, 2, 1, 8, 4), (Rows{"........", "..rrrr..", "..rrrr..", "........"}));
}

TEST_F(CanvasTest, AFrameClosesAroundItsCorners) {
  const Rows rows = painted([](Canvas& g) {
    g.translate(1, 1);
    g.setColor(RED);
    // A width of 3 and a height of 2 paint 4 x 3 pixels, because the far edges are added.
    g.drawRect(0, 0, 3, 2);
    g.drawLine(9, 0, 6, 0);
    // Both lines are given from their larger end. This one covers rows 1 and 2 and leaves out row
    // 3, which is why the last expected row is empty.
    g.drawLine(6, 3, 6, 1);
    g.fillRectAlpha(7, 2, 2, 1, 0x0000FF, 1);
  });
  EXPECT_EQ(cut(rows, 1, 1, 9, 4), (Rows{"rrrr..rrr", "r..r..r..", "rrrr..rbb", "........."}));
}

TEST_F(CanvasTest, TheClipMovesWithTheOriginItWasSetUnderWhileThereIsOne) {
  const auto fill = [](Canvas& g) {
    g.setColor(RED);
    g.fillRect(-20, -20, 40, 40);
  };
  const Rows moved = painted([&](Canvas& g) {
    g.translate(3, 2);
    // Under the origin 3, 2 this clip lets through the pixels 3 and 4 of row 2. The fill is larger
    // than the screen, so the clip alone shapes the result.
    g.setClip(0, 0, 2, 1);
    fill(g);
  });
  EXPECT_EQ(cut(moved, 2, 1, 4, 3), (Rows{"....", ".rr.", "...."}));
  const Rows home = painted([&](Canvas& g) {
    // The canvas still has the origin and clip of the picture before. The move leads back to 0, 0,
    // and the clip goes along, so the red is now in the corner.
    g.translate(-3, -2);
    fill(g);
  });
  EXPECT_EQ(cut(home, 0, 0, 4, 2), (Rows{"rr..", "...."}));
}

TEST_F(CanvasTest, TurnsAndMirrorsRegionsInAllEightWays) {
  const ImagePtr image = picture({"rg", "bw"});
  // The index is the transform: 0 as it is, 1 upside down, 2 mirrored left to right, 3 half a
  // turn, 4 rows and columns exchanged, 5 a quarter turn clockwise, 6 a quarter turn the other
  // way, 7 exchanged along the other diagonal.
  const Rows expected[] = {{"rg", "bw"}, {"bw", "rg"}, {"gr", "wb"}, {"wb", "gr"},
                           {"rb", "gw"}, {"br", "wg"}, {"gw", "rb"}, {"wg", "br"}};
  for (int transform = 0; transform < 8; transform++) {
    const Rows rows = painted([&](Canvas& g) { g.drawRegion(image, 0, 0, 2, 2, transform, 4, 4, 0); });
    EXPECT_EQ(cut(rows, 4, 4, 2, 2), expected[transform]) << "transform " << transform;
  }
}

TEST_F(CanvasTest, TheClipCutsTheFinishedPicture) {
  const ImagePtr image = picture({"rgbw"});
  const Rows rows = painted([&](Canvas& g) {
    g.setClip(5, 0, 2, 12);
    // Mirrored, the picture is "wbgr" in columns 4 to 7, and the clip keeps columns 5 and 6.
    // Without the mirroring ".gb." would remain.
    g.drawRegion(image, 0, 0, 4, 1, 2, 4, 4, 0);
  });
  EXPECT_EQ(cut(rows, 4, 4, 4, 1), Rows{".bg."});
}

TEST_F(CanvasTest, WhatLiesBesideThePictureStaysEmpty) {
  const ImagePtr image = picture({"rgbw"});
  const auto rows = painted([&](Canvas& g) {
    // From column 2 the picture has two of the four columns asked for. The empty rest belongs to
    // the region, so mirroring moves it to the left: "bw.." becomes "..wb".
    g.drawRegion(image, 2, 0, 4, 1, 0, 4, 4, 0);
    g.drawRegion(image, 2, 0, 4, 1, 2, 4, 6, 0);
  });
  EXPECT_EQ(cut(rows, 4, 4, 4, 3), (Rows{"bw..", "....", "..wb"}));
}

TEST_F(CanvasTest, TintsAllButTransparentPixels) {
  const ImagePtr blank = Image::createBlank(1, 1);
  // Byte 3 is the alpha of the pixel, which has to stay 0 even at full strength.
  EXPECT_EQ(Canvas::blend(blank, 1, RED)->texture->pixels()[3], 0);
  EXPECT_EQ(Canvas::blend(picture({"b"}), 1, RED)->getRGB(0, 0), RED);
  EXPECT_EQ(Canvas::blend(picture({"b"}), 0, RED)->getRGB(0, 0), 0x0000FF);
}

TEST_F(CanvasTest, PicturesFromOutsideAreCheckedFirst) {
  EXPECT_EQ(Image::createFromBytes(Bytes{1, 2, 3, 4, 5, 6, 7, 8, 9, 10}), nullptr);
  EXPECT_EQ(Image::createFromBytes({}), nullptr);
  // The front of a PNG of 30000 x 30000.
  const Bytes huge = {0x89, 'P', 'N',  'G',  '\r', '\n', 0x1A, '\n', 0, 0, 0, 13, 'I', 'H', 'D', 'R',
                      0,    0,   0x75, 0x30, 0,    0,    0x75, 0x30, 8, 6, 0, 0,  0,   0,   0,   0};
  EXPECT_EQ(Image::createFromBytes(huge), nullptr);
  // The front of a JPEG whose height and width are both 0xFF00, that is 65280.
  const Bytes hugeJpeg = {0xFF, 0xD8, 0xFF, 0xE0, 0,    4, 0, 0, 0xFF, 0xC0, 0,
                          17,   8,    0xFF, 0,    0xFF, 0, 3, 1, 0x11, 0};
  EXPECT_EQ(Image::createFromBytes(hugeJpeg), nullptr);
  // Of the 32 bytes, 12 lie from place 20 on, fewer than a range of 20 needs.
  EXPECT_EQ(Image::createFromBytesRange(huge, 20, 20), nullptr);
}

TEST_F(CanvasTest, TextsBreakAtSpacesAndNeverInsideALetter) {
  const TextFont& font = TextFont::smallWhite();
  const std::string word = "Đấuđấu";
  const int wide = font.getWidth(word);
  EXPECT_EQ(font.splitToWidth("", 50), Rows{});
  EXPECT_EQ(font.splitToWidth("a\n\nb", 50), (Rows{"a", "", "b"}));
  EXPECT_EQ(font.splitToWidth("a\n   ", 50), Rows{"a"});
  EXPECT_EQ(font.splitToWidth(word + " " + word, wide + 2), (Rows{word, word}));
  // A word without spaces has to be broken inside. Putting the lines together again shows that no
  // byte was lost or added.
  std::string joined;
  for (const auto& line : font.splitToWidth(word + word, wide / 2)) {
    EXPECT_LE(font.getWidth(line), wide / 2);
    joined += line;
  }
  EXPECT_EQ(joined, word + word);
  // A line takes at least one letter even if that is wider than the room, so splitting comes to an
  // end. The letter has two bytes in UTF-8, which must stay together.
  EXPECT_EQ(font.splitToWidth("ĐĐ", 1), (Rows{"Đ", "Đ"}));
}

TEST_F(CanvasTest, OfAnEndlessTextTheBeginningIsSeen) {
  const TextFont& font = TextFont::smallWhite();
  std::string endless = "mây";
  while (endless.size() < 32'000) endless += " và gió";
  const auto first = painted([&](Canvas& g) { font.drawStringOutlined(g, endless, 0, 0, TextFont::LEFT); });
  EXPECT_EQ(first,
            painted([&](Canvas& g) { font.drawStringOutlined(g, "mây và gió", 0, 0, TextFont::LEFT); }));
  // Two empty pictures would also be equal, so something must have been painted.
  EXPECT_NE(first, painted([](Canvas&) {}));

  const int room = font.getWidth("mây và ...");
  EXPECT_EQ(font.shorten(endless, room), "mây và ...");
  EXPECT_EQ(font.shorten("mây và gió", font.getWidth("mây và gió")), "mây và gió");
}

TEST_F(CanvasTest, ALineThatDoesNotFitSlidesToItsEndAndComesAgain) {
  const TextFont& font = TextFont::smallWhite();
  const std::string text = "một dòng chữ dài";
  constexpr int room = 40, pause = 50;
  const int hidden = font.getWidth(text) - room;
  ASSERT_GT(hidden, 10);
  // Moves the slide on by the given steps, paints, and tells where the line begins. Another text
  // is painted first in another place, which must not disturb the slide; the line asked about is
  // therefore the last one painted.
  const auto placeAfter = [&](int steps, std::string_view line) {
    for (int i = 0; i < steps; i++) MarqueeText::update();
    engine::takePicture([&] {
      MarqueeText::paint(g_, "another one elsewhere", 2, 20, room, 10, TextFont::smallYellow());
      MarqueeText::paint(g_, line, 2, 2, room, 10, font);
    });
    return engine::paintedTexts().empty() ? 99 : engine::paintedTexts().back().x;
  };
  const int start = placeAfter(0, text);
  // The line rests for 50 steps, then moves one pixel a step until its hidden part is in view.
  // Another 40 + 50 steps later it is back at the start, and the round begins again.
  EXPECT_EQ(placeAfter(pause, text), start) << "time to read";
  EXPECT_EQ(placeAfter(hidden, text), start - hidden) << "its end";
  EXPECT_EQ(placeAfter(room + pause, text), start);
  EXPECT_EQ(placeAfter(pause + hidden, text), start - hidden) << "and once more";
  EXPECT_EQ(placeAfter(0, "một dòng chữ nhỏ"), start) << "another one begins at its beginning";
}

TEST_F(CanvasTest, PlainLettersCanBeReadOnPaper) {
  // Relative brightness from 0 to 1; the three weights add up to 1, so white gives 1.
  const auto brightness = [](const uint8_t* pixel) {
    return (0.21 * std::pow(pixel[0], 2.2) + 0.72 * std::pow(pixel[1], 2.2) +
            0.07 * std::pow(pixel[2], 2.2)) /
           std::pow(255, 2.2);
  };
  Canvas::shared().zoom = 4;
  const auto darkest = [&](const TextFont& font) {
    const auto picture = engine::takePicture([&] {
      g_.setColor(0xFFE5C7);
      g_.fillRect(0, 0, 16, 12);
      font.drawString(g_, "MM", 0, -5);
    });
    const Bytes pixels = picture->pixels();
    double least = 1;
    // Letters have soft edges, so the darkest pixel stands for the colour of the font.
    for (size_t at = 0; at < pixels.size(); at += 4) least = std::min(least, brightness(&pixels[at]));
    return least;
  };
  // Must be the colour that the paper is filled with above.
  constexpr uint8_t cream[] = {0xFF, 0xE5, 0xC7};
  const std::pair<const char*, const TextFont&> fonts[] = {{"orange", TextFont::mediumOrange()},
                                                           {"green", TextFont::mediumGreen()},
                                                           {"pink", TextFont::smallPink()},
                                                           {"lime", TextFont::smallLime()}};
  for (const auto& [colour, font] : fonts) {
    // The usual contrast ratio. The cream has a brightness of about 0.82, so the darkest pixel has
    // to stay below about 0.20.
    EXPECT_GT((brightness(cream) + 0.05) / (darkest(font) + 0.05), 3.5) << colour;
  }
}
