/*
 * Keeps the accounts and answers the requests that lead from the first greeting to a character in
 * the world. A login sets visitor.account, which selectCharacter and createCharacter require;
 * selectCharacter sends the list when no character is named and otherwise enters the world with
 * the chosen one. Accounts and characters live in deques that only grow at the end, because
 * visitors and the world hold on to the elements themselves. Refusals go back as dialogs, except
 * in registerAccount, which has a result packet of its own.
 */
#include "practice/accounts.h"

#include <algorithm>
#include <utility>

#include "engine/utf8.h"
#include "net/item_id.h"
#include "net/newcomer.h"
#include "practice/capsules.h"
#include "practice/data/tables.h"
#include "practice/descriptions.h"
#include "practice/game.h"

namespace practice {

// The first account stays without characters, so selecting there leads to the creation screen. The
// character of the second takes the first id, 1001.
Accounts::Accounts() {
  Character who = newCharacter(newCharacterId(), "Thử Nghiệm", TRAVELLER, 64);
  who.power = who.potential = 6000;
  who.gold = 100000;
  who.task = 2;
  who.baseHp = who.baseMp = 400;
  who.baseDamage = 40;
  who.skills.push_back(skillClasses()[TRAVELLER].skills[1].skillId(1));
  who.bag[2] = {ItemId::LASTING_CAPSULE, 1};
  add("thu@vantaro.vn", "123456");
  add("son@vantaro.vn", "123456").characters.push_back(who);
}

// Compares names exactly, with case. The pointer stays valid while accounts are added, as a deque
// doesn't move its elements when it grows at the end.
Account* Accounts::find(std::string_view name) {
  const auto found =
      std::find_if(accounts_.begin(), accounts_.end(), [&](const Account& a) { return a.name == name; });
  return found == accounts_.end() ? nullptr : &*found;
}

// Doesn't look for duplicates: callers check with find() first, since find() would only ever
// return the earlier of two equal names.
Account& Accounts::add(std::string name, std::string password) {
  return accounts_.emplace_back(Account{std::move(name), std::move(password), {}});
}

Account& Accounts::addGuest() {
  std::string name;
  // A number can be taken already, because login() recreates forgotten guests under their old
  // names. If "khach1" came back that way, the first new guest becomes "khach2".
  do name = "khach" + std::to_string(++guests_);
  while (find(name));
  return add(name, std::string(GUEST_PASSWORD));
}

// Looks through the characters of all accounts and ignores case, so "AnBinh" and "anbinh" count as
// the same name.
bool Accounts::isNameTaken(std::string_view characterName) const {
  for (const Account& account : accounts_) {
    for (const Character& character : account.characters) {
      if (toLower(character.name) == toLower(characterName)) return true;
    }
  }
  return false;
}

namespace {

void sendCharacterList(Visitor& visitor) {
  const auto& characters = visitor.account->characters;
  if (characters.empty())
    return visitor.send(Packet(ServerCommand::OPEN_CREATE_CHAR));  // opens the creation screen
  Packet list(ServerCommand::CHAR_LIST);
  // The count comes first, then the fields of each character in a fixed order that the client has
  // to read in the same way.
  list.byte(static_cast<int>(characters.size()));
  for (const Character& character : characters) {
    const Look look = lookOf(character);
    list.int32(character.id).text(character.name);
    list.int16(look.head).int16(look.body).int16(look.leg).int64(character.power).byte(character.race);
  }
  visitor.send(list);
}

// The account is set only after both refusals are passed, so a visitor who is turned away or
// redirected still counts as not logged in. The reply is the versions of the data blocks; the
// character list waits for selectCharacter.
void acceptLogin(Visitor& visitor, Account& account) {
  Manners& manners = visitor.game.manners;
  if (!manners.refuseLogin.empty()) return visitor.showDialog(manners.refuseLogin);
  // The exchange resets the target to -1, so one order redirects a single login and the next goes
  // through.
  if (manners.redirectTo >= 0)
    return visitor.send(Packet(ServerCommand::SWITCH_SERVER).byte(std::exchange(manners.redirectTo, -1)));
  visitor.account = &account;
  visitor.send(visitor.game.blocks.versions());
}

// Why a new account can't have this name; empty when it can.
std::string faultOfNewAccount(Accounts& accounts, const std::string& name, const std::string& password) {
  if (characterCount(name) < Newcomer::SHORTEST_ACCOUNT) return "Tên tài khoản phải nhiều hơn 5 ký tự";
  if (password.empty()) return "Bạn chưa nhập mật khẩu";
  if (accounts.find(name)) return "Tài khoản này đã có người dùng";
  return "";
}

// The guest's characters move to the new account, so that nobody starts again for having registered.
void addRegistered(Accounts& accounts, const std::string& name, const std::string& password,
                   const std::string& guest) {
  Account& account = accounts.add(name, password);
  // Moving a deque hands over its storage, so characters keep their addresses and a world that
  // plays with them isn't disturbed. The guest account stays behind with an empty list; an unknown
  // guest leaves the new account empty.
  if (Account* before = accounts.find(guest)) account.characters = std::exchange(before->characters, {});
}

}  // namespace

void answerClientType(Visitor& visitor, const Request& request) {
  // Stored before the early return, so that a second connection has its zoom too, though it gets
  // none of the packets below.
  visitor.zoom = static_cast<int>(request.number("zoom"));
  if (visitor.connection->kind == Connection::Kind::second) return;
  const Pictures& pictures = visitor.game.pictures;
  visitor.send(pictures.smallImageChecks(visitor.zoom));
  visitor.send(pictures.decorationChecks(visitor.zoom));
  visitor.send(tileTypes());
  visitor.send(decorationTemplates());
  visitor.send(Packet(ServerCommand::RESOURCE, 0).int32(pictures.downloadVersion(visitor.zoom)));
}

void makeGuestAccount(Visitor& visitor, const Request&) {
  visitor.send(Packet(ServerCommand::QUICK_ACCOUNT).text(visitor.game.accounts.addGuest().name));
}

void login(Visitor& visitor, const Request& request) {
  Accounts& accounts = visitor.game.accounts;
  const std::string& name = request.text("account");
  const std::string& password = request.text("password");
  Account* account = accounts.find(name);
  // Quick play goes by the name and enters only accounts that carry the guest password. A
  // registered name asked for in this way falls through to the dialog at the end.
  if (request.number("kind") == 1) {
    // A guest whose account this server has forgotten gets it anew under the same name.
    if (!account) account = &accounts.add(name, std::string(Accounts::GUEST_PASSWORD));
    if (account->password == Accounts::GUEST_PASSWORD) return acceptLogin(visitor, *account);
  } else if (account && account->password == password) {
    return acceptLogin(visitor, *account);
  }
  visitor.showDialog("Sai tài khoản hoặc mật khẩu");
}

void registerAccount(Visitor& visitor, const Request& request) {
  Accounts& accounts = visitor.game.accounts;
  const std::string &name = request.text("account"), &password = request.text("password");
  // Worked out before the account is added, as afterwards the name would count as taken.
  const std::string fault = faultOfNewAccount(accounts, name, password);
  Packet result(ServerCommand::REGISTER_RESULT);
  result.flag(fault.empty());
  if (fault.empty()) {
    // The guest's name is optional; the text that explains a fault is sent only after a false
    // flag.
    addRegistered(accounts, name, password, request.has("guestName") ? request.text("guestName") : "");
  } else {
    result.text(fault);
  }
  visitor.send(result);
}

// The same checks as registerAccount, but the form has numbered fields and names no guest, so no
// characters move over.
void registerByForm(Visitor& visitor, const Request& request) {
  Accounts& accounts = visitor.game.accounts;
  const std::string fault = faultOfNewAccount(accounts, request.text("t8"), request.text("t9"));
  if (fault.empty()) addRegistered(accounts, request.text("t8"), request.text("t9"), "");
  visitor.showDialog(fault.empty() ? "Đăng ký thành công" : fault);
}

void selectCharacter(Visitor& visitor, const Request& request) {
  if (!visitor.account) return visitor.showDialog("Bạn chưa đăng nhập");
  if (!request.has("charId")) return sendCharacterList(visitor);
  // Searches only the visitor's own account, so the id of somebody else's character ends in the
  // dialog. The reference goes on to the world, which is why the loop must not copy.
  for (Character& character : visitor.account->characters) {
    if (character.id == request.number("charId")) return visitor.game.world.enter(visitor, character);
  }
  visitor.showDialog("Không tìm thấy nhân vật");
}

void createCharacter(Visitor& visitor, const Request& request) {
  if (!visitor.account) return visitor.showDialog("Bạn chưa đăng nhập");
  Accounts& accounts = visitor.game.accounts;
  // Trimmed before it is measured and compared, so spaces around a name neither lengthen it nor
  // make it look new.
  const std::string name = trim(request.text("name"));
  const int race = static_cast<int>(request.number("race")), head = static_cast<int>(request.number("hair"));
  const size_t length = characterCount(name);
  if (length < Newcomer::SHORTEST_NAME || length > Newcomer::LONGEST_NAME)
    return visitor.showDialog("Tên nhân vật phải có từ 5 đến 15 ký tự");
  if (accounts.isNameTaken(name)) return visitor.showDialog("Tên này đã có người dùng");
  if (!isHeadOfRace(race, head)) return visitor.showDialog("Kiểu tóc này không dành cho tộc bạn chọn");
  // The id is drawn only after every check has passed, so refused requests use none up. The list
  // sent next already holds the new character.
  visitor.account->characters.push_back(newCharacter(accounts.newCharacterId(), name, race, head));
  sendCharacterList(visitor);
}

}  // namespace practice
