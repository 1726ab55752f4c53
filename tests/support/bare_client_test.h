#pragma once

#include "graphics/canvas.h"
#include "support/client_test.h"
#include "world/camera.h"

// A client without its screens and sessions, for what needs little more than a canvas.
class BareClientTest : public EngineTest {
 protected:
  BareClientTest() {
    Canvas::shared().zoom = 2;
    canvas.width = Camera::instance().width = 512;
    canvas.height = Camera::instance().height = 300;
    canvas.halfWidth = 256;
    canvas.halfHeight = 150;
  }

 private:
  Process process_;
  Client client_{1};
  Client::Scope scope_{client_};

 protected:
  GameCanvas& canvas = GameCanvas::instance();
};
