#pragma once
// What the popups of the game screen have in common: their size, the frame, the title or the row of tabs, the footer
// with the money. The frame painters set the popup's content origin, from which the content is painted. Logical pixels.
#include <span>
#include <string>
#include <string_view>

#include "base/array.h"
#include "ui/area.h"

class mFont;
class mGraphics;

namespace GameScr {
// The frame with its title; of several names, that of the selected tab.
void paintTabbedPanelFrame(mGraphics& g, const Array<std::string>& tabNames, bool withMoney);
void paintTitledPanelFrame(mGraphics& g, const std::string& title, bool withMoney);

// What a panel of another kind puts together itself.
void paintPanelTitle(mGraphics& g, const std::string& title, bool hasArrows);
void paintPanelWait(mGraphics& g);  // its list has been asked for
void paintTextTag(mGraphics& g, const std::string& title, int x, int y);
void paintListCounter(mGraphics& g, int selected, int count);

int visibleGridRows();  // of a grid of cells below the title: five, fewer on low screens

// The tabs side by side in the title strip, for those who draw them and those who press them.
Area titleStrip();
Area panelTabArea(int index, int count);
void paintPanelTabs(mGraphics& g, std::span<const std::string_view> names, int selected);
int tappedPanelTab(int count);  // -1: none
void paintPanelTabs(mGraphics& g, std::span<const std::string> names, int selected);
inline void paintPanelTabs(mGraphics& g, const Array<std::string>& names, int selected) {
  paintPanelTabs(g, {names.data(), std::size_t(names.size())}, selected);
}

// Lines in a column of that width, 12 px apart. Gives the y below the last one.
int paintLines(mGraphics& g, mFont& font, std::string_view text, int x, int y, int width);
}  // namespace GameScr
