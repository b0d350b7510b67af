#include "auto/glory/AutoGlory.h"

#include "auto/AutoStep.h"
#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/bag/auto_sell.h"
#include "auto/craft/AutoEquipmentUpgrade.h"
#include "auto/craft/AutoStoneRefine.h"
#include "auto/glory/glory_fight.h"
#include "auto/modes/Hunt.h"
#include "auto/steps/MoveNextTo.h"
#include "auto/steps/full_zone.h"
#include "auto/travel.h"
#include "net/Message.h"
#include "net/Session_ME.h"
#include "net/incoming.h"
#include "requests/Service.h"
#include "requests/commands.h"
#include "settings/ClientSettings.h"
#include "tabs/moments.h"
#include "tiles/TileMap.h"
#include "ui/InfoMe.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace {
constexpr int pollMs = 1000, giverReach = 30;
constexpr int noMonsterMs = 30000;  // after so long without a suitable monster, the task is given back
constexpr int idleMs = 30000;
constexpr int zoneIndex = 1;  // index of the zone in GloryConfig
constexpr int taskGiver = 2;

bool isOn() { return ClientSettings::getPreferences().AutoGloryEnabled; }
Ref<AutoGlory> running() { return isOn() ? Handle::GetRunning<AutoGlory>() : nullptr; }

// Runs before the steps that would lead the character away from its task.
AutoStep::Result step() {
  const auto hunt = Handle::GetRunning<::Hunt>();
  if (isOn() && hunt && !hunt->isInGroup()) AutoGlory::Begin();
  const auto mode = running();
  if (!mode || AutoEquipmentUpgrade::IsActive()) return AutoStep::GoOn;
  if (mode->isBetweenTasks() && AutoEquipmentUpgrade::StartUpgradeNow()) return AutoStep::Stay;
  const bool mayRefine = mode->isBetweenTasks() || AutoStoneRefine::IsBusy();
  if (!mayRefine || AutoStoneRefine::Tick() == AutoStep::GoOn) mode->Run();
  return AutoStep::Items;
}

void startOver() {
  if (const auto mode = Handle::GetRunning<AutoGlory>()) mode->startOver();
}

void onMessage(Message& m) {
  if (const auto mode = running()) mode->onReply(m);
}

const AutoStep autoStep(AutoStep::Glory, "fame", step);
const Incoming rows({{Cmd::Fame, onMessage}});
const At moments[] = {{Moment::Revived, "fame", startOver},
                      {Moment::Reconnected, "fame", startOver},
                      {Moment::PlayerActive, "fame", startOver}};
const AutoLoot::Keep keep(AutoGlory::IsWantedItem);
}  // namespace

void AutoGlory::Begin() {
  ClientAutoFlow::ResetGate();
  TileMap::stopTravel();
  // Start a hunt first; the fame mode pauses it. A quest ends the fame mode. After the quest the hunt goes on, and
  // step() starts the fame mode again.
  if (!Handle::GetRunning<::Hunt>()) Handle::StartAuto(make<::Hunt>(-1, -1));
  Handle::StartAuto(make<AutoGlory>());
}

// ---- On and off
void AutoGlory::SetEnabled(bool on) {
  const auto mode = Handle::GetRunning<AutoGlory>();
  ClientSettings::getPreferences().AutoGloryEnabled = on;
  if (on && Handle::GetRunning<::Hunt>()) AutoGlory::Begin();
  if (on && !IsRunning()) InfoMe::showSystemMessage("Danh vọng: bật Tàn sát để bắt đầu.");
  if (!on && mode) Handle::Finish("");
  ClientSettings::save();
}

void AutoGlory::onStopped() {
  if (Session_ME::isCurrentConnected()) Service::GetCurrent()->endGlory();
}

bool AutoGlory::IsRunning() { return bool(running()); }
bool AutoGlory::IsInHurry() {
  const auto mode = running();
  return mode && mode->phase_ > 0 && !mode->isHunting_;
}
bool AutoGlory::IsYenPickupPhase() {
  const auto mode = running();
  return mode && mode->phase_ == Yen;
}
bool AutoGlory::IsWantedItem(const Ref<Item>& item) {
  const auto mode = running();
  if (!mode || !item || !item->template_) return false;
  return item->template_->type == ItemType::stone || mode->wanted_.contains(item->template_->templateId);
}

void AutoGlory::startOver() {
  phase_ = None;
  askedAt_ = nextAsk_ = giveUpAt_ = 0;
  busyAt_ = steadyMs();
  route_.reset();
  TileMap::stopTravel();
}

