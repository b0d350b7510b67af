#pragma once
// A panel into which the player puts items of the bag: a workshop or the stall. While no item is selected, its side
// with the bag tells what was put in. When the panel closes, the items return to the bag. This class sets `bagHint` and
// `closing` for both, so a row leaves them out.
// staging.h puts items in and takes them out. New cells need a row in staged_items.h, a name in staging.h, and a place
// in the lists of staging.cpp.
#include "panel/service_panel.h"

class StagingPanel : public ServicePanel {
 public:
  explicit StagingPanel(const Kind& kind);
};
