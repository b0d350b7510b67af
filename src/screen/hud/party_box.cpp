// The options of the automatic party in the HUD's party box: two roles, whom to invite, whom to join.
#include <algorithm>
#include <array>

#include "auto/steps/AutoParty.h"
#include "base/environment.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "screen/hud/hud_areas.h"
#include "screen/hud/party_box.h"
#include "screen/hud/tracker.h"
#include "settings/ClientSettings.h"
#include "tabs/moments.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/TField.h"
#include "world/people.h"
#include "world/player_name.h"

namespace {
using AutoParty::places;
constexpr int leaderField = places, fieldCount = places + 1;
constexpr int tickedColor = 0x70DD70;
constexpr int saveMs = 600, typingMs = 1000, hiddenTicks = 10, awayMs = 60000, longestName = 32, memberHeight = 17;
constexpr int listTitle = 24;  // height of the title above the member list

struct State {
  std::array<Ref<TField>, fieldCount> fields;
  std::int64_t saveAt = 0;  // 0: there is nothing to save
  int unpainted = 0;        // ticks of typing since the box was last painted
  std::int64_t seenAt = 0;
};

Preferences& settings() { return ClientSettings::getPreferences(); }
std::string& nameOf(int field) {
  return field == leaderField ? settings().PartyLeaderName : settings().PartyInviteNames[field];
}
bool isOn(int field) {
  return field == leaderField ? settings().PartyRequestEnabled : bool(settings().PartyInviteEnabled[field]);
}
void flip(int field) {
  if (field == leaderField) settings().PartyRequestEnabled = !settings().PartyRequestEnabled;
  else settings().PartyInviteEnabled[field] = !settings().PartyInviteEnabled[field];
}

// Ticks the box of a name field and selects the field's role. Called when the player types a name into an empty field;
// otherwise the new name would have no effect.
void switchOn(int field) {
  if (!isOn(field)) flip(field);
  settings().PartyPanelRole = field == leaderField ? AutoParty::Member : AutoParty::Leader;
}

// ---- Layout
// Two of the rows are titles. On a low screen, rows are less high.
constexpr int titleGap = 2, rows = fieldCount + 2, leastRow = 14;
int rowHeight(int top) { return std::clamp((GameScr::moveControlsTop() - top - 3 * titleGap) / rows, leastRow, 18); }

int bottomOf(int top) { return top + rows * rowHeight(top) + 3 * titleGap; }
int lowestBottom() { return GameScr::stepButton().y - 4; }
bool isLow(int top) { return bottomOf(top) > lowestBottom(); }

// The leader's role stands at the top left. The member's role stands below it, or at the bottom right if the screen is
// very low.
Area leaderPart(const Area& box) { return {box.x, box.y, box.w / 2, (places + 1) * rowHeight(box.y) + titleGap}; }
Area memberPart(const Area& box) {
  const int h = 2 * rowHeight(box.y) + titleGap;
  if (isLow(box.y)) return {box.x + box.w / 2, box.y + box.h - h, box.w / 2, h};
  return {box.x, box.y + leaderPart(box).h, box.w / 2, box.h - leaderPart(box).h};
}
Area fieldArea(const Area& box, int field) {
  const auto part = field == leaderField ? memberPart(box) : leaderPart(box);
  const int h = rowHeight(box.y), line = field == leaderField ? 1 : field + 1;
  return {part.x + 17, part.y + line * h + titleGap, std::max(18, part.w - 26), h - 2};
}

// ---- The fields
void finish();

std::array<Ref<TField>, fieldCount>& fields() {
  auto& all = tab<State>().fields;
  for (int i = 0; i < fieldCount; i++) {
    auto& field = all.at(std::size_t(i));
    if (!field) {
      field = make<TField>();
      field->maxLength = longestName;
      field->doneCommand = make<Command>("", finish);
    }
    if (!field->isFocus && field->text != nameOf(i)) field->setText(nameOf(i));
  }
  return all;
}

void save() {
  tab<State>().saveAt = 0;
  ClientSettings::save();
}

void storeTypedName() {
  for (int i = 0; i < fieldCount; i++) {
    const auto& field = tab<State>().fields.at(std::size_t(i));
    if (!field || !field->isFocus) continue;
    const auto name = comparableName(field->text);
    if (name == nameOf(i)) continue;
    if (nameOf(i).empty()) switchOn(i);
    nameOf(i) = name;
    tab<State>().saveAt = steadyMs() + saveMs;
  }
}

// Ends typing and saves the name.
void finish() {
  storeTypedName();
  bool wasTyping = false;
  for (auto& field : tab<State>().fields) {
    if (!field || !field->isFocus) continue;
    wasTyping = true;
    field->setFocus(false);
  }
  if (!wasTyping) return;
  save();
}

// The time (ms) that the player has been elsewhere, for example in a trade or another account. If that is less than a
// minute, typing can go on afterwards.
std::int64_t msAway() {
  auto& s = tab<State>();
  if (GameCanvas::isInWorld() && ClientManager::isOnScreen() && !GameCanvas::isLoading()) s.seenAt = steadyMs();
  else s.unpainted = 0;
  return steadyMs() - s.seenAt;
}

void tick() {
  auto& s = tab<State>();
  for (auto& field : s.fields) {
    if (!field || !field->isFocus) continue;
    const auto away = msAway();
    if (away > awayMs) return finish();
    if (away > 0) return AutoParty::OnBoxUsed(typingMs);
    const Area place{field->x, field->y, field->width, field->height};
    const bool isElsewhere = GameCanvas::isPointerDown() && !place.holds(GameCanvas::pxFirst(), GameCanvas::pyFirst());
    if (isElsewhere || ++s.unpainted > hiddenTicks) return finish();
    field->update();
    AutoParty::OnBoxUsed(typingMs);
  }
  storeTypedName();
  if (s.saveAt > 0 && steadyMs() >= s.saveAt) save();
}
const At moment(Moment::TabTick, "party names", tick);

// ---- Painting
void paintTick(mGraphics& g, int x, int y, bool isOn) {
  g.setColor(Paint::partyTickColor);
  g.drawRect(x, y, 9, 9);
  if (!isOn) return;
  g.setColor(tickedColor);
  g.fillRect(x + 2, y + 2, 6, 6);
}

// ---- Touch
void changed() {
  AutoParty::OnBoxUsed(0);
  save();
}

void choose(AutoParty::Role role) {
  settings().PartyPanelRole = role;
  changed();
}

void startTyping(TField& field) {
  field.setSelectedText(field.text);  // the first letter replaces the old name
  field.setFocus(true);
}

void tap(const Area& box, int x, int y) {
  finish();
  if (PartyBox::memberListArea(box).holds(x, y)) return GameScr::tapPartyList(x, y);
  const auto isTitle = [&](const Area& part) {
    return Area{part.x, part.y, part.w - 1, rowHeight(box.y) + titleGap - 1}.holds(x, y);
  };
  if (isTitle(leaderPart(box))) return choose(AutoParty::Leader);
  if (isTitle(memberPart(box))) return choose(AutoParty::Member);
  for (int i = 0; i < fieldCount; i++) {
    const auto field = fieldArea(box, i);
    if (!Area{field.x - 14, field.y, field.w + 14, field.h + 1}.holds(x, y)) continue;
    if (x >= field.x) return startTyping(*fields().at(std::size_t(i)));
    flip(i);
    return changed();
  }
}

}  // namespace

