#include "requests/request.h"
#include "world/Char.h"

using namespace request;

void Service::createParty() { send(-30, i8(-88)); }
void Service::leaveParty() { send(83); }
void Service::requestPartySearch() { send(-30, i8(-77)); }
void Service::setPartyLocked(bool locked) { send(-30, i8(-76), flag(locked)); }
void Service::requestJoinParty(Text leader) { send(23, utf(leader)); }
void Service::acceptJoinRequest(Text name) { send(24, utf(name), flag(true)); }
void Service::rejectJoinRequest(Text name) { send(24, utf(name), flag(false)); }
void Service::inviteToParty(Text name) { send(79, utf(name)); }
void Service::acceptPartyInvitation(int inviter) { send(80, i32(inviter)); }
void Service::declinePartyInvitation(int inviter) { send(81, i32(inviter)); }
void Service::handOverPartyLeader(int row) { send(-30, i8(-87), i8(row)); }
void Service::expelPartyMember(int row) { send(-30, i8(-86), i8(row)); }

void Service::requestFriendList() { send(-30, i8(-85)); }
void Service::requestEnemyList() { send(-30, i8(-84)); }
void Service::addFriend(Text name) { send(59, utf(name)); }
void Service::removeFriend(Text name) { send(-30, i8(-83), utf(name)); }

void Service::requestTrade(int charId) { send(43, i32(charId)); }
void Service::acceptTrade(int inviter) { send(44, i32(inviter)); }
void Service::lockTradeOffer(int xu, const Slots& offer) { send(45, i32(xu), i8(countFilled(offer)), indexes(offer)); }
void Service::confirmTrade() { send(46); }
void Service::refuseInvitation() { send(56); }
void Service::cancelTrade() { send(57); }

void Service::requestFight(int charId) { send(65, i32(charId)); }
void Service::acceptFight(int challenger) { send(66, i32(challenger)); }
void Service::requestBerserker(int charId) { send(68, i32(charId)); }
void Service::acceptArenaChallenge(int challenger) { send(99, i32(challenger)); }
void Service::acceptClanChallenge(int challenger) { send(106, i32(challenger)); }

void Service::requestPlayerInfo(Text name) { send(93, utf(name)); }
void Service::requestCharsInfo(const MyVector<Char>& chars) {
  send(25, i8(chars.size()), [&](myWriter& w) {
    for (auto& c : chars) w.writeInt(c->charId);
  });
}
