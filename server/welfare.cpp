// The welfare panel: gifts for levels, time played and coins bought, a shop that takes coins, and a pack that is bought
// once and taken on 15 days. Coins come from bank transfers, see bank.cpp.
#include <algorithm>

#include "prizes.h"
#include "rules.h"

namespace practice {
namespace {

// dailyLuong: the lượng that the daily pack gives each day. The client shows this number in its question before buying.
constexpr int coinIcon = 300009, dailyDays = 15, dailyLuong = 20;
constexpr std::int64_t minute = 60'000;

enum Kind { Shop, Gifts, Daily, Played, Month, Total };

struct Pack {
  const char* title;
  int need;   // a level, minutes played or coins bought
  int price;  // coins
  Prizes prizes;
};
struct Group {
  const char* name;
  Kind kind;
  std::vector<Pack> packs;
};
struct Tab {
  const char* name;
  std::vector<Group> groups;
};

const std::vector<Tab>& tabs() {
  constexpr int Xu = Prize::Xu, Yen = Prize::Yen;
  static const std::vector<Tab> all{
      {"Quà tặng",
       {{"Cấp độ",
         Gifts,
         {{"Quà tân thủ", 1, 0, {{Yen, 500}, {26, 10}, {23, 2}}},
          {"Quà cấp 5", 5, 0, {{Yen, 1000}, {Xu, 100}, {20, 1}}},
          {"Quà cấp 10", 10, 0, {{Yen, 3000}, {27, 20}, {30, 20}}},
          {"Quà cấp 15", 15, 0, {{Yen, 5000}, {Xu, 500}, {22, 1}, {32, 1}}},
          {"Quà cấp 20", 20, 0, {{Yen, 10000}, {Xu, 1000}, {104, 1}}}}},
        {"Giờ chơi",
         Played,
         {{"Chơi 1 phút", 1, 0, {{Yen, 100}, {26, 3}}},
          {"Chơi 30 phút", 30, 0, {{Yen, 500}, {26, 10}}},
          {"Chơi 1 giờ", 60, 0, {{Yen, 1000}, {27, 5}}},
          {"Chơi 3 giờ", 180, 0, {{Yen, 3000}, {27, 10}, {24, 2}}},
          {"Chơi 10 giờ", 600, 0, {{Xu, 1000}, {28, 10}, {34, 2}}}}}}},
      {"Cửa hàng",
       {{"Vật phẩm",
         Shop,
         {{"Bình HP lớn x10", 0, 20, {{28, 10}}},
          {"Bình MP lớn x10", 0, 20, {{31, 10}}},
          {"Mặt nạ cáo", 0, 60, {{25, 1}}},
          {"10.000 yên", 0, 50, {{Yen, 10000}}}}},
        {"Gói 15 ngày", Daily, {{"Thẻ tháng", 0, 100, {{Prize::Luong, dailyLuong}, {28, 3}}}}}}},
      {"Nạp coin",
       {{"Nạp tháng", Month, {{"Nạp 50 coin", 50, 0, {{Yen, 5000}}}, {"Nạp 200 coin", 200, 0, {{Xu, 2000}, {33, 1}}}}},
        {"Tổng nạp", Total, {{"Tổng 100 coin", 100, 0, {{Yen, 10000}}}, {"Tổng 500 coin", 500, 0, {{Xu, 5000}}}}}}}};
  return all;
}

std::int64_t progressOf(Player& player, Kind kind) {
  auto& marks = player.self.marks;
  switch (kind) {
    case Gifts: return levelOf(player.self);
    case Played: return marks["played"] / minute;
    case Month:
    case Total: return marks["coins-bought"];
    default: return 0;
  }
}

// The play time (ms) or the coins that the player still needs for a pack. Always 0 for the gifts for levels.
std::int64_t missing(Player& player, Kind kind, const Pack& pack) {
  const std::int64_t rest = pack.need - progressOf(player, kind);
  if (rest <= 0 || kind == Gifts) return 0;
  return kind == Played ? pack.need * minute - player.self.marks["played"] : rest;
}

// A character's record of one pack. count: for the daily pack, the times that it was taken since it was last bought;
// for all others, 1 if the pack was taken, otherwise 0. day: when the pack was last taken. The daily pack can be bought
// again when all its days are over.
struct Taken {
  std::int64_t &count, &day;

