// The second tab of the settings: automatic use of items, points and skills, revival and so on.
#include <algorithm>
#include <array>

#include "auto/ClientAutoFlow.h"
#include "auto/bag/item_queue.h"
#include "auto/modes/Hunt.h"
#include "auto/screens/auto_use_list.h"
#include "auto/steps/upkeep.h"
#include "base/text.h"
#include "game/character/own_state.h"
#include "game/settings/settings.h"
#include "game/settings/values.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "settings/ClientSettings.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "ui/Menu.h"
#include "world/characters/Char.h"

namespace {
namespace r = mResources;
using P = Preferences;
constexpr auto tab = Settings::Auto;

// Shared by the number prompt and by the steps, so both keep a percentage from 10 to 90. A typed
// value needn't be a multiple of the step.
constexpr int lowestPercent = 10, highestPercent = 90, percentStep = 10;
constexpr int lockedAccount = 1;
// Must stay in ascending order, because stepFood() searches it by halves. The position also picks
// the caption in r::foodLevels, so a level added here needs a caption at the same position.
constexpr std::array foods{1, 10, 20, 30, 40, 50, 60, 70};

Preferences& preferences() { return ClientSettings::getPreferences(); }

// While the account is locked, items can't be used up. Switches the setting off again and tells the player why.
template <bool P::*field>
void switchOffIfLocked() {
  // Only this one state blocks the setting. With any other state the player's choice stands and no
  // message appears.
  if (GameScr::accountLockState() != lockedAccount) return;
  preferences().*field = false;
  InfoMe::showSystemMessageStyled(mResources::accountProtected, mFont::style11);
}

// ---- Percents
template <int P::*field>
void stepPercent(int direction) {
  // The sum is clamped after the step, so the last step may be shorter: 85 and one step up makes
  // 95, which becomes 90. From 10 a step down gives 0, which goes back to 10.
  preferences().*field = std::clamp(preferences().*field + direction * percentStep, lowestPercent, highestPercent);
}
// Takes two preferences: the switch that decides whether the prompt opens at all, and the number
// that the prompt changes. While the switch is off, choosing the value does nothing.
template <bool P::*isOn, int P::*field>
void askPercent() {
  const auto take = [](int percent) { preferences().*field = percent; };
  if (preferences().*isOn)
    GameCanvas::askNumber(r::enterLowestPercent, {lowestPercent, highestPercent}, withSave(take));
}

// ---- Food
void chooseFood(int food) {
  // Saves by itself, because the menu entries call it directly and not through withSave as the
  // number prompts do.
  preferences().aFoodValue = food;
  ClientSettings::save();
}

// Like the percentages, the level can only be chosen from the menu while its switch is on.
void openFoodMenu() {
  if (!preferences().isAFood) return;
  MyVector<Command> entries;
  // Each command gets its own copy of the level. It runs long after this loop has ended, so it
  // couldn't use the loop's variable by reference.
  for (int i = 0; i < int(foods.size()); i++)
    entries.addElement(make<Command>(r::foodLevels[i], [food = foods.at(std::size_t(i))] { chooseFood(food); }));
  GameCanvas::getMenu()->startAt(entries);
  GameCanvas::getMenu()->isModal = true;
}

// Goes to the nearest level in the given direction, even from a value that isn't in the table.
// From 25, up gives 30 and down gives 20; from 20, up gives 30 and down gives 10. A direction that
// isn't positive counts as down.
void stepFood(int direction) {
  auto& food = preferences().aFoodValue;  // a value from an old settings record may be between two of the levels
  const auto higher = std::ranges::upper_bound(foods, food), notLower = std::ranges::lower_bound(foods, food);
  const long index = direction > 0 ? higher - foods.begin() : notLower - foods.begin() - 1;
  // Holds the ends: above 70 the index would be 8, one past the table, and below 1 it would be -1.
  // Both are pulled back, so the food stays at 70 or at 1.
  food = foods[std::size_t(std::clamp<long>(index, 0, long(foods.size()) - 1))];
}

// ---- Choices that begin again after the last one
int turned(int value, int by, int count) { return (value % count + by + count) % count; }
// turned() adds the count before the last remainder, so that a step back from 0 doesn't go
// negative: (0 - 1 + 4) % 4 is 3. Forward from 3 it gives 8 % 4, which is 0. The 4 here and the 3
// in potentialName() both stand for the same number of modes.
void turnPotential(int by) { preferences().autoPotentialMode = turned(preferences().autoPotentialMode, by, 4); }
// The count comes from the table itself, so a level added to autoSkillLevels takes part in the
// round without a change here.
void turnSkill(int by) {
  preferences().autoSkillMode = turned(preferences().autoSkillMode, by, int(autoSkillLevels.size()));
}
// The stored mode is clamped before it is used as an index, so a number outside 0 to 3 shows the
// nearest name.
std::string potentialName() { return r::potentialNames[std::clamp(preferences().autoPotentialMode, 0, 3)]; }
// The preference holds a position in autoSkillLevels, not the level itself, so the number shown
// may differ from the number stored.
std::string skillLevel() {
  const auto mode = std::size_t(std::clamp(preferences().autoSkillMode, 0, int(autoSkillLevels.size()) - 1));
  return text("Lv.", autoSkillLevels[mode]);
}

// If the setting would spend points at once, asks before it is switched on, because spent points don't come back.
void askToSpend(bool P::*field, const std::string& goal, int points) {
  // Runs when the switch already has its new value. Switching off needs no question, and with no
  // points to spend nothing would be lost at once, so the setting then simply stays on.
  if (!(preferences().*field) || points <= 0) return;
  // Taken back until the player agrees. If the question is declined or left, the setting therefore
  // remains off and no points are spent in the meantime.
  preferences().*field = false;
  // The answer comes after this function has returned, so the lambda keeps its own copy of the
  // member pointer and saves the setting itself.
  GameCanvas::askFirst(text(goal, " +", points, "?"), [field] {
    preferences().*field = true;
    ClientSettings::save();
  });
}
void askForPotentials() {
  askToSpend(&P::isAutoPotential, text(r::optionAutoPotential, ": ", potentialName()),
             Char::ownChar()->potentialPoints);
}
// The number in the question comes from countAffordableSkillLevels(), so nothing is asked when no
// level can be bought right now.
void askForSkills() {
  askToSpend(&P::isAutoSkill, text(r::optionAutoSkill, ": ", skillLevel()), countAffordableSkillLevels());
}

// Stops the automatic use of items if it is using a pill, because this setting uses the pills from now on.
void unqueuePills() {
  if (!preferences().AutoUseDan) return;
  // Reports each of the four pills in turn, without first finding out which one is in use.
  for (int pill : {275, 276, 277, 278}) ClientAutoFlow::OnItemUsed(pill);
}

// HP, MP and food can be changed in two ways: change opens a prompt or menu and needs the switch
// to be on, while step works on the number directly. For potentials and skills, change is just one
// step forward. The row for five skills clears isABuff whichever way it is switched.
const Settings rows{
    {.place = {tab, 0},
     .title = &r::optionHpBelow,
     .hint = &r::hintHpBelow,
     .field = &P::isAHP,
     .changed = switchOffIfLocked<&P::isAHP>,
     .value = [] { return text(preferences().aHpValue, "%"); },
     .change = askPercent<&P::isAHP, &P::aHpValue>,
     .step = stepPercent<&P::aHpValue>},
    {.place = {tab, 0},
     .title = &r::optionMpBelow,
     .hint = &r::hintMpBelow,
     .field = &P::isAMP,
     .changed = switchOffIfLocked<&P::isAMP>,
     .value = [] { return text(preferences().aMpValue, "%"); },
     .change = askPercent<&P::isAMP, &P::aMpValue>,
     .step = stepPercent<&P::aMpValue>},
    {.place = {tab, 0},
     .title = &r::optionFoodBelow,
     .hint = &r::hintFoodBelow,
     .field = &P::isAFood,
     .changed = switchOffIfLocked<&P::isAFood>,
     .value = [] { return text(preferences().aFoodValue); },
     .change = openFoodMenu,
     .step = stepFood},
    {.place = {tab, 0},
     .title = &r::optionAutoPotential,
     .hint = &r::hintAutoPotential,
     .field = &P::isAutoPotential,
     .changed = askForPotentials,
     .value = potentialName,
     .change = [] { turnPotential(1); },
     .step = turnPotential},
    {.place = {tab, 0},
     .title = &r::optionAutoSkill,
     .hint = &r::hintAutoSkill,
     .field = &P::isAutoSkill,
     .changed = askForSkills,
     .value = skillLevel,
     .change = [] { turnSkill(1); },
     .step = turnSkill},
    {.place = {tab, 0}, .title = &r::optionReconnect, .hint = &r::hintReconnect, .field = &P::autoReconnect},

    {.place = {tab, 1},
     .title = &r::optionFiveSkills,
     .hint = &r::hintFiveSkills,
     .field = &P::AutoFiveSkills,
     .changed = [] { preferences().isABuff = false; }},
    {.place = {tab, 1}, .title = &r::optionManaShield, .hint = &r::hintManaShield, .field = &P::isAutoManaShield},
    {.place = {tab, 1}, .title = &r::optionBurnAndHide, .hint = &r::hintBurnAndHide, .field = &P::isAutoBurnAndHide},
    {.place = {tab, 1}, .title = &r::optionCallClone, .hint = &r::hintCallClone, .field = &P::isAutoClone},
    {.place = {tab, 1},
     .title = &r::optionUsePills,
     .hint = &r::hintUsePills,
     .field = &P::AutoUseDan,
     .changed = unqueuePills},

    {.place = {tab, 2},
     .title = &r::optionUseItems,
     .hint = &r::hintUseItems,
     .field = &P::isAutoUseItem,
     .value = [] { return r::list; },
     .change = GameScr::openAutoUseList},
    {.place = {tab, 2}, .title = &r::optionSuicideWithoutMp, .hint = &r::hintSuicideWithoutMp, .field = &P::IsDieMP},
    {.place = {tab, 2}, .title = &r::optionReturnToMap, .hint = &r::hintReturnToMap, .field = &P::ReMap},
    {.place = {tab, 2}, .title = &r::optionReviveForGold, .hint = &r::hintReviveForGold, .field = &P::HoiSinhLuong},
    {.place = {tab, 2}, .title = &r::optionNextZone, .hint = &r::hintNextZone, .field = &P::ChuyenMapHetBoss},
    {.place = {tab, 2},
     .title = &r::optionFreeZone,
     .hint = &r::hintFreeZone,
     .field = &P::TanSatMapTrong,
     .changed = Hunt::ApplyZoneSetting}};
}  // namespace
