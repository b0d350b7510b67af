// Parties of up to six players. A player joins by invitation or by asking the leader.
#include <algorithm>

#include "rules.h"

namespace practice {
namespace {

// Keeps each party as a list of character ids, with the leader in front, while each player holds
// the party's number, or 0. Both sides must change together, which createParty, join and
// leaveParty take care of; they then send the remaining or new members the list. Invitations and
// requests are remembered on the player who may join, and are used up by the answer.
constexpr std::size_t mostMembers = 6;

// The pointer leads into game.parties and is no longer valid once the party is erased.
std::vector<int>* partyOf(Game& game, const Player& player) {
  const auto party = game.parties.find(player.party);
  return party == game.parties.end() ? nullptr : &party->second;
}

bool isLeader(Game& game, const Player& player) {
  const std::vector<int>* party = partyOf(game, player);
  // front() needs a member, which holds because leaveParty erases a party when it becomes empty.
  return party && party->front() == player.self.id;
}

// The lock belongs to the party's number, so it stays when the leadership is handed over. It stops
// requests, not invitations.
struct Locks {
  std::set<int> parties;  // parties that take no requests to join
};
bool isLocked(Game& game, int party) { return game.state<Locks>().parties.count(party) > 0; }

void onLock(Game& game, Player& player, Reader& in) {
  const bool lock = in.flag();
  if (!isLeader(game, player)) return;
  auto& locked = game.state<Locks>().parties;
  if (lock) locked.insert(player.party);
  else locked.erase(player.party);
  toParty(game, player.party, Out(Cmd::LockParty).flag(lock));
}

void sendMembers(Game& game, int id) {
  Out out(Cmd::PartyMembers);
  out.flag(isLocked(game, id));
  // at() throws for an unknown number, so the party must still exist here.
  for (const int member : game.parties.at(id)) {
    if (const Player* player = game.online(member)) {
      out.s32(member).s8(player->self.classId).text(player->self.name);
    }
  }
  toParty(game, id, out);
}

void createParty(Game& game, Player& player) {
  // Does nothing for a player in a party, so callers needn't check first.
  if (partyOf(game, player)) return;
  player.party = game.nextId++;
  game.parties[player.party] = {player.self.id};
  sendMembers(game, player.party);
}

// The player enters the member's party, not the other way round. Membership and size are checked
// here because time may have passed since the invitation or request.
void join(Game& game, Player& player, Player& member) {
  std::vector<int>* party = partyOf(game, member);
  if (!party || partyOf(game, player)) return;
  if (party->size() >= mostMembers) return alert(player.session, "Nhóm đã đầy");
  party->push_back(player.self.id);
  player.party = member.party;
  sendMembers(game, player.party);
}

// If the player already has a party, the client may have forgotten it, so send its members again.
void onCreate(Game& game, Player& player, Reader&) {
  if (partyOf(game, player)) sendMembers(game, player.party);
  else createParty(game, player);
}

void onInvite(Game& game, Player& player, Reader& in) {
  const std::string name = in.text();
  Player* guest = game.online(name);
  if (!guest || guest == &player) {  // clients repeat the invitation every half minute, so say it only once
    if (player.reportedAbsent.insert(name).second) notice(player, name + " hiện không có mặt");
    return;
  }
  // Once the guest has been found, a later absence is reported anew.
  player.reportedAbsent.erase(name);
  if (guest->party) return notice(player, "Người này đã có nhóm");
  createParty(game, player);
  guest->invitedBy.insert(player.self.id);
  guest->session.send(Out(Cmd::InviteToParty).s32(player.self.id).text(player.self.name));
}

void onAccept(Game& game, Player& player, Reader& in) {
  const int host = in.s32();
  Player* member = game.online(host);
  // Erasing both checks the invitation and uses it up, even if the host has gone offline in the
  // meantime.
  const bool isInvited = player.invitedBy.erase(host) > 0;
  if (member && isInvited) join(game, player, *member);
  else if (!player.party) notice(player, invitationOver);
}

void onDecline(Game& game, Player& player, Reader& in) {
  const int host = in.s32();
  Player* member = game.online(host);
  const bool isInvited = player.invitedBy.erase(host) > 0;
  if (member && isInvited) notice(*member, player.self.name + " không muốn vào nhóm");
}

void onAskToJoin(Game& game, Player& player, Reader& in) {
  Player* leader = game.online(in.text());
  if (!leader || !isLeader(game, *leader) || player.party) return;
  if (isLocked(game, leader->party)) return notice(player, "Nhóm đã khóa");
  // Only one request is remembered: asking another leader replaces it, and the first one's answer
  // is then ignored.
  player.askedLeader = leader->self.id;
  const Character& c = player.self;
  const NamedClan* clan = clanOf(game, c.id);
  leader->session.send(
      Out(Cmd::AskForParty).text(c.name).s32(c.id).s8(c.classId).u8(levelOf(c)).text(clan ? clan->first : ""));
}

void onAnswer(Game& game, Player& player, Reader& in) {
  Player* asking = game.online(in.text());
  const bool yes = in.flag();
  // The leadership is checked again, because it may have been handed over since the request.
  if (!asking || asking->askedLeader != player.self.id || !isLeader(game, player)) return;
  asking->askedLeader = 0;
  if (yes) join(game, *asking, player);
  else notice(*asking, player.self.name + " đã từ chối");
}

void onLeave(Game& game, Player& player, Reader&) {
  leaveParty(game, player);
  player.session.send(Out(Cmd::LeaveParty));
}

void onExpel(Game& game, Player& player, Reader& in) {
  const std::size_t row = std::size_t(in.u8());
  const std::vector<int>* party = partyOf(game, player);
  // Row 0 is the leader, who can't be expelled this way. isLeader is tested first, because it is
  // false without a party and so protects the use of the pointer.
  if (!isLeader(game, player) || row == 0 || row >= party->size()) return;
  if (Player* member = game.online((*party)[row])) {
    leaveParty(game, *member);
    member->session.send(Out(Cmd::ExpelFromParty));
  }
}

void onHandOver(Game& game, Player& player, Reader& in) {
  const std::size_t row = std::size_t(in.u8());
  std::vector<int>* party = partyOf(game, player);
  if (!isLeader(game, player) || row == 0 || row >= party->size()) return;
  // The two trade places: if row 2 takes over, the old leader is in row 2 afterwards.
  std::swap((*party)[0], (*party)[row]);
  toParty(game, player.party, Out(Cmd::PartyLeader).s8(int(row)));
}

void onSearch(Game& game, Player& player, Reader&) {
  Out out(Cmd::Parties);
  for (const auto& [id, members] : game.parties) {
    const Player* leader = game.online(members.front());
    if (!leader) continue;
    out.s8(leader->self.classId).u8(levelOf(leader->self)).text(leader->self.name).s8(int(members.size()));
  }
  player.session.send(out);
}

const InGameHandlers rows{
    {Cmd::InviteToParty, onInvite},  {Cmd::AcceptParty, onAccept},    {Cmd::DeclineParty, onDecline},
    {Cmd::AskForParty, onAskToJoin}, {Cmd::AnswerForParty, onAnswer}, {Cmd::LeaveParty, onLeave},
    {Cmd::CreateParty, onCreate},    {Cmd::PartyLeader, onHandOver},  {Cmd::ExpelFromParty, onExpel},
    {Cmd::Parties, onSearch},        {Cmd::LockParty, onLock}};

}  // namespace

void toParty(Game& game, int party, const Out& message, const Player* except) {
  const auto members = game.parties.find(party);
  if (members == game.parties.end()) return;
  for (const int id : members->second) {
    Player* player = game.online(id);
    if (player && player != except) player->session.send(message);
  }
}

void gatherParty(Game& game, Player& player) {
  createParty(game, player);
  // The player is in this list too, but join passes over anyone who already has a party. Once the
  // party is full, the others are told so.
  for (Player* other : player.place->players) join(game, *other, player);
}

void leaveParty(Game& game, Player& player) {
  std::vector<int>* party = partyOf(game, player);
  // Kept, because the player's own number is cleared before the party is erased or informed.
  const int id = player.party;
  player.party = 0;
  if (!party) return;
  // If the leader leaves, the next member moves to the front and so becomes the leader.
  std::erase(*party, player.self.id);
  if (party->empty()) game.parties.erase(id);
  else sendMembers(game, id);
}

}  // namespace practice
