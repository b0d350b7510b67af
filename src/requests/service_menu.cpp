#include "requests/request.h"

using namespace request;

void Service::requestNpcMenu(int npcTemplate) { send(40, i16(npcTemplate)); }
void Service::selectNpcMenu(int kind, int npcTemplate, int entry, int option) {
  send(29, i8(kind), i8(npcTemplate), i8(entry), i8(option));
}
void Service::selectNpcOption(int npcTemplate, int entry, int option) {
  send(47, i8(npcTemplate), i8(entry), when(option >= 0, i8(option)));
}

void Service::selectServerMenu(int entry) { send(34, i16(entry)); }
void Service::replyInput(int dialog, Text text) { send(92, i16(dialog), utf(text)); }
void Service::requestPanelAction(int action, Text text, int value) { send(92, i16(action), utf(text), i8(value)); }
void Service::answerQuestion(int answer) { send(107, i8(answer)); }
void Service::selectVersusEntry(int entry) { send(100, i8(entry)); }
void Service::challengeListAction(int action, Text name) { send(121, i8(action), utf(name)); }

void Service::openUI(int kind) { send(-30, i8(-103), i8(kind)); }
void Service::claimEvaluationReward() { send(-28, i8(-82)); }
void Service::claimResultReward() { send(-28, i8(-79)); }
void Service::sendLatHinh(int card) { send(-28, i8(-72), i8(card)); }
void Service::sendComboKey(int key) { send(-28, i8(122), i8(4), i8(key)); }
