#pragma once
// Asks which items belong to a list of AutoLoot, over the settings of the running TAB: what is in it already, what is
// often wanted, what lies in the bag and on the ground, and any other by its number.
void openLootIds(int option);
