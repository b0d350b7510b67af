/*
 * Shows one of two lists in a panel, the clans of the server or the players who want to join the
 * own clan, and sends what the player decides about them. Opening or refreshing empties the state
 * and sends a request; onList later fills the same state from the answer, and painting, selection
 * and soft keys read it from there. Decisions refer to rows by name, since an answer can replace
 * the list while a menu or question is open. They change the state at once, without waiting for
 * the server.
 */
#include "game/clan/ClanList.h"

#include <algorithm>
#include <string>

#include "base/guard.h"
#include "base/text.h"
#include "game/clan/clan_panel.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "panel/feature_panel.h"
#include "panel/info_box.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/commands.h"
#include "tabs/tab.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "ui/Paint.h"
#include "ui/pieces.h"
#include "world/Party.h"
#include "world/SmallImage.h"
#include "world/characters/Char.h"

namespace {
using namespace GameScr;
void applyToSelected();
void clearApplicants();
void openApplicantMenu();
void refresh();
void accept(const Value& name);
void refuse(const Value& name);
panel::RowList& placedRows();
constexpr int rowHeight = 24, leaderIcon = 1216;

struct ClanEntry {
  std::string name;
  int level = 0;
  std::string leaderName;
  int memberCount = 0, maxMembers = 0;
  bool hasApplied = false;

  bool isFull() const { return memberCount >= maxMembers; }
};
struct Applicant {
  int classId = 0;
  std::string name;
  int level = 0;
};

// Just the list that showsApplicants points to is in use; requestList and onList empty both before
// they set it.
struct State {
  std::vector<ClanEntry> clans;
  std::vector<Applicant> applicants;
  bool showsApplicants = false;
  int total = 0;  // number of clans on the server; the list may have only some of them

