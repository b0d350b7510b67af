#pragma once
// The panels of the current account's game screen: which are open, what is selected in them, and where the popup is
// (logical pixels). All of this is reset when the account leaves the game or changes its character.
#include <span>
#include <string>

#include "tabs/tab.h"

class Char;
class Item;
class Scroll;

namespace GameScr {
// SERVICE_PANELS are shops and services of a place; they are wide enough for the details of an item. PLACE_PANELS adds
// the lists of people and zones of the place. All of these close when the character leaves the map or dies, and when
// the connection ends. The other panels stay open, except that a map change closes those of pinned_panel.h.
#define SERVICE_PANELS(ROW)                                                          \
  ROW(bool, getIsShopPanel, setIsShopPanel, shop, false) /* which one: openedShop */ \
  ROW(bool, getIsUpgradePanel, setIsUpgradePanel, upgrade, false)                    \
  ROW(bool, getIsStoneRefinePanel, setIsStoneRefinePanel, stoneRefine, false)        \
  ROW(bool, getIsEssenceRefinePanel, setIsEssenceRefinePanel, essenceRefine, false)  \
  ROW(bool, getIsSplitStonePanel, setIsSplitStonePanel, splitStone, false)           \
  ROW(bool, getIsEnhancePanel, setIsEnhancePanel, enhance, false)                    \
  ROW(bool, getIsTransferPanel, setIsTransferPanel, transfer, false)                 \
  ROW(bool, getIsGemRefinePanel, setIsGemRefinePanel, gemRefine, false)              \
  ROW(bool, getIsGemSocketPanel, setIsGemSocketPanel, gemSocket, false)              \
  ROW(bool, getIsDeliverItemsPanel, setIsDeliverItemsPanel, deliverItems, false)     \
  ROW(bool, getIsGemCutPanel, setIsGemCutPanel, gemCut, false)                       \
  ROW(bool, getIsGemRemovePanel, setIsGemRemovePanel, gemRemove, false)              \
  ROW(bool, getIsTransformPanel, setIsTransformPanel, transform, false)              \
  ROW(bool, getIsItemBoxPanel, setIsItemBoxPanel, itemBox, false)                    \
  ROW(bool, getIsStallPanel, setIsStallPanel, stall, false)                          \
  ROW(bool, getIsShinwaMarketPanel, setIsShinwaMarketPanel, market, false)           \
  ROW(bool, getIsFlipCardPanel, setIsFlipCardPanel, flipCard, false)                 \
  ROW(bool, getIsTradePanel, setIsTradePanel, trade, false)
#define PLACE_PANELS(ROW)                                                  \
  SERVICE_PANELS(ROW)                                                      \
  ROW(bool, getIsZonePanel, setIsZonePanel, zone, false)                   \
  ROW(bool, getIsCharsInMapPanel, setIsCharsInMapPanel, charsInMap, false) \
  ROW(bool, getIsDunItemPanel, setIsDunItemPanel, versus, false)           \
  ROW(bool, getIsChallengePanel, setIsChallengePanel, challenge, false)
#define PANEL_FLAGS(ROW)                                                   \
  PLACE_PANELS(ROW)                                                        \
  ROW(bool, getIsDeleteItemPanel, setIsDeleteItemPanel, deleteItem, false) \
  ROW(bool, getIsSettingsPanel, setIsSettingsPanel, settings, false)       \
  ROW(bool, getIsCharPanel, setIsCharPanel, character, false)              \
  ROW(bool, getIsPartyPanel, setIsPartyPanel, party, false)                \
  ROW(bool, getIsFindPartyPanel, setIsFindPartyPanel, findParty, false)    \
  ROW(bool, getIsFriendPanel, setIsFriendPanel, friends, false)            \
  ROW(bool, getIsEnemyPanel, setIsEnemyPanel, enemies, false)              \
  ROW(bool, getIsClanPanel, setIsClanPanel, clan, false)                   \
  ROW(bool, getIsClanListPanel, setIsClanListPanel, clanList, false)       \
  ROW(bool, getIsTaskPanel, setIsTaskPanel, task, false)                   \
  ROW(bool, getIsInfoBoxPanel, setIsInfoBoxPanel, infoBox, false)          \
  ROW(bool, getIsLuckyWheelPanel, setIsLuckyWheelPanel, luckyWheel, false) \
  ROW(bool, getIsTinNhanPanel, setIsTinNhanPanel, messages, false)         \
  ROW(bool, getIsPhucLoiPanel, setIsPhucLoiPanel, welfare, false)          \
  ROW(bool, getIsHoatDongPanel, setIsHoatDongPanel, activities, false)     \
  ROW(bool, getIsRankingPanel, setIsRankingPanel, ranking, false)          \
  ROW(bool, getIsItemInfoOpen, setIsItemInfoOpen, itemInfo, false)

#define PANEL_SELECTION(ROW)                                                                                        \
  ROW(int, getPanelFocus, setPanelFocus, focus, 0) /* 0 tabs, 1 grid or list, from 2 on further parts */            \
  ROW(int, getPanelTab, setPanelTab, tabIndex, 0)                                                                   \
  ROW(int, getItemSelect, setItemSelect, itemSelect, 0)                                                             \
  ROW(int, getListSelect, setListSelect, listSelect, -1) /* in the settings; other lists have panel::rows() */      \
  ROW(bool, getIsUpgradeWithGold, setIsUpgradeWithGold, upgradeWithGold, false)                                     \
  ROW(bool, getIsStoneRefineXuOnly, setIsStoneRefineXuOnly, stoneRefineXuOnly, false)                               \
  ROW(int, getLuckyWheelKind, setLuckyWheelKind, luckyWheelKind, 0) /* 1 "Vip", 0 "Thường" */                    \
  ROW(int, shopSubTabGroup, setShopSubTabGroup, subTabGroup, 0)                                                     \
  ROW(int, shopSubTab, setShopSubTab, subTab, 0)                                                                    \
  ROW(std::string, getCustomPanelTitle, setCustomPanelTitle, title, "")                                             \
  ROW(std::string, getCustomTakeOutLabel, setCustomTakeOutLabel, takeOutLabel, "")                                  \
  ROW(int, getPopupX, setPopupX, x, 0)                                                                              \
  ROW(int, getPopupY, setPopupY, y, 0)                                                                              \
  ROW(int, getPopupWidth, setPopupWidth, width, 140)                                                                \
  ROW(int, getPopupHeight, setPopupHeight, height, 160)                                                             \
  ROW(int, getPopupContentX, setPopupContentX, contentX, 0)                                                         \
  ROW(int, getPopupContentY, setPopupContentY, contentY, 0)                                                         \
  ROW(int, getGridColumns, setGridColumns, columns, 6)                                                              \
  ROW(bool, getIsChatSummaryExpanded, setIsChatSummaryExpanded, chatSummaryExpanded, false)                         \
  ROW(bool, isFeatureBarExpanded, setFeatureBarExpanded, featureBarExpanded, GameCanvas::width >= 560)              \
  ROW(bool, isWheelReplyBlocked, setWheelReplyBlocked, wheelReplyBlocked, false) /* once the wheel is closed */     \
  ROW(std::int64_t, getCloneTimerEnd, setCloneTimerEnd, cloneTimerEnd, 0)        /* ms, 0 none */                   \
  ROW(Ref<Item>, getUpgradeTarget, setUpgradeTarget, upgradeTarget, nullptr)                                        \
  ROW(Ref<Item>, getProcessItem, setProcessItem, processItem, nullptr) /* the item to split, enhance or transfer */ \
  ROW(Ref<Item>, getStallItem, setStallItem, stallItem, nullptr)

PANEL_FLAGS(TAB_DECLARE)
PANEL_SELECTION(TAB_DECLARE)
bool isServicePanelOpen();                // true: one of SERVICE_PANELS is open
bool isPlacePanelOpen();                  // true: one of PLACE_PANELS is open
void resetPanels();                       // closes all panels and clears what was selected in them
bool isAnyPanelOpen();                    // also true for overlays, which have no flag here
bool getIsPaintChatSummary();             // the player's setting: the chat box is shown
bool getIsPaintGridMenu();                // the player's setting: the grid of buttons is shown
std::span<const int> getCharPanelTabs();  // tabs of the character panel; fewer for another player
Scroll& getPanelScroll();                 // scrolls the open grid or the settings; lists have panel::rows()
Scroll& getDetailScroll();                // scrolls the details of an item
Ref<Char> getViewedChar();                // shown in the character panel
void setViewedChar(Ref<Char> c);
}  // namespace GameScr
