// Forms and settings that the server asks the client for, and its probes.

#include <string>
#include <string_view>
#include <vector>

#include "base/clock.h"
#include "base/debug_log.h"
#include "base/record_store.h"
#include "dispatch/handlers.h"
#include "graphics/image_source.h"
#include "net/requests/request_service.h"
#include "net/session/message.h"
#include "net/session/session.h"
#include "panel/input_form_screen.h"

namespace {

// Type 1 has no case of its own and, like unknown numbers, falls to the mode that takes any input.
int inputMode(int wireType) {
  switch (wireType) {
    case 0:
      return InputField::INPUT_NUMERIC;
    case 2:
      return InputField::INPUT_PASSWORD;
    default:
      return InputField::INPUT_ANY;
  }
}

// A key with nothing stored is answered too, with -1 in the place of the key.
void returnServerData(int key) {
  const auto data = RecordStore::loadForServer(Session::instance().address(), std::to_string(key));
  RequestService::instance().sendServerData(1, data ? key : -1, data);
}

}  // namespace

void onPingA(Message&) { RequestService::instance().pingReplyA(); }
void onPingB(Message&) { RequestService::instance().pingReplyB(); }

void onInputForm(Message& message) {
  struct Field {
    std::string hint;
    int type;
  };
  ByteReader& in = message.reader();
  const std::string title = in.readUTF();
  // Three bytes are the least that a field takes up: two for the length of an empty hint, one for
  // the type.
  std::vector<Field> fields(in.checkedCount(in.readByte(), 3));
  for (auto& field : fields) {
    field.hint = in.readUTF();
    field.type = in.readByte();
  }

  auto& form = InputFormScreen::instance();
  // The form gets its count before the loop below, which indexes its fields from 0 up to that
  // count.
  form.show(static_cast<int>(fields.size()), title);
  for (size_t i = 0; i < fields.size(); i++) {
    form.fields[i]->placeholder = fields[i].hint;
    form.fields[i]->setMode(inputMode(fields[i].type));
  }
}

void onServerData(Message& message) {
  ByteReader& in = message.reader();
  const int kind = in.readByte();
  const int key = in.readInt();
  // Kind 0 stores what follows under the key, kind 1 sends the stored data back. Other kinds end
  // after the key.
  if (kind == 0) {
    const Bytes data = in.readBytes(in.checkedCount(in.readShort(), 1));
    RecordStore::saveForServer(Session::instance().address(), std::to_string(key), data);
  }
  if (kind == 1) returnServerData(key);
}

void onImageSource(Message& message) {
  ByteReader& in = message.reader();
  std::vector<ImageSource> sources;
  for (int left = in.readShort(); left > 0; left--) {
    std::string id = in.readUTF();
    sources.push_back({std::move(id), in.readByte()});
  }
  // The list is built aside and swapped in whole, so a read that throws midway leaves the old one
  // as it was. A count of zero replaces it with an empty list.
  ImageSource::shared().serverSources = std::move(sources);
  ImageSource::loadStored();
  RequestService::instance().sendImageVersions();
  ImageSource::saveServerList();
}

void onAdIds(Message& message) {
  Clock::instance().adPublicId = message.reader().readUTF();
  DebugLog::log("SHOW AD public ID= " + Clock::instance().adPublicId);
}
