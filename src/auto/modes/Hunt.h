#pragma once
// Hunts monsters: alone ("ts"), or with a group at its leader's place ("tsn", see PartyHunt.h). mapId and zoneId are
// the home of the hunt, see steps/home.h.
#include "auto/Auto.h"

struct Place;

class Hunt : public Auto {
 public:
  // A new hunt switches the setting "attack ordinary monsters" on, and a hunt alone switches the boss hunt off.
  Hunt(int mobTemplate, int mobId);  // -1: all
  // leaderOfGroup: the id of the leader's character, also if that is this account's own.
  Hunt(int leaderOfGroup, const Place& place);
  static bool IsOn();      // also true during fame tasks, which replace the hunt
  static void Toggle();    // for the switch in the HUD
  static void TakeZone();  // call when the player has changed the zone in the settings

  bool isInGroup() const { return leader != 0; }
  bool isLed() const;               // true: follows another character
  void settle(const Place& place);  // sets the home; zone -1: the current one in a group, otherwise as in the settings

  std::string ToString() const override;
  std::string GetButtonCaption() const override { return isInGroup() ? "" : "Treo"; }
  void Run() override;
  void ChangeZoneWhenNoMob(int mobTemplate, int mobId) override;

  int leader = 0;  // character id; 0: it hunts alone

 private:
  int kindHere() const;
  int mobTemplate_ = -1, mobId_ = -1;
};
