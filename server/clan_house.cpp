// A clan's notice, the log of its money, and what the clan owns: fund, level, skills, storage and beast.
#include <algorithm>
#include <ctime>

#include "rules.h"

namespace practice {
namespace {

// A higher role may do more. The leader therefore passes a test for at least the deputy's role, as
// in onGive.
constexpr int leaderRole = 4, deputyRole = 3, skillCount = 5;
constexpr std::size_t longestLog = 100;
// These numbers are written into the log lines, from 2 for Contributed to 5 for Upgraded. A new
// entry in the middle would change the meaning of the later ones.
enum Entry { Contributed = 2, Withdrew, Upkeep, Upgraded };

// All three grow evenly with the level. At level 3 the upkeep is 15, the upgrade costs 600 and the
// next level needs 300 exp.
int upkeep(const Clan& clan) { return 5 * clan.level; }
int upgradeFee(const Clan& clan) { return 200 * clan.level; }
int expForNextLevel(const Clan& clan) { return 100 * clan.level; }

void sendInfo(Game& game, const NamedClan& named, Player& player) {
  const Clan& clan = named.second;
  // A clan without a leader is possible here; its message then has an empty name.
  const auto leader =
      std::find_if(clan.members.begin(), clan.members.end(), [](auto& m) { return m.role == leaderRole; });
  Out out(Cmd::ClanInfo);
  out.text(named.first).text(leader == clan.members.end() ? "" : game.character(leader->id)->name).text("");
  out.s16(int(clan.members.size())).s8(3).s8(clan.level).s32(clan.exp).s32(expForNextLevel(clan));
  out.s32(clan.fund).s32(upkeep(clan)).s32(upgradeFee(clan)).text(clan.founded).text(clan.notice);
  player.session.send(out.s32(5).s8(clan.skills));
}

void onInfo(Game& game, Player& player, Reader&) {
  if (const NamedClan* clan = clanOf(game, player.self.id)) sendInfo(game, *clan, player);
}

void onNotice(Game& game, Player& player, Reader& in) {
  NamedClan* clan = clanWithRole(game, player, deputyRole);
  if (!clan) return;
  clan->second.notice = in.name();
  // The notice is stored first and sent from there, so the members see exactly what later requests
  // for the clan's info will show.
  toClan(game, clan->second, Out(Cmd::ClanNotice).text(clan->second.notice));
}

// ---- Money
void sendFund(const Clan& clan, Player& player) {
  player.session.send(Out(Cmd::ClanBudget).s32(player.self.xu).s32(clan.fund));
}

void onContribute(Game& game, Player& player, Reader& in) {
  NamedClan* clan = clanOf(game, player.self.id);
  const int xu = in.s32();
  // The last test is the limit of the fund, written as a subtraction so that the sum can't
  // overflow. A bad amount gets no reply.
  if (!clan || xu < 1 || xu > player.self.xu || clan->second.fund > mostMoney - xu) return;
  player.self.xu -= xu;
  clan->second.fund += xu;
  // Each xu also gives one exp, but only up to what the next level needs. At level 2 the limit is
  // 200, so 150 exp and a gift of 80 make 200, while the fund gets all 80.
  clan->second.exp = std::min(clan->second.exp + xu, expForNextLevel(clan->second));
  memberOf(clan->second, player.self.id).given += xu;
  logClan(clan->second, player.self.name, Contributed, xu);
  sendFund(clan->second, player);
  sendInfo(game, *clan, player);
}

void onWithdraw(Game& game, Player& player, Reader& in) {
  NamedClan* clan = clanWithRole(game, player, leaderRole);
  const int xu = in.s32();
  if (!clan || xu < 1) return;
  if (xu > clan->second.fund) return alert(player.session, "Ngân sách gia tộc không đủ");
  // Both limits are checked before either amount changes, so a refused withdrawal leaves the fund
  // and the player as they were.
  if (player.self.xu > mostMoney - xu) return alert(player.session, "Bạn không giữ được nhiều xu như vậy");
  player.self.xu += xu;
  clan->second.fund -= xu;
  logClan(clan->second, player.self.name, Withdrew, xu);
  sendFund(clan->second, player);
}

// An upgrade needs full exp and enough money. At level 2 that is 200 exp and 400 xu; afterwards
// the clan is at level 3 with 0 exp and needs 300 and 600.
void onUpgrade(Game& game, Player& player, Reader&) {
  NamedClan* named = clanWithRole(game, player, deputyRole);
  if (!named) return;
  Clan& clan = named->second;
  // Keep the fee from before the upgrade: after the level goes up, upgradeFee would give a higher
  // one, and the log would not match what was paid.
  const int fee = upgradeFee(clan);
  if (clan.exp < expForNextLevel(clan)) return alert(player.session, "Gia tộc chưa đủ kinh nghiệm: hãy đóng góp thêm");
  if (clan.fund < fee) return alert(player.session, "Ngân sách gia tộc không đủ");
  clan.fund -= fee;
  clan.exp = 0;
  clan.level++;
  logClan(clan, player.self.name, Upgraded, fee);
  sendInfo(game, *named, player);
}

void onOpenSkill(Game& game, Player& player, Reader&) {
  constexpr int fees[skillCount] = {1'000'000, 5'000'000, 10'000'000, 20'000'000, 30'000'000};
  NamedClan* named = clanWithRole(game, player, deputyRole);
  // The limit on the number of skills also keeps the index into fees within the array.
  if (!named || named->second.skills >= skillCount) return;
  Clan& clan = named->second;
  const int fee = fees[clan.skills];
  // The first skill needs level 5 and the fifth level 25. With 2 skills open, the next one needs
  // level 15 and costs 10,000,000.
  if (clan.level < 5 * (clan.skills + 1)) return alert(player.session, "Gia tộc chưa đủ cấp");
  if (clan.fund < fee) return alert(player.session, "Ngân sách gia tộc không đủ");
  clan.fund -= fee;
  // The number is raised while the message is written, so the members get the new one.
  toClan(game, clan, Out(Cmd::ClanFeature).s8(++clan.skills));
}

// Players without a clan get an empty log rather than no answer. The newest entry is at the top,
// since logClan inserts at the front.
void onLog(Game& game, Player& player, Reader&) {
  const NamedClan* clan = clanOf(game, player.self.id);
  std::string all;
  if (clan) {
    for (const std::string& entry : clan->second.log) all += entry + "\n";
  }
  player.session.send(Out(Cmd::ClanLog).text(all));
}

// ---- Storage and beast
void writeBeast(const Game& game, Out& out, const Clan& clan) {
  constexpr int smallEgg = 5037, egg = 5192, smallBeast = 5190, beast = 5191, hatchedLines = 2;
  // A hatching time in the past gives 0, which means that the beast is already there.
  const int left = int(std::max<std::int64_t>(clan.hatchAt - game.now, 0));
  out.text(left > 0 ? "Trứng rồng" : "Rồng con").s16(left > 0 ? smallEgg : smallBeast);
  out.s16(left > 0 ? egg : beast);
  // An egg ends here with its own fields. The beast's part below has -1 in the place of the time
  // left and then other fields.
  if (left > 0) return (void)out.s32(left).s8(0).text("Nở sau").s8(0);
  // hatchedLines must be the number of texts that follow it.
  out.s32(-1).s8(hatchedLines).text("Lớn lên cùng gia tộc.").text("Thích nghe tiếng sáo.");
  out.s32(clan.exp).s32(expForNextLevel(clan)).s8(std::min(clan.level, 8));
}

void onStorage(Game& game, Player& player, Reader&) {
  const NamedClan* named = clanOf(game, player.self.id);
  if (!named) return;
  const Clan& clan = named->second;
  // This count must match the items written in the loop below, which uses the same test.
  const auto filled = std::count_if(clan.storage.begin(), clan.storage.end(), [](auto& item) { return bool(item); });
  Out out(Cmd::ClanGoods);
  out.s8(int(filled));  // empty slots are left out: the client numbers the items by itself
  for (const Item& item : clan.storage) {
    if (item) out.s16(item.count).s16(item.kind);
  }
  writeBeast(game, out.s8(1), clan);
  player.session.send(out);
}

void onGive(Game& game, Player& player, Reader& in) {
  NamedClan* clan = clanWithRole(game, player, deputyRole);
  const std::size_t slot = std::size_t(in.u8());
  const std::string name = in.text();
  if (!clan) return alert(player.session, "Chỉ tộc trưởng và tộc phó được phát vật phẩm");
  auto& storage = clan->second.storage;
  if (slot >= storage.size() || !storage[slot]) return;
  // The receiver must be both a member and online, as the item goes directly into the bag.
  Player* member = memberNamed(game, clan->second, name) ? game.online(name) : nullptr;
  if (!member) return alert(player.session, name + " không có mặt trong gia tộc");
  // One piece is given at a time. The storage is reduced only after give has succeeded, so a full
  // bag costs the clan nothing.
  if (!give(game, *member, {storage[slot].kind, 1})) return alert(player.session, "Hành trang của " + name + " đã đầy");
  if (--storage[slot].count < 1) {
    // Closing the gap keeps the items at the front, so that the client's own numbering stays equal
    // to the slots. The empty slot added at the end keeps the size: A1 B4 becomes B4 and an empty
    // slot.
    storage.erase(storage.begin() + std::ptrdiff_t(slot));
    storage.emplace_back();
  }
  // Send the new list to all officers; with the old one they could give away the wrong item.
  for (const ClanMember& m : clan->second.members) {
    // Members below deputy are skipped, and so are officers who are not online.
    Player* officer = m.role >= deputyRole ? game.online(m.id) : nullptr;
    if (officer) onStorage(game, *officer, in);
  }
}

void collectUpkeep(Game& game) {
  constexpr int hour = 3'600'000;
  for (auto& [name, clan] : game.clans) {
    // The first tick only starts the clock, so a clan pays for the first time an hour later.
    if (clan.nextUpkeep == 0) clan.nextUpkeep = game.now + hour;
    if (game.now < clan.nextUpkeep) continue;
    // A poor clan pays what it has, so this can't push the fund below 0. At level 4 the upkeep is
    // 20, but a fund of 12 pays 12.
    const int fee = std::min(upkeep(clan), clan.fund);
    // Counted from the time it was due, not from now, so late ticks don't shift the schedule.
    // After a long delay one fee is taken per tick until it has caught up.
    clan.nextUpkeep += hour;
    clan.fund -= fee;
    logClan(clan, "", Upkeep, fee);
  }
}

const InGameHandlers rows{{Cmd::ClanInfo, onInfo},      {Cmd::ClanNotice, onNotice},   {Cmd::ClanXu, onContribute},
                          {Cmd::ClanFunds, onWithdraw}, {Cmd::UpgradeClan, onUpgrade}, {Cmd::ClanFeature, onOpenSkill},
                          {Cmd::ClanLog, onLog},        {Cmd::ClanGoods, onStorage},   {Cmd::GiveClanItem, onGive}};
const EveryTick upkeepStep(collectUpkeep);

}  // namespace

// Uses the server's local time. If the text doesn't fit into the 32 bytes with its end mark,
// strftime returns 0 and the result is empty.
std::string dateText(const char* format) {
  const std::time_t now = std::time(nullptr);
  char text[32];
  return {text, std::strftime(text, sizeof text, format, std::localtime(&now))};
}

// Puts a line such as "name,2,500," and the time at the front. One line is added per call, so
// removing one from the end is enough to keep the limit.
void logClan(Clan& clan, const std::string& who, int what, int amount) {
  clan.log.insert(clan.log.begin(),
                  who + "," + std::to_string(what) + "," + std::to_string(amount) + "," + dateText("%d/%m %H:%M"));
  if (clan.log.size() > longestLog) clan.log.pop_back();
}

// The pointer leads into the storage and is null for no clan, a bad slot or an empty one. Don't
// keep it: when onGive closes a gap, another item moves into its place.
const Item* clanItem(Game& game, const Player& player, std::size_t slot) {
  const NamedClan* clan = clanOf(game, player.self.id);
  return clan && slot < clan->second.storage.size() && clan->second.storage[slot] ? &clan->second.storage[slot]
                                                                                  : nullptr;
}

}  // namespace practice
