/*
 * Sends the requests for parties, friends and enemies, trades, duels and player information, each
 * as a single command. The methods check nothing and keep no state of their own. Other players are
 * given by name, by a 32-bit number or by a row in the party, and the forms aren't
 * interchangeable: each command takes the one written here.
 */
#include "requests/request.h"

using namespace request;

void Service::createParty() { send(Cmd::CreateParty); }
void Service::leaveParty() { send(Cmd::LeaveParty); }
void Service::requestPartySearch() { send(Cmd::Parties); }
void Service::setPartyLocked(bool locked) { send(Cmd::LockParty, flag(locked)); }
void Service::requestJoinParty(Text leader) { send(Cmd::AskForParty, utf(leader)); }
// Accepting and rejecting a join request share one command; the flag after the name tells them
// apart. Answers to an invitation are two separate commands instead.
void Service::acceptJoinRequest(Text name) { send(Cmd::AnswerForParty, utf(name), flag(true)); }
void Service::rejectJoinRequest(Text name) { send(Cmd::AnswerForParty, utf(name), flag(false)); }
void Service::inviteToParty(Text name) { send(Cmd::InviteToParty, utf(name)); }
void Service::acceptPartyInvitation(int inviter) { send(Cmd::AcceptParty, i32(inviter)); }
void Service::declinePartyInvitation(int inviter) { send(Cmd::DeclineParty, i32(inviter)); }
// The member is given by row in a single byte, so a row from an outdated party list can mean
// somebody else.
void Service::handOverPartyLeader(int row) { send(Cmd::PartyLeader, i8(row)); }
void Service::expelPartyMember(int row) { send(Cmd::ExpelFromParty, i8(row)); }

void Service::requestFriendList() { send(Cmd::Friends); }
void Service::requestEnemyList() { send(Cmd::Enemies); }
void Service::addFriend(Text name) { send(Cmd::AddFriend, utf(name)); }
void Service::removeFriend(Text name) { send(Cmd::RemoveFriend, utf(name)); }

void Service::requestTrade(int charId) { send(Cmd::AskTrade, i32(charId)); }
void Service::acceptTrade(int inviter) { send(Cmd::AcceptTrade, i32(inviter)); }
void Service::confirmTrade() { send(Cmd::TradeAgreed); }
// Carries no inviter, unlike the methods that accept.
void Service::refuseInvitation() { send(Cmd::RefuseInvitation); }
void Service::cancelTrade() { send(Cmd::Close); }

void Service::requestFight(int charId) { send(Cmd::AskDuel, i32(charId)); }
void Service::acceptFight(int challenger) { send(Cmd::AcceptDuel, i32(challenger)); }
void Service::requestBerserker(int charId) { send(Cmd::HuntPlayer, i32(charId)); }
void Service::acceptArenaChallenge(int challenger) { send(Cmd::ArenaDuel, i32(challenger)); }
void Service::acceptClanChallenge(int challenger) { send(Cmd::ClanDuel, i32(challenger)); }

void Service::requestPlayerInfo(Text name) { send(Cmd::ViewPlayer, utf(name)); }
