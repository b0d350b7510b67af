#pragma once
// The list of items that are used by themselves ("Auto dùng item"), and beside it the bag to choose from.
namespace GameScr {
void openAutoUseList();
}