  bool isRunning(Kind kind) const { return kind == Daily && count > 0 && (count < dailyDays || day == today()); }
  bool isUsedUp(Kind kind) const {
    return kind == Daily ? isRunning(kind) && day == today() : kind != Shop && count > 0;
  }
};
Taken takenOf(Player& player, int tab, int group, int pack) {
  const auto name = "welfare-" + std::to_string(tab) + "-" + std::to_string(group) + "-" + std::to_string(pack);
  auto& marks = player.self.marks;
  return {marks[name], marks[name + "-day"]};
}

void writeTerms(Out& out, Player& player, Kind kind, const Pack& pack, const Taken& taken) {
  const bool isRunning = taken.isRunning(kind);
  const int target = isRunning ? dailyDays : kind == Daily || kind == Shop ? 0 : pack.need;
  out.text(pack.title).text(kind == Daily ? "Quà mỗi ngày" : kind == Shop ? "Trả bằng coin" : "").text("Đã nhận");
  out.s32(isRunning ? 0 : pack.price).s32(kind == Daily ? dailyLuong : pack.price).flag(taken.isUsedUp(kind));
  out.s32(isRunning ? taken.count : std::min<std::int64_t>(progressOf(player, kind), target)).s32(target);
  out.flag(progressOf(player, kind) >= pack.need).s64(missing(player, kind, pack));
}

void writeFigures(Out& out, Player& player) {
  auto& marks = player.self.marks;
  out.s64(marks["coins"]).s64(marks["played"]).s64(marks["coins-bought"]).s64(marks["coins-bought"]);
}

void writePrizes(Out& out, const Game& game, const Prizes& prizes) {
  const auto items = std::count_if(prizes.begin(), prizes.end(), [](const Prize& p) { return p.isItem(); });
  out.s8(int(prizes.size()) - int(items));
  for (const Prize& p : prizes)
    if (!p.isItem()) out.s32(prizeIcon(game, p)).s32(p.count);
  out.s8(int(items));
  for (const Prize& p : prizes)
    if (p.isItem()) writePrizeItem(out, game, p);
}

void sendList(const Game& game, Player& player) {
  Out out(Cmd::Welfare);
  writeFigures(out.s8(2), player);
  out.s8(int(tabs().size()));
  for (std::size_t t = 0; t < tabs().size(); t++) {
    const auto& groups = tabs()[t].groups;
    out.text(tabs()[t].name).s8(int(groups.size()));
    for (std::size_t g = 0; g < groups.size(); g++) {
      const auto& packs = groups[g].packs;
      out.text(groups[g].name).s8(groups[g].kind).s32(coinIcon).s8(int(packs.size()));
      for (std::size_t p = 0; p < packs.size(); p++) {
        const int where[] = {int(t), int(g), int(p)};
        writeTerms(out, player, groups[g].kind, packs[p], takenOf(player, where[0], where[1], where[2]));
        writePrizes(out, game, groups[g].kind == Shop ? Prizes{} : packs[p].prizes);
      }
    }
  }
  player.session.send(out);
}

// Gives the pack and returns "", or returns why not.
std::string takePack(Game& game, Player& player, Kind kind, const Pack& pack, const Taken& taken) {
  auto& coins = player.self.marks["coins"];
  const bool isRunning = taken.isRunning(kind);
  const int price = isRunning ? 0 : pack.price;
  if (taken.isUsedUp(kind)) return "Bạn đã nhận gói này rồi.";
  if (progressOf(player, kind) < pack.need) return "Bạn chưa đủ điều kiện nhận gói này.";
  if (coins < price) return "Bạn không đủ coin.";
  if (!givePrizes(game, player, pack.prizes)) return "Hành trang không đủ chỗ trống";
  coins -= price;
  taken.count = isRunning ? taken.count + 1 : 1;
  taken.day = today();
  return "";
}

void onTake(Game& game, Player& player, Reader& in) {
  const int tab = in.s8(), group = in.s8(), index = in.s8();
  const Group& packGroup = tabs().at(std::size_t(tab)).groups.at(std::size_t(group));
  const Pack& pack = packGroup.packs.at(std::size_t(index));
  const Taken record = takenOf(player, tab, group, index);
  const std::string refusal = takePack(game, player, packGroup.kind, pack, record);
  Out out(Cmd::Welfare);
  out.s8(4).flag(refusal.empty());
  if (!refusal.empty()) return player.session.send(out.text(refusal));
  writeFigures(out, player);
  writeTerms(out.s8(tab).s8(group).s8(index), player, packGroup.kind, pack, record);
  player.session.send(out);
}

void onRequest(Game& game, Player& player, Reader& in) {
  in.s8() == 1 ? sendList(game, player) : onTake(game, player, in);
}

void countPlayTime(Game& game) {
  constexpr std::int64_t longestStep = 2000;  // after a longer gap, the player was away; this time doesn't count
  for (const auto& session : game.sessions) {
    if (!session->player) continue;
    auto& marks = session->player->self.marks;
    const auto step = game.now - std::exchange(marks["seen"], game.now);
    if (step > 0 && step < longestStep) marks["played"] += step;
  }
}

const InGameHandlers rows{{Cmd::Welfare, onRequest}};
const EveryTick playTime(countPlayTime);

}  // namespace
}  // namespace practice
