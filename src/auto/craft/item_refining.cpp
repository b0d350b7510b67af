/*
 * Runs two independent loops per tab, one that refines a piece of equipment and one that feeds a
 * gem. A toggle function checks the item, may ask the player, stores the bag slot and makes the
 * first attempt. After that the tab's tick finds the item by its slot and makes the next attempt.
 * Equipment waits until the item or the crystals differ from what was noted at the last request,
 * while gems wait a fixed time. Both loops end through their stop function, which clears the slot.
 */
#include "auto/craft/item_refining.h"

#include <algorithm>
#include <array>
#include <optional>

#include "auto/craft/AutoGemRefine.h"
#include "auto/craft/smith.h"
#include "base/text.h"
#include "game/character/own_state.h"
#include "game/workshop/enhance_steps.h"
#include "game/workshop/gems.h"
#include "game/workshop/order.h"
#include "game/workshop/staging.h"
#include "game/workshop/upgrade_rules.h"
#include "net/Session_ME.h"
#include "panel/items/item_info.h"
#include "platform/KavroUtil.h"
#include "platform/bilingual.h"
#include "platform/mFont.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "tabs/moments.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace {
using namespace GameScr;
constexpr int gemMs = 1800;

struct State {
  enum { endsWithCharacter };
  ITEM_REFINING_STATE(TAB_FIELD)
  int gemStartLevel = -1;
  Ref<Item> sent;                                // the equipment of the last request; null: none was sent
  int level = 0, crystal = 0, crystalCount = 0;  // the item's level and the crystals at the last request
  std::int64_t deadline = 0;                     // for the result of the last request
};

// Shows the text as a system message.
void say(const std::string& text) { InfoMe::showSystemMessageStyled(text, mFont::style11); }

// ---- Equipment
void stopAutoRefine(const std::string& why) {
  // An empty text stops without a message, as toggleRefine() does before a new start. The noted
  // level and crystals may stay, because they count only while `sent` is set.
  auto& s = tab<State>();
  s.slot = -1;
  s.sent = nullptr;
  if (!why.empty()) say(why);
}

struct Price {
  int crystal, crystals, money;
};
bool isOfBeast(const Item& item) { return item.template_->type == ItemType::beast; }

// The crystal for refining this equipment of a beast; 0: unknown.
int beastCrystal(int itemTemplate) {
  // Two neighbouring templates share a crystal: 397 and 398 take 834, 399 and 400 take 836, 401
  // and 402 take 835. The crystals are not in ascending order.
  if (itemTemplate < 397 || itemTemplate > 402) return 0;
  constexpr std::array crystals{834, 836, 835};
  return crystals.at(std::size_t((itemTemplate - 397) / 2));
}

// The price of the step from this level. `money` is yên, or lượng for a beast's equipment.
Price priceOf(const Item& item, int level) {
  // A beast's price is calculated: at level 4 it is 15 crystals and 18 lượng. Other equipment
  // reads the table, where at() throws for a level outside it, so callers check the level first.
  if (isOfBeast(item)) return {beastCrystal(item.template_->templateId), level * 3 + 3, level * 2 + 10};
  const auto& step = enhanceSteps.at(std::size_t(level));
  return {crystalForLevel(level), step.crystals, step.yen};
}

// Takes each stack of the crystal, even if the price needs fewer.
Service::Slots stacksOf(int itemTemplate) {
  std::vector<Ref<Item>> found;
  for (auto& item : Char::ownChar()->bag)
    if (item && item->template_->templateId == itemTemplate) found.push_back(item);
  return {found.begin(), found.end()};
}

