// The first tab of the settings: sound, voices, what is drawn of the world and of its people.
#include <algorithm>
#include <limits>

#include "app/ClientSettings.h"
#include "app/GameCanvas.h"
#include "base/text.h"
#include "game/items/receive_notices.h"
#include "game/settings/settings.h"
#include "game/settings/values.h"
#include "map/TileMap.h"
#include "platform/ClientFps.h"
#include "platform/RMS.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "ui/InfoMe.h"
#include "world/Char.h"

namespace {
using P = Preferences;
constexpr auto tab = Settings::General;

constexpr int slowest = 1, fastest = 20, longestDelay = std::numeric_limits<int>::max();

Preferences& wanted() { return ClientSettings::getPreferences(); }

void toggleMount() {
  const auto own = Char::ownChar();
  const auto say = [](const char* text) { InfoMe::showSystemMessageStyled(text, 20, mFont::style11); };
  if (!own->isOnMountA() && !own->isOnMountB() && !own->hasMountPartInfo()) return say("Bạn chưa có thú cưỡi");
  wanted().isHideMount = !wanted().isHideMount;
  if (wanted().isHideMount) own->isRidingA = own->isRidingB = own->isRidingFramed = false;
  say(wanted().isHideMount ? "Đã ẩn thú cưỡi" : "Đã hiện thú cưỡi");
}

void setSpeed(int value) {
  wanted().gameSpeedValue = value;
  wanted().isGameSpeed = true;
  ClientSettings::apply();
}

void setDelay(int ms) { wanted().nextMapDelay = ms; }

void changeSpeed() {
  if (wanted().isGameSpeed) GameCanvas::askNumber("Nhập tốc độ game (VD: 5-8)", {slowest, fastest}, saved(setSpeed));
}
void stepSpeed(int by) {
  if (wanted().isGameSpeed) setSpeed(std::clamp(wanted().gameSpeedValue + by, slowest, fastest));
}

const Settings rows{
    {.place = {tab, 0, 0},
     .name = "Âm thanh",
     .isOn = Sound::isEnabled,
     .toggle = [] { Sound::setEnabled(!Sound::isEnabled()); }},
    {.place = {tab, 0, 1},
     .name = "Chế độ đêm",
     .field = &P::isNightMode,
     .changed = [] { GameCanvas::loadBackground(TileMap::getBgId()); }},
    {.place = {tab, 0, 2},
     .name = "Tốc độ game",
     .field = &P::isGameSpeed,
     .changed = ClientSettings::apply,
     .value = [] { return text(wanted().gameSpeedValue); },
     .change = changeSpeed,
     .step = stepSpeed},
    {.place = {tab, 0, 3}, .name = "Ẩn người chơi", .field = &P::isHidePlayer},
    {.place = {tab, 0, 4},
     .name = "Giảm đồ họa",
     .isOn = [] { return GameCanvas::lowGraphic; },
     .toggle = GameScr::toggleLowGraphics},
    {.place = {tab, 0, 5},
     .name = "Hiển thị joystick",
     .field = &P::isTouchKey,
     .changed = [] { RMS::saveInt8("isSoftKey", wanted().isTouchKey ? 1 : 2); },
     .isOn = [] { return !wanted().isTouchKey; }},
    {.place = {tab, 0, 6}, .name = "Bật nhân vật", .field = &P::nhanvat},
    {.place = {tab, 0, 7},
     .name = "Ẩn thông báo nhận",
     .isOn = GameScr::getHideReceiveNotice,
     .toggle = [] { GameScr::setHideReceiveNotice(!GameScr::getHideReceiveNotice()); }},

    {.place = {tab, 1, 0}, .name = "Voice công cộng", .field = &P::isVoicePublic},
    {.place = {tab, 1, 1}, .name = "Voice thế giới", .field = &P::isVoiceWorld},
    {.place = {tab, 1, 2}, .name = "Voice gia tộc", .field = &P::isVoiceClan},
    {.place = {tab, 1, 3}, .name = "Voice nhóm", .field = &P::isVoiceGroup},
    {.place = {tab, 1, 4},
     .name = "Ẩn tin nhắn màn hình",
     .field = &P::isPaintChatSummary,
     .isOn = [] { return !wanted().isPaintChatSummary; }},
    {.place = {tab, 1, 5}, .name = "Ẩn trang phục thời trang", .field = &P::isHideFashion},
    {.place = {tab, 1, 6},
     .name = "SP next map",
     .value = [] { return text(wanted().nextMapDelay); },
     .change =
         [] {
           GameCanvas::askNumber("Tốc độ NextMap (milisecond)", {0, longestDelay}, saved(setDelay));
         }},

    {.place = {tab, 2, 0},
     .name = "FPS",
     .value = [] { return text(ClientFps::TargetFps); },
     .change = ClientFps::Next},
    {.place = {tab, 2, 1}, .name = "Giữ giao diện", .field = &P::isChangeMapSameUI},
    {.place = {tab, 2, 2}, .name = "Ẩn vũ khí thời trang", .field = &P::isHideWeaponFashion},
    {.place = {tab, 2, 3}, .name = "Ẩn mặt nạ", .field = &P::isHideMask},
    {.place = {tab, 2, 4},
     .name = "Ẩn giao diện Menu",
     .field = &P::isPaintGridMenu,
     .isOn = [] { return !wanted().isPaintGridMenu; }},
    {.place = {tab, 2, 5}, .name = "Ẩn thú cưỡi", .isOn = [] { return wanted().isHideMount; }, .toggle = toggleMount},
    {.place = {tab, 2, 6}, .name = "Voice rieng", .field = &P::isVoicePrivate}};

}  // namespace

void GameScr::toggleLowGraphics() {
  GameCanvas::lowGraphic = !GameCanvas::lowGraphic;
  RMS::saveInt8("lowGraphic", GameCanvas::lowGraphic);
  GameCanvas::loadPuffImages();
}
