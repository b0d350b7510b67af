// Selects the pictures of a character: body parts, riders on their mounts, ornaments, and the frames of costumes.
#include <algorithm>
#include <initializer_list>

#include "settings/ClientSettings.h"
#include "ui/GameCanvas.h"
#include "world/SmallImage.h"
#include "world/characters/CharPartInfo.h"
#include "world/characters/Part.h"
#include "world/characters/char_look.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace {
using Table = CharPartInfo::Table;
using Offset = CharPartInfo::Offset;
constexpr int headSlot = 11, wingSlot = 12, footSlot = 13;
// Index, in the images of a head or body part, of the picture used for a rider.
constexpr int riderFrame = 2;
// Marks the last entry of a table below, which stands for all parts without an entry.
constexpr int otherPart = -1;

int tick() { return GameCanvas::gameTick; }

// Icon and position of a rider's head. riderHead() shifts the position for mounts of kind B.
struct RiderHead {
  int part, icon;
  // The position for jumping is also used while the mount gallops.
  Offset jumping, riding;
};
// clang-format off
constexpr RiderHead riderHeads[] = {
    {2, 33, {0, -3}, {-1, -3}}, {11, 147, {0, -3}, {-2, -1}}, {23, 427, {1, -4}, {-1, -2}},
    {24, 430, {1, -4}, {-1, -2}}, {25, 433, {3, -4}, {1, -2}}, {26, 436, {0, -3}, {-2, -1}},
    {27, 439, {0, -3}, {-2, -1}}, {28, 442, {0, -3}, {-2, -1}}, {112, 148, {1, -4}, {-1, -2}},
    {113, 443, {-1, -3}, {-3, -1}}, {124, 1235, {1, -4}, {-1, -2}}, {125, 1237, {-1, -3}, {-1, -2}},
    {126, 1255, {-1, -4}, {-1, -2}}, {127, 1257, {-1, -4}, {-3, -2}}, {137, 1309, {0, -3}, {-2, -1}},
    {138, 1311, {0, -3}, {-2, -1}}, {139, 1315, {2, -5}, {0, -3}}, {140, 1313, {3, -4}, {1, -2}},
    {146, 1416, {1, -3}, {-1, -1}}, {147, 1418, {-2, -4}, {-4, -2}}, {148, 1422, {0, -4}, {-2, -2}},
    {149, 1424, {-2, -4}, {-4, -2}}, {150, 1441, {0, -4}, {-2, -2}}, {151, 1439, {-2, -4}, {-4, -2}},
    {152, 1447, {1, -4}, {-1, -2}}, {153, 1445, {0, -3}, {-2, -1}}, {158, 1585, {-2, -3}, {-4, -1}},
    {159, 1589, {0, -3}, {-2, -1}}, {160, 1587, {2, -2}, {0, 0}}, {161, 1595, {3, -3}, {1, -1}},
    {162, 1597, {-5, -3}, {-7, -1}}, {163, 1604, {-3, -2}, {-5, 0}}, {179, 1978, {3, -3}, {1, -1}},
    {182, 2006, {3, -3}, {1, -1}}, {185, 2129, {-4, -3}, {-6, -1}}, {188, 2156, {0, -3}, {-2, -1}},
    {205, 2451, {0, -3}, {-2, -1}}, {210, 2519, {0, -5}, {-2, -3}}, {211, 2521, {-1, -3}, {-3, -1}},
    {212, 2523, {-2, -2}, {-4, 0}}, {213, 2525, {0, -3}, {0, -1}}, {214, 2526, {1, -3}, {-1, -1}},
    {-1, 33, {2, -5}, {-1, -3}}};

