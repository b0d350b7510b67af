/*
 * Checks the base library piece by piece: owning and weak references, the vector, guarded
 * iteration, logging, text, JSON and coroutines. Thing is the small sample object that the
 * reference and list tests store. The coroutine tests share a global clock and step counter, and
 * each stage adds a different amount, so the sum shows which stages ran.
 */
#include <gtest/gtest.h>

#include "base/base.h"
#include "base/json.h"
#include "base/routine.h"

namespace {
struct Thing : Object {
  int n = 0;
  explicit Thing(int n) : n(n) {}
};

TEST(References, EmptyRefThrowsAndWeakBecomesEmptyWithItsObject) {
  Ref<Thing> none;
  EXPECT_THROW((void)none->n, NullReference);
  Weak<Thing> weak;
  {
    auto held = make<Thing>(3);
    weak = held;
    EXPECT_EQ(weak.get()->n, 3);
    EXPECT_EQ(self(&*held), held);
  }
  EXPECT_FALSE(weak.get());
}

TEST(MyVector, ReadingOutsideIsHarmlessButInsertingThrows) {
  MyVector<Thing> list;
  EXPECT_THROW(list.firstElement(), OutOfRange);
  auto a = make<Thing>(1), b = make<Thing>(2);
  list.addElement(a);
  list.insertElementAt(b, 1);
  list.addElement(a);
  EXPECT_THROW(list.insertElementAt(a, 4), OutOfRange);
  EXPECT_FALSE(list.elementAt(-1));
  EXPECT_FALSE(list.elementAt(3));
  // Index 3 is just past [a, b, a], so removing and setting there change nothing. Removing a then
  // takes out only its first occurrence and leaves [b, a].
  list.removeElementAt(3);
  list.setElementAt(b, 3);
  list.removeElement(a);
  EXPECT_EQ(list.size(), 2);
  EXPECT_EQ(list.firstElement(), b);
}

TEST(Guard, FailingElementDoesNotStopTheOthers) {
  MyVector<Thing> list;
  for (int i = 0; i < 4; i++) list.addElement(make<Thing>(i));
  int sum = 0;
  each(list, "test", [&](Thing& t) {
    if (t.n == 1) throw NullReference();
    // Clearing the list here neither ends the walk nor destroys t: 2 is still added and the last
    // element still visited, giving 0 + 2 + 3 = 5.
    if (t.n == 2) list.removeAllElements();
    sum += t.n;
  });
  EXPECT_EQ(sum, 5);
}

TEST(Log, ServerTextIsLoggedAsOneLineWithoutControlCharacters) {
  static std::string logged;
  environment.log = [](LogLevel, std::string_view line) { logged = line; };
  // The literal is split because the digit 1 would otherwise extend the hex escape. Each control
  // byte becomes one space, both bytes of U+009B included, hence three spaces before "1m".
  log("a\nERROR b\x1B[2J\x7F\xC2\x9B"
      "1m Đá");
  EXPECT_EQ(logged, "a ERROR b [2J   1m Đá");
  environment.log = nullptr;
}

TEST(Text, LettersAreCountedNotBytes) {
  EXPECT_EQ(length("Đánh quái"), 9);
  EXPECT_EQ(sub("Đánh quái", 5, 2), "qu");
  EXPECT_EQ(sub("Đánh", 9), "");
  EXPECT_EQ(composed("a\xCC\x81"), "á");
  EXPECT_EQ(withoutLastLetter("xa\xCC\x81"), "x");
  EXPECT_EQ(withoutLastLetter("é"), "");
  EXPECT_EQ(withoutMarks("Đánh quái"), "Danh quai");
  EXPECT_EQ(length("\xff\xc3"), 2);
  EXPECT_EQ(number("12x"), std::nullopt);
  EXPECT_EQ(number("-12"), -12);
}

TEST(Json, KeepsNamesThatDifferOnlyInCaseAndRejectsInvalidText) {
  auto j = Json::parse(R"({"autoPkMode":1,"AutoPkMode":2.5,"l":[true,"x"]})");
  ASSERT_TRUE(j);
  EXPECT_EQ((*j)["autoPkMode"].integer(), 1);
  EXPECT_EQ((*j)["AutoPkMode"].real(), 2.5);
  EXPECT_EQ((*j)["none"]["deeper"].integer(7), 7);
  EXPECT_EQ(Json::parse(j->dump())->dump(), j->dump());
  EXPECT_FALSE(Json::parse("{\"a\":"));
  EXPECT_FALSE(Json::parse(""));
}

std::int64_t testClock = 0;
int steps = 0;
Routine inner() {
  co_await frames(1);
  steps += 10;
}
Routine outer(std::string keep) {
  co_await frames(2);
  steps++;
  co_await inner();
  // The string never becomes empty, so this wait ends by timeout and yields false, which adds 100
  // rather than 1000.
  const bool came = co_await until([&] { return keep.empty(); }, 100);
  steps += came ? 1000 : 100;
}
Routine clearing(Routines& all) {
  std::string local(100, 'x');
  co_await frames(1);
  // The list being cleared holds this very routine. It still runs on to its next wait with its
  // locals intact, adding 100, and is never resumed after that.
  all.clear();
  steps += int(local.size());
  co_await frames(1);
  steps += 1000000;
}

Routine add(int number) {
  steps += number;
  co_return;
}

TEST(Routine, StartsAtOnceWithANumberAsArgument) {
  steps = 0;
  Routines all;
  all.start(add(7));
  all.step();
  EXPECT_EQ(steps, 7);
}

TEST(Routine, CanWaitCallAnotherAndClearItsOwnList) {
  environment.steadyMs = [] { return testClock; };
  Routines all;
  all.start(outer("kept alive over the waits"));
  for (int i = 0; i < 20; i++) {
    all.step();
    testClock += 10;
  }
  EXPECT_EQ(steps, 111);
  EXPECT_TRUE(all.isEmpty());
  steps = 0;
  all.start(clearing(all));
  all.start(outer("gone with the list"));
  for (int i = 0; i < 5; i++) all.step();
  EXPECT_EQ(steps, 100);
}
}  // namespace
