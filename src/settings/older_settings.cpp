// Reads and writes the settings in the format of older versions: a compact record with most of them, and a small record
// for each advanced setting. These records are read before the newer settings, which replace their values, and are
// written with every save.
#include <algorithm>
#include <variant>

#include "base/guard.h"
#include "base/text.h"
#include "platform/RMS.h"
#include "platform/myWriter.h"
#include "settings/ClientSettings.h"
#include "tabs/moments.h"

namespace {
using P = Preferences;
// Names the single compact record that readRecord and writeRecord share. It holds bare values
// without names or a version number, so a value is recognised only by its position, and the two
// tables of fields below are the format itself.
constexpr auto record = "TirnAuto";

// ---- The compact record: some fields, the item ids of the old sell list, the other fields
struct Byte {
  // An int field that takes one byte in the record, while a plain int field goes through readInt
  // and writeInt.
  int P::*field;
  int last;  // the highest valid value; invalid ones are read as 0
};
using Field = std::variant<bool P::*, int P::*, Byte>;
// Changing the order or the kind of an entry shifts everything after it, and records that are
// already stored would be read into the wrong fields.
const Field fieldsBeforeSellIds[] = {&P::isAHP,   &P::aHpValue,   &P::isAMP,  &P::aMpValue,
                                     &P::isAFood, &P::aFoodValue, &P::isABuff};
// A new field may only go at the end: a shorter record then simply runs out before it, while one
// inserted earlier would take the bytes of its successor.
const Field fieldsAfterSellIds[] = {&P::isVoicePublic,
                                    &P::isNightMode,
                                    &P::isVoiceWorld,
                                    &P::isChangeMapSameUI,
                                    &P::isGameSpeed,
                                    &P::gameSpeedValue,
                                    &P::isVoiceClan,
                                    &P::isHideWeaponFashion,
                                    &P::isHidePlayer,
                                    &P::isVoiceGroup,
                                    &P::isHideMask,
                                    &P::isHideFashion,
                                    &P::isAutoPK,
                                    Byte{&P::autoPkMode, 2},
                                    &P::isAutoPotential,
                                    Byte{&P::autoPotentialMode, 3},
                                    &P::isAutoSkill,
                                    Byte{&P::autoSkillMode, 11},
                                    &P::isAutoManaShield,
                                    &P::isAutoBurnAndHide,
                                    &P::isAutoClone,
                                    &P::isAutoUseItem,
                                    &P::isAutoSellItem,
                                    &P::isAutoDropItem,
                                    &P::isPaintChatSummary,
                                    &P::isPaintGridMenu,
                                    &P::autoReconnect,
                                    &P::isVoicePrivate,
                                    &P::isAutoAcceptPartyRequest,
                                    &P::autoAcceptPartyClass,
                                    &P::autoAcceptPartyMinLevel,
                                    &P::autoAcceptPartyMaxLevel,
                                    &P::autoAcceptPartySameClan};

struct FieldReader {
  myReader& in;
  P& p;
  void operator()(bool P::*f) const { p.*f = in.readByte() > 0; }
  void operator()(int P::*f) const { p.*f = in.readInt(); }
  void operator()(const Byte& b) const {
    const int value = in.readByte();
    // An invalid value falls back to 0 and not to the nearest valid one: with a last value of 2, a
    // stored 3 becomes 0.
    p.*b.field = value < 0 || value > b.last ? 0 : value;
  }
};

struct FieldWriter {
  myWriter& out;
  const P& p;
  void operator()(bool P::*f) const { out.writeByte(p.*f); }
  void operator()(int P::*f) const { out.writeInt(p.*f); }
  void operator()(const Byte& b) const { out.writeByte(p.*b.field); }
};

void readSellIds(myReader& in, Array<int>& ids) {
  const int count = in.readInt();
  // Each id takes two bytes, so a count above half of the remaining bytes can't be right. Checking
  // it first keeps a damaged count from causing a huge allocation, and the throw skips the fields
  // after the list.
  if (count < 0 || count > in.available() / 2) throw EndOfData();
  // The new size is the next multiple of ten above the count, so some slots stay free: 12 ids get
  // 20 slots and 20 ids get 30. Free slots hold -1, which writeSellIds leaves out.
  if (count > ids.size()) ids = Array<int>(count / 10 * 10 + 10, -1);
  for (int i = 0; i < count; i++) ids[i] = in.readShort();
}

// Gaps aren't stored: slots of 5, -1 and 7 are written as the count 2, then 5 and 7. The count and
// the loop must use the same test, or the reader would take the wrong number of ids.
void writeSellIds(myWriter& out, const Array<int>& ids) {
  const auto isUsed = [](int id) { return id >= 0; };
  out.writeInt(int(std::ranges::count_if(ids, isUsed)));
  for (int id : ids)
    if (isUsed(id)) out.writeShort(id);
}

// The bounds are made positive before they are compared, so a swap can't bring back a zero or
// negative level. A minimum of 60 with a maximum of 20 becomes 20 to 60.
void limitValues(P& p) {
  p.gameSpeedValue = std::clamp(p.gameSpeedValue, 1, 20);
  if (p.autoAcceptPartyClass < -1 || p.autoAcceptPartyClass > 6) p.autoAcceptPartyClass = -1;
  if (p.autoAcceptPartyMinLevel <= 0) p.autoAcceptPartyMinLevel = 1;
  if (p.autoAcceptPartyMaxLevel <= 0) p.autoAcceptPartyMaxLevel = P().autoAcceptPartyMaxLevel;
  if (p.autoAcceptPartyMinLevel > p.autoAcceptPartyMaxLevel)
    std::swap(p.autoAcceptPartyMinLevel, p.autoAcceptPartyMaxLevel);
}

// Newer versions have added fields at the end. A field that is missing from the record keeps its value.
void readRecord(P& p) {
  const auto stored = RMS::loadRecord(record);
  // Without a record, all preferences stay as they are, and limitValues doesn't run either.
  if (stored.empty()) return;
  myReader in(stored);
  guard("old settings", [&] {
    for (auto& field : fieldsBeforeSellIds) std::visit(FieldReader{in, p}, field);
    readSellIds(in, p.sellIds);
    // The check is repeated for each field because the record may end after any of them. The
    // fields before the sell list have no such check and are expected in every record.
    for (auto& field : fieldsAfterSellIds)
      if (in.available() > 0) std::visit(FieldReader{in, p}, field);
  });
  limitValues(p);
}

void writeRecord(const P& p) {
  myWriter out;
  // Must go through the same three parts in the same order as readRecord.
  for (auto& field : fieldsBeforeSellIds) std::visit(FieldWriter{out, p}, field);
  writeSellIds(out, p.sellIds);
  for (auto& field : fieldsAfterSellIds) std::visit(FieldWriter{out, p}, field);
  RMS::saveRecord(record, out.toByteArray());
}

// ---- The advanced settings, a record each
struct Switch {
  const char* name;
  bool P::*field;
};
const Switch switches[] = {{"aa_buy_ttl", &P::AutoMuaTruyenThuyetLenh},
                           {"aa_use_ttl", &P::AutoDungTruyenThuyetLenh},
                           {"aa_buy_co", &P::AutoMuaCoLenh},
                           {"aa_use_co", &P::AutoDungCoLenh},
                           {"aa_use_hlct", &P::AutoHlct},
                           {"aa_buy_cdk", &P::AutoMuaCamDiaKhu},
                           {"aa_use_cdk", &P::AutoDungCamDiaKhu},
                           {"aa_pk", &P::AutoPkDanhSach}};
struct Number {
  const char* name;
  int P::*field;
};
const Number counts[] = {{"aa_buy_ttl_n", &P::SoLuongTruyenThuyetLenh},
                         {"aa_use_ttl_n", &P::SoLuongDungTruyenThuyetLenh},
                         {"aa_buy_co_n", &P::SoLuongCoLenh},
                         {"aa_use_co_n", &P::SoLuongDungCoLenh},
                         {"aa_buy_cdk_n", &P::SoLuongMuaCamDiaKhu},
                         {"aa_use_cdk_n", &P::SoLuongDungCamDiaKhu}};
// The AutoPkMode here and the autoPkMode of the compact record are different fields that differ
// only in the case of a letter.
const Number modes[] = {{"aa_pk_target", &P::PkTargetMode}, {"aa_pk_mode", &P::AutoPkMode}};

void readAdvanced(P& p) {
  // A result of -1 counts as not stored and leaves the field alone. Of the other values only 1
  // switches it on.
  for (auto& [name, field] : switches)
    if (const int stored = RMS::loadInt8(name); stored != -1) p.*field = stored == 1;
  // Counts are stored as text. If number() gives no result, the field keeps its value. The limits
  // are applied to the 64-bit number before it is narrowed to int, so a huge one becomes 999
  // instead of wrapping round; 0 becomes 1.
  for (auto& [name, field] : counts)
    if (const auto stored = number(RMS::loadString(name).value_or("")))
      p.*field = int(std::clamp<std::int64_t>(*stored, 1, 999));
  // Unlike in the compact record, a value outside 0 to 2 doesn't reset the field but leaves it
  // unchanged, which also covers -1.
  for (auto& [name, field] : modes)
    if (const int stored = RMS::loadInt8(name); stored >= 0 && stored <= 2) p.*field = stored;
}

void writeAdvanced(const P& p) {
  for (auto& [name, field] : switches) RMS::saveInt8(name, p.*field);
  for (auto& [name, field] : counts) RMS::saveString(name, text(p.*field));
  for (auto& [name, field] : modes) RMS::saveInt8(name, p.*field);
}

// The compact record and all advanced ones are written inside one batch, so a further record
// belongs before endBatch.
void save() {
  const auto& p = ClientSettings::getPreferences();
  RMS::beginBatch();
  writeRecord(p);
  writeAdvanced(p);
  RMS::endBatch();
}

const At moments[] = {{Moment::TabLoading, "old settings",
                       [] {
                         // Taken by reference, because both readers change the preferences in
                         // place.
                         auto& p = ClientSettings::getPreferences();
                         readRecord(p);
                         readAdvanced(p);
                       }},
                      {Moment::TabSaving, "settings for older versions", save}};
}  // namespace
