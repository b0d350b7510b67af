#pragma once
// Whether something else owns the running TAB's character for a while.
namespace GameScr {
// Some steps own the character for a while: they travel, come back from somewhere, refine. Each lists its test beside
// its code:  const AutoBusy row([] { return tab<State>().isReturning; });
class AutoBusy {
 public:
  explicit AutoBusy(bool (*test)());
};
bool isAutoBusy();
}  // namespace GameScr
