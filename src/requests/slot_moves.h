#pragma once
// Requests name a thing by its slot. While the server carries out one that moves things about, nobody here knows what
// lies in that slot when the next request arrives: that one isn't sent. Places are Item::BAG and Item::BOX of the
// running TAB. A move that gets no answer is over after eight seconds: slow lines pause for five.
namespace slot_moves {
constexpr int everySlot = -1, longestMs = 8000;
void begin(int place, int slot = everySlot);
void end(int place, int slot = everySlot);
void refused();  // something that was to be worn; sorting is not refused
bool isMoving(int place, int slot);
inline bool isSorting(int place) { return isMoving(place, everySlot); }
}  // namespace slot_moves
