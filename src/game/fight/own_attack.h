#pragma once
// The attack of the current account's character. It begins with a cast. When the cast hits, the targets are chosen, and
// the attack is sent to the server.
namespace GameScr {
// Starts the cast, starts the skill's cooldown and takes its MP. Does nothing during the cooldown, or while a mode of
// automatic play runs. isKeySkill: the player has used the skill with its own key.
void castSelectedSkill(bool isKeySkill);
}  // namespace GameScr
