#pragma once
// The overlay with the player's gift codes. GameScr::openGiftCode opens it.
namespace GiftCodePanel {
bool IsOpen();
}

namespace GameScr {
void openGiftCode();
}  // namespace GameScr
