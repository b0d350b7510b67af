#include "requests/awaited.h"

#include <algorithm>
#include <vector>

#include "base/environment.h"
#include "platform/bilingual.h"
#include "platform/mResources.h"
#include "requests/commands.h"
#include "requests/reply_timeout.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "ui/InfoMe.h"
#include "ui/MsgDlg.h"
#include "ui/canvas_dialogs.h"

namespace {
using namespace awaited;

struct ExpectedReply {
  Kind kind;
  Cmd reply;
};
constexpr ExpectedReply expectedReplies[] = {
    {Purchase, Cmd::MoreOfItem},  {Purchase, Cmd::Buy},        {Purchase, Cmd::Market},
    {Work, Cmd::RefineForXu},     {Work, Cmd::RefineForYen},   {Work, Cmd::Upgrade},
    {Work, Cmd::Split},           {Work, Cmd::Transfer},       {Work, Cmd::Gems},
    {Work, Cmd::Transform},       {Card, Cmd::Cards},          {Member, Cmd::PartyMembers},
    {Member, Cmd::LeaveParty},    {Member, Cmd::PartyLeader},  {Points, Cmd::PotentialPoints},
    {Points, Cmd::Skills},        {ClanOrder, Cmd::ClanGoods}, {ClanOrder, Cmd::ClanInfo},
    {ClanOrder, Cmd::ClanBudget}, {SortedBag, Cmd::SortBag}};

// Alerts, speech, questions, menus, map changes: each of these messages is the result of a request or its refusal, and
// no other reply will follow. So it ends all waits except SortedBag.
constexpr Cmd otherReplies[] = {
    Cmd::Alert,       Cmd::MapEntry,   Cmd::MapChange,     Cmd::TitledPanel, Cmd::ServerMenuChoice,
    Cmd::NpcSpeech,   Cmd::NpcOptions, Cmd::NpcMenu,       Cmd::TitledText,  Cmd::WebLink,
    Cmd::TextMessage, Cmd::Close,      Cmd::ServerMenu,    Cmd::Input,       Cmd::Question,
    Cmd::NpcRows,     Cmd::GiveToClan, Cmd::SystemMessage, Cmd::LoadingDone};

// The toast that the player gets when the wait is over. Silent: none. Unanswered: the server hasn't replied. Closed:
// the character can't enter the other map.
enum Ending { Silent, Unanswered, Closed };
struct PendingRequest {
  Kind kind;
  int slot;
  std::int64_t until;
  Ending ending;
  bool isOver() const { return steadyMs() >= until; }
  void endWith(Ending how, int ms = 0) { until = std::min(until, steadyMs() + ms), ending = how; }
};
struct State {
  std::vector<PendingRequest> pendingRequests;
};
auto& pendingRequests() { return tab<State>().pendingRequests; }

constexpr int afterToastMs = 500;  // time for the reply after a toast, because the toast may have been the refusal
// Chat text is held back for this time after the player has chosen a menu entry, because it may be meant for an input
// box that the server is about to open. The time is short, because most choices don't lead to one.
constexpr int questionMs = 2000;

void reportEnding(Ending ending) {
  if (ending == Unanswered)
    InfoMe::showSystemMessage(bilingual("Máy chủ chưa trả lời.", "The server hasn't answered."));
  if (ending == Closed) InfoMe::showSystemMessage(bilingual("Hiện chưa vào được.", "You can't get in there now."));
}

void endOverdue() {
  Ending ending = Silent;
  std::erase_if(pendingRequests(), [&](auto& e) {
    if (e.isOver()) ending = std::max(ending, e.ending);
    return e.isOver();
  });
  reportEnding(ending);
}
const At moments[] = {{Moment::TabTick, "answers", endOverdue},
                      {Moment::ConnectionEnded, "answers", [] { pendingRequests().clear(); }}};

}  // namespace

namespace awaited {
bool isPending(Kind kind) {
  return std::ranges::any_of(pendingRequests(), [=](auto& e) { return e.kind == kind && !e.isOver(); });
}
void end(Kind kind) {
  std::erase_if(pendingRequests(), [=](auto& e) { return e.kind == kind; });
}
void begin(Kind kind, int bagSlot) {
  std::erase_if(pendingRequests(), [=](auto& e) { return e.kind == kind && e.slot == bagSlot; });
  const bool isSilent = kind == BagSlot || kind == Question;
  const int timeoutMs = kind == Question ? questionMs : reply_timeout::ms;
  pendingRequests().push_back({kind, bagSlot, steadyMs() + timeoutMs, isSilent ? Silent : Unanswered});
}
bool tryBegin(Kind kind) {
  if (isPending(kind)) return InfoMe::showSystemMessage(mResources::pleaseWait), false;
  begin(kind);
  return true;
}

bool mayChange(int bagSlot) {
  return isPending(SortedBag) ||
         std::ranges::any_of(pendingRequests(), [=](auto& e) { return e.slot == bagSlot && !e.isOver(); });
}
bool isSlotFree(int bagSlot) {
  if (!mayChange(bagSlot)) return true;
  for (auto& e : pendingRequests())
    if (e.slot == bagSlot) e.ending = Unanswered;
  InfoMe::showSystemMessage(mResources::pleaseWait);
  return false;
}
void slotReceived(int bagSlot) {
  std::erase_if(pendingRequests(), [=](auto& e) { return e.slot == bagSlot; });
}

void onMessage(Cmd message) {
  for (auto& answer : expectedReplies)
    if (answer.reply == message) end(answer.kind);
  for (auto& e : pendingRequests()) {
    // Sorting is never refused, and until it is done the content of all slots is unknown.
    if (e.kind == SortedBag) continue;
    if (std::ranges::count(otherReplies, message) > 0) e.endWith(Silent);
    if (message == Cmd::Toast) e.endWith(Silent, afterToastMs);
    // Cmd::Place refuses a map change and puts the character back. Wait a moment, because an alert may still explain
    // it.
    if (message == Cmd::Place && e.kind == Place && !e.isOver()) e.endWith(Closed, afterToastMs);
  }
}
}  // namespace awaited

void GameCanvas::showWaitFor(awaited::Kind kind) {
  startWaitDlgNoCancel();
  getMsgDlg()->isOver = [kind] { return !awaited::isPending(kind); };
}
bool GameCanvas::startWaitFor(awaited::Kind kind) {
  if (!awaited::tryBegin(kind)) return false;
  showWaitFor(kind);
  return true;
}
