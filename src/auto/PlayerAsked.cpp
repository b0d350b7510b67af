#include "auto/PlayerAsked.h"

#include "app/GameCanvas.h"
#include "game/panel/panel_state.h"
#include "platform/mSystem.h"
#include "tabs/ClientManager.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "ui/Menu.h"
#include "ui/MsgDlg.h"

namespace {
constexpr int answerMs = 10000, typingMs = 60000;  // others ask; the player is at work

struct State {
  std::int64_t since = 0;  // 0: nothing is asked. Whoever asks again and again gets no more time.
};

// How long an answer is waited for; 0: there is no question.
int patience() {
  if (GameCanvas::getMenu()->isShowing) return answerMs;
  const auto dialog = GameCanvas::getCurrentDialog();
  if (!dialog) return 0;
  const auto message = as<MsgDlg>(dialog);
  if (!message) return typingMs;
  if (!message->left) return 0;
  return message->asker == Asker::Player ? typingMs : answerMs;
}

void watch() {
  auto& since = tab<State>().since;
  if (patience() == 0) since = 0;
  else if (since == 0) since = steadyMs();
}
const At moment(Moment::TabTick, "questions", watch);
}  // namespace

bool IsPlayerAsked() {
  const int ms = patience();
  const auto since = tab<State>().since;
  return ms > 0 && (since == 0 || steadyMs() < since + ms);
}

bool IsPlayerSetting() {
  return ClientManager::isOnScreen() && (GameScr::getIsSettingsPanel() || GameScr::getIsDeleteItemPanel()) &&
         IsPlayerThere();
}

bool IsPlayerThere() { return mSystem::currentTimeMillis() < GameCanvas::lastInputMs + typingMs; }
