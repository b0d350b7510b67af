// Yes/no questions from the server and from other players, and input boxes that the server opens. A question about a
// trade, a duel or joining a clan is ignored if the player who asks has left the map.

#include <utility>

#include "auto/steps/AutoParty.h"
#include "base/text.h"
#include "game/character/own_state.h"
#include "game/people/people.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "requests/commands.h"
#include "social/chat_line.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/InputDlg.h"
#include "ui/MsgDlg.h"
#include "ui/TField.h"
#include "world/Party.h"
#include "world/characters/Char.h"
#include "world/people.h"

namespace {
// Turns invitations and questions into dialogs whose buttons send the reply. ask() builds both
// buttons with answer(), which fetches the service when a button is pressed, not when the question
// arrives. The handlers copy ids out of the message into the callbacks, because the reply is sent
// long after the message has been handled. Questions of the form "player asks something" share
// onPlayerAsks(), and input boxes from the server go through onInputAsked().
Ref<Command> answer(const std::string& caption, std::function<void(Service&)> send) {
  return make<Command>(caption, [send] {
    if (send) send(*Service::GetCurrent());
  });
}
// Without a function for "no", that button is still shown but sends nothing.
void ask(const std::string& text, std::function<void(Service&)> yes, std::function<void(Service&)> no = nullptr,
         Asker asker = Asker::Others) {
  GameCanvas::showQuestion(asker, text, answer(mResources::yes, std::move(yes)), answer(mResources::no, std::move(no)));
}
// Names no player, so it serves for trades, clan invitations and clan applications alike.
void refuse(Service& service) { service.refuseInvitation(); }

struct State {
  // Weak, so remembering the last box doesn't keep it alive after it has been closed.
  Weak<InputDlg> lastInput;
};

template <const std::string& question, void (Service::*accept)(int charId), bool sendsRefusal = false>
void onPlayerAsks(Message& m) {
  const auto player = GameScr::findCharInMap(m.reader().readInt());
  if (!player) return;
  // The callback holds the id instead of the character, so a reply can still be sent if the player
  // leaves the map meanwhile.
  const int id = player->charId;
  ask(
      text(player->name, " ", question), [id](Service& service) { (service.*accept)(id); },
      sendsRefusal ? refuse : nullptr);
}

void onQuestion(Message& m) {
  // Read before the call, because the order of function arguments is open and the id precedes the
  // text. For id 7, "yes" sends 7 and "no" sends 0.
  const int id = m.reader().readByte();
  ask(
      m.reader().readUTF(), [id](auto& service) { service.answerQuestion(id); },
      [](auto& service) { service.answerQuestion(0); }, Asker::Server);
}

void onInputAsked(Message& m) {
  const auto prompt = m.reader().readUTF();
  auto& last = tab<State>().lastInput;
  // Has to happen before `last` is pointed at the new box.
  GameCanvas::closeIfEmpty(last.get());
  const auto typed = GameScr::takeTypedAhead();
  const auto dialog = make<InputDlg>();
  last = dialog;
  // The capture reads the id now, while the message is at hand, and not when the button is
  // pressed.
  const auto reply = [id = m.reader().readShort()] {
    // The box is fetched when the button is pressed, and its text is sent before endDialog()
    // closes it. Capturing `dialog` instead would let the box and its command hold each other.
    Service::GetCurrent()->replyInput(id, GameCanvas::getInputDlg()->field->text);
    GameCanvas::endDialog();
    awaited::begin(awaited::Question);
  };
  dialog->setInfo(prompt, make<Command>(mResources::agree, reply), TField::INPUT_ANY);
  dialog->field->setText(typed);
  dialog->closesWithPlace = false;
}

void onPartyInvitation(Message& m) {
  const int inviter = m.reader().readInt();
  const auto name = m.reader().readUTF();
  // Automatic play gets the invitation first; if it takes it, no question appears.
  if (AutoParty::OnInvitation(inviter, name)) return;
  ask(
      text(name, " ", mResources::invitesToParty), [=](auto& service) { service.acceptPartyInvitation(inviter); },
      [=](auto& service) { service.declinePartyInvitation(inviter); });
}

void onClanInvitation(Message& m) {
  const auto player = GameScr::findCharInMap(m.reader().readInt());
  if (!player) return;
  const auto question = mResources::format(mResources::invitesToClan, m.reader().readUTF());
  const int id = player->charId;
  ask(
      text(player->name, " ", question), [id](auto& service) { service.acceptClanInvitation(id); }, refuse);
}

void onClanApplication(Message& m) {
  // If clan requests are switched off, the application is dropped and no refusal is sent.
  if (GameScr::getAllowClanRequests())
    onPlayerAsks<mResources::asksToJoinClan, &Service::acceptClanApplication, true>(m);
}

void onClanWar(Message& m) {
  ask(mResources::format(mResources::invitesToClanWar, m.reader().readUTF()),
      [](auto& service) { service.acceptClanWarInvitation(); });
}

const Incoming rows({{Cmd::AskTrade, onPlayerAsks<mResources::invitesToTrade, &Service::acceptTrade, true>},
                     {Cmd::AskDuel, onPlayerAsks<mResources::challengesYou, &Service::acceptFight>},
                     {Cmd::InviteToParty, onPartyInvitation},
                     {Cmd::Input, onInputAsked},
                     {Cmd::ArenaDuel, onPlayerAsks<mResources::challengesYouInArena, &Service::acceptArenaChallenge>},
                     {Cmd::ClanDuel, onPlayerAsks<mResources::challengesYouAndClan, &Service::acceptClanChallenge>},
                     {Cmd::Question, onQuestion},
                     {Cmd::InviteToClan, onClanInvitation},
                     {Cmd::AskForClan, onClanApplication},
                     {Cmd::ClanWar, onClanWar}});
}  // namespace
