// Pictures that the client asked for, and the decorations and animations that they belong to.

#include <string>

#include "base/bad_input.h"
#include "base/byte_block.h"
#include "base/record_store.h"
#include "base/text_scrambler.h"
#include "dispatch/handlers.h"
#include "graphics/canvas.h"
#include "graphics/effect_data.h"
#include "graphics/image_cache.h"
#include "graphics/small_image_table.h"
#include "net/session/message.h"
#include "world/effects/effect_instance.h"
#include "world/map/bg_tint_cache.h"
#include "world/map/tile_map.h"
#include "world/mob/mob.h"

namespace {

// Null for bytes that are no picture.
ImagePtr decode(Bytes file) {
  // `file` is a copy, so the flipping doesn't reach the bytes that the caller may still want to
  // store.
  TextScrambler::flipLowBits(file);
  return Image::createFromBytes(file);
}

// For messages in which the block is required: a missing one becomes BadInput instead of an empty
// result.
Bytes readBlock(ByteReader& in) {
  auto block = readOptionalBlock(in);
  if (!block) throw BadInput("a block without bytes");
  return std::move(*block);
}

void load(EffectData& data, const Bytes& bytes, int format) {
  if (format == 0) {
    data.loadFromBytes(bytes);
  } else {
    data.loadVariant(bytes, format);
  }
}

std::vector<Mob::Frames> readFrameTable(ByteReader& in) {
  std::vector<Mob::Frames> table(in.checkedCount(in.readByte(), 1));
  for (auto& frames : table) {
    frames.resize(in.checkedCount(in.readByte(), 1));
    for (int& frame : frames) frame = in.readByte();
  }
  return table;
}

}  // namespace

void onBgItemTemplates(Message& message) {
  ByteReader& in = message.reader();
  const int count = in.readShort();
  // A negative count is taken as none. Eight bytes is a decoration without cells: 2+1+2+2+1.
  std::vector<BgItem> templates(in.checkedCount(std::max(count, 0), 8));
  for (size_t i = 0; i < templates.size(); i++) {
    BgItem& decoration = templates[i];
    decoration.templateId = static_cast<int>(i);
    decoration.imageId = in.readShort();
    decoration.layer = in.readByte();
    decoration.dx = in.readShort();
    decoration.dy = in.readShort();
    // Two bytes a cell, so a count of 3 skips 6 bytes.
    in.readBytes(2 * in.checkedCount(in.readByte(), 2));  // cells that it covers; nobody asks for them
  }
  TileMap::instance().decorTemplates = std::move(templates);
}

void onBgItemData(Message& message) {
  ByteReader& in = message.reader();
  const int id = in.readShort();
  auto& images = BgItem::shared().images;
  const int length = in.readInt();
  if (length < 0 || static_cast<size_t>(length) > in.available()) {
    images[{id}] = Image::createRGBImage({0}, 1, 1);  // nothing to see, and nothing to ask for again
    return;
  }
  const Bytes file = in.readBytes(length);
  const ImagePtr image = decode(file);
  // Bytes that are no picture are neither stored nor cached.
  if (!image) return;
  // Saved as received, with the low bits still flipped, so a reader of this record has to flip
  // them back. The zoom is part of the key: zoom 2 and id 17 give "2bgItem17".
  RecordStore::saveBytes(std::to_string(Canvas::shared().zoom) + "bgItem" + std::to_string(id), file);
  images[{id}] = image;
  BgTintCache::onImageArrived(id);
}

void onSmallImage(Message& message) {
  const int id = message.readInt();
  if (auto file = readOptionalBlock(message.reader())) SmallImageTable::receive(id, std::move(*file));
}

void onEffectData(Message& message) {
  ByteReader& in = message.reader();
  const int id = in.readShort();
  const Bytes bytes = readBlock(in);
  // The format lies between the two blocks, so the reads stand in separate statements to keep wire
  // order.
  const int format = in.readByte();
  EffectInstance::receiveTemplate(id, bytes, format, decode(readBlock(in)));
}

void onMobTemplateSprite(Message& message) {
  ByteReader& in = message.reader();
  const int id = in.readByte();
  const int format = in.readByte();
  const Bytes bytes = readBlock(in);
  const ImagePtr image = Image::createFromBytes(readBlock(in));  // never comes with flipped bits
  const int kind = in.readByte();
  MobTemplate* mob = Mob::findTemplate(id);
  if (!mob) return;

  // Made once and refilled later, so whoever shares the pointer sees the new data.
  if (!mob->spriteData) mob->spriteData = std::make_shared<EffectData>();
  EffectData& sprites = *mob->spriteData;
  sprites.dataId = id;
  load(sprites, bytes, format);
  // A picture that can't be decoded leaves the former one in place.
  if (image) sprites.image = image;
  sprites.kind = kind;
  // Only these two kinds are followed by a frame table; for others nothing more is read.
  if (kind == 1 || kind == 2) Mob::shared().frameTables[id] = readFrameTable(in);
  // Comes last, when sprite, picture and frames are all in place.
  Mob::onTemplateData(id);
}

void onImageByName(Message& message) {
  ByteReader& in = message.reader();
  const std::string name = in.readUTF();
  const int frames = in.readByte();
  auto file = readOptionalBlock(in);
  // The name is entered even without a picture, so the cache learns that the answer came.
  if (!file) return ImageCache::put(name, nullptr, frames);
  TextScrambler::flipLowBits(*file);
  const ImagePtr image = Image::createFromBytes(*file);
  ImageCache::put(name, image, frames);
  // Unlike the decorations in onBgItemData, this file is saved with its bits already flipped back,
  // and only if it decoded.
  if (image) ImageCache::save(name, frames, *file);
}
