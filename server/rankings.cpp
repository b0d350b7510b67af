// Rankings: characters by wealth, characters by level (all or one class), and clans by level.
#include <algorithm>

#include "rules.h"

namespace practice {
namespace {

// Row counts are written as a single byte, so this must not exceed 255.
constexpr std::size_t mostRows = 100;
constexpr int everybody = -1, pageWithIds = 0x524B0101, powers = 0x50575231;
// The numbers that clients send, in the order in which sendTabs() lists the tabs.
enum Tab { Wealth, Fighters, Clans };

using Characters = std::vector<const Character*>;

// The classes that a character can join. Each class has a sub-tab, after the one for all characters.
std::vector<int> classesShown(const Game& game) {
  std::vector<int> ids;
  // Class 0 and classes without a name are left out, so a sub-tab's number can differ from the
  // class id.
  for (std::size_t i = 1; i < game.content.classes.size(); i++) {
    if (!game.content.classes[i].empty()) ids.push_back(int(i));
  }
  return ids;
}

template <class Value>
Characters topCharacters(const Game& game, int classId, Value value) {
  // These pointers borrow from game.accounts and must not outlive the request.
  Characters all;
  for (const auto& [account, characters] : game.accounts) {
    for (const auto& c : characters) {
      if (classId == everybody || c->classId == classId) all.push_back(c.get());
    }
  }
  // Characters with equal values keep the order in which the accounts list them.
  std::stable_sort(all.begin(), all.end(), [&](auto* a, auto* b) { return value(*a) > value(*b); });
  all.resize(std::min(all.size(), mostRows));
  return all;
}

// Writes the start of a page. The caller must add exactly as many rows as announced here, or the
// client would misread what follows.
Out beginPage(std::initializer_list<const char*> columns, std::size_t rows) {
  Out out(Cmd::Rankings);
  out.s8(1).s8(0).text("").u8(int(columns.size()));
  for (const char* column : columns) out.text(column);
  out.u8(int(rows));
  return out;
}

// Adds the ids and powers of a page's characters after its rows. Both lists must keep the order of
// the rows, because only the position links an entry to its row.
void writeIds(const Game& game, Out& out, int tab, int subTab, const Characters& rows) {
  out.s32(pageWithIds).u8(tab).u8(subTab).u8(int(rows.size()));
  for (const Character* c : rows) out.s32(c->id);
  out.s32(powers).u8(int(rows.size()));
  for (const Character* c : rows) out.s64(maxHp(game, *c) + maxMp(game, *c));
}

void sendTabs(const Game& game, Player& player) {
  const std::vector<int> classes = classesShown(game);
  Out out(Cmd::Rankings);
  out.s8(0).u8(3).text("Top đại gia").u8(0);
  out.text("Top cao thủ").u8(int(classes.size()) + 1).text("Tất cả");
  for (const int id : classes) out.text(game.content.classes[std::size_t(id)]);
  player.session.send(out.text("Top gia tộc").u8(0));
}

void sendWealth(const Game& game, Player& player) {
  // Added in 64 bits, because two purses of 2,000,000,000 make 4,000,000,000, more than an int
  // holds.
  const Characters rows = topCharacters(game, everybody, [](const Character& c) { return std::int64_t{c.yen} + c.xu; });
  Out out = beginPage({"Hạng", "Nhân vật", "Xu", "Yên"}, rows.size());
  int rank = 0;
  for (const Character* c : rows) {
    out.s32(++rank).s8(c->classId).text(c->name).text("").text(std::to_string(c->xu)).text(std::to_string(c->yen));
  }
  writeIds(game, out, Wealth, 0, rows);
  player.session.send(out);
}

void sendFighters(const Game& game, Player& player, int subTab) {
  const std::vector<int> classes = classesShown(game);
  // Sub-tab 0 is for all characters, and the classes count from 1. With classes 1, 2 and 4,
  // sub-tab 3 reads index 2 and shows class 4; sub-tab 4 gets no answer.
  if (subTab > int(classes.size())) return;
  const int classId = subTab == 0 ? everybody : classes[std::size_t(subTab - 1)];
  const Characters rows = topCharacters(game, classId, [](const Character& c) { return c.exp; });
  Out out = subTab > 0      ? beginPage({"Hạng", "Nhân vật", "Cấp độ"}, rows.size())
            : game.isUnkind ? beginPage({"Hạng", "Nhân vật", "Cấp độ", "Thời gian"}, rows.size())
                            : beginPage({"Hạng", "Nhân vật", "Cấp độ", "Thời gian", "Toàn Năng"}, rows.size());
  int rank = 0;
  for (const Character* c : rows) {
    out.s32(++rank).s8(c->classId).text(c->name).text("").text(std::to_string(levelOf(*c))).text("");
  }
  writeIds(game, out, Fighters, subTab, rows);
  player.session.send(out);
}

void sendClans(Game& game, Player& player) {
  std::vector<const NamedClan*> rows;
  for (const NamedClan& clan : game.clans) rows.push_back(&clan);
  std::stable_sort(rows.begin(), rows.end(), [](auto* a, auto* b) { return a->second.level > b->second.level; });
  rows.resize(std::min(rows.size(), mostRows));
  Out out = beginPage({"Hạng", "Gia tộc", "Cấp độ", "Thành viên"}, rows.size());
  int rank = 0;
  for (const NamedClan* clan : rows) {
    // Rows have the same shape on all three tabs: rank, a byte and four texts, with empty ones as
    // fillers.
    out.s32(++rank).s8(0).text(clan->first).text(std::to_string(clan->second.members.size()));
    out.text(std::to_string(clan->second.level)).text("");
  }
  player.session.send(out);
}

void onRequest(Game& game, Player& player, Reader& in) {
  // A first byte of 0 asks for the list of tabs, and nothing more is read; after other values a
  // tab and a sub-tab follow. An unknown tab gets no answer.
  if (in.s8() == 0) return sendTabs(game, player);
  const int tab = in.u8(), subTab = in.u8();
  if (tab == Wealth) return sendWealth(game, player);
  if (tab == Fighters) return sendFighters(game, player, subTab);
  if (tab == Clans) return sendClans(game, player);
}

const InGameHandlers rows{{Cmd::Rankings, onRequest}};

}  // namespace
}  // namespace practice
