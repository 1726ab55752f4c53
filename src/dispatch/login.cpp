// From the account to its characters, and what the server says on the way.

#include <optional>
#include <string>
#include <utility>

#include "automation/mod_settings.h"
#include "automation/server_words.h"
#include "base/clock.h"
#include "base/debug_log.h"
#include "base/process.h"
#include "base/record_store.h"
#include "dispatch/commands.h"
#include "dispatch/dispatch_util.h"
#include "dispatch/handlers.h"
#include "dispatch/message_order.h"
#include "dispatch/unread_texts.h"
#include "login/connection_watch.h"
#include "login/create_char_screen.h"
#include "login/game_data_handshake.h"
#include "login/known_servers.h"
#include "login/login_menu_screen.h"
#include "login/login_screen.h"
#include "login/register_screen.h"
#include "login/saved_account.h"
#include "login/select_char_scr.h"
#include "login/sent_account.h"
#include "login/server_list.h"
#include "login/server_offers.h"
#include "login/way_in.h"
#include "net/requests/request_service.h"
#include "net/session/message.h"
#include "net/session/server_profile.h"
#include "net/session/session.h"
#include "panel/panel_screen.h"
#include "play/world_screen.h"
#include "ui/game_canvas.h"
#include "ui/message_dialog.h"
#include "world/game_tables.h"

namespace {

enum LoginKind { AccountLogin = 0, GuestLogin = 1 };

std::optional<int> readOptionalByte(ByteReader& in) {
  if (in.available() == 0) return std::nullopt;
  return in.readByte();
}

// A list may have led to another server since; its quick-play account is none of this one's business. But it
// may also write the address of the same one in another way.
bool isFromSelected() {
  const ServerList& servers = ServerList::instance();
  return servers.isSelected(Session::instance().address()) ||
         servers.selectedName() == SentAccount::instance().server;
}

// A list leads to where the next login goes. From a server that is only looked at it counts as long as the
// player's own has no other, and leads there without a question: a new name would bring up none.
bool mayNameServers() {
  const Session& session = Session::instance();
  const ServerList& servers = ServerList::instance();
  return session.isLoginSent() ||
         (servers.count() == 1 && KnownServers::isAt(servers.selectedName(), session.address()));
}

// A new list of servers, unless an earlier one asked to be the last.
void receiveServerList(ByteReader& in) {
  const std::string text = in.readUTF();
  const bool isOwnList = MachineSettings::instance().serversOfThisRun.empty();
  if (isOwnList && RecordStore::loadInt("AdminLink") == 1) return;
  ServerList& servers = ServerList::instance();
  const std::string name = servers.selectedName();
  const std::string sender = Session::instance().address();  // the new list may connect elsewhere
  const bool isBinding = Session::instance().isLoginSent();
  servers.parseServerList(text);
  const std::string next = servers.selected().address();
  // A server speaks for its own name only. It may write its address in another way than the player's list.
  if (servers.selectedName() == name && KnownServers::isAt(name, sender)) {
    for (const std::string& place : {sender, next}) KnownServers::remember(name, place);
  }
  if (!isBinding) return;
  SentAccount::instance().sendOn(sender, next);
  const auto first = readOptionalByte(in);
  const auto second = readOptionalByte(in);
  if (first && isOwnList) ServerOffers::instance().listLock = second.value_or(*first);
  lockServerList();  // at once: the server may hang up behind its list
}

CharSummary readCharSummary(ByteReader& in) {
  CharSummary character;
  character.charId = in.readInt();
  character.name = in.readUTF();
  character.headPart = in.readShort();
  character.bodyPart = in.readShort();
  character.legPart = in.readShort();
  character.power = in.readLong();
  character.race = readOptionalByte(in).value_or(0);
  return character;
}

void logInAsGuest(const std::string& account) {
  LoginScreen::shared().guestLogin = true;
  ConnectionWatch::instance().connect();
  SentAccount::note(SavedAccount::next());
  ConnectionWatch::instance().introduce();
  RequestService::instance().login(account, "", ServerProfile::VERSION, GuestLogin);
}

}  // namespace

void onServerLink(Message& message) {
  ByteReader& in = message.reader();
  in.mark();
  const int kind = in.readByte();
  if (kind == 2 && !mayNameServers()) {
    in.reset();
    ServerOffers::instance().serverList = std::move(message);
    return;
  }
  if (kind == 2) return receiveServerList(in);
  if (kind == 4 && isLeadingClient()) {
    const bool flips = in.readBoolean();
    // A server may repeat it at each login, and another program may have stored its settings since.
    if (std::exchange(MachineSettings::instance().resourceBitFlip, flips) == flips) return;
    ModSettings::instance().saveSettings();
  }
}