// A body has a finished position for each kind of mount, while heads are shifted by calculation.
// Here riding comes before jumping, the reverse of RiderHead, so mind the order when adding rows.
struct RiderBody {
  struct Pose {
    int icon;
    Offset onA, onB1, onB2;
  };
  int part;
  Pose riding, jumping;
};
constexpr RiderBody riderBodies[] = {
    {1, {9, {2, -1}, {0, 0}, {-5, -2}}, {13, {4, -4}, {-1, -4}, {-8, -6}}},
    {3, {41, {0, -3}, {0, -1}, {-5, -3}}, {45, {4, -4}, {-1, -4}, {-8, -6}}},
    {5, {70, {0, -2}, {-1, -1}, {-6, -2}}, {73, {4, -3}, {-1, -4}, {-9, -7}}},
    {7, {97, {0, -2}, {-1, -1}, {-6, -2}}, {101, {4, -3}, {-1, -4}, {-9, -7}}},
    {10, {133, {0, -2}, {-1, -1}, {-6, -2}}, {137, {4, -3}, {-1, -4}, {-9, -7}}},
    {18, {369, {0, -2}, {-1, -1}, {-6, -2}}, {365, {4, -3}, {-1, -4}, {-9, -7}}},
    {20, {395, {0, -2}, {-1, -1}, {-6, -2}}, {391, {4, -3}, {-1, -4}, {-9, -7}}},
    {22, {421, {0, -2}, {-1, -1}, {-6, -2}}, {417, {4, -3}, {-1, -4}, {-9, -7}}},
    {29, {468, {0, -2}, {0, -1}, {-6, -2}}, {472, {1, -3}, {-3, -3}, {-11, -6}}},
    {32, {502, {0, -2}, {0, -1}, {-6, -2}}, {506, {1, -3}, {-3, -3}, {-11, -6}}},
    {34, {540, {0, -2}, {0, -1}, {-5, -2}}, {531, {3, -3}, {-1, -4}, {-8, -7}}},
    {36, {555, {0, -2}, {0, -1}, {-5, -2}}, {559, {3, -3}, {-1, -4}, {-8, -7}}},
    {38, {794, {0, -2}, {0, -1}, {-5, -2}}, {798, {3, -3}, {-1, -4}, {-8, -7}}},
    {42, {966, {0, -2}, {0, -1}, {-5, -2}}, {970, {3, -3}, {-1, -4}, {-8, -7}}},
    {94, {1139, {0, -2}, {0, -1}, {-5, -2}}, {1142, {0, -4}, {-4, -4}, {-12, -7}}},
    {141, {1343, {-2, -1}, {-3, 0}, {-7, -1}}, {1348, {3, -4}, {-1, -4}, {-9, -7}}},
    {154, {1479, {0, 0}, {0, 1}, {-3, -1}}, {1487, {-3, 0}, {-8, 0}, {-15, -3}}},
    {156, {1502, {3, -2}, {0, 2}, {-3, 0}}, {1507, {1, -3}, {-4, -3}, {-10, -7}}},
    {157, {1808, {0, -1}, {-1, -1}, {-6, -2}}, {1812, {4, -4}, {-1, -4}, {-8, -7}}},
    {173, {1834, {0, -1}, {-1, -1}, {-6, -2}}, {1838, {4, -4}, {-1, -4}, {-8, -7}}},
    {180, {1955, {0, -1}, {-1, -1}, {-6, -2}}, {1959, {4, -4}, {-1, -4}, {-8, -7}}},
    {183, {1983, {0, -1}, {-1, -1}, {-6, -2}}, {1987, {4, -4}, {-1, -4}, {-8, -7}}},
    {186, {2135, {0, -1}, {-2, -1}, {-8, -2}}, {2117, {-3, -2}, {-6, -2}, {-14, -5}}},
    {189, {2135, {0, -1}, {-2, -1}, {-8, -2}}, {2144, {-3, -2}, {-6, -2}, {-14, -5}}},
    {197, {2337, {-3, 0}, {-4, 0}, {-5, -1}}, {2342, {-1, -4}, {-5, -4}, {-10, -6}}},
    {199, {2363, {-3, 0}, {-4, 0}, {-5, -1}}, {2373, {-1, -4}, {-5, -4}, {-10, -6}}},
    {206, {2456, {-3, 0}, {-4, 0}, {-9, -1}}, {2459, {-1, -4}, {-5, -4}, {-10, -6}}},
    {-1, {9, {2, -1}, {0, 0}, {-5, -2}}, {13, {3, -3}, {0, -4}, {-7, -6}}}};

