#pragma once
// The "+" menu of the messages window. It puts emojis, links to the player's items or the position of the character
// into the text.
namespace TinNhan {
void TogglePlusMenu(bool byKey);  // byKey: the arrow keys choose, Enter inserts, Tab shows the next list or page
void ClosePlusMenu();
// Call when a letter is pressed. If the menu was opened by a key and no dialog or other menu covers it, closes it and
// returns true; the text field then gets the letter.
bool ClosePlusMenuToType();
}  // namespace TinNhan
