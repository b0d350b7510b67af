// Paints the touch controls: the stick or the movement keys at the left, the round fight buttons at the right. Also
// calls the painters of the menus and the chat box, which are in other files. hud_touch.cpp and combat_hud.cpp handle
// the taps.
#include <string_view>

#include "auto/Handle.h"
#include "auto/auto_attack.h"
#include "auto/modes/Buff.h"
#include "base/text.h"
#include "game/character/own_state.h"
#include "game/fight/digit_keys.h"
#include "game/fight/skill_slots.h"
#include "game/fight/skill_use.h"
#include "panel/Panel.h"
#include "platform/Image.h"
#include "platform/Sprite.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "screen/hud/GamePad.h"
#include "screen/hud/chat_box.h"
#include "screen/hud/combat_hud.h"
#include "screen/hud/features.h"
#include "screen/hud/hud.h"
#include "screen/hud/hud_areas.h"
#include "screen/hud/hud_layout.h"
#include "screen/hud/hud_touch.h"
#include "screen/hud/tracker.h"
#include "screen/menu/quick_menu.h"
#include "social/ChatPopup.h"
#include "social/ChatTextField.h"
#include "ui/Dialog.h"
#include "ui/FrameSheet.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "ui/hud_images.h"
#include "ui/mScreen.h"
#include "ui/pieces.h"
#include "world/Skill.h"
#include "world/auto_state.h"
#include "world/characters/Char.h"
#include "world/characters/own_action.h"

