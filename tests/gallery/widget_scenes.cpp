/*
 * Builds the list of named widget scenes: an entry pairs a name with a function that brings up a
 * dialog, menu, chat bar, talk box, form or travel screen, and some entries add two further
 * values. Listing a scene opens nothing; the widgets appear when a caller runs its function. The
 * functions work on shared singletons and close nothing afterwards, so clearing up between two
 * scenes is left to the caller.
 */
#include <chrono>
#include <thread>

#include "gallery/gallery.h"
#include "net/requests/request_service.h"
#include "panel/input_form_screen.h"
#include "panel/top_up_form.h"
#include "play/space_travel_screen.h"
#include "texts/text_table.h"
#include "ui/chat_text_field.h"
#include "ui/game_canvas.h"
#include "ui/input_dialog.h"
#include "ui/menu.h"
#include "ui/message_dialog.h"
#include "ui/notice_box.h"
#include "world/char/char.h"
#include "world/talk/chat_popup.h"
#include "world/talk/npc_talk.h"
#include "world/talk/server_text.h"

namespace {
// The compiler joins the three literals, so a space must stand inside them wherever two words
// meet. The scenes use the text without capturing it, because it has namespace scope.
const std::string LONG_TEXT =
    "Khi được nâng cấp, đậu thần sẽ phục hồi nhiều HP và KI hơn. Tập luyện với bạn bè tại khu vực thích hợp "
    "sẽ mang "
    "lại nhiều điểm tiềm năng hơn đánh quái vật. Vào trò chơi đều đặn mỗi ngày để nhận được Ngọc miễn phí.";

GameCanvas& canvas() { return GameCanvas::instance(); }

// Other scenes pass a function as the second argument of Command; here it is null, so the entries
// have a caption and no action.
std::vector<CommandPtr> commands(std::initializer_list<const char*> captions) {
  std::vector<CommandPtr> list;
  for (const char* caption : captions) list.push_back(std::make_shared<Command>(caption, nullptr));
  return list;
}

void openForm(int fieldCount) {
  InputFormScreen& form = InputFormScreen::instance();
  // show() comes before the loop, which gives the placeholder to the fields that the form holds by
  // then.
  form.show(fieldCount, "Nhập thông tin để nhận quà của máy chủ");
  for (const auto& field : form.fields) field->placeholder = "Mã quà tặng";
}

void openChat(const std::string& text) {
  ChatTextField& bar = ChatTextField::instance();
  bar.open();
  // Set last, so the bar ends up with this text whatever open() has done to the field.
  bar.field.setText(text);
}
}  // namespace

const std::vector<gallery::Scene>& gallery::widgetScenes() {
  // Built at the first call and kept until the program ends, so the returned reference stays
  // valid.
  static const std::vector<Scene> scenes = {
      {"dialog-ok", [] { canvas().startOKDlg("Máy chủ tắt hoặc mất sóng"); }},
      {"dialog-long", [] { canvas().startOKDlg(LONG_TEXT + " " + LONG_TEXT); }},
      {"dialog-wait", [] { canvas().msgDlg->showWait(); }},
      {"dialog-question", [] { canvas().startYesNoDlg(TextTable::instance().confirmTravelNow, nullptr); }},
      {"dialog-input",
       [] {
         canvas().inputDlg->show("Nhập tên mới", std::make_shared<Command>("OK", [] {}),
                                 InputField::INPUT_ANY);
         canvas().inputDlg->textField.setText("Nguyễn Thị Ánh");
       }},
      {"dialog-input-long",
       [] {
         canvas().inputDlg->show(LONG_TEXT, std::make_shared<Command>("OK", [] {}), InputField::INPUT_ANY);
         canvas().inputDlg->textField.setText("Nguyễn Thị Ánh");
       }},
      {"menu",
       [] {
         canvas().menu->show(commands({"Nhiệm vụ", "Cửa hàng", "Từ chối"}));
       }},
      {"menu-many",
       [] {
         canvas().menu->show(commands({"Vào\nphím 1", "Dịch\nchuyển tới", "Sử dụng\nđể\ngiao dịch",
                                       "Hồi sinh\nngay\n(1 ngọc)", "Phong\nphó bang", "Loại thành viên",
                                       "Trả thù", "Xóa", "Xin vào", "Đóng"}));
       },
       40, true},
      {"notice", [] { NoticeBox::show("Làng Kharo", "Khu vực 3", 100); }},
      {"notice-wait",
       [] {
         // The pause holds the calling thread, so a picture taken after this function shows the
         // client at least 500 ms after the request.
         RequestService::instance().requestZoneList();
         std::this_thread::sleep_for(std::chrono::milliseconds(500));
       }},
      {"chat-bar", [] { openChat("Chào các bạn, hôm nay đi đánh quái nhé!"); }},
      {"chat-bar-long", [] { openChat(LONG_TEXT); }, 40, true},
      {"talk", [] { NpcTalk::instance().show("Con hãy đến gặp ta khi đã xong việc.\nTạm biệt", nullptr); }},
      {"talk-long-end",
       [] {
         std::string page;
         for (int i = 0; i < 8; i++) page += LONG_TEXT + " ";
         NpcTalk::instance().show(page + "Hết.", nullptr);
         // The box is fetched after show(); moving it to maxScroll brings the final word into
         // view, behind eight copies of the long text.
         const ChatPopupPtr box = NpcTalk::instance().box();
         box->scrollOffset = box->maxScroll;
       },
       40, true},
      {"server-text",
       [] {
         // One text carries the marks |7|, |1| and <90> and a line of dashes, so a single picture
         // has them next to long plain text.
         ServerText::instance().show("|7|Thông báo\n--\n" + LONG_TEXT + "\n|1|" + LONG_TEXT + "\n<90>giây",
                                     -1);
       }},
      {"form-1", [] { openForm(1); }},
      {"form-5", [] { openForm(5); }, 40, true},
      {"form-card", [] { TwoFieldForm::instance().open(); }},
      {"travel-space", [] { SpaceTravelScreen::instance().start(10, SpaceTravelScreen::SPACE); }},
      {"travel-sea", [] { SpaceTravelScreen::instance().start(10, SpaceTravelScreen::UNDER_WATER); }},
  };
  return scenes;
}
