/*
 * Shows the server's packages in tabs and sub-tabs and lets the player buy or claim them. Opening
 * the panel clears the old list and requests a new one; onMessage stores the replies in the shared
 * State, which painting and input read on their next turn. A tap or the fire key leads through
 * askOrder and a question to sendOrder. Since the list can be replaced while the question is open,
 * an order carries its own copy of the title and price. tick repeats the request while the panel
 * is open and ends overdue waits.
 */
#include "game/events/welfare.h"

#include <algorithm>
#include <utility>

#include "base/guard.h"
#include "base/text.h"
#include "game/events/bank_topup.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "panel/feature_panel.h"
#include "platform/KavroUtil.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "requests/commands.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "ui/Paint.h"
#include "ui/direction_keys.h"
#include "ui/pieces.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/readers.h"

namespace {
using panel::Look;

// Also the time for which sendOrder takes a requested list to be still on its way.
constexpr int refreshMs = 5000;
using mSystem::hour, mSystem::minute;
// A row is 51 high but its box only 46, which leaves a gap of 5 between boxes. Cells at full pitch
// are 3 apart.
constexpr int rowHeight = 51, cellSize = 23, cellPitch = 26;
constexpr float smallText = 6.2f;
constexpr const char* donate = "donate";

// The kind Daily is bought once, then claimed on each of fifteen days.
enum Kind { Shop, Packages, Daily, PlayTime, MonthTopup, TotalTopup };

struct Currency {
  int icon = 0, amount = 0;
};
struct Package {
  std::string title, pendingText, doneText;
  int price = 0, amount = 0;
  bool isDone = false;
  int progress = 0, target = 0;
  bool isEligible = true;
  std::int64_t shortfall = 0;  // coins, or time in ms, that the player still needs for the package
  Array<Currency> currencies;
  Array<Ref<Item>> items;

  // Without the check of the target, a package that counts nothing (0 of 0) would be complete.
  bool isComplete() const { return target > 0 && progress >= target; }
};
struct Group {
  int kind = 0, currencyIcon = 0;
  Array<Package> packages;

  // Both tests compare ranges, so they depend on the order of Kind. For a kind that isn't in the
  // enum both are false.
  bool hasRewards() const { return kind >= Packages && kind <= TotalTopup; }
  bool isEarned() const { return kind >= PlayTime && kind <= TotalTopup; }
};

struct State {
  panel::Tabs names;
  Array<Array<Group>> groups;  // groups[tab][subTab]
  std::int64_t coins = 0, playTime = 0, monthTopup = 0, totalTopup = 0;
  panel::TabColumn tabs;
  // Only openWelfare starts the wait of list, which makes the page show that it is loading. The
  // regular requests set just awaitsList, so the old packages stay visible meanwhile.
  panel::AwaitedReply list, result;
  std::int64_t nextRefresh = 0;
  bool awaitsList = false;             // the list was requested and hasn't arrived yet
  bool listIsFromBeforeOrder = false;  // the awaited list was requested before the last order

