// The activities panel: news, what to do each day for points, and the check-in calendar of this month.
#include <algorithm>
#include <array>
#include <ctime>

#include "prizes.h"
#include "rules.h"

namespace practice {
namespace {

// A request names an action: send a page, claim a milestone or check in. Progress is kept in the
// player's marks, which map names to numbers: counted deeds, gifts taken and days checked in.
// Points are not stored but derived from the deeds whenever they are needed. The first use of a
// daily value on a new day drops those of the day before, while check-ins stay. A claim tests its
// conditions, gives the prize and sets its mark last.
std::tm localDate() {
  const std::time_t now = std::time(nullptr);
  std::tm local{};
  ::localtime_r(&now, &local);
  return local;
}

int daysInMonth(std::tm month) {
  month.tm_mday = 0;
  // In December this gives month 12, which mktime() turns into January of the next year, so its
  // day 0 is December 31.
  month.tm_mon++;
  // At noon, a shift of one hour for daylight saving time cannot move the date.
  month.tm_hour = 12;
  std::mktime(&month);  // day 0 of the next month becomes the last day of this one
  return month.tm_mday;
}

// An activity is done when the daily count called `mark` reaches `times`. Activities with the same
// mark share that count.
struct Activity {
  const char *name, *mark;
  int times, points;
};
// All points together make 100, the last milestone, so that one needs every activity.
constexpr std::array<Activity, 8> activities{{{"Đánh quái", "kill", 10, 20},
                                              {"Đánh nhiều quái", "kill", 50, 20},
                                              {"Mua vật phẩm", "buy", 1, 10},
                                              {"Mua sắm", "buy", 5, 10},
                                              {"Dùng vật phẩm", "use", 1, 10},
                                              {"Dùng nhiều vật phẩm", "use", 10, 10},
                                              {"Trò chuyện", "chat", 1, 10},
                                              {"Trò chuyện nhiều", "chat", 5, 10}}};
constexpr std::array<int, 6> milestones{0, 20, 40, 60, 80, 100};
// The prizes have the same index as their milestone. The first milestone, 0 points, has none and
// cannot be claimed.
const std::array<Prizes, 6> milestonePrizes{
    {{}, {{26, 5}}, {{Prize::Yen, 1000}}, {{29, 10}, {23, 2}}, {{Prize::Xu, 200}}, {{Prize::Yen, 5000}, {35, 1}}}};
// The list starts again after 7 days: day 8 brings the same as day 1, and day 31 has index 30 % 7
// = 2.
const std::array<Prize, 7> checkIns{
    {{Prize::Yen, 500}, {26, 5}, {Prize::Xu, 50}, {23, 2}, {Prize::Yen, 1000}, {29, 5}, {Prize::Xu, 200}}};

// Returns a saved value of the player that is reset to 0 every day.
std::int64_t& dailyValue(Player& player, const std::string& name) {
  auto& marks = player.self.marks;
  // A player without this mark gets it as 0 here and so takes this branch, too.
  if (marks["day"] != today()) {
    // The hyphen matters: "day" itself and the "checkin-" marks do not match and are kept.
    std::erase_if(marks, [](const auto& mark) { return mark.first.starts_with("day-"); });
    marks["day"] = today();
  }
  return marks["day-" + name];
}

// The count stops at the goal: after 13 kills, the first activity shows 10/10 and the second
// 13/50.
int timesDone(Player& player, const Activity& a) {
  return int(std::min<std::int64_t>(dailyValue(player, a.mark), a.times));
}

// Points are given only for a finished activity: 9 of 10 kills are worth nothing yet.
int pointsOf(Player& player) {
  int points = 0;
  for (const Activity& a : activities) points += timesDone(player, a) == a.times ? a.points : 0;
  return points;
}

// The key holds the day number of the date, so months do not mix. If today() is 20000 on the 15th,
// day 3 has the number 20000 - 15 + 3 = 19988, and any other day of that month leads to the same
// key.
std::int64_t& checkedIn(Player& player, int day) {
  return player.self.marks["checkin-" + std::to_string(today() - localDate().tm_mday + day)];
}

// ---- Pages
void writeText(Out& out, const std::string& text) { out.s8(0).s8(0).text(text); }

void writeActivities(Out& out, Player& player) {
  out.s8(2).s32(pointsOf(player)).s8(milestones.size());
  for (const int points : milestones) out.s32(points);
  out.s8(0).s8(milestones.size());
  for (std::size_t i = 0; i < milestones.size(); i++) out.flag(dailyValue(player, "gift" + std::to_string(i)) > 0);
  out.s8(activities.size());
  for (const Activity& a : activities) {
    const int count = timesDone(player, a);
    out.text(a.name).text(std::to_string(count) + "/" + std::to_string(a.times)).text(std::to_string(a.points));
    out.s8(count == a.times ? 2 : 0);
  }
}

void writeCheckIns(Out& out, const Game& game, Player& player) {
  // These values are sent as numbers, so their order is part of the message.
  enum State { Coming, Open, Taken, Missed };
  const int now = localDate().tm_mday, days = daysInMonth(localDate());
  out.s8(3).s32(now).s8(days);
  for (int day = 1; day <= days; day++) {
    const Prize& prize = checkIns.at(std::size_t(day - 1) % checkIns.size());
    // The first byte tells which fields follow: 0 for an item with its options, 1 or 2 for an
    // amount of money.
    if (prize.isItem()) {
      const auto& options = game.content.item(prize.what).options;
      out.s8(0).s16(prize.what).s32(prize.count).flag(false).s8(0).s8(0).s8(int(options.size()));
      for (const auto& [option, value] : options) out.u8(option).s32(value);
    } else {
      out.s8(prize.what == Prize::Xu ? 1 : 2).s32(prize.count);
    }
    // Taken is tested first, so today's entry is no longer open after the check-in. On the 10th,
    // an unmarked day 9 is missed, day 10 is open and day 11 is coming.
    const auto state = checkedIn(player, day) > 0 ? Taken : day < now ? Missed : day == now ? Open : Coming;
    out.s8(state);
  }
}

void sendPage(const Game& game, Player& player, int tab, int subTab) {
  Out out(Cmd::Activities);
  out.s8(1).u8(tab).u8(subTab);
  if (tab == 1) subTab == 0 ? writeActivities(out, player) : writeCheckIns(out, game, player);
  else if (subTab == 0)
    writeText(out,
              "bChào mừng đến Làng Tre\nc1Máy chủ luyện tập\nThế giới nhỏ này chạy ngay trên máy của bạn.\n"
              "Thầy đồ nhận mã quà tặng.\nc2Mẹo\nĐiểm danh mỗi ngày để nhận quà.\n"
              "Hoạt động hàng ngày cho điểm, đủ điểm thì có quà.\nc3Hang đá phía đông rất nguy hiểm.");
  else
    writeText(out, "c1Thông báo\nMã XINCHAO: 2000 yên và 10 bình HP.\nKết quả Đao Cung Tiêu Kiếm có sau mỗi 20 giây.");
  player.session.send(out);
}

// ---- Claims
void sendAnswer(Player& player, const std::string& text) { player.session.send(Out(Cmd::Activities).s8(2).text(text)); }

void takeMilestone(Game& game, Player& player, int index) {
  const auto place = std::size_t(index);
  // The index comes from the request, so it is checked before it selects a milestone. The test for
  // less than 1 also catches negative numbers.
  if (index < 1 || place >= milestones.size() || pointsOf(player) < milestones[place])
    return sendAnswer(player, "Bạn chưa đủ điểm.");
  auto& taken = dailyValue(player, "gift" + std::to_string(index));
  if (taken > 0) return sendAnswer(player, "Bạn đã nhận mốc này rồi.");
  if (!givePrizes(game, player, milestonePrizes.at(place))) return sendAnswer(player, "Hành trang không đủ chỗ trống");
  // The mark is set only after the prizes were given, so a player without room in the bag can try
  // again later.
  taken = 1;
  sendAnswer(player, "Bạn đã nhận quà mốc " + std::to_string(milestones[place]) + " điểm.");
}

void checkIn(Game& game, Player& player, int index) {
  // The request counts days from 0, the calendar from 1. The prize is chosen with the same index
  // as in writeCheckIns(), so the player gets what was shown.
  const int day = index + 1;
  if (day != localDate().tm_mday) return sendAnswer(player, "Chỉ được điểm danh hôm nay.");
  auto& taken = checkedIn(player, day);
  if (taken > 0) return sendAnswer(player, "Hôm nay bạn đã điểm danh rồi.");
  if (!givePrizes(game, player, {checkIns.at(std::size_t(index) % checkIns.size())}))
    return sendAnswer(player, "Hành trang không đủ chỗ trống");
  taken = 1;
  sendAnswer(player, "Điểm danh thành công.");
}

void onRequest(Game& game, Player& player, Reader& in) {
  // The two values are read from left to right, the action first. Only a page request has a third
  // one, the sub tab.
  const int action = in.s8(), value = in.s8();
  if (action == 1) sendPage(game, player, value, in.s8());
  if (action == 2) takeMilestone(game, player, value);
  if (action == 3) checkIn(game, player, value);
}

const InGameHandlers rows{{Cmd::Activities, onRequest}};

}  // namespace

std::int64_t today() {
  std::tm now = localDate();
  // Reading the local time as if it were UTC makes the number change at local midnight. At 01:00
  // on January 2, 1970, it is 90000 / 86400 = 1, whatever the time zone.
  return ::timegm(&now) / 86400;
}

void noteDeed(Player& player, Deed deed) {
  // The names must be in the order of Deed and equal the marks in `activities`, or a deed would
  // count for the wrong activity or for none.
  constexpr std::array names{"kill", "buy", "use", "chat"};
  ++dailyValue(player, names.at(std::size_t(deed)));
}

}  // namespace practice