// Pairs of leg part and icon. riderLegHeight() relies on the pair for other parts being the last.
constexpr std::pair<int, int> riderLegs[] = {
    {4, 58}, {6, 86}, {8, 114}, {9, 123}, {17, 353}, {19, 379}, {21, 405}, {30, 484}, {33, 518}, {35, 544},
    {37, 571}, {39, 810}, {43, 982}, {95, 1156}, {142, 1360}, {155, 1494}, {157, 1519}, {otherPart, 26}};
// clang-format on

template <class T, std::size_t N>
const T& entryFor(const T (&table)[N], int part) {
  // The first match wins. Looking up otherPart finds the last entry as well, which is how
  // riderHead() asks for the fallback on purpose.
  auto it = std::find_if(std::begin(table), std::end(table), [&](auto& e) { return e.part == part; });
  return it == std::end(table) ? table[N - 1] : *it;
}

Offset operator+(Offset a, Offset b) { return {a.dx + b.dx, a.dy + b.dy}; }

// Finds the icon of a body part, and its position on this mount as the server has sent it. False: the server has sent
// none, so use the tables above.
bool findServerPart(const Table& table, int partId, int mount, RiderPart& result) {
  auto entry = table.find(partId);
  // Both the part and this mount must be known. A part that was sent without a place on this mount
  // also falls back to the tables, and result is untouched then.
  if (entry == table.end()) return false;
  auto place = entry->second.offsets.find(mount);
  if (place == entry->second.offsets.end()) return false;
  auto part = Part::find(partId);
  // The part's own rider picture needs at least three images; until the part has them, the icon
  // sent with the offsets is used.
  const bool hasFrame = part && part->images.size() > riderFrame;
  result = {hasFrame ? part->images[riderFrame].iconId : entry->second.value, place->second.dx, place->second.dy};
  return true;
}

// The icon of a head that isn't in the table, for example a mask: one of the pictures that this head has on foot.
int ownRiderHead(const Char& c, int otherwise) {
  const auto head = Part::find(c.headPart);
  return head && head->images.size() > riderFrame ? head->images[riderFrame].iconId : otherwise;
}

const Table& tableFor(const Char& c, const Table& jumping, const Table& galloping, const Table& riding) {
  return c.state == Char::STATE_JUMP ? jumping : c.isGalloping ? galloping : riding;
}

// The item template of an ornament. The player's character wears the item; for others the server sends the template.
int ornamentTemplate(const Char& c, int slot, int fromServer) {
  if (!c.isOwn) return fromServer;
  // The list of worn items may be too short for this slot. For the own character, having no
  // ornament gives -1, which falls outside the id ranges in wingFrames() and footAura().
  auto item = slot < c.body.size() ? c.body[slot] : Ref<Item>();
  return item && item->template_ ? item->template_->templateId : -1;
}

// These are settings of the player that apply to all characters alike, as no character is passed
// in. The slots under default can't be hidden.
bool isHidden(Char::CostumeSlot slot) {
  const auto& settings = ClientSettings::getPreferences();
  switch (slot) {
    case Char::COSTUME_HEAD:
    case Char::COSTUME_BODY:
    case Char::COSTUME_LEGS: return settings.isHideFashion;
    case Char::COSTUME_WEAPON: return settings.isHideWeaponFashion;
    case Char::COSTUME_MASK: return settings.isHideMask;
    default: return false;
  }
}

