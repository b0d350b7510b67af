#pragma once
// Menus that the server sends to the running TAB. An automatic feature may answer one in the player's place: it puts
// its test here, and the first that says true has taken the menu.
#include "base/MyVector.h"

class Command;

namespace GameScr {
struct MenuAnswers {
  using Answer = bool (*)(const MyVector<Command>& menu);
  static constexpr Answer nobody = [](auto&) { return false; };
  Answer firstTasks = nobody;   // of a beginner
  Answer questNpc = nobody;     // daily tasks and beast hunts
  Answer cloneReturn = nobody;  // to the own body
  Answer market = nobody;

  // The texts of an NPC that offers a choice; and what one says.
  bool (*options)(int npcTemplate, const MyVector<std::string>& texts) = [](int, auto&) { return false; };
  void (*hear)(int npcTemplate, const std::string& text) = [](int, auto&) {};
};
inline MenuAnswers menuAnswers;
}  // namespace GameScr
