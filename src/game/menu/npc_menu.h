#pragma once
// Shows a menu of the NPCs on the current account's map. The character goes to the chosen one.
void openNpcMenu();
