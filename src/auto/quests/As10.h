#pragma once
// The first tasks of the running TAB's character: begins and ends their run, and answers the menus of those who give
// them in the player's place.
namespace As10 {
void Start();  // goes on where the character is
void Stop();
bool IsRunning();

// Goes to the nearest such NPC and chooses in its menu, when that has come. One at a time.
enum Wish { TakeOrFinish, Talk, Sword };
void TalkToNpc(int npcTemplate, Wish wish);
}  // namespace As10