// ---- Requests and replies
void AutoGlory::onReply(Message& m) {
  auto& in = m.reader();
  const int phase = in.readByte();
  if (phase == Way) return route_.onReply(in);
  const int before = taskMap_;
  mobKind_ = in.readInt();
  taskMap_ = in.readInt();
  if (taskMap_ != before) route_.reset();
  in.readInt();
  const auto status = in.readUTF();
  for (auto* ids : {&spared_, &wanted_}) {
    ids->clear();
    for (int count = in.available() > 0 ? in.readUnsignedByte() : 0; count > 0; count--) ids->insert(in.readInt());
  }
  askedAt_ = 0;
  answeredAt_ = steadyMs();
  phase_ = phase;
  if (!status.empty() && status != status_) InfoMe::showSystemMessage(status);
  status_ = status;
}

void AutoGlory::requestTask() {
  if (steadyMs() < nextAsk_ || (askedAt_ != 0 && steadyMs() < askedAt_ + ClientAutoFlow::answerMs)) return;
  nextAsk_ = steadyMs() + pollMs;
  if (askedAt_ != 0) {
    const std::string waiting = "Đang chờ phản hồi danh vọng từ server; vẫn giữ bật và setup.";
    phase_ = None;
    if (status_ != waiting) InfoMe::showSystemMessage(waiting);
    status_ = waiting;
  }
  askedAt_ = steadyMs();
  const auto& wanted = ClientSettings::getPreferences();
  Service::GetCurrent()->requestGloryTask(wanted.GloryConfig, wanted.GloryOpponent);
}

// ---- Doing the task
void AutoGlory::Run() {
  if (!isOn() || !Session_ME::isCurrentConnected()) return;
  const bool isReady = ClientAutoFlow::IsReady(self(this));
  requestTask();
  if (phase_ <= 0 && !status_.empty()) Handle::ShowWaitReason(status_);
  if (phase_ > 0) busyAt_ = steadyMs();
  if (!isReady) return;
  if (route_.isLost() || steadyMs() >= busyAt_ + idleMs) return huntMeanwhile();
  if (phase_ > 0 && steadyMs() <= answeredAt_ + ClientAutoFlow::answerMs) doTask();
}

// Hunts as usual if the server has had no task or no reply for 30 s, or no way to the task was found. Meanwhile the
// mode goes on asking the server.
void AutoGlory::huntMeanwhile() {
  isHunting_ = true;
  if (route_.isLost()) Handle::ShowWaitReason("chưa có đường tới nhiệm vụ");
  if (const auto hunt = Handle::GetHunt()) hunt->Run();
}

void AutoGlory::doTask() {
  if (std::exchange(isHunting_, false)) TileMap::stopTravel();
  switch (phase_) {
    case TakeTask:
    case HandIn: zoneForMap_ = -1; return goToNpc(taskGiver);
    case Headmaster: return goToNpc(NpcId::headmaster);
    case Travel: return route_.goTo(self(this), taskMap_, 0);
    case Duel: return glory::duel();
    default: break;
  }
  const bool isFight = phase_ == Hunt || phase_ == Yen || phase_ == Pk;
  if (!isFight || taskMap_ < 0 || !goToPlace()) return;
  if (phase_ == Pk) return glory::huntPlayers(spared_);
  if (glory::killMobs(mobKind_, phase_ == Yen)) giveUpAt_ = 0;
  else askForAnotherTask();
}

// Gives the task back if there was no suitable monster for 30 s. The character may have gained levels since it took the
// task.
void AutoGlory::askForAnotherTask() {
  Handle::ShowWaitReason("không có quái vừa cấp");
  if (giveUpAt_ == 0) giveUpAt_ = steadyMs() + noMonsterMs;
  if (steadyMs() < giveUpAt_) return;
  Service::GetCurrent()->endGlory();
  startOver();
}

void AutoGlory::goToNpc(int kind) {
  const auto npc = Char::findNearestNpc(kind);
  if (!npc) {
    if (taskMap_ >= 0) route_.goTo(self(this), taskMap_, 0);
    return;
  }
  route_.reset();
  TileMap::stopTravel();
  MoveNextTo(npc->x, npc->y, giverReach);
}

// Goes to the map and zone of the task. True: fight here, because the character has arrived or the zone has been full
// for too long.
bool AutoGlory::goToPlace() {
  const int wanted = ClientSettings::getPreferences().GloryConfig[zoneIndex];
  if (zoneForMap_ != taskMap_ || zoneSetting_ != wanted) zone_ = -1;
  zoneForMap_ = taskMap_;
  zoneSetting_ = wanted;
  route_.goTo(self(this), taskMap_, -1);
  if (TileMap::getMapId() != taskMap_) return false;
  if (wanted >= 0) {
    zone_ = wanted;
  } else if (zone_ < 0) {
    zoneId = -1;
    zone_ = TileMap::getZoneId();
    if (Char::findNearestNpc(NpcId::zoneKeeper)) ClientAutoFlow::BeginZoneChange(self(this), -1);
  }
  if (zoneId >= 0 && wanted < 0) zone_ = zoneId;  // the zone that BeginZoneChange() has led to
  if (TileMap::getZoneId() == zone_ || !isWorthWaitingFor(taskMap_, zone_)) return true;
  route_.goTo(self(this), taskMap_, zone_);
  return false;
}
