/*
 * Places the box with item details over the messages window and handles its input. ShowItem stores
 * the area to stand beside and passes a copy of the item to GameScr, which holds the shown item
 * and its scroll. box() works out the rectangle anew for painting and for the tap test, so both
 * agree even after the screen size changes.
 */
#include "social/messages/item_detail.h"

#include <algorithm>

#include "panel/items/item_info.h"
#include "panel/panel_state.h"
#include "platform/mGraphics.h"
#include "social/TinNhan.h"
#include "social/messages/views.h"
#include "ui/GameCanvas.h"
#include "ui/Key.h"
#include "ui/Scroll.h"
#include "ui/direction_keys.h"
#include "world/items/Item.h"

namespace {
constexpr int widest = 220, highest = 185, margin = 6;

struct State {
  Area beside;
};

Area box() {
  const auto& beside = tab<State>().beside;
  const int w = std::min(widest, GameCanvas::width - 2 * margin),
            h = std::min(highest, GameCanvas::height - 2 * margin);
  if (beside.w == 0) return {(GameCanvas::width - w) / 2, (GameCanvas::height - h) / 2, w, h};
  // Centred over the area, then pushed back onto the screen. On a screen 320 wide, an area at x
  // 100 with width 40 gives 120 - 110 = 10, within the limits 6 and 94. The width was cut to the
  // screen first, which keeps the lower limit of the clamp below the upper one.
  return {std::clamp(beside.x + beside.w / 2 - w / 2, margin, GameCanvas::width - margin - w),
          std::max(margin, beside.y - h - margin), w, h};
}

bool isOpen() { return GameScr::getIsTinNhanPanel() && GameScr::getShownItem(); }
void paint(mGraphics& g) { GameScr::paintItemInfo(g, box()); }

bool handle() {
  auto& scroll = GameScr::getDetailScroll();
  const bool isTappedBeside = GameCanvas::isPointerClick() && GameCanvas::isPointerJustRelease() && !box().isHeld();
  if (isTappedBeside || keys::take(Key::RIGHT_SOFT)) {
    GameCanvas::consumeTap();
    GameScr::setIsItemInfoOpen(false);
    return true;
  }
  scroll.updateKey();
  scroll.updatePos();
  // The keys are cleared only after the scroll has read them. Left set, they would also act on
  // what lies under the box.
  GameCanvas::clearKeyPressed();
  GameCanvas::clearKeyHold();
  return true;
}

const MessageOverlays rows{{MessageOverlays::Detail, "item detail", isOpen, paint, handle}};
}  // namespace

namespace TinNhan {
void ShowItem(const Ref<Item>& item, const Area& beside) {
  // The change to expires below must not reach the player's real item, so it is made on a copy.
  auto shown = item->clone();
  if (shown->expires == 0) shown->expires = -1;  // with 0, showItemInfo() would request the details
  tab<State>().beside = beside;
  GameScr::showItemInfo(shown);
}
Ref<Item> GetShownItem() { return GameScr::getIsTinNhanPanel() ? GameScr::getShownItem() : nullptr; }
}  // namespace TinNhan
