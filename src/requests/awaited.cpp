#include "requests/awaited.h"

#include <algorithm>
#include <vector>

#include "base/environment.h"
#include "net/incoming.h"
#include "platform/bilingual.h"
#include "platform/mResources.h"
#include "requests/patience.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "ui/InfoMe.h"

namespace {
using enum Family;
using namespace awaited;

struct Reply {
  Family family;
  int id;
  bool operator==(const Reply&) const = default;
};

struct Answer {
  What what;
  Reply reply;
};
constexpr Answer answers[] = {{Purchase, {Main, 9}},        {Purchase, {Main, 13}},       {Purchase, {Main, 103}},
                              {Sale, {Main, 14}},           {Sale, {Main, 102}},          {Work, {Main, 19}},
                              {Work, {Main, 20}},           {Work, {Main, 21}},           {Work, {Main, 22}},
                              {Work, {Main, 112}},          {Work, {Main, 124}},          {Work, {Minus28, -88}},
                              {Card, {Minus28, -72}},       {Member, {Main, 82}},         {Member, {Main, 83}},
                              {Member, {Minus30, -87}},     {Place, {Main, 52}},          {Points, {Minus30, -109}},
                              {Points, {Minus30, -125}},    {ClanOrder, {Minus28, -111}}, {ClanOrder, {Minus28, -113}},
                              {ClanOrder, {Minus28, -116}}, {SortedBag, {Minus30, -107}}};

// Alerts, notices, speech, questions, menus, another map: whatever was asked has been refused, or has led there.
constexpr Reply words[] = {{Main, -26}, {Main, -24}, {Main, -18}, {Main, -16},    {Main, 30},
                           {Main, 34},  {Main, 38},  {Main, 39},  {Main, 40},     {Main, 53},
                           {Main, 54},  {Main, 55},  {Main, 57},  {Main, 63},     {Main, 92},
                           {Main, 107}, {Main, 109}, {Main, 126}, {Minus28, -86}, {Minus30, -89}};

struct Entry {
  What what;
  int slot;
  std::int64_t until;
};
struct State {
  std::vector<Entry> entries;
};
auto& entries() { return tab<State>().entries; }

void endOverdue() {
  const auto isOverdue = [](auto& e) { return steadyMs() >= e.until; };
  const auto isMissed = [&](auto& e) { return isOverdue(e) && e.what != BagSlot && e.what != Question; };
  const bool isAnyMissed = std::ranges::any_of(entries(), isMissed);
  std::erase_if(entries(), isOverdue);
  if (isAnyMissed) InfoMe::showSystemMessage(bilingual("Máy chủ chưa trả lời.", "The server hasn't answered."));
}
const At moments[] = {{Moment::TabTick, "answers", endOverdue},
                      {Moment::LinkEnded, "answers", [] { entries().clear(); }}};
}  // namespace

namespace awaited {
bool is(What what, int slot) {
  return std::ranges::any_of(entries(), [=](auto& e) { return e.what == what && e.slot == slot; });
}
void end(What what, int slot) {
  std::erase_if(entries(), [=](auto& e) { return e.what == what && e.slot == slot; });
}
void begin(What what, int slot) {
  end(what, slot);
  entries().push_back({what, slot, steadyMs() + patience::answerMs});
}
bool ask(What what) {
  if (is(what)) return InfoMe::showSystemMessage(mResources::pleaseWait), false;
  begin(what);
  return true;
}
bool isMoving(int bagSlot) { return is(SortedBag) || is(BagSlot, bagSlot); }

void hear(Family family, int id) {
  const Reply reply{family, id};
  if (std::ranges::count(words, reply) > 0)  // sorting isn't refused, and until it is done every slot is another one
    std::erase_if(entries(), [](auto& e) { return e.what != SortedBag; });
  for (auto& answer : answers)
    if (answer.reply == reply) end(answer.what);
}
}  // namespace awaited
