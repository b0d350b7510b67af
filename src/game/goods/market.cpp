/*
 * Gets one category of the items that players sell and turns it into the list for the market
 * panel. requestMarketCategory() notes the wanted category and a deadline, then asks for the
 * keeper's menu. answerMarketMenu() picks the entries in the menus that follow, and onMarket()
 * stores the list that arrives. A menu that the player opened, with no category wanted, goes
 * through the same function: if it lists the categories, it becomes the panel. The steps share the
 * State of the current tab, so a request must set its state before it sends anything.
 */
#include "game/goods/market.h"

#include <algorithm>

#include "base/text.h"
#include "game/shop/open_shop.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/panel_state.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "requests/commands.h"
#include "tabs/tab.h"
#include "ui/Command.h"
#include "ui/InfoMe.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace {
using namespace GameScr;
constexpr int none = -1;
// One deadline covers the whole way, the menus and the list; an answered menu doesn't extend it.
constexpr int replyTime = 10000;  // ms
constexpr int fewestCategories = 4;
// A listing with an empty seller name: 4 + 4 + 2 + 2 + 4 + 2 bytes, in the order of readListing().
constexpr int smallestListing = 18;  // bytes
constexpr const char *stalls = "Gian hàng", *stones = "Đá";

struct State {
  Array<std::string> categories;  // from the keeper's menu; empty: mResources::marketCategories
  int chosenCategory = none;      // the category to choose in the keeper's next menu
  bool isListAwaited = false;
  std::int64_t timeoutAt = 0;
  MARKET_STATE(TAB_FIELD)
};

bool isInTime() { return mSystem::currentTimeMillis() < tab<State>().timeoutAt; }
// Ends as soon as the category is picked in the menu, while isMarketLoading() goes on until the
// list arrives.
bool isAwaiting() { return tab<State>().chosenCategory != none && isInTime(); }

int findEntry(const MyVector<Command>& menu, const std::string& caption) {
  for (int i = 0; i < menu.size(); i++)
    if (trim(menu.elementAt(i)->caption) == trim(caption)) return i;
  return none;
}

bool chooseEntry(int entry) {
  if (entry != none) Service::GetCurrent()->selectNpcMenu(0, NpcId::marketKeeper, entry, 0);
  return entry != none;
}

// The first menu leads to the stalls and leaves chosenCategory set for the second, which lists the
// categories. The category is looked up by caption, so its position in the menu may differ from
// its index.
bool answerMenu(const MyVector<Command>& menu) {
  if (chooseEntry(findEntry(menu, stalls))) return true;
  const auto categories = marketCategories();
  const int wanted = std::exchange(tab<State>().chosenCategory, none);
  if (wanted < categories.size() && chooseEntry(findEntry(menu, categories[wanted]))) return true;
  tab<State>().isListAwaited = false;
  InfoMe::showSystemMessage("Không tìm thấy loại hàng Shinwa đã chọn.");
  return false;
}

// If the keeper's menu lists the categories, opens the panel instead of the menu.
bool openInsteadOfMenu(const MyVector<Command>& menu) {
  if (menu.size() < fewestCategories || findEntry(menu, stones) == none) return false;
  Array<std::string> captions(menu.size());
  for (int i = 0; i < menu.size(); i++) captions[i] = trim(menu.elementAt(i)->caption);
  tab<State>().categories = captions;
  setMarketItems({});
  // Must come before openShop(), because the panel's open() reads the tab and keeps it.
  setPanelTab(none);
  openShop(ShopId::market);
  return true;
}

// ---- The list of a category
Ref<ItemStands> readListing(myReader& in) {
  auto listing = make<ItemStands>();
  listing->item = make<Item>();
  listing->item->itemId = in.readInt();
  // The server sends the seconds left, so the time of arrival is needed to count them down.
  listing->secondsBase = int(mSystem::currentTimeMillis() / 1000);
  listing->seconds = in.readInt();
  listing->item->quantity = in.readUnsignedShort();
  listing->sellerName = in.readUTF();
  listing->price = in.readInt();
  listing->item->template_ = ItemTemplates::getTemplate(in.readShort());
  return listing;
}

void onMarket(Message& m) {
  auto& in = m.reader();
  const int category = in.readByte(), count = in.readInt();
  // Checked before the array is made: with 180 bytes left, a count of 11 is refused.
  if (count > in.available() / smallestListing) throw EndOfData();
  Listings listings(count);
  for (auto& listing : listings) listing = readListing(in);
  const bool isAwaited = std::exchange(tab<State>().isListAwaited, false);
  if (isAwaited && !getIsShinwaMarketPanel()) return;  // the player has closed the panel meanwhile
  setMarketItems(listings);
  setPanelTab(category);
  openShop(ShopId::market);
}
const Incoming rows({{Cmd::Market, onMarket}});
}  // namespace

bool GameScr::answerMarketMenu(const MyVector<Command>& menu) {
  const auto npc = Char::ownChar()->npcFocus.get();
  if (!npc || !npc->template_ || npc->template_->npcTemplateId != NpcId::marketKeeper) return false;
  // If the panel was closed while it waited for a list, stop waiting. Otherwise onMarket() would ignore the list that
  // the player chooses in this menu.
  if (!getIsShinwaMarketPanel()) tab<State>().isListAwaited = false;
  if (tab<State>().chosenCategory == none) return openInsteadOfMenu(menu);
  if (getIsShinwaMarketPanel() && isAwaiting()) return answerMenu(menu);
  // The panel is closed or the deadline has passed, so the old choice must not answer this menu.
  tab<State>().chosenCategory = none;
  return false;
}

namespace GameScr {
MARKET_STATE(TAB_DEFINE)

Array<std::string> marketCategories() {
  const auto& known = tab<State>().categories;
  return known.empty() ? mResources::marketCategories : known;
}

bool requestMarketCategory(int index) {
  // While a menu is awaited, another request would change the category that the menu is answered
  // with.
  if (index < 0 || index >= marketCategories().size() || isAwaiting()) return false;
  setPanelTab(index);
  setMarketItems({});
  tab<State>().chosenCategory = index;
  tab<State>().isListAwaited = true;
  tab<State>().timeoutAt = mSystem::currentTimeMillis() + replyTime;
  Service::GetCurrent()->requestNpcMenu(NpcId::marketKeeper);
  return true;
}

bool isMarketLoading() { return tab<State>().isListAwaited && isInTime(); }
}  // namespace GameScr
