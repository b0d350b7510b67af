#pragma once
// The overlay with the player's gift codes.
namespace GiftCodePanel {
bool IsOpen();
}

namespace GameScr {
void openGiftCode();
}  // namespace GameScr
