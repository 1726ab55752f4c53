/*
 * Finds small pictures by id and draws or measures them. An id is first looked up among the parts
 * of the sheets, once these are loaded; otherwise singleOf takes the picture from smalls or starts
 * load, which tries the resources, then the records, and then asks for it through MissingPictures.
 * receive later puts the answer in place of the placeholder. announce must come before single
 * pictures can be used, because it sets the range of known ids.
 */
#include "graphics/small_image_table.h"

#include <algorithm>

#include "base/bad_input.h"
#include "base/client.h"
#include "base/data_reader.h"
#include "base/log_wrapper.h"
#include "base/record_store.h"
#include "base/size_check.h"
#include "base/text_scrambler.h"
#include "graphics/canvas.h"
#include "graphics/missing_pictures.h"

namespace {

using Part = SmallImageTable::Part;

// Null when the picture lies in no sheet. Large ones are files of their own.
const Part* partOf(const SmallImageTable& table, int id) {
  // One value of 256 among the four is enough to send the id to the single pictures; 255 still
  // counts as lying in a sheet.
  constexpr int most = 255;
  if (id < 0 || id >= static_cast<int>(table.parts.size())) return nullptr;
  const Part& part = table.parts[id];
  return part.x <= most && part.y <= most && part.width <= most && part.height <= most ? &part : nullptr;
}

ImagePtr sheetOf(const SmallImageTable& table, const Part& part) {
  // Only the upper end is tested, since reloadParts reads the sheet as an unsigned byte.
  return part.sheet < static_cast<int>(table.sheets.size()) ? table.sheets[part.sheet] : nullptr;
}

bool isKnown(const SmallImageTable& table, int id) {
  return id >= 0 && id < static_cast<int>(table.smalls.size());
}

// The picture that lies in no sheet; null until it is loaded, which begins here. While the world waits for
// the table of the sheets, it can't know which ones those are.
const Small* singleOf(const SmallImageTable& table, int id) {
  if (table.sheetsLoaded && table.parts.empty() && table.waitsForParts) return nullptr;
  if (!isKnown(table, id)) return nullptr;
  // The placeholder counts as an image too, so a missing picture is not loaded again on each call.
  if (table.smalls[id].image) return &table.smalls[id];
  SmallImageTable::load(id);
  // Null even if the loading has just succeeded; the picture is found from the next call on.
  return nullptr;
}

ImagePtr storedImage(const SmallImageTable& table, int id) {
  auto file = RecordStore::loadBytes(SmallImageTable::recordName(id));
  if (!file) return nullptr;
  const bool checked = id < static_cast<int>(table.checkTable.size());
  // The check is taken from the bytes as stored, before they are flipped. A copy that doesn't
  // match counts as missing, so load asks for a new one.
  if (checked && sizeCheck(file->size()) != table.checkTable[id]) return nullptr;
  TextScrambler::flipLowBits(*file);
  return Image::createFromBytes(*file);
}

}  // namespace

SmallImageTable& SmallImageTable::instance() { return perClient<SmallImageTable>(); }

std::string SmallImageTable::recordName(int id) {
  return std::to_string(Canvas::shared().zoom) + "Small" + std::to_string(id);
}

bool SmallImageTable::reloadParts() {
  size_t at = 0;
  try {
    auto record = RecordStore::loadBytes("VT_image");
    if (!record) throw BadInput("no record");
    DataReader in(std::move(*record));
    // Built apart from the table, so a missing record or an unreadable count leaves the former
    // parts in place. A negative count gives no parts.
    std::vector<Part> parts(std::max<int>(0, in.readShort()));
    instance().parts = std::move(parts);
    for (Part& part : instance().parts) {
      // Counted before reading, so the log names the entry that failed, the first being 1.
      at++;
      // Separate declarators are evaluated from left to right, which keeps the reads in the order
      // of the record. Arguments of one function call would not promise that.
      const int sheet = in.readUnsignedByte(), x = in.readShort(), y = in.readShort(), w = in.readShort();
      part = {sheet, x, y, w, in.readShort()};
    }
    return at > 0;
  } catch (const BadInput& error) {
    LogWrapper::error(std::string("Loi readImage: ") + error.what() + "i= " + std::to_string(at));
    return false;
  }
}

void SmallImageTable::loadSheets() {
  if (!instance().sheetsLoaded) reloadSheets();
}

