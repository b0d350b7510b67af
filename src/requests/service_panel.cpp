/*
 * Sends the requests of the panels for welfare, activities, rankings, bets, fame, mail and
 * auctions. Most of these commands serve several operations: the first byte tells which one is
 * meant, and the number and width of the fields after it depend on it. A new operation therefore
 * needs its own number within its Cmd.
 */
#include "requests/request.h"

using namespace request;

void Service::requestWelfareState() { send(Cmd::Welfare, i8(1)); }
void Service::buyWelfarePackage(int operation, int tab, int subTab, int package, int price) {
  // The price is added for operations 5 and 6; for any other, the message ends after the package.
  const bool isPriced = operation == 5 || operation == 6;
  send(Cmd::Welfare, i8(operation), i8(tab), i8(subTab), i8(package), when(isPriced, i32(price)));
}

void Service::requestActivityTab(int tab, int subTab) { send(Cmd::Activities, i8(1), i8(tab), i8(subTab)); }
// The kind fills the operation byte, where requestActivityTab() sends 1.
void Service::claimActivityReward(int kind, int value) { send(Cmd::Activities, i8(kind), i8(value)); }
void Service::requestRankingConfig() { send(Cmd::Rankings, i8(0)); }
void Service::requestRankingPage(int tab, int subTab) { send(Cmd::Rankings, i8(1), i8(tab), i8(subTab)); }

void Service::requestBetRoom(int room) { send(Cmd::Bets, i8(1), i8(room)); }
void Service::placeBet(int room, int category, int amount) {
  send(Cmd::Bets, i8(2), i8(room), i8(category), i32(amount));
}
void Service::requestBetHistory(int room) { send(Cmd::Bets, i8(3), i8(room)); }

void Service::requestBossNotices() { send(Cmd::BossNotices); }
void Service::requestGloryTask(const Array<int>& choices, Text opponent) {
  constexpr int choiceCount = 18;
  const auto all = [&](myWriter& w) {
    // Writes 18 numbers without a count, so choices must hold at least that many and any further
    // ones are ignored.
    for (int i = 0; i < choiceCount; i++) w.writeInt(choices[i]);
  };
  // The flag fills the byte in which sendGloryTarget() and requestGloryRoute() send 2 and 3.
  send(Cmd::Fame, flag(true), all, utf(opponent));
}
void Service::endGlory() { send(Cmd::Fame, flag(false)); }
void Service::sendGloryTarget(int charId) { send(Cmd::Fame, i8(2), i32(charId)); }
void Service::requestGloryRoute(int map) { send(Cmd::Fame, i8(3), i32(map)); }
void Service::reportNoMobsLeft(int map) { send(Cmd::NoMobsLeft, i16(map)); }

void Service::requestMailList() { send(Cmd::Mail, i8(1)); }
void Service::readMail(int mail) { send(Cmd::Mail, i8(2), i32(mail)); }
void Service::takeMailAttachments(int mail) { send(Cmd::Mail, i8(3), i32(mail)); }
void Service::deleteMail(int mail) { send(Cmd::Mail, i8(4), i32(mail)); }
// No ids are sent, so the selection isn't part of the request.
void Service::clearSelectedMails() { send(Cmd::Mail, i8(5)); }
void Service::clearAllMails() { send(Cmd::Mail, i8(6)); }

void Service::requestAuctionList(int kind) { send(Cmd::Auction, i8(1), i8(kind)); }
// A bid carries the entry and the amount, whereas buyOutAuction() sends no price.
void Service::sendAuctionBid(int entry, int amount) { send(Cmd::Auction, i8(3), i32(entry), i32(amount)); }
void Service::buyOutAuction(int entry) { send(Cmd::Auction, i8(5), i32(entry)); }
