#include "social/ChatPopup.h"

#include <algorithm>

#include "base/text.h"
#include "panel/GameScr.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "tabs/moments.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "ui/Paint.h"
#include "world/ClientRender.h"
#include "world/SmallImage.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"

namespace {
constexpr int shortText = 9, narrow = 64, normal = 100, widest = 240, tinyScreen = 128;
constexpr int padding = 5, rim = 2;

struct Colours {
  int fill, edge, pointer;  // pointer: picture of the tip that points to the speaker
};
constexpr Colours quiet{0xFFFFFF, 0x000000, 941}, loud{0xFFF1CC, 0xE43A00, 302239};

int widthFor(const std::string& text) {
  if (GameCanvas::width == tinyScreen) return tinyScreen;
  // A long text gets a wide bubble, because a narrow one could be higher than the window.
  return length(text) <= shortText ? narrow : std::clamp(length(text), normal, widest);
}

int keptInView(int from, int size, int screenSize) { return std::max(std::min(from, screenSize - size - rim), rim); }

// Moves a bubble into the window. If the account strip covers the bubble, moves it to the left, but not past its
// speaker; if the strip still covers it, also moves it below the strip. Coordinates of the screen, not of the map.
Area movedIntoView(Area bubble, int speakerX) {
  bubble.x = keptInView(bubble.x, bubble.w, GameCanvas::width);
  bubble.y = keptInView(bubble.y, bubble.h, GameCanvas::height);
  const auto& strip = mScreen::accountStrip;
  const bool isBeside = bubble.x + bubble.w <= strip.x || strip.x + strip.w <= bubble.x;
  const bool isCovered = !isBeside && bubble.y < strip.y + strip.h && strip.y < bubble.y + bubble.h;
  if (!isCovered) return bubble;
  const int right = std::max(strip.x - rim, speakerX + 2 * padding);
  bubble.x = keptInView(right - bubble.w, bubble.w, GameCanvas::width);
  if (bubble.x + bubble.w > strip.x) bubble.y = keptInView(strip.y + strip.h + rim, bubble.h, GameCanvas::height);
  return bubble;
}

// If the player has closed an NPC's menu without a choice, removes the NPC's bubble, too.
void endSpeechOfNpc() {
  const auto own = Char::ownChar();
  const auto npc = own ? own->npcFocus.get() : nullptr;
  if (npc && GameCanvas::getMenu()->isCancelled) npc->chatPopup = nullptr;
}
const At moments[] = {{Moment::MenuOpened, "pages of a speech", [] { ChatPopup::setCurrent(nullptr); }},
                      {Moment::MenuClosed, "speech of an NPC", endSpeechOfNpc}};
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

// Shows the next page, or removes the bubble after the last one. The next page gets the time that is left, or the full
// time if none is.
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
  const int x = speaker->paintedX();
  const int cameraX = GameScr::getCameraX(), cameraY = GameScr::getCameraY();
  Area place{x - width_ / 2 - 1 - cameraX, speaker->paintedY() + rise_ - (speaker->height + 10) - height - 13 - cameraY,
             width_ + 1, height};
  if (speaker->isInView()) place = movedIntoView(place, x - cameraX);
  const int left = place.x + cameraX, top = place.y + cameraY;
  g.setColor(look.fill);
  g.fillRoundRect(left, top, width_ + 1, height, Paint::lineHeight, Paint::lineHeight);
  g.setColor(look.edge);
  g.drawRoundRect(left, top, width_ + 1, height, Paint::lineHeight, Paint::lineHeight);
  const int pointer = std::clamp(x, left + 2 * padding, left + width_ - 2 * padding);
  SmallImage::drawSmallImage(g, look.pointer, pointer - 3, top + height, 0, mGraphics::TOP_CENTER);
  const auto ink = TinNhan::InkOnLight(mFont::style8);
  int y = top + 6;
  for (auto& line : lines_) {
    TinNhan::PaintText(g, line, left + 1 + (width_ - line.width) / 2, y, ink);
    y += Paint::lineHeight;
  }
}
