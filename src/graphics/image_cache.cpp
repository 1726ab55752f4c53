/*
 * Looks up named pictures in a table of the current client, then in the records, and asks for
 * those found in neither. put changes only the table and save only the record, so a new picture
 * needs both to be shown now and found later. get notes the time of use, by which checkDelHash
 * drops entries.
 */
#include "graphics/image_cache.h"

#include "base/client.h"
#include "base/clock.h"
#include "base/record_store.h"
#include "graphics/canvas.h"
#include "graphics/missing_pictures.h"

namespace {
constexpr int LOOKUPS_BETWEEN_REQUESTS = 200;

// The zoom is part of the key, so each zoom has its own record.
std::string recordName(const std::string& name) {
  return std::to_string(Canvas::shared().zoom) + "ImgByName_" + name;
}

int64_t secondsNow() { return Clock::currentTimeMillis() / 1000; }

// The record is the number of frames and the picture file.
CachedImage stored(const std::string& name) {
  CachedImage entry;
  const auto record = RecordStore::loadBytes(recordName(name));
  if (!record || record->empty()) return entry;
  entry.frames = static_cast<int8_t>(record->front());
  entry.image = Image::createFromBytes(ByteView(*record).subspan(1));
  return entry;
}
}  // namespace

ImageCache::Table& ImageCache::table() { return perClient<Table>(); }

CachedImage& ImageCache::get(const std::string& name) {
  const auto found = table().find(name);
  // An entry is made even when no record exists, so later lookups don't read the records again.
  CachedImage& entry = found != table().end() ? found->second : table()[name] = stored(name);
  entry.lastUse = secondsNow();
  // A new entry starts at 0 and asks at once; after that, every 200th lookup asks again.
  if (!entry.image && --entry.requestCountdown <= 0) {
    entry.requestCountdown = LOOKUPS_BETWEEN_REQUESTS;
    MissingPictures::instance().fetchNamed(name);
  }
  return entry;
}

void ImageCache::put(const std::string& name, ImagePtr image, int frames) {
  const int countdown = image ? 0 : LOOKUPS_BETWEEN_REQUESTS;
  // The time of use starts at 0, so an entry counts as old until get touches it.
  table()[name] = {std::move(image), 0, countdown, static_cast<int8_t>(frames)};
}

void ImageCache::save(const std::string& name, int frames, ByteView file) {
  Bytes record{static_cast<uint8_t>(frames)};
  record.insert(record.end(), file.begin(), file.end());
  RecordStore::saveBytes(recordName(name), record);
}

void ImageCache::checkDelHash(int minutes, bool all) {
  const int64_t oldest = secondsNow() - minutes * 60;
  std::erase_if(table(), [&](const auto& entry) { return all || entry.second.lastUse < oldest; });
}
