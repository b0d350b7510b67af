#pragma once
// Where the touch buttons of the game screen stand: their top left corners in the view. All of it follows the size of
// the canvas.
#include <array>

namespace GameScr {
inline int leftKeyX = 0, leftKeyY = 0, rightKeyX = 0, rightKeyY = 0, upKeyX = 0, upKeyY = 0;  // instead of the stick
inline int attackButtonX = 0, attackButtonY = 0, focusButtonX = 0, focusButtonY = 0;
inline int hpButtonX = 0, hpButtonY = 0, mpButtonX = 0, mpButtonY = 0;
inline std::array<int, 5> skillButtonX{}, skillButtonY{};  // of the skill bar; 0: the attack button stands for it
inline int skillButtonOffsetX = 0;
inline int countdownsY = 0;  // of the list of what the server counts down
inline int cellSize = 28;    // of the panels' item grids

void layoutButtons();
}  // namespace GameScr
