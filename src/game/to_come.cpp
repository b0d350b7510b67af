// Operations whose features are still to come, so that what calls them runs already. The real definition of each takes
// the place of the one here. A button that can't do its work yet says so.
#include "game/hud_touch.h"
#include "game/lucky_wheel.h"
#include "game/panels.h"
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
BUTTON_TO_COME(openMail())
}  // namespace GameScr
