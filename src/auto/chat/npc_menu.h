#pragma once
// The people of the running TAB's map as a menu: the character goes to the chosen one.
void openNpcMenu();
