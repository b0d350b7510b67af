#pragma once
// The speech bubble over a character. It follows the character and disappears after the given ticks, or when the
// character says something else. addPagedChatPopup() shows one paragraph at a time; nextCommand shows the next one.
#include <string>
#include <vector>

#include "social/messages/rich_text.h"
#include "ui/Command.h"
#include "world/effects/Effect2.h"
#include "world/surroundings.h"

class Char;

class ChatPopup : public Effect2, public Actor {
 public:
  // isLoud: painted in warmer colours.
  static Ref<ChatPopup> addChatPopup(const std::string& text, int ticks, const Ref<Char>& speaker, bool isLoud = false);
  static void addPagedChatPopup(const std::string& text, int ticks, const Ref<Char>& speaker, bool isLoud = false);

  // The bubble of the current account that has several pages, or null. It may have disappeared already.
  static Ref<ChatPopup> getCurrent() { return GameScr::getPagedSpeech(); }
  static void setCurrent(Ref<ChatPopup> speech) { GameScr::getPagedSpeech() = std::move(speech); }

  void update() override;
  void paint(mGraphics& g) override;

  Ref<Command> nextCommand;
  std::string text;  // text of the shown page

 private:
  void next();
  static void showPage(const Array<std::string>& pages, int page, int ticks, int fullTicks, const Ref<Char>& speaker,
                       bool isLoud);

  std::vector<TinNhan::TextLine> lines_;
  Weak<Char> speaker_;
  Array<std::string> pages_;
  int page_ = 0;
  int width_ = 0, ticks_ = 0, fullTicks_ = 0, rise_ = 7;
  bool isLoud_ = false;
};
