// The text field and the scrolling lists.
#include "rig.h"
#include "ui/Scroll.h"
#include "ui/TField.h"

namespace {
// The rig is declared before the field, so it is built first and destroyed last. The width of 60
// is small enough that the long text below has to scroll.
struct Field : testing::Test {
  Rig rig;
  Ref<TField> field = make<TField>();
  Field() { field->width = 60; }
};

TEST_F(Field, BackspaceDeletesALetterWithItsMarks) {
  field->setText("Vie\xCC\x82\xCC\xA3t!");
  // The caret counts code points: V, i, e and two combining marks make 5, though they take 7
  // bytes. Deleting takes the e and both marks, which leaves the caret at 2.
  field->setCaret(5);
  field->deleteBack();
  EXPECT_EQ(field->text, "Vit!");
  EXPECT_EQ(field->caretPos, 2);
}

TEST_F(Field, TypesAtTheCaretUpToItsLimit) {
  field->maxLength = 4;
  field->setText("ab");
  field->setCaret(1);
  // From "ab" with the caret at 1, the text becomes "acb" and then "acdb". That is the limit of 4,
  // so the e is dropped.
  for (const char letter : {'c', 'd', 'e'}) field->insertChar(char32_t(letter));
  EXPECT_EQ(field->text, "acdb");
}

TEST_F(Field, AMovedCaretStaysInView) {
  field->inputType = TField::INPUT_PASSWORD;
  field->setText("Mật khẩu rất rất dài");
  // One star for each letter, not for each byte: the text has 20 letters, but more bytes in UTF-8.
  EXPECT_EQ(field->maskedText, std::string(20, '*'));
  const int atEnd = field->offsetX;
  EXPECT_LT(atEnd, 0);
  field->setCaret(0);
  EXPECT_GT(field->offsetX, atEnd);
}

TEST_F(Field, CanBeContinuedAfterAQuestion) {
  field->setFocus(true);
  GameCanvas::askText("Tên?", 10, [](auto&) {});
  rig.tick(2);
  GameCanvas::endDialog();
  EXPECT_TRUE(field->isFocus);
}

struct List : testing::Test {
  Rig rig;
  Scroll list;
  ScrollResult last;
  List() {
    GameCanvas::setCurrentScreen(make<mScreen>());
    // 30 entries of height 20 in a square of 200 that begins at (100, 100). A tap at y = 145 is
    // therefore in entry (145 - 100) / 20 = 2. The content is 600 high, so scrolling ends at 600 -
    // 200 = 400.
    list.setStyle(30, 20, 100, 100, 200, 200);
  }
  void step() {
    last = list.updateKey();
    list.updatePos();
  }
  // Drags the pointer from one position to the next, one per tick, then lets go.
  void drag(std::initializer_list<int> path) {
    // The loop visits the first position again, so a path with a single position is a press
    // without movement, which is a tap.
    int y = *path.begin();
    GameCanvas::pointerPressed(150, y);
    step();
    for (int next : path) {
      GameCanvas::pointerDragged(150, y = next);
      step();
    }
    GameCanvas::pointerReleased(150, y);
    step();
  }
  void waitUntilItRests() {
    for (int i = 0; i < 60; i++) step();
  }
};

TEST_F(List, ATapChoosesAndADragScrolls) {
  drag({145});
  EXPECT_TRUE(last.isFinish);
  EXPECT_EQ(last.selected, 2);
  // Moves up by 40 and then rests for two ticks, so that the list does not fly on. The next tap
  // hits entry (145 - 100 + 40) / 20 = 4.
  drag({250, 230, 210, 210, 210});
  EXPECT_FALSE(last.isFinish);
  EXPECT_EQ(list.offsetY, 40);
  drag({145});
  EXPECT_EQ(last.selected, 4);
}

TEST_F(List, OnlyAPressThatBeganAndEndedAtAnEntryChoosesIt) {
  // The first press begins beside the list. The second one ends at the entry where it began, but far to the side.
  for (const auto& [from, to] : {std::pair{50, 150}, {110, 290}}) {
    GameCanvas::pointerPressed(from, 145);
    step();
    for (int x = from; x != to; x += 10) GameCanvas::pointerDragged(x, 145), step();
    GameCanvas::pointerReleased(to, 145);
    step();
    EXPECT_FALSE(last.isFinish) << from;
  }
}

TEST_F(List, ReleaseUnderAQuestionEndsThePress) {
  GameCanvas::pointerPressed(150, 145);
  step();
  EXPECT_TRUE(last.isDowning);
  GameCanvas::pointerReleased(150, 145);
  // The list never sees this release. It must notice that the pointer is no longer down, or the
  // press would go on.
  GameCanvas::clearPointer();  // as a question does when it opens
  step();
  EXPECT_FALSE(last.isDowning);
  GameCanvas::pointerPressed(150, 50);
  step();
  GameCanvas::pointerReleased(150, 50);
  step();
  EXPECT_TRUE(GameCanvas::isPointerJustRelease()) << "a click beside the list must reach the button there";
}

TEST_F(List, TheWheelScrollsWhatIsUnderTheMouseWithoutAPress) {
  // Wheel events carry window coordinates, while the list uses those of the game.
  const float scale = float(ScaleGUI::getDrawScale());
  const auto turn = [&](float x, float y) {
    rig.program.event({.type = port::Event::Type::Wheel, .x = x * scale, .y = y * scale, .wheel = -1});
    step();
    // Nothing in step() resets the wheel, so the next step would count the same turn again.
    GameCanvas::wheel() = 0;
  };
  turn(50, 150);
  EXPECT_EQ(list.targetY, 0);
  turn(150, 150);
  EXPECT_EQ(list.targetY, 40);
}

TEST_F(List, ListFliesOnAfterAQuickReleaseAndATapOnlyStopsIt) {
  // The last move, 30 in one tick, goes straight into the release, which gives the list its speed.
  drag({250, 230, 200});
  const int released = list.offsetY;
  for (int i = 0; i < 5; i++) step();
  EXPECT_GT(list.offsetY, released + 20);
  drag({150});
  EXPECT_FALSE(last.isFinish);
  const int stopped = list.offsetY;
  waitUntilItRests();
  EXPECT_EQ(list.offsetY, stopped);
}

TEST_F(List, ListFollowsAtHalfSpeedBeyondItsEndsAndComesBack) {
  drag({110, 150, 190});
  EXPECT_LT(list.offsetY, 0);
  // The pointer moves 80 beyond the upper end. At full speed the offset would be -80, at half
  // speed it is about -40.
  EXPECT_GT(list.offsetY, -80);
  waitUntilItRests();
  EXPECT_EQ(list.offsetY, 0);
  // The top of the last entry is at 580, beyond the end at 400, so the list has to settle at maxY.
  list.moveTo(29 * 20);
  waitUntilItRests();
  EXPECT_EQ(list.offsetY, list.maxY);
}
}  // namespace
