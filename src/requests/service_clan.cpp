/*
 * Sends the requests about the clan: joining, information, members, money, items, clan wars and
 * applications. Invitations and requests to join between players go by character id, while roles,
 * expulsion and applications to a listed clan go by name. No method starts a wait, so for an order
 * that must not be sent twice the caller first has to get true from awaited::tryBegin() or
 * GameCanvas::startWaitFor().
 */
#include "requests/request.h"

using namespace request;

void Service::inviteToClan(int charId) { send(Cmd::InviteToClan, i32(charId)); }
void Service::acceptClanInvitation(int inviter) { send(Cmd::AcceptClanInvitation, i32(inviter)); }
void Service::requestJoinClan(int charId) { send(Cmd::AskForClan, i32(charId)); }
void Service::acceptClanApplication(int charId) { send(Cmd::AcceptForClan, i32(charId)); }

void Service::requestClanLog() { send(Cmd::ClanLog); }
// A message with this Cmd ends a ClanOrder wait, as does ClanGoods. If the server answers with the
// same Cmd, a refresh during an order can end its wait early.
void Service::requestClanInfo() { send(Cmd::ClanInfo); }
void Service::requestClanMembers() { send(Cmd::ClanMembers); }
void Service::requestClanGuardians() { send(Cmd::ClanGoods); }

void Service::setClanNotice(Text notice) { send(Cmd::ClanNotice, utf(notice)); }
void Service::setClanRole(Text name, int role) { send(Cmd::ClanRole, utf(name), i8(role)); }
void Service::expelClanMember(Text name) { send(Cmd::ExpelFromClan, utf(name)); }
void Service::leaveClan() { send(Cmd::LeaveClan); }
void Service::upgradeClan() { send(Cmd::UpgradeClan); }
void Service::contributeClanXu(int amount) { send(Cmd::ClanXu, i32(amount)); }
void Service::withdrawClanFunds(int amount) { send(Cmd::ClanFunds, i32(amount)); }
void Service::clanMemberCommand(Text name) { send(Cmd::ClanMemberCommand, utf(name)); }
void Service::inviteToClanWar(Text name) { send(Cmd::ClanWar, utf(name)); }
void Service::inviteAllToClanWar() { send(Cmd::ClanWarForAll); }
void Service::acceptClanWarInvitation() { send(Cmd::AcceptClanWar); }
void Service::openClanFeature() { send(Cmd::ClanFeature); }

// The slot is a plain i8, not a bagSlot, so a pending change in the bag doesn't hold this request
// back.
void Service::giveClanItem(int slot, Text name) { send(Cmd::GiveClanItem, i8(slot), utf(name)); }
void Service::useClanItem(int slot) { send(Cmd::UseClanItem, i8(slot)); }

// Requests about the list of all clans, and about applications
void Service::requestClanList() { send(Cmd::ClanList, i8(1)); }
// The first byte after Cmd::ClanList selects the operation, here 2, and decides which fields
// follow.
void Service::applyToClan(Text clan) { send(Cmd::ClanList, i8(2), utf(clan)); }
void Service::requestClanApplications() { send(Cmd::ClanList, i8(3)); }
void Service::clearClanApplications() { send(Cmd::ClanList, i8(4)); }
void Service::answerClanApplication(Text name, bool accepted) { send(Cmd::ClanList, i8(5), utf(name), flag(accepted)); }