// Makes one attempt, or stops and tells the player why.
void refineStep(const Ref<Item>& item) {
  // Returns without stopping, so the switch stays on and a later tick tries again.
  if (awaited::isPending(awaited::SortedBag) || awaited::isPending(awaited::Work)) return;
  if (!isInBag(item)) return stopAutoRefine("Đã dừng: không còn trang bị.");
  const int level = getRefineLevel(*item);
  if (level < 0) return stopAutoRefine("Trang bị chưa dịch chuyển.");
  if (level >= int(enhanceSteps.size())) return stopAutoRefine("Trang bị đã tinh luyện tối đa.");
  const auto price = priceOf(*item, level);
  if (isOfBeast(*item) && Char::ownChar()->goldBars < price.money)
    return stopAutoRefine("Không đủ lượng để tinh luyện.");
  if (!isOfBeast(*item) && !canPay(price.money)) return stopAutoRefine("Không đủ xu hoặc yên để tinh luyện.");
  if (price.crystal == 0) return stopAutoRefine("Không xác định được thạch tinh luyện.");
  const int count = countInBag(price.crystal);
  if (count < price.crystals) return stopAutoRefine("Không đủ thạch để tinh luyện, đã dừng.");
  auto& s = tab<State>();
  // Noted before the request goes out. tickRefining() compares the item with these values to see
  // whether the result has come.
  s.sent = item;
  s.level = level;
  s.crystal = price.crystal;
  s.crystalCount = count;
  s.deadline = steadyMs() + smith::refinedMs;
  Service::GetCurrent()->refineItem(item, stacksOf(price.crystal));
  placeOrder({.item = item, .materials = {}, .gem = nullptr});  // no materials: the server removes the used crystals
}

void tickRefining() {
  const auto& s = tab<State>();
  if (s.slot < 0 || !Session_ME::isCurrentConnected()) return;
  const auto item = findOwnItem(s.slot);
  // When the player puts the item on, the item worn before comes into this slot of the bag. Don't refine that one.
  const bool isPutOn = s.sent && s.sent->uiKind != Item::BAG;
  if (!item || isPutOn) return stopAutoRefine("Đã dừng: không còn trang bị.");
  // A new level or a changed crystal count ends the wait. A failed attempt may leave the level as
  // it was, so the count is needed too: level 3 with 40 crystals, then level 3 with 31, is a
  // result.
  const bool isSame = item == s.sent && getRefineLevel(*item) == s.level && countInBag(s.crystal) == s.crystalCount;
  // The first attempt needs no result. Later ones also need the details, because the level is read
  // from the item's options.
  if (!s.sent || (!isSame && item->detailsLoaded)) return refineStep(item);
  askForDetails(*item);
  // The deadline also applies when the item has changed but its details haven't arrived.
  if (steadyMs() >= s.deadline) stopAutoRefine("Đã dừng: chưa nhận kết quả tinh luyện.");
}

// ---- Gems
constexpr auto levelGained = "Ngọc đã lên 1 cấp, tự luyện đã dừng.";

void stopAutoGem(const std::string& why) {
  auto& s = tab<State>();
  // Both become -1. toggleGemRefine() therefore sets the slot and the start level after calling
  // this.
  s.gemSlot = s.gemStartLevel = -1;
  s.nextGemAt = 0;
  if (!why.empty()) say(why);
}

// Feeds the gem once, or stops and tells the player why.
void gemStep(const Ref<Item>& gem) {
  if (awaited::isPending(awaited::SortedBag) || awaited::isPending(awaited::Work)) return;
  // A gem that has left the bag gets -1, which fails the check below like a wrong kind of item.
  const int id = isInBag(gem) ? gem->template_->templateId : -1;
  if (!ItemId::isGem(id) || gem->upgrade <= 1) return stopAutoGem("Đã dừng: ngọc mục tiêu không hợp lệ.");
  if (gem->upgrade > tab<State>().gemStartLevel) return stopAutoGem(levelGained);
  if (gem->upgrade >= highestGemLevel) return stopAutoGem("Ngọc đã đạt cấp tối đa.");
  const auto fed = gemsToFeed(gem, gem->upgrade - 1);  // only gems of a lower level
  if (fed.empty()) return stopAutoGem("Không còn ngọc nguyên liệu, đã dừng.");
  // The slot and the next time stay as they are, so the next tick asks again.
  if (!AutoGemRefine::AllowPlayerRefining()) return;
  Service::GetCurrent()->feedGem(gem, fed);
  placeOrder({.item = gem, .materials = fed, .gem = nullptr});
  setAutoGemNextTime(steadyMs() + gemMs);
}

void tickGem() {
  const auto& s = tab<State>();
  if (s.gemSlot < 0 || !Session_ME::isCurrentConnected()) return;
  const auto gem = findOwnItem(s.gemSlot);
  // Stop at once, because another gem may come into the slot.
  if (!gem) return stopAutoGem("Đã dừng: không còn ngọc mục tiêu.");
  // Comes after the check for a missing gem, so that a lost gem ends the run even during the
  // pause.
  if (steadyMs() < s.nextGemAt) return;
  if (gem->upgrade > s.gemStartLevel) return stopAutoGem(levelGained);
  gemStep(gem);
}

