#include "requests/request.h"

using namespace request;

void Service::inviteToClan(int charId) { send(-30, i8(-63), i32(charId)); }
void Service::acceptClanInvitation(int inviter) { send(-30, i8(-62), i32(inviter)); }
void Service::requestJoinClan(int charId) { send(-30, i8(-61), i32(charId)); }
void Service::acceptClanApplication(int charId) { send(-30, i8(-60), i32(charId)); }

void Service::requestClanLog() { send(-28, i8(-114)); }
void Service::requestClanInfo() { send(-28, i8(-113)); }
void Service::requestClanMembers() { send(-28, i8(-112)); }
void Service::requestClanGuardians() { send(-28, i8(-111)); }

void Service::setClanNotice(Text notice) { send(-28, i8(-95), utf(notice)); }
void Service::setClanRole(Text name, int role) { send(-28, i8(-94), utf(name), i8(role)); }
void Service::expelClanMember(Text name) { send(-28, i8(-93), utf(name)); }
void Service::leaveClan() { send(-28, i8(-92)); }
void Service::upgradeClan() { send(-28, i8(-91)); }
void Service::contributeClanXu(int amount) { send(-28, i8(-90), i32(amount)); }
void Service::withdrawClanFunds(int amount) { send(-28, i8(-89), i32(amount)); }
void Service::clanMemberCommand(Text name) { send(-28, i8(-87), utf(name)); }
void Service::inviteToClanWar(Text name) { send(-28, i8(-70), utf(name)); }
void Service::inviteAllToClanWar() { send(-28, i8(-69)); }
void Service::acceptClanWarInvitation() { send(-28, i8(-68)); }
void Service::openClanFeature() { send(-28, i8(-62)); }

void Service::giveClanItem(int slot, Text name) { send(-28, i8(-61), i8(slot), utf(name)); }
void Service::useClanItem(int slot) { send(-28, i8(-60), i8(slot)); }
void Service::distributeToClan(const Slots& items) { send(126, indexes(items)); }

// The list of all clans
void Service::requestClanList() { send(-124, i8(4), i8(1)); }
void Service::applyToClan(Text clan) { send(-124, i8(4), i8(2), utf(clan)); }
void Service::requestClanApplications() { send(-124, i8(4), i8(3)); }
void Service::clearClanApplications() { send(-124, i8(4), i8(4)); }
void Service::answerClanApplication(Text name, bool accepted) { send(-124, i8(4), i8(5), utf(name), flag(accepted)); }
