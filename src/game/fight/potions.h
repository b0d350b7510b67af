#pragma once
// The buttons and keys for potions. If there is no potion to use, they tell the player why.
namespace GameScr {
void useHpPotion();
void useMpPotion();
}  // namespace GameScr
