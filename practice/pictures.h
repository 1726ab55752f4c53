#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "engine/bytes.h"
#include "practice/packet.h"

namespace practice {

struct Visitor;
struct Request;

// The built pictures that clients ask for. Each zoom has its own.
class Pictures {
 public:
  explicit Pictures(std::string folder) : folder_(std::move(folder)) {}

  std::optional<Bytes> file(int zoom, const std::string& path) const;  // "/SmallImage/Small7.png"

  int framesOf(const std::string& name) const;  // of a picture that is asked for by name; 0: there is none

  // One byte per picture id, from the length of its file, by which clients know damaged copies.
  Packet smallImageChecks(int zoom) const {
    return checks(ServerCommand::SMALL_IMAGE_CHECKS, zoom, "/SmallImage/Small");
  }
  Packet decorationChecks(int zoom) const {
    return checks(ServerCommand::BG_ITEM_CHECKS, zoom, "/mapBackGround/");
  }

  std::vector<std::string> downloads(int zoom) const;  // what a client fetches before it can play
  int downloadVersion(int zoom) const;

 private:
  Packet checks(ServerCommand command, int zoom, const std::string& prefix) const;
  std::string pathOf(int zoom, const std::string& path) const;

  const std::string folder_;
};

void answerResource(Visitor& visitor, const Request& request);
void sendSmallImage(Visitor& visitor, const Request& request);
void sendNamedPicture(Visitor& visitor, const Request& request);
void sendDecoration(Visitor& visitor, const Request& request);

}  // namespace practice