// Ticks between two frames of the wings; 0: they don't move.
int wingPeriod(const Char& c) {
  if (isStanding(c)) return 10;
  if (isRunning(c)) return 2;
  return c.state == Char::STATE_JUMP || c.state == Char::STATE_FALL ? 3 : 0;
}
}  // namespace

const Array<std::array<std::array<int, 3>, 4>> Char::partFrames{
    // clang-format off
    {{{0, -10, 32}, {1, -7, 7}, {1, -11, 15}, {1, -9, 45}}},
    {{{0, -10, 33}, {1, -7, 7}, {1, -11, 16}, {1, -9, 46}}},
    {{{1, -10, 33}, {2, -10, 11}, {2, -9, 16}, {1, -12, 49}}},
    {{{1, -10, 32}, {3, -11, 9}, {3, -11, 16}, {1, -13, 47}}},
    {{{1, -10, 34}, {4, -9, 9}, {4, -8, 16}, {1, -12, 47}}},
    {{{1, -10, 34}, {5, -11, 11}, {5, -10, 17}, {1, -13, 49}}},
    {{{1, -10, 33}, {6, -9, 9}, {6, -8, 16}, {1, -12, 47}}},
    {{{0, -9, 36}, {7, -5, 15}, {7, -10, 21}, {1, -8, 49}}},
    {{{4, -13, 26}, {0, 0, 0}, {0, 0, 0}, {0, 0, 0}}},
    {{{5, -13, 25}, {0, 0, 0}, {0, 0, 0}, {0, 0, 0}}},
    {{{6, -12, 26}, {0, 0, 0}, {0, 0, 0}, {0, 0, 0}}},
    {{{7, -13, 25}, {0, 0, 0}, {0, 0, 0}, {0, 0, 0}}},
    {{{0, -9, 35}, {8, -4, 13}, {8, -14, 27}, {1, -9, 49}}},
    {{{0, -9, 31}, {9, -11, 8}, {10, -10, 17}, {0, 0, 0}}},
    {{{2, -7, 33}, {9, -11, 8}, {11, -8, 15}, {0, 0, 0}}},
    {{{2, -8, 32}, {9, -11, 8}, {12, -8, 14}, {0, 0, 0}}},
    {{{2, -7, 32}, {9, -11, 8}, {13, -12, 15}, {0, 0, 0}}},
    {{{0, -11, 31}, {9, -11, 8}, {14, -15, 18}, {0, 0, 0}}},
    {{{2, -9, 32}, {9, -11, 8}, {15, -13, 19}, {0, 0, 0}}},
    {{{2, -9, 31}, {9, -11, 8}, {16, -7, 22}, {0, 0, 0}}},
    {{{2, -9, 32}, {9, -11, 8}, {17, -11, 18}, {0, 0, 0}}},
    {{{3, -12, 34}, {8, -4, 13}, {8, -15, 25}, {1, -10, 46}}},
    {{{0, -9, 32}, {8, -4, 9}, {10, -10, 18}, {0, 0, 0}}},
    {{{2, -7, 34}, {8, -4, 9}, {11, -8, 16}, {0, 0, 0}}},
    {{{2, -8, 33}, {8, -4, 9}, {12, -8, 15}, {0, 0, 0}}},
    {{{2, -7, 33}, {8, -4, 9}, {13, -12, 16}, {0, 0, 0}}},
    {{{0, -11, 32}, {7, -5, 9}, {14, -15, 19}, {0, 0, 0}}},
    {{{2, -9, 33}, {7, -5, 9}, {15, -13, 20}, {0, 0, 0}}},
    {{{2, -9, 32}, {7, -5, 9}, {16, -7, 23}, {0, 0, 0}}},
    {{{2, -9, 33}, {7, -5, 9}, {17, -11, 19}, {0, 0, 0}}}
    // clang-format on
};

