// The school tasks: joining a school, reading its books, and the tasks it gives afterwards.
#include <algorithm>
#include <array>
#include <cstdlib>
#include <utility>

#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/auto_attack.h"
#include "auto/npc_menu.h"
#include "auto/quests/AutoTask.h"
#include "base/text.h"
#include "game/fight/attack_rules.h"
#include "panel/GameScr.h"
#include "platform/Res.h"
#include "requests/Service.h"
#include "requests/reply_timeout.h"
#include "tiles/TileMap.h"
#include "world/Party.h"
#include "world/Task.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/items/Item.h"
#include "world/items/ItemMap.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"
#include "world/people.h"
#include "world/task_target.h"

namespace {
constexpr int afterLastTask = 20;
constexpr int schoolLevel = 10, trainingMap = 26;

struct School {
  int map, master, option;  // option: the entry in the master's menu
};
// The index is school_. Entry 0 only fills the place of "no school chosen", and DoSchoolTask ends
// before JoinSchool could use it. From entry 1 on, two neighbours share a map and a master and
// differ in the menu entry.
constexpr School schools[] = {{0, 0, 0}, {1, 9, 0}, {1, 9, 1}, {72, 10, 0}, {72, 10, 1}, {27, 11, 0}, {27, 11, 1}};

// Each class has a block of nine ids: class 1 starts at 40, class 2 at 49, so the third book of
// class 2 is 51.
int bookOf(int classId, int number) { return 31 + 9 * classId + number; }  // number 0: the first book

bool isNotFriend(const std::string& name) {
  return std::ranges::none_of(GameScr::getFriends(), [&](auto& f) { return f && f->friendName == name; });
}
}  // namespace

// The first two numbers are the task and its step, the third is the map. DoSchoolTask asks this
// table before its switch, so a step listed here is hunted first: task 17 hunts in step 0 and
// reaches FollowEscort in step 1.
const std::vector<AutoTask::Hunt> AutoTask::schoolHunts = {
    {10, 0, 28, 5},
    {10, 1, 4, 6},
    {10, 2, 46, 7},
    {11, 0, 28, any, Nothing, any, 1},
    {12, 0, 28, any, Nothing, any, 1},
    {13, 0, 4, any},
    {14, 0, 29, any, Nothing, any, any, true},
    {14, 2, 40, 15},
    {15, 0, 8, any, Nothing, any, any, true},
    {16, 0, 8, any},
    {16, 1, 63, 23},
    {16, 2, 47, 24},
    {17, 0, 33, any},
    {18, 0, 50, any},
    {18, 1, 50, 26},
    {18, 2, 11, 27},
    {19, 0, 49, any},
};

// Tells whether an item is worth keeping for the school: one of the three books of the own class,
// a school weapon while the hand is empty, or upgrade material, but that only during task 12.
bool AutoTask::IsForSchool(const Ref<Item>& item) {
  const auto own = Char::ownChar();
  const int kind = item->template_->templateId, firstBook = bookOf(own->getClassId(), 0);
  const bool isBook = kind >= firstBook && kind <= firstBook + 2;
  const bool isWeapon = !own->body[ItemType::weapon] && std::ranges::count(SchoolWeapons(), kind) > 0;
  return isBook || isWeapon || (own->taskId == 12 && IsForUpgrade(item));
}

