#pragma once
// Makes the character of the current account drink a potion. While a potion for hit points still works, no second one
// is used. If the bag has no potion that the character can use, the player is told why. During an automatic attack, the
// message that none are left isn't shown.
namespace GameScr {
void useHpPotion();
void useMpPotion();
}  // namespace GameScr
