/*
 * Places the fight buttons and tells taps, long presses and drags on them apart. Once a tick,
 * dragCombatHud() computes the layout, notes where and when a new press began, and follows it with
 * drag() until endPress() either saves the new place or passes the button to onCombatHudButton().
 * The layout is the default places plus one offset shared by all buttons. Hit tests and
 * savePlace() read the areas of the last layout, so layoutCombatHud() has to run before them.
 */
#include "screen/hud/combat_hud.h"

#include <algorithm>
#include <cstdlib>

#include "auto/Handle.h"
#include "auto/auto_attack.h"
#include "auto/modes/Buff.h"
#include "auto/modes/Hunt.h"
#include "base/base.h"
#include "game/fight/focus.h"
#include "game/fight/potions.h"
#include "game/fight/revival.h"
#include "game/fight/skill_use.h"
#include "game/people/people_panels.h"
#include "panel/GameScr.h"
#include "panel/InfoDlg.h"
#include "platform/Image.h"
#include "platform/RMS.h"
#include "platform/Sound.h"
#include "screen/hud/hud.h"
#include "screen/hud/hud_layout.h"
#include "screen/hud/hud_touch.h"
#include "ui/GameCanvas.h"
#include "ui/hud_images.h"
#include "ui/mScreen.h"
#include "ui/pieces.h"
#include "world/auto_state.h"
#include "world/camera.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/characters/own_action.h"

