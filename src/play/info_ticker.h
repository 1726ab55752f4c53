#pragma once

#include <array>
#include <memory>
#include <string>

#include "ui/command.h"
#include "world/talk/speech_bubble.h"

class ChatPopup;

// A floating face that tells the player what the server, a task or another player says.
class InfoTicker {
 public:
  enum class Role { information, privateMessages };
  explicit InfoTicker(Role role) : role_(role) { bubble.footHeight = FACE_HEIGHT; }
  // The client's two, until the login ends.
  static InfoTicker& info();  // beside the player
  static InfoTicker& chat();  // at the upper right, with private messages

  void addInfo(const std::string& text, int mode = SpeechBubble::NORMAL);
  void addPrivate(const std::string& text, std::shared_ptr<Char> sender, bool nameInSecondFont);
  void update();
  void paint(Canvas& g);
  bool takeTap();  // true when the tap was on a private message or its answer button
  bool covers(int screenX, int screenY) const;  // with a private message, through which one would see

  // Small images by race of the player: two frames of the face, and the tutor's face.
  std::array<std::array<int, 3>, 3> faces{};
  SpeechBubble bubble;
  int x = 0, y = 0, targetX = 0, targetY = 0;
  int facing = 1;
  bool idle = false;        // the last line has run out, the face is leaving
  int panelCountdown = 0;   // steps until the panel opens its messages
  CommandPtr replyCommand;  // "Chat", below a private message

 private:
  static constexpr int FACE_HEIGHT = 28;
  bool isPrivate() const { return role_ == Role::privateMessages; }
  bool isOff() const;
  bool isHidden() const;
  bool isUnseen() const;
  void answer() const;
  void aimBesidePlayer();
  void listen();
  void park();
  void countToPanel();
  void aim();
  void leave();
  void advanceQueue();
  void advanceLastLine();
  void dropLines();

  Role role_;
  int xFraction_ = 0, yFraction_ = 0;
  std::weak_ptr<ChatPopup> heard_;
  int blinkFrame_ = 0, blinkCounter_ = 0;
};
