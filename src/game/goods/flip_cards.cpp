// The panel for the game of nine cards. The player turns one card, which costs a ticket. A second later, all cards are
// turned.
#include "game/goods/flip_cards.h"

#include "base/base.h"
#include "base/text.h"
#include "game/character/own_state.h"
#include "game/shop/open_shop.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "panel/feature_panel.h"
#include "panel/items/item_info.h"
#include "panel/items/item_lines.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "platform/KavroUtil.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "requests/commands.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/area.h"
#include "world/SmallImage.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace {
using namespace GameScr;
// The amounts for the cards that the player hasn't chosen
constexpr std::array<int, 9> flipAmounts{10000, 20000, 30000, 50000, 100000, 200000, 500000, 1000000, 5000000};
// Cards are 29 wide at a pitch of 40, so 11 pixels stay free between them, and the board is a
// square of 120.
constexpr int cardCount = 9, columns = 3, pitch = 40, cardSize = 29;
constexpr int allShownAfter = 1000;  // ms
constexpr int unknownItem = 242, cardBack = 1414;
constexpr int shownAmounts = 6;  // only the lowest amounts appear under cards that weren't turned

struct State {
  FLIP_CARD_STATE(TAB_FIELD)
};

bool isBoardOpen() { return !getFlipCardItems().empty(); }
// The chosen card shows as soon as the reply has filled the board, the others 1000 ms after that
// reply. turnCard() stores the card before the reply arrives, so the check for an open board is
// what keeps it face down until then.
bool isTurned(int card) {
  return isBoardOpen() && (card == getFlippedCard() || mSystem::currentTimeMillis() - getFlipTime() >= allShownAfter);
}

// An id without a known template falls back to the template of unknownItem. That one can be
// missing too, so callers check for null.
Ref<ItemTemplate> templateUnder(int card) {
  const auto found = ItemTemplates::getTemplate(getFlipCardItems()[card]);
  return found ? found : ItemTemplates::getTemplate(unknownItem);
}

// Lays the nine cards out in the row list of the panels. It runs before each use, so that
// positions, taps and the selection follow the popup's current place.
panel::RowList& placedCards() {
  panel::rows().place({getPopupX() + 33, getPopupY() + 42, columns * pitch, columns * pitch}, cardCount, pitch,
                      columns);
  return panel::rows();
}

Area cardArea(int card) {
  const auto place = placedCards().row(card);
  return {place.x, place.y, cardSize, cardSize};
}

// ---- Painting
void fill(mGraphics& g, const Area& card, int inset, int color) {
  g.setColor(color);
  g.fillRect(card.x + inset, card.y + inset, card.w - 2 * inset, card.h - 2 * inset);
}

int borderOf(int card) {
  // Five ticks on and five off, counted by the game's tick, so the border blinks without a timer
  // of its own.
  const bool isBlinking = GameCanvas::gameTick % 10 >= 5;
  if (isBoardOpen() && card == getFlippedCard() && isBlinking) return Paint::boxBorder;
  return card == panel::rows().selected() ? Paint::lightColor : Paint::lineColor;
}

void paintCard(mGraphics& g, int card) {
  const auto place = cardArea(card);
  const int x = place.x + place.w / 2, y = place.y + place.h / 2;
  // Each fill covers the inside of the one before. With 29 pixels, the squares are 29, 25 and 23
  // wide, which leaves a dark rim of 2 pixels and a lighter one of 1.
  fill(g, place, 0, Paint::darkColor);
  fill(g, place, 2, Paint::panelColor);
  fill(g, place, 3, isTurned(card) ? Paint::listBackColor : Paint::darkColor);
  if (isTurned(card)) {
    SmallImage::drawSmallImage(g, SmallImage::emptyCell, x, y, 0, mGraphics::CENTER);
    if (const auto kind = templateUnder(card)) SmallImage::drawSmallImage(g, kind->iconId, x, y, 0, mGraphics::CENTER);
  } else {
    SmallImage::drawSmallImage(g, cardBack, x, y, 0, mGraphics::CENTER);
  }
  g.setColor(borderOf(card));
  g.drawRect(place.x - 1, place.y - 1, place.w + 1, place.h + 1);
}

// The turned card shows what was really won, the others the amounts made up in onCards(). The
// range check covers a missing selection and the time before the first reply, when there are no
// amounts. The result is then 0, and writeWinnings() adds no line.
int yenUnder(int card) {
  if (card == getFlippedCard()) return getFlipGain();
  const auto amounts = getFlipCardAmounts();
  return card >= 0 && card < amounts.size() ? amounts[card] : 0;
}

