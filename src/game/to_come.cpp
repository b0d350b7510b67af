// Operations whose features are still to come, so that what calls them runs already. The real definition of each takes
// the place of the one here.
#include "game/hud_touch.h"
#include "game/lucky_wheel.h"
#include "game/panels.h"
#include "game/people.h"
#include "game/soft_keys.h"

namespace GameScr {
#define TO_COME(operation) \
  __attribute__((weak)) void operation {}
TO_COME(openCharsInMapPanel())
TO_COME(openLuckyWheel(int))
TO_COME(openWelfare())
TO_COME(openActivities())
TO_COME(openAuction())
TO_COME(openGiftCode())
TO_COME(openMail())
TO_COME(openMessages())
TO_COME(openFriendPanel())
TO_COME(openAutoMenu())
TO_COME(onLuckyWheelState(const WheelState&))
TO_COME(openDunItemPanel())
TO_COME(openChallengePanel())
TO_COME(updatePartyCommands())
TO_COME(updatePartyFinderCommands())
__attribute__((weak)) void updateKeyShopPanels() {}
__attribute__((weak)) void updateItemCommands() {}
}  // namespace GameScr
