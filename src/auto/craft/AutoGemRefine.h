#pragma once
// Feeds the running TAB's gems of the first level to its best one, until that has the level of
// Preferences::GemRefineLevel. One request at a time; when an answer doesn't come it switches itself off.
namespace AutoGemRefine {
bool MakeWay();    // for the player's own refining. False: an answer is awaited, theirs would be mistaken for it
bool IsAwaited();  // the next answer is about its gem
void TakeResult(int level);
}  // namespace AutoGemRefine