// Adds a line to the details of the item under a card: that equipment has the best options, or the amount of money.
void writeWinnings(ItemLines& out, const Item& item) {
  constexpr int moneyItem = 12;
  const int type = item.template_->type;
  if (type <= ItemType::lastWorn) return out.write(mFont::style11, "Max options");
  const bool isMoney = type == ItemType::yen || item.template_->templateId == moneyItem;
  const int yen = isMoney ? yenUnder(getItemSelect()) : 0;
  if (yen > 0) out.write(mFont::style13, text(KavroUtil::groupDigits(yen), " ", mResources::yen));
}

void paint(mGraphics& g) {
  const int x = getPopupX(), y = getPopupY(), w = getPopupWidth(), h = getPopupHeight();
  const int board = w / 2 + 20;
  Paint::paintFrame(x, y, w, h, g);
  paintPanelTitle(g, mResources::flipCard, false);
  g.setColor(Paint::frameColor);
  g.fillRect(x + 7, y + 33, board - 14, h - 60);
  g.setColor(Paint::boxBorder);
  g.drawRect(x + 7, y + 33, board - 14, h - 60);
  for (int card = 0; card < cardCount; card++) paintCard(g, card);
  mFont::style11->drawString(g, text(mResources::flipsLeft, getFlipsLeft()), x + w / 2, y + h - 20, mFont::CENTER);
  paintItemInfo(g, "", writeWinnings);
}

// ---- Playing
void showCard() {
  // The details are closed first, so moving to a card that is still face down leaves none on the
  // screen. For a turned card, an item is built from its template alone, which is enough for the
  // info box.
  const int card = placedCards().selected();
  setIsItemInfoOpen(false);
  if (card < 0 || !isTurned(card)) return;
  auto item = make<Item>();
  item->template_ = templateUnder(card);
  item->uiKind = ShopId::flipCards;
  item->detailsLoaded = true;  // the server has no details of this item
  if (item->template_) showItemInfo(item);
}

void updateKeys() {
  const auto screen = instance();
  screen->left = make<Command>(mResources::select, turnCard);
  screen->center = nullptr;
  showCard();
}

// Keys are rebuilt when there is no left key or the selection has moved. The old selection must be
// read before choose(), which can change it.
void handle() {
  auto& cards = placedCards();
  const int before = cards.selected();
  cards.choose();
  if (!instance()->left || cards.selected() != before) updateKeys();
  if (!getIsItemInfoOpen()) showCard();  // the selected card may have been turned by now
}

const Panel cardGame{{.tag = "card game",
                      .width = 310,
                      .height = 200,
                      .freeHeight = 0,
                      .isOfPlace = true,
                      .paint = paint,
                      .handle = handle}};

// Clearing the board makes the panel begin with all cards face down, even if it was closed during
// an earlier game.
void open() {
  cardGame.open();
  setFlipCardItems({});
  setPanelFocus(1);
}
const PanelNumber number{ShopId::flipCards, open};

// Reads one short for each of the nine cards, in board order. Filling the board is what turns the
// cards: from then on isBoardOpen() is true, and the flip time starts the delay for the cards that
// weren't chosen.
void onCards(Message& m) {
  CardBoard board(cardCount);
  for (int& card : board) card = m.reader().readShort();
  CardAmounts amounts(cardCount);
  // The amounts are drawn once for each reply and stored, so they stay the same while the player
  // looks from card to card.
  for (int& amount : amounts) amount = flipAmounts[std::size_t(randomInt(0, shownAmounts))];
  setFlipCardItems(board);
  setFlipCardAmounts(amounts);
  setFlipTime(mSystem::currentTimeMillis());
  if (getIsFlipCardPanel())  // the panel may have been closed meanwhile
    instance()->left = make<Command>(mResources::continueCaption, turnCard);
}
const Incoming rows({{Cmd::Cards, onCards}});
}  // namespace

namespace GameScr {
FLIP_CARD_STATE(TAB_DEFINE)
bool getIsFlipCardPanel() { return cardGame.isOpen(); }

// One key serves both steps. With an open board, it clears the game, and updateKeys() closes the
// details and puts the "select" caption back. With a closed board, it asks the server to turn the
// selected card. The value -1 stands for no turned card.
void turnCard() {
  if (isBoardOpen()) {
    setFlippedCard(-1);
    setFlipCardItems({});
    return updateKeys();
  }
  const int card = placedCards().selected();
  // The order matters: without a selected card, no wait may begin, since no request would follow
  // to end it. If startWaitFor() returns false, nothing is sent and the state stays as it was.
  if (card < 0 || !GameCanvas::startWaitFor(awaited::Card)) return;
  setFlippedCard(card);
  // Otherwise the yen of the previous game would appear under this card if it brings none.
  setFlipGain(0);
  Service::GetCurrent()->sendLatHinh(card);
}
}  // namespace GameScr
