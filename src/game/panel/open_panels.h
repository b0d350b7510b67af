#pragma once
// The soft keys of the open panel, and the panels that close when the character leaves a place. For the current
// account.
namespace GameScr {
// Once a tick: sets the left and centre soft keys as the open panel wants them, or those of the world if none is open.
// A key that keeps its caption stays the same object, so that a press on its button isn't lost.
void updateSoftKeys();
void closePlacePanels();  // after a map change: closes shops, trade, zones and so on
}  // namespace GameScr

// For a panel whose left and centre soft keys depend on what is selected in it:
//   const PanelKeys keys(GameScr::getIsCharPanel, updateKeys);
class PanelKeys {
 public:
  PanelKeys(bool (*isOpen)(), void (*update)());  // update() sets the two keys, which are empty before
};