namespace {
constexpr const char* placeRecord = "combatHudPosition";
constexpr int margin = 5;
constexpr int stillRange = 37;  // square of the distance in pixels; a press that moves less is still a tap
constexpr int holdToDragMs = 3000;
constexpr float longPress = 0.8f;  // seconds; holding the button "next target" so long opens the list of players
constexpr int unlockingTask = 2;   // from this main task on, the buttons for potions and the next target can be used
constexpr std::array<int, 9> buttonCodes{
    GameScr::AttackKey, -1, -1, -1, -1, GameScr::HpKey, GameScr::MpKey, GameScr::NextKey, GameScr::AutoKey};

struct Offset {
  int x = 0, y = 0;
};

struct SavedPlace {
  enum { outlivesLogin };
  bool isLoaded = false;
  Offset offset;
};

struct State {
  GameScr::CombatHud hud;
  int press = 0;  // GameCanvas::pointerPressCount() of the press that this struct describes
  bool beganOnButtons = false, isDragging = false, hasMoved = false;
  std::int64_t pressedAt = 0;
  Offset offsetAtPress;
};

// Reads how far the player has dragged the buttons, saved as "x,y". If the record is damaged, the buttons are at their
// usual place.
Offset parseOffset(const std::string& record) {
  const auto parts = split(record, ",");
  if (parts.size() != 2) return {};
  const auto x = number(parts[0]), y = number(parts[1]);
  // The limits make sure that both numbers fit an int and can be added to a button's place without
  // overflow.
  return x && y && std::abs(*x) < 100000 && std::abs(*y) < 100000 ? Offset{int(*x), int(*y)} : Offset{};
}

// Reads the record at the first call only. Later calls return the same reference, through which
// drag() and savePlace() change the place.
Offset& offset() {
  auto& place = tab<SavedPlace>();
  if (!std::exchange(place.isLoaded, true)) place.offset = parseOffset(RMS::loadString(placeRecord).value_or(""));
  return place.offset;
}

// Saves the offset that the last layout really applied. After a drag far beyond the edge of the
// screen, this is the nearest place that fits, not the place of the pointer.
void savePlace() {
  const auto& attack = tab<State>().hud.buttons[GameScr::AttackButton];
  offset() = {attack.x - GameScr::attackButtonX, attack.y - GameScr::attackButtonY};
  RMS::saveString(placeRecord, text(offset().x, ",", offset().y));
}

Area withSizeOf(HudImage& picture, int x, int y) {
  const auto& image = picture.get();
  return image ? Area{x, y, image->getWidth(), image->getHeight()} : Area{x, y, hud::plainSize, hud::plainSize};
}

std::array<Area, GameScr::CombatButtons> defaultPlaces() {
  using namespace GameScr;
  std::array<Area, CombatButtons> all;
  const auto place = [&](int button, int x, int y) { all.at(std::size_t(button)) = withSizeOf(hud::button, x, y); };
  all[AttackButton] = withSizeOf(hud::attack, attackButtonX, attackButtonY);
  for (int i = SkillButton1; i <= SkillButton4; i++)
    place(i, skillButtonOffsetX + skillButtonX.at(std::size_t(i)), skillButtonY.at(std::size_t(i)));
  place(HpButton, hpButtonX, hpButtonY);
  place(MpButton, mpButtonX, mpButtonY);
  place(NextButton, focusButtonX, focusButtonY);
  const auto& size = all[NextButton];
  // Needs the size of the button placed just before. If that is 40 by 40, x is viewWidth - 125 and
  // y is viewHeight - 130.
  place(AutoButton, viewWidth - 2 * size.w - 45, viewHeight - size.h - 90);
  return all;
}

// Limits an offset so that the span from min to max stays inside size, with the margin at both
// ends. For a span from 300 to 460 and a size of 480, the offset may be -295 to 15, so 40 becomes
// 15. If the span is too long to fit, the upper limit is raised to the lower one, because
// std::clamp needs limits in order; the left or upper end is then the one that stays visible.
int keepInside(int offset, int min, int max, int size) {
  return std::clamp(offset, margin - min, std::max(margin - min, size - max - margin));
}

// ---- Pressing and dragging
void beginPress(State& s) {
  s.press = GameCanvas::pointerPressCount();
  s.beganOnButtons = s.hud.bounds.holds(GameCanvas::pxFirst(), GameCanvas::pyFirst());
  s.isDragging = s.hasMoved = false;
  s.pressedAt = steadyMs();
  s.offsetAtPress = offset();
}

void drag(State& s) {
  const int dx = GameCanvas::px() - GameCanvas::pxFirst(), dy = GameCanvas::py() - GameCanvas::pyFirst();
  // A move by (6, 0) gives 36 and still counts as a tap; (6, 1) gives 37 and doesn't. Once
  // hasMoved is set, the press can become neither a tap nor a drag.
  if (!s.isDragging && dx * dx + dy * dy >= stillRange) s.hasMoved = true;
  if (!s.isDragging && !s.hasMoved && steadyMs() - s.pressedAt >= holdToDragMs) s.isDragging = true;
  if (!s.isDragging) return;
  offset() = {s.offsetAtPress.x + dx, s.offsetAtPress.y + dy};
  GameScr::layoutCombatHud();
}

int buttonUnderPress() { return GameScr::hitCombatHudButton(GameCanvas::pxFirst(), GameCanvas::pyFirst()); }

// Ends a press. False for a tap between the buttons, which selects what is there in the world.
bool endPress(State& s) {
  const bool isTap = GameCanvas::isPointerClick() && !s.hasMoved && !s.isDragging;
  const auto held = steadyMs() - s.pressedAt;
  const int button = buttonUnderPress();
  const bool isSame = button == GameScr::hitCombatHudButton(GameCanvas::px(), GameCanvas::py());
  s.beganOnButtons = false;
  if (isTap && isSame && button < 0) return false;
  // Clears the tap, so that nothing asked later in this tick handles the same release.
  GameCanvas::isPointerClick() = GameCanvas::isPointerJustRelease() = false;
  if (s.isDragging) savePlace();
  else if (isTap && isSame && held < holdToDragMs) GameScr::onCombatHudButton(button, float(held) / 1000);
  return true;
}

void toggleAuto() {
  using namespace GameScr;
  if (Buff::IsLeaderAuto()) return Buff::ToggleLeaderAuto();
  if (Handle::GetCurrentAuto() || getAutoAttackState() == 1 || getIsTuDanh()) Handle::HandleChatCommand("end");
  else Hunt::Toggle();
}
}  // namespace

