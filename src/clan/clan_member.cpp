#include "clan/clan_member.h"

#include "texts/text_table.h"

std::string ClanMember::roleText(int role) {
  const auto& texts = TextTable::instance();
  return role == 0   ? texts.clanLeader
         : role == 1 ? texts.clanDeputy
         : role == 2 ? texts.clanMember
                     : std::string();
}
