#pragma once
namespace GameScr {
// True while the character of the current account travels, or a step of automatic play needs it. Nothing else may then
// move it or attack.
bool isAutoBusy();  // in AutoStep.cpp
}  // namespace GameScr
