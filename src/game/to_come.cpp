// Operations whose features are still to come, so that what calls them runs already. The real definition of each takes
// the place of the one here. A button that can't do its work yet says so.
#include "game/hud_touch.h"
#include "game/lucky_wheel.h"
#include "game/panels.h"
#include "game/people.h"
#include "game/people/people_panels.h"
#include "game/soft_keys.h"
#include "game/tasks/task_panel.h"
#include "game/zone_list.h"
#include "platform/mResources.h"
#include "ui/InfoMe.h"

namespace {
void sayNotThereYet() {
  InfoMe::showSystemMessage(mResources::isEnglish() ? "This is not there yet." : "Chức năng này chưa có.");
}
}  // namespace

namespace GameScr {
#define BUTTON_TO_COME(operation) \
  __attribute__((weak)) void operation { sayNotThereYet(); }
#define TO_COME(operation) \
  __attribute__((weak)) void operation {}
BUTTON_TO_COME(openCharsInMapPanel())
BUTTON_TO_COME(openCoinBets(int))
BUTTON_TO_COME(openWelfare())
BUTTON_TO_COME(openActivities())
BUTTON_TO_COME(openAuction())
BUTTON_TO_COME(openGiftCode())
BUTTON_TO_COME(openMail())
BUTTON_TO_COME(openMessages())
BUTTON_TO_COME(openFriendPanel())
BUTTON_TO_COME(openZoneListWith(int))
BUTTON_TO_COME(openPartyPanel())
BUTTON_TO_COME(openPartyFinder())
BUTTON_TO_COME(openEnemyPanel())
BUTTON_TO_COME(openTaskPanel())
BUTTON_TO_COME(teleportToPlayer(const std::string&))
TO_COME(openDunItemPanel())
TO_COME(openChallengePanel())
TO_COME(updatePartyCommands())
TO_COME(updatePartyFinderCommands())
}  // namespace GameScr
