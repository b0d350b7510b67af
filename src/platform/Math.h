/*
 * Gives the absolute value, larger and smaller of plain ints.
 */
#pragma once
namespace Math {
inline int Abs(int v) { return v < 0 ? -v : v; }
inline int Max(int x, int y) { return x > y ? x : y; }
inline int Min(int a, int b) { return a < b ? a : b; }
}  // namespace Math
