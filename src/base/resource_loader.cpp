/*
 * Reads packaged files as bytes or through a DataReader; nothing is put between FOLDER and the
 * path.
 */
#include "base/resource_loader.h"

#include "engine/files.h"

std::optional<Bytes> ResourceLoader::read(const std::string& path) {
  return engine::readResource(FOLDER + path);
}

std::unique_ptr<DataReader> ResourceLoader::open(const std::string& path) {
  auto bytes = read(path);
  return bytes ? std::make_unique<DataReader>(std::move(*bytes)) : nullptr;
}
