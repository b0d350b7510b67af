#pragma once
// The virtual keys: indexes of GameCanvas::pressedKeys() and its neighbours. On a desktop the directions are W, A, S,
// D. Without a name: 21 p, 22-25 arrows right, left, up, down, 26 o, 27 the digit 5, 29 F3, 30 minus, 31 equals, 32
// Tab.
namespace Key {
inline int NUM0 = 0, NUM1 = 1, NUM2 = 2, NUM3 = 3, NUM4 = 4, NUM5 = 5, NUM6 = 6, NUM7 = 7, NUM8 = 8, NUM9 = 9;
inline int STAR = 10, POUND = 11, LEFT_SOFT = 12, RIGHT_SOFT = 13;
inline int Q = 14, E = 15, W = 16, S = 17, A = 18, D = 19, SPACE = 20;

void applyDesktopKeys();
}  // namespace Key