BodyParts bodyPartsOf(Char& c) {
  auto mask = c.body.size() > headSlot ? c.body[headSlot] : Ref<Item>();
  // This changes the character itself, so riderHead() and ownRiderHead(), which read headPart,
  // show the mask's head too.
  if (mask && mask->template_->partId >= 0) c.headPart = mask->template_->partId;
  BodyParts parts{Part::find(c.headPart), Part::find(c.legPart), Part::find(c.bodyPart), Part::find(c.weaponPart)};
  // A head with fewer than 8 images, or one that isn't ready, is replaced by the default head for
  // the gender. The other parts have no such fallback.
  if (!parts.head || parts.head->images.size() < 8 || !parts.head->isReady())
    parts.head = Char::getDefaultPart(c.gender);
  for (auto& part : {parts.leg, parts.body, parts.weapon})
    if (part) part->isReady();
  // The test is on the costume as shown, not on its id: while it is hidden or still loading, the
  // ordinary weapon stays visible.
  if (shownCostume(c, Char::COSTUME_WEAPON)) parts.weapon = nullptr;
  return parts;
}

void Char::setDefaultWeaponPart() { weaponPart = 15; }
void Char::setDefaultBodyPart() { bodyPart = gender == 0 ? 10 : 1; }
void Char::setDefaultLegPart() { legPart = gender == 0 ? 9 : 0; }

void Char::setDefaultParts() {
  setDefaultWeaponPart();
  setDefaultBodyPart();
  setDefaultLegPart();
}

// An item without a body part of its own gives the default look.
void Char::showWorn(const Item& worn) {
  const int type = worn.template_->type, part = worn.template_->partId;
  // The cast to void gives both branches of the conditional the same type, since the setters
  // return nothing. Items of other types change nothing here.
  if (type == ItemType::weapon) part >= 0 ? void(weaponPart = part) : setDefaultWeaponPart();
  if (type == ItemType::shirt) part >= 0 ? void(bodyPart = part) : setDefaultBodyPart();
  if (type == ItemType::trousers) part >= 0 ? void(legPart = part) : setDefaultLegPart();
}

Ref<Part> Char::getDefaultPart(int gender) { return Part::find(gender == 0 ? 27 : 2); }

// ---- Costumes

Ref<DataSkillEff> shownCostume(const Char& c, Char::CostumeSlot slot) {
  // The setting is checked first, so a hidden costume isn't loaded on this path. Null can mean
  // hidden, empty or not loaded yet.
  return isHidden(slot) ? Ref<DataSkillEff>() : costumeData(c, slot);
}

int costumeFrame(const Char& c, Char::CostumeSlot slot) {
  const auto& costume = c.costumes[slot];
  // Legs and backs also follow a mount that is worn only as a costume, without isRiding() being
  // true.
  const bool goesWithMount =
      slot == Char::COSTUME_LEGS || slot == Char::COSTUME_BACK || slot == Char::COSTUME_BACK_AURA;
  const bool isMounted = isRiding(c) || (goesWithMount && c.costumes[Char::COSTUME_MOUNT].id >= 0);
  // While the mount moves, the frame comes from mapStep, which stepCostumes() advances; otherwise
  // the costume follows the body's frame.
  const int frame = isMounted && !isStanding(c) ? Char::effectFrameMap[std::size_t(costume.mapStep)] : c.frame;
  // Each cycle is a set of 30 frames, so cycle 2 and frame 4 give 64.
  return 30 * costume.cycle + frame;
}

// ---- Riders

