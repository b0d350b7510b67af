#pragma once
// While automatic play is on, feeds the current account's gems of level 1 to its best gem, until that one has the level
// Preferences::GemRefineLevel. Sends one request at a time, and switches itself off if a reply doesn't come.
namespace AutoGemRefine {
void ForgetOverdue();        // forgets a request whose reply is overdue
bool AllowPlayerRefining();  // call before the player refines a gem; false: wait, or the replies would be confused
bool IsAwaited();            // true: the next reply is for this feature
void TakeResult(int level);
}  // namespace AutoGemRefine
