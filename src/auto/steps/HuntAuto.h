#pragma once
// The mode of a group hunt (PartyHunt.h): fights whatever is where the party is.
#include <cstdint>

#include "auto/Auto.h"

class HuntAuto : public Auto {
 public:
  HuntAuto(int map, int zone) { mapId = map, zoneId = zone; }
  std::string ToString() const override;
  void Run() override;
  void ChangeZoneWhenNoMob(int mobTemplate, int mobId) override;  // the others come after the leader alone

 private:
  std::int64_t next_ = 0;
};
