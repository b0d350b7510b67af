/*
 * Stores the zone list that the server sends and opens the zone panel for it. The list is kept per
 * tab, so accounts in other tabs don't overwrite it.
 */
#include "game/zone_list.h"

#include "Functions/Auto/ClientAutoFlow.h"
#include "app/tab.h"
#include "game/GameScr.h"
#include "game/panel_state.h"
#include "game/panels.h"
#include "game/soft_keys.h"
#include "map/TileMap.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "platform/mResources.h"
#include "ui/InfoDlg.h"

namespace {
constexpr int chooseAction = 11067, closeAction = 11021;

struct State {
  Array<GameScr::Zone> zones;
};

void onZoneList(Message& m) {
  InfoDlg::hide();
  const int count = m.reader().readByte();
  // With no zones, the previous list stays and no panel opens.
  if (count <= 0) return;
  auto& zones = tab<State>().zones = Array<GameScr::Zone>(count);
  for (auto& zone : zones) {
    zone.players = m.reader().readByte();
    zone.parties = m.reader().readByte();
  }
  // Asked after the list is stored, so getZones() already returns the new zones; true means no
  // panel opens.
  if (ClientAutoFlow::OnZoneList()) return;
  GameScr::setIsZonePanel(true);
  GameScr::setItemSelect(TileMap::getZoneId());
  GameScr::setPopupSize(175, 200);
  auto screen = GameScr::instance();
  screen->left = make<Command>(mResources::select, chooseAction);
  screen->center = make<Command>("", chooseAction);
  screen->right = GameScr::softKey(closeAction);
}

const Incoming rows(Family::Main, {{36, onZoneList}});
}  // namespace

const Array<GameScr::Zone>& GameScr::getZones() { return tab<State>().zones; }
