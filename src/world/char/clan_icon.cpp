/*
 * Keeps one shared icon object per clan number, creating and requesting it on first use.
 */
#include "world/char/clan_icon.h"

#include "base/client.h"
#include "net/requests/request_service.h"

ClanIcon::Shared& ClanIcon::shared() { return perLogin<Shared>(); }

// The new icon is stored before the request, so later calls don't ask again. Its parts may still
// be empty when it is returned.
ClanIconPtr ClanIcon::get(int id) {
  ClanIconPtr& icon = shared().icons[id];
  if (!icon) {
    icon = std::make_shared<ClanIcon>(ClanIcon{.id = id});
    RequestService::instance().requestClanIcon(id);
  }
  return icon;
}

// Gives null for an unknown number and adds nothing to the map.
ClanIconPtr ClanIcon::find(int id) {
  const auto found = shared().icons.find(id);
  return found == shared().icons.end() ? nullptr : found->second;
}
