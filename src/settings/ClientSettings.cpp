#include "settings/ClientSettings.h"

#include <algorithm>
#include <optional>

#include "base/json.h"
#include "base/text.h"
#include "platform/RMS.h"
#include "platform/Sound.h"
#include "port/port.h"
#include "tabs/moments.h"
#include "ui/GameCanvas.h"

namespace {
constexpr const char* record = "ClientSettingsV1";
constexpr int formatVersion = 1;

struct State {
  enum { outlivesLogin };
  Preferences preferences;
  bool isLoaded = false;
  // Saved settings that couldn't be read. The next save() keeps them under another name.
  std::string unreadable;
};

// ---- Reading and writing one field. If the value is missing or of another type, the field keeps its default.
void read(const Json& j, bool& v) { v = j.boolean(v); }
void read(const Json& j, int& v) { v = int(j.integer(v)); }
void read(const Json& j, std::string& v) { v = j.string(v); }
template <class T>
void read(const Json& j, Array<T>& v) {  // a list that is shorter than the default is ignored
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
#define READ(type, name, initial) read(j[#name], p.name);
#define READ_LIMITED(name, initial, low, high) \
  read(j[#name], p.name);                      \
  p.name = std::clamp(p.name, low, high);
  PREFERENCES(READ, READ_LIMITED)
  return p;
}
std::optional<Json> parsed(const std::string& stored) {
  auto j = Json::parse(stored);
  if (!j || !j->isObject() || (*j)["version"].integer(formatVersion) != formatVersion) return std::nullopt;
  return j;
}

// Changes the saved JSON instead of writing a new one; otherwise settings of a newer version would be lost.
Json toJson(const Preferences& p, const std::string& stored) {
  auto j = parsed(stored).value_or(Json());
  j.set("version", formatVersion);
#define WRITE(type, name, initial) j.set(#name, write(p.name));
#define WRITE_LIMITED(name, initial, low, high) WRITE(int, name, initial)
  PREFERENCES(WRITE, WRITE_LIMITED)
  return j;
}

// While one of these fields isn't saved yet, its value comes from an older field.
void migrate(const Json& j, Preferences& p) {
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
  const auto j = parsed(stored);
  if (!j) return std::nullopt;
  auto p = fromJson(*j);
  migrate(*j, p);
  return p;
}
}  // namespace

namespace ClientSettings {
Preferences& getPreferences() { return tab<State>().preferences; }

void load() {
  runEvent(Moment::TabLoading);
  auto& s = tab<State>();
  s.isLoaded = true;
  const auto stored = RMS::loadString(record).value_or("");
  if (stored.empty()) {
    s.preferences.isTouchKey = RMS::loadInt8("isSoftKey") == 1;
  } else if (auto p = parse(stored)) {
    s.preferences = *p;
    // If this account has no game speed of its own, keep the current one, because another account may have set it.
    if (p->isGameSpeed) applyGameSpeed();
  } else {
    s.unreadable = stored;
    logError("Load ClientSettings: the stored settings can't be read; they are kept as ClientSettingsV1.old");
  }
}

void applyGameSpeed() {
  const auto& p = getPreferences();
  port::get().host.setTimeScale(p.isGameSpeed && p.gameSpeedValue > 1 ? 1 + p.gameSpeedValue / 10.0 : 1);
}

void save() {
  auto& s = tab<State>();
  if (!s.isLoaded) return;
  runEvent(Moment::TabSaving);
  if (!s.unreadable.empty()) RMS::saveString("ClientSettingsV1.old", std::exchange(s.unreadable, ""));
  auto& p = s.preferences;
  p.lowGraphic = GameCanvas::lowGraphic;
  p.isSound = Sound::isEnabled();
  const auto stored = RMS::loadString(record).value_or("");
  if (const auto now = toJson(p, stored).dump(); now != stored) RMS::saveString(record, now);
}
}  // namespace ClientSettings
