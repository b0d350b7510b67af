// Clans: founding, members and their roles, joining and leaving.
#include <algorithm>

#include "rules.h"

namespace practice {
namespace {

// Runs a clan from its founding to the departure of its members. No index leads from a character
// to its clan: clanOf() searches the member lists, and clanWithRole() adds a lowest role, by which
// handlers check what a player may do. An invitation or a request to join takes two messages,
// linked by clanInvitedBy or askedOfficer in the Player, and ends in joinClan(); expelling and
// leaving end in removeMember(). Both finish with showClan(), so the zone sees the new state.
constexpr int leader = 4, deputy = 3, elder = 2, nobody = -1;
constexpr int foundingFee = 500, leavingFee = 50, nameDialog = 21;
constexpr std::size_t longestName = 24;

// Sends the character's clan and role to all players in its zone, its own player included.
void showClan(Game& game, const Character& c) {
  Player* player = game.online(c.id);
  if (!player || !player->place) return;
  Out out(Cmd::AcceptClanInvitation);
  out.s32(c.id);
  NamedClan* clan = clanOf(game, c.id);
  out.text(clan ? clan->first : "").s8(clan ? memberOf(clan->second, c.id).role : nobody);
  toAll(*player->place, out);
}

// Tells the clan first, while the member is still in the list and so gets the message, too. An
// emptied clan is erased, so a caller must be done with `clan` before this call.
void removeMember(Game& game, NamedClan& clan, int id) {
  const Out gone = Out(Cmd::ExpelFromClan).s32(id);
  toClan(game, clan.second, gone);
  std::erase_if(clan.second.members, [&](const ClanMember& m) { return m.id == id; });
  if (clan.second.members.empty()) game.clans.erase(clan.first);
  if (const Character* c = game.character(id)) showClan(game, *c);
}

// ---- Founding
void onName(Game& game, Player& player, Reader& in) {
  const std::string name = in.name();
  // Checked here as well as in askClanName(), because the player may have joined a clan while the
  // dialog was open.
  if (clanOf(game, player.self.id)) return alert(player.session, "Bạn đã có gia tộc rồi.");
  if (countLetters(name) < 2 || countLetters(name) > longestName)
    return alert(player.session, "Tên gia tộc phải từ 2 đến 24 ký tự");
  if (game.clans.count(name)) return alert(player.session, "Tên gia tộc đã có người dùng.");
  if (player.self.xu < foundingFee) return alert(player.session, "Lập gia tộc cần 500 xu.");
  player.self.xu -= foundingFee;
  sendMoney(player);

  Clan& clan = game.clans[name];
  // In milliseconds, like game.now: two minutes.
  constexpr int hatchTime = 120000;
  // Entered directly, because joinClan() would leave the role at its default.
  clan.members = {{player.self.id, leader}};
  clan.storage[0] = {26, 10};
  clan.storage[1] = {24, 5};
  clan.storage[2] = {35, 2};
  clan.hatchAt = game.now + hatchTime;
  logClan(clan, player.self.name, 0, clan.fund);
  clan.founded = dateText("%d/%m/%Y");
  player.session.send(Out(Cmd::ClanFounded).text(name).s32(player.self.luong));
  showClan(game, player.self);
}

// ---- Joining
void onInvite(Game& game, Player& player, Reader& in) {
  const NamedClan* clan = clanWithRole(game, player, elder);
  Player* guest = game.online(in.s32());
  if (!clan || !guest || guest->place != player.place) return;
  if (clanOf(game, guest->self.id)) return notice(player, guest->self.name + " đã có gia tộc");
  guest->clanInvitedBy = player.self.id;
  guest->session.send(Out(Cmd::InviteToClan).s32(player.self.id).text(clan->first));
}

void onAccept(Game& game, Player& player, Reader& in) {
  const int host = in.s32();
  Player* officer = game.online(host);
  // Checked again on acceptance, because the officer may have lost the role or gone offline since.
  // The invitation is then used up, even if joining fails.
  NamedClan* clan = officer && player.clanInvitedBy == host ? clanWithRole(game, *officer, elder) : nullptr;
  player.clanInvitedBy = 0;
  if (!clan) return notice(player, invitationOver);
  if (!joinClan(game, *clan, player.self)) alert(player.session, "Gia tộc đã đầy");
}

void onAskToJoin(Game& game, Player& player, Reader& in) {
  Player* officer = game.online(in.s32());
  if (!officer || !clanWithRole(game, *officer, elder) || clanOf(game, player.self.id)) return;
  player.askedOfficer = officer->self.id;
  officer->session.send(Out(Cmd::AskForClan).s32(player.self.id));
}

void onAgree(Game& game, Player& player, Reader& in) {
  Player* guest = game.online(in.s32());
  NamedClan* clan = clanWithRole(game, player, elder);
  // Only the officer whom the guest asked last can agree, so nobody is taken in here without
  // having asked.
  if (!guest || !clan || guest->askedOfficer != player.self.id) return;
  guest->askedOfficer = 0;
  if (!joinClan(game, *clan, guest->self)) alert(player.session, "Gia tộc đã đầy");
}

// ---- Roles
void onMembers(Game& game, Player& player, Reader&) {
  const NamedClan* clan = clanOf(game, player.self.id);
  Out out(Cmd::ClanMembers);
  if (!clan) return player.session.send(out.s16(0));
  const auto& members = clan->second.members;
  out.s16(int(members.size()));
  for (const ClanMember& m : members) {
    const Character& c = *game.character(m.id);
    out.s8(c.classId).u8(levelOf(c)).s8(m.role).text(c.name).s32(m.given).flag(game.online(m.id) != nullptr);
  }
  // The client expects here what each member has given this week, but the server only knows the total of all weeks.
  for (const ClanMember& m : members) out.s32(m.given);
  player.session.send(out);
}

void onAppoint(Game& game, Player& player, Reader& in) {
  NamedClan* clan = clanWithRole(game, player, leader);
  ClanMember* member = clan ? memberNamed(game, clan->second, in.text()) : nullptr;
  const int role = in.s8();
  // Roles 0 to 3 can be given. The role of leader can't, nor can the leader get another one, so no
  // appointment changes who leads.
  if (!member || member->role == leader || role < 0 || role > deputy) return;
  member->role = role;
  showClan(game, *game.character(member->id));
  onMembers(game, player, in);
}

void onExpel(Game& game, Player& player, Reader& in) {
  NamedClan* clan = clanWithRole(game, player, deputy);
  const ClanMember* member = clan ? memberNamed(game, clan->second, in.text()) : nullptr;
  // Only members with a lower role can be expelled: a deputy (3) can expel an elder (2), but not
  // another deputy or the leader.
  if (!member || member->role >= memberOf(clan->second, player.self.id).role) return;
  // The id is copied, because removeMember() erases the entry behind `member`. The clan pays at
  // most what it has: with 30 in the fund, the fee is 30.
  const int id = member->id, fee = std::min(leavingFee, clan->second.fund);
  clan->second.fund -= fee;
  logClan(clan->second, game.character(id)->name, 1, fee);
  removeMember(game, *clan, id);
  onMembers(game, player, in);
}

void onLeave(Game& game, Player& player, Reader&) {
  NamedClan* clan = clanOf(game, player.self.id);
  if (!clan || memberOf(clan->second, player.self.id).role == leader) return;
  // Here the player pays, not the clan. Someone with 20 xu pays just those 20, so a lack of money
  // keeps nobody in the clan.
  player.self.xu -= std::min(leavingFee, player.self.xu);
  sendMoney(player);
  removeMember(game, *clan, player.self.id);
}

void onTerritory(Game&, Player& player, Reader&) { notice(player, "Lãnh địa gia tộc chưa mở"); }

const InGameHandlers rows{
    {{Cmd::Input, nameDialog}, onName},   {Cmd::InviteToClan, onInvite}, {Cmd::AcceptClanInvitation, onAccept},
    {Cmd::AskForClan, onAskToJoin},       {Cmd::AcceptForClan, onAgree}, {Cmd::ClanMembers, onMembers},
    {Cmd::ClanRole, onAppoint},           {Cmd::ExpelFromClan, onExpel}, {Cmd::LeaveClan, onLeave},
    {Cmd::ClanMemberCommand, onTerritory}};

}  // namespace

void askClanName(Game& game, Player& player) {
  if (clanOf(game, player.self.id)) return alert(player.session, "Bạn đã có gia tộc rồi.");
  player.session.send(Out(Cmd::Input).text("Tên gia tộc (phí lập 500 xu)").s16(nameDialog));
}

// Stops at the first match, which is enough because a character is in one clan at most: onName()
// and joinClan() check this before they add a member.
NamedClan* clanOf(Game& game, int characterId) {
  for (NamedClan& clan : game.clans) {
    for (const ClanMember& m : clan.second.members) {
      if (m.id == characterId) return &clan;
    }
  }
  return nullptr;
}

// The character must be a member, as there is no result for others. Callers get the clan from
// clanOf() or clanWithRole() for the same character.
ClanMember& memberOf(Clan& clan, int characterId) {
  return *std::find_if(clan.members.begin(), clan.members.end(), [&](const auto& m) { return m.id == characterId; });
}

ClanMember* memberNamed(Game& game, Clan& clan, const std::string& name) {
  for (ClanMember& m : clan.members) {
    if (game.character(m.id)->name == name) return &m;
  }
  return nullptr;
}

NamedClan* clanWithRole(Game& game, const Player& player, int role) {
  NamedClan* clan = clanOf(game, player.self.id);
  return clan && memberOf(clan->second, player.self.id).role >= role ? clan : nullptr;
}

// Without a clan, only the empty name is written and no role follows, unlike in showClan(), which
// then sends `nobody` as the role.
Out& writeClan(Out& out, const Game& game, const Character& c) {
  for (const auto& [name, clan] : game.clans) {
    for (const ClanMember& m : clan.members) {
      if (m.id == c.id) return out.text(name).s8(m.role);
    }
  }
  return out.text("");
}

bool joinClan(Game& game, NamedClan& clan, Character& c) {
  if (clanOf(game, c.id) || clan.second.members.size() >= clan.second.mostMembers()) return false;
  clan.second.members.push_back({c.id});
  // Withdraws the applications to other clans, too, so that their officers don't go on seeing a
  // character who has a clan.
  for (auto& [name, other] : game.clans) std::erase(other.applicants, c.id);
  showClan(game, c);
  return true;
}

void toClan(Game& game, const Clan& clan, const Out& message, const Player* except) {
  for (const ClanMember& m : clan.members) {
    Player* player = game.online(m.id);
    if (player && player != except) player->session.send(message);
  }
}

}  // namespace practice
