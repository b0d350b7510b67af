#pragma once
// Tells whether the bag of the current account has something new that the player hasn't seen yet.
namespace UiNotice {
bool hasNotice();
void markNotice();  // call it when something new is in the bag
void update();      // once a tick: ends the notice when the player's bag is open
}  // namespace UiNotice
