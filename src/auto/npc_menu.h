#pragma once
// Takes the character of the current account to an NPC of its map.
void openNpcMenu();  // shows a menu of the NPCs; the character goes to the chosen one and opens its menu
// Goes to the nearest NPC of this template and chooses an option of its menu, without showing the menu.
void gotoNpcMenu(int templateId, int menu, int option);
