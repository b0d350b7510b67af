#pragma once
// What the HUD tells about features that have no place of their own on the game screen. Each puts its answer here; all
// of it is asked inside the TAB on screen.
#include <string>

#include "game/panel/panels.h"

namespace GameScr {
struct HudNews {
  // The automatic play: what it is doing ("" when the player plays), and the word for the round button of a mode that
  // has one of its own
  std::string (*autoStatus)() = [] { return std::string(); };
  std::string (*autoWord)() = [] { return std::string(); };

  // Chat and mail
  int (*privateSenders)() = [] { return 0; };  // who wrote and was not read
  bool (*isClanNew)() = [] { return false; };
  bool (*isPartyNew)() = [] { return false; };
  bool (*isAnythingUnread)() = [] { return false; };
  bool (*isMailUnread)() = [] { return false; };
  void (*readPrivate)() = openMessages;  // after a tap on the line that tells of them
  void (*readGroup)() = openMessages;
};
inline HudNews hudNews;
}  // namespace GameScr
