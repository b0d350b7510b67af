#pragma once
// Tells whether the character of the current account is travelling, or is needed by a step of automatic play. Nothing
// else may then move it or attack.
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
