// The entries of automatic play in the menu of an item of the bag: mark it to be used, sold or dropped, improve it, or
// add attributes to it with transfer crystals.
#include "auto/bag/auto_items.h"

#include <algorithm>

#include "auto/ClientAutoFlow.h"
#include "auto/bag/auto_sell.h"
#include "auto/bag/item_queue.h"
#include "auto/craft/item_refining.h"
#include "base/text.h"
#include "game/character/bag_commands.h"
#include "game/workshop/order.h"
#include "game/workshop/staging.h"
#include "net/Session_ME.h"
#include "platform/bilingual.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "tabs/tab.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace {
using namespace GameScr;

struct State {
  MyVector<int> toUse;
};

void say(const std::string& text) { InfoMe::showSystemMessageStyled(text, mFont::style11); }

// ToggleMark() refuses an item that is no longer in its slot, or a lost connection; then no
// message appears. The new state is read back afterwards, because the same call switches a mark on
// or off.
void setMark(const Ref<Item>& item, bool toSell) {
  if (!AutoLoot::ToggleMark(item, toSell)) return;
  const bool isOn = AutoLoot::IsMarked(item->template_->templateId, toSell);
  InfoMe::showSystemMessage(
      text(isOn ? bilingual("Đã bật ", "On: ") : bilingual("Đã tắt ", "Off: "),
           toSell ? bilingual("tự bán: ", "sells by itself ") : bilingual("tự bỏ: ", "throws away by itself "),
           item->template_->name));
}

// Runs twice for one transfer: the first call ends with the question, and a yes calls it again
// with isAgreed true. All checks are repeated then, because the bag may have changed while the
// question was open.
void transfer(const Ref<Item>& item, bool isAgreed) {
  if (!isInBag(item)) return say("Không tìm thấy trang bị.");
  if (item->upgrade < Rules::transferFrom) return say("Trang bị phải nâng cấp từ +12.");
  if (getRefineLevel(*item) >= 0) return say("Trang bị đã dịch chuyển.");
  std::vector<Ref<Item>> crystals;
  int count = 0;
  for (auto& other : Char::ownChar()->bag) {
    if (!other || other->template_->templateId != ItemId::transferCrystal) continue;
    crystals.push_back(other);
    // Counts pieces, not slots: stacks of 12 and 8 make 20.
    count += other->quantity;
  }
  if (count < Rules::transferCrystals) return say("Cần đủ 20 Chuyển tinh thạch.");
  if (!isAgreed) return GameCanvas::askFirst(mResources::askTransfer, [item] { transfer(item, true); });
  // Tested only after the player has agreed, just before sending, so that no second request goes
  // out while earlier work still waits for its reply.
  if (awaited::isPending(awaited::Work)) return say(mResources::pleaseWait);
  // Every stack of crystals found goes into the request, even if the first ones would be enough.
  Service::Slots slots(int(crystals.size()));
  for (int i = 0; i < slots.size(); i++) slots[i] = crystals[std::size_t(i)];
  Service::GetCurrent()->transferEquipment(item, slots);
  // Don't list the crystals as materials, because the server removes the used ones.
  placeOrder({.item = item, .materials = {}, .gem = nullptr});
}

// ---- What the entries do
void toggleUse(const Value& param) {
  const auto item = param.object<Item>();
  if (!item || !item->template_ || !Session_ME::isCurrentConnected()) return;
  const auto& kind = *item->template_;
  auto& list = getMarkedToUse();
  // The mark belongs to the template, so the entry on one item also switches off the mark set
  // through another of its kind. Switching off needs no question.
  if (list.contains(kind.templateId)) {
    list.removeElement(kind.templateId);
    ClientAutoFlow::OnItemUsed(kind.templateId);
    return InfoMe::showSystemMessage(bilingual("Đã tắt tự dùng: ", "Off: uses by itself ") + kind.name);
  }
  // The lambda holds its own reference to the item, because for equipment it runs only after the
  // player has answered.
  askToUseAlways(item, [item] {
    getMarkedToUse().addElement(item->template_->templateId);
    InfoMe::showSystemMessage(bilingual("Đã bật tự dùng: ", "On: uses by itself ") + item->template_->name);
  });
}

