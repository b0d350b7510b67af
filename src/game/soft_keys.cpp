/*
 * Builds the commands for the soft keys of the game screen and its panels. softKey looks an action
 * up in a table of captions and makes a new command for it. showWorldKeys uses it to fill the
 * screen's three keys, while placeKeys moves keys that already exist, and openGeneralMenu starts a
 * menu with entries of its own.
 */
#include "game/soft_keys.h"

#include <array>

#include "app/GameCanvas.h"
#include "game/GameScr.h"
#include "game/hud_images.h"
#include "game/revival.h"
#include "platform/mResources.h"
#include "ui/Command.h"
#include "ui/LoginScr.h"
#include "ui/Menu.h"
#include "ui/mScreen.h"

namespace {
struct Key {
  int action;
  std::string caption;
};

// Built anew on each call, so the captions are those that mResources holds at that moment.
std::vector<Key> keys() {
  namespace r = mResources;
  std::vector<Key> all{{11000, r::menu},        {11001, ""},
                       {11002, r::agree},       {11003, r::addPoint},
                       {11006, r::addPoint},    {5043, r::addPoint},
                       {5053, r::addPoint},     {11021, r::close},
                       {11022, r::select},      {11024, r::dropOnGround},
                       {11025, r::close},       {11026, r::use},
                       {11032, r::lockTrade},   {11033, r::agree},
                       {11036, r::transferXu},  {11038, r::deathMenu[0]},
                       {14010, r::clanMenu[3]}, {110221, r::sort},
                       {110244, r::split},      {2003, r::equipmentSet2}};
  // For captions that many actions share. Each action number should stay unique in the table,
  // because softKey returns the first match.
  const auto add = [&](const std::string& caption, std::initializer_list<int> actions) {
    for (int action : actions) all.push_back({action, caption});
  };
  add(r::select, {11027, 11028, 11029});
  add(r::putBack, {11034, 11035, 11037, 14014, 339, 340, 343, 402});
  add(r::buy, {11005, 11008, 11010, 11012, 11014, 11016, 11018, 11020, 13002, 14019, 14022});
  add(r::view, {11004, 11007, 11009, 11011, 11013, 11015, 11019, 11023, 11030, 13001, 14018, 14023});
  return all;
}
}  // namespace

namespace GameScr {
Ref<Command> softKey(int action) {
  for (auto& key : keys()) {
    if (key.action != action) continue;
    auto command = make<Command>(key.caption, action);
    if (action == 11000) command->icon = hud::menu;
    // This key gets a fixed place, centered and 26 pixels above the bottom edge. The others keep
    // the position that the command starts with until somebody places them.
    if (action == 2003) command->setPos((GameCanvas::width - mScreen::commandWidth) / 2, GameCanvas::height - 26);
    return command;
  }
  return nullptr;
}

// Null keys are skipped, and on a screen narrower than 320 no key is moved.
void placeKeys(const Ref<Command>& left, const Ref<Command>& center, const Ref<Command>& right) {
  if (GameCanvas::width < 320) return;
  constexpr int accounts = 64;  // their strip has the corner
  // The x values count from the middle of the screen. If commandWidth is 70, a width of 320 gives
  // min(88, 160 - 64 - 70) = 26, so the right key ends 64 pixels before the edge. At a width of
  // 480 the limit of 88 applies.
  const int w = mScreen::commandWidth, rightX = std::min(88, GameCanvas::halfWidth - accounts - w);
  const auto place = [](const Ref<Command>& key, int x) {
    if (key) key->setPos(GameCanvas::halfWidth + x, GameCanvas::height - 26);
  };
  place(left, -160);
  // Keeps at least 2 pixels between the center key and the right one. With a width of 70 and
  // rightX 26, it moves from -35 to -46.
  place(center, std::min(-35, rightX - w - 2));
  place(right, rightX);
}

void showWorldKeys() {
  const auto screen = instance();
  // Sets all three keys, with null where none applies, so that nothing remains from a panel. A
  // touch screen gets no menu key, and the center key is there only while the character is down.
  screen->left = GameCanvas::isTouch ? nullptr : softKey(11000);
  screen->center = isOwnCharDown() ? softKey(downAction) : nullptr;
  screen->right = softKey(11001);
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
