#pragma once
// The menu of the workshops.
namespace GameScr {
void openWorkshopMenu();
}  // namespace GameScr
