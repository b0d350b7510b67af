#pragma once
// The menu of the workshops.
namespace GameScr {
void openForge();  // the menu of the workshops
}  // namespace GameScr
