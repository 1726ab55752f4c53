#include "practice/answers.h"

#include "practice/accounts.h"
#include "practice/data_blocks.h"
#include "practice/pictures.h"

namespace practice {

const std::map<std::string_view, Answer>& answers() {
  static const std::map<std::string_view, Answer> table = {
      // Accounts and characters
      {"setClientType", answerClientType},
      {"requestGuestAccount", makeGuestAccount},
      {"login", login},
      {"registerAccount", registerAccount},
      {"sendAccountForm", registerByForm},
      {"selectCharacter", selectCharacter},
      {"createCharacter", createCharacter},

      // Data and pictures
      {"requestGameData", sendGameData},
      {"requestMapData", sendMapData},
      {"requestSkillData", sendSkillData},
      {"requestItemData", sendItemData},
      {"requestLevelCaptions", sendLevelNames},
      {"requestResource", answerResource},
      {"requestImage", sendSmallImage},
      {"requestDecorationImage", sendDecoration},
  };
  return table;
}

}  // namespace practice
