#include "panel/panel_screen.h"

#include "core/client.h"
#include "core/game_canvas.h"
#include "core/not_built.h"
#include "ui/widgets/chat_popup.h"
#include "ui/widgets/chat_text_field.h"
#include "ui/widgets/clan.h"
#include "ui/widgets/clan_icon_dialog.h"
#include "ui/widgets/speech_line.h"

PanelScreen::Shared& PanelScreen::shared() { return perClient<Shared>(); }

PanelScreen::PanelScreen() { resetTabMemory(); }

PanelScreen::~PanelScreen() = default;

void PanelScreen::resetTabMemory() { rememberedTab.fill(-1); }

void PanelScreen::addMessage(std::shared_ptr<SpeechLine> line) {
  messageList.insert(messageList.begin(), std::move(line));
  if (messageList.size() > 20) messageList.pop_back();
}

void PanelScreen::addCommand(std::shared_ptr<Command> command) { commandList.push_back(std::move(command)); }

void PanelList::scrollByWheel(int) { throw NotBuilt("PanelList::scrollByWheel"); }
void CombineEffect::startCombineEffect(int) { throw NotBuilt("CombineEffect::startCombineEffect"); }

void PanelScreen::loadImages() {
  Shared& images = shared();
  const auto load = [](const char* name) {
    return GameCanvas::loadImageX4(std::string("/mainImage/") + name + ".png");
  };
  images.handImage = load("myTexture2dbantay");
  images.moneyImage = load("myTexture2dimgMoney");
  images.goldBarImage = load("thoivang");
  images.gemImage = load("myTexture2dimgDiamond");
  images.lockedGemImage = load("luongkhoa");
  images.upArrowImage = load("myTexture2dup");
  images.downArrowImage = load("myTexture2ddown");
  images.starImage = load("star");
  images.starEmptyImage = load("starE");
  images.star8Image = load("star8");
  images.newImage = load("new");
  images.ticketImage = load("ticket12");
}

void PanelScreen::setType(int) { throw NotBuilt("PanelScreen::setType"); }
void PanelScreen::show() { throw NotBuilt("PanelScreen::show"); }
void PanelScreen::goBack() { throw NotBuilt("PanelScreen::goBack"); }
void PanelScreen::hide() { throw NotBuilt("PanelScreen::hide"); }
void PanelScreen::updateSelection() { throw NotBuilt("PanelScreen::updateSelection"); }
void PanelScreen::updateKey() { throw NotBuilt("PanelScreen::updateKey"); }
void PanelScreen::updateInputBarKeys() { throw NotBuilt("PanelScreen::updateInputBarKeys"); }
void PanelScreen::paint(Canvas&) { throw NotBuilt("PanelScreen::paint"); }
void PanelScreen::perform(int, const ActionParam&) { throw NotBuilt("PanelScreen::perform"); }
void PanelScreen::onChatText(const std::string&, const std::string&) { throw NotBuilt("PanelScreen::onChatText"); }
void PanelScreen::onChatCancel() { throw NotBuilt("PanelScreen::onChatCancel"); }
void PanelScreen::openCharacterSheet() { throw NotBuilt("PanelScreen::openCharacterSheet"); }
void PanelScreen::openShop(int) { throw NotBuilt("PanelScreen::openShop"); }
void PanelScreen::openShopSidePanel() { throw NotBuilt("PanelScreen::openShopSidePanel"); }
void PanelScreen::openBox() { throw NotBuilt("PanelScreen::openBox"); }
void PanelScreen::openBagPanel() { throw NotBuilt("PanelScreen::openBagPanel"); }
void PanelScreen::openZones() { throw NotBuilt("PanelScreen::openZones"); }
void PanelScreen::openMessages() { throw NotBuilt("PanelScreen::openMessages"); }
void PanelScreen::openAchievements() { throw NotBuilt("PanelScreen::openAchievements"); }
void PanelScreen::openCommandList(std::shared_ptr<Char>) { throw NotBuilt("PanelScreen::openCommandList"); }
void PanelScreen::openFriends() { throw NotBuilt("PanelScreen::openFriends"); }
void PanelScreen::openEnemies() { throw NotBuilt("PanelScreen::openEnemies"); }
void PanelScreen::openCombine() { throw NotBuilt("PanelScreen::openCombine"); }
void PanelScreen::openTrade(std::shared_ptr<Char>) { throw NotBuilt("PanelScreen::openTrade"); }
void PanelScreen::openDestinationList() { throw NotBuilt("PanelScreen::openDestinationList"); }
void PanelScreen::openRanking(int) { throw NotBuilt("PanelScreen::openRanking"); }
void PanelScreen::openFlagList() { throw NotBuilt("PanelScreen::openFlagList"); }
void PanelScreen::openDisciple() { throw NotBuilt("PanelScreen::openDisciple"); }
void PanelScreen::openPartner() { throw NotBuilt("PanelScreen::openPartner"); }
void PanelScreen::openServerList() { throw NotBuilt("PanelScreen::openServerList"); }
void PanelScreen::openBossGroups() { throw NotBuilt("PanelScreen::openBossGroups"); }
void PanelScreen::openClanIconChooser() { throw NotBuilt("PanelScreen::openClanIconChooser"); }
void PanelScreen::setBagRows(bool) { throw NotBuilt("PanelScreen::setBagRows"); }
void PanelScreen::setBoxRows() { throw NotBuilt("PanelScreen::setBoxRows"); }
void PanelScreen::setShopRows() { throw NotBuilt("PanelScreen::setShopRows"); }
void PanelScreen::setShopSideRows() { throw NotBuilt("PanelScreen::setShopSideRows"); }
void PanelScreen::setCombineRows() { throw NotBuilt("PanelScreen::setCombineRows"); }
void PanelScreen::setTradeRows(int) { throw NotBuilt("PanelScreen::setTradeRows"); }
void PanelScreen::setCommandRows() { throw NotBuilt("PanelScreen::setCommandRows"); }
void PanelScreen::setFlagRows() { throw NotBuilt("PanelScreen::setFlagRows"); }
void PanelScreen::setFriendRows() { throw NotBuilt("PanelScreen::setFriendRows"); }
void PanelScreen::setEnemyRows() { throw NotBuilt("PanelScreen::setEnemyRows"); }
void PanelScreen::setMessageRows() { throw NotBuilt("PanelScreen::setMessageRows"); }
void PanelScreen::setClanRows() { throw NotBuilt("PanelScreen::setClanRows"); }
void PanelScreen::layoutClanRows() { throw NotBuilt("PanelScreen::layoutClanRows"); }
void PanelScreen::clearCombineList() { throw NotBuilt("PanelScreen::clearCombineList"); }
void PanelScreen::setClanMessageReceived(int, int) { throw NotBuilt("PanelScreen::setClanMessageReceived"); }
void PanelScreen::confirmItemUse(int, const std::string&, int, int) { throw NotBuilt("PanelScreen::confirmItemUse"); }
void PanelScreen::confirmItemSale(int, const std::string&, int) { throw NotBuilt("PanelScreen::confirmItemSale"); }
int PanelScreen::statDeltaToWorn(const Item&) { throw NotBuilt("PanelScreen::statDeltaToWorn"); }
const TextFont& PanelScreen::fontForColourKind(int, bool) { throw NotBuilt("PanelScreen::fontForColourKind"); }
