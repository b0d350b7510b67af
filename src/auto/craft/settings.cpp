// The rows for refining and upgrading in the advanced settings.
#include <algorithm>
#include <array>

#include "auto/AdvancedAuto.h"
#include "auto/craft/AutoEquipmentUpgrade.h"
#include "auto/craft/AutoGemRefine.h"
#include "auto/craft/AutoStoneRefine.h"
#include "auto/craft/upgrade_settings.h"
#include "game/settings/settings.h"
#include "game/settings/values.h"
#include "settings/ClientSettings.h"

namespace {
using P = Preferences;
constexpr auto tab = Settings::Advanced;
constexpr int lowestStone = 7, highestStone = 12, lowestGem = 2, highestGem = 10;

// Returns the live preferences by reference, so an assignment through it changes them directly.
P& settings() { return ClientSettings::getPreferences(); }

// Steps through levels 7 to 12 and wraps at both ends. From 12, one up gives (5 + 1 + 6) % 6 = 0,
// so 7; from 7, one down gives 5, so 12. Adding the count keeps the remainder from being negative.
// A stored level outside the range is first moved to the nearest end.
void turnStoneLevel(int by) {
  constexpr int count = highestStone - lowestStone + 1;
  const int place = std::clamp(settings().LuyenDaCap, lowestStone, highestStone) - lowestStone;
  settings().LuyenDaCap = lowestStone + (place + by + count) % count;
  AutoStoneRefine::ClearPause();
}

// Wraps through the modes 0 to 2: from 0, one down gives 2. The pause is cleared because refining
// may be possible with the other money.
void turnMoney(int by) {
  AdvancedAuto::SetStoneMoneyMode((AdvancedAuto::GetStoneMoneyMode() + by + 3) % 3);
  AutoStoneRefine::ClearPause();
}
// The clamp keeps an unexpected mode from making at() throw; the nearest name is shown instead.
std::string money() {
  constexpr std::array names{"Yên", "Xu", "Cả hai"};
  return names.at(std::size_t(std::clamp(AdvancedAuto::GetStoneMoneyMode(), 0, 2)));
}

// The stone level and the money wrap around, while the gem level stops at 2 and 10. The money row
// has no field of its own: it always counts as on, and toggling it moves to the next mode.
const Settings rows{
    {.place = {tab, 1, 0},
     .title = "Auto luyện đá cấp",
     .hint = "Đủ đá cấp thấp thì tự đến thợ rèn luyện lên, cho tới cấp này.",
     .field = &P::AutoLuyenDaCap,
     .changed = AutoStoneRefine::ClearPause,
     .value = valueText<&P::LuyenDaCap>,
     .change = [] { turnStoneLevel(1); },
     .step = turnStoneLevel},
    {.place = {tab, 1, 1},
     .title = "Tiền luyện đá",
     .hint = "Trả tiền luyện đá bằng yên, bằng xu, hay cả hai. Trả bằng yên thì đá luyện ra bị khóa.",
     .isOn = [] { return true; },
     .toggle = [] { turnMoney(1); },
     .value = money,
     .change = [] { turnMoney(1); },
     .step = turnMoney},
    {.place = {tab, 1, 4},
     .title = "Luyện ngọc",
     .hint = "Tự luyện ngọc trong hành trang lên tới cấp này.",
     .field = &P::AutoGemRefine,
     .changed = AutoGemRefine::ForgetOverdue,
     .value = valueText<&P::GemRefineLevel>,
     .change = [] { askValue<&P::GemRefineLevel>("Cấp luyện ngọc (2-10)", lowestGem, highestGem); },
     .step =
         [](int by) { settings().GemRefineLevel = std::clamp(settings().GemRefineLevel + by, lowestGem, highestGem); }},
    {.place = {tab, 1, 7},
     .title = "Tự động nâng cấp",
     .hint = "Đủ đá thì tự nâng cấp trang bị, món nâng cấp sẽ bị khóa; bấm “Cài đặt” để chọn món nào, lên cấp mấy.",
     .field = &P::AutoUpgradeEnabled,
     .changed = AutoEquipmentUpgrade::ClearStop,
     .value = [] { return std::string("Cài đặt"); },
     .change = openUpgradeSettings}};
}  // namespace
