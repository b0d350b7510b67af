// From the start screen into the game: accounts, servers, registration, characters.
#include "buttons.h"
#include "controller/Controller.h"
#include "login/CreateCharScr.h"
#include "login/LoginScr.h"
#include "login/Reconnect.h"
#include "login/RegisterScr.h"
#include "login/SelectCharScr.h"
#include "login/SelectServerScr.h"
#include "login/account.h"
#include "login/servers.h"
#include "login/start_screen.h"
#include "net/server_address.h"
#include "platform/RMS.h"
#include "platform/mResources.h"
#include "rig.h"
#include "server_role.h"
#include "settings/ClientSettings.h"
#include "ui/InputDlg.h"
#include "ui/Menu.h"
#include "ui/TField.h"

namespace {
// The server is a reference to the link of account 0. When a new connection is assigned to it, the
// rig's own link changes as well.
struct StartScreen : testing::Test {
  Rig rig;
  Peer::Link& server = rig.connect(0);

  // Starts above the first row, so that row + 1 presses of Down reach the wanted one: choose(2)
  // presses it three times. Row 0 continues with the current account, row 1 registers, row 2 opens
  // the login form and row 3 belongs to the server.
  void choose(int row) {
    SelectServerScr::getInstance()->selectedRow = -1;
    for (int i = 0; i <= row; i++) rig.key(port::Down);
    rig.key(port::Enter);
  }
  // Tab follows each text, also the last, so the focus ends one field further on. An empty text
  // leaves its field as it is and just moves on.
  void fillFields(std::initializer_list<const char*> texts) {
    for (auto text : texts) {
      rig.tick(2);
      rig.type(text);
      rig.key(port::Tab);
    }
  }
  // Registers an account for the guest who is playing. The reply is still to come.
  void sendRegistration() {
    rig.play();
    LoginScr::getInstance()->openRegistration();
    fillFields({"abcde", "123456", "123456", "0912345678"});
    rig.key(port::Enter);
    // Takes the request from the link, so that the test can answer it, answer late or not at all.
    server.next(Cmd::Account);
  }
  // Chooses this server, and returns the name and password that the client has saved for it.
  static std::string chooseServer(int index) {
    servers::use(index);
    return Account::current().name + "/" + Account::current().password;
  }
  // Accepts the next connection of the client, after the client has closed the last one.
  void acceptAgain() {
    server = rig.peer.accept();
    // The client needs the session key before it can log in, so the ticks come after it is ready.
    rig.until([] { return Session_ME::GetCurrent()->isKeyReady(); });
    rig.tick(2);
  }
  // Waits for a login, checks the name in it and returns the password. It takes the message from
  // the link, so each login can be checked once.
  std::string loginPassword(const std::string& account) {
    const auto login = server.next(Cmd::Login);
    auto in = login.reader();
    in.readByte();
    EXPECT_EQ(in.readUTF(), account);
    return in.readUTF();
  }
  // Sends the list as the server would and waits for the screen that follows. An empty list leads
  // to the creation of a character instead of the selection, so either screen ends the wait.
  void listCharacters(std::initializer_list<const char*> names) {
    server.send(Cmd::SelectCharacter, [&](myWriter& w) {
      w.writeByte(std::int64_t(names.size()));
      for (auto name : names) {
        w.writeByte(1);
        w.writeUTF(name);
        w.writeUTF("");
        w.writeByte(1);
        for (int part : {2, -1, -1, -1}) w.writeShort(part);
      }
    });
    rig.until([] {
      return as<SelectCharScr>(GameCanvas::getCurrentScreen()) || as<CreateCharScr>(GameCanvas::getCurrentScreen());
    });
  }
};

// The name is sent in lower case, but capitals, accents and the blank at the end of the password
// must survive. This is checked for a typed account, one read back from the records and one that
// was just registered.
TEST_F(StartScreen, PasswordWithCapitalsWorksForEveryWayToLogIn) {
  const std::string password = "Mật Khẩu 1 ";
  choose(2);
  fillFields({"Naruto", password.c_str()});
  rig.key(port::Enter);
  choose(0);
  EXPECT_EQ(loginPassword("naruto"), password);
  listCharacters({"Naruto"});

  rig.key(port::Escape);
  Account::use({});
  SelectServerScr::getInstance()->switchToMe();  // as after a restart, when the password is only in the records
  choose(0);
  acceptAgain();
  EXPECT_EQ(loginPassword("naruto"), password);

  rig.key(port::Escape);
  choose(1);
  fillFields({"Sasuke", password.c_str(), password.c_str(), "0912345678"});
  rig.key(port::Enter);
  acceptAgain();
  auto sent = server.next(Cmd::Account);
  auto in = sent.reader();
  const auto account = in.readUTF(), registered = in.readUTF();
  // Returns the name and password just as they came, because the client takes its new account from
  // this reply.
  server.send(Cmd::Account, [&](myWriter& w) {
    w.writeUTF(account);
    w.writeUTF(registered);
  });
  rig.until([&] { return shownText() == mResources::registered; });
  rig.run(0.6);
  rig.key(port::Enter);
  choose(0);
  EXPECT_EQ(loginPassword("sasuke"), password);
}

// Three accounts are open and the player closes the second. After the restart the other two must
// come back, and the closed one must not.
TEST_F(StartScreen, OpenAccountsAreRestoredAfterARestart) {
  for (int tab : {1, 2, 3}) {
    rig.connect(tab);
    rig.in(tab, [&] { Account::setCharacter(text("Ninja", tab)); });
  }
  ClientBootstrap::closeTab(2);  // closed by the player
  // Marks the remaining tabs as not ready, which stands for the restart. The closed tab needs no
  // such mark.
  for (int tab : {1, 3}) ClientManager::contextAt(tab)->isReady = false;
  ClientBootstrap::reopenTabs();
  for (int tab : {1, 2, 3}) EXPECT_EQ(ClientManager::isTabReady(tab), tab != 2) << tab;
  EXPECT_EQ(rig.in(3, Account::character), "Ninja3");
}

// Escape while the reply is awaited must close the connection, forget that a login was sent and
// leave no dialog open. A reply that comes late then has no way to reach the client.
TEST_F(StartScreen, CancelledLoginEndsItsConnection) {
  Account::use({"naruto", "123456", Account::Typed});
  choose(0);
  loginPassword("naruto");
  rig.key(port::Escape);
  EXPECT_TRUE(server.isClosed());
  EXPECT_FALSE(LoginScr::isLoginSent());
  EXPECT_EQ(shownText(), "");
}

// The same setting is tested twice: a connection lost at the login form must not start a
// reconnect, even with an account at hand, but one lost during play must.
TEST_F(StartScreen, ReconnectLogsInOnlyAccountsThatWerePlaying) {
  ClientSettings::getPreferences().autoReconnect = true;
  Account::use({"naruto", "123456"});
  choose(2);
  rig.key(port::Tab, true);
  fillFields({"Sasuke"});
  server.cut();
  rig.until([] { return !Session_ME::isCurrentConnected(); });
  // Gives a reconnect time to begin wrongly before its absence is checked.
  rig.tick(3);
  EXPECT_FALSE(Reconnect::current().isOn());
  EXPECT_TRUE(as<LoginScr>(GameCanvas::getCurrentScreen()));

  auto& game = rig.play();
  game.cut();
  rig.until([] { return Reconnect::current().isOn(); });
}

// The start screen appears by itself when the game is lost, while the player may still be pressing
// keys. Such input must neither choose a row nor end the reconnect.
TEST_F(StartScreen, KeysForTheLostGameChooseNothingOnTheStartScreen) {
  ClientSettings::getPreferences().autoReconnect = true;
  Account::use({"naruto", "123456"});
  rig.play().cut();
  rig.until([] { return bool(as<SelectServerScr>(GameCanvas::getCurrentScreen())); });
  for (auto key : {port::Up, port::Enter}) rig.key(key);
  // Taps down the middle of the screen in steps of 20 pixels, so that the rows of the menu are hit
  // wherever they are.
  for (int y = 0; y < GameCanvas::height; y += 20) rig.tap(GameCanvas::width / 2, y), rig.run(0.3);
  EXPECT_TRUE(Reconnect::current().isOn()) << "keys and clicks that were meant for the game must not end the reconnect";
  EXPECT_TRUE(as<SelectServerScr>(GameCanvas::getCurrentScreen()));
  // After a pause of two seconds a choice counts as deliberate, and the form opens.
  rig.run(2);
  choose(2);
  EXPECT_TRUE(as<LoginScr>(GameCanvas::getCurrentScreen()));
}

TEST_F(StartScreen, ContinueDuringAReconnectConnectsAtOnce) {
  ClientSettings::getPreferences().autoReconnect = true;
  Account::use({"naruto", "123456"});
  rig.play().cut();
  rig.until([] { return Reconnect::current().isOn(); });
  rig.run(2);
  // The reconnect is on but still waits for its next try. This makes sure that the connection
  // below comes from the player's choice.
  EXPECT_FALSE(rig.peer.hasNewConnection());
  choose(0);
  rig.tick(3);
  EXPECT_TRUE(rig.peer.hasNewConnection()) << "\"Continue\" must connect at once instead of waiting for the next try";
  rig.peer.accept().cut();  // the server isn't ready yet
  rig.run(2);
  EXPECT_FALSE(rig.peer.hasNewConnection());
  choose(0);
  rig.tick(3);
  EXPECT_TRUE(rig.peer.hasNewConnection()) << "\"Continue\" must connect at once also after another failure";
  EXPECT_TRUE(Reconnect::current().isOn());
}

// The form belongs to its account. After a switch to another one and back, not only the texts but
// also the focus must be kept, so the next text lands in the third field.
TEST_F(StartScreen, HalfFilledFormIsKeptWhileAnotherAccountIsShown) {
  LoginScr::getInstance()->openRegistration();
  fillFields({"abcde", "123456"});
  rig.show(1);
  rig.show(0);
  EXPECT_EQ(LoginScr::getInstance()->accountField->text, "abcde");
  fillFields({"1234567"});
  EXPECT_EQ(LoginScr::getInstance()->confirmField->text, "1234567");
}

// Opening the registration does not end the game of a guest. Escape leads back to it over the same
// connection.
TEST_F(StartScreen, GuestReturnsToTheGameFromTheRegistration) {
  rig.play();
  LoginScr::getInstance()->openRegistration();
  fillFields({"abcde"});
  EXPECT_EQ(LoginScr::getInstance()->accountField->text, "abcde");
  rig.key(port::Escape);
  rig.tick();
  EXPECT_TRUE(GameCanvas::getCurrentScreen() == GameScr::instance());
  EXPECT_TRUE(Session_ME::isCurrentConnected());
}

TEST_F(StartScreen, FailedConnectionKeepsTheForm) {
  choose(2);
  fillFields({"naruto"});
  // Typed without a Tab, so the focus stays in the password field.
  rig.type("123456");
  // Reports the failure straight to the controller, without waiting for a real connection to fail.
  Controller::Get(0)->onConnectionFail();
  rig.run(1.5);
  EXPECT_EQ(shownText(), mResources::serverBusy);
  rig.key(port::Enter);
  rig.run(1);
  const auto login = as<LoginScr>(GameCanvas::getCurrentScreen());
  ASSERT_TRUE(login);
  EXPECT_EQ(login->accountField->text + "/" + login->passwordField->text, "naruto/123456");
}

// With an empty password, Enter in the name field moves the focus instead of submitting. The field
// keeps the capital letter, since the name is put in lower case for sending and not while it is
// typed.
TEST_F(StartScreen, EnterGoesToTheFieldThatIsStillEmpty) {
  choose(2);
  rig.tick(2);
  rig.type("Naruto");
  rig.key(port::Enter);
  const auto login = as<LoginScr>(GameCanvas::getCurrentScreen());
  ASSERT_TRUE(login);
  EXPECT_EQ(login->accountField->text, "Naruto");
  EXPECT_TRUE(login->passwordField->isFocus);
}

// The form is left with the focus in the password field. If that focus were kept, the new name
// would be typed into the password.
TEST_F(StartScreen, FormBeginsAtTheNameFieldAfterALostConnection) {
  choose(2);
  fillFields({"Naruto"});
  rig.key(port::Escape);
  GameCanvas::resetToLoginTab();
  choose(2);
  fillFields({"Sasuke"});
  const auto login = as<LoginScr>(GameCanvas::getCurrentScreen());
  ASSERT_TRUE(login);
  EXPECT_EQ(login->accountField->text + "/" + login->passwordField->text, "Sasuke/");
}

// A question takes the focus away from the form. When the form opens again, both texts must land
// in their own fields and replace the old ones instead of being added to them.
TEST_F(StartScreen, FormBeginsAtTheNameFieldAfterAQuestion) {
  choose(2);
  fillFields({"naruto", "123456"});
  rig.key(port::Tab);
  rig.key(port::Enter);
  GameCanvas::askText("Mã?", 10, [](auto&) {});
  rig.tick(2);
  rig.key(port::Escape);
  rig.run(0.6);
  choose(2);
  fillFields({"sasuke", "abcdef"});
  EXPECT_EQ(LoginScr::getInstance()->accountField->text + "/" + LoginScr::getInstance()->passwordField->text,
            "sasuke/abcdef");
}

TEST_F(StartScreen, ReconnectUsesItsOwnAccountAlsoIfAnotherWindowSavedOne) {
  // keep() writes the account to the records, which all windows share, whereas use() changes it
  // just for this window. The records now name one account and this window another, and the login
  // must follow the window.
  Account::keep({"brother", "123456"});
  Account::use({"sister", "987654"});
  GameCanvas::resetToLoginTab();
  choose(0);
  EXPECT_EQ(loginPassword("sister"), "987654");
}

// Only the program knows the password of a guest. If another account replaced the guest's login data, the character
// would be lost.
TEST_F(StartScreen, AGuestWhoRegistersIsNotReplacedByAnAccountOfAnotherWindow) {
  Account::keep({"brother"});
  // The guest is in use but not saved. Reading the records during the registration would bring up
  // the other account.
  Account::use({"tmpusr77"});
  sendRegistration();
  EXPECT_EQ(Account::current().name, "tmpusr77");
}

// After a registration that was answered late, the guest's characters belong to the new account. The player must not
// have to register a second account, because it would have no characters.
TEST_F(StartScreen, AGuestKeepsTheAccountThatWasRegisteredLate) {
  // The late reply must count both when the player has left the form and when another name is
  // already being typed into it.
  for (const bool triesAgain : {false, true}) {
    Account::keep({"tmpusr77", "1"});
    sendRegistration();
    // One second more than the 20 that a registration waits for its reply.
    rig.machine.skip(21000);
    rig.run(1);
    ASSERT_EQ(shownText(), mResources::registrationNotAnswered);
    rig.key(port::Enter);
    rig.run(1);
    if (triesAgain) LoginScr::getInstance()->accountField->setText("fghij");
    else rig.key(port::Escape);
    // Arrives after the client has given up. It still names the account that now owns the
    // characters, so it must become the current one.
    tell(Cmd::Account, [](myWriter& w) { w.writeUTF("abcde"), w.writeUTF("123456"); });
    EXPECT_EQ(Account::current().name, "abcde") << triesAgain;
  }
}

// The server may have given the characters to the new account already, or not. So the next logins try both accounts
// until one has characters.
TEST_F(StartScreen, GuestKeepsTheCharactersIfTheRegistrationWasInterrupted) {
  // Reads the record itself and not the account in memory, because the record is what a restart
  // would find.
  const auto saved = [] { return RMS::loadString("acc@" + ServerAddress::getName()); };
  for (const bool isRefused : {false, true}) {
    Account::keep({"tmpusr77", "1"});
    sendRegistration();
    // A notice of the game, not the reply to the registration.
    tell(Cmd::Alert, [](myWriter& w) { w.writeUTF("Hành trang không đủ chỗ trống"); });
    GameCanvas::resetToLoginTab();
    choose(0);
    EXPECT_EQ(loginPassword("tmpusr77"), "1");
    // The guest's account can turn out to be useless in two ways. Either the login is refused, and
    // the player continues once more, or it works but brings an empty list, and the client itself
    // goes on to the new account.
    if (isRefused) {
      tell(Cmd::Alert, [](myWriter& w) { w.writeUTF("Tài khoản không tồn tại"); });
      GameCanvas::endDialogs();
      Session_ME::GetCurrent()->close();
      choose(0);
    } else tell(Cmd::SelectCharacter, [](myWriter& w) { w.writeByte(0); });
    acceptAgain();
    EXPECT_EQ(loginPassword("abcde"), "123456");
    EXPECT_EQ(saved(), "tmpusr77") << "the guest must stay saved until the list of characters has come";
    listCharacters({"Naruto1"});
    EXPECT_EQ(saved(), "abcde");
  }
}

TEST_F(StartScreen, LoginGoesToTheServerThatTheStartScreenNames) {
  // Both servers are on this machine, but just A has the port of the test's server. A login that
  // arrives there proves that A was used.
  GameMidlet::parseServerList(text("A:127.0.0.1:", rig.peer.port(), ":0:0,B:127.0.0.1:1:0:0"));  // connects to A
  acceptAgain();
  RMS::saveInt8("indServer", 1);  // another window has changed the server
  choose(2);
  fillFields({"naruto", "123456"});
  rig.key(port::Enter);
  // The label must still name A although the record now says 1, which is B. What the player reads
  // and where the login goes must agree.
  EXPECT_EQ(SelectServerScr::getInstance()->getMenuLabel(3), mResources::server + "A");
  choose(0);
  EXPECT_EQ(loginPassword("naruto"), "123456");
}

TEST_F(StartScreen, RefusedLoginBringsTheSavedAccountBack) {
  Account::keep({"tmpusr77", "987654"});
  choose(2);
  // With a guest saved, the client asks before it opens the form, because the guest could be lost.
  // Accounts with a name of their own are not asked about.
  press(mResources::continueCaption);
  rig.run(0.6);
  fillFields({"naruto", "123456"});
  rig.key(port::Enter);
  choose(0);
  EXPECT_EQ(loginPassword("naruto"), "123456");
  server.send(Cmd::Alert, [](myWriter& w) { w.writeUTF("Sai mật khẩu"); });
  rig.until([] { return shownText() == "Sai mật khẩu"; });
  rig.run(1);
  rig.key(port::Enter);
  // The typed account was refused, so it must not have replaced the saved guest.
  EXPECT_EQ(RMS::loadString("acc@" + ServerAddress::getName()), "tmpusr77");

  choose(2);
  press(mResources::continueCaption);
  EXPECT_EQ(LoginScr::getInstance()->accountField->text, "naruto") << "only the password was wrong";
  rig.key(port::Escape);
  // The form was left without another try, so continuing goes back to the saved guest and its
  // password.
  choose(0);
  acceptAgain();
  EXPECT_EQ(loginPassword("tmpusr77"), "987654");
}

// The form opens with the saved name and password filled in. As soon as the name changes, the
// saved password no longer fits and the typed one must be sent alone.
TEST_F(StartScreen, SavedPasswordIsUsedOnlyForItsName) {
  Account::keep({"naruto", "123456"});
  choose(2);
  rig.tick(2);
  EXPECT_EQ(LoginScr::getInstance()->passwordField->text, "123456");
  fillFields({"naruto2", "abcdef"});
  rig.key(port::Enter);
  choose(0);
  EXPECT_EQ(loginPassword("naruto2"), "abcdef");
  server.send(Cmd::Alert, [](myWriter& w) { w.writeUTF("Sai mật khẩu"); });
  rig.until([] { return shownText() == "Sai mật khẩu"; });
  rig.run(1);
  rig.key(port::Enter);

  choose(2);
  // The name stays, and just the password is typed again.
  fillFields({"", "ghijkl"});
  rig.key(port::Enter);
  choose(0);
  acceptAgain();
  EXPECT_EQ(loginPassword("naruto2"), "ghijkl") << "the new password must replace the refused one, not be added to it";
}

// The second click of a double click can land when the list has already replaced the start screen.
// The middle of the screen is then the second slot, empty here, and a click there would start a
// new character.
TEST_F(StartScreen, ADoubleClickOnContinueChoosesNoCharacter) {
  Account::use({"naruto"});
  choose(0);
  const int x = GameCanvas::halfWidth, y = GameCanvas::halfHeight;
  rig.tap(x, y);
  listCharacters({"Naruto"});
  rig.tap(x, y);
  // After this pause a click at the same place counts as a new one.
  rig.tick(10);
  const auto screen = as<SelectCharScr>(GameCanvas::getCurrentScreen());
  ASSERT_TRUE(screen);
  EXPECT_EQ(screen->selected, 0);
  rig.tap(x, y);
  rig.tick(10);
  EXPECT_TRUE(as<CreateCharScr>(GameCanvas::getCurrentScreen())) << "a new click must choose the empty slot";
}

// Closing the question must give the focus back to the form, so that typing goes on in the name
// field.
TEST_F(StartScreen, FormCanBeCompletedAfterAQuestion) {
  choose(2);
  rig.tick(2);
  GameCanvas::askText("Mã?", 10, [](auto&) {});
  rig.tick(2);
  rig.key(port::Escape);
  rig.tick(2);
  rig.type("naruto");
  EXPECT_EQ(LoginScr::getInstance()->accountField->text, "naruto");
}

TEST_F(StartScreen, AnotherZoomEndsTheProgramOnlyAfterAQuestion) {
  SelectServerScr::getInstance()->left->performAction();
  press(mResources::chooseZoom);
  press("Zoom 3");
  // Before the question is answered nothing may have happened yet: the program still runs and the
  // record still has the old zoom. After the answer the new zoom is saved and the program ends, so
  // that the next start can use it.
  EXPECT_FALSE(Main::isQuitting());
  EXPECT_EQ(RMS::loadInt8("lastZoomlevel"), 2);
  press(mResources::ok);
  rig.tick(20);
  EXPECT_TRUE(rig.machine.host.hasQuit);
  EXPECT_EQ(RMS::loadInt8("lastZoomlevel"), 3);
}

TEST_F(StartScreen, TooLargeZoomIsLimitedByTheWindow) {
  // A zoom of 4 would leave the smallest window just 120 by 80 logical pixels. Each pair below
  // names a window and the least scale that it must still get.
  RMS::saveInt8("lastZoomlevel", 4);
  ScaleGUI::saveWideZoom(true);
  for (auto [size, least] : {std::pair{port::Size{480, 320}, 1.0}, {{1024, 600}, 2.0}, {{1280, 720}, 2.9}}) {
    port::get().host.setWindow(size);
    ScaleGUI::init();
    MotherCanvas::create();
    EXPECT_GE(ScaleGUI::getDrawScale(), least) << size.w;
  }
}

// The request carries the name in lower case. The reply has an address and a text, from which the
// client makes one sentence, without the scheme in front of the number.
TEST_F(StartScreen, ForgottenPasswordShowsWhereToWrite) {
  choose(2);
  LoginScr::getInstance()->center->performAction();
  rig.tick(2);
  rig.type("Naruto");
  rig.key(port::Enter);
  const auto request = server.next(Cmd::ForgottenPassword);
  auto in = request.reader();
  in.readByte();
  EXPECT_EQ(in.readUTF(), "naruto");
  server.send(Cmd::PasswordMessage, [](myWriter& w) {
    w.writeUTF("sms://8077");
    w.writeUTF("MK naruto");
  });
  rig.until([] { return !GameCanvas::isWaiting(); });
  EXPECT_EQ(shownText(), "Để lấy lại mật khẩu vui lòng soạn:  MK naruto  gửi tới 8077");
}

TEST_F(StartScreen, SavedPasswordIsEncryptedEverywhere) {
  Account::use({"naruto", "Geheim123", Account::Typed});
  choose(0);
  EXPECT_EQ(loginPassword("naruto"), "Geheim123");
  // The ASCII codes of the password as hex digits, in case a record holds its bytes in that form.
  // Each value that was written is searched for both forms, and the log for the plain one.
  const std::string hex = "47656865696D313233";
  for (auto& [key, value] : rig.machine.store.written) {
    EXPECT_EQ(value.find("Geheim123"), value.npos) << key;
    EXPECT_EQ(value.find(hex), value.npos) << key;
  }
  EXPECT_EQ(rig.logged("Geheim123"), 0);
}

TEST_F(StartScreen, ADamagedPasswordRecordReadsAsNone) {
  Account::keep({"naruto"});
  // One record is far too short, the other is long but was never encrypted. Either way the name
  // must remain usable and the password be empty, so that the player can type it again.
  for (Bytes damaged : {Bytes{1, 2, 3}, Bytes(200, 7)}) {
    RMS::saveRecord("pass@" + ServerAddress::getName(), damaged);
    SelectServerScr::getInstance()->switchToMe();
    EXPECT_EQ(Account::current().name, "naruto");
    EXPECT_EQ(Account::current().password, "");
  }
}

TEST_F(StartScreen, AccountsAreSavedForTheListOfServersOrForAnAddress) {
  const auto given = rig.machine.host.arguments.back();
  // The first server has the address from the command line, while A and B are plain entries of the
  // list. Accounts are shared among the entries of the list, and a server given by its address has
  // its own.
  GameMidlet::parseServerList(text("Mine:", given, ":0:0,A:127.0.0.1:1:0:0,B:127.0.0.1:2:0:0"));
  chooseServer(1);
  Account::keep({"naruto", "123456"});
  EXPECT_EQ(chooseServer(0), "/")
      << "an account of the list must not be used for a server that was given by its address";
  Account::keep({"sasuke", "654321"});
  EXPECT_EQ(chooseServer(2), "naruto/123456");
  EXPECT_EQ(chooseServer(0), "sasuke/654321");

  chooseServer(2);
  // As if an older version had saved an account for the address of this server.
  for (auto name : {"acc", "pass"}) RMS::deleteRecord(name);
  RMS::saveString("acc@127.0.0.1:2", "sakura");
  RMS::saveProtectedString("pass@127.0.0.1:2", "abcdef");
  EXPECT_EQ(chooseServer(2), "sakura/abcdef");

  Account::keep({"sakura", "abcdef"});
  // The port is given twice and the last one counts, as the server's name below shows. The account
  // must be found again although the port has changed.
  rig.machine.host.arguments = {"--local-port", "6", "--local-port", "7"};  // the practice server now has another port
  GameMidlet::loadDefaultServerList();
  EXPECT_EQ(chooseServer(0), "sakura/abcdef");
  EXPECT_EQ(ServerAddress::getName(), "127.0.0.1:7");
}

// A saved account is replaced as a whole or not at all. Neither an empty reply nor a password that
// can't be encrypted may touch the old name and password.
TEST_F(StartScreen, EmptyLoginDataDoesNotReplaceASavedAccount) {
  Account::keep({"naruto", "123456"});
  tell(Cmd::Account, [](myWriter& w) { w.writeUTF(""), w.writeUTF(""); });
  EXPECT_EQ(chooseServer(0), "naruto/123456");
  // Without a key the password can't be protected, so this keep() must save nothing. The key then
  // returns, because reading the old password needs it.
  rig.machine.store.hasKey = false;
  Account::keep({"sasuke", "654321"});
  rig.machine.store.hasKey = true;
  EXPECT_EQ(chooseServer(0), "naruto/123456");
}

TEST_F(StartScreen, StartScreenStaysWithoutServers) {
  // With an empty list the label has no server name, and choosing one by its row or by index 0
  // must do nothing. The connection that is already open stays.
  GameMidlet::serverNames = GameMidlet::serverHosts = {};
  SelectServerScr::getInstance()->switchToMe();
  EXPECT_EQ(SelectServerScr::getInstance()->getMenuLabel(3), mResources::server);
  choose(3);
  servers::choose(0);
  rig.tick(3);
  EXPECT_TRUE(Session_ME::Get(0)->isConnected());
  EXPECT_TRUE(GameCanvas::getCurrentScreen() == SelectServerScr::getInstance());
}

TEST_F(StartScreen, TheLanguageStaysWhileSomebodyPlays) {
  const auto load = [&](int language) {
    // The last field of an entry is its language. Loading the list also connects to its first
    // server, so each call accepts a connection.
    GameMidlet::parseServerList(text("Local:127.0.0.1:", rig.peer.port(), ":0:", language));
    rig.peer.accept();
  };
  load(mResources::ENGLISH);
  EXPECT_TRUE(mResources::isEnglish());
  // An account in another tab is enough to hold the language, because all tabs share it.
  rig.play(2, "Naruto");
  load(mResources::VIETNAMESE);
  EXPECT_TRUE(mResources::isEnglish());
}

// Each case spoils a single field and leaves the rest correct, so the complaint shows which rule
// was applied. A blank at the end makes two passwords differ, and a phone number must neither
// begin with 1 nor have 11 digits.
TEST_F(StartScreen, RegistrationComplainsAboutTheFirstBadFieldAndSendsNothing) {
  auto login = LoginScr::getInstance();
  login->openRegistration();
  const struct {
    const char *account, *password, *repeated, *phone;
    const std::string& complaint;
  } cases[] = {{"abcd", "123456", "123456", "0912345678", mResources::accountRule},
               {"ab cd", "123456", "123456", "0912345678", mResources::accountRule},
               {"abcde", "12345", "12345", "0912345678", mResources::passwordRule},
               {"abcde", "123456", "123456 ", "0912345678", mResources::passwordsDiffer},
               {"abcde", "123456", "123456", "1912345678", mResources::phoneRule},
               {"abcde", "123456", "123456", "09123456789", mResources::phoneRule}};
  for (auto& c : cases) {
    login->accountField->setText(c.account);
    login->passwordField->setText(c.password);
    login->confirmField->setText(c.repeated);
    login->phoneField->setText(c.phone);
    login->submitRegistration();
    EXPECT_EQ(shownText(), c.complaint) << c.account << c.phone;
    EXPECT_FALSE(login->isRegistering);
  }
}

TEST_F(StartScreen, DifferentPasswordsAreTypedAgain) {
  LoginScr::getInstance()->openRegistration();
  // The blank at the end is the whole difference. The phone number is already complete here and
  // must survive the complaint.
  fillFields({"abcde", "123456 ", "123456", "0912345678"});
  rig.key(port::Enter);
  EXPECT_EQ(shownText(), mResources::passwordsDiffer);
  rig.key(port::Enter);
  rig.run(0.5);
  EXPECT_FALSE(LoginScr::getInstance()->phoneField->isFocus)
      << "after a wrong password the phone field must not have the focus, because it would show what is typed";
  // These two texts must land in the password and its repetition. The name and phone number are
  // still there, so Enter can send the form.
  fillFields({"123456", "123456"});
  rig.key(port::Enter);
  server.next(Cmd::Account);
}

// The last Tab leaves the focus in the empty phone field. Enter there submits, and the missing
// number is reported as a broken rule.
TEST_F(StartScreen, EnterInTheLastFieldReportsMissingFields) {
  LoginScr::getInstance()->openRegistration();
  fillFields({"abcde", "123456", "123456"});
  rig.key(port::Enter);
  EXPECT_EQ(shownText(), mResources::phoneRule);
}

// When the player opens the form for another account, the login of the first one must end. Otherwise its reply would
// close the form, and the new name would be saved for the old account's characters.
TEST_F(StartScreen, OpeningTheFormEndsTheLoginOfTheOldAccount) {
  Account::use({"naruto", "123456"});
  choose(0);
  loginPassword("naruto");
  // A notice that has nothing to do with the login. Closing its dialog must leave the login
  // running, as the open connection shows, so that what ends it is the opening of the form.
  server.send(Cmd::Alert, [](myWriter& w) { w.writeUTF("Máy chủ sắp bảo trì"); });
  rig.until([] { return shownText() == "Máy chủ sắp bảo trì"; });
  rig.run(1);
  rig.key(port::Enter);
  EXPECT_FALSE(server.isClosed());
  choose(2);
  EXPECT_TRUE(server.isClosed());
  fillFields({"sasuke", "abcdef"});
  rig.key(port::Enter);
  choose(0);
  acceptAgain();
  EXPECT_EQ(loginPassword("sasuke"), "abcdef");
}

TEST_F(StartScreen, RegistrationGivesUpOnceAndCanBeRepeated) {
  auto login = LoginScr::getInstance();
  login->openRegistration();
  // Blanks around the name are accepted, unlike one in its middle.
  fillFields({" abcde ", "123456", "123456", "0912345678"});
  rig.key(port::Enter);
  server.next(Cmd::Account);
  // One millisecond past the limit of 20 seconds. The connection is closed along with the report,
  // so a reply can no longer come over it.
  rig.machine.skip(20001);
  rig.tick(2);
  EXPECT_EQ(shownText(), mResources::registrationNotAnswered);
  EXPECT_TRUE(server.isClosed());
  rig.key(port::Enter);
  // Another minute passes after the report was closed. It must not appear a second time.
  rig.machine.skip(60000);
  rig.tick(2);
  EXPECT_EQ(shownText(), "");

  // The form is still filled in, so Enter alone sends it again, over a new connection.
  rig.key(port::Enter);
  auto again = rig.peer.accept();
  rig.until([&] { return login->isRegisterSent; });
  again.next(Cmd::Account);
}

// The connection breaks while the reply is awaited. The registration must end with a report, and
// closing that must show the same form with its texts, here checked by the last field.
TEST_F(StartScreen, ARegistrationThatLosesItsServerKeepsTheForm) {
  auto login = LoginScr::getInstance();
  login->openRegistration();
  fillFields({"abcde", "123456", "123456", "0912345678"});
  rig.key(port::Enter);
  server.next(Cmd::Account);
  server.cut();
  rig.until([&] { return !login->isRegistering; });
  rig.run(3);
  EXPECT_EQ(shownText(), mResources::serverBusy);
  rig.key(port::Enter);
  EXPECT_TRUE(GameCanvas::getCurrentScreen() == login);
  EXPECT_EQ(login->phoneField->text, "0912345678");
}

// The demand for personal data arrives for account 2 while account 0 is on the screen. The flag
// and the form exist once per account, so neither the demand nor its dismissal may show in the
// other game.
TEST_F(StartScreen, PersonalInfoOfOneAccountDoesNotChangeTheOthers) {
  auto& other = rig.play(2);
  rig.play(0);
  other.send(Cmd::PersonalInfo, [](myWriter& w) { w.writeByte(0); });
  rig.until([&] { return rig.in(2, RegisterScr::getIsPersonalInfoRequired); });
  EXPECT_FALSE(RegisterScr::getIsPersonalInfoRequired());
  rig.in(2, [] { RegisterScr::getInstance()->left->performAction(); });
  EXPECT_FALSE(rig.in(2, RegisterScr::getIsPersonalInfoRequired));
  EXPECT_TRUE(GameCanvas::getCurrentScreen() == GameScr::instance());
  EXPECT_FALSE(RegisterScr::getInstance() == rig.in(2, RegisterScr::getInstance));
}

// Two ways in which a choice leads nowhere: the server refuses it with a notice, or never answers.
// In both the loading must end, so that the player can choose again.
TEST_F(StartScreen, ARefusedOrForgottenCharacterCanBeChosenAgain) {
  listCharacters({"Naruto"});
  rig.key(port::Enter);
  server.next(Cmd::SelectCharacter);
  EXPECT_TRUE(GameCanvas::isLoading());
  server.send(Cmd::Alert, [](myWriter& w) { w.writeUTF("Nhân vật đang bị khóa"); });
  rig.until([&] { return shownText() == "Nhân vật đang bị khóa"; });
  EXPECT_FALSE(GameCanvas::isLoading());

  rig.run(0.6);
  rig.key(port::Enter);
  // The first Enter closes the notice, the second chooses the same character again.
  rig.key(port::Enter);
  server.next(Cmd::SelectCharacter);
  // No answer comes this time. The loading must last up to here and be over shortly after.
  rig.frame(29);
  EXPECT_TRUE(GameCanvas::isLoading());
  rig.frame(2);
  rig.tick(2);
  EXPECT_FALSE(GameCanvas::isLoading());
}

TEST_F(StartScreen, ANewNameIsAskedForOnce) {
  listCharacters({"Ninja"});
  tell(Cmd::RenameCharacter, [](myWriter& w) { w.writeInt(7); });
  ASSERT_TRUE(as<InputDlg>(GameCanvas::getCurrentDialog()));
  rig.run(1.1);
  rig.type("Sakura1");
  rig.key(port::Enter);
  server.next(Cmd::RenameCharacter);
  // The server's confirmation arrives as a plain notice. When it is closed, the question for the
  // name must not be found open beneath it.
  tell(Cmd::Alert, [](myWriter& w) { w.writeUTF("Đổi tên thành công"); });
  rig.run(1.1);
  rig.key(port::Enter);
  rig.tick(2);
  EXPECT_FALSE(GameCanvas::getCurrentDialog());
}

TEST_F(StartScreen, EscapeLeadsBackFromTheCharacters) {
  listCharacters({"Ninja"});
  rig.key(port::Escape);
  EXPECT_TRUE(as<SelectServerScr>(GameCanvas::getCurrentScreen()));
}

TEST_F(StartScreen, ATapChoosesTheSlotUnderItAndAnEmptyOneMakesACharacter) {
  listCharacters({"Naruto", "Sasuke"});
  auto screen = SelectCharScr::getInstance();
  const int middle = GameCanvas::halfHeight;
  // The middle of the screen is the second slot, so index 1 is selected and the name sent must be
  // that of the second character.
  rig.tap(GameCanvas::halfWidth, middle);
  EXPECT_EQ(screen->selected, 1);
  rig.tick(6);
  const auto chosen = server.next(Cmd::SelectCharacter);
  auto in = chosen.reader();
  in.readByte();
  EXPECT_EQ(in.readUTF(), "Sasuke");
  // Ends the loading as if the choice had failed, so that the next tap is accepted.
  SelectCharScr::loadingFailed();
  // The next slot to the right lies 110 pixels further. With two characters it is empty, so the
  // tap leads to the creation screen.
  rig.tap(GameCanvas::halfWidth + 110, middle);
  rig.tick(6);
  EXPECT_TRUE(as<CreateCharScr>(GameCanvas::getCurrentScreen()));
}

TEST_F(StartScreen, ANewCharacterIsSentComposedAndWaitsFifteenSecondsAtMost) {
  // An empty list opens the creation screen directly.
  listCharacters({});
  auto screen = CreateCharScr::getInstance();
  screen->gender = 1;
  screen->hair = 2;
  rig.tick(2);
  rig.tap(5, GameCanvas::halfHeight);  // beside the form: the name can still be typed
  rig.tick(2);
  rig.type("Ninja");
  rig.key(port::Enter);
  EXPECT_EQ(shownText(), mResources::nameRule);
  // Closes the complaint. The refused text stays in the field, so what is typed next is added to
  // it: "Ninja" and " á " become "Ninja á", with the blank at the end removed.
  rig.key(port::Enter);
  rig.tick(2);
  rig.type(" a\xCC\x81 ");  // a letter and its tone mark: they become one letter
  rig.key(port::Enter);
  const auto request = server.next(Cmd::CreateCharacter);
  auto in = request.reader();
  in.readByte();
  EXPECT_EQ(in.readUTF(), "Ninja á");
  EXPECT_EQ(in.readByte(), 1);
  // The gender is sent as it was chosen, but the hair is not sent as its index 2.
  EXPECT_EQ(in.readByte(), 24);
  rig.key(port::Enter);  // must not send a second request
  EXPECT_TRUE(screen->isWaiting);
  // The waiting ends after 15 seconds without a reply, and the form can be sent again.
  rig.machine.skip(15000);
  rig.tick(2);
  EXPECT_EQ(shownText(), mResources::createNotAnswered);
  EXPECT_FALSE(screen->isWaiting);
}
}  // namespace
