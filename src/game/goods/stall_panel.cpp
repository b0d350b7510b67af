// The panel of the player's own stall: the player puts in an item and types a price, to offer the item on the market.
#include "game/goods/stall_panel.h"
#include "base/text.h"
#include "game/shop/open_shop.h"
#include "game/shop/selling.h"
#include "game/workshop/staged_items.h"
#include "game/workshop/staging.h"
#include "game/workshop/staging_panel.h"
#include "panel/GameScr.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "panel/service_panel.h"
#include "platform/KavroUtil.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/TField.h"
#include "ui/direction_keys.h"
#include "ui/mScreen.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"

namespace {
using namespace GameScr;
namespace r = mResources;
void showMenu(const Value&);
void askSale(const Value&);
void offer(const Value& param);
void put(const Value& param);
void takeBack();
// The xu that the player must have: fee for the soft key "sell", smallestPurse for "sell" in the item's menu.
constexpr int fee = 5000, smallestPurse = 1000;
// Nine digits reach 999999999, below the int limit of 2147483647. middle is the centre of the
// cell, texts and field, measured from the popup's left edge.
constexpr int priceDigits = 9, priceWidth = 100, middle = 88;

// The field made here is a plain one; open() replaces it with one that is set up for prices.
struct State {
  Ref<TField> price = make<TField>();
};
TField& priceField() { return *tab<State>().price; }
// Empty or unreadable text counts as 0, which key() and askSale() treat as no price.
int price() { return int(number(priceField().text).value_or(0)); }  // at most nine digits, which fit into an int

// What the player was asked about: the item, its quantity and the price at that moment. offer()
// compares it with the present state. count reads this->item, since the parameter has been moved
// from by then; item must therefore stay declared before count.
struct Sale : Object {
  Sale(Ref<Item> item, int price) : item(std::move(item)), count(this->item->quantity), price(price) {}
  Ref<Item> item;
  int count, price;
};

// ---- Actions of the player
Ref<Command> saleKey() { return make<Command>(r::sell, askSale); }

// An item under the cursor gets the menu. Without one, the key sells, provided that the stall has
// an item, a price is typed and the purse covers the fee; otherwise there is no key.
Ref<Command> key(const Ref<Item>& item) {
  if (item) return make<Command>(r::select, showMenu);
  return getStallItem() && price() > 0 && Char::ownChar()->coins >= fee ? saleKey() : nullptr;
}

void showMenu(const Value&) {
  GameCanvas::showMenu(
      {make<Command>(r::putBack, takeBack), Char::ownChar()->coins >= smallestPurse ? saleKey() : nullptr});
}

// Returns the reason as a text, or null if the item may be offered. The panel and putOnStall()
// share this rule.
const std::string* refusal(const Ref<Item>& item) {
  return item->isLock || item->hasExpiry || item->expires > 0 ? &r::unlockedUnexpiringOnly : nullptr;
}

void putOnStall(const Ref<Item>& item) {
  if (const auto why = refusal(item)) return GameCanvas::startOKDlg(*why);
  if (getStallItem()) priceField().setText("");  // the old price was for another item
  putIntoCell(stallItem, item);
  // Goes from the bag back to the side with the stall, where the price field is, so that the
  // player can type at once.
  showPanelSide(0);
  priceField().setFocus(true);
}

void askSale(const Value&) {
  const auto item = getStallItem();
  // The price field calls this too when typing is done, possibly with an empty stall.
  if (!item) return;
  if (price() < 1) return GameCanvas::startOKDlg(r::valueInvalid);
  const auto question = r::format(r::askSellFor, KavroUtil::groupDigits(price()));
  GameCanvas::ask(text(question, "\n", goodsText(*item, item->quantity), "\n", r::stallFee),
                  make<Command>(r::yes, offer, make<Sale>(item, price())));
}

void offer(const Value& param) {
  const auto sale = param.object<Sale>();
  // Closes the question before the checks, because askSale() below may open a new one.
  GameCanvas::endDialog();
  // Another item, or none, lies on the stall by now, so the answer no longer applies.
  if (!sale || getStallItem() != sale->item) return;
  if (sale->item->quantity != sale->count) return askSale({});  // the stack has changed, so ask again
  if (!awaited::isSlotFree(sale->item->index)) return;
  Service::GetCurrent()->sellOnStall(sale->item, sale->price);
  // Enters the sale under the item's slot, the same index that isSlotFree() tests above.
  awaited::begin(awaited::Sale, sale->item->index);
  GameCanvas::showWaitFor(awaited::Sale);
}

// Handles the price field. True while the player types there; the panel then gets no keys.
bool handle() {
  if (isBagSide()) return false;
  auto& field = priceField();
  if (getPanelFocus() == 1 && keys::takeDown()) field.setFocus(true);
  // Read before update(), which may change the focus; the two values together show whether typing
  // has just begun or ended.
  const bool wasTyping = field.isFocus;
  field.update();
  if (!field.isFocus && !wasTyping) return false;
  // The tap that chose the field must not reach the panel as well.
  if (field.isFocus && !wasTyping) GameCanvas::clearPointer();
  // The price may have changed, and with it whether the sell key is allowed. This also runs in the
  // frame in which typing ends.
  instance()->left = key(nullptr);
  return field.isFocus;
}

// ---- Painting
std::vector<ServicePanel::Block> blocks() {
  // The list has one entry even when the stall is empty, to match the single cell of the block.
  Items cell(1);
  cell[0] = getStallItem();
  return {{.x = middle - cellSize / 2, .y = 68, .columns = 1, .rows = 1, .items = cell}};
}

void paint(mGraphics& g) {
  paintPanelCells(g);
  const int x = getPopupX() + middle, y = getPopupY();
  // Both fee lines change their style when the player has less than 5000 xu, the same limit that
  // key() uses.
  const auto& fees = Char::ownChar()->coins < fee ? mFont::style13 : mFont::style10;
  mFont::style10->drawString(g, r::itemsEquipmentAndStones, x, y + 48, mFont::CENTER);
  mFont::style10->drawString(g, r::priceXu, x, y + 106, mFont::CENTER);
  fees->drawString(g, r::stallFee, x, y + 154, mFont::CENTER);
  fees->drawString(g, trim(r::saleTax), x, y + 168, mFont::CENTER);
  auto& field = priceField();
  // Set on each paint, so that the field follows the popup when its position changes.
  field.x = x - priceWidth / 2;
  field.y = y + 122;
  field.paint(g);
}

const StagingPanel stall{{.tag = "stall",
                          .height = 200,
                          .titles = titlesOf<&r::stallTabs>,
                          .blocks = blocks,
                          .key = key,
                          .bagKey = [](const Ref<Item>& item) { return chooseKey(put, item); },
                          .paint = paint,
                          .refuse = refusal,
                          .handle = handle}};

void put(const Value& param) { putFromBag<putOnStall>(param); }
// The price was meant for the item that leaves, so it goes too.
void takeBack() {
  takeOut(getStallItem());
  priceField().setText("");
}

void open() {
  stall.open();
  // Each opening gets a new field, so no text or focus remains from the last time. The limit on
  // its length keeps price() within an int.
  auto field = make<TField>();
  field->setInputType(TField::INPUT_NUMERIC);
  field->maxLength = priceDigits;
  field->width = priceWidth;
  field->height = mScreen::fieldHeight;
  field->doneCommand = make<Command>("", askSale);
  tab<State>().price = field;
}
const PanelNumber number{36, open};
}  // namespace

bool GameScr::getIsStallPanel() { return stall.isOpen(); }