bool PartyBox::touch(const Area& box) {
  if (!box.holds(GameCanvas::pxFirst(), GameCanvas::pyFirst())) return false;
  if (!box.isTapped()) return GameCanvas::isPointerDown();
  const int x = GameCanvas::px(), y = GameCanvas::py();
  GameCanvas::consumeTap();
  tap(box, x, y);
  return true;
}

bool PartyBox::changeField(bool backwards) {
  const auto& all = fields();
  const auto it = std::ranges::find_if(all, [](auto& field) { return field->isFocus; });
  if (it == all.end()) return false;
  finish();
  startTyping(*all.at(std::size_t(it - all.begin() + (backwards ? fieldCount - 1 : 1)) % fieldCount));
  return true;
}

void PartyBox::paint(mGraphics& g, const Area& box) {
  tab<State>().unpainted = 0;
  const bool isMember = settings().PartyPanelRole == AutoParty::Member;
  const int half = box.w / 2;
  const auto member = memberPart(box);
  g.setColor(Paint::partyLineColor);
  g.drawRect(box.x, box.y, box.w, box.h);
  g.fillRect(box.x + half, box.y + 2, 1, box.h - 4);
  g.fillRect(member.x + 3, member.y - 1, member.w - 6, 1);
  paintTick(g, box.x + 4, box.y + 4, !isMember);
  paintTick(g, member.x + 4, member.y + 4, isMember);
  auto& font = *mFont::style10;
  font.drawString(g, "Trưởng nhóm", box.x + 17, box.y + 2, mFont::LEFT);
  font.drawString(g, "Thành viên", member.x + 17, member.y + 2, mFont::LEFT);
  font.drawString(g, "Nhóm đã tham gia", box.x + half + 4, box.y + 2, mFont::LEFT);
  auto& all = fields();
  for (int i = 0; i < fieldCount; i++) {
    const auto area = fieldArea(box, i);
    auto& field = *all.at(std::size_t(i));
    const bool isSameWidth = field.width == area.w;
    field.x = area.x, field.y = area.y, field.width = area.w, field.height = area.h;
    if (!isSameWidth) field.setText(field.text);  // the visible part of the text depends on the width
    field.hint = i == leaderField ? "Tên trưởng nhóm" : "Tên nhân vật";
    paintTick(g, area.x - 13, area.y + (area.h - 9) / 2, isOn(i));
    field.paint(g);
  }
  GameCanvas::resetTranslateClip(g);
}

int PartyBox::height(int top) {
  if (isLow(top)) return lowestBottom() - top;
  const int members = GameScr::getPartyMembers().size(), list = members > 0 ? members * memberHeight + 5 : 25;
  return std::max(bottomOf(top) - top, list + listTitle);
}

Area PartyBox::memberListArea(const Area& box) {
  const int bottom = isLow(box.y) ? memberPart(box).y : box.y + box.h;
  return {box.x + box.w / 2 + 4, box.y + listTitle, box.w - box.w / 2 - 8, bottom - box.y - listTitle};
}

int PartyBox::width() { return std::max(80, std::min(200, GameCanvas::width - 12)); }
