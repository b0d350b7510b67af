/*
 * Loads, saves and merges the preferences of each TAB, and swaps the part that belongs to a
 * character when another one plays. All preferences are in one common record; those that decide
 * over spending and fights are also kept in a record for each character and server. load fills the
 * TAB's State, useSettingsOf then brings in the character's part, and save writes both records.
 * State also remembers what was last read or written, and comparing with that tells this window's
 * changes from those of another.
 */
#include "app/ClientSettings.h"

#include <algorithm>
#include <optional>

#include "app/GameCanvas.h"
#include "app/character_settings.h"
#include "auto/bag/AutoLoot.h"
#include "base/environment.h"
#include "base/json.h"
#include "base/text.h"
#include "login/SelectServerScr.h"
#include "net/server_address.h"
#include "platform/RMS.h"
#include "platform/Sound.h"
#include "port/port.h"
#include "tabs/moments.h"
#include "ui/InfoMe.h"
#include "world/player_name.h"

namespace {
constexpr const char* record = "ClientSettingsV1";
constexpr const char* ownerKey = "spender";  // absent where an older program has written the record
constexpr int formatVersion = 1;

struct State {
  enum { outlivesLogin };
  Preferences preferences;
  bool isLoaded = false;
  Json known;                                   // as this window has read or written them
  std::string owner;                            // the character that they were chosen for, and its server
  bool isOfOlder = false;                       // then they are for who has played last
  std::optional<std::string> knownOfCharacter;  // once somebody plays
  std::string unreadable;  // a stored text that this program can't read: kept aside by the next save
};

// ---- One field from and to JSON. A missing or different value leaves the field as it is.
void read(const Json& j, bool& v) { v = j.boolean(v); }
void read(const Json& j, int& v) { v = int(j.integer(v)); }
void read(const Json& j, std::string& v) { v = j.string(v); }
template <class T>
void read(const Json& j, Array<T>& v) {  // at least as long as its default
  // A stored list that is shorter than the default is ignored as a whole, so code that relies on
  // the default's length can still index it.
  if (int(j.list().size()) < v.size()) return;
  v = Array<T>(int(j.list().size()));
  for (int i = 0; i < v.size(); i++) {
    T e{};
    read(j.list()[std::size_t(i)], e);
    v[i] = e;
  }
}
template <class T>
void read(const Json& j, MyVector<T>& v) {
  // The list is emptied first, so here a missing member gives an empty list and not the default.
  v.removeAllElements();
  for (auto& item : j.list()) {
    T e{};
    read(item, e);
    v.addElement(e);
  }
}

Json write(bool v) { return v; }
Json write(int v) { return v; }
Json write(const std::string& v) { return v; }
template <class T>
Json writeList(const T& all) {
  Json::List list;
  for (auto& e : all) list.push_back(e);
  return list;
}
Json write(const Array<bool>& v) {
  Json::List list;
  for (bool e : v) list.push_back(e);
  return list;
}
template <class T>
Json write(const Array<T>& v) {
  return writeList(v);
}
template <class T>
Json write(const MyVector<T>& v) {
  return writeList(v);
}

Preferences fromJson(const Json& j) {
  Preferences p;
// The member's name is also its key in the record: renaming a preference loses its stored value
// unless migrate takes it over.
#define READ(type, name, initial) read(j[#name], p.name);
#define READ_LIMITED(name, initial, low, high) \
  read(j[#name], p.name);                      \
  p.name = std::clamp(p.name, low, high);
  PREFERENCES(READ, READ_LIMITED)
  return p;
}
Json toJson(const Preferences& p) {
  Json j;
  j.set("version", formatVersion);
#define WRITE(type, name, initial) j.set(#name, write(p.name));
#define WRITE_LIMITED(name, initial, low, high) WRITE(int, name, initial)
  PREFERENCES(WRITE, WRITE_LIMITED)
  return j;
}

// Members that took over from older ones: the older value holds while the new member is absent.
void migrate(const Json& j, Preferences& p) {
  // toJson writes every member, so a member is missing only in a record from before it existed.
  // The order counts: UpgradeUseXu must take the value of UpgradeGold before that is cleared.
  auto isNew = [&](const char* name) { return j[name].isNull(); };
  if (isNew("UpgradeUseXu")) p.UpgradeUseXu = p.UpgradeGold;
  p.UpgradeGold = false;
  if (isNew("LuyenDaMoneyMode")) p.LuyenDaMoneyMode = p.LuyenDaBangXu;
  if (isNew("AutoFiveSkills")) p.AutoFiveSkills = std::exchange(p.isABuff, false);
  if (isNew("PkPeopleRule")) p.PkPeopleRule = p.AutoPkMode == 2 ? 4 : 3;
  if (isNew("PkOnlyListed")) p.PkOnlyListed = !p.pkNames.isEmpty();
  for (auto& amount : p.UpgradeInsuranceBuyAmounts) amount = std::clamp(amount, 1, 999);
}

std::optional<Preferences> parse(const std::string& stored) {
  auto j = Json::parse(stored);
  // A record without a version passes as the current one, because formatVersion is also the
  // fallback.
  if (!j || !j->isObject() || (*j)["version"].integer(formatVersion) != formatVersion) return std::nullopt;
  auto p = fromJson(*j);
  migrate(*j, p);
  return p;
}

// As this program writes it.
std::optional<Json> readRecord(const std::string& stored) {
  const auto p = parse(stored);
  if (!p) return std::nullopt;
  auto j = toJson(*p);
  // The owner is no preference, so toJson leaves it out. It is copied only where it is present,
  // because load takes its absence as the sign of an older record.
  if (const auto who = (*Json::parse(stored))[ownerKey]; !who.isNull()) j.set(ownerKey, who);
  return j;
}

// ---- What decides over points, things, money and fights with people, whom it goes with and where it trains
constexpr const char* spared = "noPkNames";
// clang-format off
constexpr std::string_view spendingFields[] = {
    "isAutoPotential", "autoPotentialMode", "isAutoSkill", "autoSkillMode", "isAutoUseItem", "autoUseIds",
    "HoiSinhLuong", "AutoUpgradeEnabled", "AutoLuyenDaCap", "LuyenDaCap", "LuyenDaMoneyMode", "AutoGemRefine",
    "GemRefineLevel", "autoTTT", "autoTTTC", "AutoGloryEnabled", "AutoMuaTruyenThuyetLenh", "SoLuongTruyenThuyetLenh",
    "AutoMuaCoLenh", "SoLuongCoLenh", "AutoMuaCamDiaKhu", "SoLuongMuaCamDiaKhu",
    "AutoHlct", "HlctPkThreshold", "AutoUseDan", "isAutoClone", "AutoCloneFarm",
    "isAutoPK", "autoPkMode", "AutoPkDanhSach", "pkNames", spared};
// clang-format on
constexpr std::string_view ownGroups[] = {
    "Upgrade",         "Pk",    "Glory",          "AutoDung", "SoLuongDung", "Party", "isAutoAcceptParty",
    "autoAcceptParty", "Train", "DanhQuaiTheoId", "mobIds",   "AutoOffline"};
constexpr const char* givenAway = "given away";

// Groups match by the start of the name, and case counts: "Pk" covers PkPeopleRule but not
// pkNames, which is therefore listed by itself. A new preference whose name starts like a group
// becomes part of the character's settings.
bool isOfCharacter(std::string_view field) {
  return std::ranges::find(spendingFields, field) != std::end(spendingFields) ||
         std::ranges::any_of(ownGroups, [&](auto group) { return field.starts_with(group); });
}
bool isSpending() {
  const auto settings = toJson(ClientSettings::getPreferences());
  return AutoLoot::IsOn(AutoLoot::Sell) || AutoLoot::IsOn(AutoLoot::Drop) ||
         std::ranges::any_of(spendingFields, [&](auto field) { return settings[field].boolean(); });
}
std::string characterSettings() {
  Json chosen;
  const auto settings = toJson(ClientSettings::getPreferences());
  for (auto& [name, value] : settings.members())
    if (isOfCharacter(name)) chosen.set(name, value);
  chosen.set(givenAway, AutoLoot::GetGivenAway());
  return chosen.dump();
}
void takeCharacterSettings(const Json& chosen) {
  auto& p = ClientSettings::getPreferences();
  auto settings = toJson(p);
  // The loop goes over a copy because it changes settings. A member that chosen lacks is set to
  // null, and fromJson then gives it its default.
  const auto all = settings;
  for (auto& [name, value] : all.members())
    if (isOfCharacter(name)) settings.set(name, chosen[name]);
  p = fromJson(settings);
  AutoLoot::SetGivenAway(chosen[givenAway].string());
}

// He may have that name on other servers, too.
std::string onThisServer(const std::string& character) {
  return text(withoutVipTag(character), '@', ServerAddress::getName());
}
std::string recordOf(const std::string& who) { return text(RMS::ofCharacter, who); }
}  // namespace

void keepCharacterSettings() {
  auto& s = tab<State>();
  // knownOfCharacter is empty until useSettingsOf has run, so nothing is written for a character
  // before he plays.
  if (s.owner.empty() || !s.knownOfCharacter) return;
  auto now = characterSettings();
  if (now == s.knownOfCharacter) return;  // another window may have played him since
  RMS::saveString(recordOf(s.owner), now);
  s.knownOfCharacter = std::move(now);
}

void adoptSettings(const std::string& lastCharacter) {
  auto& s = tab<State>();
  if (s.isOfOlder && s.owner.empty() && !lastCharacter.empty()) s.owner = onThisServer(lastCharacter);
}

const std::string& characterOfSettings() { return tab<State>().owner; }

void useSettingsOf(const std::string& character) {
  auto& s = tab<State>();
  // Must come before the owner changes, since it writes to the record of s.owner.
  keepCharacterSettings();
  const bool wasOfOlder = std::exchange(s.isOfOlder, false);
  const auto who = onThisServer(character), before = std::exchange(s.owner, "");
  const auto own = RMS::loadString(recordOf(who));
  // He may have played in another TAB since.
  const bool isUnsaved = wasOfOlder && !before.empty() && !RMS::loadString(recordOf(before));
  if (isUnsaved) RMS::saveString(recordOf(before), characterSettings());
  const bool wasSpending = isSpending();
  // True if the present settings can stay. For the same character that is so when they come from
  // an older program or he has no record; for another one, only when they had no owner and he has
  // no record.
  const bool isHis = before == who ? wasOfOlder || !own : before.empty() && !own;
  if (!isHis) {
    const auto now = toJson(s.preferences), known = Json::parse(own.value_or("")).value_or(Json());
    // A new character without a record starts from the defaults and doesn't inherit what the last
    // one had switched on. Otherwise his record is laid over the present settings.
    auto chosen = before == who || !known.isNull() ? now : toJson({});  // an older program has kept less of his
    chosen.set(spared, now[spared]);                                    // a friend of one is nobody's target
    for (auto& [name, value] : known.members()) chosen.set(name, value);
    takeCharacterSettings(chosen);
  }
  // Both are set before save, which ends in keepCharacterSettings and writes to this owner's
  // record. An empty known text differs from any settings, so a first record is written at once.
  s.owner = who;
  s.knownOfCharacter = own.value_or("");
  ClientSettings::save();
  if (before != who && wasSpending && !isSpending())
    InfoMe::showSystemMessage(text("Tự cộng điểm, nâng, mua, bán, bỏ đồ, PK chỉ bật cho ",
                                   before.starts_with(character + '@') ? before : before.substr(0, before.find('@')),
                                   "."));
}

namespace ClientSettings {
Preferences& getPreferences() { return tab<State>().preferences; }

void load() {
  runSteps(Moment::TabLoading);
  auto& s = tab<State>();
  // save does nothing before this, so defaults can't overwrite a record that hasn't been read.
  s.isLoaded = true;
  const auto stored = RMS::loadString(record).value_or("");
  if (stored.empty()) {
    s.preferences.isTouchKey = RMS::loadInt8("isSoftKey") == 1;
  } else if (auto p = parse(stored)) {
    s.preferences = *p;
    if (p->isGameSpeed) apply();  // another account that is opened doesn't slow down those that play
  } else {
    s.unreadable = stored;
    logError("Load ClientSettings: the stored settings can't be read; they are kept as ClientSettingsV1.old");
  }
  s.known = readRecord(stored).value_or(toJson(s.preferences));
  s.owner = s.known[ownerKey].string();
  s.isOfOlder = !stored.empty() && s.unreadable.empty() && s.known[ownerKey].isNull();
  s.knownOfCharacter.reset();
  adoptSettings(SelectServerScr::getCharacter());
}

void apply() {
  const auto& p = getPreferences();
  // A value of 5 gives 1 + 0.5 = 1.5 times the normal speed; 1 or less, or the switch off, gives
  // 1.
  port::get().host.setTimeScale(p.isGameSpeed && p.gameSpeedValue > 1 ? 1 + p.gameSpeedValue / 10.0 : 1);
}

void save() {
  auto& s = tab<State>();
  if (!s.isLoaded) return;
  if (!s.unreadable.empty()) RMS::saveString("ClientSettingsV1.old", std::exchange(s.unreadable, ""));
  auto& p = s.preferences;
  // These two are switched outside the preferences, so their present state is fetched here.
  p.lowGraphic = GameCanvas::lowGraphic;
  p.isSound = Sound::isEnabled();
  auto now = toJson(p);
  if (!s.isOfOlder) now.set(ownerKey, s.owner);
  const auto stored = RMS::loadString(record).value_or("");
  // The record is read again, and only members that differ from known are laid over it. If this
  // window changed one member and another window a second one, both changes survive; if both
  // changed the same member, the last to save wins.
  auto merged = readRecord(stored).value_or(now);
  for (auto& [name, value] : now.members())  // what another window has changed meanwhile stays
    if (value.dump() != s.known[name].dump()) merged.set(name, value);
  if (const auto changed = merged.dump(); changed != stored) RMS::saveString(record, changed);
  // Holds this window's values and not the merged ones. Otherwise a member that another window
  // raised from 1 to 2 would look changed here, where it is still 1, and the next save would put
  // it back.
  s.known = std::move(now);
  keepCharacterSettings();
}
}  // namespace ClientSettings
