/*
 * Writes small effect files in memory, loads them into EffectData and checks what comes out: the
 * order of frames for an action, the size of the box, and how files that end too early are
 * painted. The tests share one file builder, which varies the offset of the parts and the order.
 */
#include "graphics/effect_data.h"

#include "base/data_writer.h"
#include "engine/renderer.h"
#include "graphics/canvas.h"
#include "support/client_test.h"

namespace {

using Sequence = EffectData::Sequence;

// Two parts of 20 x 30, one frame for each, and an order.
Bytes file(int dx, int dy, const Sequence& order) {
  DataWriter out;
  out.writeByte(2);
  for (int id : {0, 1}) {
    for (int value : {id, 0, 0, 20, 30}) out.writeByte(value);
  }
  out.writeShort(2);
  for (int id : {0, 1}) {
    out.writeByte(1);
    out.writeShort(dx);
    out.writeShort(dy);
    out.writeByte(id);
  }
  out.writeShort(static_cast<int>(order.size()));
  for (int step : order) out.writeShort(step);
  return out.bytes();
}

EffectData loaded(int id, const Bytes& bytes) {
  EffectData data;
  // Set before loading, because the same bytes give other action sequences under the id 150 than
  // under 250.
  data.dataId = id;
  data.loadFromBytes(bytes);
  return data;
}

class EffectSprites : public EngineTest {
 protected:
  Client client{1};
  Client::Scope scope{client};
};

}  // namespace

TEST_F(EffectSprites, OrderIsCutIntoActions) {
  // The mark -500 closes {0, 1} for action 0, and -502 closes {1, 0} for action 2. Actions 1 and
  // 15 have no mark and get {1, 0} too, while -1 and 16 lie outside the range and get the first
  // piece.
  const Sequence order{0, 1, -500, 1, 0, -502, 1};
  const EffectData data = loaded(250, file(0, 0, order));
  EXPECT_EQ(data.getSequence(), order);
  EXPECT_EQ(data.actionSequence(0), (Sequence{0, 1}));
  for (int action : {1, 2, 15}) EXPECT_EQ(data.actionSequence(action), (Sequence{1, 0}));
  for (int action : {-1, 16}) EXPECT_EQ(data.actionSequence(action), (Sequence{0, 1}));
  EXPECT_EQ(loaded(150, file(0, 0, order)).actionSequence(2), Sequence{0});
  EXPECT_EQ(loaded(250, file(0, 0, {0, -516})).getSequence().size(), 2u);
}

TEST_F(EffectSprites, SizeIsTheBoxAroundTheOrigin) {
  const struct {
    int dx, dy, width, height;
  } rows[] = {{-5, -10, 20, 30}, {5, 10, 25, 40}, {-40, -50, 40, 50}};
  // The box includes the origin: a part of 20 at 5 ends at 25, so the width is 25. At -40 it ends
  // at -20, but the box reaches on to 0, which gives 40.
  for (const auto& row : rows) {
    const EffectData data = loaded(1, file(row.dx, row.dy, {0}));
    EXPECT_EQ(data.width, row.width);
    EXPECT_EQ(data.height, row.height);
  }
}

TEST_F(EffectSprites, CutFileKeepsWhatWasReadAndPaintsIt) {
  const Bytes whole = file(0, 0, {0, 1});
  Canvas g;
  // Cuts the file after each possible byte. Frames -1 and 2 and some odd directions are tried as
  // well; the loop expects nothing but to come through.
  for (size_t length = 0; length <= whole.size(); length++) {
    EffectData data = loaded(250, Bytes(whole.begin(), whole.begin() + length));
    data.image = Image::createBlank(40, 40);
    for (int frame : {-1, 0, 1, 2}) {
      for (int direction : {-2, -1, 0, 1, 2, 3}) data.paint(g, frame, 0, 0, direction, 1);
    }
  }
  const int before = engine::drawCounts().quads;
  EffectData data = loaded(250, whole);
  data.image = Image::createBlank(40, 40);
  data.paint(g, 1, 0, 0, 1, 2);
  EXPECT_EQ(engine::drawCounts().quads, before + 1);
}
