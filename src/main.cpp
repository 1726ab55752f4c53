/*
 * Runs the client from the parsed options to the exit code: an invalid_argument gives 2 and the
 * usage text, another standard exception 1.
 */
#include <cstdio>
#include <exception>
#include <stdexcept>

#include "app/options.h"
#include "app/program.h"
#include "engine/run.h"

int main(int count, char** arguments) {
  try {
    const Options options = Options::parse({arguments + 1, arguments + count});
    engine::start(options.engine);
    int result;
    {
      // Lives in a block so that it is destroyed before engine::stop().
      Program program(options.servers, options.log);
      result = engine::run(program);
    }
    engine::stop();
    return result;
  } catch (const std::invalid_argument& error) {
    std::fprintf(stderr, "%s\n\n%s", error.what(), Options::USAGE);
    return 2;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
