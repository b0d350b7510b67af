#include "auto/PlayerAsked.h"

#include <algorithm>

#include "app/GameCanvas.h"
#include "app/PelqFloatingButton.h"
#include "auto/Auto.h"
#include "auto/Handle.h"
#include "game/fight/loot_walk.h"
#include "game/panel/panel_state.h"
#include "map/TileMap.h"
#include "map/travel.h"
#include "platform/mSystem.h"
#include "tabs/ClientManager.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "ui/Menu.h"
#include "ui/MsgDlg.h"
#include "world/Char.h"
#include "world/ItemMap.h"
#include "world/Npc.h"

namespace {
constexpr int answerMs = 10000, typingMs = 60000;  // others ask; the player is at work

struct State {
  std::int64_t since = 0;  // 0: nothing is asked. Whoever asks again and again gets no more time.
};

struct Errand {
  int map = -1;
  Weak<Auto> mode;         // another one begins at once
  std::int64_t until = 0;  // of what was touched while it was on screen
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

// Letting go for a moment is part of walking. What he marks he is about to fetch or to talk to.
constexpr int pauseMs = 1500, markedMs = 5000, clickMs = 500;

struct Hands {
  std::int64_t until = 0;
  Weak<Object> marked;
};

void watchHands(Hands& hands) {
  const auto own = Char::ownChar();
  const auto takeFor = [&](int ms) { hands.until = std::max(hands.until, steadyMs() + ms); };
  if (hands.marked && Char::isFocusLocked() && own->mobFocus) hands.until = 0;  // he went on to a monster
  if (TileMap::isWalkedByHand()) takeFor(pauseMs);
  if (!ClientManager::isOnScreen() || GameScr::isHutPickActive()) return;
  Ref<Object> marked;
  if (Char::isFocusLocked() && own->npcFocus) marked = own->npcFocus.get();
  else if (Char::isFocusLocked()) marked = own->itemFocus.get();
  const auto sinceInput = mSystem::currentTimeMillis() - GameCanvas::lastInputMs;
  const bool isNewMark = marked && !(hands.marked.get() == marked) && sinceInput < clickMs;     // not by a task
  const bool isTalking = GameCanvas::getMenu()->isShowing && own->npcFocus && IsPlayerThere();  // and may be taken on
  const bool hasErrand = own->npcFocus || own->itemFocus || own->charFocus;  // a monster is fought by itself
  const bool isOnTheWay = own->currentMove && hasErrand && sinceInput < markedMs;
  if (isNewMark || isTalking || isOnTheWay) takeFor(markedMs);
  hands.marked = marked;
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

void BeginErrand() {
  tab<Errand>() = {TileMap::getMapId(), Handle::GetRunning<Auto>(), GameCanvas::lastInputMs + typingMs};
}

bool IsPlayerOnErrand() {
  auto& errand = tab<Errand>();
  // Who only looks in on it has a moment to go on with the errand, no more.
  const int ms = PelqFloatingButton::tookLastInput() ? answerMs : typingMs;
  if (ClientManager::isOnScreen()) errand.until = std::max(errand.until, GameCanvas::lastInputMs + ms);
  const bool isThere = mSystem::currentTimeMillis() < errand.until;
  const auto mode = Handle::GetRunning<Auto>();
  if (!isThere || errand.map != TileMap::getMapId() || errand.mode.get() != mode) errand.map = -1;
  return mode && errand.map >= 0;
}

void EndErrand() { tab<Errand>().map = -1; }

bool IsPlayerSteering() {
  watchHands(tab<Hands>());
  return steadyMs() < tab<Hands>().until;
}

void LeaveToPlayer() {
  GameScr::endHutPick();
  tab<Hands>().until = steadyMs() + markedMs;
}

bool IsPlayerThere() { return mSystem::currentTimeMillis() < GameCanvas::lastInputMs + typingMs; }
