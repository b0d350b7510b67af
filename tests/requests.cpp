// The bytes that requests send to the server.
#include <gtest/gtest.h>

#include "base/text.h"
#include "failures.h"
#include "login/account.h"
#include "net/incoming.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "requests/commands.h"
#include "rig.h"
#include "server_role.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/monsters/Mob.h"

namespace {
// Runs the real program with account 0 connected to a server that the test plays. A test calls a
// method of Service and then reads at the server's end what arrived, so the comparison covers the
// whole way through the connection and not just the building of a message.
class Requests : public testing::Test {
 protected:
  // The requests since the last call as "command: body", one per line.
  std::string sentRequests() {
    // Turns the requests into one text, so that a single comparison checks their number, order,
    // commands and bytes. sendMove(100, -2) gives "1: 0064FFFE" and a line break. Without any
    // request the result is empty. As each call takes the requests that have arrived, a wrong one
    // is reported for its own row and doesn't disturb the next.
    std::string all;
    // The command is printed as a signed decimal number and the body as upper-case hexadecimal
    // digits without blanks. The expected texts must have the same form.
    for (auto& r : requestsOf(link)) all += text(r.command, ": ", hex(r.body), '\n');
    return all;
  }

  // Must stay the first member: members are initialized in the order of their declaration, and the
  // two below need the program that the constructor of Rig starts.
  Rig rig;
  // The Service of tab 0, the same tab whose connection is read below. With two different tabs,
  // the requests would go out on a connection that nobody looks at.
  Ref<Service> service = Service::Get(0);
  // The server's end of the connection of tab 0. connect() returns the existing link if the tab is
  // still connected, and otherwise connects first. The link belongs to rig, so the reference is
  // valid as long as the fixture.
  Peer::Link& link = rig.connect(0);
};

// Makes an item with just the values that the requests depend on. The template id decides in some
// calls whether an item is sent at all: refineHighStones() gets items 6, 5, 8, 9 and 1 with the
// templates 455, 10, 10, 456 and 1, and sends 05 06 09. So just the first item with template 10 is
// sent, ahead of the others, and the one with template 1 is left out.
Ref<Item> item(int index, int templateId = 0, int quantity = 1) {
  auto i = make<Item>();
  // Requests name an item by this index, in one byte: item(9) and item(12) become 09 0C. An empty
  // place in a list is skipped and not sent as a byte.
  i->index = index;
  i->quantity = quantity;
  // Just the template id differs between the items of these tests; the other arguments are the
  // same for all of them.
  i->template_ = make<ItemTemplate>(templateId, 0, 2, "", "", 0, 0, -1, false);
  return i;
}
// Makes a monster from default start values and sets its id afterwards. An attack writes this id
// in one byte, so mob(3) and mob(7) give 03 07.
Ref<Mob> mob(int id) {
  auto m = make<Mob>(MobStart{});
  m->mobId = id;
  return m;
}
// Makes a player with nothing but an id. It is written in four bytes, unlike that of a monster:
// person(1000) gives 000003E8. A null player in an attack on both kinds is written as FFFFFFFF,
// while a null monster prevents the attack, as the silent calls show.
Ref<Char> person(int id) {
  auto c = make<Char>();
  c->charId = id;
  return c;
}
// Builds the list type that Service takes from a list in braces. The caller must name the type, as
// in list<Mob>({mob(3)}), because the compiler can't deduce T from braces. Null elements are
// allowed and stay in their places, which some rows use on purpose.
template <class T>
MyVector<T> list(std::vector<Ref<T>> v) {
  return MyVector<T>(std::move(v));
}

// One call and the request that it must send. Several methods have more than one row, because an
// argument can change which fields are written. Buying one piece sends no quantity, buying five
// adds 0005, and with the last argument true the quantity is written even for one piece: 0001 41.
// In the same way selectNpcOption() leaves out its last byte for -1 but writes 00 for 0.
struct Row {
  // Many requests share a command, mostly -28, -30 or -124, and the first byte of the body tells
  // them apart: with -28, 82 selects a character and 83 creates one. The reverse occurs too:
  // sendAttack() uses 60 for monsters, 61 for players, and for both kinds 4 or 73, depending on
  // its last argument.
  int command;
  // Numbers are written with the high byte first, and negative ones as two's complement: -2 in two
  // bytes is FFFE. The width belongs to the request and not to the value: 157 is 9D in
  // requestMapTemplate() but 009D in reportNoMobsLeft(). A text starts with its length in bytes,
  // not letters: "Đà" has two letters but gives 0004 C490 C3A0. The blanks are removed before the
  // comparison, so they are just for the reader. An empty body means that the command is sent
  // alone.
  const char* body;  // hexadecimal, blanks between the fields
  // A plain function pointer accepts just lambdas without captures. Each row therefore creates its
  // items, monsters and players inside the call, when the program is already running, and the
  // table itself can be a constant that needs no program.
  void (*call)(Service&);
};

// clang-format off
const Row requests[] = {
  // account and character
  {118, "0002 616E 0002 7077 0002 3039", [](Service& s) { s.registerAccount("an", "pw", "09"); }},
  {123, "0001 31 0001 32 0001 33 0001 34 0001 35 0001 36 0001 37", [](Service& s) { s.sendPersonalInfo("1", "2", "3", "4", "5", "6", "7"); }},
  {-28, "82 0002 616E", [](Service& s) { s.selectCharacter("an"); }},
  {-28, "83 0004 C490 C3A0 01 1B", [](Service& s) { s.createCharacter("Đà", 1, 27); }},
  {-28, "9F 00000007 0003 616263", [](Service& s) { s.renameCharacter("abc", 7); }},
  {-28, "97 0001E240", [](Service& s) { s.activateProtection(123456); }},
  {-28, "98 0001E240 000A3D71", [](Service& s) { s.changeProtection(123456, 671089); }},
  {-28, "99 0001E240", [](Service& s) { s.unlockProtection(123456); }},
  {-28, "9A 0001E240", [](Service& s) { s.cancelProtection(123456); }},
  {-28, "9D 0002 3131 0001 32", [](Service& s) { s.topUpCard("11", "2"); }},
  {-28, "B2 0002 6869", [](Service& s) { s.reportToAdmin("hi"); }},
  {-30, "BD 0006 4F536B696C6C 00000003 05FF0C 01", [](Service& s) { s.saveRMS("OSkill", {5, -1, 12}, 1); }},
  {-30, "BF 0006 4B536B696C6C", [](Service& s) { s.loadRMS("KSkill"); }},
  // movement, maps and zones
  {1, "0064 FFFE", [](Service& s) { s.sendMove(100, -2); }},
  {-17, "", [](Service& s) { s.requestChangeMap(); }},
  {28, "03 FF", [](Service& s) { s.changeZone(3); }},
  {28, "03 07", [](Service& s) { s.changeZone(3, 7); }},
  {36, "", [](Service& s) { s.requestZoneList(); }},
  {-9, "", [](Service& s) { s.returnToVillage(); }},
  {-10, "", [](Service& s) { s.reviveInPlace(); }},
  {-50, "01 00000001", [](Service& s) { s.setOfflineTraining(true, 1); }},
  {-50, "00 00000048", [](Service& s) { s.setOfflineTraining(false, 72); }},
  {-30, "BA 9D", [](Service& s) { s.teleportToMap(157); }},
  // NPCs, menus and questions
  {40, "0019", [](Service& s) { s.requestNpcMenu(25); }},
  {29, "FF 0C 02 00", [](Service& s) { s.selectNpcMenu(-1, 12, 2, 0); }},
  {47, "0C 02", [](Service& s) { s.selectNpcOption(12, 2, -1); }},
  {47, "0C 02 00", [](Service& s) { s.selectNpcOption(12, 2, 0); }},
  {34, "0102", [](Service& s) { s.selectServerMenu(258); }},
  {92, "0001 0002 6869", [](Service& s) { s.replyInput(1, "hi"); }},
  {92, "7D01 0000 00", [](Service& s) { s.requestPanelAction(32001, "", 0); }},
  {107, "05", [](Service& s) { s.answerQuestion(5); }},
  {100, "09", [](Service& s) { s.selectVersusEntry(9); }},
  {121, "01 0002 616E", [](Service& s) { s.challengeListAction(1, "an"); }},
  {125, "01 0102", [](Service& s) { s.requestEffectImage(258); }},
  {125, "02 0102", [](Service& s) { s.requestSkillEffectData(258); }},
  {-30, "99 0E", [](Service& s) { s.openUI(14); }},
  {-28, "AE", [](Service& s) { s.claimEvaluationReward(); }},
  {-28, "B1", [](Service& s) { s.claimResultReward(); }},
  {-28, "B8 03", [](Service& s) { s.sendLatHinh(3); }},
  {-28, "7A 04 02", [](Service& s) { s.sendComboKey(2); }},
  // data and pictures
  {-28, "86", [](Service& s) { s.requestGameData(); }},
  {-28, "87", [](Service& s) { s.requestMapData(); }},
  {-28, "88", [](Service& s) { s.requestSkillData(); }},
  {-28, "89", [](Service& s) { s.requestItemData(); }},
  {-28, "9B", [](Service& s) { s.sendDataReady(); }},
  {-28, "8D 00011170", [](Service& s) { s.requestSmallImage(70000); }},
  {-28, "93 9D", [](Service& s) { s.requestMapTemplate(157); }},
  {-28, "94 0102", [](Service& s) { s.requestMobImage(258); }},
  {-28, "7A 01 2C", [](Service& s) { s.requestEffectAutoData(1, 300); }},
  // fights and skills
  {60, "03 07", [](Service& s) { s.sendAttack(list<Mob>({mob(3), mob(7)}), {}, 1); }},
  {61, "00000005 00000006", [](Service& s) { s.sendAttack({}, list<Char>({person(5), person(6)}), 1); }},
  {4, "02 03 07 000003E8", [](Service& s) { s.sendAttack(list<Mob>({mob(3), mob(7)}), list<Char>({person(1000)}), 1); }},
  {73, "02 03 07 000003E8 FFFFFFFF", [](Service& s) { s.sendAttack(list<Mob>({mob(3), mob(7)}), list<Char>({person(1000), nullptr}), 2); }},
  {41, "0102", [](Service& s) { s.selectSkill(258); }},
  {74, "FF", [](Service& s) { Char::ownChar()->dir = -1; s.useSkillOnSelf(); }},
  {119, "07", [](Service& s) { s.focusMob(7); }},
  {113, "0102", [](Service& s) { s.giveCandy(258); }},
  {-30, "93 02 0102", [](Service& s) { s.addPotentialPoints(2, 258); }},
  {-30, "94 0042 05", [](Service& s) { s.addSkillPoints(66, 5); }},
  {-30, "94 0049 05", [](Service& s) { s.addSkillPoints(73, 5); }},
  {-30, "A3 03", [](Service& s) { s.setPkMode(3); }},
  {-30, "B1 000003E8", [](Service& s) { s.useSkillOnChar(1000); }},
  // items
  {-14, "0102", [](Service& s) { s.pickItem(258); }},
  {-12, "07", [](Service& s) { s.dropItem(7); }},
  {11, "07", [](Service& s) { s.useItem(7); }},
  {11, "07 4F 0102", [](Service& s) { s.useItemAll(7, 258); }},
  {12, "07 05", [](Service& s) { s.useItemChoice(7, 5); }},
  {15, "07", [](Service& s) { s.itemBodyToBag(7); }},
  {108, "04", [](Service& s) { s.itemMonToBag(4); }},
  {117, "00 04", [](Service& s) { s.companionItemToBag(4); }},
  {16, "07", [](Service& s) { s.itemBoxToBag(7); }},
  {17, "07", [](Service& s) { s.itemBagToBox(7); }},
  {42, "03 07", [](Service& s) { s.requestItemInfo(3, 7); }},
  {94, "000003E8 2A", [](Service& s) { s.requestItemPlayer(1000, 42); }},
  {-30, "95", [](Service& s) { s.bagSort(); }},
  {-30, "96", [](Service& s) { s.boxSort(); }},
  {-30, "97 000003E8", [](Service& s) { s.depositBoxXu(1000); }},
  {-30, "98 000003E8", [](Service& s) { s.withdrawBoxXu(1000); }},
  {-28, "AB 07 00000005", [](Service& s) { s.splitItemStack(7, 5); }},
  // shops, stalls, upgrades and stones
  {13, "0E 03", [](Service& s) { s.buyItem(14, 3, 1); }},
  {13, "0E 03 0005", [](Service& s) { s.buyItem(14, 3, 5); }},
  {13, "0E 03 0001 41", [](Service& s) { s.buyItem(14, 3, 1, true); }},
  {14, "07", [](Service& s) { s.sellItem(7, 1); }},
  {14, "07 0002", [](Service& s) { s.sellItem(7, 2); }},
  {102, "07 000003E8", [](Service& s) { s.sellOnStall(item(7), 1000); }},
  {104, "000003E8", [](Service& s) { s.requestStallEntry(1000); }},
  {105, "000003E8", [](Service& s) { s.buyStallEntry(1000); }},
  {19, "09 0C", [](Service& s) { s.refineStonesXu({item(9), nullptr, item(12)}); }},
  {20, "09 0C", [](Service& s) { s.refineStonesYen({item(9), nullptr, item(12)}); }},
  {21, "01 04 09 0C", [](Service& s) { s.upgradeItem(item(4), {item(9), nullptr, item(12)}, true); }},
  {21, "01 04 FF 09 02 0C 03", [](Service& s) { s.upgradeItem(item(4), {item(9), nullptr, item(12)}, true, {2, 0, 3}); }},
  {22, "04", [](Service& s) { s.splitItem(item(4)); }},
  {110, "05 06 09", [](Service& s) { s.refineHighStones({item(6, 455), item(5, 10), item(8, 10), item(9, 456), item(1, 1)}); }},
  {111, "04 05 07", [](Service& s) { s.refineItem(item(4), {item(5, 834), nullptr, item(6, 454), item(7, 457)}); }},
  {112, "04 05 07", [](Service& s) { s.transferEquipment(item(4), {item(5, 454, 15), item(6, 455, 9), item(7, 454, 5)}); }},
  {124, "00 01 02 03 04", [](Service& s) { s.setGem(item(2), item(1), {item(3), nullptr, item(4)}); }},
  {124, "01 02 03 04", [](Service& s) { s.feedGem(item(2), {item(3), item(4)}); }},
  {124, "02 02", [](Service& s) { s.cutGem(item(2)); }},
  {124, "03 02", [](Service& s) { s.removeGems(item(2)); }},
  {-28, "A8 01 02 03", [](Service& s) { s.transformItem(1, 2, 3); }},
  // chat and voice
  {-23, "0002 6869 00", [](Service& s) { s.chat("hi"); }},
  {-22, "0002 416E 0002 6F6B 01 03 07", [](Service& s) { s.chatPrivate("An", "ok", true, 3, 7); }},
  {-21, "0002 6869", [](Service& s) { s.chatWorld("hi"); }},
  {-20, "0002 6869 00", [](Service& s) { s.chatParty("hi"); }},
  {-19, "0002 6869 01 03 07", [](Service& s) { s.chatClan("hi", true, 3, 7); }},
  {-21, "0005 616E206869 00 01", [](Service& s) { s.sendGreeting("an", "hi", 1); }},
  {-23, "0002 3322 00 01 02 0960 0003 0A0B0C", [](Service& s) { s.voiceMap(2400, 2, {10, 11, 12}); }},
  {-22, "0002 416E 0002 3122 00 01 02 03E8 0001 0A", [](Service& s) { s.voicePrivate("An", 1000, 2, {10}); }},
  {-21, "0002 3222 00 01 02 03E9 0001 0A", [](Service& s) { s.voiceWorld(1001, 2, {10}); }},
  {-20, "0002 3122 00 01 02 0000 0001 0A", [](Service& s) { s.voiceParty(0, 2, {10}); }},
  {-19, "0002 3122 00 01 02 0001 0001 0A", [](Service& s) { s.voiceClan(1, 2, {10}); }},
  // other players
  {23, "0002 616E", [](Service& s) { s.requestJoinParty("an"); }},
  {24, "0002 616E 01", [](Service& s) { s.acceptJoinRequest("an"); }},
  {24, "0002 616E 00", [](Service& s) { s.rejectJoinRequest("an"); }},
  {79, "0002 616E", [](Service& s) { s.inviteToParty("an"); }},
  {80, "000003E8", [](Service& s) { s.acceptPartyInvitation(1000); }},
  {81, "000003E8", [](Service& s) { s.declinePartyInvitation(1000); }},
  {83, "", [](Service& s) { s.leaveParty(); }},
  {59, "0002 616E", [](Service& s) { s.addFriend("an"); }},
  {43, "000003E8", [](Service& s) { s.requestTrade(1000); }},
  {44, "000003E8", [](Service& s) { s.acceptTrade(1000); }},
  {45, "00001388 02 07 09", [](Service& s) { s.lockTradeOffer(5000, {item(7), nullptr, nullptr, nullptr, item(9)}); }},
  {45, "00000000 00", [](Service& s) { s.lockTradeOffer(0, {}); }},
  {46, "", [](Service& s) { s.confirmTrade(); }},
  {56, "", [](Service& s) { s.refuseInvitation(); }},
  {57, "", [](Service& s) { s.cancelTrade(); }},
  {65, "000003E8", [](Service& s) { s.requestFight(1000); }},
  {66, "000003E8", [](Service& s) { s.acceptFight(1000); }},
  {68, "000003E8", [](Service& s) { s.requestBerserker(1000); }},
  {99, "000003E8", [](Service& s) { s.acceptArenaChallenge(1000); }},
  {106, "000003E8", [](Service& s) { s.acceptClanChallenge(1000); }},
  {93, "0002 616E", [](Service& s) { s.requestPlayerInfo("an"); }},
  {25, "02 00000005 00000006", [](Service& s) { s.requestCharsInfo(list<Char>({person(5), person(6)})); }},
  {-30, "A8", [](Service& s) { s.createParty(); }},
  {-30, "A9 02", [](Service& s) { s.handOverPartyLeader(2); }},
  {-30, "AA 02", [](Service& s) { s.expelPartyMember(2); }},
  {-30, "AB", [](Service& s) { s.requestFriendList(); }},
  {-30, "AC", [](Service& s) { s.requestEnemyList(); }},
  {-30, "AD 0002 616E", [](Service& s) { s.removeFriend("an"); }},
  {-30, "B3", [](Service& s) { s.requestPartySearch(); }},
  {-30, "B4 00", [](Service& s) { s.setPartyLocked(false); }},
  // clan
  {126, "09 0C", [](Service& s) { s.distributeToClan({item(9), nullptr, item(12)}); }},
  {-30, "C1 000003E8", [](Service& s) { s.inviteToClan(1000); }},
  {-30, "C2 000003E8", [](Service& s) { s.acceptClanInvitation(1000); }},
  {-30, "C3 000003E8", [](Service& s) { s.requestJoinClan(1000); }},
  {-30, "C4 000003E8", [](Service& s) { s.acceptClanApplication(1000); }},
  {-28, "8E", [](Service& s) { s.requestClanLog(); }},
  {-28, "8F", [](Service& s) { s.requestClanInfo(); }},
  {-28, "90", [](Service& s) { s.requestClanMembers(); }},
  {-28, "91", [](Service& s) { s.requestClanGuardians(); }},
  {-28, "A1 0002 6869", [](Service& s) { s.setClanNotice("hi"); }},
  {-28, "A2 0002 616E 03", [](Service& s) { s.setClanRole("an", 3); }},
  {-28, "A3 0002 616E", [](Service& s) { s.expelClanMember("an"); }},
  {-28, "A4", [](Service& s) { s.leaveClan(); }},
  {-28, "A5", [](Service& s) { s.upgradeClan(); }},
  {-28, "A6 000003E8", [](Service& s) { s.contributeClanXu(1000); }},
  {-28, "A7 000003E8", [](Service& s) { s.withdrawClanFunds(1000); }},
  {-28, "A9 0002 616E", [](Service& s) { s.clanMemberCommand("an"); }},
  {-28, "BA 0002 616E", [](Service& s) { s.inviteToClanWar("an"); }},
  {-28, "BB", [](Service& s) { s.inviteAllToClanWar(); }},
  {-28, "BC", [](Service& s) { s.acceptClanWarInvitation(); }},
  {-28, "C2", [](Service& s) { s.openClanFeature(); }},
  {-28, "C3 03 0002 616E", [](Service& s) { s.giveClanItem(3, "an"); }},
  {-28, "C4 03", [](Service& s) { s.useClanItem(3); }},
  {-124, "04 01", [](Service& s) { s.requestClanList(); }},
  {-124, "04 02 0002 616E", [](Service& s) { s.applyToClan("an"); }},
  {-124, "04 03", [](Service& s) { s.requestClanApplications(); }},
  {-124, "04 04", [](Service& s) { s.clearClanApplications(); }},
  {-124, "04 05 0002 616E 01", [](Service& s) { s.answerClanApplication("an", true); }},
  // feature panels
  {-124, "01 01", [](Service& s) { s.requestWelfareState(); }},
  {-124, "01 03 01 02 04", [](Service& s) { s.buyWelfarePackage(3, 1, 2, 4, 1000); }},
  {-124, "01 05 01 02 04 000003E8", [](Service& s) { s.buyWelfarePackage(5, 1, 2, 4, 1000); }},
  {-124, "01 06 01 02 04 00000000", [](Service& s) { s.buyWelfarePackage(6, 1, 2, 4, 0); }},
  {-124, "02 01 03 04", [](Service& s) { s.requestActivityTab(3, 4); }},
  {-124, "02 03 05", [](Service& s) { s.claimActivityReward(3, 5); }},
  {-124, "03 00", [](Service& s) { s.requestRankingConfig(); }},
  {-124, "03 01 02 05", [](Service& s) { s.requestRankingPage(2, 5); }},
  {-124, "05 01 02", [](Service& s) { s.requestBetRoom(2); }},
  {-124, "05 02 01 03 000001F4", [](Service& s) { s.placeBet(1, 3, 500); }},
  {-124, "05 03 02", [](Service& s) { s.requestBetHistory(2); }},
  {-124, "06", [](Service& s) { s.requestBossNotices(); }},
  {-124, "0B 00", [](Service& s) { s.endGlory(); }},
  {-124, "0B 02 000003E8", [](Service& s) { s.sendGloryTarget(1000); }},
  {-124, "0B 03 00000016", [](Service& s) { s.requestGloryRoute(22); }},
  {-124, "0D 009D", [](Service& s) { s.reportNoMobsLeft(157); }},
  // mail and auction
  {127, "01", [](Service& s) { s.requestMailList(); }},
  {127, "02 00000102", [](Service& s) { s.readMail(258); }},
  {127, "03 00000102", [](Service& s) { s.takeMailAttachments(258); }},
  {127, "04 00000102", [](Service& s) { s.deleteMail(258); }},
  {127, "05", [](Service& s) { s.clearSelectedMails(); }},
  {127, "06", [](Service& s) { s.clearAllMails(); }},
  {120, "01 02", [](Service& s) { s.requestAuctionList(2); }},
  {120, "03 000003E8 00000001", [](Service& s) { s.sendAuctionBid(1000, 1); }},
  {120, "05 000003E8", [](Service& s) { s.buyOutAuction(1000); }},
};

// Calls that must send nothing.
void (*const silent[])(Service&) = {
  [](Service& s) { s.sendMove(0, 0); },
  [](Service& s) { s.sendAttack(list<Mob>({mob(3)}), {}, 0); },
  [](Service& s) { s.sendAttack({}, {}, 1); },
  [](Service& s) { s.sendAttack(list<Mob>({mob(3)}), list<Char>({person(5)}), 3); },
  [](Service& s) { s.sendAttack(list<Mob>({mob(3), nullptr}), {}, 1); },
  [](Service& s) { s.splitItem(nullptr); },
  [](Service& s) { s.setGem(item(2), nullptr, {}); },
  [](Service& s) { s.voiceMap(1000, 1, {}); },
  [](Service& s) { s.voiceMap(1000, 1, Bytes(64001)); },
  [](Service& s) { s.chat(std::string(70000, 'x')); },
};
// clang-format on

TEST_F(Requests, EachIsSentInTheFormatOfTheServer) {
  // row must be a reference: the failure message finds its number from its address in the table,
  // which a copy wouldn't have.
  for (auto& row : requests) {
    // All rows use the same program one after the other, so what a row changes is still there for
    // the later ones. The row of useSkillOnSelf(), for example, leaves the character with dir -1.
    row.call(*service);
    // Compares everything that was sent, so a row fails if its call sends nothing, sends a second
    // request or adds a byte. The expected "BA 9D" with command -30 becomes "-30: BA9D" and a line
    // break.
    EXPECT_EQ(sentRequests(), text(row.command, ": ", replaceAll(row.body, " ", ""), '\n'))
        << "row " << &row - requests;
    // End the waits for replies, which would hold back the next request.
    awaited::end(awaited::SortedBag);
    // Behaves as if an Alert had come from the server, without sending one through the link. The
    // wait for the sorted bag is ended by name above.
    awaited::onMessage(Cmd::Alert);
  }
}

// Covers input that can't make a valid request: a missing item or monster, an attack without
// targets or with an unsuitable last argument, and a voice message that is empty or has 64001
// bytes. The chat text of 70000 bytes is longer than the 65535 that its two-byte length could
// state.
TEST_F(Requests, ImpossibleRequestsAreNotSent) {
  // Counted by hand, because call is a copy of the pointer and has no position in the table.
  int row = 0;
  for (auto call : silent) {
    call(*service);
    // An empty text means no request at all. A request with an empty body would still show its
    // command, such as "36: " and a line break.
    EXPECT_EQ(sentRequests(), "") << "an impossible request must not be sent; row " << row;
    row++;
  }
}
}  // namespace
