#pragma once
// Holds the screen, the dialogs and the menu of each account, and updates and paints those of the shown account. Also
// opens the standard dialogs. Main thread, logical pixels.
#include <string>

#include "app/canvas_background.h"
#include "app/canvas_input.h"
#include "base/array.h"
#include "base/value.h"
#include "tabs/tab.h"
#include "ui/Action.h"

class Command;
class Dialog;
class Image;
class Input2Dlg;
class InputDlg;
class Menu;
class MsgDlg;
class mGraphics;
class mScreen;

#define CANVAS_STATE(ROW)                                                            \
  ROW(bool, isLoading, setLoading, loading, false) /* neither updated nor painted */ \
  ROW(bool, isFlashing, setFlashing, flashing, false)                                \
  ROW(int, getFlashTicks, setFlashTicks, flashTicks, 0)                              \
  ROW(int, getTaskBlinkTicks, setTaskBlinkTicks, taskBlinkTicks, 0)

#define DIALOG_STATE(ROW)                                                  \
  ROW(Ref<Menu>, getMenu, setMenu, menu, make<Menu>())                     \
  ROW(Ref<MsgDlg>, getMsgDlg, setMsgDlg, msgDlg, make<MsgDlg>())           \
  ROW(Ref<InputDlg>, getInputDlg, setInputDlg, inputDlg, make<InputDlg>()) \
  ROW(Ref<Input2Dlg>, getInput2Dlg, setInput2Dlg, input2Dlg, make<Input2Dlg>())

namespace GameCanvas {
// The screen and the device.
inline int width = 0, height = 0, halfWidth = 0, halfHeight = 0;
inline bool lowGraphic = false;  // the player's setting; drawing code asks isReduced()
inline bool altKeyMap = false, isGprs = true;
bool isReduced();  // true: paint no decorations

inline int gameTick = 0;                            // counts updates from 0 to 10000, for animations
inline bool blinkShort = false, blinkLong = false;  // true for one update every 780 and every 7800 ms
inline bool showHealthWarning = false;

inline Ref<Image> loadingSprite;
inline Array<Ref<Image>> borderImages = Array<Ref<Image>>(5);

// Of the current account.
Ref<mScreen> getCurrentScreen();
void setCurrentScreen(Ref<mScreen> screen);
Ref<Dialog> getCurrentDialog();
void setCurrentDialog(Ref<Dialog> dialog);  // null: closes the current dialog
DIALOG_STATE(TAB_DECLARE)
CANVAS_STATE(TAB_DECLARE)

void create();       // once, at start
void initScreens();  // when the splash screen ends: creates the login screens of the current account
void update();
void paint(mGraphics& g);
void resetTranslateClip(mGraphics& g);
void paintLoadingIcon(int x, int y, mGraphics& g, bool still);
bool isInView(int x, int y);

Ref<Image> loadImage(const std::string& name);  // from the folder of the zoom level; null if it is missing
Ref<Image> loadImageRaw(const std::string& name);

void resetToLoginScr();        // the current account returns to the start screen at its next update
void resetToLoginTab();        // the same, at once
void showServerUnreachable();  // says that the server can't be reached, then returns to the start screen

// The standard dialogs.
void startOKDlg(const std::string& text);
void startCancelDlg(const std::string& text);
void startWaitDlg();                 // "Xin chờ", can be cancelled
Ref<Dialog> startWaitDlgNoCancel();  // closes itself after 500 updates
void startMessageDlg(const std::string& text, Action ok);
void startYesNoDlg(const std::string& text, Ref<Command> yes, Ref<Command> no);
void startDownloadDlg(const std::string& yes, const std::string& no, const std::string& url, const std::string& text);
void startSmsDlg(const std::string& yes, const std::string& no, int number, const std::string& sms,
                 const std::string& text);
void endDialog();

void connect();  // connects the current account to its chosen server
}  // namespace GameCanvas
