#pragma once
// Requests name a thing by its slot. While the server carries out one that moves things about, nobody here knows what
// lies in that slot when the next request arrives: that one isn't sent. Places are Item::BAG and Item::BOX of the
// running TAB. A move is over when something else lies there, or when no answer has come in time.
#include <cstdint>

namespace slot_moves {
constexpr int everySlot = -1;
void beginSort(int place);
void endSort(int place);
void begin(int place, int slot, int count = INT32_MAX);  // so many leave it; nothing moves while some stay
void refused();  // what was to leave its slot, or the server asks something first; sorting is not refused
bool isMoving(int place, int slot);
inline bool isSorting(int place) { return isMoving(place, everySlot); }
}  // namespace slot_moves
