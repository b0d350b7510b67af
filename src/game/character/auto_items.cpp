/*
 * Carries out the commands in an item's menu that let the bag work by itself: using, selling,
 * throwing away, enhancing equipment and refining gems, and also a single transfer. Turning
 * something on may first ask the player, and the answer comes later, so the refining commands and
 * the transfer check the item again before they begin. Turning it off needs no question. The marks
 * belong to a kind of item, while refining follows one slot of the bag.
 */
#include "game/character/auto_items.h"

#include <algorithm>

#include "app/GameCanvas.h"
#include "auto/ClientAutoFlow.h"
#include "auto/bag/AutoLoot.h"
#include "base/text.h"
#include "game/workshop/gems.h"
#include "game/workshop/order.h"
#include "game/workshop/staging.h"
#include "game/workshop/upgrade_rules.h"
#include "net/Session_ME.h"
#include "platform/bilingual.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/InfoMe.h"
#include "world/Char.h"
#include "world/Item.h"
#include "world/ItemTemplate.h"
#include "world/kinds.h"

namespace {
using namespace GameScr;

// Refining is tied to slots of the bag, so its values end with the character, also when the
// connection is lost.
struct State {
  enum { endsWithCharacter };
  AUTO_REFINE_STATE(TAB_FIELD)
};
// Holds template ids instead of items or slots, so the marks still fit after a lost connection,
// which this struct outlasts.
struct Marked {
  MyVector<int> toUse;
};

void say(const std::string& text) { InfoMe::showSystemMessageStyled(text, mFont::style11); }

void setMark(const Ref<Item>& item, bool toSell) {
  if (!AutoLoot::ToggleMark(item, toSell)) return;
  // Asked after the toggle, so the message tells the new state.
  const bool isOn = AutoLoot::IsMarked(item->template_->templateId, toSell);
  InfoMe::showSystemMessage(
      text(isOn ? bilingual("Đã bật ", "On: ") : bilingual("Đã tắt ", "Off: "),
           toSell ? bilingual("tự bán: ", "sells by itself ") : bilingual("tự bỏ: ", "throws away by itself "),
           item->template_->name));
}

// Runs twice: from the menu with isAgreed false, to check and ask, then from the answer with true.
// The checks are repeated then, because the bag may have changed while the question was open.
void transfer(const Ref<Item>& item, bool isAgreed) {
  if (!isInBag(item)) return say("Không tìm thấy trang bị.");
  if (item->upgrade < Rules::transferFrom) return say("Trang bị phải nâng cấp từ +12.");
  if (getRefineLevel(*item) >= 0) return say("Trang bị đã dịch chuyển.");
  std::vector<Ref<Item>> crystals;
  int count = 0;
  for (auto& other : Char::ownChar()->bag) {
    if (!other || other->template_->templateId != ItemId::transferCrystal) continue;
    crystals.push_back(other);
    // The list holds stacks, but the count is in pieces: stacks of 12 and 8 give two entries and a
    // count of 20.
    count += other->quantity;
  }
  if (count < Rules::transferCrystals) return say("Cần đủ 20 Chuyển tinh thạch.");
  if (!isAgreed) return GameCanvas::askFirst(mResources::askTransfer, [item] { transfer(item, true); });
  // Tested only after the agreement, so work that is still pending holds up the sending but not
  // the question.
  if (awaited::is(awaited::Work)) return say(mResources::pleaseWait);
  // Every stack that was found is sent, even if fewer would be enough.
  Service::Slots slots(int(crystals.size()));
  for (int i = 0; i < slots.size(); i++) slots[i] = crystals[std::size_t(i)];
  Service::GetCurrent()->transferEquipment(item, slots);
  // No materials, because the server removes the crystals from the bag.
  placeOrder({.item = item, .materials = {}, .gem = nullptr});
}
}  // namespace

