// The tab with the mount and its equipment.
#include <algorithm>

#include "base/text.h"
#include "game/character/char_panel.h"
#include "game/character/companion.h"
#include "panel/GameScr.h"
#include "panel/items/item_info.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "ui/Paint.h"
#include "world/SmallImage.h"
#include "world/characters/BodyPainter.h"
#include "world/characters/Char.h"
#include "world/characters/CharPartInfo.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
// Declared early because the table mounts needs it, while takeOff, which it calls, needs mounts.
void takeOffAction(const Value& item);

// Numbers of the two options that fill the bars. Both bars are full at 1000.
constexpr int experienceOption = 65, vitalityOption = 66, fullBar = 1000;
constexpr int wolf = 443, tiger = 523;  // mounts whose picture blinks; mountFrameTable has more

// The arrays are static, so the returned reference stays valid after the call.
const std::array<int, 4>& emptyCells(Char& owner) {
  static constexpr std::array animal{19, 16, 17, 18}, machine{22, 20, 21, 23};
  return owner.isOnMountB() ? machine : animal;
}

// ---- The picture of the mount
int iconOf(Char& owner, const Item& mount) {
  // The cases go from special to general: frames from the part info, then isOnMountB, then the two
  // blinking mounts, and at last the icon of the template.
  const int kind = mount.template_->templateId;
  // True for the last 4 of every 20 ticks.
  const bool isBlinking = GameCanvas::gameTick % 20 > 15;
  if (owner.hasMountPartInfo()) {
    const auto frames = CharPartInfo::mountFrameTable.find(kind);
    const bool hasFrames = frames != CharPartInfo::mountFrameTable.end() && !frames->second.empty();
    // Frame 1 is the usual picture and frame 0 the blink, so at least two frames are needed.
    // Otherwise the template's icon is used.
    if (hasFrames && frames->second[0].size() > 1) return frames->second[0][isBlinking ? 0 : 1];
    return mount.template_->iconId;
  }
  if (owner.isOnMountB()) return parkedMountIcon(owner);
  // The icon after the base is the usual one. Below tier 2, a wolf shows 1802 and blinks with
  // 1801; from tier 2 on, it shows 2081 and blinks with 2080.
  if (kind == wolf) return (mount.tier < 2 ? 1801 : 2080) + !isBlinking;
  if (kind == tiger) return 2061 + !isBlinking;
  return mount.template_->iconId;
}

void paintPicture(mGraphics& g, Char& owner, const Item& mount, const Area& place) {
  const int x = place.x + place.w / 2, y = place.y + place.h / 2;
  // The costume's preview is painted only where the place is higher than 40 pixels. In a smaller
  // one, the icon stands for the mount even if a costume is worn.
  if (owner.costumes[Char::COSTUME_MOUNT].id >= 0 && place.h > 40) return owner.paintEffectMountPreview(g, x, y + 15);
  SmallImage::drawSmallImage(g, iconOf(owner, mount), x, y, 0, mGraphics::CENTER);
}

// ---- Level, experience and vitality
void paintBar(mGraphics& g, const std::string& name, int value, int color, int x, int y) {
  constexpr int width = 85, height = 14;
  mFont::style7->drawString(g, text(name, ":"), x, y, mFont::LEFT);
  g.setColor(Paint::listBackColor);
  g.fillRect(x + 72, y, width, height);
  g.setColor(color);
  // Only the bar is clamped, not the text. A value of 500 fills 42 of 85 pixels; 1200 fills the
  // whole bar but reads "1200/1000".
  g.fillRect(x + 72, y, std::clamp(value, 0, fullBar) * width / fullBar, height);
  g.setColor(0x4E4C4A);
  g.drawRect(x + 72, y, width, height);
  mFont::style10->drawString(g, text(value, "/", fullBar), x + 72 + width / 2, y + 2, mFont::CENTER);
}

void paintState(mGraphics& g, Char& owner, const Ref<Item>& mount, int x, int y) {
  const bool isMachine = owner.isOnMountB();
  // The upgrade counts from 0 and the shown level from 1, so that level 0 is left to mean no
  // mount.
  paintCompanionLine(g, mResources::levelCaption, text(mount ? mount->upgrade + 1 : 0), x, y);
  paintBar(g, isMachine ? mResources::engine : mResources::experience, optionValue(mount, experienceOption),
           Paint::grownColor, x, y + 15);
  paintBar(g, isMachine ? mResources::fuel : mResources::vitality, optionValue(mount, vitalityOption), 0xFF0000, x,
           y + 32);
}

const Array<Ref<Item>>& itemsOf(const Char& owner) { return owner.mountSlots; }

// Everything that sets this tab apart from others of its kind. The methods of CompanionTab do the
// rest and reach the functions above through these pointers.
const CompanionTab mounts{.tab = CharTab::Mount,
                          .items = itemsOf,
                          .emptyCells = emptyCells,
                          .paintPicture = paintPicture,
                          .paintState = paintState,
                          .nameIfEmpty = "Tên thú cưỡi",
                          .takeOff = takeOffAction};

// ---- Taking off
void takeOff(const Ref<Item>& item) {
  // The slot is looked up when the command runs, because the item may have been taken off since
  // the command was made.
  const int slot = mounts.slotOf(item);
  if (slot < 0 || !GameScr::isOwnCharShown()) return;
  // An empty list means that the bag hasn't arrived, since even a bag without items has slots.
  // This is tested before the free slots are counted; otherwise the player would be told that the
  // bag is full.
  if (Char::ownChar()->bag.empty()) return InfoMe::showSystemMessage("Hành trang đang tải. Hãy thử lại.");
  if (Char::countFreeBagSlots() == 0)
    return InfoMe::showSystemMessage("Hành trang đầy, cần một ô trống để tháo trang bị thú cưỡi.");
  Service::GetCurrent()->itemMonToBag(slot);
  // The request only asks the server, and itemMonToBag moves the item later. The selection is
  // cleared at once.
  GameScr::selectCharCell(-1);
}

void takeOffAction(const Value& item) { takeOff(item.object<Item>()); }
// CharTab takes plain functions, so these lambdas without captures pass the calls on to mounts.
const CharTab rows{
    {CharTab::Mount, [](auto& g) { mounts.paint(g); }, [] { mounts.updateKeys(); }, [] { mounts.handle(); }}};
}  // namespace
