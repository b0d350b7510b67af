#pragma once
// Requests the data of players again when they come back into view after ten seconds or more, because their looks may
// have changed. Only if the server was told that the client uses GPRS. For the current account.
namespace GameScr {
void requestReturnedPlayers();  // call once a tick
}
