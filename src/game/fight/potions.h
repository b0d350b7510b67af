#pragma once
// What the buttons and keys for potions do. If no potion can be used, the player is told why. During an automatic
// attack, the message that none are left isn't shown.
namespace GameScr {
void useHpPotion();
void useMpPotion();
}  // namespace GameScr
