/*
 * Asks the server for the list of bosses and shows its entries in turn on a banner. update() sends
 * a poll while the session is connected; the answer arrives in read(), which replaces the list and
 * notes the time. paint() picks an entry by the clock and counts down from that time. The polls
 * also reveal a dead connection, through the count of received bytes. All of this state belongs to
 * the current tab.
 */
#include "screen/hud/BossNotice.h"

#include <algorithm>
#include <stdexcept>
#include <utility>
#include <vector>

#include "base/base.h"
#include "net/Message.h"
#include "net/Session_ME.h"
#include "net/incoming.h"
#include "platform/KavroUtil.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "requests/commands.h"
#include "screen/hud/Info.h"
#include "screen/hud/status_bar.h"
#include "social/messages/layout.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "ui/Menu.h"
#include "ui/Paint.h"
#include "ui/hud_images.h"
#include "ui/pieces.h"

namespace {
// A list stays valid for four polling periods, so the banner survives a few missed answers.
constexpr int pollMs = 3000, keepMs = 12000, msPerEntry = 4000;
// After this many polls (a minute) without any data from the server, the connection counts as lost. This only applies
// if the server has answered a poll before.
constexpr int mostUnanswered = 20;
constexpr int mostEntries = 120;
constexpr int widest = 150, narrowest = 80, height = 27;

struct Entry {
  std::string title, place;
  bool isRunning = false;
  int secondsToStart = 0;
};
struct State {
  std::vector<Entry> entries;
  std::int64_t nextPoll = 0, receivedAt = 0;
  std::int64_t receivedBytesAtLastPoll = 0;
  int unanswered = 0;
  bool isAnswering = false;
};

void read(myReader& in) {
  const int count = in.readUnsignedByte();
  if (count > mostEntries) throw std::runtime_error("Too many boss notices");
  // The entries are read into a local list first. If reading throws halfway, the old list and its
  // time remain.
  std::vector<Entry> entries;
  entries.resize(std::size_t(count));
  for (auto& e : entries) {
    e.title = in.readUTF();
    e.isRunning = in.readBoolean();
    e.secondsToStart = in.readInt();
    e.place = in.readUTF();
  }
  auto& s = tab<State>();
  s.entries = std::move(entries);
  s.receivedAt = mSystem::currentTimeMillis();
  s.isAnswering = true;
}
const Incoming rows({{Cmd::BossNotices, [](Message& m) { guard("[BOSS NOTICE] ", [&] { read(m.reader()); }); }}});

// Runs once for each poll. It compares the total of received bytes with the total at the poll
// before, so data of any kind counts as a sign of life, not just a boss list.
void detectSilentServer(State& s) {
  const auto session = Session_ME::GetCurrent();
  const bool isSilent =
      std::exchange(s.receivedBytesAtLastPoll, session->getReceivedBytes()) == session->getReceivedBytes();
  s.unanswered = isSilent && s.isAnswering ? s.unanswered + 1 : 0;
  if (s.unanswered < mostUnanswered) return;
  // Starts the count again, so that the same silence doesn't mark the connection at the next poll,
  // too.
  s.unanswered = 0;
  session->markConnectionLost();
}
// The next connection must answer a poll itself before its silence counts.
const At linkEnded(Moment::ConnectionEnded, "boss notices", [] { tab<State>().isAnswering = false; });

std::string statusText(const Entry& e, std::int64_t sinceMs) {
  using KavroUtil::twoDigits;
  if (e.isRunning) return "Đang diễn ra...";
  // The server's seconds count from the arrival of the list: 125 seconds, seen 5000 ms later,
  // leave 120, shown as 02:00. The countdown stops at 00:00.
  const int left = int(std::max<std::int64_t>(0, e.secondsToStart - sinceMs / 1000));
  return text("Sắp tới ", e.place, " (", twoDigits(left / 60), ":", twoDigits(left % 60), ")");
}

Area banner() {
  const auto room = GameScr::topRoom();
  // The width that remains can be small or even negative; isShown() then hides the banner.
  const int x = std::max(room.x, TinNhan::GetFreeLeft());
  return {x, room.y + 3, std::min(widest, room.x + room.w - x), height};
}
}  // namespace

namespace BossNotice {
void update() {
  auto& s = tab<State>();
  const auto now = mSystem::currentTimeMillis();
  if (now < s.nextPoll || !Session_ME::GetCurrent()->isConnected()) return;
  s.nextPoll = now + pollMs;
  // Checked before the new request goes out, so the previous one has had a whole period for its
  // answer.
  detectSilentServer(s);
  Service::GetCurrent()->requestBossNotices();
}

bool isShown() {
  const auto& s = tab<State>();
  return !s.entries.empty() && mSystem::currentTimeMillis() - s.receivedAt <= keepMs && banner().w >= narrowest;
}

bool covers(const Area& place) {
  const auto own = banner();
  return isShown() && own.x < place.x + place.w && place.x < own.x + own.w && own.y < place.y + place.h;
}

// The banner isn't painted while the ticker runs, a toast is in its place or a menu is open.
void paint(mGraphics& g) {
  const auto place = banner();
  if (!isShown() || Info::getCurrent() || InfoMe::covers(place, GameScr::toastRoom()) ||
      GameCanvas::getMenu()->isShowing)
    return;
  const auto& s = tab<State>();
  const auto now = mSystem::currentTimeMillis(), since = now - s.receivedAt;
  // The clock alone chooses the entry, so the index stays in range when a new list has another
  // length. If now / 4000 is 1000, a list of three shows entry 1. isShown() has ruled out an empty
  // list.
  const auto& entry = s.entries[std::size_t(now / msPerEntry) % s.entries.size()];
  hud::paintFitted(g, hud::bossBanner, place);
  auto& font = *mFont::style10;
  const int width = place.w - 8, middle = place.x + place.w / 2;
  font.drawString(g, hud::shortened(entry.title, font, width), middle, place.y + 1, mFont::CENTER);
  Paint::paintShrunkToFit(g, mFont::style11, statusText(entry, since), middle, place.y + 14, width);
}
}  // namespace BossNotice
