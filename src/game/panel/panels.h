#pragma once
// Opening and closing the panels of the running TAB's game screen, and what they show after items have changed.
#include "tabs/tab.h"

class EffectCharPaint;
class Value;

namespace GameScr {
void openViewedCharPanel();  // the character panel, on getViewedChar()
void closeAllPanels();       // what was staged in them goes back into the bag
void returnStagedItems();
void dropStagedItems();                    // the bag has come anew, with them in it
void setPopupSize(int width, int height);  // centred

// What the keys and buttons of the game screen open.
void openShop(int type);  // shops and services by their number, 40 the settings
void openOwnCharPanel();  // the bag
void openOwnCharPanelFromMenu();
void openCharsInMapPanel();  // the other players here
void openForge();            // the menu of the workshops
void openLuckyWheel(int kind);
void openWelfare();
void openActivities();
void openAuction();
void openGiftCode();
void openChat(int firstKey = 0);  // the chat line; a key that writes nothing doesn't open it
void openMail();
void openDunItemPanel();     // the versus list
void openChallengePanel();   // the ranked one
void openMessages();         // the messages window, where it was left
void readPrivateMessages();  // the conversation that has something new
void readGroupMessages();    // clan or party, whichever has
void openPlayerMenu(const Value& name);
void openFriendPanel();
void openClanMenu();   // the tabs of the own clan, or the clans to join
void openClanPanel();  // of the own clan
void openAccountProtection();
void openChatBlocking();  // the world channel and private messages
void openErrorReport();   // to the administrators
void openMainMenu();      // quick switches of the automatic play, leaving and others

// New soft keys for what is selected now: the character panel, the shops and services, whichever is open.
void updateCharPanelCommands();
void updateKeyShopPanels();
void updateItemCommands();

// An animation over the item panels.
#define ITEM_EFFECT_STATE(ROW)                                        \
  ROW(Ref<EffectCharPaint>, getItemEffect, setItemEffect, effect, {}) \
  ROW(int, getItemEffectFrame, setItemEffectFrame, frame, 0)
ITEM_EFFECT_STATE(TAB_DECLARE)
void startItemEffect(int effectId);
}  // namespace GameScr
