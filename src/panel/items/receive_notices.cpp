/*
 * Decides whether a toast about gains may appear now, from a hide setting read from storage on
 * first use and the time of the last toast of the same kind.
 */
#include "panel/items/receive_notices.h"

#include <optional>

#include "platform/RMS.h"
#include "platform/mSystem.h"
#include "tabs/tab.h"

namespace {
constexpr int gainPauseMs = 1500, receivePauseMs = 500;

struct State {
  enum { outlivesLogin };
  std::optional<bool> isHidden;
  std::int64_t lastGain = 0, lastReceive = 0;
};

std::string record() { return ClientManager::tabKey("HideReceiveNotice"); }

bool allow(std::int64_t& last, int pauseMs) {
  const auto now = mSystem::currentTimeMillis();
  // A refused toast leaves last as it is, so a steady stream still gets through: with a pause of
  // 500 ms, calls at 1000, 1300 and 1600 pass, fail and pass. If the clock was set back (now <
  // last), the toast is allowed.
  if (GameScr::getHideReceiveNotice() || (now >= last && now - last < pauseMs)) return false;
  last = now;
  return true;
}
}  // namespace

namespace GameScr {
bool getHideReceiveNotice() {
  auto& hidden = tab<State>().isHidden;
  if (!hidden) hidden = RMS::loadInt8(record()) == 1;
  return *hidden;
}
void setHideReceiveNotice(bool hide) {
  tab<State>().isHidden = hide;
  RMS::saveInt8(record(), hide);
}
bool allowGainNotice() { return allow(tab<State>().lastGain, gainPauseMs); }
bool allowReceiveNotice() { return allow(tab<State>().lastReceive, receivePauseMs); }
}  // namespace GameScr
