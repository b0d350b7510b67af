#pragma once
// Requests the places and hit points of players again when they come back into view after more than ten seconds. This
// is only done if the login has told the server that the client uses GPRS. For the current account.
namespace GameScr {
void requestReturnedPlayers();  // call once a tick
}
