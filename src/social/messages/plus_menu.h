#pragma once
// The menu over the footer of the messages window: emojis, links to own items, the own place.
namespace TinNhan {
void TogglePlusMenu(bool byKey);  // its arrows then choose, Enter writes and Tab leads to the next page
void ClosePlusMenu();
bool WriteOn();  // a letter has been pressed: if the menu has the keys, it closes, and the line gets the letter
}  // namespace TinNhan
