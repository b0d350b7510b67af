// The program: pointer and text input, settings and quitting.
#include "app/PelqFloatingButton.h"
#include "base/json.h"
#include "login/LoginScr.h"
#include "platform/RMS.h"
#include "rig.h"
#include "settings/ClientSettings.h"
#include "ui/Input2Dlg.h"
#include "ui/InputDlg.h"
#include "ui/MsgDlg.h"
#include "ui/NativeTextInput.h"
#include "ui/TField.h"

namespace {
using Type = port::Event::Type;

TEST(Program, LostFocusDuringAPressReleasesItWithoutATap) {
  Rig rig;
  GameCanvas::setCurrentScreen(make<mScreen>());
  rig.program.event({.type = Type::PointerDown, .x = 300, .y = 300});
  rig.program.event({.type = Type::FocusLost});
  EXPECT_FALSE(GameCanvas::isPointerDown());
  // The flag is read and cleared in one step. Left set, it would hide whether the late PointerUp
  // raises it a second time.
  EXPECT_TRUE(std::exchange(GameCanvas::isPointerJustRelease(), false));
  EXPECT_FALSE(GameCanvas::isPointerClick());
  rig.program.event({.type = Type::PointerUp, .x = 300, .y = 300});
  EXPECT_FALSE(GameCanvas::isPointerJustRelease());
}

TEST(Program, ADragOfTenPixelsIsNoTap) {
  Rig rig;
  for (int moved : {9, 10}) {
    GameCanvas::pointerPressed(100, 100);
    GameCanvas::pointerDragged(100 + moved, 100);
    EXPECT_EQ(GameCanvas::isPointerClick(), moved == 9);
  }
}

// open() lets two ticks pass before it hands out the field to type into. Its OK command closes the
// dialog, so a test can tell from the missing dialog that Enter has run it.
struct Typing : testing::Test {
  Rig rig;
  Ref<TField> open(int inputType = TField::INPUT_ANY) {
    auto dialog = GameCanvas::getInputDlg();
    dialog->setInfo("?", make<Command>("OK", GameCanvas::endDialog), inputType);
    rig.tick(2);
    return dialog->field;
  }
};

// Backspace removes the o, Left steps before the à and the second Backspace takes the h: "Xin Cà".
// The pasted text then arrives as "a b": its inner line break becomes one space, and the one at
// the end is dropped.
TEST_F(Typing, WorksAsOnAnyDesktop) {
  auto field = open();
  rig.type("Xin Chào");
  EXPECT_EQ(field->text, "Xin Chào");
  rig.key(port::Backspace);
  rig.key(port::Left);
  rig.key(port::Backspace);
  rig.key(port::End);
  rig.machine.input.copied = "a\r\nb\n";
  rig.send({.type = Type::KeyDown, .key = 'v', .ctrl = true});
  EXPECT_EQ(field->text, "Xin Càa b");
  // The text has 9 characters at this point, so one of the five digits fits. Letters are counted,
  // not bytes, as à alone takes two bytes.
  field->maxLength = 10;
  rig.type("12345");
  EXPECT_EQ(field->text, "Xin Càa b1");
  rig.key(port::Enter);
  EXPECT_FALSE(GameCanvas::getCurrentDialog());
}

// Ctrl+Left stops before the last word, so Ctrl+Backspace deletes "đi " with its space. Ctrl+Right
// from the start stops after "hôm ", where the next words go in. The taps put the caret at the
// start and, right of the text, at the end.
TEST_F(Typing, CaretMovesByClicksAndWords) {
  const auto withControl = [&](int key) { rig.send({.type = Type::KeyDown, .key = key, .ctrl = true}); };
  const auto field = open();
  rig.type("hôm qua tôi đi chợ");
  withControl(port::Left);
  withControl(port::Backspace);
  EXPECT_EQ(field->text, "hôm qua tôi chợ");
  rig.key(port::Home);
  withControl(port::Right);
  rig.type("nay không ");
  rig.tap(field->x + 2, field->y + 5);
  rig.type("Từ ");
  rig.tap(field->x + field->width - 5, field->y + 5);
  rig.type("!");
  EXPECT_EQ(field->text, "Từ hôm nay không qua tôi chợ!");
}

TEST_F(Typing, AllOfATextIsCopiedOrCutButNoPassword) {
  const auto shortcuts = [&](std::initializer_list<int> letters) {
    for (int key : letters) rig.send({.type = Type::KeyDown, .key = key, .ctrl = true});
  };
  auto field = open();
  rig.type("Xin Chào");
  shortcuts({'c'});
  EXPECT_EQ(rig.machine.input.copied, "") << "without a selection, nothing may be copied";
  shortcuts({'a', 'c'});
  EXPECT_EQ(rig.machine.input.copied, "Xin Chào");
  rig.type("Đi");
  EXPECT_EQ(field->text, "Đi");
  shortcuts({'a', 'x'});
  EXPECT_EQ(field->text + "|" + rig.machine.input.copied, "|Đi");
  field = open(TField::INPUT_PASSWORD);
  rig.type("bimat");
  shortcuts({'a', 'c', 'x'});
  EXPECT_EQ(field->text + "|" + rig.machine.input.copied, "bimat|Đi");
}

// `typed` asks with 20 as the suggestion and returns the number that the callback receives. The
// callback writes to a local variable, which works because Enter runs it before `typed` returns.
TEST_F(Typing, SuggestedAnswerCanBeReplacedOrEdited) {
  const auto typed = [&](std::initializer_list<int> keys, const std::string& letters) {
    int answer = 0;
    GameCanvas::askNumber(
        "?", {0, 9999}, [&](int value) { answer = value; }, 20);
    rig.run(1.1);  // the player answers a second after the question has opened
    const auto field = GameCanvas::getInputDlg()->field;
    rig.tap(field->x + 5, field->y + 5);  // many players click into the field first
    for (int key : keys) rig.key(key);
    rig.type(letters);
    rig.key(port::Enter);
    return answer;
  };
  // The suggestion is still selected after the tap: "50" replaces it, and Backspace deletes both
  // digits. End gives up the selection, so a 5 after it makes 205. Enter alone accepts the 20.
  EXPECT_EQ(typed({}, "50"), 50);
  EXPECT_EQ(typed({port::End}, "5"), 205);
  EXPECT_EQ(typed({port::Backspace}, "7"), 7);
  EXPECT_EQ(typed({}, ""), 20);
}

// Each Compose event brings the whole unfinished word and replaces the previous one; an empty one
// ends it. The finished word then arrives as ordinary text, and an a with a separate accent must
// become the single letter á.
TEST_F(Typing, TheInputMethodMayChangeItsLettersUntilItIsDone) {
  auto field = open();
  rig.type("x");
  rig.machine.input.isComposing = true;
  for (std::string part : {"a", "a\xCC\x81"}) rig.send({.type = Type::Compose, .text = part});
  rig.key(port::Left);  // this key is for the input method
  rig.machine.input.isComposing = false;
  rig.send({.type = Type::Compose});
  rig.type("a\xCC\x81");
  EXPECT_EQ(field->text, "xá");
  field->setSelectedText("xin");
  for (std::string part : {"", "u", "ư", "ừ"}) rig.send({.type = Type::Compose, .text = part});
  EXPECT_EQ(field->text, "ừ");
}

// The field is full with three letters. The acute accent still gets in, because it joins the ô to
// ố and leaves the length at 3.
TEST_F(Typing, ToneMarkFromASeparateKeyJoinsItsLetter) {
  auto field = open();
  field->maxLength = 3;
  for (const char* typed : {"x", "t", "\xC3\xB4", "\xCC\x81"}) rig.type(typed);
  EXPECT_EQ(field->text, "xtố");
  field->setCaret(1);
  rig.type("\xCC\x80");  // no letter has both tone marks
  EXPECT_EQ(field->text, "xtố");
}

TEST_F(Typing, EnterEndsTheWordOfTheInputMethodAndActsAtOnce) {
  auto field = open();
  std::string sent;
  GameCanvas::getInputDlg()->center = make<Command>("OK", [&] { sent += field->text + "."; });
  rig.type("xin ");
  rig.machine.input.isComposing = true;
  rig.send({.type = Type::Compose, .text = "chào"});
  rig.key(port::Enter);
  EXPECT_EQ(sent, "xin chào.");
  rig.machine.input.isComposing = false;
  rig.send({.type = Type::Compose});
  rig.type("chào");  // the input method sends the word again
  // The word has been taken over with Enter, so its copy is dropped once; the "!" that follows
  // must get through.
  EXPECT_EQ(field->text, "xin chào");
  rig.type("!");
  EXPECT_EQ(field->text, "xin chào!");
}

// There are two ways for a word to end: in the first round its copy arrives before the next
// question, in the second it doesn't arrive. What is remembered for dropping the copy must not
// swallow letters of the next answer.
TEST_F(Typing, TheNextQuestionIsAnsweredAtOnceAfterAWordOfTheInputMethod) {
  open();
  rig.machine.input.isComposing = true;
  rig.send({.type = Type::Compose, .text = "chào"});
  rig.key(port::Enter);
  rig.machine.input.isComposing = false;
  rig.send({.type = Type::Compose});
  rig.type("chào");  // the input method sends the word again
  const auto next = open();
  rig.type("2000");
  EXPECT_EQ(next->text, "2000");
  rig.machine.input.isComposing = true;
  rig.send({.type = Type::Compose, .text = "chào"});
  rig.key(port::Enter);
  rig.machine.input.isComposing = false;  // this input method doesn't send the word again
  const auto last = open();
  rig.hold('a');
  rig.type("a");
  EXPECT_EQ(last->text, "a");
}

// While a word is being composed, the program sets a new text, once empty and once not. The copy
// of the old word must be dropped in both rounds, and the "!" after it lands behind the new text.
TEST_F(Typing, SentWordOfTheInputMethodIsNotRepeatedInTheNextText) {
  auto field = open();
  for (const char* next : {"", "ai mua kiếm không"}) {
    rig.machine.input.isComposing = true;
    rig.send({.type = Type::Compose, .text = "bảy"});
    field->setText(next);
    rig.tick();
    rig.send({.type = Type::Compose});
    rig.type("bảy");  // the input method sends the word again
    rig.type("!");
    EXPECT_EQ(field->text, std::string(next) + "!");
  }
}

TEST_F(Typing, WordInterruptedByANoticeIsWrittenOnce) {
  auto field = open();
  rig.machine.input.isComposing = true;
  rig.send({.type = Type::Compose, .text = "mô"});
  GameCanvas::startOKDlg("!");
  rig.run(2);
  GameCanvas::endDialog();
  rig.tick(2);
  rig.send({.type = Type::Compose});
  rig.type("mô");  // the input method sends the word again
  EXPECT_EQ(field->text, "mô");
}

TEST_F(Typing, AnInputMethodChangesNoPassword) {
  auto field = open(TField::INPUT_PASSWORD);
  for (std::string part : {"x", "xy"}) rig.program.event({.type = Type::Compose, .text = part});
  EXPECT_TRUE(rig.machine.input.isOpen) << "the input method must stay open until its letters have arrived";
  rig.tick();
  EXPECT_FALSE(rig.machine.input.isOpen)
      << "the input method must be closed in a password field, where it would change letters";
  // A Vietnamese input method with Telex rules would turn "oos" into "ố".
  rig.type("oos1");
  EXPECT_EQ(field->text, "xyoos1");
  GameCanvas::endDialog();
  open();
  EXPECT_TRUE(rig.machine.input.isOpen);
  GameCanvas::endDialog();
  open(TField::INPUT_PASSWORD);
  EXPECT_FALSE(rig.machine.input.isOpen) << "the input method must be closed from the first letter of a password on";
}

TEST_F(Typing, TabGoesToTheOtherFieldAndEnterSendsBoth) {
  auto dialog = GameCanvas::getInput2Dlg();
  dialog->setLabels("a", "b");
  dialog->setInfo("?", make<Command>("OK", GameCanvas::endDialog), 0, 0);
  rig.tick(2);
  rig.type("1");
  rig.key(port::Tab);
  rig.tick(2);
  rig.type("2");
  rig.key(port::Tab, true);
  rig.tick(2);
  rig.type("3");
  EXPECT_EQ(dialog->firstField->text + "," + dialog->secondField->text, "13,2");
  rig.key(port::Enter);
  EXPECT_FALSE(GameCanvas::getCurrentDialog());
}

TEST_F(Typing, EscapeClosesADialogAndAFieldUnderADialogGetsNothing) {
  auto field = open();
  rig.key(port::Escape);
  EXPECT_FALSE(GameCanvas::getCurrentDialog());
  open();
  GameCanvas::startOKDlg("!");
  rig.tick(3);
  rig.type("abc");
  EXPECT_EQ(field->text, "");
}

// Version 2 isn't understood, so its value is not loaded. Saving must keep the stored text
// unchanged under a key ending in .old and write version 1 under the usual key.
TEST(Settings, SettingsOfAnUnknownVersionSurviveTheNextSave) {
  Rig rig;
  rig.in(2, [] {
    const std::string foreign = R"({"version":2,"isAHP":true})";
    RMS::saveString("ClientSettingsV1", foreign);
    ClientSettings::load();
    EXPECT_FALSE(ClientSettings::getPreferences().isAHP);
    ClientSettings::save();
    EXPECT_EQ(RMS::loadString("ClientSettingsV1.old"), foreign);
    EXPECT_EQ((*Json::parse(*RMS::loadString("ClientSettingsV1")))["version"].integer(), 1);
  });
}

TEST(Settings, OldAndDamagedValuesAreTakenOver) {
  Rig rig;
  struct Case {
    const char* stored;
    int (*value)(const Preferences&);
    int expected;
  };
  // A missing value gives the default 120, while a stored 0 stays 0; 9 is cut to 5 and 1000 to
  // 999; a wrong type leaves the default 20. For a flag that has moved, the expected 1 is the new
  // flag, and the old one, weighted 2, must be off. The list with two amounts is not taken over:
  // entry 1 yields 1, not 5.
  const Case cases[] = {
      {"{}", [](auto& p) { return p.AvoidDistanceX; }, 120},
      {R"({"AvoidDistanceX":0})", [](auto& p) { return p.AvoidDistanceX; }, 0},
      {R"({"AutoPkMode":2})", [](auto& p) { return p.PkPeopleRule; }, 4},
      {R"({"PkPeopleRule":9})", [](auto& p) { return p.PkPeopleRule; }, 5},
      {R"({"UpgradeGold":true})", [](auto& p) { return p.UpgradeUseXu + 2 * p.UpgradeGold; }, 1},
      {R"({"isABuff":true})", [](auto& p) { return p.AutoFiveSkills + 2 * p.isABuff; }, 1},
      {R"({"pkNames":["x"]})", [](auto& p) { return int(p.PkOnlyListed); }, 1},
      {R"({"UpgradeInsuranceBuyAmounts":[0,5]})", [](auto& p) { return p.UpgradeInsuranceBuyAmounts[1]; }, 1},
      {R"({"UpgradeInsuranceBuyAmounts":[0,5,1000,7]})", [](auto& p) { return p.UpgradeInsuranceBuyAmounts[2]; }, 999},
      {R"({"isAHP":"yes","aHpValue":"x"})", [](auto& p) { return p.aHpValue; }, 20},
  };
  for (auto& c : cases)
    rig.in(1, [&] {
      RMS::saveString("ClientSettingsV1", c.stored);
      ClientSettings::load();
      EXPECT_EQ(c.value(ClientSettings::getPreferences()), c.expected) << c.stored;
    });
}

TEST(Settings, UnknownSettingsAreKeptWhenSaving) {
  Rig rig;
  RMS::saveString("ClientSettingsV1", R"({"pickupIds":[7],"aHpValue":30})");
  ClientSettings::load();
  ClientSettings::getPreferences().aHpValue = 40;
  ClientSettings::save();
  const auto now = Json::parse(*RMS::loadString("ClientSettingsV1"));
  EXPECT_EQ((*now)["pickupIds"].list().size(), 1U);
  EXPECT_EQ((*now)["aHpValue"].integer(), 40);
}

// The second request must change nothing: quitting begins once and the store is flushed once. The
// first frame closes the connection, and nine more are enough to save the tabs and end the
// program. The changed setting of tab 3 must be in the store by then.
TEST(Quit, ClosesTheSocketsAtOnceThenSavesATabEachFrameAndWritesOnce) {
  Rig rig;
  auto& link = rig.play(0);
  rig.connect(3);
  rig.in(3, [] { ClientSettings::getPreferences().aHpValue = 55; });
  const int before = rig.machine.store.flushes;
  rig.program.event({.type = Type::QuitRequest});
  rig.program.event({.type = Type::QuitRequest});
  rig.machine.frame(rig.program);
  EXPECT_TRUE(link.isClosed());
  EXPECT_FALSE(rig.machine.host.hasQuit);
  for (int i = 0; i < 9; i++) rig.machine.frame(rig.program);
  EXPECT_TRUE(rig.machine.host.hasQuit);
  EXPECT_EQ(rig.machine.store.flushes, before + 1);
  EXPECT_EQ(rig.logged("[QUIT BEGIN]"), 1);
  EXPECT_NE(rig.machine.store.written.at("Pelq_TAB_3_ClientSettingsV1"), "");
}

// stop() comes in the middle of quitting, after three frames. What hasn't been saved by then, it
// must save itself, and the flushes must still add up to one.
TEST(Quit, InterruptedQuitStillSavesEveryAccountOnce) {
  Rig rig;
  rig.connect(4);
  rig.in(4, [] { ClientSettings::getPreferences().aHpValue = 55; });
  const int before = rig.machine.store.flushes;
  rig.program.event({.type = Type::QuitRequest});
  for (int i = 0; i < 3; i++) rig.machine.frame(rig.program);
  rig.program.stop();
  EXPECT_EQ(rig.machine.store.flushes, before + 1);
  EXPECT_TRUE(rig.machine.store.written.contains("Pelq_TAB_4_ClientSettingsV1"));
}

TEST(Quit, AClosedWindowAsksOnceWhileAnAccountPlays) {
  Rig rig;
  rig.play(1);
  // The account plays in tab 1 while tab 0 is on the screen, so the question must take hidden tabs
  // into account.
  rig.show(0);
  const auto close = [&] { rig.program.event({.type = Type::CloseRequest}); };
  close();
  // Escape answers the question with no; the next close must ask again.
  rig.key(port::Escape);
  EXPECT_FALSE(Main::isQuitting());
  close();
  close();
  rig.tick();
  EXPECT_FALSE(Main::isQuitting()) << "a double click on the X of the window must not answer its own question";
  rig.machine.skip(1000);
  close();
  rig.tick();
  EXPECT_TRUE(Main::isQuitting());
}

TEST(Quit, ProgramDoesNotEndWhileTheLoginFormIsLeftAlone) {
  Rig rig;
  rig.tick();
  ClientManager::currentContext().loginScr->switchToMe();
  // Neither a minute of waiting nor a high tick count may be taken as a reason to quit.
  rig.machine.skip(60000);
  GameCanvas::gameTick = 9999;
  rig.tick(5);
  EXPECT_FALSE(Main::isQuitting());
}
}  // namespace