  int count() const { return int(showsApplicants ? applicants.size() : clans.size()); }
};
State& state() { return tab<State>(); }

bool isInClan() { return !Char::ownChar()->clanName.empty(); }
bool hasSelection() { return placedRows().selected() >= 0; }
template <class T>
T& selected(std::vector<T>& rows) {
  // Without a selection the index is negative, becomes a huge std::size_t and makes at() throw, so
  // callers test hasSelection first.
  return rows.at(std::size_t(placedRows().selected()));
}

void setKeys() {
  const auto screen = instance();
  auto& s = state();
  if (panel::areRowsLoading()) return;
  screen->left = make<Command>(mResources::refresh, refresh);
  if (s.showsApplicants) {
    // An empty list keeps the refresh key set above; otherwise the key to clear takes its place.
    if (s.count() == 0) return;
    screen->left = make<Command>(mResources::clearList, clearApplicants);
    screen->center = make<Command>(mResources::select, openApplicantMenu);
    return;
  }
  if (!hasSelection() || isInClan()) return;
  const auto& entry = selected(s.clans);
  if (!entry.hasApplied && !entry.isFull()) screen->center = make<Command>(mResources::applyToClan, applyToSelected);
}

// ---- The server's lists
void requestList(bool isOfApplicants) {
  // The reset also turns showsApplicants off, so it is set again right after. refresh can pass the
  // old flag because isOfApplicants is a copy made before the reset.
  state() = {};
  state().showsApplicants = isOfApplicants;
  panel::beginLoadingRows();
  isOfApplicants ? Service::GetCurrent()->requestClanApplications() : Service::GetCurrent()->requestClanList();
}

// The order of the reads is the layout of the message. A row is added only after its last field
// has been read, so a damaged message leaves no half-filled row. A count of 0 or less gives no
// rows.
void readClans(myReader& in) {
  auto& s = state();
  s.total = in.readInt();
  for (int count = in.readShort(); count > 0; count--) {
    ClanEntry e;
    e.name = in.readUTF();
    e.level = in.readShort();
    e.leaderName = in.readUTF();
    e.memberCount = in.readShort();
    e.maxMembers = in.readShort();
    s.clans.push_back(e);
  }
}

void readApplicants(myReader& in) {
  for (int count = in.readShort(); count > 0; count--) {
    Applicant a;
    in.readInt();  // the player's id, which isn't needed
    a.classId = in.readByte();
    a.name = in.readUTF();
    a.level = in.readShort();
    state().applicants.push_back(a);
  }
}

// Shows the clans or applicants that the server has sent. If the message is damaged, the rows before the damage are
// shown.
void onList(Message& m) {
  const int kind = m.reader().readByte();
  // Kind 1 is the list of clans and 3 that of applicants; another kind leaves the state as it is.
  if (kind != 1 && kind != 3) return;
  state() = {};
  state().showsApplicants = kind == 3;
  // Loading ends before the rows are read, so a damaged message can't leave the panel waiting.
  panel::endLoadingRows();
  guard("clan list", [&] { kind == 3 ? readApplicants(m.reader()) : readClans(m.reader()); });
}

// ---- Painting
Area listArea() {
  // Leaves room for the heads above and a line of text below. A clan popup 240 high has its rows
  // from 35 to 215, and an applicant popup 220 high from 30 to 200.
  const auto all = panel::popupArea();
  const int top = state().showsApplicants ? 30 : 35;
  return {all.x + 8, all.y + top, all.w - 16, all.h - (state().showsApplicants ? 50 : 60)};
}

// Lays out the rows of the current list at each call, because painting, keys and input each need a
// selection that fits the list as it is now. The selection is kept by name, as positions can
// change with a new list.
panel::RowList& placedRows() {
  const auto& s = state();
  auto& rows = panel::rows();
  rows.place(listArea(), s.count(), rowHeight);
  rows.keepSelection([&](int row) {
    return s.showsApplicants ? s.applicants.at(std::size_t(row)).name : s.clans.at(std::size_t(row)).name;
  });
  return rows;
}

struct Head {
  std::string name;
  int x, align;
};
void paintHeads(mGraphics& g, std::initializer_list<Head> heads) {
  const auto place = listArea();
  // The offsets count from the left edge of the list, like those in the row painters, so the head
  // of a column and its texts must be moved together.
  for (auto& head : heads) mFont::style11->drawString(g, head.name, place.x + head.x, place.y - 16, head.align);
}

// Paints the background and the boxes of the visible rows, and calls f(row, x, y) to paint the texts of each.
template <class F>
void paintRows(mGraphics& g, F f) {
  const auto place = listArea();
  g.setColor(Paint::listBackColor);
  g.fillRect(place.x - 2, place.y - 2, place.w + 4, place.h + 4);
  auto& rows = placedRows();
  rows.paint(g, [&](int row, const Area& all) {
    panel::paintRowBox(g, {all.x + 2, all.y + 2, all.w - 4, all.h - 3}, row == rows.selected());
    f(row, all.x, all.y + (all.h - mFont::style10->getHeight()) / 2);
  });
}

// The own clan comes first, then an application already sent, then lack of room: a full clan that
// the player has applied to shows hasApplied. isOpen asks for the same as setKeys does before it
// offers to apply.
void paintClanState(mGraphics& g, const ClanEntry& e, int x, int y) {
  const bool isOpen = !isInClan() && !e.hasApplied && !e.isFull();
  const auto caption = isInClan()     ? mResources::hasClan
                       : e.hasApplied ? mResources::hasApplied
                       : isOpen       ? mResources::joinClan
                                      : mResources::clanFull;
  (isOpen ? mFont::style15 : Paint::faintFont())->drawString(g, caption, x, y, mFont::CENTER);
}

void paintClans(mGraphics& g) {
  const auto& s = state();
  if (s.clans.empty()) return panel::paintNoRows(g, listArea(), "Chưa có gia tộc nào.");
  const auto& heads = mResources::clanListHeads;
  paintHeads(g, {{heads[0], 8, mFont::LEFT},
                 {heads[1], 110, mFont::CENTER},
                 {heads[2], 132, mFont::LEFT},
                 {heads[3], 244, mFont::CENTER}});
  paintRows(g, [&](int row, int x, int y) {
    const auto& e = s.clans[std::size_t(row)];
    // Cut to a width of 86, the name ends at 94 at the latest, clear of the level centred at 110.
    mFont::style10->drawString(g, hud::shortened(e.name, *mFont::style10, 86), x + 8, y, mFont::LEFT);
    mFont::style15->drawString(g, text(e.level), x + 110, y, mFont::CENTER);
    SmallImage::drawSmallImage(g, leaderIcon, x + 137, y + 6, 0, mGraphics::CENTER);
    mFont::style11->drawString(g, hud::shortened(e.leaderName.empty() ? "-" : e.leaderName, *mFont::style11, 74),
                               x + 146, y, mFont::LEFT);
    mFont::style10->drawString(g, text(e.memberCount, "/", e.maxMembers), x + 244, y, mFont::CENTER);
    paintClanState(g, e, x + listArea().w - 36, y);
  });
  const auto all = panel::popupArea();
  mFont::style11->drawString(g, text(mResources::total, s.total), all.x + all.w / 2, all.y + all.h - 20, mFont::CENTER);
}

void paintApplicants(mGraphics& g) {
  const auto& s = state();
  const auto all = panel::popupArea();
  // In a list 284 wide the level is centred at 252, while a name starts at 50 and, cut to 168,
  // ends by 218.
  const int middle = all.x + all.w / 2, right = listArea().w - 32;
  const auto& heads = mResources::clanApplicantHeads;
  if (s.applicants.empty()) return panel::paintNoRows(g, listArea(), mResources::noApplicants);
  paintHeads(g, {{heads[0], 23, mFont::CENTER}, {heads[1], 50, mFont::LEFT}, {heads[2], right, mFont::CENTER}});
  paintRows(g, [&](int row, int x, int y) {
    const auto& a = s.applicants[std::size_t(row)];
    if (const int icon = Party::classIcon(a.classId); icon >= 0)
      SmallImage::drawSmallImage(g, icon, x + 23, y + 6, 0, mGraphics::CENTER);
    else mFont::style10->drawString(g, "-", x + 23, y, mFont::CENTER);
    mFont::style10->drawString(g, hud::shortened(a.name, *mFont::style10, 168), x + 50, y, mFont::LEFT);
    mFont::style15->drawString(g, text(a.level), x + right, y, mFont::CENTER);
  });
  mFont::style11->drawString(g, text(placedRows().selected() + 1, "/", s.count()), middle, all.y + all.h - 17,
                             mFont::CENTER);
}

void paint(mGraphics& g) {
  const auto& s = state();
  panel::paintFrame(g, s.showsApplicants ? mResources::applicants : mResources::clanList);
  s.showsApplicants ? paintApplicants(g) : paintClans(g);
}

// ---- Choosing
void handle() { placedRows().choose(); }

void applyToSelected() {
  // Tested again here, because the list or the selection may have changed since the key was set.
  if (state().showsApplicants || !hasSelection()) return;
  if (isInClan()) return showInfoBox(mResources::errorCaption, mResources::inClanAlready, true);
  const auto& name = selected(state().clans).name;
  // The lambda holds its own copy of the name; a reference into the list would dangle if a new
  // list arrived while the question is open.
  GameCanvas::askFirst(text(mResources::applyToClan, " ", name, "?"), [name] {  // the application can't be withdrawn
    // The mark takes away the key to apply, so the same application isn't offered again while this
    // list stays.
    for (auto& entry : state().clans)
      if (entry.name == name) entry.hasApplied = true;
    Service::GetCurrent()->applyToClan(name);
  });
}

// Asks before clearing the list: while the list is empty, the same soft key means "refresh", and applicants may arrive
// just before the player presses it.
void clearApplicants() {
  if (!state().showsApplicants) return;
  GameCanvas::askFirst(text("Xóa đơn xin vào của ", state().count(), " người?"), [] {
    state().applicants.clear();
    Service::GetCurrent()->clearClanApplications();
  });
}

// The commands carry the applicant's name, because another list may arrive before the player chooses.
void openApplicantMenu() {
  if (!state().showsApplicants || !hasSelection()) return;
  const auto& name = selected(state().applicants).name;
  GameCanvas::showMenu({make<Command>(text(mResources::agree, " ", name), accept, name),
                        make<Command>(mResources::cancel, refuse, name)});
}

void answerApplicant(const Value& name, bool isAccepted) {
  auto& all = state().applicants;
  // An applicant who is no longer in the list gets no answer, so a choice made twice sends nothing
  // the second time.
  const auto place = std::ranges::find(all, name.get<std::string>(), &Applicant::name);
  if (place == all.end()) return;
  Service::GetCurrent()->answerClanApplication(place->name, isAccepted);
  // Erased last, since the name that is sent belongs to this element.
  all.erase(place);
}

void refresh() { requestList(state().showsApplicants); }
void accept(const Value& name) { answerApplicant(name, true); }
void refuse(const Value& name) { answerApplicant(name, false); }
const Incoming messages({{Cmd::ClanList, onList}});
const Panel list{{.tag = "clan list", .paint = paint, .handle = handle, .setKeys = setKeys}};
}  // namespace

bool GameScr::getIsClanListPanel() { return list.isOpen(); }

namespace ClanList {
void openClans() {
  list.open(350, 240);
  requestList(false);
}

void openApplicants() {
  if (!clan::isOfficer()) return InfoMe::showSystemMessage(mResources::officersOnly);
  list.open(300, 220);
  requestList(true);
}
}  // namespace ClanList
