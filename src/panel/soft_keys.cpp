#include "panel/soft_keys.h"

#include <algorithm>
#include <utility>

#include "game/clan/clan_panel.h"
#include "game/events/Ranking.h"
#include "game/events/activities.h"
#include "game/events/auction_panel.h"
#include "game/events/gift_codes.h"
#include "game/events/welfare.h"
#include "game/fight/focus.h"
#include "game/fight/revival.h"
#include "game/goods/lucky_wheel.h"
#include "game/shop/shop_groups.h"
#include "game/tasks/task_panel.h"
#include "game/workshop/workshop_menu.h"
#include "game/world_map/MapScr.h"
#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "panel/pinned_panel.h"
#include "platform/mResources.h"
#include "screen/menu/game_menu.h"
#include "tabs/moments.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "ui/mScreen.h"

namespace {
// If the caption is the same, keeps the old command object, because the player may be pressing its button.
void keepButton(Ref<Command>& key, const Ref<Command>& before) {
  if (!key || !before || key == before || key->caption != before->caption) return;
  before->run = key->run;
  before->param = key->param;
  key = before;
}

bool hasWorldKeys(const mScreen& screen) {
  // In the centre, a key without a caption counts as none, because a new screen begins with nextFocusKey() there.
  const auto& center = screen.center;
  const bool isCenter =
      GameScr::isOwnCharDown() ? GameScr::isRevivalCommand(center) : !center || center->caption.empty();
  return !screen.left && isCenter && screen.right && screen.right->run == GameScr::nextFocus;
}
}  // namespace

namespace GameScr {
Ref<Command> closeKey() { return make<Command>(mResources::close, closePinnedPanel); }
Ref<Command> nextFocusKey() { return make<Command>("", nextFocus); }

void placeKeys(const Ref<Command>& left, const Ref<Command>& center, const Ref<Command>& right) {
  constexpr int accountStripWidth = 64;
  const int w = mScreen::commandWidth, rightX = std::min(88, GameCanvas::halfWidth - accountStripWidth - w);
  const auto place = [](const Ref<Command>& key, int x) {
    if (key) key->setPos(GameCanvas::halfWidth + x, GameCanvas::height - 26);
  };
  place(left, -160);
  place(center, std::min(-35, rightX - w - 2));
  place(right, rightX);
}

void showWorldKeys() {
  const auto screen = instance();
  screen->left = nullptr;
  screen->center = isOwnCharDown() ? make<Command>(mResources::deathMenu[0], openRevivalMenu) : nullptr;
  screen->right = nextFocusKey();
}

void updateSoftKeys() {
  const auto screen = instance();
  if (!isAnyPanelOpen()) {
    if (!hasWorldKeys(*screen)) showWorldKeys();
    return;
  }
  const auto& panels = Panel::opened();
  const auto panel = std::ranges::find_if(panels, [](auto each) { return each->row.setKeys != nullptr; });
  if (panel == panels.end()) return;
  const auto left = std::exchange(screen->left, nullptr), center = std::exchange(screen->center, nullptr);
  (*panel)->row.setKeys();
  keepButton(screen->left, left);
  keepButton(screen->center, center);
}

const At itemLost(Moment::ItemLost, "item keys", updateSoftKeys);

void openGeneralMenu() {
  GameCanvas::showMenu({{mResources::mapMenu[0], openWorldMap},
                        {mResources::mapMenu[1], openTaskPanel},
                        {mResources::mapMenu[2], openClanMenu},
                        {mResources::luckyWheel, [] { openLuckyWheel(0); }},
                        {mResources::configuration, showOptionsMenu},
                        {"Phúc lợi", openWelfare},
                        {"Hoạt động", openActivities},
                        {"Đấu giá", openAuction},
                        {"Gift code", openGiftCode},
                        {mResources::rankings, Ranking::Open},
                        {"Cửa hàng", openStoreMenu},
                        {"Lò rèn", openWorkshopMenu}});
}
}  // namespace GameScr
