#include "game/panel/soft_keys.h"

#include <algorithm>

#include "app/GameCanvas.h"
#include "game/fight/revival.h"
#include "game/hud/hud_images.h"
#include "game/screen/GameScr.h"
#include "login/LoginScr.h"
#include "platform/mResources.h"
#include "ui/Command.h"
#include "ui/Menu.h"
#include "ui/mScreen.h"

namespace {
constexpr int menuAction = 11000, nextFocusAction = 11001, closeAction = 11021, sortAction = 110221;

std::string captionOf(int action) {
  namespace r = mResources;
  switch (action) {
    case menuAction: return r::menu;
    case closeAction: return r::close;
    case sortAction: return r::sort;
    case GameScr::downAction: return r::deathMenu[0];
    default: return "";
  }
}
}  // namespace

namespace GameScr {
Ref<Command> softKey(int action) {
  auto command = make<Command>(captionOf(action), action);
  if (action == menuAction) command->icon = hud::menu;
  return command;
}

void placeKeys(const Ref<Command>& left, const Ref<Command>& center, const Ref<Command>& right) {
  if (GameCanvas::width < 320) return;
  constexpr int accounts = 64;  // their strip has the corner
  const int w = mScreen::commandWidth, rightX = std::min(88, GameCanvas::halfWidth - accounts - w);
  const auto place = [](const Ref<Command>& key, int x) {
    if (key) key->setPos(GameCanvas::halfWidth + x, GameCanvas::height - 26);
  };
  place(left, -160);
  place(center, std::min(-35, rightX - w - 2));
  place(right, rightX);
}

void showWorldKeys() {
  const auto screen = instance();
  screen->left = GameCanvas::isTouch ? nullptr : softKey(menuAction);
  screen->center = isOwnCharDown() ? softKey(downAction) : nullptr;
  screen->right = softKey(nextFocusAction);
}

void openGeneralMenu() {
  MyVector<Command> entries;
  entries.addElement(make<Command>(mResources::mapMenu[0], 110002));
  entries.addElement(make<Command>(mResources::mapMenu[1], 1100032));
  entries.addElement(make<Command>(mResources::mapMenu[2], 1100033));
  entries.addElement(make<Command>(mResources::luckyWheel, 1100034));
  entries.addElement(make<Command>(mResources::configuration, LoginScr::getInstance(), 1006));
  GameCanvas::getMenu()->startAt(entries);
}
}  // namespace GameScr
