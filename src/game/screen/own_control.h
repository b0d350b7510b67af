#pragma once
// The keys that move the running TAB's character and make it act: last in the order of who gets them.
namespace GameScr {
void updateOwnControl();  // one tick
}