// toSell false: marks the item to be dropped.
template <bool toSell>
void toggleMark(const Value& param) {
  const auto item = param.object<Item>();
  if (!isInBag(item)) return;
  const auto mark = [item] { setMark(item, toSell); };
  const bool isNew = !AutoLoot::IsMarked(item->template_->templateId, toSell);
  // Only a new mark is refused. An existing one can still be removed from an item that has been
  // upgraded since.
  if (isNew && AutoLoot::IsInUse(*item))
    return InfoMe::showSystemMessage("Đồ đã mặc hay nâng cấp không bị tự bỏ, tự bán.");
  if (!isNew) return mark();
  // The question names the pieces the mark would affect now: stacks of 3 and 5 give 8, and pieces
  // that IsInUse() protects are left out.
  int count = 0;
  for (auto& other : Char::ownChar()->bag)
    if (other && other->template_ == item->template_ && !AutoLoot::IsInUse(*other)) count += other->quantity;
  const auto question = toSell ? bilingual("Tự bán mọi ", "Sell by itself every ")
                               : bilingual("Tự bỏ mọi ", "Throw away by itself every ");
  GameCanvas::askFirst(
      text(question, item->template_->name, bilingual(" trong hành trang (", " in the bag ("), count,
           bilingual("), cả món nhặt thêm, cho tới khi hết?", "), also those picked up later, until none is left?")),
      mark);
}

// Does the same as the transfer panel, with the crystals in the bag.
void transferOnce(const Value& item) { transfer(item.object<Item>(), false); }

// ---- Their captions
std::string switchCaption(const std::string& caption, bool isOn) {
  return isOn ? mResources::format(mResources::stopIt, caption) : caption;
}

// The caption functions return empty text for an item to which their entry doesn't apply.
std::string transferCaption(const Item& item) {
  return item.isWearable() || item.isKind29To33() ? mResources::autoTransfer : "";
}
std::string refineCaption(const Item& item) {
  if (!item.isWearable() && !item.isKind29To33()) return "";
  // Refining is tied to one slot of the bag, so only the item in that slot gets the caption to
  // stop. Marks go by template and change the caption on all items of the kind.
  return getAutoRefineSlot() == item.index ? mResources::stopAutoEnhance : mResources::autoEnhance;
}
std::string gemCaption(const Item& item) {
  if (!ItemId::isGem(item.template_->templateId) || item.upgrade <= 1) return "";
  return getAutoGemSlot() == item.index ? mResources::stopAutoGemRefine : mResources::autoGemRefine;
}
std::string useCaption(const Item& item) {
  return switchCaption(mResources::autoUse, getMarkedToUse().contains(item.template_->templateId));
}
// The choice is a template parameter because the table below takes functions that receive just the
// item; one body thus serves both selling and dropping.
template <bool toSell>
std::string markCaption(const Item& item) {
  return switchCaption(toSell ? mResources::autoSell : mResources::autoDrop,
                       AutoLoot::IsMarked(item.template_->templateId, toSell));
}

// Each row joins a place in the menu, a caption and an action. Caption and action must test the
// same state, or the menu would offer to stop something that the action then starts.
const BagCommand commands[] = {{BagCommand::AfterUse, transferCaption, transferOnce},
                               {BagCommand::AfterUse, refineCaption, toggleRefine},
                               {BagCommand::AfterUse, gemCaption, toggleGemRefine},
                               {BagCommand::AfterDrop, useCaption, toggleUse},
                               {BagCommand::AfterSell, markCaption<true>, toggleMark<true>},
                               {BagCommand::AfterSell, markCaption<false>, toggleMark<false>}};
}  // namespace

namespace GameScr {
// Returns the list of the account that is current at the call, so don't keep the reference across
// a change of account.
MyVector<int>& getMarkedToUse() { return tab<State>().toUse; }

// `begin` runs at once for items that can't be worn, later for equipment, and not at all if the
// equipment has left the bag or the player declines. It must therefore own whatever it uses.
void askToUseAlways(const Ref<Item>& item, std::function<void()> begin) {
  if (!item->isWearable() && !item->isKind29To33()) return begin();
  if (!isInBag(item)) return;
  GameCanvas::askFirst(text(bilingual("Tự mặc mọi ", "Put on by itself every "), item->template_->name,
                            bilingual(", cả món nhặt thêm? Món nào được mặc sẽ bị khóa.",
                                      ", also those picked up later? What is worn will be locked.")),
                       begin);
}
}  // namespace GameScr
