#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "graphics/image.h"
#include "ui/command.h"
#include "ui/dialog.h"
#include "ui/text_view.h"

// A framed text with up to three commands, a picture or a wait spinner.
class MessageDialog : public Dialog {
 public:
  void setInfo(const std::string& text, CommandPtr left, CommandPtr center, CommandPtr right);
  void setInfoWithImage(const std::string& text, CommandPtr left, CommandPtr center, CommandPtr right,
                        ImagePtr image);
  void setText(const std::string& text);
  const std::string& text() const { return wording_; }
  void showWait();  // "Xin chờ", closes itself after five seconds
  void clear();

  void paint(Canvas& g) override;
  void update() override;

  bool spinner = false;
  bool isNotice = false;          // its button closes it and does nothing else
  int64_t closeAt = -1;           // clock time; -1 for never
  std::function<bool()> isMeant;  // false: what it asks about has gone, so it closes
  ImagePtr image;

 private:
  std::string wording_;
  TextView text_;
  int margin_ = 0, boxHeight_ = 80;
};
