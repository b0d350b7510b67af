#pragma once
// The speech bubble over a character. It rises a little, follows who speaks and goes when its ticks are over or
// somebody else's words take its place. A long speech comes page by page: its command brings the next one.
#include <string>
#include <vector>

#include "social/messages/rich_text.h"
#include "tabs/tab.h"
#include "ui/Command.h"
#include "world/Effect2.h"

class Char;

class ChatPopup : public Effect2, public Actor {
 public:
  // isLoud: in warmer colours.
  static Ref<ChatPopup> addChatPopup(const std::string& text, int ticks, const Ref<Char>& speaker, bool isLoud = false);
  static void addPagedChatPopup(const std::string& text, int ticks, const Ref<Char>& speaker, bool isLoud = false);

  // The speech of the running TAB that has more pages; null when none has.
  static Ref<ChatPopup> getCurrent() { return tab<State>().paged; }
  static void setCurrent(Ref<ChatPopup> speech) { tab<State>().paged = std::move(speech); }

  void update() override;
  void paint(mGraphics& g) override;

  Ref<Command> nextCommand;
  std::string text;  // of the page that is shown

 private:
  void next();  // page
  struct State {
    Ref<ChatPopup> paged;
  };
  static void showPage(const Array<std::string>& pages, int page, int ticks, int fullTicks, const Ref<Char>& speaker,
                       bool isLoud);

  std::vector<TinNhan::TextLine> lines_;
  Weak<Char> speaker_;
  Array<std::string> pages_;
  int page_ = 0;
  int width_ = 0, ticks_ = 0, fullTicks_ = 0, rise_ = 7;
  bool isLoud_ = false;
};
