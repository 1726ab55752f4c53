/*
 * Keeps two lists of picture sources for each client, one from the server and one from the record
 * "ImageSource". loadStored fills the stored list, and storedVersion answers from that list alone.
 * saveServerList writes the server's list to the record but leaves the stored list in memory as it
 * is until the next loadStored.
 */
#include "graphics/image_source.h"

#include <algorithm>

#include "base/bad_input.h"
#include "base/client.h"
#include "base/data_reader.h"
#include "base/data_writer.h"
#include "base/log_wrapper.h"
#include "base/record_store.h"

namespace {
int versionIn(const std::vector<ImageSource>& sources, const std::string& id) {
  const auto found = std::ranges::find(sources, id, &ImageSource::ID);
  return found == sources.end() ? -1 : found->version;
}
}  // namespace

ImageSource::Shared& ImageSource::shared() { return perClient<Shared>(); }

void ImageSource::loadStored() {
  if (auto record = RecordStore::loadBytes("ImageSource")) {
    auto& stored = shared().storedSources;
    // Cleared only once a record is there, so without one the earlier list stays.
    stored.clear();
    try {
      DataReader in(std::move(*record));
      // The layout must match saveServerList: a short count, then a text and one byte for each
      // source. Entries read before an error are kept.
      for (int left = in.readShort(); left > 0; left--) {
        std::string id = in.readUTF();
        stored.push_back({std::move(id), in.readByte()});
      }
    } catch (const BadInput& error) {
      LogWrapper::error(std::string("ImageSource: ") + error.what());
    }
  }
}

void ImageSource::saveServerList() {
  DataWriter out;
  const auto& sources = shared().serverSources;
  out.writeShort(static_cast<int>(sources.size()));
  for (const ImageSource& source : sources) {
    out.writeUTF(source.ID);
    out.writeByte(source.version);
  }
  RecordStore::saveBytes("ImageSource", out.bytes());
}

int ImageSource::storedVersion(const std::string& id) { return versionIn(shared().storedSources, id); }