RiderPart riderHead(const Char& c) {
  RiderPart result;
  const int mount = mountTemplate(c);
  const bool isJumping = c.state == Char::STATE_JUMP;
  // Places from the server are already meant for this mount, so they are returned without the
  // shifts for kind B below.
  if (findServerPart(tableFor(c, CharPartInfo::tableA1, CharPartInfo::tableA3, CharPartInfo::tableA2), c.headPart,
                     mount, result))
    return result;
  constexpr int headForJumps = 2;  // riderHeads has an entry for this head, but only for jumps
  const auto& entry = entryFor(riderHeads, c.headPart == headForJumps && !isJumping ? otherPart : c.headPart);
  const bool isHigh = isJumping || c.isGalloping;
  auto place = isHigh ? entry.jumping : entry.riding;
  // Head 11 riding on mountB1 is at {-2, -1} + {0, 1} = {-2, 0}; jumping on mountB2 it is at {0,
  // -3} + {-7, -1} = {-7, -4}.
  if (mount == mountB1) place = place + (isHigh ? Offset{-2, 1} : Offset{0, 1});
  if (mount == mountB2) place = place + (isHigh ? Offset{-7, -1} : Offset{-5, -1});
  // Only the last entry asks for a picture of the head itself; its icon 33 is used if there is
  // none.
  return {entry.part == otherPart ? ownRiderHead(c, entry.icon) : entry.icon, place.dx, place.dy};
}

RiderPart riderBody(const Char& c) {
  RiderPart result;
  const int mount = mountTemplate(c);
  if (findServerPart(tableFor(c, CharPartInfo::tableB1, CharPartInfo::tableB3, CharPartInfo::tableB2), c.bodyPart,
                     mount, result))
    return result;
  const auto& entry = entryFor(riderBodies, c.bodyPart);
  // Body 3 at a gallop on mountB2 takes the jumping pose: icon 45 at {-8, -6}.
  const auto& pose = c.state == Char::STATE_JUMP || c.isGalloping ? entry.jumping : entry.riding;
  Offset place;
  if (mount == mountB1) place = pose.onB1;
  if (mount == mountB2) place = pose.onB2;
  if (mount == mountA1 || mount == mountA2) place = pose.onA;
  return {pose.icon, place.dx, place.dy};
}

int riderLegHeight(const Char& c) {
  // The ids of heads and legs differ, so both can be in this table.
  auto entry = CharPartInfo::tableA1.find(c.legPart);
  if (entry != CharPartInfo::tableA1.end()) return SmallImage::getHeightOf(entry->second.value);
  // The search stops before the last pair, so a failed search yields that pair instead of the end
  // of the table. Leg 6 gives icon 86, and leg 7, which has no pair, gives icon 26.
  auto it = std::find_if(std::begin(riderLegs), std::end(riderLegs) - 1, [&](auto& e) { return e.first == c.legPart; });
  return SmallImage::getHeightOf(it->second);
}

// ---- Ornaments

const std::array<int, 4>* wingFrames(const Char& c) {
  // Three pictures played forth and back make four frames, hence the modulo 4 in stepOrnaments().
  // The tables are static, so the returned pointer stays valid.
  static constexpr std::array<std::array<int, 4>, 3> riding{
      {{2029, 2030, 2031, 2030}, {2035, 2036, 2037, 2036}, {2032, 2033, 2034, 2033}}};
  static constexpr std::array<std::array<int, 4>, 3> onFoot{
      {{1635, 1636, 1637, 1636}, {1652, 1653, 1654, 1653}, {1655, 1656, 1657, 1656}}};
  // Templates 420 to 422 have wings: 421 is kind 1, which on foot shows 1652, 1653, 1654, 1653.
  const int kind = ornamentTemplate(c, wingSlot, c.wingItemId) - 420;
  if (kind < 0 || kind > 2) return nullptr;
  return &(isRiding(c) ? riding : onFoot)[std::size_t(kind)];
}

int footAura(const Char& c) {
  const int kind = ornamentTemplate(c, footSlot, c.backItemId) - 425;
  const bool isOnFeet = isStanding(c) || isRunning(c) || c.state == Char::STATE_SINK;
  // Templates 425, 426 and 427 give 1687, 1682 and 1677. Other templates and other states give -1,
  // which means no aura.
  return isOnFeet && kind >= 0 && kind <= 2 ? 1687 - 5 * kind : -1;
}

