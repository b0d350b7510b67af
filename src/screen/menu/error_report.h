#pragma once
// The menu in which the player reports something to the administrators.
namespace GameScr {
void openErrorReport();
}
