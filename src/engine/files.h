#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/bytes.h"

// The file system: packaged resources, and files below the application's own data folder.
namespace engine {

// A packaged resource by its path below the resource folder; nothing when it is missing.
std::optional<Bytes> readResource(const std::string& path);

// The folder the application made for its data; "" when there is none.
const std::string& dataFolder();

std::optional<Bytes> readFile(const std::string& path);
// Writes beside the file and renames, so that a reader sees the old content or the new, never half of it.
// This user alone can read it.
bool writeFile(const std::string& path, ByteView bytes);
bool writeDurableFile(const std::string& path, ByteView bytes);  // outlives a crash of the machine; slower
bool deleteFile(const std::string& path);                        // a file or a link, never a folder
bool makeFolder(const std::string& path);                        // for this user alone
std::vector<std::string> listFiles(const std::string& folder);   // names of plain files, sorted

}  // namespace engine