void stepOrnaments(Char& c) {
  if (const int period = wingPeriod(c); period > 0 && tick() % period == 0) c.wingFrame = (c.wingFrame + 1) % 4;
  const int mount = mountTemplate(c), level = mountLevel(c);
  // The two depend on different mounts, so at most one is true, and it decides whether the frame
  // counts to 3 or to 12.
  const bool hasTrail = mount == mountB1 && level >= 3, hasFlames = mount == mountB2 && level >= 2;
  if (c.isRidingB && (hasTrail || hasFlames)) c.mountTrailFrame = (c.mountTrailFrame + 1) % (hasTrail ? 3 : 12);
}

// ---- The position of riders, and of effects, on a mount

int riderBob(const Char& c) {
  static constexpr std::array moving{Char::COSTUME_HEAD, Char::COSTUME_BODY, Char::COSTUME_WEAPON, Char::COSTUME_MASK,
                                     Char::COSTUME_BACK};
  // Gives 1 in two of six ticks, when the remainder is 4 or 5.
  if (isRunning(c)) return tick() % 6 > 3;
  if (!isStanding(c)) return 0;
  // A costume on a standing body follows the body's frame 0 or 1, so the rider takes the same
  // beat. Without one, the clock sets it: 1 in 7 of 20 ticks, for the remainders 13 to 19.
  const bool followsBody =
      c.frame <= 1 && std::ranges::any_of(moving, [&](auto slot) { return bool(shownCostume(c, slot)); });
  return followsBody ? c.frame : tick() % 20 > 12;
}

void stepRider(Char& c) {
  if (!c.isRidingA) return;
  if (isStanding(c)) {
    c.mountAFrame = riderBob(c);
    c.mountLift = -c.mountAFrame;
  } else if (isRunning(c)) {
    const int t = tick() % 12;
    // Twelve ticks make one round: ticks 0 to 3 show frame 0, 4 to 6 frame 1 with lift 2, 7 to 9
    // frame 2 with lift 4, and 10 and 11 frame 3 with lift 2.
    c.mountAFrame = t < 4 ? 0 : t < 7 ? 1 : t < 10 ? 2 : 3;
    if (t >= 4) c.mountLift = t >= 7 && t < 10 ? 4 : 2;
  }
}

int effectLift(Char& c) {
  // A mount costume goes before the fixed 12 of an ordinary mount. Until its data is loaded, a
  // rider gets the fixed value.
  if (auto data = costumeData(c, Char::COSTUME_MOUNT)) {
    const int frame = mountEffectFrame(c);
    // A frame without an entry in offsetsY gets just the base.
    return data->baseY + (frame >= 0 && frame < data->offsetsY.size() ? data->offsetsY[frame] : 0);
  }
  return isRiding(c) ? 12 : 0;
}

int riderShiftX(const Char& c) {
  if (c.isRidingFramed) return -c.dir;
  // The shift goes against the direction of dir: on mountB2 it is -7 for dir 1 and 7 for dir -1.
  if (c.isRidingB) return c.dir * (mountTemplate(c) == mountB2 ? -7 : -4);
  return c.isRidingA ? -3 * c.dir : 0;
}

// A positive result means up, so the painters subtract it from y.
int riderLiftY(const Char& c) {
  if (c.isRidingFramed) return c.state == Char::STATE_JUMP ? 4 : 2;
  return c.isRidingB ? (mountTemplate(c) == mountB2 ? 6 : 4) : 0;
}

bool Char::isOverheadEffect(int id) {
  // Both ends of a range belong to it, so a single id is written as a pair such as {189, 189}.
  static constexpr std::pair<int, int> ranges[] = {{12, 20},   {189, 189}, {192, 192}, {195, 199}, {202, 207},
                                                   {210, 212}, {214, 214}, {216, 217}, {220, 229}, {236, 240}};
  return std::ranges::any_of(ranges, [&](auto& r) { return id >= r.first && id <= r.second; });
}
