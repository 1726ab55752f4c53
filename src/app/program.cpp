#include "app/program.h"

#include "app/client_tab.h"
#include "app/main.h"
#include "graphics/missing_pictures.h"
#include "login/connection_watch.h"
#include "net/requests/request_service.h"
#include "sound/sound_func.h"

namespace {

// The rooms below know nothing of screens and servers; here they learn whom to ask.
void connectRooms() {
  MissingPictures& pictures = MissingPictures::getInstance();
  pictures.fetchSmall = [](int id) {
    ConnectionWatch::getInstance().connect();
    RequestService::instance().requestImage(id);
  };
  pictures.fetchNamed = [](const std::string& name) { RequestService::instance().requestImageByName(name); };
  SoundFunc::getInstance().isShown = [] { return ClientTab::getInstance().isActive(Client::current()); };
}

}  // namespace

Program::Program() {
  connectRooms();
  ClientTab::getInstance().start();
}

Program::~Program() { ClientTab::getInstance().end(); }

void Program::fixedStep() {
  ClientTab::getInstance().forEach([] { Main::getInstance().fixedStep(); });
}

void Program::frame(const std::vector<engine::InputEvent>& input) {
  ClientTab& tab = ClientTab::getInstance();
  const Client* shown = tab.forShown([] { return &Client::current(); });  // the input itself may switch
  tab.forEach([&] { Main::getInstance().guiStep(input, &Client::current() == shown); });
  tab.endFrame();
}

void Program::paint() {
  ClientTab::getInstance().forShown([] { Main::getInstance().paint(); });
}

void Program::focusChanged(bool gained) {
  if (gained) ClientTab::getInstance().forEach([] { Main::getInstance().focusStep(); });
}

void Program::pauseChanged(bool paused) {
  ClientTab::getInstance().forEach([paused] { Main::getInstance().pauseStep(paused); });
}

void Program::quitting() {
  ClientTab::getInstance().forEach([] { Main::getInstance().quitStep(); });
}

int Program::zoom() const {
  return ClientTab::getInstance().forShown([] { return Canvas::shared().zoom; });
}

void Program::clientOrder(const std::string& order) {
  ClientTab& tab = ClientTab::getInstance();
  if (order == "new" || order == "2") {
    tab.openSecond();
  } else if (order == "1") {
    tab.showFirst();
  } else if (order == "remove") {
    tab.closeSecond();
  }
}
