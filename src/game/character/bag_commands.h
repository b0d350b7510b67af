#pragma once
// What can be done with the own bag. Every command carries its item.
class Value;

namespace GameScr {
void openItemMenu(const Value& item);
void useFromBag(const Value& item);
void sortBag();
}  // namespace GameScr
