#pragma once
// Toasts of the current account: short messages near the top of the screen, at most four at a time. They are also added
// to the chat log. The game screen updates and paints them. room: the place of the newest toast; older ones are above.
#include <string>
#include <vector>

#include "base/MyVector.h"
#include "ui/area.h"

class InfoItem;
class mFont;
class mGraphics;

namespace InfoMe {
constexpr int slideInTicks = 15, showTicks = 50, slideOutTicks = 8;
constexpr int maxVisible = 4, rowHeight = 14, rowGap = 2;

struct ActiveRow : Object {
  enum class State { SlideIn, Main, SlideOut };
  explicit ActiveRow(const InfoItem& item);
  std::string text;
  Ref<mFont> font;
  float alpha = 0;
  float offsetY = rowHeight + rowGap;  // distance from the final place of the row
  int timer = slideInTicks, timerTotal = slideInTicks;
  int textWidth = 0;
  State state = State::SlideIn;
};

MyVector<ActiveRow>& getRows();  // newest first
void showSystemMessage(const std::string& text);
void showSystemMessageStyled(const std::string& text, Ref<mFont> font);
// For gained experience, money and items. There may be thousands in a night, so a full chat log removes them before its
// oldest messages.
void showGain(const std::string& text, Ref<mFont> font = nullptr);
void addRow(const Ref<InfoItem>& item, bool isGain = false);
bool isEmpty();
bool covers(const Area& place, const Area& room);  // toasts cover a part of this place

// Functions that are called with each toast and each new alert of the server, for the account that shows it. A feature
// adds its function beside its code:
//   const bool hearsToasts = (InfoMe::listeners.push_back(onToast), true);
inline std::vector<void (*)(const std::string& toast, bool isGain)> listeners;

void update(const Area& room);
void paint(mGraphics& g, const Area& room);
}  // namespace InfoMe
