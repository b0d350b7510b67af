// Values of the automatic play that are typed: how many to use and to buy, places and distances, lists of items.
#include <algorithm>
#include <optional>
#include <vector>

#include "app/ClientSettings.h"
#include "app/GameCanvas.h"
#include "auto/Handle.h"
#include "auto/bag/AutoLoot.h"
#include "base/text.h"
#include "game/panel/actions.h"
#include "platform/mResources.h"
#include "ui/Command.h"
#include "ui/InfoMe.h"
#include "ui/InputDlg.h"
#include "ui/TField.h"

namespace {
using P = Preferences;
// The upper limit for the ids of maps, mobs and items alike.
constexpr int highestId = 32767;

P& wanted() { return ClientSettings::getPreferences(); }
std::string typed() { return trim(GameCanvas::getInputDlg()->field->text); }

// Ends every accepted input. The functions below read typed() before they call this, while the
// dialog is still open.
void finish() {
  Handle::SaveSettings();
  GameCanvas::endDialog();
}

// ---- Counts take the nearest that is possible; what is no number changes nothing.
template <int P::*field, int low, int high>
void takeCount(const Value&) {
  // The limits are applied to the 64-bit number, before it becomes an int, so a huge input ends at
  // the upper limit and can't wrap around. With limits of 2 and 999, 1 becomes 2 and 5000 becomes
  // 999.
  if (const auto count = number(typed())) wanted().*field = int(std::clamp<std::int64_t>(*count, low, high));
  finish();
}

// Nothing is typed here, so it saves without closing a dialog, unlike finish().
template <int mode>
void chooseTargets(const Value&) {
  wanted().PkTargetMode = mode;
  Handle::SaveSettings();
}

// ---- Others are refused when they are impossible, and can be typed again.
template <int P::*field, int low, int high>
void take(const char* refusal) {
  const auto value = number(typed());
  // Returns before finish(), so the old value stays and the dialog remains open.
  if (!value || *value < low || *value > high) return InfoMe::showSystemMessage(refusal);
  wanted().*field = int(*value);
  finish();
}
template <int P::*field>
void takeDistance(const Value&) {
  take<field, 1, 2000>("Khoảng cách phải từ 1 đến 2000.");
}
void takeMap(const Value&) { take<&P::TrainMapId, 0, highestId>("ID map không hợp lệ."); }

// Input is never refused here: whatever isn't an id from 1 to 32767 stores 0 for this place, so an
// empty field clears it. The place must be a valid index of mobIds.
template <int place>
void takeMob(const Value&) {
  const auto id = number(typed()).value_or(0);
  wanted().mobIds[place] = id > 0 && id <= highestId ? int(id) : 0;
  finish();
}

// ---- The only items that are picked up
constexpr int addIds = 190070, editId = 190071, idsTyped = 190072;
// Stands for adding instead of editing. idsIn() accepts only ids above 0, so it can't be mistaken
// for a typed one.
constexpr int nothing = -1;

// The edited id travels inside the OK command and returns as the parameter of takeIds().
void askIds(int edited) {
  const auto dialog = GameCanvas::getInputDlg();
  dialog->setInfo("Nhập ID vật phẩm", make<Command>("OK", idsTyped, edited), TField::INPUT_ANY);
  if (edited != nothing) dialog->field->setText(text(edited));
}

// Takes a copy of the text, because it turns the other separators into commas. Parts that are no
// valid id are skipped: "12; x 40000 30" gives 12 and 30. Repeated ids are kept; takeIds() leaves
// them out when it adds.
std::vector<int> idsIn(std::string list) {
  std::ranges::replace_if(
      list, [](char c) { return c == ';' || c == ' ' || c == '\n' || c == '\r'; }, ',');
  std::vector<int> ids;
  for (auto& part : split(list, ","))
    if (const auto id = number(part); id && *id > 0 && *id <= highestId) ids.push_back(int(*id));
  return ids;
}

// With the list 5,7 and 7 being edited, typing 9 gives 5,9, and an empty field gives 5. If the
// edited id has left the list in the meantime, the typed ids are added as new ones.
void takeIds(const Value& param) {
  const int edited = param.get<int>(nothing);
  const auto added = idsIn(typed());
  auto ids = AutoLoot::GetIdList(AutoLoot::Only);
  const auto place = std::ranges::find(ids, edited);
  if (place != ids.end() && added.size() == 1) *place = added.front();
  else if (place != ids.end()) ids.erase(place);
  else
    for (int id : added)
      if (std::ranges::count(ids, id) == 0) ids.push_back(id);
  // SetIdList() takes the whole list as one text, so it is joined again with commas.
  std::string list;
  for (int id : ids) list += text(list.empty() ? "" : ",", id);
  AutoLoot::SetIdList(AutoLoot::Only, list);
  finish();
}

// The template arguments hold the setting and its limits, so another count needs only a row here.
const Actions rows{{15161, takeCount<&P::SoLuongDungCoLenh, 1, 999>},
                   {15162, takeCount<&P::SoLuongCoLenh, 2, 999>},
                   {15163, takeCount<&P::SoLuongDungHlct, 1, 999>},
                   {15164, takeCount<&P::LuyenDaCap, 7, 12>},
                   {15165, takeCount<&P::SoLuongTruyenThuyetLenh, 2, 999>},
                   {15166, takeCount<&P::SoLuongDungTruyenThuyetLenh, 1, 999>},
                   {15167, takeCount<&P::SoLuongDungCamDiaKhu, 1, 999>},
                   {15168, takeCount<&P::SoLuongMuaCamDiaKhu, 2, 999>},
                   {15171, chooseTargets<0>},
                   {15172, chooseTargets<1>},
                   {15173, chooseTargets<2>},
                   {15181, takeMap},
                   {15182, takeDistance<&P::AvoidDistanceX>},
                   {15183, takeDistance<&P::AvoidDistanceY>},
                   {190060, takeMob<0>},
                   {190061, takeMob<1>},
                   {190062, takeMob<2>},
                   {190063, takeMob<3>},
                   {addIds, [](auto&) { askIds(nothing); }},
                   {editId,
                    [](auto& id) {
                      // The id arrives as text. If it isn't a number, no dialog opens.
                      if (const auto value = number(id.template get<std::string>())) askIds(int(*value));
                    }},
                   {idsTyped, takeIds}};
}  // namespace
