#include "practice/data/looks.h"

#include <fstream>
#include <map>
#include <sstream>
#include <stdexcept>

namespace practice {

namespace {

struct PartLine {
  Looks::PartKind kind;
  int first, dx, dy;
};

constexpr int IMAGES[] = {3, 17, 14, 2};  // by kind

struct LooksFile {
  std::map<int, PartLine> parts;
  // By kind and picture: how far right of the part's place it begins.
  std::map<std::pair<int, int>, int> starts;
};

// "part NUMBER KIND FIRST DX DY  what it is" and "cut KIND PICTURE X W H"; other lines are comments.
LooksFile readLooksFile(std::istream& in) {
  const std::map<std::string, Looks::PartKind> kinds = {
      {"head", Looks::HEAD}, {"body", Looks::BODY}, {"leg", Looks::LEG}, {"back", Looks::BACK}};
  LooksFile looks;
  for (std::string text; std::getline(in, text);) {
    std::istringstream words(text);
    std::string word, kind;
    int number;
    PartLine line;
    words >> word;
    if (word == "part" && words >> number >> kind >> line.first >> line.dx >> line.dy && kinds.count(kind)) {
      line.kind = kinds.at(kind);
      looks.parts[number] = line;
    } else if (int start; word == "cut" && words >> kind >> number >> start && kinds.count(kind)) {
      looks.starts[{kinds.at(kind), number}] = start;
    } else if (word == "part" || word == "cut") {
      throw std::runtime_error("looks.txt: can't read \"" + text + "\"");
    }
  }
  return looks;
}

// "PICTURE SHEET X Y WIDTH HEIGHT". Clients load a picture whose place lies beyond 255 from
// a file of its own.
std::vector<Looks::Sheet> readSheets() {
  std::vector<Looks::Sheet> sheets;
  std::ifstream file(RES_FOLDER "/img/sheets.txt");
  Looks::Sheet place;
  for (int picture; file >> picture >> place.sheet >> place.x >> place.y >> place.width >> place.height;) {
    if (picture >= std::ssize(sheets)) sheets.resize(picture + 1, {0, 256, 0, 0, 0});
    sheets[picture] = place;
  }
  return sheets;
}

}  // namespace

Looks loadLooks() {
  std::ifstream file(ART_FOLDER "/looks.txt");
  LooksFile read = readLooksFile(file);
  const std::map<int, PartLine>& lines = read.parts;
  if (lines.empty()) throw std::runtime_error(ART_FOLDER "/looks.txt has no parts");
  Looks looks;
  // Numbers without a line are drawn as nothing, whichever part of a body they are used for.
  const Looks::Part nothing = {Looks::BODY, std::vector<PlacedImage>(IMAGES[Looks::BODY], {-1, 0, 0})};
  looks.parts.assign(lines.rbegin()->first + 1, nothing);
  for (const auto& [number, line] : lines) {
    Looks::Part part{line.kind, {}};
    for (int i = 0; i < IMAGES[line.kind]; i++) {
      part.images.push_back({line.first + i, line.dx + read.starts[{line.kind, i}], line.dy});
    }
    looks.parts[number] = part;
  }
  looks.sheets = readSheets();
  return looks;
}

}  // namespace practice
