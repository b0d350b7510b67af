#include "game/people/zone_list.h"

#include "net/Message.h"
#include "net/incoming.h"
#include "panel/InfoDlg.h"
#include "panel/Panel.h"
#include "requests/Service.h"
#include "requests/commands.h"
#include "tabs/tab.h"
#include "world/items/Item.h"

namespace {
struct State {
  Array<GameScr::Zone> zones;
  Ref<Item> requestScroll, listScroll;  // the scrolls used for the last request and for the shown list, or null
  bool isAskedByPlayer = false;         // true: the player has asked for the list, not automatic play
  std::int64_t hiddenUntil = 0;  // a list that comes earlier is for automatic play, so don't show it; 0: none awaited
};

void onZoneList(Message& m) {
  InfoDlg::hide();
  const int count = m.reader().readByte();
  if (count <= 0) return;
  auto& s = tab<State>();
  auto& zones = s.zones = Array<GameScr::Zone>(count);
  for (auto& zone : zones) {
    zone.players = m.reader().readByte();
    zone.parties = m.reader().readByte();
  }
  if (std::exchange(s.hiddenUntil, 0) > steadyMs()) return;
  // If the player hasn't asked for the list, this may be a late reply to automatic play: keep the open panel.
  if (!std::exchange(s.isAskedByPlayer, false) && GameScr::isAnyPanelOpen()) return;
  s.listScroll = std::exchange(s.requestScroll, nullptr);
  GameScr::openZonePanel();
}

const Incoming rows({{Cmd::ZoneList, onZoneList}});
}  // namespace

namespace GameScr {
const Array<Zone>& getZones() { return tab<State>().zones; }
Ref<Item> getZoneScroll() { return tab<State>().listScroll; }

void requestZoneList(const Ref<Item>& scroll) {
  tab<State>().requestScroll = scroll;
  tab<State>().isAskedByPlayer = true;
  Service::GetCurrent()->requestZoneList();
}

void requestZonesInBackground() {
  tab<State>().hiddenUntil = steadyMs() + longestZoneWait;
  Service::GetCurrent()->requestZoneList();
}
bool areZonesAwaited() { return tab<State>().hiddenUntil != 0; }
}  // namespace GameScr
