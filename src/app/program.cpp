/*
 * Passes what the engine reports on to the clients, by way of ClientTab. Its callbacks run with
 * one client as the current one, so Main::instance() and the other per-client objects inside them
 * belong to that client. Steps and frames go to each client, painting only to the shown one.
 */
#include "app/program.h"

#include "app/main.h"
#include "base/clock.h"
#include "client/client_tab.h"
#include "client/game_app.h"
#include "engine/platform.h"
#include "graphics/missing_pictures.h"
#include "login/connection_watch.h"
#include "net/requests/request_service.h"
#include "play/info_ticker.h"
#include "sound/sound_func.h"
#include "ui/input_field.h"
#include "world/talk/notice.h"

namespace {

// The rooms below know nothing of screens and servers; here they learn whom to ask.
void connectRooms() {
  MissingPictures& pictures = MissingPictures::instance();
  // Connects first, as the picture is asked for over that connection.
  pictures.fetchSmall = [](int id) {
    ConnectionWatch::instance().connect();
    RequestService::instance().requestImage(id);
  };
  pictures.fetchNamed = [](const std::string& name) { RequestService::instance().requestImageByName(name); };
  Notices::instance().show = [](const std::string& text) { InfoTicker::info().addInfo(text); };
  // Evaluated at each call, so it answers for whichever client is current then.
  SoundFunc::instance().isShown = [] { return ClientTab::instance().isActive(Client::current()); };
}

}  // namespace

Program::Program(const std::string& servers, bool log) {
  MachineSettings::instance().serversOfThisRun = servers;
  connectRooms();
  // The log flag is captured by value, so the callback stays valid after the constructor has
  // returned.
  ClientTab::instance().start([log] {
    Clock::instance().debugLog = log;
    Main::instance().create();
  });
}

Program::~Program() { ClientTab::instance().end(); }

void Program::fixedStep() {
  ClientTab::instance().forEach([] { Main::instance().fixedStep(); });
  ClientTab::instance().forShown(InputField::callInputMethod);
}

void Program::frame(const std::vector<engine::InputEvent>& input) {
  ClientTab& tab = ClientTab::instance();
  const Client* shown = tab.forShown([] { return &Client::current(); });  // the input may change that
  // The hidden client needs its frame too, since its sessions are updated there; instead of taking
  // the input, it drops what it had queued.
  tab.forEach([&] { Main::instance().guiStep(input, &Client::current() == shown); });
  tab.endFrame();
}

void Program::paint() {
  ClientTab::instance().forShown([] { Main::instance().paint(); });
}

void Program::focusChanged(bool gained) {
  // Main ignores input for 100 ms from here: with focus gained at 5000, a click at 5060 is dropped
  // and one at 5100 counts.
  if (gained) ClientTab::instance().forEach([] { Main::instance().focusStep(); });
}

void Program::pauseChanged(bool paused) {
  engine::hideKeyboard();
  // The keyboard goes away on pausing and on resuming; the rest is for resuming only.
  if (paused) return;
  // The phone has handed over nothing meanwhile: an answer may be here already.
  ClientTab::instance().forEach([] {
    ConnectionWatch& watch = ConnectionWatch::instance();
    if (watch.coversLogin()) watch.limitWait();
  });
}

void Program::quitting() {
  ClientTab::instance().forEach([] { GameApp::instance().quit(); });
}

int Program::zoom() const {
  return ClientTab::instance().forShown([] { return Canvas::shared().zoom; });
}

void Program::clientOrder(const std::string& order) {
  ClientTab& tab = ClientTab::instance();
  // An order that matches none of these names does nothing.
  if (order == "new" || order == "2") {
    tab.openSecond();
  } else if (order == "1") {
    tab.showFirst();
  } else if (order == "remove") {
    tab.closeSecond();
  }
}
