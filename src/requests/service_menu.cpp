/*
 * Sends what the player chooses in the menus of NPCs and the server, in input boxes, questions and
 * panels. No method here starts the Question wait that holds back chat text; that is up to the
 * caller.
 */
#include "requests/request.h"

using namespace request;

void Service::requestNpcMenu(int npcTemplate) { send(Cmd::NpcMenu, i16(npcTemplate)); }
void Service::selectNpcMenu(int kind, int npcTemplate, int entry, int option) {
  send(Cmd::NpcChoice, i8(kind), i8(npcTemplate), i8(entry), i8(option));
}
void Service::selectNpcOption(int npcTemplate, int entry, int option) {
  // A negative option is left out, so (7, 2, -1) writes just 7 and 2. selectNpcMenu() writes its
  // option in any case.
  send(Cmd::Task, i8(npcTemplate), i8(entry), when(option >= 0, i8(option)));
}

void Service::selectServerMenu(int entry) { send(Cmd::ServerMenuChoice, i16(entry)); }
void Service::replyInput(int dialog, Text text) { send(Cmd::Input, i16(dialog), utf(text)); }
void Service::requestPanelAction(int action, Text text, int value) {
  // Same format as replyInput() with one more byte; the action takes the place of the dialog
  // number.
  send(Cmd::Input, i16(action), utf(text), i8(value));
}
void Service::answerQuestion(int answer) { send(Cmd::Question, i8(answer)); }
void Service::selectVersusEntry(int entry) { send(Cmd::Versus, i8(entry)); }
void Service::challengeListAction(int action, Text name) { send(Cmd::Challenges, i8(action), utf(name)); }

void Service::openUI(int kind) { send(Cmd::OpenPanel, i8(kind)); }
void Service::claimEvaluationReward() { send(Cmd::ClaimRating); }
void Service::claimResultReward() { send(Cmd::ClaimResult); }
void Service::sendLatHinh(int card) { send(Cmd::Cards, i8(card)); }
void Service::sendComboKey(int key) { send(Cmd::EffectFrames, i8(4), i8(key)); }
