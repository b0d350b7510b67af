#pragma once
// If the server was told that the client uses GPRS: asks for players again who come back into view after ten seconds,
// because they may look different by now. For the current account.
namespace GameScr {
void requestReturnedPlayers();  // call once a tick
}
