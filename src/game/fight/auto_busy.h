#pragma once
// Tells whether a step of automatic play needs the character of the current account for itself, so that nothing else
// moves it or attacks.
namespace GameScr {
// Registers a test that is true while a step needs the character, for example to travel or to refine. Write the test
// beside the code of the step:
//   const AutoBusy row([] { return tab<State>().isReturning; });
class AutoBusy {
 public:
  explicit AutoBusy(bool (*test)());
};
bool isAutoBusy();
}  // namespace GameScr