// Does at most one errand per call and returns, so the next call decides afresh from the task, the
// step and the bag. The order of the checks matters: what can be done right away comes before
// hunting.
void AutoTask::DoSchoolTask() {
  const auto own = Char::ownChar();
  const int map = GameScr::getTaskMapId(), npc = GameScr::getTaskNpcId();
  if (own->taskId >= afterLastTask || map == GameScr::ALL_TASKS_DONE) return End("Xong!!");
  if (own->getClassId() == 0) {
    if (school_ == 0) return End("Hãy vào lớp!");
    return own->level >= schoolLevel ? JoinSchool() : DoHunt({0, 0, trainingMap, any});
  }
  // JoinSchool sets the flag, but it is used up only here, on the first call that sees a class.
  // The exchange makes sure that the guide is visited once.
  if (std::exchange(isNewHere_, false)) gotoNpcMenu(NpcId::areaGuide, 1, 1);
  if (!own->task) return ChooseFirstEntry(map, npc);
  const auto task = own->task;
  const int id = task->taskId, step = task->stepIndex;
  // Must stay ahead of the check for the last step, or the piece upgraded just before it would
  // remain in the bag.
  if (id == 12 && WearUpgraded(step)) return;
  if (task->isLastStep()) return ChooseFirstEntry(map, npc);
  // LearnBook returns false when the book can't be used, and then the task simply goes on. Level
  // 15 is the first that passes here, level 20 in the next line.
  if (id == 14 && own->level > 14 && LearnBook(1)) return;
  if (id == 16 && own->level > 19 && LearnBook(2)) return;
  if (DoHuntOf(schoolHunts, id, step)) return;

  switch (id) {
    case 9:
      if (step == 0) return ReadFirstBook();
      if (step == 2) return SpendPoints();
      break;
    case 11: return MakeFriends();
    case 12: return Upgrade(step);
    case 13: return Duel(step == 1 ? 56 : step == 2 ? 0 : 73);
    case 14: return CollectInZones();
    case 15: return ChooseFirstEntry(map, npc);
    case 17:
      if (step == 1) return FollowEscort();
      break;
    case 19: return UseCharm();
    default: break;
  }
  // Steps with neither a hunt nor a method of their own end up here, such as step 1 of task 9.
  WaitFor("bước này bạn tự làm");
}

void AutoTask::JoinSchool() {
  const auto own = Char::ownChar();
  const auto& school = schools[school_];
  const auto weapon = own->body[ItemType::weapon];
  // Taking the sword off needs a call of its own. The walk to the master starts on a later call,
  // when the slot no longer holds it.
  if (weapon && weapon->template_->templateId == ItemId::woodenSword) {
    Service::GetCurrent()->itemBodyToBag(ItemType::weapon);
    return PauseAfterRequest(1000);
  }
  if (!GoToNpc(school.map, school.master)) return;
  gotoNpcMenu(school.master, 1, school.option);
  isNewHere_ = true;
  PauseAfterRequest(2000);
}

void AutoTask::ReadFirstBook() {
  const int book = bookOf(Char::ownChar()->getClassId(), 0);
  // Tries the bag first, then the chest. FetchFromBox also returns true while it is still on the
  // way to the chest, so the note below is reached only when neither place helps.
  if (Use(book)) return PauseAfterRequest(1000);
  if (FetchFromBox(book)) return;
  // Perhaps the character has just read the book, and the server hasn't said so yet. So try again, and note a reason in
  // case the mode gives up.
  Handle::NoteServerText("không có sách của lớp");
  PauseAfterRequest(2000);
}

bool AutoTask::LearnBook(int number) {
  if (!Use(bookOf(Char::ownChar()->getClassId(), number))) return false;
  Handle::Notify("Học sách kĩ năng");
  PauseAfterRequest(1000);
  return true;
}

void AutoTask::SpendPoints() {
  constexpr int strength = 0, body = 2, spirit = 3;
  const auto own = Char::ownChar();
  const int classId = own->getClassId();
  if (own->potentialPoints <= 0) return WaitFor("chưa có điểm tiềm năng");
  if (classId != 1 && classId != 3 && classId != ClassId::healer) return WaitFor("hãy cộng hết điểm tiềm năng");
  // Body is filled up to its limit first, the rest goes to the main attribute on a later call.
  // With body at 30, a limit of 35 and 10 points, this call spends 5 on body and the next one the
  // other 5 on strength or spirit.
  const int most = own->level <= schoolLevel ? 35 : 50, missing = most - own->potentials[body];
  const auto service = Service::GetCurrent();
  if (missing > 0) service->addPotentialPoints(body, std::min(own->potentialPoints, missing));
  else service->addPotentialPoints(classId == ClassId::healer ? spirit : strength, own->potentialPoints);
  PauseAfterRequest(reply_timeout::ms);
}