const At moments[] = {{Moment::TabTick, "item refining", tickRefining}, {Moment::TabTick, "gem upgrade", tickGem}};
}  // namespace

namespace GameScr {
// The same list of rows makes the fields in State and the declarations in the header, so a new row
// belongs in that list.
ITEM_REFINING_STATE(TAB_DEFINE)

void keepRefiningAfter(const std::function<void()>& sort) {
  // The items are looked up before sorting, since afterwards the old slots may hold others. The
  // references stay with the items, whose `index` then gives the new slots.
  const auto item = findOwnItem(getAutoRefineSlot()), gem = findOwnItem(getAutoGemSlot());
  sort();
  if (item) setAutoRefineSlot(item->index);
  if (gem) setAutoGemSlot(gem->index);
}

// Without the enhancement option the result is -1, which refineStep() reports as not yet
// transferred.
int getRefineLevel(const Item& item) { return findOptionValue(item, OptionId::enhancement).value_or(-1); }

// Choosing the item that is already being refined switches it off. Another item replaces it once
// the player agrees.
void toggleRefine(const Value& param) {
  const auto item = param.object<Item>();
  if (item && getAutoRefineSlot() >= 0 && getAutoRefineSlot() == item->index)
    return stopAutoRefine("Đã tắt tự tinh luyện.");
  if (!isInBag(item)) return say("Không tìm thấy trang bị.");
  const auto begin = [item] {
    // Checked again because the bag may have changed while the question was open.
    if (!checkInBag(item)) return;
    // Must come before the slot is set, which it clears. It also forgets the last request, so the
    // new item isn't judged by the old one.
    stopAutoRefine("");
    setAutoRefineSlot(item->index);
    say("Đã bật tự tinh luyện.");
    refineStep(item);
  };
  // priceOf() needs a valid level, so an invalid one skips the question.
  const int level = getRefineLevel(*item);
  if (level < 0 || level >= int(enhanceSteps.size())) return begin();  // refineStep() tells the player why not
  const auto price = KavroUtil::groupDigits(priceOf(*item, level).money) + (isOfBeast(*item) ? " lượng" : " yên");
  GameCanvas::askFirst(text(bilingual("Tự tinh luyện ", "Enhance "), item->template_->name,
                            bilingual(" cho tới khi hết thạch hoặc hết tiền? Lần đầu tốn ",
                                      " until the crystals or the money are used up? The first time costs "),
                            price, bilingual(", cấp sau đắt hơn.", ", later levels more.")),
                       begin);
}

void toggleGemRefine(const Value& param) {
  const auto gem = param.object<Item>();
  if (gem && getAutoGemSlot() >= 0 && getAutoGemSlot() == gem->index) return stopAutoGem("Đã tắt tự luyện ngọc.");
  const int id = isInBag(gem) ? gem->template_->templateId : -1;
  if (!ItemId::isGem(id) || gem->upgrade < 2) return say("Chỉ tự luyện ngọc ID 652-655 từ cấp 2.");
  if (gem->upgrade >= highestGemLevel) return say("Ngọc đã đạt cấp tối đa.");
  const auto begin = [gem] {
    if (!checkInBag(gem)) return;
    stopAutoGem("");
    setAutoGemSlot(gem->index);
    // The run ends once the gem is above this level: begun at 5, it stops at 6.
    tab<State>().gemStartLevel = gem->upgrade;
    say("Đã bật tự luyện ngọc lên 1 cấp.");
    gemStep(gem);
  };
  int best = 0;
  // Finds the highest level among the gems that would be used up, so the question can name it. 0
  // means there are none.
  for (auto& fed : gemsToFeed(gem, gem->upgrade - 1)) best = std::max(best, fed->upgrade);
  if (best == 0) return begin();  // gemStep() tells the player why not
  GameCanvas::askFirst(
      text(bilingual("Luyện ", "Refine "), gem->template_->name, bilingual(" lên cấp ", " to level "), gem->upgrade + 1,
           bilingual(" bằng các ngọc khác trong hành trang, tới cấp ", " with the other gems in the bag, up to level "),
           best, "?"),
      begin);
}
}  // namespace GameScr
