#pragma once
// Hunts monsters: alone ("ts"), or with a group at its leader's place ("tsn", see PartyHunt.h). mapId and zoneId are
// the home of the hunt, see steps/home.h.
#include "auto/Auto.h"

struct Place;

class Hunt : public Auto {
 public:
  // A new hunt switches the setting "attack ordinary monsters" on. A hunt without a group also switches
  // the boss hunt (SanBoss) off.
  Hunt(int mobTemplate, int mobId);  // -1: all
  // leaderOfGroup: the character id of the leader. The leader itself passes its own id.
  Hunt(int leaderOfGroup, const Place& place);
  static bool IsOn();              // also true during fame tasks, which replace the hunt
  static void Toggle();            // for the switch in the HUD
  static void ApplyZoneSetting();  // call when the player has changed that setting

  bool isInGroup() const { return leader != 0; }
  bool followsLeader() const;        // false for the leader itself
  void setHome(const Place& place);  // zone -1: in a group hunt the current zone, otherwise the one in the settings

  std::string ToString() const override;
  std::string GetButtonCaption() const override { return isInGroup() ? "" : "Treo"; }
  void Run() override;
  void ChangeZoneWhenNoMob(int mobTemplate, int mobId) override;

  int leader = 0;  // character id; 0: it hunts alone

 private:
  int kindHere() const;
  int mobTemplate_ = -1, mobId_ = -1;
};
