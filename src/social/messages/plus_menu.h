#pragma once
// The menu over the footer of the messages window: emojis, links to own items, the own place.
namespace TinNhan {
void TogglePlusMenu();
void ClosePlusMenu();
}  // namespace TinNhan
