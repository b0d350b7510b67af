// The first tab of the settings: sound, voice messages, speed, and painting.
#include <algorithm>

#include "base/text.h"
#include "game/settings/settings.h"
#include "game/settings/values.h"
#include "map/canvas_background.h"
#include "panel/items/receive_notices.h"
#include "platform/ClientFps.h"
#include "platform/RMS.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "settings/ClientSettings.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "world/characters/Char.h"
#include "world/effects/dust.h"

namespace {
namespace r = mResources;
using P = Preferences;
constexpr auto tab = Settings::General;

// The limits for both ways to set the speed: the number dialog gets them as its range, and
// stepSpeed() clamps to them. setSpeed() itself doesn't check them.
constexpr int slowest = 1, fastest = 20;

Preferences& preferences() { return ClientSettings::getPreferences(); }

// Has its own function because the switch can be refused and because hiding has to change the
// character as well as the preference. The message is chosen from the new value, after the flip.
void toggleMount() {
  const auto own = Char::ownChar();
  const auto say = [](const char* text) { InfoMe::showSystemMessageStyled(text, mFont::style11); };
  // One of these three signs is enough to count as having a mount. Without them the preference
  // stays untouched and the player is told that there is no mount yet.
  if (!own->isOnMountA() && !own->isOnMountB() && !own->hasMountPartInfo()) return say("Bạn chưa có thú cưỡi");
  preferences().isHideMount = !preferences().isHideMount;
  // The riding flags are cleared at once, so that the character doesn't go on riding a mount that
  // is now hidden. Showing mounts again changes only the preference; the flags aren't set here.
  if (preferences().isHideMount) own->isRidingA = own->isRidingB = own->isRidingFramed = false;
  say(preferences().isHideMount ? "Đã ẩn thú cưỡi" : "Đã hiện thú cưỡi");
}

// Setting a speed also switches the option on, so callers that must respect a switched-off option
// have to test it first, as changeSpeed() and stepSpeed() do. The new value is stored before
// applyGameSpeed() so that it can take effect.
void setSpeed(int value) {
  preferences().gameSpeedValue = value;
  preferences().isGameSpeed = true;
  ClientSettings::applyGameSpeed();
}

void changeSpeed() {
  if (preferences().isGameSpeed) GameCanvas::askNumber(r::enterGameSpeed, {slowest, fastest}, withSave(setSpeed));
}
void stepSpeed(int by) {
  // At the ends the value stays put: 20 and a step of 1 gives 20, and 1 with a step of -1 gives 1.
  if (preferences().isGameSpeed) setSpeed(std::clamp(preferences().gameSpeedValue + by, slowest, fastest));
}

// A row with a field stands for one preference, and its changed function carries the new value to
// where it takes effect. Where the preference means the opposite of the title, isOn turns it
// round: with isPaintGridMenu true, the option to hide the menu shows as off. Rows with isOn and
// toggle but no field keep their state elsewhere or, like the mount, need more than a flip. Rows
// with a value show it as text and change it through change or step. A new row needs the same care
// with the direction of its preference.
const Settings rows{
    {.place = {tab, 0},
     .title = &r::optionSound,
     .hint = &r::hintSound,
     .isOn = Sound::isEnabled,
     .toggle = [] { Sound::setEnabled(!Sound::isEnabled()); }},
    {.place = {tab, 0},
     .title = &r::optionNight,
     .hint = &r::hintNight,
     .field = &P::isNightMode,
     .changed = [] { GameCanvas::loadBackground(TileMap::getBgId()); }},
    {.place = {tab, 0},
     .title = &r::optionGameSpeed,
     .hint = &r::hintGameSpeed,
     .field = &P::isGameSpeed,
     .changed = ClientSettings::applyGameSpeed,
     .value = [] { return text(preferences().gameSpeedValue); },
     .change = changeSpeed,
     .step = stepSpeed},
    {.place = {tab, 0}, .title = &r::optionHidePlayers, .hint = &r::hintHidePlayers, .field = &P::isHidePlayer},
    {.place = {tab, 0},
     .title = &r::optionLowGraphics,
     .hint = &r::hintLowGraphics,
     .isOn = [] { return GameCanvas::lowGraphic; },
     .toggle = GameScr::toggleLowGraphics},
    {.place = {tab, 0},
     .title = &r::optionJoystick,
     .hint = &r::hintJoystick,
     .field = &P::isTouchKey,
     .changed = [] { RMS::saveInt8("isSoftKey", preferences().isTouchKey ? 1 : 2); },
     .isOn = [] { return !preferences().isTouchKey; }},
    {.place = {tab, 0}, .title = &r::optionCharacterList, .hint = &r::hintCharacterList, .field = &P::nhanvat},
    {.place = {tab, 0},
     .title = &r::optionHideGains,
     .hint = &r::hintHideGains,
     .isOn = GameScr::getHideReceiveNotice,
     .toggle = [] { GameScr::setHideReceiveNotice(!GameScr::getHideReceiveNotice()); }},

    {.place = {tab, 1}, .title = &r::optionVoicePublic, .hint = &r::hintVoicePublic, .field = &P::isVoicePublic},
    {.place = {tab, 1}, .title = &r::optionVoiceWorld, .hint = &r::hintVoiceWorld, .field = &P::isVoiceWorld},
    {.place = {tab, 1}, .title = &r::optionVoiceClan, .hint = &r::hintVoiceClan, .field = &P::isVoiceClan},
    {.place = {tab, 1}, .title = &r::optionVoiceParty, .hint = &r::hintVoiceParty, .field = &P::isVoiceGroup},
    {.place = {tab, 1},
     .title = &r::optionHideChatSummary,
     .hint = &r::hintHideChatSummary,
     .field = &P::isPaintChatSummary,
     .isOn = [] { return !preferences().isPaintChatSummary; }},
    {.place = {tab, 1}, .title = &r::optionHideFashion, .hint = &r::hintHideFashion, .field = &P::isHideFashion},

    {.place = {tab, 2},
     .title = "FPS",
     .hint = &r::hintFrameRate,
     .value = [] { return text(ClientFps::TargetFps); },
     .change = ClientFps::Next},
    {.place = {tab, 2}, .title = &r::optionKeepPanels, .hint = &r::hintKeepPanels, .field = &P::isChangeMapSameUI},
    {.place = {tab, 2},
     .title = &r::optionHideWeaponFashion,
     .hint = &r::hintHideWeaponFashion,
     .field = &P::isHideWeaponFashion},
    {.place = {tab, 2}, .title = &r::optionHideMask, .hint = &r::hintHideMask, .field = &P::isHideMask},
    {.place = {tab, 2},
     .title = &r::optionHideMenu,
     .hint = &r::hintHideMenu,
     .field = &P::isPaintGridMenu,
     .isOn = [] { return !preferences().isPaintGridMenu; }},
    {.place = {tab, 2},
     .title = &r::optionHideMount,
     .hint = &r::hintHideMount,
     .isOn = [] { return preferences().isHideMount; },
     .toggle = toggleMount},
    {.place = {tab, 2}, .title = &r::optionVoicePrivate, .hint = &r::hintVoicePrivate, .field = &P::isVoicePrivate}};

}  // namespace

// The flag is flipped first, because the saved value and the puff images must both follow the new
// setting. It is saved here under its own key, as it isn't one of the preferences.
void GameScr::toggleLowGraphics() {
  GameCanvas::lowGraphic = !GameCanvas::lowGraphic;
  RMS::saveInt8("lowGraphic", GameCanvas::lowGraphic);
  GameCanvas::loadPuffImages();
}
