/*
 * Reads a packaged file whole into a DataReader, with Main::res before its path.
 */
#include "graphics/resource_loader.h"

#include "app/main.h"
#include "engine/files.h"

std::unique_ptr<DataReader> ResourceLoader::open(const std::string& path) {
  auto bytes = engine::readResource(Main::res + path);
  return bytes ? std::make_unique<DataReader>(std::move(*bytes)) : nullptr;
}
