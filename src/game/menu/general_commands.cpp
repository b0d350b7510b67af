// Answers of dialogs and NPCs that belong to no panel.
#include "app/GameCanvas.h"
#include "app/GameMidlet.h"
#include "game/panel/actions.h"
#include "game/panel/info_box.h"
#include "game/panel/panels.h"
#include "game/screen/GameScr.h"
#include "platform/KavroUtil.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "social/ChatPopup.h"
#include "ui/Command.h"
#include "ui/Menu.h"
#include "world/Npc.h"

namespace {
// The numbers arrive from commands made elsewhere as well as from askDeletion(), so they have to
// stay as they are. Several share one effect: no, ok and deleteRefused just end the dialog.
enum Action {
  no = 1,
  closePanelBox = 2,
  claimEvaluation = 1000,
  claimResult = 2000,
  ok = 2002,
  deleteAccount = 2025,
  deleteAgreed = 20251,
  deleteRefused = 20252,
  backToPanel = 11025,
  openLink = 11068,
  refuseLink = 11069,
  sendSms = 11074,
  refuseSms = 11075,
  npcOption = 11057,
  closeFromPanel = 110561,
  npcFirstAnswer = 130011,
  npcOtherAnswer = 130012
};

// What is selected decides again what the soft keys do.
void refreshKeys() {
  const auto screen = GameScr::instance();
  // Cleared first, so that no command of an earlier selection stays on a key that the two updates
  // below leave alone.
  screen->left = screen->center = nullptr;
  GameScr::updateItemCommands();
  GameScr::updateCharPanelCommands();
}

// The dialog goes first, then the keys are set for the panel below it.
void closeBox() {
  GameCanvas::endDialog();
  refreshKeys();
}

// The request is a template argument, so both rewards share one handler: it sends the claim and
// then closes the panels.
template <void (Service::*claim)()>
void claimReward(const Value&) {
  ((*Service::GetCurrent()).*claim)();
  GameScr::closeAllPanels();
}

void answerNpc(const Value& param, int answer) {
  // A parameter that holds no NPC sends nothing. Otherwise the server gets the NPC's template id
  // and the number of the answer, counted from 0.
  if (const auto npc = param.object<Npc>())
    Service::GetCurrent()->selectNpcOption(npc->template_->npcTemplateId, answer);
}

void endTalk(const Value& param) {
  // Only the popup depends on the NPC; the panels are closed even without one.
  if (const auto npc = param.object<Npc>()) npc->chatPopup = nullptr;
  GameScr::closeAllPanels();
}

// A desktop can't send one: the player is told what to write, and to whom.
void tellSms(const Value& param) {
  GameScr::closeInfoBox();
  // The list holds two texts, and they are handed over in reverse order: element 1 first, then
  // element 0. With another kind of parameter only the box is closed.
  if (const auto sms = param.object<MyVector<std::string>>())
    GameMidlet::showSmsInstruction(sms->elementAt(1), sms->elementAt(0));
}

void followLink(const Value& link) {
  GameScr::closeInfoBox();
  GameMidlet::downloadGame(link.get<std::string>());
}

// Nothing is deleted from here: yes leads to deleteAgreed, which only shows a message that it
// can't be done in this place.
void askDeletion() {
  GameCanvas::startYesNoDlg(mResources::askDeleteAccount, make<Command>(mResources::yes, deleteAgreed),
                            make<Command>(mResources::no, deleteRefused));
}

// For npcOption the answer is the menu's selected index, read when the command runs, so the order
// of the menu's entries has to match the server's numbering.
const Actions rows{{no, [](auto&) { GameCanvas::endDialog(); }},
                   {ok, [](auto&) { GameCanvas::endDialog(); }},
                   {deleteRefused, [](auto&) { GameCanvas::endDialog(); }},
                   {closePanelBox, [](auto&) { closeBox(); }},
                   {closeFromPanel, [](auto&) { closeBox(); }},
                   {backToPanel, [](auto&) { refreshKeys(); }},
                   {openLink, followLink},
                   {refuseLink, [](auto&) { GameScr::closeInfoBox(); }},
                   {sendSms, tellSms},
                   {refuseSms, [](auto&) { GameScr::closeInfoBox(); }},
                   {claimEvaluation, claimReward<&Service::claimEvaluationReward>},
                   {claimResult, claimReward<&Service::claimResultReward>},
                   {deleteAccount, [](auto&) { askDeletion(); }},
                   {deleteAgreed, [](auto&) { GameCanvas::startOKDlg("Không thể xóa tài khoản tại đây."); }},
                   {npcOption, [](auto& npc) { answerNpc(npc, GameCanvas::getMenu()->selected); }},
                   {npcFirstAnswer,
                    [](auto& npc) {
                      // The answer is sent before the talk is ended. The other answer,
                      // npcOtherAnswer, ends the talk without sending anything.
                      answerNpc(npc, 0);
                      endTalk(npc);
                    }},
                   {npcOtherAnswer, endTalk}};
}  // namespace
