/*
 * Decides whether a request to join the party is accepted without asking, and lets the player edit
 * the rules for that. The rules live in the preferences. acceptsByRules tests one request and
 * sends the acceptance itself, but leaves the list of waiting requests to its caller. A change
 * made in the menu goes through applyChange, which saves and then tests the waiting requests
 * again.
 */
#include <algorithm>

#include "base/text.h"
#include "game/people/auto_accept.h"
#include "game/people/party_commands.h"
#include "game/people/people.h"
#include "game/people/person_commands.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "settings/ClientSettings.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "world/NClass.h"
#include "world/Party.h"
#include "world/characters/Char.h"
#include "world/game_tables.h"
#include "world/kinds.h"
#include "world/people.h"

namespace {
using namespace GameScr;
void showClasses(const Value&);
void onClass(const Value& classId);
void toggle(const Value& param);
void toggleSameClan(const Value& param);
void askLowest();
void askHighest();
// A negative class in the preferences means that the class doesn't matter. classCount limits the
// class menu and stands in for the table's size while that is empty.
constexpr int anyClass = -1, classCount = 7;

Preferences& rules() { return ClientSettings::getPreferences(); }

// ---- The rules. Values that are missing in the request are taken from the sender's character, if it is in this map.
bool fitsClass(const Party& request, const Ref<Char>& sender) {
  // With 2 wanted, a request with class -1 still fits if its sender is in this map and has class
  // 2. Without the sender, the request's own value is compared.
  const int wanted = rules().autoAcceptPartyClass;
  const bool isUnknown = request.classId < 0 || request.classId == ClassId::unknown;
  return wanted < 0 || wanted == (isUnknown && sender ? sender->getClassId() : request.classId);
}

// A level that stays unknown passes: 0 in the request and no sender in the map gives true. Both
// limits are inclusive.
bool fitsLevel(const Party& request, const Ref<Char>& sender) {
  const int lowest = rules().autoAcceptPartyMinLevel, highest = rules().autoAcceptPartyMaxLevel;
  int level = request.level;
  if (level <= 0 && sender) level = sender->level;
  return level <= 0 || (level >= lowest && level <= highest);
}

// Stricter than the level: an unknown clan doesn't match, and a character without a clan accepts
// nobody under this rule. The check for an empty own name keeps two clanless players from counting
// as the same clan.
bool fitsClan(const Party& request, const Ref<Char>& sender) {
  if (!rules().autoAcceptPartySameClan) return true;
  const auto& own = Char::ownChar()->clanName;
  return !own.empty() && own == (request.clanName.empty() && sender ? sender->clanName : request.clanName);
}

bool fitsRules(const Party& request) {
  // Someone else's party can't be managed, so there the rules accept nobody. With no party at all
  // they do apply.
  if (!rules().isAutoAcceptPartyRequest || !canManageParty()) return false;
  const auto sender = findPlayer(request.name);
  return fitsClass(request, sender) && fitsLevel(request, sender) && fitsClan(request, sender);
}

// ---- The menu
std::string className(int classId) {
  // Covers a table that is still empty or has gaps; class 3 is then shown as "Phái 3". The id must
  // not be negative, which classText rules out before it calls this.
  const bool isKnown = classId < classes.size() && classes[classId] && !classes[classId]->name.empty();
  return isKnown ? classes[classId]->name : text("Phái ", classId);
}
std::string classText() {
  return rules().autoAcceptPartyClass < 0 ? "Tất cả phái" : className(rules().autoAcceptPartyClass);
}
const std::string& onOrOff(bool isOn) { return isOn ? mResources::on : mResources::off; }

void showClasses(const Value&) {
  MyVector<Command> entries;
  entries.addElement(make<Command>("Tất cả phái", onClass, anyClass));
  const int count = classes.empty() ? classCount : std::min(classes.size(), classCount);
  for (int i = 0; i < count; i++) entries.addElement(make<Command>(className(i), onClass, i));
  GameCanvas::getMenu()->startAt(entries);
}

// Saves the changed rules and applies them to the requests that are waiting.
void applyChange() {
  ClientSettings::save();
  auto& waiting = getPartyRequests();
  // Runs backwards because removal moves the later entries down. If entry 1 of 3 goes, the former
  // entry 2 takes its place and has already been tested.
  for (int i = waiting.size() - 1; i >= 0; i--)
    if (acceptsByRules(*waiting.elementAt(i))) waiting.removeElementAt(i);
}

// The menu's captions are fixed when it is built, so it is opened again to show the new value.
template <bool Preferences::*field>
void flip(const Value&) {
  rules().*field = !(rules().*field);
  applyChange();
  GameScr::openAutoAcceptMenu();
}

void onClass(const Value& classId) {
  rules().autoAcceptPartyClass = classId.get<int>(anyClass);
  applyChange();
  GameScr::openAutoAcceptMenu();
}

void setLevels(int lowest, int highest) {
  rules().autoAcceptPartyMinLevel = lowest;
  rules().autoAcceptPartyMaxLevel = highest;
  applyChange();
}

void toggle(const Value& param) { flip<&Preferences::isAutoAcceptPartyRequest>(param); }
void toggleSameClan(const Value& param) { flip<&Preferences::autoAcceptPartySameClan>(param); }
// Each limit drags the other along, so that lowest never exceeds highest. With 10-50 set, a new
// lowest of 60 gives 60-60, and a new highest of 5 gives 5-5.
void askLowest() {
  GameCanvas::askNumber("Duyệt từ level", {1, Rules::highestLevel},
                        [](int lowest) { setLevels(lowest, std::max(lowest, rules().autoAcceptPartyMaxLevel)); });
}
void askHighest() {
  GameCanvas::askNumber("Duyệt đến level", {1, Rules::highestLevel},
                        [](int highest) { setLevels(std::min(highest, rules().autoAcceptPartyMinLevel), highest); });
}
}  // namespace

namespace GameScr {
bool acceptsByRules(const Party& request) {
  // A wanted player is accepted even when automatic accepting is off or the character doesn't lead
  // the party, since fitsRules isn't asked then.
  if (!isWantedInParty(request.name) && !fitsRules(request)) return false;
  Service::GetCurrent()->acceptJoinRequest(request.name);
  return true;
}

// Unlike the menu's toggle, this opens no menu afterwards, which suits the check box in the party
// panel.
void toggleAutoAccept() {
  rules().isAutoAcceptPartyRequest = !rules().isAutoAcceptPartyRequest;
  applyChange();
}

// Gives, for example, "Tất cả phái lv 10-50 cùng GT"; the last part appears only with the clan
// rule on.
std::string autoAcceptSummaryText() {
  const auto& s = rules();
  return text(classText(), " lv ", s.autoAcceptPartyMinLevel, "-", s.autoAcceptPartyMaxLevel,
              s.autoAcceptPartySameClan ? " cùng GT" : "");
}
}  // namespace GameScr

void GameScr::openAutoAcceptMenu() {
  const auto& s = rules();
  GameCanvas::showMenu({make<Command>(text(mResources::autoAccept, ": ", onOrOff(s.isAutoAcceptPartyRequest)), toggle),
                        make<Command>(text("Phái: ", classText()), showClasses),
                        make<Command>(text("Level từ: ", s.autoAcceptPartyMinLevel), askLowest),
                        make<Command>(text("Level đến: ", s.autoAcceptPartyMaxLevel), askHighest),
                        make<Command>(text("Cùng gia tộc: ", onOrOff(s.autoAcceptPartySameClan)), toggleSameClan)});
}
