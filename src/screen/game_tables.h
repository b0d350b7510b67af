#pragma once
// Fixed tables of several features: materials, levels at which skills are learned, the amounts of the card game, and
// the colours of item cells.
#include <array>
#include <string_view>

namespace GameScr {
using Caption = std::string_view;

// Common materials, which the player can always add to a loot list
struct Material {
  int itemTemplate;
  Caption name;
};
constexpr std::array<Material, 13> refineMaterials{{{449, "Lang Hồn Thảo"},
                                                    {450, "Lang Hồn Mộc"},
                                                    {451, "Địa Lang Thảo"},
                                                    {452, "Tam Lục Diệp"},
                                                    {453, "Xích Lan Hoa"},
                                                    {454, "Chuyển Tinh Thạch"},
                                                    {455, "Tụ Tinh Thạch Sơ Cấp"},
                                                    {456, "Tụ Tinh Thạch Trung Cấp"},
                                                    {457, "Tụ Tinh Thạch Cao Cấp"},
                                                    {656, "Đá Năng Lượng Băng"},
                                                    {657, "Đá Năng Lượng Hỏa"},
                                                    {658, "Đá Năng Lượng Gió"},
                                                    {659, "Đá Ma Thuật"}}};

// New skill points can go automatically into the skill that is learned at one of these levels.
// Preferences::autoSkillMode is the index of that level.
constexpr std::array<int, 12> autoSkillLevels{10, 15, 20, 25, 30, 35, 40, 45, 50, 70, 80, 100};

// The card game: the amounts for the cards that the player hasn't chosen
constexpr std::array<int, 9> flipAmounts{10000, 20000, 30000, 50000, 100000, 200000, 500000, 1000000, 5000000};

// Cells of upgraded items: the background by level, and the dots that run around the cell
constexpr std::array<int, 18> cellColors{0x000000, 0x000000, 0x000000, 0x000000, 0x0A300A, 0x0A300A,
                                         0x0A300A, 0x0A300A, 0x331200, 0x331200, 0x401500, 0x4D1A00,
                                         0x320033, 0x3C0033, 0x460033, 0x4D0008, 0x66000A, 0x334400};
constexpr std::array<std::array<int, 6>, 5> glowColors{{{0x0048FF, 0x0041E5, 0x003ACC, 0x0033B3, 0x002B99, 0x002480},
                                                        {0x00B300, 0x009900, 0x008000, 0x006600, 0x004D00, 0x003300},
                                                        {0xFF7F00, 0xE57300, 0xCC6600, 0xB35900, 0x994C00, 0x804000},
                                                        {0xCE00FF, 0xB800E5, 0xA300CC, 0x8F00B3, 0x7A0099, 0x660080},
                                                        {0xFF0019, 0xE50017, 0xCC0014, 0xB30012, 0x99000F, 0x80000D}}};
constexpr std::array<int, 6> glowSizes{2, 1, 1, 1, 1, 1};
constexpr int glowOf(int upgrade) {
  return upgrade < 4 ? 0 : upgrade < 8 ? 1 : upgrade < 12 ? 2 : upgrade < 15 ? 3 : 4;
}
}  // namespace GameScr
