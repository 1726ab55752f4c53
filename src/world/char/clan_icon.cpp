#include "world/char/clan_icon.h"

#include <algorithm>

#include "base/client.h"
#include "net/requests/request_service.h"

ClanIcon::Shared& ClanIcon::shared() { return perLogin<Shared>(); }

void ClanIcon::add(ClanIconPtr icon) {
  RequestService::instance().requestClanIcon(icon->id);
  shared().list.push_back(std::move(icon));
}

ClanIconPtr ClanIcon::find(int id) {
  const auto& list = shared().list;
  const auto found = std::find_if(list.begin(), list.end(), [&](const ClanIconPtr& icon) {
    return static_cast<int16_t>(icon->id) == static_cast<int16_t>(id);
  });
  return found == list.end() ? nullptr : *found;
}
