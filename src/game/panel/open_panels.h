#pragma once
// What goes with the panels that are open in the running TAB: their soft keys, and the place they belong to.
namespace GameScr {
// Each tick: left and centre as what is open makes them now, or those of the world. They stay the same buttons while
// they have the same place.
void updateSoftKeys();
void closePlacePanels();  // the character is elsewhere: shops, trade, zones. Friends, clan and messages stay
}  // namespace GameScr

// A panel whose left and centre keys follow from what is selected in it lists how they are made:
//   const PanelKeys keys(GameScr::getIsCharPanel, updateKeys);
class PanelKeys {
 public:
  PanelKeys(bool (*isOpen)(), void (*update)());  // both keys are empty before
};