void SmallImageTable::reloadSheets() {
  SmallImageTable& table = instance();
  for (size_t i = 0; i < table.sheets.size(); i++) {
    table.sheets[i] = Image::load("/img/Big" + std::to_string(i) + ".png");
  }
  // Set even if a sheet could not be loaded, so only reloadSheets tries again.
  table.sheetsLoaded = true;
}

void SmallImageTable::paint(Canvas& g, int id, int x, int y, int transform, int anchor) {
  const SmallImageTable& table = instance();
  const Part* part = table.sheetsLoaded ? partOf(table, id) : nullptr;
  if (part) {
    g.drawRegion(sheetOf(table, *part), part->x, part->y, part->width, part->height, transform, x, y, anchor);
    return;
  }
  const Small* single = singleOf(table, id);
  // Before the sheets are loaded nothing is drawn, but singleOf has already begun to load the
  // picture.
  if (single && table.sheetsLoaded) single->paint(g, transform, x, y, anchor);
}

void SmallImageTable::paintFrame(Canvas& g, int id, int frame, int x, int y, int frameSize, int frameHeight,
                                 int transform, int anchor) {
  constexpr int sheetWithoutFrames = 4;
  const SmallImageTable& table = instance();
  const Part* part = table.sheetsLoaded ? partOf(table, id) : nullptr;
  // An id in sheet 4, or in a sheet that is not there, is drawn from its single picture.
  const ImagePtr sheet = part && part->sheet != sheetWithoutFrames ? sheetOf(table, *part) : nullptr;
  if (sheet) {
    // With a part at y 40, frame 2 at a frameSize of 24 starts at row 88 of the sheet.
    g.drawRegion(sheet, part->x, part->y + frame * frameSize, frameSize, frameHeight, transform, x, y,
                 anchor);
    return;
  }
  const Small* single = singleOf(table, id);
  if (single) single->paintFrame(g, transform, frame, x, y, frameSize, frameHeight, anchor);
}

SmallImageTable::Size SmallImageTable::sizeOf(int id) {
  const SmallImageTable& table = instance();
  if (const Part* part = table.sheetsLoaded ? partOf(table, id) : nullptr) return {part->width, part->height};
  const Small* single = singleOf(table, id);
  // Parts are already in game pixels, while a single picture is divided by the zoom. The
  // placeholder of one device pixel therefore measures 0 from zoom 2 on.
  return single ? Size{Image::getWidth(single->image), Image::getHeight(single->image)} : Size{};
}

void SmallImageTable::load(int id) {
  SmallImageTable& table = instance();
  if (!isKnown(table, id)) return;
  ImagePtr image = Image::loadX4("/SmallImage/Small" + std::to_string(id) + ".png");
  if (!image) image = storedImage(table, id);
  // Noted now, because image may be moved from in the next statement.
  const bool isMissing = !image;
  table.smalls[id] = {isMissing ? table.placeholder : std::move(image), id};
  // Asked only after the placeholder is in place, so a picture that arrives during this call is
  // not overwritten.
  if (isMissing) MissingPictures::instance().fetchSmall(id);
}

ImagePtr SmallImageTable::single(int id) {
  const Small* found = singleOf(instance(), id);
  return found ? found->image : nullptr;
}

void SmallImageTable::purge() {
  SmallImageTable& table = instance();
  const auto loaded =
      std::ranges::count_if(table.smalls, [](const Small& small) { return small.image != nullptr; });
  // Placeholders count as loaded and are dropped as well, so those pictures are asked for again
  // when next used. The length stays, as it decides which ids are known.
  if (loaded > 200) table.smalls.assign(table.smalls.size(), {});
}

void SmallImageTable::announce(std::vector<int8_t> checks) {
  instance().placeholder = Image::createBlank(1, 1);
  // Empties all entries, so pictures loaded earlier are loaded anew and tested against the new
  // checks.
  instance().smalls.assign(checks.size(), {});
  instance().checkTable = std::move(checks);
}

void SmallImageTable::receive(int id, const Bytes& file) {
  SmallImageTable& table = instance();
  if (!isKnown(table, id)) return;
  // A copy is flipped, because the record must keep the bytes as they came: storedImage flips them
  // itself.
  Bytes picture = file;
  TextScrambler::flipLowBits(picture);
  ImagePtr image = Image::createFromBytes(picture);
  if (!image) return;
  // Saved only after decoding has worked, so a bad file can't replace a good record.
  RecordStore::saveBytes(recordName(id), file);
  table.smalls[id] = {std::move(image), id};
}
