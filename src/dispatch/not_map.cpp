// Messages that are not about a map: mostly game data, and a few notices.

#include "dispatch/commands.h"
#include "dispatch/dispatch_util.h"
#include "dispatch/game_data.h"
#include "dispatch/handlers.h"
#include "dispatch/map_entry.h"
#include "dispatch/message_order.h"
#include "login/connection_watch.h"
#include "net/requests/request_service.h"
#include "net/server_command.h"
#include "net/session/message.h"
#include "panel/top_up_form.h"
#include "play/world_screen.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "ui/input_dialog.h"
#include "world/char/own_char.h"

namespace {

// Bound to the OK command of the rename dialog. An empty field sends nothing and leaves the
// function before endDlg is reached. The id is the one the server named in its request, not one
// looked up now.
void sendNewName(int charId) {
  GameCanvas& canvas = GameCanvas::instance();
  const std::string name = canvas.inputDlg->textField.getText();
  if (name.empty()) return;
  RequestService::instance().sendRename(name, charId);
  canvas.endDlg();  // what the server says to it comes next
}

void askForNewName(ByteReader& in) {
  const int charId = in.readInt();
  // It comes in place of the map, though perhaps not at once.
  ConnectionWatch::instance().isLoadingMap = GameCanvas::instance().waitingPicture = false;
  // mayOpen refuses everything while isLoadingMap is set, so the flag has to be cleared before
  // this call or the question would go to the waiting list. It is kept without a message, so one
  // that still waits when MAP_INFO comes is dropped with the other questions of the last map. The
  // id is captured by value because the reader may be gone by then.
  openInTurn(DIALOG, [charId] {
    const auto& texts = TextTable::instance();
    GameCanvas::instance().inputDlg->show(
        texts.renameCharacter, std::make_shared<Command>(texts.captionOk, [charId] { sendNewName(charId); }),
        InputField::INPUT_ANY);
  });
}

void receiveHostilityPoints(ByteReader& in) {
  const int points = in.readByte();
  tellPlayer(TextTable::instance().hostilityPoints + " " + std::to_string(points));
}

void endWaiting(ByteReader& in) {
  const std::string text = in.readUTF();
  GameCanvas::instance().closeQuestion();
  WorldScreen::instance().resetView();
  tellPlayer(text);
}

// The kinds that onNotMap accepts from a download. The rest, map tiles and data versions among
// them, are ignored there.
bool isGameData(NotMapSub kind) {
  return kind == NotMapSub::UPDATE_MAP || kind == NotMapSub::UPDATE_SKILL || kind == NotMapSub::UPDATE_ITEM;
}

}  // namespace

// The first byte picks the kind, and each reader goes on right behind it. An unknown kind is
// dropped unread.
void onNotMap(Message& message) {
  ByteReader& in = message.reader();
  const NotMapSub kind{in.readByte()};
  if (message.isDownload && !isGameData(kind)) return;
  switch (kind) {
    case NotMapSub::DATA_VERSIONS:
      return readDataVersions(in);
    case NotMapSub::UPDATE_MAP:
      return receiveMapData(in);
    case NotMapSub::UPDATE_SKILL:
      return receiveSkillData(in);
    case NotMapSub::UPDATE_ITEM:
      return receiveItemData(message);
    case NotMapSub::REQUEST_MAPTEMPLATE:
      return receiveMapTiles(in);
    case NotMapSub::TOPUP_FORM:
      // With TALK the form also waits until a trade, a menu or an open talk has ended.
      return openInTurn(TALK, [] { TwoFieldForm::instance().open(); });
    case NotMapSub::TASK_CLEAR:
      return Char::getOwnChar().dropTaskItems();
    case NotMapSub::RENAME_REQUIRED:
      return askForNewName(in);
    case NotMapSub::HOSTILITY_POINTS:
      return receiveHostilityPoints(in);
    case NotMapSub::WAIT_END_NOTICE:
      return endWaiting(in);
    default:
      return;
  }
}
