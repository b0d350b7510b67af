// The list of all clans, and for each clan the list of players who have asked to join.
#include <algorithm>

#include "rules.h"

namespace practice {
namespace {

// Answers the requests about the clan list, whose first byte is a value of Request. Anyone may
// list the clans or apply to one; the other requests act on the player's own clan and need at
// least the role elder in it. Applicants are kept as character ids in their Clan: apply() adds
// them, and an answer, Clear or joinClan() takes them out.
constexpr int elder = 2;
enum Request { ListOfClans = 1, Apply, Applicants, Clear, Answer };

void sendClans(Game& game, Player& player) {
  Out out(Cmd::ClanList);
  out.s8(ListOfClans).s32(int(game.clans.size())).s16(int(game.clans.size()));
  for (const auto& [name, clan] : game.clans) {
    const auto leader = std::max_element(clan.members.begin(), clan.members.end(),
                                         [](const auto& a, const auto& b) { return a.role < b.role; });
    out.text(name).s16(clan.level).text(game.character(leader->id)->name);
    out.s16(int(clan.members.size())).s16(int(clan.mostMembers()));
  }
  player.session.send(out);
}

void apply(Game& game, Player& player, const std::string& name) {
  const auto clan = game.clans.find(name);
  if (clan == game.clans.end() || clanOf(game, player.self.id)) return;
  auto& waiting = clan->second.applicants;
  // Sent before the check for a duplicate: a player who applies again gets the same answer, but
  // isn't listed twice, and the officers aren't told again.
  notice(player, "Đã gửi đơn tới " + name);
  if (std::find(waiting.begin(), waiting.end(), player.self.id) != waiting.end()) return;
  waiting.push_back(player.self.id);
  for (const ClanMember& m : clan->second.members)
    if (Player* officer = m.role >= elder ? game.online(m.id) : nullptr)
      notice(*officer, player.self.name + " xin vào gia tộc");
}

void sendApplicants(Game& game, Player& player, const Clan& clan) {
  Out out(Cmd::ClanList);
  out.s8(Applicants).s16(int(clan.applicants.size()));
  for (const int id : clan.applicants) {
    const Character& c = *game.character(id);
    out.s32(id).s8(c.classId).text(c.name).s16(levelOf(c));
  }
  player.session.send(out);
}

void answerApplicant(Game& game, Player& player, NamedClan& clan, const std::string& name, bool accepted) {
  const auto& waiting = clan.second.applicants;
  const auto applicant =
      std::find_if(waiting.begin(), waiting.end(), [&](int id) { return game.character(id)->name == name; });
  if (applicant == waiting.end()) return;
  // Copied, because joinClan() erases this id from the very list that the iterator points into.
  const int id = *applicant;
  // If joining fails, the application stays and can be answered again later. A refusal erases it
  // here; after a successful join there is nothing left to erase.
  if (accepted && !joinClan(game, clan, *game.character(id))) alert(player.session, "Gia tộc đã đầy");
  else std::erase(clan.second.applicants, id);
}

void onRequest(Game& game, Player& player, Reader& in) {
  const int what = in.s8();
  if (what == ListOfClans) return sendClans(game, player);
  if (what == Apply) return apply(game, player, in.text());
  NamedClan* clan = clanWithRole(game, player, elder);
  if (!clan) return;
  if (what == Applicants) return sendApplicants(game, player, clan->second);
  if (what == Clear) return clan->second.applicants.clear();
  // Read in its own statement, because C++ doesn't fix the order in which arguments are evaluated,
  // and the name comes before the flag.
  const std::string name = in.text();
  if (what == Answer) answerApplicant(game, player, *clan, name, in.flag());
}

const InGameHandlers rows{{Cmd::ClanList, onRequest}};

}  // namespace
}  // namespace practice
