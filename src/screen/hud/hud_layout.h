#pragma once
// The places of the game screen's touch buttons: the top left corner of each. layoutButtons() sets them from the size
// of the screen. The player can drag the fight buttons elsewhere (combat_hud.h).
#include <array>

namespace GameScr {
// The movement keys. They are shown instead of the stick while hasScreenKeys() is true.
inline int leftKeyX = 0, leftKeyY = 0, rightKeyX = 0, rightKeyY = 0, upKeyX = 0, upKeyY = 0;
inline int attackButtonX = 0, attackButtonY = 0, focusButtonX = 0, focusButtonY = 0;
inline int hpButtonX = 0, hpButtonY = 0, mpButtonX = 0, mpButtonY = 0;
inline std::array<int, 5> skillButtonX{}, skillButtonY{};  // for skill slots 1 to 4; slot 0 is the attack button
inline int skillButtonOffsetX = 0;
inline int countdownsY = 0;  // the list of the server's countdowns begins below this

void layoutButtons();
}  // namespace GameScr
