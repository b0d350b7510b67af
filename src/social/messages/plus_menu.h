#pragma once
// The "+" menu of the messages window. It puts emojis, links to the player's items or the position of the character
// into the text.
namespace TinNhan {
void TogglePlusMenu(bool byKey);  // byKey: the arrow keys choose, Enter inserts, Tab shows the next page
void ClosePlusMenu();
// Call when a letter is pressed. Closes the menu if it was opened by a key, so that the text field gets the letter.
bool WriteOn();
}  // namespace TinNhan
