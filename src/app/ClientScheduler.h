#pragma once
// Lets all six accounts play at once. Each tick handles the messages received for all accounts and continues their
// reconnects, updates the shown account, and then updates each background account that is in the game.
namespace ClientScheduler {
void tick();
}
