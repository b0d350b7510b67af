#pragma once
// The selection in the open panel of the current account's game screen, and the area of its popup (logical pixels). All
// of this is reset when the account leaves the game or changes its character.
#include <string>

#include "tabs/tab.h"

class Scroll;

namespace GameScr {
#define PANEL_STATE(ROW)                                                                                              \
  ROW(int, getPanelFocus, setPanelFocus, focus, 0) /* 0 tabs, 1 grid or list, from 2 on further parts */              \
  ROW(int, getPanelTab, setPanelTab, tabIndex, 0)                                                                     \
  ROW(int, getItemSelect, setItemSelect, itemSelect, 0)                                                               \
  ROW(int, getListSelect, setListSelect, listSelect, -1)        /* only for the settings; lists have panel::rows() */ \
  ROW(int, shopSubTabGroup, setShopSubTabGroup, subTabGroup, 0) /* a ShopGroup, whose tabs the shop shows */          \
  ROW(int, shopSubTab, setShopSubTab, subTab, 0)                                                                      \
  ROW(bool, getIsItemInfoOpen, setIsItemInfoOpen, itemInfo, false)      /* the details of an item are shown */        \
  ROW(std::string, getCustomPanelTitle, setCustomPanelTitle, title, "") /* from the server */                         \
  ROW(int, getPopupX, setPopupX, x, 0)                                                                                \
  ROW(int, getPopupY, setPopupY, y, 0)                                                                                \
  ROW(int, getPopupWidth, setPopupWidth, width, 140)                                                                  \
  ROW(int, getPopupHeight, setPopupHeight, height, 160)                                                               \
  ROW(int, getPopupContentX, setPopupContentX, contentX, 0)                                                           \
  ROW(int, getPopupContentY, setPopupContentY, contentY, 0)                                                           \
  ROW(int, getGridColumns, setGridColumns, columns, 6)
PANEL_STATE(TAB_DECLARE)
void resetSelection();      // call it when the panels close
Scroll& getPanelScroll();   // scrolls the open grid or the settings; lists have panel::rows()
Scroll& getDetailScroll();  // scrolls the details of an item
}  // namespace GameScr