  // Null for a place outside the list, which a reply can name. The pointer leads into groups, so
  // it must not be kept after a new list has replaced them.
  Group* group(int tab, int subTab) {
    if (tab < 0 || tab >= groups.size() || subTab < 0 || subTab >= groups[tab].size()) return nullptr;
    return &groups[tab][subTab];
  }
  Group* shown() { return group(tabs.tab, tabs.subTab); }
};
State& state() { return tab<State>(); }

void askForState() {
  state().awaitsList = true;
  // Moved on before the reply comes, or tick would send another request each time it runs.
  state().nextRefresh = mSystem::currentTimeMillis() + refreshMs;
  Service::GetCurrent()->requestWelfareState();
}

// ---- Messages of the server
void readBalances(myReader& in) {
  auto& s = state();
  s.coins = in.readLong();
  s.playTime = in.readLong();
  s.monthTopup = in.readLong();
  s.totalTopup = in.readLong();
}

// The part of a package that comes both in the list and in the reply to an order. The reply has no
// currencies or items, so the known ones stay.
void readTerms(myReader& in, Package& p) {
  p.title = in.readUTF();
  p.pendingText = in.readUTF();
  p.doneText = in.readUTF();
  p.price = in.readInt();
  p.amount = in.readInt();
  p.isDone = in.readBoolean();
  p.progress = in.readInt();
  p.target = in.readInt();
  p.isEligible = in.readBoolean();
  p.shortfall = in.readLong();
}

Package readPackage(myReader& in) {
  Package p;
  readTerms(in, p);
  p.currencies = Array<Currency>(in.readByte());
  for (auto& c : p.currencies) c.icon = in.readInt(), c.amount = in.readInt();
  p.items = Array<Ref<Item>>(in.readByte());
  for (auto& item : p.items) item = readDetailedItem(in);
  return p;
}

// The new list is built aside and moved in at the end. If reading throws halfway, the old tabs and
// packages remain whole, though the balances may already be new.
void readList(myReader& in) {
  readBalances(in);
  panel::Tabs names(in.readByte());
  Array<Array<Group>> groups(names.size());
  for (int i = 0; i < names.size(); i++) {
    names[i].name = in.readUTF();
    names[i].subTabs = Array<std::string>(in.readByte());
    groups[i] = Array<Group>(names[i].subTabs.size());
    for (int k = 0; k < groups[i].size(); k++) {
      names[i].subTabs[k] = in.readUTF();
      auto& group = groups[i][k];
      group.kind = in.readByte();
      group.currencyIcon = in.readInt();
      group.packages = Array<Package>(in.readByte());
      for (auto& package : group.packages) package = readPackage(in);
    }
  }
  auto& s = state();
  s.names = std::move(names);
  s.groups = std::move(groups);
  // The new list may have fewer tabs than the one in which the player chose.
  s.tabs.keepWithin(s.names);
}

void onList(myReader& in) {
  guard("[PHUC LOI DATA] ", [&] { readList(in); });
  auto& s = state();
  s.nextRefresh = mSystem::currentTimeMillis() + refreshMs;
  s.list.arrived();
  s.awaitsList = false;
  // Only a list requested after the order can tell how it ended. If a list is requested at 0 s,
  // the order is sent at 1 s and the list arrives at 2 s, this clears the flag and the wait goes
  // on; the list after that ends it.
  if (!std::exchange(s.listIsFromBeforeOrder, false)) s.result.arrived();
}

void onResult(myReader& in) {
  auto& s = state();
  // Ends the wait before anything else is read, so a refusal ends it too.
  s.result.arrived();
  // Zero means that the order was refused, and the server's reason follows. Neither balances nor a
  // place are read then.
  if (in.readByte() == 0) return GameCanvas::startOKDlg(in.readUTF());
  readBalances(in);
  const int tab = in.readByte(), subTab = in.readByte(), index = in.readByte();
  const auto group = s.group(tab, subTab);
  // The list may have changed since the order, so the place is checked first. The new terms are
  // read only if the package exists.
  if (group && index >= 0 && index < group->packages.size()) readTerms(in, group->packages[index]);
  if (group && group->hasRewards()) askForState();
  Sound::click();
}

void onMessage(Message& m) {
  switch (m.reader().readByte()) {
    case 2: return onList(m.reader());
    case 4: return onResult(m.reader());
  }
}
const Incoming incoming({{Cmd::Welfare, onMessage}});

// ---- Buying and claiming
struct Order : Object {
  // What the player agreed to, copied when the question was asked. The place alone isn't enough,
  // because a new list can arrive before the answer.
  int operation = 0, tab = 0, subTab = 0, package = 0, price = 0;
  std::string title;
};

// False if another package may be at this place of the list by now. The request names the place, not the package, so
// the player would get the wrong one.
bool isStillOffered(const Order& order) {
  const auto group = state().group(order.tab, order.subTab);
  if (!group || order.package >= group->packages.size()) return false;
  const auto& now = group->packages[order.package];
  // The title and price serve as the identity. A package with a new price counts as another one,
  // so nobody pays a price that wasn't shown.
  return now.title == order.title && now.price == order.price;
}

void sendOrder(const Value& param) {
  const auto order = param.object<Order>();
  // While the reply to one order is awaited, a further order is dropped without a message.
  if (!order || state().result.isAwaited()) return;
  if (!isStillOffered(*order)) return GameCanvas::startOKDlg(mResources::itemNotFound);
  // Must come before nextRefresh is changed below, because it still holds the deadline of the last
  // request. A list that is past that deadline counts as lost.
  state().listIsFromBeforeOrder = state().awaitsList && mSystem::currentTimeMillis() < state().nextRefresh;
  // Request the next list in five seconds. If the reply to the order gets lost, that list ends the waiting.
  state().nextRefresh = mSystem::currentTimeMillis() + refreshMs;
  state().result.awaitInDialog();
  Service::GetCurrent()->buyWelfarePackage(order->operation, order->tab, order->subTab, order->package, order->price);
}
// The reason why the package can't be bought or claimed yet.
std::string refusal(const Group& group, const Package& p) {
  // Rounds up to whole hours: a shortfall of one and a half hours gives 1 + 1 = 2, and exactly two
  // hours gives 2 + 0 = 2.
  const auto hours = text(p.shortfall / hour + (p.shortfall % hour > 0), " giờ.");
  if (!group.isEarned())
    return p.shortfall <= 0 ? "Chưa đủ điều kiện để mua gói này." : "Chưa đủ điều kiện. Còn thiếu " + hours;
  if (p.shortfall <= 0) return "Chưa thể nhận gói này.";
  if (group.kind == PlayTime) return "Chưa đủ giờ chơi. Còn thiếu " + hours;
  return text("Chưa đủ điều kiện. Còn thiếu ", p.shortfall, " Coin.");
}

std::string question(const Group& group, const Package& p) {
  // Earned packages are claimed, whatever their price. Packages and Daily are claimed only at
  // price 0; Shop always asks about buying.
  if (group.isEarned() || (group.hasRewards() && p.price <= 0))
    return text("Bạn có muốn nhận gói ", p.title, " này không ?");
  if (group.kind != Daily) return text("Bạn có đồng ý mua gói ", p.title, " này không ?");
  return text("Mua ", p.title, " giá ", p.price, " Coin? ", p.amount,
              " lượng/ngày trong 15 ngày, tính cả hôm nay. Ngày không nhận sẽ mất.");
}

void askOrder(const Group& group, int index) {
  enum Operation { Take = 3, BuyDaily = 5, TakeDaily = 6 };
  const auto& p = group.packages[index];
  const bool isDaily = group.kind == Daily;
  // There is nothing to order for a Daily package that is done or complete, so only a new list is
  // requested.
  if (isDaily && (p.isDone || p.isComplete())) return askForState();
  if (p.isDone) return;
  // Shop packages skip this test, so their orders are sent even if isEligible is false.
  if (group.hasRewards() && !p.isEligible) return GameCanvas::startOKDlg(refusal(group, p));
  auto order = make<Order>();
  // The price tells the two steps of Daily apart: above 0 the package is bought, at 0 the day's
  // reward is claimed. The other kinds use Take for buying as well.
  order->operation = !isDaily ? Take : p.price > 0 ? BuyDaily : TakeDaily;
  order->tab = state().tabs.tab;
  order->subTab = state().tabs.subTab;
  order->package = index;
  order->price = p.price;
  order->title = p.title;
  GameCanvas::ask(question(group, p), make<Command>(mResources::yes, sendOrder, order));
}

// ---- Layout
Area donateButton() {
  const auto all = panel::popupArea();
  return {all.x + all.w - 49, all.y - 2, 46, 16};
}

// The place of a reward in its row. If there isn't room for all rewards side by side, they overlap.
Area rewardCell(const Area& row, int index, int count) {
  // room is how far the last cell may lie from the first. With room = 120, four rewards would get
  // 120 / 3 = 40, cut to 26; nine get 120 / 8 = 15, so cells 23 wide overlap by 8. The max avoids
  // a division by zero for a single reward.
  const int left = row.x + 8, room = panel::rowButtonArea(row).x - left - cellSize - 4;
  const int pitch = std::clamp(room / std::max(1, count - 1), 1, cellPitch);
  return {left + index * pitch, row.y + mFont::style10->getHeight() + 9, cellSize, cellSize};
}
// Rewards are numbered through both lists, currencies first and then items. Painting, taps and the
// menu depend on this order.
int countRewards(const Package& p) { return p.currencies.size() + p.items.size(); }

// Painting, input and the menu all place the rows through here, so a tap meets the row that was
// painted.
panel::RowList& placedRows(const Group& group) {
  auto& rows = panel::rows();
  rows.place(panel::TabColumn::page(), group.packages.size(), rowHeight);
  rows.keepSelection([&](int row) { return group.packages[row].title; });
  return rows;
}

// ---- Painting
struct RowButton {
  std::string caption;
  Look look = Look::Normal;
  bool isText = false;  // the caption is painted without a button
};

RowButton buttonOf(const Group& group, const Package& p) {
  const auto open = p.isEligible ? Look::Normal : Look::Faint;
  if (!group.hasRewards()) return {"Mua"};
  // Must come before the next test, which would offer a claim for any Daily package at price 0.
  // Here there are no days to count, so only the text is shown.
  if (group.kind == Daily && p.price == 0 && p.target == 0) return {p.doneText, Look::Faint, true};
  if (group.isEarned() || p.price == 0)
    return p.isDone ? RowButton{"Đã nhận", Look::Normal, true} : RowButton{mResources::claim, open};
  if (!p.isDone) return {"Mua", open};
  // Reached only by packages with a price that are already done. Daily keeps a faint button, while
  // Packages change to plain text.
  return group.kind == Daily ? RowButton{"Mua", Look::Faint} : RowButton{"Đã mua", Look::Normal, true};
}

void paintRowButton(mGraphics& g, const Area& row, const RowButton& button) {
  const auto place = panel::rowButtonArea(row);
  if (!button.isText) return panel::paintButton(g, place, button.caption, button.look);
  auto& font = button.look == Look::Faint ? *Paint::faintFont() : *mFont::style11;
  hud::paintCaption(g, hud::shortened(button.caption, font, place.w, "…"), font, place);
}

void paintShortened(mGraphics& g, const Ref<mFont>& font, const std::string& text, int x, int y, int width) {
  // On a narrow row the buttons and icons can leave no width or a negative one; the text is then
  // left out.
  if (width > 0) font->drawString(g, hud::shortened(text, *font, width, "…"), x, y, mFont::LEFT);
}

void paintStatus(mGraphics& g, const Package& p, int x, int y, int width) {
  // The exact opposite of isComplete: a package without a target keeps its pending text.
  const bool isPending = p.target <= 0 || p.progress < p.target;
  paintShortened(g, isPending ? mFont::style34 : Paint::faintFont(), isPending ? p.pendingText : p.doneText, x, y,
                 width);
}

void paintShopRow(mGraphics& g, const Group& group, const Package& p, const Area& row) {
  // The text starts at row.x + 6 and so ends 40 before the button, 5 short of the icon at 35
  // before it.
  const int button = panel::rowButtonArea(row).x, width = button - row.x - 46;
  const int icon = p.currencies.empty() ? group.currencyIcon : p.currencies[0].icon;
  panel::paintReward(g, {button - 35, row.y + 11, 29, 29}, icon, mSystem::formatCompactNumber(p.amount));
  paintShortened(g, mFont::style11, p.title, row.x + 6, row.y + 11, width);
  paintStatus(g, p, row.x + 6, row.y + 27, width);
}

void paintRewards(mGraphics& g, const Package& p, const Area& row) {
  const int count = countRewards(p);
  int i = 0;
  for (auto& c : p.currencies)
    panel::paintReward(g, rewardCell(row, i++, count), c.icon, mSystem::formatCompactNumber(c.amount));
  for (auto& item : p.items) {
    const auto cell = rewardCell(row, i++, count);
    // An empty item leaves its cell blank but still uses up its number, so the later cells keep
    // their places.
    if (item) panel::paintReward(g, cell, item->template_->iconId, item->quantity > 1 ? text(item->quantity) : "");
  }
}

void paintRewardRow(mGraphics& g, const Group& group, const Package& p, const Area& row) {
  const int button = panel::rowButtonArea(row).x;
  const bool isCounted = group.kind == Daily && p.target > 0;
  const auto title = isCounted ? text(p.title, " - (", p.progress, "/", p.target, ")") : p.title;
  paintShortened(g, mFont::style11, title, row.x + 6, row.y + 6, button - row.x - 11);
  paintRewards(g, p, row);
  if (group.kind != Daily) return;
  // The status starts 9 to the right of the last reward, or at the left edge of the rewards if
  // there are none.
  const int count = countRewards(p), x = count > 0 ? rewardCell(row, count - 1, count).x + cellSize + 9 : row.x + 8;
  paintStatus(g, p, x, row.y + 28, button - 5 - x);
}

void paintRows(mGraphics& g, const Group& group) {
  auto& rows = placedRows(group);
  if (rows.count() == 0) return panel::paintHint(g, panel::TabColumn::page(), mResources::noInformation);
  rows.paint(g, [&](int index, const Area& row) {
    const auto& p = group.packages[index];
    g.setColor(Paint::rowColor);
    g.fillRect(row.x + 2, row.y + 2, row.w - 4, 46);
    g.setColor(index == rows.selected() ? Paint::lightColor : Paint::edgeColor);
    g.drawRect(row.x + 2, row.y + 2, row.w - 4, 46);
    group.hasRewards() ? paintRewardRow(g, group, p, row) : paintShopRow(g, group, p, row);
    paintRowButton(g, row, buttonOf(group, p));
  });
}

std::string balanceText(const Group& group) {
  const auto& s = state();
  // A negative time is shown as zero. Ninety minutes give 1 hour and 90 % 60 = 30 minutes.
  const auto played = std::max<std::int64_t>(0, s.playTime);
  switch (group.kind) {
    case PlayTime: return text("Giờ chơi : ", played / hour, " giờ ", played / minute % 60, " phút");
    case MonthTopup: return "Nạp tháng : " + KavroUtil::groupDigits(s.monthTopup);
    case TotalTopup: return "Tổng nạp : " + KavroUtil::groupDigits(s.totalTopup);
    default: return "Số dư : " + KavroUtil::groupDigits(s.coins);
  }
}

void paintPage(mGraphics& g) {
  auto& s = state();
  if (s.list.isAwaited()) return panel::paintLoading(g, panel::TabColumn::page());
  const auto group = s.shown();
  if (!group) return panel::paintHint(g, panel::TabColumn::page(), mResources::noInformation);
  const auto button = donateButton();
  // Earned groups have no "donate" button, so their balance moves into its place at the right
  // edge.
  const int right = group->isEarned() ? button.x + button.w : button.x - 4;
  mFont::style10->drawStringScaled(g, balanceText(*group), right, button.y + 3, mFont::RIGHT, smallText);
  if (!group->isEarned()) panel::paintButton(g, button, donate);
  // A kind that this panel doesn't know gets only the names of its tab and sub-tab. They exist,
  // because names and groups have the same sizes.
  if (group->kind >= Shop && group->kind <= TotalTopup) return paintRows(g, *group);
  panel::paintHint(g, panel::TabColumn::page(),
                   text(s.names[s.tabs.tab].name, "\n", s.names[s.tabs.tab].subTabs[s.tabs.subTab]));
}

void paint(mGraphics& g) {
  panel::paintFrame(g, "Phúc lợi");
  state().tabs.paint(g, state().names);
  paintPage(g);
  panel::paintDetails(g);
}

// ---- The contents of a package
std::string describe(const Currency& c) {
  constexpr int xuIcon = 300010, yenIcon = 493;
  // The icon is the only sign of the currency; every other icon counts as luong.
  const auto& name = c.icon == xuIcon ? mResources::xu : c.icon == yenIcon ? mResources::yen : mResources::luong;
  return text(name, ": ", KavroUtil::groupDigits(c.amount));
}

void showReward(const Package& p, int index, const Area& cell) {
  const int currencies = p.currencies.size();
  // With two currencies, index 3 means items[1].
  if (index < currencies) GameCanvas::startOKDlg(describe(p.currencies[index]));
  else panel::showDetails(p.items[index - currencies], cell);
}

// A menu for players who use the keyboard: the "donate" button, and the rewards of the selected row.
void openMenu() {
  const auto group = state().shown();
  MyVector<Command> entries;
  if (group && !group->isEarned()) entries.addElement(make<Command>(donate, BankTopupPanel::Open));
  const int row = group && group->hasRewards() ? placedRows(*group).selected() : -1;
  if (row >= 0) {
    const auto& p = group->packages[row];
    const auto add = [&](const std::string& name, int index) {
      // The entry holds a copy of the package, so it still works if a new list arrives while the
      // menu is open.
      entries.addElement(make<Command>(name, [=] { showReward(p, index, panel::rows().row(row)); }));
    };
    int index = 0;
    for (auto& c : p.currencies) add(describe(c), index++);
    for (auto& item : p.items) add(item ? item->template_->name : "", index++);
  }
  GameCanvas::getMenu()->startAt(entries);
}

void setKeys() {
  if (state().shown() && !BankTopupPanel::IsOpen())
    GameScr::instance()->left = make<Command>(mResources::menu, openMenu);
}

// ---- Taps
void tapRow(const Group& group, int index) {
  const auto row = panel::rows().row(index);
  const int x = GameCanvas::px(), y = GameCanvas::py();
  if (panel::rowButtonArea(row).holds(x, y)) return askOrder(group, index);
  if (!group.hasRewards()) return;
  const auto& p = group.packages[index];
  const int count = countRewards(p);
  // Runs from the last reward to the first, because later cells are painted over earlier ones.
  // Where two overlap, the tap goes to the one on top.
  for (int i = count - 1; i >= 0; i--)
    if (const auto cell = rewardCell(row, i, count); cell.holds(x, y)) return showReward(p, i, cell);
}

void handle() {
  auto& s = state();
  if (panel::updateDetails()) return;
  const auto group = s.shown();
  if (group && !group->isEarned() && donateButton().isTapped()) {
    // The tap is used up here, so that it can't also reach the panel that opens.
    GameCanvas::clearPointer();
    BankTopupPanel::Open();
    return;
  }
  if (s.tabs.update(s.names)) panel::rows().toTop();
  // The tab may have changed just above. group then still belongs to the old tab, so its rows must
  // not take this input.
  if (s.list.isAwaited() || !group || group != s.shown()) return;
  auto& rows = placedRows(*group);
  if (const int row = rows.choose(); row >= 0) tapRow(*group, row);
  else if (rows.selected() >= 0 && keys::takeFire()) askOrder(*group, rows.selected());
}

const Panel welfare{{.tag = "welfare",
                     .width = 350,
                     .height = 200,
                     .showsTimeLeft = true,
                     .paint = paint,
                     .handle = handle,
                     .setKeys = setKeys}};

// Runs even while the panel is closed, because a reply to an order may still be awaited.
void tick() {
  auto& s = state();
  // The order may have gone through even though no reply came, so the text sends the player to
  // check instead of reporting a failure.
  if (s.result.endIfOverdue()) GameCanvas::startOKDlg("Chưa nhận được phản hồi. Mở lại Phúc lợi để kiểm tra kết quả.");
  // Once this wait has ended without a list, the page shows that there is no information instead
  // of loading forever.
  s.list.endIfOverdue();
  if (!GameScr::getIsPhucLoiPanel() || !ClientManager::isOnScreen() || s.list.isAwaited()) return;
  if (mSystem::currentTimeMillis() >= s.nextRefresh) askForState();
}
const At steps[] = {{Moment::TabTick, "welfare", tick}};
}  // namespace

// Zero until the first balances have arrived.
std::int64_t PhucLoi::GetCoinBalance() { return state().coins; }

bool GameScr::getIsPhucLoiPanel() { return welfare.isOpen(); }

void GameScr::openWelfare() {
  auto& s = state();
  welfare.open();
  // Without the old list the page can't offer outdated packages. The wait for an order isn't
  // reset, so its reply is still expected after reopening.
  s.names = {};
  s.groups = {};
  s.tabs.reset();
  s.list.await();
  askForState();
}
