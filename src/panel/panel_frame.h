#pragma once
// Shared parts of the game screen's popups: size, frame, title or row of tabs, and the footer with the money. Painting
// the frame also sets getPopupContentX() and getPopupContentY(), where the content begins. Logical pixels.
#include <span>
#include <string>
#include <string_view>

#include "base/array.h"
#include "ui/area.h"

class mFont;
class mGraphics;

namespace GameScr {
constexpr int softKeysHeight = 30;         // room for the soft keys at the bottom of the screen
constexpr int cellSize = 28;               // width and height of a cell in the grids of items
void setPopupSize(int width, int height);  // centred; smaller if there is no room above the soft keys

// Paint the frame, its title or tabs, and the background of the grid.
void paintTabbedPanelFrame(mGraphics& g, const Array<std::string>& tabNames, bool withMoney);
void paintTitledPanelFrame(mGraphics& g, const std::string& title, bool withMoney);

// For panels that paint their frame themselves.
void paintPanelTitle(mGraphics& g, const std::string& title, bool hasArrows);
void paintMoneyFooter(mGraphics& g);  // below the content
void paintGridBack(mGraphics& g);     // the background of the grid; also sets where the content begins

void paintPanelWait(mGraphics& g);  // "please wait" while the panel's list is loaded
void paintTextTag(mGraphics& g, const std::string& title, int x, int y);
void paintListCounter(mGraphics& g, int selected, int count);

int visibleGridRows();  // rows of the grid of cells: at most five, unless ServicePanel::Kind::isTall is set

// The tabs side by side in the title strip, for painting and for taps.
Area titleStrip();
Area panelTabArea(int index, int count);
void paintPanelTabs(mGraphics& g, std::span<const std::string_view> names, int selected);
int tappedPanelTab(int count);  // -1: none
void paintPanelTabs(mGraphics& g, std::span<const std::string> names, int selected);
inline void paintPanelTabs(mGraphics& g, const Array<std::string>& names, int selected) {
  paintPanelTabs(g, {names.data(), std::size_t(names.size())}, selected);
}

// Paints a text in lines of that width, 12 px apart. Returns the y below the last one.
int paintLines(mGraphics& g, mFont& font, std::string_view text, int x, int y, int width);
}  // namespace GameScr
