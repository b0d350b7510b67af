#pragma once
// Handles the message about companions: the equipment of a beast, the beast itself, and countdowns on the screen.
class Message;

namespace Readmsg {
void onMessage(Message& m);
}
