#pragma once
// Opens a window over the current account's settings to choose the items of an AutoLoot list. It offers the items that
// are already in the list, common materials, items in the bag and on the ground, and any other item by its id.
void openLootList(int option);