namespace {
using GameScr::CombatHud;
constexpr int ringMs = 40;
FrameSheet autoRing("/hd/btn_auto2", ringMs);

bool isHeld(int code) { return mScreen::touchedButton == code; }

// ---- Moving
void paintKey(mGraphics& g, int x, int y, int code, int transform) {
  hud::paintButton(g, hud::button, hud::buttonHeld, isHeld(code), {x, y, GameScr::moveKeySize, GameScr::moveKeySize});
  // Falls back to the normal arrow if the picture for the held state is missing; without either,
  // the key is painted blank.
  const auto& arrow = isHeld(code) && hud::arrowHeld.get() ? hud::arrowHeld.get() : hud::arrow.get();
  if (arrow)
    g.drawRegion(arrow, 0, 0, arrow->getWidth(), arrow->getHeight(), transform, x + GameScr::moveKeySize / 2,
                 y + GameScr::moveKeySize / 2, mGraphics::CENTER);
}

void paintMovement(mGraphics& g) {
  using namespace GameScr;
  if (!hasScreenKeys()) {
    if (!isStickCovered()) GamePad::instance().paint(g);
    return;
  }
  // One picture serves all three keys: unchanged it is the arrow for the right key, and the others
  // mirror or turn it.
  paintKey(g, leftKeyX, leftKeyY, LeftKey, Sprite::TRANS_MIRROR);
  paintKey(g, rightKeyX, rightKeyY, RightKey, Sprite::TRANS_NONE);
  paintKey(g, upKeyX, upKeyY, JumpKey, Sprite::TRANS_MIRROR_ROT90);
}

// ---- Fighting
void paintSkill(mGraphics& g, const Ref<Skill>& skill, const Area& place) {
  if (skill) skill->paintIcon(place.x + place.w / 2, place.y + place.h / 2, g);
}

void paintSkillSlots(mGraphics& g, const CombatHud& hud) {
  // The check of the first skill button stands for all four slots, so they appear and disappear
  // together.
  if (!GameScr::isCombatButtonUsable(GameScr::SkillButton1)) return;
  const auto digits = DigitKeys::current().skills;
  const auto& skills = GameScr::getOnscreenSkills();
  // Slot 0 is left out because paintCombat() draws that skill on the attack button. The slot
  // number is also the index into the buttons, the skills and the digits, so these three must keep
  // the same order.
  for (int slot = 1; slot <= 4; slot++) {
    const auto& place = hud.buttons.at(std::size_t(slot));
    const auto skill = slot < skills.size() ? skills[slot] : nullptr;
    // The test for a skill comes first; otherwise an empty slot would look selected while no skill
    // is selected, as both would be null.
    const bool isSelected = skill && skill == Char::ownChar()->selectedSkill;
    hud::paintButton(g, hud::button, hud::buttonHeld, isSelected, place);
    paintSkill(g, skill, place);
    const auto digit = digits.substr(std::size_t(slot), 1);
    if (skill) mFont::style20->drawString(g, digit, place.x + 8, place.y + 4, mFont::LEFT);
  }
}

// The default count of -1 means a button without a number. A count of 0 is still written, so the
// player sees that the potions have run out.
void paintRoundButton(mGraphics& g, const CombatHud& hud, int button, int code, HudImage& picture, int count = -1) {
  const auto& place = hud.buttons.at(std::size_t(button));
  hud::paintButton(g, hud::button, hud::buttonHeld, isHeld(code), place);
  g.drawImage(picture, place.x + place.w / 2, place.y + place.h / 2, mGraphics::CENTER);
  if (count >= 0)
    mFont::style20->drawString(g, text(count), place.x + place.w - 4, place.y + place.h - 12, mFont::RIGHT);
}

// The word on the "auto" button: which automatic play runs, or "" if none does.
std::string autoPlayWord() {
  using namespace GameScr;
  // The first match wins, so the order is the priority: if several kinds of automatic play are on,
  // the button names only the first one found here.
  if (Buff::IsLeaderAuto()) return "Buff";
  if (const auto word = Handle::GetButtonCaption(); !word.empty()) return word;
  if (getAutoAttackState() == 1) return isFireHold() ? "Đứng" : "Đánh";
  return getIsTuDanh() ? "AK" : Handle::GetCurrentAuto() ? "Auto" : "";
}

void paintAutoButton(mGraphics& g, const Area& place) {
  const auto word = autoPlayWord();
  // An empty word decides two things: the plain button instead of the moving ring, and the "off"
  // caption below. While automatic play runs, the ring replaces the button, so holding it changes
  // nothing on the screen.
  if (word.empty()) hud::paintButton(g, hud::button, hud::buttonHeld, isHeld(GameScr::AutoKey), place);
  else autoRing.paint(g, place.x + place.w / 2, place.y + place.h / 2);
  hud::paintCaption(g, word.empty() ? mResources::off : word, *mFont::style11, place);
}

void paintCombat(mGraphics& g) {
  using namespace GameScr;
  const auto& hud = layoutCombatHud();
  const auto& attack = hud.buttons[AttackButton];
  hud::paintButton(g, hud::attack, hud::attackHeld, isHeld(AttackKey), attack);
  const auto& skills = getOnscreenSkills();
  if (!skills.empty()) paintSkill(g, skills[0], attack);
  paintSkillSlots(g, hud);
  paintAutoButton(g, hud.buttons[AutoButton]);
  // The check of the hit point button also decides about the focus and mana buttons. The attack
  // button, the skill slots and the "auto" button are painted before it and don't depend on it.
  if (!isCombatButtonUsable(HpButton)) return;
  paintRoundButton(g, hud, NextButton, NextKey, hud::nextFocus);
  paintRoundButton(g, hud, HpButton, HpKey, hud::hpPotion, hpPotionCount());
  paintRoundButton(g, hud, MpButton, MpKey, hud::mpPotion, mpPotionCount());
}

// Any one of these takes the whole set of controls off the screen, the feature bar included,
// because paintTouchControls() asks this before it paints anything.
bool isCovered() {
  return GameCanvas::getMenu()->isShowing || GameCanvas::getCurrentDialog() || ChatPopup::getCurrent() ||
         GameScr::isAnyPanelOpen();
}
}  // namespace

namespace GameScr {
void paintTouchControls(mGraphics& g) {
  if (isCovered()) return;
  // Comes before the check for blocked input, so the feature bar stays visible while the other
  // controls are gone. Only the open chat field hides it on its own.
  if (!ChatTextField::instance()->isShown()) paintFeatureBar(g);
  if (isHudInputBlocked()) return;
  paintMovement(g);
  if (Char::ownChar()->isHudHidden) return;  // the server asks for directions: only the movement keys are needed
  // The stick has no key for jumping, so it gets this extra button; the screen keys bring their
  // own in paintMovement().
  if (!hasScreenKeys()) hud::paintButton(g, hud::jump, hud::jumpHeld, isHeld(StepKey), stepButton());
  paintPageButton(g);
  // The side features and the fight buttons replace each other; they are never painted together.
  isSideMenuOpen ? paintSideFeatures(g) : paintCombat(g);
  paintQuickMenu(g);
  paintChatBox(g);
}
}  // namespace GameScr