// One call requests the friend list, the next one adds players from this map who aren't in it.
void AutoTask::MakeFriends() {
  constexpr int map = 27, newFriends = 4;
  if (!GoToMap(map)) return;
  const auto service = Service::GetCurrent();
  // Flips only on the right map, because GoToMap returns earlier. The pause after the request
  // leaves time for the list to arrive before the next call reads it.
  hasFriendList_ = !hasFriendList_;
  if (hasFriendList_) {
    service->requestFriendList();
    return PauseAfterRequest(1000);
  }
  // With an empty friend list everybody on the map may be asked, otherwise four players at most.
  // Only a request that is really sent lowers the number.
  int left = GameScr::getFriends().isEmpty() ? GameScr::getCharsInMap().size() : newFriends;
  for (auto& player : GameScr::getCharsInMap())
    if (player && left > 0 && isNotFriend(player->name)) service->addFriend(player->name), left--;
  PauseAfterRequest(2000);
}

// Picks up the wanted items in this zone, then goes to another zone.
void AutoTask::CollectInZones() {
  constexpr int map = 29, wanted = 212, fullBag = 2;
  if (!GoToMap(map)) return;
  const auto own = Char::ownChar();
  const auto distance = [&](const ItemMap& i) { return Res::distance(own->x, own->y, i.x, i.y); };
  // A bag that already holds the wanted item counts as having room, even with two free slots or
  // fewer.
  const bool hasRoom = Char::countFreeBagSlots() > fullBag || Char::hasItemInBag(wanted);
  Ref<ItemMap> nearest;
  for (auto& item : GameScr::getItemMaps()) {
    // An item stays listed after it was asked for, so the mark keeps the character from asking for
    // it again and lets the next nearest have its turn.
    if (!item || item->pickRequested || !item->template_ || item->template_->templateId != wanted) continue;
    if (!nearest || distance(*item) < distance(*nearest)) nearest = item;
  }
  // A full bag ends the mode only when there is something to pick up. Otherwise the search goes on
  // in other zones.
  if (nearest && !hasRoom) return End("Hành trang đầy");
  if (nearest) {
    Char::stepTo(nearest->x, nearest->y);
    Service::GetCurrent()->pickItem(nearest->itemMapId);
    nearest->pickRequested = true;
    return ClientAutoFlow::Delay(500);
  }
  if (Char::findNearestNpc(NpcId::zoneKeeper)) return ClientAutoFlow::BeginZoneChange(self(this), -1);
  // A negative zoneId means that the round starts from the current zone. The number moves on with
  // each request, whatever the server answers, and after the last zone comes 0.
  zoneId = ((zoneId < 0 ? TileMap::getZoneId() : zoneId) + 1) % Rules::zones;
  Service::GetCurrent()->changeZone(zoneId);
  ClientAutoFlow::Delay(2000);
}

// The escort walks ahead once the character has talked to it. The character follows and fights monsters on the way.
void AutoTask::FollowEscort() {
  constexpr int map = 33, escort = 17, step = 36, strideMs = 3000, leftEdge = 59;
  if (!GoToMap(map)) return;
  const auto npc = Char::findNearestNpc(escort);
  if (!npc) return WaitFor(text("chờ ", Npc::npcTemplates[escort]->name));
  // As long as the escort still stands here, talk to it. Once its state is STATE_REMOVED, the walk
  // below begins.
  if (npc->state != Char::STATE_REMOVED) {
    gotoNpcMenu(escort, 0, 0);
    return PauseAfterRequest(1000);
  }
  GameScr::autoFightStep();
  // Fighting goes on in every call, but a step to the left is made only every three seconds.
  if (steadyMs() < nextStride_) return;
  nextStride_ = steadyMs() + strideMs;
  const auto own = Char::ownChar();
  // The last step starts just right of the edge: from x = 60 it leads to 24, and from 59 on the
  // character stays.
  if (own->x > leftEdge) Char::stepTo(own->x - step, own->y);
}

void AutoTask::UseCharm() {
  constexpr int map = 63, x = 1878, y = 336, charm = 219;
  if (!GoToMap(map)) return;
  Char::stepTo(x, y);
  // The pause follows in both cases, so a missing charm is looked for again after three seconds,
  // with the reason already noted.
  if (!Use(charm)) Handle::NoteServerText("không có Bùa của nhiệm vụ");
  PauseAfterRequest(3000);
}
