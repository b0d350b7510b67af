#include "social/ChatPopup.h"

#include <algorithm>

#include "app/GameCanvas.h"
#include "base/text.h"
#include "game/screen/GameScr.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "ui/Paint.h"
#include "world/Char.h"
#include "world/ClientRender.h"
#include "world/SmallImage.h"

namespace {
constexpr int shortText = 9, narrow = 64, normal = 100, widest = 240, tinyScreen = 128;
constexpr int padding = 5, rim = 2;

struct Colours {
  int fill, edge, pointer;  // the last one is a picture
};
constexpr Colours quiet{0xFFFFFF, 0x000000, 941}, loud{0xFFF1CC, 0xE43A00, 302239};

int widthFor(const std::string& text) {
  if (GameCanvas::width == tinyScreen) return tinyScreen;
  return length(text) <= shortText ? narrow : std::clamp(length(text), normal, widest);  // no tower of short lines
}

// Whoever can be seen can be read.
int keptInView(int from, int size, int screenFrom, int screenSize) {
  return std::max(std::min(from, screenFrom + screenSize - size - rim), screenFrom + rim);
}
}  // namespace

Ref<ChatPopup> ChatPopup::addChatPopup(const std::string& text, int ticks, const Ref<Char>& speaker, bool isLoud) {
  auto bubble = make<ChatPopup>();
  bubble->width_ = widthFor(text);
  bubble->text = text;
  bubble->lines_ = TinNhan::WrapText(text, bubble->width_ - 2 * padding);
  bubble->speaker_ = speaker;
  bubble->ticks_ = bubble->fullTicks_ = ticks;
  bubble->isLoud_ = isLoud;
  speaker->chatPopup = bubble;
  getWorldEffects().addElement(bubble);
  return bubble;
}

void ChatPopup::next() {
  const auto speaker = speaker_.get();
  setCurrent(nullptr);
  if (!speaker) return;
  if (page_ + 1 >= pages_.size()) speaker->chatPopup = nullptr;
  else showPage(pages_, page_ + 1, ticks_ > 0 ? ticks_ : fullTicks_, fullTicks_, speaker, isLoud_);
}

void ChatPopup::addPagedChatPopup(const std::string& text, int ticks, const Ref<Char>& speaker, bool isLoud) {
  const auto pages = split(text, "\n");
  showPage({pages.begin(), pages.end()}, 0, ticks, ticks, speaker, isLoud);
}

void ChatPopup::showPage(const Array<std::string>& pages, int page, int ticks, int fullTicks, const Ref<Char>& speaker,
                         bool isLoud) {
  auto bubble = addChatPopup(pages[page], ticks, speaker, isLoud);
  if (pages.size() < 2) return;
  bubble->fullTicks_ = fullTicks;
  bubble->pages_ = pages;
  bubble->page_ = page;
  bubble->nextCommand = make<Command>(mResources::go, Action(&*bubble, &ChatPopup::next));
  setCurrent(bubble);
}

// The next page has the time that this one has left; one that was read to its end gets all of it anew.
void ChatPopup::update() {
  if (ticks_ > 0) ticks_--;
  if (rise_ > 1) rise_--;
  const auto speaker = speaker_.get();
  if (ticks_ == 0 || !speaker || !(speaker->chatPopup.get() == self(this))) getWorldEffects().removeElement(self(this));
}

void ChatPopup::paint(mGraphics& g) {
  const auto speaker = speaker_.get();
  if (!speaker || text.empty()) return;
  const auto scope = ClientRender::Scope(&*speaker);
  const auto& look = isLoud_ ? loud : quiet;
  const int height = Paint::lineHeight * int(lines_.size()) + Paint::lineHeight;
  const int x = speaker->getX();
  int left = x - width_ / 2 - 1, top = speaker->getY() + rise_ - (speaker->height + 10) - height - 13;
  if (speaker->isInView()) {
    left = keptInView(left, width_ + 1, GameScr::getCameraX(), GameCanvas::width);
    top = keptInView(top, height, GameScr::getCameraY(), GameCanvas::height);
  }
  g.setColor(look.fill);
  g.fillRoundRect(left, top, width_ + 1, height, Paint::lineHeight, Paint::lineHeight);
  g.setColor(look.edge);
  g.drawRoundRect(left, top, width_ + 1, height, Paint::lineHeight, Paint::lineHeight);
  SmallImage::drawSmallImage(g, look.pointer, x - 3, top + height, 0, mGraphics::TOP_CENTER);
  const auto ink = TinNhan::InkOnLight();
  int y = top + 6;
  for (auto& line : lines_) {
    TinNhan::PaintText(g, line, left + 1 + (width_ - line.width) / 2, y, ink);
    y += Paint::lineHeight;
  }
}