namespace GameScr {
AUTO_REFINE_STATE(TAB_DEFINE)
MyVector<int>& getMarkedToUse() { return tab<Marked>().toUse; }

// -1 means that the item doesn't have the option. 0 is already a level, so transfer() must test
// for >= 0 to recognise equipment that was transferred before.
int getRefineLevel(const Item& item) { return optionOf(item, OptionId::enhancement).value_or(-1); }

// Also clears the old values before a new start; an empty reason keeps that silent.
void stopAutoRefine(const std::string& why) {
  setAutoRefineSlot(-1);
  setAutoRefineWaiting(false);
  setAutoRefineItem(nullptr);
  if (!why.empty()) say(why);
}

void stopAutoGemRefine(const std::string& why) {
  setAutoGemSlot(-1);
  setAutoGemStartLevel(-1);
  setAutoGemNextTime(0);
  if (!why.empty()) say(why);
}

// Asks before equipment is put on by itself: wearing locks an item for good, and all items of the kind that are picked
// up later will be put on, too.
void askToUseAlways(const Ref<Item>& item, std::function<void()> begin) {
  if (!item->isWearable() && !item->isKind29To33()) return begin();
  if (!isInBag(item)) return;
  GameCanvas::askFirst(text(bilingual("Tự mặc mọi ", "Put on by itself every "), item->template_->name,
                            bilingual(", cả món nhặt thêm? Món nào được mặc sẽ bị khóa.",
                                      ", also those picked up later? What is worn will be locked.")),
                       begin);
}

// ---- What the menu of an item does
void toggleUse(const Value& param) {
  const auto item = param.object<Item>();
  if (!item || !item->template_ || !Session_ME::isCurrentConnected()) return;
  const auto& kind = *item->template_;
  auto& list = getMarkedToUse();
  if (list.contains(kind.templateId)) {
    list.removeElement(kind.templateId);
    ClientAutoFlow::OnItemUsed(kind.templateId);
    return InfoMe::showSystemMessage(bilingual("Đã tắt tự dùng: ", "Off: uses by itself ") + kind.name);
  }
  // The answer may come when the item has left the bag. The captured reference keeps it alive, so
  // its template can still be read, and the mark needs no more than that.
  askToUseAlways(item, [item] {
    getMarkedToUse().addElement(item->template_->templateId);
    InfoMe::showSystemMessage(bilingual("Đã bật tự dùng: ", "On: uses by itself ") + item->template_->name);
  });
}

template <bool toSell>
void toggleMark(const Value& param) {
  const auto item = param.object<Item>();
  if (!isInBag(item)) return;
  const auto mark = [item] { setMark(item, toSell); };
  const bool isNew = !AutoLoot::IsMarked(item->template_->templateId, toSell);
  // An item in use can't start a mark, but a mark that exists can still be removed through it.
  if (isNew && AutoLoot::IsInUse(*item))
    return InfoMe::showSystemMessage("Đồ đã mặc hay nâng cấp không bị tự bỏ, tự bán.");
  if (!isNew) return mark();
  // Only for the question: how many pieces the mark would concern now. Stacks of 5 and 3 give 8,
  // and those in use are left out.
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

void transferOnce(const Value& item) { transfer(item.object<Item>(), false); }

void toggleRefine(const Value& param) {
  const auto item = param.object<Item>();
  // The test for >= 0 is needed because -1 means that nothing is being refined, and it must not
  // match an index. The same holds for gems below.
  if (item && getAutoRefineSlot() >= 0 && getAutoRefineSlot() == item->index)
    return stopAutoRefine("Đã tắt tự tinh luyện.");
  if (!isInBag(item)) return say("Không tìm thấy trang bị.");
  // Runs at once or after the answer. It ends the refining of another item silently, so that one
  // slot at most is followed, and stores the slot before the first step.
  const auto begin = [item] {
    if (!isStillInBag(item)) return;
    stopAutoRefine("");
    setAutoRefineSlot(item->index);
    say("Đã bật tự tinh luyện.");
    refineStep(item);
  };
  const auto price = refinePrice(*item);
  if (price.empty()) return begin();  // refineStep() tells the player why not
  GameCanvas::askFirst(text(bilingual("Tự tinh luyện ", "Enhance "), item->template_->name,
                            bilingual(" cho tới khi hết thạch hoặc hết tiền? Lần đầu tốn ",
                                      " until the crystals or the money are used up? The first time costs "),
                            price, bilingual(", cấp sau đắt hơn.", ", later levels more.")),
                       begin);
}

void toggleGemRefine(const Value& param) {
  const auto gem = param.object<Item>();
  if (gem && getAutoGemSlot() >= 0 && getAutoGemSlot() == gem->index) return stopAutoGemRefine("Đã tắt tự luyện ngọc.");
  // -1 stands for an item that can't be used. ItemId::isGem() has to refuse it, because the gem
  // may be null and the next condition reads its level.
  const int id = isInBag(gem) ? gem->template_->templateId : -1;
  if (!ItemId::isGem(id) || gem->upgrade < 2) return say("Chỉ tự luyện ngọc ID 652-655 từ cấp 2.");
  if (gem->upgrade >= highestGemLevel) return say("Ngọc đã đạt cấp tối đa.");
  const auto begin = [gem] {
    if (!isStillInBag(gem)) return;
    stopAutoGemRefine("");
    setAutoGemSlot(gem->index);
    // The goal is one level above this one: a gem that starts at 4 is to reach 5.
    setAutoGemStartLevel(gem->upgrade);
    say("Đã bật tự luyện ngọc lên 1 cấp.");
    gemStep(gem);
  };
  // The highest level among the gems that would be fed, so that the player sees what may be lost.
  // The limit is one below the gem's own level: 4 for a gem of level 5. It stays 0 if there is
  // nothing to feed.
  int best = 0;
  for (auto& fed : gemsToFeed(gem, gem->upgrade - 1)) best = std::max(best, fed->upgrade);
  if (best == 0) return begin();  // gemStep() tells the player why not
  GameCanvas::askFirst(
      text(bilingual("Luyện ", "Refine "), gem->template_->name, bilingual(" lên cấp ", " to level "), gem->upgrade + 1,
           bilingual(" bằng các ngọc khác trong hành trang, tới cấp ", " with the other gems in the bag, up to level "),
           best, "?"),
      begin);
}

// The body of the template is in this file, so both versions must be instantiated here for the
// menu in other files to link.
template void toggleMark<true>(const Value&);
template void toggleMark<false>(const Value&);
}  // namespace GameScr
