/*
 * Turns the command line into an Options value, in one pass from left to right. Options that need
 * a value take the argument behind their name, and when one is given twice the later value counts.
 * Whatever is unknown, incomplete or malformed throws, so a caller gets either a whole Options or
 * none.
 */
#include "app/options.h"

#include <algorithm>
#include <cstdio>
#include <stdexcept>

#include "login/server_list.h"
#include "ui/game_canvas.h"

const char* const Options::USAGE =
    "vantaro [OPTIONS]\n"
    "  --servers TEXT  the server list, such as Home:192.168.0.2:14445:0,0,0\n"
    "  --data DIR      where accounts, settings and downloads lie\n"
    "  --size WxH      the size of the window\n"
    "  --phone         behave as on a phone\n"
    "  --headless      run without window and sound\n"
    "  --script FILE   play the orders of a file\n"
    "  --log           tell each message that goes out, and what went wrong\n";

Options Options::parse(std::span<const char* const> arguments) {
  Options options;
  engine::Settings& settings = options.engine;
  for (size_t i = 0; i < arguments.size(); i++) {
    const std::string name = arguments[i];
    // Moves the loop's own index on, so that the value isn't read as an option in the next round.
    const auto value = [&]() -> std::string {
      if (i + 1 == arguments.size()) throw std::invalid_argument(name + " needs a value");
      return arguments[++i];
    };
    if (name == "--servers") {
      options.servers = value();
      if (!ServerList::isServerList(options.servers)) {
        throw std::invalid_argument(
            "--servers needs servers, a region and an index, such as Home:192.168.0.2:14445:0,0,0");
      }
    } else if (name == "--data") {
      settings.dataFolder = value();
    } else if (name == "--size") {
      constexpr int largest = 8192;
      // Catches anything behind the height: "1024x600" converts two items and passes, "1024x600a"
      // converts three and "1024" only one. The five digits allowed per number keep it within an
      // int.
      char rest;
      if (std::sscanf(value().c_str(), "%5dx%5d%c", &settings.width, &settings.height, &rest) != 2 ||
          std::min(settings.width, settings.height) < GameCanvas::LEAST_SIDE ||
          std::max(settings.width, settings.height) > largest) {
        throw std::invalid_argument("--size needs a width and a height from 240 on, such as 1024x600");
      }
      settings.fixedSize = true;
    } else if (name == "--phone") {
      settings.phone = true;
    } else if (name == "--headless") {
      settings.headless = true;
    } else if (name == "--script") {
      settings.script = value();
    } else if (name == "--log") {
      options.log = true;
    } else {
      throw std::invalid_argument("unknown option " + name);
    }
  }
  return options;
}
