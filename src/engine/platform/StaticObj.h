#pragma once
// Common anchors, and the layered background that belongs to each background type of a map.
#include <array>

#include "platform/mGraphics.h"

namespace StaticObj {
constexpr int TOP_CENTER = mGraphics::TOP | mGraphics::HCENTER;
constexpr int TOP_LEFT = mGraphics::TOP | mGraphics::LEFT;
constexpr int TOP_RIGHT = mGraphics::TOP | mGraphics::RIGHT;
constexpr int BOTTOM_CENTER = mGraphics::BOTTOM | mGraphics::HCENTER;
constexpr int BOTTOM_LEFT = mGraphics::BOTTOM | mGraphics::LEFT;
constexpr int BOTTOM_RIGHT = mGraphics::BOTTOM | mGraphics::RIGHT;
constexpr int VCENTER_HCENTER = mGraphics::VCENTER | mGraphics::HCENTER;
constexpr int VCENTER_LEFT = mGraphics::VCENTER | mGraphics::LEFT;

constexpr int BG_TYPES = 17;

// The number of the picture in each of the four layers, "/bg/bg" + layer + number; -1: none. at() checks the type.
constexpr std::array<std::array<int, 4>, BG_TYPES> BG_LAYERS = {{
    {0, 0, 0, 0},
    {1, 1, 1, 1},
    {0, 0, 0, 0},
    {2, 2, 2, 2},
    {3, 3, 3, 3},
    {4, -1, -1, 4},
    {5, 5, 5, -1},
    {6, 6, 6, 5},
    {7, 7, -1, -1},
    {8, 8, 8, 7},
    {9, -1, -1, 8},
    {10, -1, -1, 9},
    {11, -1, -1, -1},
    {13, 13, -1, -1},
    {14, 14, 14, -1},
    {15, 15, -1, -1},
    {16, 16, 16, -1},
}};

constexpr std::array<int, BG_TYPES> SKY_COLORS = {0x5AB2EF, 0x4880F8, 0x101010, 0x28C7F7, 0x31C7F7, 0x000000,
                                                  0xBDFFFF, 0x3192C6, 0x171808, 0xFFBFBC, 0x000000, 0x139CAA,
                                                  0x139CAA, 0x000000, 0x4A7EB5, 0x2E100A, 0x426A84};
}  // namespace StaticObj
