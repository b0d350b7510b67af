#pragma once
// The menu "Lò rèn" (forge), which opens most workshops.
namespace GameScr {
void openWorkshopMenu();
}  // namespace GameScr
