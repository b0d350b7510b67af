#pragma once
// Part of GameCanvas, for whatever takes a press before it is known to be a tap.
namespace GameCanvas {
// It is for what lies there now: not for what it has closed, and not the second one of a double click on what has
// opened it.
bool isPressMeant();
bool isPressElsewhere();  // than the one before, and not by a slip of the hand
}  // namespace GameCanvas