void onServerDialog(Message& message) {
  ByteReader& in = message.reader();
  const std::string text = in.readUTF();
  server_words::hearDialog(text);
  const int kind = readOptionalByte(in).value_or(0);
  const bool hasPicture = kind == 1, hasNoButton = kind == 2;
  GameCanvas& canvas = GameCanvas::instance();
  // The text itself may open later.
  const bool isAnswer = std::exchange(canvas.waitingPicture, false) || canvas.isWaitShown();
  if (isAnswer && LoginScreen::isCurrent()) LoginMenuScreen::showLoginMenu();
  if (!hasNoButton) {
    addUnreadText(text, hasPicture ? Image::createFromBytes(in.readBytes(in.available())) : nullptr);
  } else if (mayOpen(DIALOG) && !LoginMenuScreen::isCurrent() && !LoginScreen::isCurrent()) {
    canvas.msgDlg->showWait();
  }
}

void lockServerList() {
  std::optional<int>& lock = ServerOffers::instance().listLock;
  if (!lock || !GameDataHandshake::instance().isLoginAccepted()) return;
  RecordStore::saveInt("AdminLink", *std::exchange(lock, {}));
}

// The line runs through the world. Whose login or new character is refused wouldn't read there why.
void onServerInfo(Message& message) {
  const bool isAccepted = wayIn() == WayIn::World || GameDataHandshake::instance().isLoginAccepted();
  const bool isRefused = !isAccepted && Session::instance().isLoginSent();
  if (isRefused || CreateCharScreen::isCurrent()) return onServerDialog(message);
  tellPlayer(message.reader().readUTF());
}

void onCharList(Message& message) {
  if (wayIn() != WayIn::Characters) return;  // without pictures, or a server
  ByteReader& in = message.reader();
  std::vector<CharSummary> roster(in.checkedCount(in.readByte(), 20));
  DebugLog::log("[LEN] sl nguoi choi " + std::to_string(roster.size()));
  for (auto& character : roster) character = readCharSummary(in);
  const int count = static_cast<int>(roster.size());
  SelectCharScr::shared().roster = std::move(roster);
  SelectCharScr::showCharSelect();
  SelectCharScr::showCharList(count);
}

void onRegisterResult(Message& message) {
  const bool accepted = message.reader().readBoolean();
  DebugLog::log(std::string("isRes= ") + (accepted ? "True" : "False"));
  auto& canvas = GameCanvas::instance();
  if (!accepted) return canvas.startOKDlg(message.reader().readUTF());
  if (!LoginScreen::instance().saveRegisteredAccount()) return;  // nobody has asked for one
  LoginScreen::shared().guestLogin = false;
  if (isFromSelected()) SavedAccount::saveGuest("");
  if (!LoginScreen::isCurrent() && !RegisterScreen::isCurrent()) return;  // the player has gone on
  canvas.endDlg();
  LoginScreen::instance().loginByItself();
}

void onOpenCreateChar(Message&) {
  if (wayIn() != WayIn::Characters) return;
  if (!WorldScreen::shared().dataLoaded) GameTables::instance().loadParts();
  GameCanvas::instance().endDlg();
  CreateCharScreen::instance().switchToMe();
}

void onShowRegisterForm(Message&) {
  auto& canvas = GameCanvas::instance();
  canvas.endDlg();
  PanelScreen::instance().hideNow();
  RegisterScreen::instance().switchToMe();
}

void onSwitchServer(Message& message) {
  if (!SentAccount::mayGoAgain()) return;  // the way there ends in a login
  LoginMenuScreen::startRedirect(message.reader().readByte());
}

void onLoginWait(Message& message) {
  if (!SentAccount::mayGoAgain()) return;  // the countdown ends in a login
  auto& login = LoginScreen::shared();
  login.relogSeconds = message.reader().readShort();
  login.relogTickAt = Clock::currentTimeMillis();
  DebugLog::log("second login = " + std::to_string(login.relogSeconds));
  GameCanvas::instance().endDlg();
}

// The server made an account for a player who has none: it is used from now on.
void onQuickAccount(Message& message) {
  if (!isFromSelected() || !SavedAccount::guest().empty() || !SavedAccount::name().empty()) return;
  const std::string account = message.reader().readUTF();
  if (SavedAccount::saveGuest(account)) return logInAsGuest(account);
  // The character would be lost with the next start. The player hears of it before there is one.
  SavedAccount::tellNothingSaved([account] {
    GameCanvas::instance().endDlg();
    ConnectionWatch::instance().startWait();
    logInAsGuest(account);
  });
}

void onRelogin(Message& message) {
  if (message.reader().readByte() != 1 || !SentAccount::mayGoAgain()) return;
  const Account account = SavedAccount::load();
  if (account.username.empty() || account.password.empty()) return;
  LoginScreen::shared().guestLogin = false;
  RequestService::instance().login(account.username, account.password, ServerProfile::VERSION, AccountLogin);
}
