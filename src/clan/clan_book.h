#pragma once

#include <string>
#include <vector>

#include "base/client.h"
#include "clan/clan_member.h"
#include "world/char/clan.h"

enum class ClanView { Board, Members, OtherMembers, Search };

// What the client knows of clans and their members, and which of it the panel shows.
struct ClanBook {
  static ClanBook& instance() { return perLogin<ClanBook>(); }

  ClanView view = ClanView::Search;
  std::vector<ClanMember> members, otherMembers;  // of the own clan, and of the one that was asked for
  std::vector<Clan> found;
  std::string searchStatus;
  bool hasNews = false;  // on the board, since the player last saw it
};
