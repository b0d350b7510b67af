/*
 * Builds a list of captions and functions from what is running at that moment, and offers it both
 * as an ordinary menu and as small buttons on the HUD. The list is never stored. The buttons know
 * only their captions, so a tap is matched against a newly built list. The flag that shows the
 * buttons is shared by the tabs and is cleared when a tab is left.
 */
#include "screen/menu/quick_menu.h"

#include <algorithm>

#include "auto/Handle.h"
#include "auto/glory/AutoGlory.h"
#include "auto/modes/AutoLatHinh.h"
#include "auto/modes/AutoTimBoss.h"
#include "auto/modes/Buff.h"
#include "auto/modes/Hunt.h"
#include "auto/npc_menu.h"
#include "auto/quests/As10.h"
#include "auto/quests/AutoNVHN.h"
#include "auto/quests/AutoTaThu.h"
#include "base/text.h"
#include "game/shop/open_shop.h"
#include "panel/GameScr.h"
#include "platform/mResources.h"
#include "screen/hud/hud_areas.h"
#include "tabs/moments.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "ui/Menu.h"
#include "ui/pieces.h"
#include "world/characters/Char.h"
#include "world/kinds.h"

namespace {
// A plain function pointer, so a lambda used here can't capture anything.
struct Entry {
  std::string caption;
  void (*run)();
};

void endGroupHunt() {
  Handle::EndAuto();
  InfoMe::showSystemMessage("Đã dừng tàn sát nhóm. Gõ tsn để theo lại.");
}

std::vector<Entry> entries() {
  std::vector<Entry> all;
  const auto add = [&](const std::string& caption, bool isOn, void (*toggle)()) {
    all.push_back({text(caption, ": ", isOn ? mResources::on : mResources::off), toggle});
  };
  const auto hunt = Handle::GetRunning<Hunt>();
  // Exactly one of these three rows is added. AutoGlory is tested first, so its row wins even if a
  // Hunt is running. A hunt in a group gets endGroupHunt, which also tells the player how to join
  // again.
  if (AutoGlory::IsRunning()) add(mResources::fame, true, Hunt::Toggle);
  else if (hunt && hunt->isInGroup()) add(mResources::groupHunt, true, endGroupHunt);
  else add(mResources::hunt, bool(hunt), Hunt::Toggle);
  // This row exists only while As10 runs, and choosing it ends that run.
  if (As10::IsRunning()) all.push_back({"NV10", [] { Handle::Finish(""); }});
  add("NVHN", AutoNVHN::IsRunning(), AutoNVHN::Toggle);
  add("NVTT", AutoTaThu::IsRunning(), AutoTaThu::Toggle);
  add(mResources::seekBoss, AutoTimBoss::IsSearching(), AutoTimBoss::Toggle);
  if (Char::ownChar()->getClassId() == ClassId::healer) add("Buff", Buff::IsLeaderAuto(), Buff::ToggleLeaderAuto);
  all.push_back({"NPC", openNpcMenu});
  all.push_back({mResources::flipCard, AutoLatHinh::OpenMenu});
  all.push_back({mResources::settingsCaption, [] { GameScr::openShop(ShopId::settings); }});
  return all;
}

const At tabLeft(Moment::TabLeft, "quick menu", [] { GameScr::isQuickMenuOpen = false; });
}  // namespace

namespace GameScr {
void openQuickMenu() {
  MyVector<Command> commands;
  for (auto& entry : entries()) commands.addElement(make<Command>(entry.caption, entry.run));
  GameCanvas::getMenu()->startAt(commands);
}

std::vector<std::string> getQuickMenuItems() {
  std::vector<std::string> captions;
  for (auto& entry : entries()) captions.push_back(entry.caption);
  return captions;
}

// The caption contains the state, such as "NVHN: " with the word for on. If the state has changed
// since the button was painted, no entry matches and nothing runs, so an outdated button can't
// switch the wrong way. The buttons close in either case.
void onQuickMenuItem(const std::string& caption) {
  isQuickMenuOpen = false;
  for (auto& entry : entries())
    if (entry.caption == caption) return entry.run();
}

void paintQuickMenu(mGraphics& g) {
  hud::paintSmallButton(g, "Menu", quickMenuButton());
  if (!isQuickMenuOpen) return;
  int index = 0;
  // The place of a button follows from its index, so a row that appears or disappears moves the
  // ones after it.
  for (auto& entry : getQuickMenuItems()) hud::paintSmallButton(g, entry, quickMenuEntry(index++));
}
}  // namespace GameScr
