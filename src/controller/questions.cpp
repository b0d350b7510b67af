// What the server, or another player through it, asks with a yes and a no. Who has left the map meanwhile is not heard.
#include "app/questions.h"

#include <algorithm>
#include <map>
#include <utility>
#include <vector>

#include "app/GameCanvas.h"
#include "auto/own_accounts.h"
#include "auto/screens/AutoPartyPanel.h"
#include "base/environment.h"
#include "base/text.h"
#include "game/character/own_state.h"
#include "game/people/people.h"
#include "game/people/social_state.h"
#include "game/screen/GameScr.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "ui/Command.h"
#include "ui/InfoMe.h"
#include "ui/InputDlg.h"
#include "ui/MsgDlg.h"
#include "ui/TField.h"
#include "world/Char.h"
#include "world/Party.h"

namespace {
Ref<Command> answer(const std::string& caption, std::function<void(Service&)> send) {
  return make<Command>(caption, [send] {
    if (send) send(*Service::GetCurrent());
  });
}
void ask(const std::string& text, std::function<void(Service&)> yes, std::function<void(Service&)> no = nullptr,
         Asker asker = Asker::Others) {
  GameCanvas::askFor(asker, text, answer(mResources::yes, std::move(yes)), answer(mResources::no, std::move(no)));
}
void refuse(Service& service) { service.refuseInvitation(); }

// ---- Other players. Who is refused twice in a row isn't heard for a while, longer each time: nobody keeps a player
// busy by asking, nor does the program of a friend whose party he has left.
constexpr int soonMs = 60000, minuteMs = 60000, firstMinutes = 5;
constexpr std::size_t mostRemembered = 100;

struct Asking {
  std::int64_t refusedAt = -soonMs, unheardUntil = 0;
  int minutes = 0;  // that he wasn't heard last
  std::vector<Weak<Dialog>> open;
  bool isOver() const {
    const bool isAsking = std::ranges::any_of(open, [](auto& dialog) { return bool(dialog.get()); });
    return !isAsking && steadyMs() >= std::max(unheardUntil, refusedAt + againMs());
  }
  std::int64_t againMs() const { return std::max<std::int64_t>(soonMs, 3LL * minutes * minuteMs); }
};
struct State {
  Weak<InputDlg> asked;
  std::map<int, Asking> others;  // by character
};

void noteRefusal(int charId, const std::string& name) {
  if (tabOf(name) >= 0) return;
  auto& other = tab<State>().others[charId];
  const auto now = steadyMs();
  if (now - std::exchange(other.refusedAt, now) >= other.againMs()) return void(other.minutes = 0);
  other.minutes = other.minutes > 0 ? 2 * other.minutes : firstMinutes;
  other.unheardUntil = now + std::int64_t{minuteMs} * other.minutes;
  for (auto& dialog : std::exchange(other.open, {})) GameCanvas::closeDialog(dialog.get());
  InfoMe::showSystemMessage(text("Trong ", other.minutes, " phút tới, lời mời của ", name, " không hiện nữa."));
}

void askFrom(int charId, const std::string& name, const std::string& question, std::function<void(Service&)> yes,
             std::function<void(Service&)> no) {
  auto& others = tab<State>().others;
  if (others.size() > mostRemembered) std::erase_if(others, [](auto& other) { return other.second.isOver(); });
  auto& other = others[charId];
  if (steadyMs() < other.unheardUntil) return;
  ask(text(name, " ", question), std::move(yes), [=](Service& service) {
    noteRefusal(charId, name);
    if (no) no(service);
  });
  std::erase_if(other.open, [](auto& dialog) { return !dialog.get(); });
  other.open.push_back(GameCanvas::getMsgDlg());
}

template <const std::string& question, void (Service::*accept)(int charId), bool isRefused = false>
void onPlayerAsks(Message& m) {
  const auto player = GameScr::findCharInMap(m.reader().readInt());
  if (!player) return;
  const int id = player->charId;
  askFrom(
      id, player->name, question, [id](Service& service) { (service.*accept)(id); }, isRefused ? refuse : nullptr);
}

void onQuestion(Message& m) {
  const int id = m.reader().readByte();
  ask(
      m.reader().readUTF(), [id](auto& service) { service.answerQuestion(id); },
      [](auto& service) { service.answerQuestion(0); }, Asker::Server);
}

void onInputAsked(Message& m) {
  const auto prompt = m.reader().readUTF();
  auto& last = tab<State>().asked;
  GameCanvas::closeUntyped(last.get());
  const auto dialog = make<InputDlg>();
  last = dialog;
  const auto reply = [id = m.reader().readShort()] {
    Service::GetCurrent()->replyInput(id, GameCanvas::getInputDlg()->field->text);
    GameCanvas::endDialog();
    awaited::begin(awaited::Question);
  };
  dialog->setInfo(prompt, make<Command>(mResources::agree, reply), TField::INPUT_ANY);
  dialog->isOfPlace = false;
}

void onPartyInvitation(Message& m) {
  const int inviter = m.reader().readInt();
  const auto name = m.reader().readUTF();
  if (AutoPartyPanel::OnInvitation(inviter, name)) return;
  askFrom(
      inviter, name, mResources::invitesToParty, [=](auto& service) { service.acceptPartyInvitation(inviter); },
      [=](auto& service) { service.declinePartyInvitation(inviter); });
}

void onClanInvitation(Message& m) {
  const auto player = GameScr::findCharInMap(m.reader().readInt());
  if (!player) return;
  const auto question = mResources::format(mResources::invitesToClan, m.reader().readUTF());
  const int id = player->charId;
  askFrom(
      id, player->name, question, [id](auto& service) { service.acceptClanInvitation(id); }, refuse);
}

void onClanApplication(Message& m) {
  if (GameScr::getAllowClanRequests())
    onPlayerAsks<mResources::asksToJoinClan, &Service::acceptClanApplication, true>(m);
}

void onClanWar(Message& m) {
  ask(mResources::format(mResources::invitesToClanWar, m.reader().readUTF()),
      [](auto& service) { service.acceptClanWarInvitation(); });
}

const Incoming rows(Family::Main, {{43, onPlayerAsks<mResources::invitesToTrade, &Service::acceptTrade, true>},
                                   {65, onPlayerAsks<mResources::challengesYou, &Service::acceptFight>},
                                   {79, onPartyInvitation},
                                   {92, onInputAsked},
                                   {99, onPlayerAsks<mResources::challengesYouInArena, &Service::acceptArenaChallenge>},
                                   {106, onPlayerAsks<mResources::challengesYouAndClan, &Service::acceptClanChallenge>},
                                   {107, onQuestion}});
const Incoming characterRows(Family::Minus30, {{-63, onClanInvitation}, {-61, onClanApplication}});
const Incoming dataRows(Family::Minus28, {{-70, onClanWar}});
}  // namespace
