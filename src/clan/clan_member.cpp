/*
 * Gives the word for a clan role from the text table; an unknown role number gives an empty text.
 */
#include "clan/clan_member.h"

#include "net/clan_role.h"
#include "texts/text_table.h"

std::string ClanMember::roleText(int role) {
  const auto& texts = TextTable::instance();
  return role == ClanRole::LEADER   ? texts.clanLeader
         : role == ClanRole::DEPUTY ? texts.clanDeputy
         : role == ClanRole::MEMBER ? texts.clanMember
                                    : std::string();
}
