// Results of the workshops: upgrading, socketing, splitting, transforming, gems and refined stones.
#include "auto/craft/AutoEquipmentUpgrade.h"
#include "auto/craft/AutoGemRefine.h"
#include "auto/craft/AutoStoneRefine.h"
#include "base/text.h"
#include "game/goods/trade.h"
#include "game/workshop/order.h"
#include "game/workshop/staged_items.h"
#include "game/workshop/staging.h"
#include "game/workshop/workshop_panels.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "panel/items/item_effect.h"
#include "panel/items/item_info.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/commands.h"
#include "screen/hud/Info.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
// Applies the outcome of workshop jobs to the own character's items and money, then tells the
// player. Apart from transforming, a handler passes the staged items to useUpOrder() and goes on
// with the item that it gets back or with new stones. Upgrades, gems and refined stones may belong
// to an automatic mode, which is offered the result first; if it takes it, the normal display is
// skipped. Messages are read strictly in order, so a mode must be asked at the point where its
// bytes come next.
enum Result { Upgraded = 1, Socketed = 5, NotSocketed = 6 };
constexpr int successEffect = 53, splitEffect = 66;

void readMoney(myReader& in) {
  const auto own = Char::ownChar();
  own->goldBars = in.readInt();
  readOwnXu(in);
  own->yen = in.readInt();
}

void showUpgradeResult(int result, int level) {
  const bool isGood = result == Upgraded || result == Socketed;
  const bool isSocket = result == Socketed || result == NotSocketed;
  // Both tables of texts hold success at 0 and failure at 1. NotSocketed, for example, gives
  // gemSocketResults[1], while a code outside the enum counts as a failed upgrade.
  const int index = isGood ? 0 : 1;
  const auto news = isSocket ? mResources::gemSocketResults[index] : text(mResources::upgradeResults[index], level);
  InfoMe::showSystemMessageStyled(news, isGood ? mFont::style10 : mFont::style13);
}

void showProcessResult(const Item& item, bool isGood) {
  const auto& outcome = isGood ? mResources::succeeded : mResources::failed;
  InfoMe::showSystemMessageStyled(text(outcome, ": ", item.template_->name), isGood ? mFont::style10 : mFont::style13);
}

void onUpgraded(Message& m) {
  const int result = m.reader().readByte();
  // Read the money before asking the automatic mode, so that it is up to date whoever handles the
  // result.
  readMoney(m.reader());
  if (AutoEquipmentUpgrade::TakeResult(result, m.reader())) return;
  const auto order =
      GameScr::useUpOrder({GameScr::getUpgradeTarget(), GameScr::getUpgradeSlots(), GameScr::getProcessItem()});
  const auto target = order.item;
  if (target) {
    // The byte is read and applied after a failure too; only the effect is limited to success.
    GameScr::applyWorkResult(*target, m.reader().readByte());
    if (result == Upgraded) GameScr::startItemEffect(successEffect);
  }
  // The gem is spent only if it has been socketed.
  if (result == Socketed) GameScr::useUp(order.gem);
  // Comes after applyWorkResult(), so that the text is built from the item's state after the job.
  if (target) showUpgradeResult(result, target->upgrade);
}

void onSplit(Message& m) {
  auto& in = m.reader();
  const auto source = GameScr::useUpOrder({GameScr::getProcessItem(), {}, nullptr}).item;
  if (GameScr::getIsSplitStonePanel())  // empty this panel's slots, which showed the expected stones
    GameScr::setProcessSlots(GameScr::Items(GameScr::getProcessSlots().size()));
  std::string names;
  for (int count = in.readByte(); count > 0; count--) {
    // Each stone takes three bytes: its bag slot, then its template. The stone is put at the slot
    // that the server names, replacing what the client had there.
    auto stone = make<Item>();
    stone->uiKind = Item::BAG;
    stone->index = in.readUnsignedByte();
    stone->template_ = ItemTemplates::getTemplate(in.readShort());
    stone->expires = -1;
    stone->quantity = 1;
    // The stones are locked exactly if the item that was split is locked.
    stone->isLock = source->isLock;
    names += (names.empty() ? "" : ", ") + stone->template_->name;
    Char::ownChar()->bag[stone->index] = stone;
  }
  source->upgrade = 0;  // not applyWorkResult(), which would lock the item
  source->clearExpiry();
  GameScr::askForDetails(*source);
  InfoMe::showSystemMessage(mResources::splitYouGet + names);
  GameScr::startItemEffect(splitEffect);
}

