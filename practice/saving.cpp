/*
 * Writes accounts, clans and market offers as lines of text and reads them back. A line starts
 * with a word that says what it is, and belongs to the account, character or clan named last, so
 * the order of lines carries meaning. The eachNumber, eachNumbers and eachList visitors serve both
 * directions, which keeps the names written and the names understood the same. readText stops at
 * the first bad line with an exception; accounts and clans read up to then stay changed, while
 * offers reach the market only at the end.
 */
#include "practice/saving.h"

#include <iomanip>
#include <sstream>
#include <stdexcept>

#include "net/clan_role.h"
#include "practice/data/tables.h"

namespace practice {

namespace {

// Names a character's lists and numbers once, for writing and for reading. These names stay: files have them.
template <class Character, class Visit>
void eachNumber(Character& who, Visit visit) {
  // A new number needs just a line here. Texts without it still load, and the character keeps what
  // newCharacter gave it; a name that is removed here makes texts that contain it fail.
  visit("power", who.power);
  visit("potential", who.potential);
  visit("hp", who.baseHp);
  visit("ki", who.baseMp);
  visit("damage", who.baseDamage);
  visit("defense", who.baseDefense);
  visit("critical", who.baseCritical);
  visit("gold", who.gold);
  visit("gems", who.gems);
  visit("rubies", who.boundGems);
  visit("map", who.mapId);
  visit("x", who.x);
  visit("task", who.task);
  visit("step", who.taskStep);
  visit("count", who.taskCount);
  visit("innate", who.innate);
  visit("innate-percent", who.innatePercent);
  visit("pupil", who.disciple.power);
  visit("pupil-order", who.disciple.order);
  visit("partner", who.partner.power);
  visit("partner-order", who.partner.order);
  visit("harvest", who.harvestedAt);
}

template <class Character, class Visit>
void eachNumbers(Character& who, Visit visit) {
  visit("skills", who.skills);
  visit("slots", who.skillSlots);
  visit("friends", who.friends);
  visit("enemies", who.enemies);
  visit("kills", who.kills);
  visit("cards", who.cards);
  visit("rewards", who.rewards);
}

template <class Character, class Visit>
void eachList(Character& who, Visit visit) {
  visit("worn", who.worn);
  visit("bag", who.bag);
  visit("box", who.box);
  visit("pupil-worn", who.disciple.worn);
  visit("partner-worn", who.partner.worn);
}

void writeThing(std::ostream& out, const Thing& thing) {
  out << ' ' << thing.id << ' ' << thing.quantity;
  // Options have no count in front, so a thing has to be the last part of its line. Item 12, once,
  // with option 50 of value 3 becomes "12 1 50 3".
  for (const auto& [option, value] : thing.options) out << ' ' << option << ' ' << value;
  out << '\n';
}

void write(std::ostream& out, const Character& who) {
  out << "character " << who.id << ' ' << std::quoted(who.name) << ' ' << who.race << ' ' << who.head << '\n';
  eachNumber(who, [&](const char* name, const auto& value) { out << "  " << name << ' ' << value << '\n'; });
  eachNumbers(who, [&](const char* name, const std::vector<int>& numbers) {
    out << "  " << name;
    for (const int number : numbers) out << ' ' << number;
    out << '\n';
  });
  eachList(who, [&](const char* name, const std::vector<Thing>& things) {
    for (size_t slot = 0; slot < things.size(); slot++) {
      const Thing& thing = things[slot];
      // Empty slots are left out, but the slot number is written, so gaps survive: things in slots
      // 0 and 5 give two lines that return to 0 and 5.
      if (!thing) continue;
      out << "  " << name << ' ' << slot;
      writeThing(out, thing);
    }
  });
}

Thing readThing(std::istream& words) {
  Thing thing;
  words >> thing.id >> thing.quantity;
  // Also catches numbers missing before the thing in an offer or a slot line, since the stream has
  // then already failed.
  if (!words || !findItem(thing.id)) throw std::runtime_error("no such item");
  for (std::array<int, 2> option; words >> option[0] >> option[1];) thing.options.push_back(option);
  // The loop above ends by failing at the end of the line. Without the reset readText would take
  // that for a missing value.
  words.clear();
  return thing;
}

void readSlot(std::istream& words, std::vector<Thing>& things) {
  size_t slot = 0;
  words >> slot;
  // The list keeps the size it has in the new character, so a slot beyond it is refused and the
  // list doesn't grow.
  if (slot >= things.size()) throw std::runtime_error("no such slot");
  things[slot] = readThing(words);
}

Listing readOffer(std::istream& words) {
  Listing offer{};
  words >> offer.seller >> offer.price >> offer.forGems >> offer.sold;
  offer.thing = readThing(words);
  return offer;
}

void readNumbers(std::istream& words, std::vector<int>& numbers) {
  // Replaces what newCharacter put in. A line with the name alone therefore means an empty list,
  // which is how write() puts one.
  numbers.clear();
  for (int number; words >> number;) numbers.push_back(number);
  words.clear();
}

void readProperty(const std::string& word, std::istream& words, Character& who) {
  bool known = false;
  eachNumbers(who, [&](const char* name, std::vector<int>& numbers) {
    if (word != name) return;
    readNumbers(words, numbers);
    known = true;
  });
  eachNumber(who, [&](const char* name, auto& value) {
    // A known name with an unreadable number leaves known false and so ends in the same error as
    // an unknown name.
    if (word == name) known = static_cast<bool>(words >> value);
  });
  eachList(who, [&](const char* name, std::vector<Thing>& things) {
    if (word != name) return;
    readSlot(words, things);
    known = true;
  });
  if (!known) throw std::runtime_error("what is that?");
}

ClanMember readMember(std::istream& words) {
  ClanMember member{};
  words >> member.id >> member.rank >> member.joined >> member.beansGiven >> member.beansReceived;
  if (member.rank < ClanRole::LEADER || member.rank > ClanRole::MEMBER)
    throw std::runtime_error("no such rank");
  return member;
}

}  // namespace

std::string toText(const Accounts& accounts, const Clans& clans, const Market& market) {
  std::ostringstream out;
  for (const Account& account : accounts.all()) {
    out << "account " << std::quoted(account.name) << ' ' << std::quoted(account.password) << '\n';
    for (const Character& who : account.characters) write(out, who);
  }
  for (const Clan& clan : clans.all()) {
    out << "clan " << std::quoted(clan.name) << ' ' << std::quoted(clan.slogan) << ' ' << clan.icon << '\n';
    for (const ClanMember& member : clan.members) {
      out << "  member " << member.id << ' ' << member.rank << ' ' << member.joined << ' '
          << member.beansGiven << ' ' << member.beansReceived << '\n';
    }
  }
  for (const Listing& offer : market.all()) {
    // Offers with seller 0 aren't saved and so don't come back through readText.
    if (offer.seller == 0) continue;
    out << "offer " << offer.seller << ' ' << offer.price << ' ' << offer.forGems << ' ' << offer.sold;
    writeThing(out, offer.thing);
  }
  return out.str();
}

void readText(const std::string& text, Accounts& accounts, Clans& clans, Market& market) {
  std::istringstream lines(text);
  Account* account = nullptr;
  Character* who = nullptr;
  Clan* clan = nullptr;
  std::deque<Listing> offers;  // the last one lies at the bottom
  int number = 0;
  for (std::string line; std::getline(lines, line);) {
    // Counted before blank lines are skipped, so the number in an error matches the line in the
    // text.
    number++;
    std::istringstream words(line);
    std::string word;
    if (!(words >> word)) continue;
    try {
      if (word == "account") {
        std::string name, password;
        words >> std::quoted(name) >> std::quoted(password);
        account = accounts.find(name);
        // An account that already exists keeps its password; its characters are replaced by those
        // in the text.
        if (!account) account = &accounts.add(name, password);
        account->characters.clear();
        // The character it pointed to may just have been cleared away. After a clan or an offer it
        // is reset too, so a stray property line is refused instead of changing the previous
        // character.
        who = nullptr;
      } else if (word == "character" && account) {
        int32_t id = 0;
        std::string name;
        int race = 0, head = 0;
        words >> id >> std::quoted(name) >> race >> head;
        if (race < 0 || race > 2) throw std::runtime_error("no such people");
        who = &account->characters.emplace_back(newCharacter(id, name, race, head));
        // Takes away the things a new character starts with but keeps the number of slots. As
        // empty slots aren't written, a starting item would otherwise turn up again where the
        // saved character had nothing.
        for (auto* things : {&who->worn, &who->bag, &who->box}) things->assign(things->size(), {});
        accounts.keepClearOf(id);
      } else if (word == "clan") {
        std::string name, slogan;
        int icon = 0;
        words >> std::quoted(name) >> std::quoted(slogan) >> icon;
        clan = &clans.add(name, slogan, icon);
        who = nullptr;
      } else if (word == "member" && clan) {
        clan->members.push_back(readMember(words));
      } else if (word == "offer") {
        offers.push_front(readOffer(words));
        who = nullptr;
      } else if (who) {
        readProperty(word, words, *who);
      } else {
        throw std::runtime_error("whose is that?");
      }
      // Extraction fails silently, so a header line with too few words is noticed only here. It
      // lies inside the try block so that the error gets its line number.
      if (!words) throw std::runtime_error("something is missing");
    } catch (const std::runtime_error& fault) {
      throw std::runtime_error("line " + std::to_string(number) + ": " + fault.what() + " " + line);
    }
  }
  // Each offer was put in front of the earlier ones, so offers A, B, C in the text are added as C,
  // B, A.
  for (const Listing& offer : offers) market.add(offer);
  // Has to wait until the end, because a clan has no members until the lines after its own are
  // read.
  std::erase_if(clans.all(), [](const Clan& read) { return read.members.empty(); });
}

}  // namespace practice
