#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <functional>
#include <string>
#include <utility>

#include "app/program.h"
#include "client/client_tab.h"
#include "engine/bytes.h"
#include "engine/run.h"
#include "net/server_command.h"
#include "practice/packet.h"
#include "ui/game_canvas.h"

// The real engine in memory with a data folder of its own, for tests that need no client.
class EngineTest : public testing::Test {
 protected:
  explicit EngineTest(int width = 1024, int height = 600, bool phone = false);
  ~EngineTest() override;
  void TearDown() override;
  const std::string& dataFolder() const { return settings_.dataFolder; }
  // The current client has survived none. A test that means its error forgets it (`byPlace.clear()`).
  static void expectNoErrors();
  // As if the server had said it to the current client, after a login.
  static void hear(ServerCommand command, Bytes payload);
  static void acceptLogin();  // the server has, and its game data are here
  static void markSent();     // the next login's account went to the connected server, by a tap
  static void hear(const practice::Packet& packet) { hear(packet.command(), packet.payload()); }

 private:
  engine::Settings settings_;
};

// A whole client in memory. The first one is the current client of the test's code.
class ClientTest : public EngineTest {
 protected:
  explicit ClientTest(int width = 1024, int height = 600, bool phone = false);
  ~ClientTest() override;
  void TearDown() override;

  // The list of the first start, which would come next, leaves every server.
  void skipLoading() { canvas.currentScreen = nullptr; }
  // Clients that open from now on find no server: somebody may play on this machine.
  static void hideUsualServer();
  // Fixed steps, each followed by a frame. The first ones set the client up.
  void steps(int count);
  // Steps until the condition holds; false when it does not within 2000 of them.
  bool stepsUntil(const std::function<bool()>& condition);
  // A step with its time, and a moment for the server to answer.
  void playStep();
  // Frames pass until the condition holds; false when it does not in time.
  bool waitUntil(const std::function<bool()>& condition);
  void press(const std::string& key);
  void hold(const std::string& key);
  void release(const std::string& key);
  void type(const std::string& text);
  void tap(int x, int y);             // game pixels; twice at one place is no double click
  void tap(const std::string& text);  // on one line or several
  void tapAgain(int stepsLater);      // the second press of a double click
  void drag(int x, int y, int toX, int toY);
  // Writes what the client shows now, to look at it.
  bool savePicture(const std::string& path) { return engine::savePicture(program, path); }
  static bool isPainted(const std::string& text);  // in the last frame

  static constexpr int UNTIL_QUESTION = 6;  // steps after an order: then the client asks whether it is done
  Program program;

 private:
  static constexpr int AFTER_DOUBLE_CLICK = 25;

  std::pair<int, int> lastTap_{-100, -100};
  void click(int x, int y);
  void sendKey(engine::InputEvent::Kind kind, const std::string& key);

  Client::Scope scope_;

 protected:
  GameCanvas& canvas;
};
