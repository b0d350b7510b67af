#pragma once
// The companion message: a beast's equipment, the beast itself, countdowns on the HUD.
class Message;

namespace Readmsg {
void onMessage(Message& m);
}
