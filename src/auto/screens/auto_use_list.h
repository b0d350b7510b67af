#pragma once
// The list of items that are used automatically ("Auto dùng item"), with the bag to choose them from.
namespace GameScr {
bool getIsDeleteItemPanel();
void openAutoUseList();
}  // namespace GameScr
