// Messages that are not about a map: mostly game data, and a few notices.

#include "app/game_canvas.h"
#include "net/dispatch/dispatch_util.h"
#include "net/dispatch/game_data.h"
#include "net/dispatch/handlers.h"
#include "net/dispatch/map_entry.h"
#include "net/session/message.h"
#include "texts/text_table.h"
#include "ui/screens/two_field_form.h"
#include "ui/widgets/command.h"
#include "ui/widgets/input_dialog.h"
#include "world/char/char.h"
#include "world/world_screen.h"

namespace {

// Goes to the canvas together with the character's id when the player confirms the new name.
constexpr int renameAction = 88829;

void askForNewName(ByteReader& in) {
  const int charId = in.readInt();
  auto& canvas = GameCanvas::getInstance();
  const auto& texts = TextTable::getInstance();
  canvas.isLoadingMap = false;
  canvas.endDlg();
  canvas.inputDlg->show(texts.renameCharacter,
                        std::make_shared<Command>(texts.captionOk, &canvas, renameAction, charId),
                        InputField::INPUT_ANY);
}

void receiveHostilityPoints(ByteReader& in) {
  const int points = in.readByte();
  Char::getOwnChar().infoByte = points;
  tellPlayer(TextTable::getInstance().hostilityPoints + " " + std::to_string(points));
}

void endWaiting(ByteReader& in) {
  // Read before the dialog closes, so that the message is finished with when the screen changes.
  const std::string text = in.readUTF();
  GameCanvas::getInstance().endDlg();
  WorldScreen::getInstance().resetView();
  tellPlayer(text);
}

}  // namespace

// The first byte picks the function, which reads on from the second; a number not listed is
// ignored. Kind 4 opens the login handshake with the versions, and 6, 7 and 8 bring the map, skill
// and item data that it may have asked for.
void onNotMap(Message& message) {
  ByteReader& in = message.reader();
  switch (in.readByte()) {
    case 4:
      return readDataVersions(in);
    case 6:
      return receiveMapData(in);
    case 7:
      return receiveSkillData(in);
    case 8:
      return receiveItemData(in);
    case 10:
      return receiveMapTiles(in);
    case 16:
      // Kinds 16 and 17 read nothing more: the number alone says what to do.
      return TwoFieldForm::instance().switchToMe();
    case 17:
      return Char::dropTaskItems();
    case 18:
      return askForNewName(in);
    case 20:
      // The points are read as a signed byte, so they lie between -128 and 127.
      return receiveHostilityPoints(in);
    case 35:
      return endWaiting(in);
  }
}