namespace GameScr {
const CombatHud& layoutCombatHud() {
  auto& hud = tab<State>().hud;
  // Starts from the default places each time, so that the offset isn't added again with every
  // call.
  hud.buttons = defaultPlaces();
  int left = 1 << 20, top = left, right = -left, bottom = -left;
  for (auto& b : hud.buttons) {
    left = std::min(left, b.x), top = std::min(top, b.y);
    right = std::max(right, b.x + b.w), bottom = std::max(bottom, b.y + b.h);
  }
  const int dx = keepInside(offset().x, left, right, GameCanvas::width);
  const int dy = keepInside(offset().y, top, bottom, GameCanvas::height);
  for (auto& b : hud.buttons) b.x += dx, b.y += dy;
  hud.bounds = {left + dx - margin, top + dy - margin, right - left + 2 * margin, bottom - top + 2 * margin};
  return hud;
}

bool isCombatButtonUsable(int button) {
  const auto own = Char::ownChar();
  if (button >= HpButton && button <= NextButton) return own->taskId >= unlockingTask;
  if (button >= SkillButton1 && button <= SkillButton4)
    return own->skills.size() > 1 || own->npcFocus || own->charFocus;
  return true;
}

int hitCombatHudButton(int x, int y) {
  const auto& buttons = tab<State>().hud.buttons;
  for (int i = 0; i < CombatButtons; i++) {
    const auto& b = buttons.at(std::size_t(i));
    // The button is a circle in the middle of its area. For 40 by 40 pixels at (100, 100), the
    // point (102, 102) is 18 away both ways: 648 is more than 20 * 20, so the corner doesn't
    // count.
    const int dx = x - b.x - b.w / 2, dy = y - b.y - b.h / 2, radius = std::min(b.w, b.h) / 2;
    if (isCombatButtonUsable(i) && dx * dx + dy * dy <= radius * radius) return i;
  }
  return -1;
}

bool isCombatHudActive() {
  return !isSideMenuOpen && !isRevivalCommand(instance()->center) && !InfoDlg::isWaiting() &&
         !Char::ownChar()->isHudHidden && !isInterfaceHidden() && !isHudInputBlocked();
}

bool isCombatHudPressed() {
  const auto& s = tab<State>();
  return s.beganOnButtons && s.press == GameCanvas::pointerPressCount();
}

bool dragCombatHud() {
  auto& s = tab<State>();
  if (!GameCanvas::isPointerDown() && !GameCanvas::isPointerJustRelease()) {
    // The pointer is up, but its release was not handled here, for example because the buttons
    // were inactive then. The drag is saved all the same.
    if (s.beganOnButtons && s.isDragging) savePlace();
    s.beganOnButtons = false;
    return false;
  }
  layoutCombatHud();
  if (s.press != GameCanvas::pointerPressCount()) beginPress(s);
  if (!s.beganOnButtons) return false;
  drag(s);
  if (GameCanvas::isPointerJustRelease()) return endPress(s);
  if (const int button = buttonUnderPress(); button >= 0 && !s.isDragging && !s.hasMoved)
    mScreen::touchedButton = buttonCodes.at(std::size_t(button));
  return true;
}

void onCombatHudButton(int button, float heldSeconds) {
  if (button <= SkillButton4) return useSkillSlot(button);
  Sound::click();
  switch (button) {
    case HpButton: return useHpPotion();
    case MpButton: return useMpPotion();
    // A long press lasts from 0.8 to just under 3 seconds here, because endPress() doesn't report
    // a button that was held long enough to drag.
    case NextButton: return heldSeconds >= longPress ? openCharsInMapPanel() : nextFocus();
    default: return toggleAuto();
  }
}
}  // namespace GameScr
