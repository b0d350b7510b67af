#pragma once
// The menu of the workshops.
namespace GameScr {
void openForge();
}  // namespace GameScr
