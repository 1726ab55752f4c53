/*
 * Sets up a form with two input fields and passes their texts on when both are filled.
 */
#include "panel/top_up_form.h"

#include "engine/platform.h"
#include "net/requests/request_service.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/game_canvas.h"

void TwoFieldForm::open() {
  const TextTable& texts = TextTable::instance();
  // Comes before the lines that label the fields and the centre command.
  show(2, texts.cardTopUpTitle);
  fields[0]->placeholder = texts.cardSerial;
  fields[1]->placeholder = texts.cardCode;
  for (const auto& field : fields) {
    field->setMode(InputField::INPUT_CODE);
    field->caretEnabled = !engine::phone().isPhone;
  }
  center->caption = texts.cardTopUp;
}

void TwoFieldForm::send() {
  const TextTable& texts = TextTable::instance();
  const std::string serial = fields[0]->getText(), code = fields[1]->getText();
  // The serial is checked first. An empty field brings up a dialog and returns before close(), so
  // the form and its texts stay.
  if (serial.empty()) return GameCanvas::instance().startOKDlg(texts.enterSerial);
  if (code.empty()) return GameCanvas::instance().startOKDlg(texts.enterCode);
  RequestService::instance().sendTopUpForm(serial, code);
  close();
}