// The values 0 to 3 are the server's result codes, and onProcessed() tests them as a range, so
// their order matters.
enum Process { TakenAway, Improved, FirstFailure, LastFailure };

void onProcessed(Message& m) {
  const int result = m.reader().readByte();
  readMoney(m.reader());
  // Only a success is offered to the automatic mode, together with the byte that would otherwise
  // go to applyWorkResult().
  if (result == Improved && AutoGemRefine::IsAwaited()) return AutoGemRefine::TakeResult(m.reader().readByte());
  // With any other code only the money changes.
  if (result >= TakenAway && result <= LastFailure) {
    const auto item = GameScr::useUpOrder({GameScr::getProcessItem(), GameScr::getProcessSlots(), nullptr}).item;
    if (result == TakenAway) GameScr::useUp(item);
    if (result == Improved && item) {
      GameScr::applyWorkResult(*item, m.reader().readByte());
      GameScr::startItemEffect(successEffect);
    }
    // An item that was taken away is reported as a failure too. The reference still holds it, so
    // its name can be shown.
    if (item) showProcessResult(*item, result == Improved);
  }
}

void onTransformed(Message& m) {
  GameScr::closeAllPanels();
  // The message holds two pairs of bytes, each a slot and the value to apply to the item there.
  for (int i = 0; i < 2; i++) {
    const auto item = GameScr::slotFromServer(m.reader().readUnsignedByte());
    GameScr::applyWorkResult(*item, m.reader().readByte());
  }
  Info::addInfo(mResources::equipmentTransformed, 20, mFont::style4);
}

void showRefineResult(const Item& item, bool isSuccess) {
  if (isSuccess) return InfoMe::showSystemMessage(text(mResources::stoneRefinedYouGet, " ", item.template_->name));
  // After a failure, item is the stone that the player got instead, and the wanted one has the
  // next template id: for 5 it is 6. If there is no such template, the name stays empty.
  auto wanted = ItemTemplates::getTemplate(item.template_->templateId + 1);
  InfoMe::showSystemMessageStyled(text(mResources::refine, " ", wanted ? wanted->name : "", " ",
                                       mResources::failedYouGet, " ", item.template_->name),
                                  mFont::style13);
}

void stoneRefineResult(Message& m, bool paidInYen) {
  GameScr::useUpOrder({nullptr, GameScr::getStoneRefineSlots(), nullptr});
  auto& in = m.reader();
  const bool isSuccess = in.readByte() == 1;
  auto item = make<Item>();
  item->uiKind = Item::BAG;
  item->index = in.readUnsignedByte();
  item->template_ = ItemTemplates::getTemplate(in.readShort());
  item->isLock = in.readBoolean();
  item->hasExpiry = in.readBoolean();
  item->quantity = 1;
  if (paidInYen) Char::ownChar()->yen = in.readInt();
  // After payment in yen, the xu follow only if the message has bytes left; after payment in xu
  // they are always there.
  if (!paidInYen || in.available() > 0) readOwnXu(in);
  // By now the staged stones are used up and the money is current; only the unknown stone is left
  // out.
  if (!item->template_) return;
  if (AutoStoneRefine::TakeResult(item, isSuccess)) return;

  const bool isShown = GameScr::getIsStoneRefinePanel() || GameScr::getIsEssenceRefinePanel();
  // If no refining panel is open or the stone can't be put into its slots, it goes to the bag slot
  // that the server named.
  if (isShown && GameScr::putInto(GameScr::refineSlots, item)) GameScr::startItemEffect(successEffect);
  else Char::ownChar()->bag[item->index] = item;
  showRefineResult(*item, isSuccess);
}

const Incoming rows({{Cmd::Upgrade, onUpgraded},
                     {Cmd::Split, onSplit},
                     {Cmd::Gems, onProcessed},
                     {Cmd::Transform, onTransformed},
                     {Cmd::RefineForXu, [](Message& m) { stoneRefineResult(m, false); }},
                     {Cmd::RefineForYen, [](Message& m) { stoneRefineResult(m, true); }}});
}  // namespace
