#pragma once
// The virtual keys: indexes of GameCanvas::pressedKeys() and its neighbours. W, A, S and D walk, Q and E jump to a
// side; Enter and the middle command are FIRE. Without a name: 0-10 the digits but 5, and *; 11 #; 21 p, 22-25 arrows
// right, left, up, down, 26 o, 27 the digit 5, 29 F3, 30 minus, 31 equals.
namespace Key {
constexpr int FIRE = 5, LEFT_SOFT = 12, RIGHT_SOFT = 13;
constexpr int Q = 14, E = 15, W = 16, S = 17, A = 18, D = 19, SPACE = 20, TAB = 32;
}  // namespace Key
