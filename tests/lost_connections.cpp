// Lost connections: what they end, and what stays as it was.
#include "game/goods/lucky_wheel.h"
#include "login/CreateCharScr.h"
#include "login/LoginScr.h"
#include "login/Reconnect.h"
#include "login/RegisterScr.h"
#include "login/SelectCharScr.h"
#include "login/SelectServerScr.h"
#include "login/account.h"
#include "login/data_versions.h"
#include "login/start_screen.h"
#include "login_server.h"
#include "screen/Screen.h"
#include "server_role.h"
#include "settings/ClientSettings.h"
#include "social/ChatManager.h"
#include "social/TinNhan.h"
#include "social/chat_line.h"
#include "ui/InfoMe.h"
#include "ui/InputDlg.h"
#include "ui/Menu.h"
#include "ui/TField.h"
#include "world/Party.h"
#include "world/people.h"

namespace {
using namespace game_server;

// Cuts the connection of an account that reconnects by itself.
void cutConnection(Rig& rig) {
  auto& link = rig.play(0, "Naruto1");
  // The preference and the kept account are both in place before the cut, because the tests that
  // use this helper expect the client to reconnect on its own from them.
  ClientSettings::getPreferences().autoReconnect = true;
  Account::keep({"an"});
  rig.pass(1);
  link.cut();
}

// Works through the start screen as a player would: row 2 opens the login form, the name and
// password are typed there, and row 0 then starts the login. It must be called at the start
// screen. The new connection is left for the caller to accept.
void logInAs(Rig& rig, const char* name) {
  const auto choose = [&](int row) {
    // Setting the row directly makes the choice independent of the row that was selected before.
    SelectServerScr::getInstance()->selectedRow = row;
    rig.key(port::Enter);
    rig.tick(2);
  };
  choose(2);
  rig.type(name);
  rig.key(port::Tab);
  rig.type("secret");
  rig.key(port::Enter);
  choose(0);
}

// Covers two cases. A notice from the server stays readable after the loss and gains at least one
// more line. A form that the player is filling in stays open with its text, and no notice covers
// it.
TEST(LostConnections, NoticeExplainsTheLossAndOpenFormStays) {
  Rig rig;
  LoginServer server(rig, 0);
  server.until(isAt<SelectCharScr>);
  server.send(Cmd::Alert, [](myWriter& w) { w.writeUTF("Bảo trì"); });
  // The notice has to be on the screen before the cut, otherwise the test would not show that the
  // loss is added to it.
  server.until(isNoticeShown);
  server.cut();
  EXPECT_TRUE(isAt<SelectServerScr>());
  ASSERT_TRUE(isNoticeShown());
  EXPECT_EQ(GameCanvas::getMsgDlg()->lines[0], "Bảo trì");
  EXPECT_GT(GameCanvas::getMsgDlg()->lines.size(), 1);

  LoginServer other(rig, 1);
  other.until(isAt<SelectCharScr>);
  LoginScr::getInstance()->openRegistration();
  // The text serves as a marker: if the form were reset by the loss, the field would no longer
  // hold it.
  LoginScr::getInstance()->accountField->setText("hanzo");
  other.cut();
  EXPECT_TRUE(isAt<LoginScr>());
  EXPECT_FALSE(isNoticeShown());
  EXPECT_EQ(LoginScr::getInstance()->accountField->text, "hanzo");
}

// Slot 0 selects Naruto1 again, so the tab for Hanzo must still be there. Slot 1 selects Sasuke1,
// who must not see the conversations of Naruto1.
TEST(LostConnections, ConversationsAreKeptOnlyForTheSameCharacter) {
  Rig rig;
  for (const int slot : {0, 1}) {
    auto& link = rig.play(0, "Naruto1");
    ChatManager::addPrivateTab("Hanzo");
    rig.run(1.1);
    link.cut();
    rig.until(isAt<SelectServerScr>);
    LoginServer server(rig, 0);
    // The order of the names matters, since the loop variable is used as the index into this list.
    server.answers[Cmd::DataReady] = LoginServer::reply(Cmd::SelectCharacter, characters({"Naruto1", "Sasuke1"}));
    server.until(isAt<SelectCharScr>);
    SelectCharScr::getInstance()->selected = slot;
    SelectCharScr::getInstance()->selectCurrent();
    // Checked before the map entry is sent, so the conversations must already be kept or dropped
    // when the character is selected.
    EXPECT_EQ(bool(ChatManager::findPrivateTab("Hanzo")), slot == 0);
    EXPECT_TRUE(loadOwnSkillData())
        << "the skill data belongs to the server and must stay for every character of the account";
    // Sent by hand, because the checks above need the moment between the selection and the entry
    // into the game.
    server.send(Cmd::MapEntry, Map().entry());
    server.until(isPlaying);
  }
}

// After a lost connection, the player is told which chat lines may not have arrived. Lines that were sent well before
// the server's last message have arrived.
TEST(LostConnections, LostChatLinesAreReported) {
  Rig rig;
  auto& link = rig.play(0, "Naruto1");
  const auto talk = ChatManager::addPrivateTab("Hanzo");
  GameScr::queueChatLine({talk, "chào", 1000});
  rig.pass(2);
  link.send(Cmd::Toast, [](myWriter& w) { w.writeUTF("Trời mưa"); });
  // Once the toast shows, the client has handled a server message that came two seconds after the
  // first line. Lines queued from here on have no later message to confirm them.
  rig.until([] { return !InfoMe::isEmpty(); });
  GameScr::queueChatLine({talk, "bán kiếm", 60000});
  GameScr::queueChatLine({talk, "rẻ lắm", 1000});  // still waits to be sent
  rig.pass(30);
  link.cut();
  rig.until(isAt<SelectServerScr>);
  std::string told;
  // Joining the system messages keeps the checks independent of how the report is divided into
  // messages.
  for (auto& line : ChatManager::channel(ChatTab::TYPE_SYSTEM)->messages) told += line->text + "\n";
  EXPECT_NE(told.find("Hanzo: bán kiếm"), told.npos) << told;
  EXPECT_NE(told.find("Hanzo: rẻ lắm"), told.npos) << told;
  EXPECT_EQ(told.find("Hanzo: chào"), told.npos) << told;
}

// A server may lock an account out for some minutes, or ask the player for personal details. Neither applies to the
// next account in the same tab.
TEST(LostConnections, DemandsOfAServerDoNotApplyToTheNextAccount) {
  Rig rig;
  ClientSettings::getPreferences().autoReconnect = true;
  Account::use({"an"});
  auto& link = rig.play(0, "Naruto1");
  // Both demands are made of the first account: the form for personal details opens first, then
  // the alert sends the player back to the start screen.
  link.send(Cmd::PersonalInfo, [](myWriter& w) { w.writeByte(0); });
  rig.until(isAt<RegisterScr>);
  link.send(Cmd::Alert, [](myWriter& w) { w.writeUTF("Bạn chỉ có thể vào lại game sau 600 giây nữa"); });
  rig.until(isAt<SelectServerScr>);
  rig.run(2);
  logInAs(rig, "binh");
  // The connection is accepted here and handed to the server object, so that the test can cut it
  // later.
  auto next = rig.peer.accept();
  LoginServer server(rig, 0, next);
  server.answers[Cmd::DataReady] = LoginServer::reply(Cmd::SelectCharacter, characters({"Sasuke1"}));
  server.answers[Cmd::SelectCharacter] = LoginServer::reply(Cmd::MapEntry, Map().entry());
  server.until(isAt<SelectCharScr>);
  SelectCharScr::getInstance()->selectCurrent();
  server.until(isPlaying);
  rig.pass(1);
  // If the demand for personal details still applied, the form would have taken the place of the
  // game by now.
  EXPECT_TRUE(isAt<GameScr::Screen>());
  next.cut();
  rig.until([] { return Reconnect::current().isOn(); });
  // A pause of 600 seconds carried over from the first account would give a value far above 10.
  EXPECT_LT(Reconnect::current().secondsToNextTry(), 10);
}

TEST(LostConnections, OpenPanelsSendNoRequestsDuringTheNextLogin) {
  Rig rig;
  auto& link = rig.play();
  GameScr::openLuckyWheel(0);
  rig.pass(1);
  link.cut();
  rig.until(isAt<SelectServerScr>);
  LoginServer server(rig, 0);
  server.until(isAt<SelectCharScr>);
  rig.pass(10);
  // Takes in what the client sent during the ten seconds, so that the count below includes it.
  server.serve();
  EXPECT_FALSE(server.requestCounts.contains(Cmd::Input));
}

TEST(LostConnections, LostConnectionLeadsFromTheRegistrationToTheStartScreen) {
  Rig rig;
  auto& link = rig.play();
  LoginScr::getInstance()->openRegistration();
  rig.pass(1);
  link.cut();
  rig.until(isAt<SelectServerScr>);
}

TEST(LostConnections, StartScreenHasItsOwnSoftKeysAfterALostConnection) {
  Rig rig;
  auto& link = rig.play();
  GameScr::openChat();
  GameCanvas::showMenu({{"Nhận", [] {}}, {"Để sau", [] {}}});
  rig.pass(1);
  link.cut();
  rig.until(isAt<SelectServerScr>);
  // Clears the dialogs so that the tap reaches the start screen. The check that follows proves
  // that a menu seen at the end was opened by the tap and is not the one from the game.
  GameCanvas::endDialogs();
  EXPECT_FALSE(GameCanvas::getMenu()->isShowing);
  rig.tick(2);
  rig.tap(20, GameCanvas::height - 10);
  rig.tick(2);
  EXPECT_TRUE(GameCanvas::getMenu()->isShowing) << "the left soft key must open the settings of the start screen";
}

TEST(LostConnections, LoginByThePlayerReplacesAReconnect) {
  Rig rig;
  auto& link = rig.play();
  ClientSettings::getPreferences().autoReconnect = true;
  Account::keep({"an"});
  rig.pass(1);
  link.cut();
  rig.until([] { return Reconnect::current().isOn(); });
  rig.run(2);  // the player has seen the start screen
  logInAs(rig, "binh");
  auto next = rig.peer.accept();
  // Takes the player's own login out of the queue, so any login found below would be a second one.
  next.next(Cmd::Login);
  rig.pass(10);
  EXPECT_TRUE(Session_ME::GetCurrent()->isConnected());
  EXPECT_TRUE(requestsOf(next, Cmd::Login).empty()) << "the reconnect of the old account must not send another login";
}

TEST(LostConnections, LineTypedForTheGameDoesNotEndTheReconnect) {
  Rig rig;
  cutConnection(rig);
  rig.until([] { return Reconnect::current().isOn(); });
  rig.run(2);
  for (const int key : {int('t'), int('s')}) rig.key(key);
  rig.run(1.5);  // the player pauses while typing
  // On the start screen, Enter activates the selected row. Here it ends a chat line begun for the
  // game, so it must not count as a choice.
  rig.key(port::Enter);
  rig.tick(2);
  EXPECT_TRUE(Reconnect::current().isOn());
}

// While the player fills in the login form, a reconnect must not lead back into the game. Otherwise the rest of the
// password would be typed into the chat.
TEST(LostConnections, ReconnectDoesNotInterruptTheLoginForm) {
  Rig rig;
  cutConnection(rig);
  rig.until([] { return Reconnect::current().isOn(); });
  rig.run(2);
  SelectServerScr::getInstance()->selectedRow = 2;
  rig.key(port::Enter);
  rig.tick(2);
  ASSERT_TRUE(isAt<LoginScr>());
  // Far longer than the usual wait for a reconnect, which shows that the open form holds it back.
  // After Escape, the new connection must come within six seconds.
  rig.run(600);
  EXPECT_FALSE(rig.peer.hasNewConnection());
  rig.key(port::Escape);
  rig.run(6);
  EXPECT_TRUE(rig.peer.hasNewConnection());
  auto link = rig.peer.accept();
  LoginServer server(rig, 0, link);
  server.answers[Cmd::SelectCharacter] = LoginServer::reply(Cmd::MapEntry, Map().entry());
  // Nothing here selects a character: the reconnect has to do that itself.
  server.until(isPlaying);
}

// The player goes on typing while the account reconnects.
TEST(LostConnections, InterruptedPrivateLineIsSentToNobodyElse) {
  Rig rig;
  // Sends each letter as a key press, as text and as a release, so that screens reacting to either
  // keys or text are exercised.
  const auto write = [&](const std::string& words) {
    for (const char letter : words) {
      rig.program.event({.type = port::Event::Type::KeyDown, .key = letter});
      rig.type({letter});
      rig.letGo(letter);
    }
  };
  auto& first = rig.play(0, "Naruto1");
  ClientSettings::getPreferences().autoReconnect = true;
  Account::keep({"an"});
  rig.pass(1);
  const auto talk = ChatManager::addPrivateTab("Hanzo");
  TinNhan::Open(talk);
  rig.run(1);
  write("mat khau ");
  first.cut();
  // The limit of 600 rounds keeps the test from hanging if the client never reconnects.
  for (int i = 0; i < 600 && !rig.peer.hasNewConnection(); i++) write("la ");
  auto link = rig.peer.accept();
  LoginServer server(rig, 0, link);
  server.answers[Cmd::SelectCharacter] = LoginServer::reply(Cmd::MapEntry, Map().entry());
  // The comma operator types on before each check, so letters also arrive during the login and the
  // entry into the game.
  server.until([&] { return write("la"), isPlaying(); });
  write("nam");
  rig.tick(3);
  rig.key(port::Enter);
  // Enter must send exactly one private line on the new connection, and the conversation with
  // Hanzo must hold just that one.
  EXPECT_EQ(requestsOf(link, Cmd::PrivateChat).size(), 1U);
  EXPECT_EQ(talk->messages.size(), 1);
}

// If the tiles of the first map never come, the client must request them again after the next login.
TEST(LostConnections, MissingFirstMapIsRequestedAtTheNextLogin) {
  Rig rig;
  for (const bool comes : {false, true}) {
    LoginServer server(rig, 0);
    server.answers[Cmd::SelectCharacter] = LoginServer::reply(Cmd::MapEntry, Map().entry());
    // Without an answer to the tile request, the first round must end at the start screen. The
    // second round gets the tiles and can only reach the game if the client asks for them again.
    if (!comes) server.answers[Cmd::MapTemplate] = nullptr;
    server.until(isAt<SelectCharScr>);
    SelectCharScr::getInstance()->selectCurrent();
    server.until(comes ? isPlaying : isAt<SelectServerScr>);
  }
}

TEST(LostConnections, MissingMapIsRequestedOnTheNextConnection) {
  Rig rig;
  cutConnection(rig);
  for (const bool comes : {false, true}) {
    rig.until([&] { return rig.peer.hasNewConnection(); });
    auto link = rig.peer.accept();
    LoginServer server(rig, 0, link);
    server.answers[Cmd::SelectCharacter] = LoginServer::reply(Cmd::MapEntry, Map().entry());
    if (!comes) server.answers[Cmd::MapTemplate] = nullptr;
    // In the first round the client has to give up by itself and connect again. The second round
    // accepts that connection.
    server.until([&] { return comes ? isPlaying() : rig.peer.hasNewConnection(); });
  }
}

TEST(LostConnections, KeysForTheGameChooseNoCharacterDuringAReconnect) {
  Rig rig;
  cutConnection(rig);
  rig.until([&] { return rig.peer.hasNewConnection(); });
  auto link = rig.peer.accept();
  LoginServer server(rig, 0, link);
  // Sasuke1 stands first and the character of the reconnect second, so a key that chose the first
  // entry would pick the wrong one.
  server.answers[Cmd::DataReady] = LoginServer::reply(Cmd::SelectCharacter, characters({"Sasuke1", "Naruto1"}));
  server.until(isAt<SelectCharScr>);
  for (const int key : {port::Enter, port::F1, port::F3, port::Escape}) rig.key(key);
  rig.pass(1);
  EXPECT_TRUE(server.isConnected());
  server.serve();
  // The single request is the reconnect's own; a key that also chose would make it two.
  EXPECT_EQ(1, (server.requestCounts[Cmd::SelectCharacter]));
}

void demandAPause(myWriter& w) { w.writeUTF("Bạn chỉ có thể vào lại game sau 20 giây nữa"); }

TEST(LostConnections, ReconnectWaitsAsLongAsTheServerDemands) {
  Rig rig;
  cutConnection(rig);
  rig.until([&] { return rig.peer.hasNewConnection(); });
  auto link = rig.peer.accept();
  LoginServer server(rig, 0, link);
  server.answers[Cmd::Login] = LoginServer::reply(Cmd::Alert, demandAPause);
  server.until([&] { return !server.isConnected(); });
  // The demanded 20 seconds are bracketed: after 18 there must be no connection, and after 18 + 3
  // = 21 there must be one.
  rig.pass(18);
  EXPECT_FALSE(rig.peer.hasNewConnection());
  rig.pass(3);
  EXPECT_TRUE(rig.peer.hasNewConnection());
}

TEST(LostConnections, AccountSentAwayWaitsAsLongAsTheServerDemands) {
  Rig rig;
  ClientSettings::getPreferences().autoReconnect = true;
  Account::use({"an"});
  // Here the demand reaches a character already in the game, not a login attempt.
  rig.play(0, "Naruto1").send(Cmd::Alert, demandAPause);
  rig.until([] { return Reconnect::current().isOn(); });
  rig.pass(18);
  EXPECT_FALSE(rig.peer.hasNewConnection());
  rig.pass(3);
  EXPECT_TRUE(rig.peer.hasNewConnection());
}

// The character may have been renamed, or deleted on another computer.
TEST(LostConnections, MissingCharacterEndsTheReconnectAtTheListOfCharacters) {
  Rig rig;
  cutConnection(rig);
  rig.until([&] { return rig.peer.hasNewConnection(); });
  auto link = rig.peer.accept();
  LoginServer server(rig, 0, link);
  server.answers[Cmd::DataReady] = LoginServer::reply(Cmd::SelectCharacter, characters({"Sasuke1"}));
  server.until(isAt<SelectCharScr>);
  // A minute without a new connection shows that the client stays at the list and does not keep
  // trying.
  rig.pass(60);
  EXPECT_TRUE(server.isConnected() && !rig.peer.hasNewConnection());
}

TEST(LostConnections, ReloadingTheListOfServersDoesNotEndTheReconnect) {
  Rig rig;
  cutConnection(rig);
  rig.until([] { return Reconnect::current().isOn(); });
  GameMidlet::loadDefaultServerList();  // as the "reload" button does
  EXPECT_TRUE(Reconnect::current().isOn());
}

TEST(LostConnections, LogoutOfOneAccountKeepsTheClanOfAnother) {
  Rig rig;
  // Both tabs get the same clan data, so only the logout in tab 0 can make them differ.
  for (int tab : {0, 2}) {
    rig.play(tab);
    rig.in(tab, [] {
      Char::ownChar()->clanName = "Lá";
      GameScr::getClanMembers().addElement(make<Member>(1, 5, 4, "An", 0, true));
    });
  }
  rig.in(0, GameCanvas::resetToLoginTab);
  EXPECT_EQ(rig.in(0, [] { return GameScr::getClanMembers().size(); }), 0);
  rig.in(2, [] {
    EXPECT_EQ(GameScr::getClanMembers().size(), 1);
    EXPECT_EQ(Char::ownChar()->clanName, "Lá");
  });
}
}  // namespace
