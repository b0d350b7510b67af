#pragma once
// Fights monsters: alone ("ts"), or with the party where its leader hunts ("tsn", PartyHunt.h). Its home is mapId and
// zoneId: steps/home.h.
#include "auto/Auto.h"

struct Place;

class Hunt : public Auto {
 public:
  Hunt(int mobTemplate, int mobId);             // -1: all
  Hunt(int leaderOfGroup, const Place& place);  // a character; its own where it leads
  static bool IsOn();                           // or what the player takes for it: the fight for fame
  static void Toggle();                         // the switch of the HUD
  static void TakeZone();                       // the player has set another one

  bool isInGroup() const { return leader != 0; }
  bool isLed() const;               // by somebody else
  void settle(const Place& place);  // its home from now on; zone -1: as the player has set it

  std::string ToString() const override;
  std::string GetWord() const override { return isInGroup() ? "" : "Treo"; }
  void Run() override;
  void ChangeZoneWhenNoMob(int mobTemplate, int mobId) override;

  int leader = 0;  // character id; 0: it hunts alone

 private:
  int kindHere() const;
  int mobTemplate_ = -1, mobId_ = -1;
};
