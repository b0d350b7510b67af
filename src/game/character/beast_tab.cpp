// The tab with the beast and its equipment. Its menu also leads to the potentials and skills of the player's character.
#include "base/text.h"
#include "game/character/char_panel.h"
#include "game/character/companion.h"
#include "panel/GameScr.h"
#include "panel/items/item_info.h"
#include "panel/pinned_panel.h"
#include "panel/soft_keys.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "world/SmallImage.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/monsters/Mob.h"

namespace {
using namespace GameScr;
namespace r = mResources;
void openMenu();
// Declared early because beasts stores its address, while its body needs beasts.slotOf().
void takeOff(const Value& param);
constexpr int staminaOption = 150, experienceOption = 151;
enum Page { Items, Points, Skills };

struct State {
  int page = Items;
};
int& page() { return tab<State>().page; }

// Indexes of mResources::slotNames for slots 0 to 3, the cells around the beast. The beast's own
// slot has no entry, since paintCell() doesn't ask for one.
const std::array<int, 4>& emptyCells(Char&) {
  static constexpr std::array cells{24, 25, 26, 27};
  return cells;
}

void paintPicture(mGraphics& g, Char& owner, const Item& beast, const Area& place) {
  const int x = place.x + place.w / 2, y = place.y + place.h / 2;
  if (!owner.beast || !owner.beast->isBoss) {  // only bosses have a large picture
    SmallImage::drawSmallImage(g, beast.template_->iconId, x, y, 0, mGraphics::CENTER);
    return;
  }
  ClipScope inside(g, place.x, place.y, place.w, place.h);
  owner.beast->paintAtlasBackAt(g, x, y + 18);
  owner.beast->paintAtlasFrontAt(g, x, y + 18);
}

// The beast can be null. Each line then shows 0, as optionValue() also gives 0 for a missing item.
void paintState(mGraphics& g, Char&, const Ref<Item>& beast, int x, int y) {
  paintCompanionLine(g, r::levelCaption, text(beast ? beast->upgrade : 0), x, y);
  paintCompanionLine(g, "Thể lực", text(optionValue(beast, staminaOption)), x, y + 15);
  paintCompanionLine(g, r::experience, text(optionValue(beast, experienceOption)), x, y + 32);
}

const Array<Ref<Item>>& itemsOf(const Char& owner) { return owner.beastSlots; }

const CompanionTab beasts{.tab = CharTab::Beast,
                          .items = itemsOf,
                          .emptyCells = emptyCells,
                          .paintPicture = paintPicture,
                          .paintState = paintState,
                          .nameIfEmpty = "",
                          .takeOff = takeOff};

// ---- The pages of the tab
const CharTab::Row* characterPage() {
  // Null means that the tab paints its own content. The other two pages exist only for the
  // player's own character, so with another player's character the beast is shown whatever page()
  // says.
  if (!isOwnCharShown() || page() == Items) return nullptr;
  return findCharTab(page() == Points ? CharTab::Potential : CharTab::Skills);
}

void paint(mGraphics& g) {
  if (const auto other = characterPage()) other->paint(g);
  else beasts.paint(g);
}

void updateKeys() {
  if (const auto other = characterPage()) other->updateKeys();
  else beasts.updateKeys();
  // The menu takes the left key only if the page has left it empty. When a worn item is selected,
  // the key keeps the command that takes it off.
  if (isOwnCharShown() && !instance()->left) instance()->left = make<Command>(r::menu, openMenu);
}

void handle() {
  if (const auto other = characterPage()) other->handle();
  else beasts.handle();
}

template <Page wanted>
void show() {
  // Opening the tab resets page() to Items through showCharTab(), so the wanted page must be set
  // afterwards. The soft keys were then set for the items page and have to be set once more.
  openOwnCharPanelAt(CharTab::Beast);
  page() = wanted;
  updateSoftKeys();
}

void openMenu() {
  MyVector<Command> entries;
  const auto add = [&](const std::string& caption, int leadsTo, Action action) {
    // Leaves out the page that is already shown: on Points, the menu offers the beast, the skills
    // and closing.
    if (page() != leadsTo) entries.addElement(make<Command>(caption, action));
  };
  add(r::characterTabs[CharTab::Beast], Items, show<Items>);
  add(r::potentialPointsCaption, Points, show<Points>);
  add(r::characterTabs[CharTab::Skills], Skills, show<Skills>);
  entries.addElement(make<Command>(r::close, closePinnedPanel));
  GameCanvas::getMenu()->startAt(entries);
}

void takeOff(const Value& param) {
  const auto item = param.object<Item>();
  // Looks the slot up now instead of when the command was made, because the item may have left its
  // slot in between. Then slotOf() gives -1 and nothing is sent.
  const int slot = beasts.slotOf(item);
  if (slot < 0 || !isOwnCharShown()) return;
  Service::GetCurrent()->companionItemToBag(slot);
  // Only the request is sent here; beastSlots isn't changed. Going back to the tab row also closes
  // the item's details.
  selectCharCell(-1);
}

const CharTab rows{{CharTab::Beast, paint, updateKeys, handle}};
}  // namespace

// Called by showCharTab() at each change of tab, so the beast tab starts with its items again.
void GameScr::showBeastItems() { page() = Items; }
