#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/client.h"
#include "world/pointers.h"

struct SpeechLine;

struct NoticeEntry {
  int id = 0;
  std::string title, text;
  bool read = false;
};

struct RankEntry {
  int rank = 0;
  int playerId = 0;
  int head = 0;
  int iconId = -1;  // -1: the head is painted instead
  int body = 0, leg = 0;
  std::string name;
  std::string info, info2;
};

// What the lists of the panel show. Whoever opens one has filled it before.
struct PanelLists {
  static PanelLists& instance() { return perClient<PanelLists>(); }

  std::vector<std::shared_ptr<SpeechLine>> friends, enemies;
  std::vector<ItemPtr> flags;
  bool boxItemsUsable = false;  // where they lie

  std::vector<NoticeEntry> notices;
  std::string noticeText;  // of the one that is read

  std::string rankingTitle;
  std::vector<RankEntry> ranking;
  bool rankingAsksServer = false;  // about the chosen row; else it opens a menu

  struct ServerRow {
    int icon = 0;
    std::string text;
  };
  std::vector<std::vector<ServerRow>> serverRows;  // of the server's own lists, by tab
};
