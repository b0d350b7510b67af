#pragma once
// The pictures of the HUD and the panels.
#include "ui/HudImage.h"

namespace hud {
// On item cells
inline HudImage hiddenOptions{"/Big4"}, cellCursor{"/u/select"};

// The status bar, the minimap, the tracker, and the arrows that fold the grid of buttons and the chat box
inline HudImage statusBar{"/hd/topbar"}, mapBorder{"/hd/mapborder"}, leaderFlag{"/hd/flag-key"};
inline HudImage trackerOpen{"/hd/inv-arrow"}, trackerFolded{"/hd/inv-arrow-f"};
inline HudImage upArrow{"/hd/up-arrow"}, downArrow{"/hd/down-arrow"};

inline HudImage bossBanner{"/hd/thongbao"}, noticeDot{"/hd/red-node"};
inline HudImage hitSplashes[] = {HudImage("/e/sp0"), HudImage("/e/sp1"), HudImage("/e/sp2")};

// Controls. Pictures whose names end in Held are for pressed controls.
inline HudImage button{"/hd/button"}, buttonHeld{"/hd/button2"};
inline HudImage attack{"/hd/right"}, attackHeld{"/hd/right2"};
inline HudImage arrow{"/hd/arrow"}, arrowHeld{"/hd/arrow2"};
inline HudImage jump{"/hd/btn-jump"}, jumpHeld{"/hd/btn-jumpf"};
inline HudImage stickBase{"/hd/analog1"}, stickKnob{"/hd/analog2"};
inline HudImage hpPotion{"/hd/hpp"}, mpPotion{"/hd/mpp"}, nextFocus{"/hd/focus"};

// Buttons that open something
inline HudImage menu{"/hd/menu"}, chat{"/hd/chat"};
inline HudImage welfare{"/hd/btn-phucloi"}, activities{"/hd/btn-hoatdong"}, auction{"/hd/daugia"};
inline HudImage giftCode{"/hd/giftcode"}, bag{"/hd/btn-inventory"}, luckyWheel{"/hd/btn-luckyDraw"},
    chest{"/hd/btn-chest"};
inline HudImage page{"/hd/buttonChange"}, pageHeld{"/hd/buttonChangeF"};
inline HudImage ranking{"/hd/btn-Ranked"}, rankingHeld{"/hd/btn-RankedF"};
inline HudImage store{"/hd/btn-Store2"}, storeHeld{"/hd/btn-Store2F"};
inline HudImage forge{"/hd/btn-anvil2"}, forgeHeld{"/hd/btn-anvil2F"};
inline HudImage friends{"/hd/btn-Friend2"}, friendsHeld{"/hd/btn-Friend2F"};
inline HudImage clan{"/hd/btn-Clan2"}, clanHeld{"/hd/btn-Clan2F"};
inline HudImage smallButton{"/hd/btnl-mini"}, smallButtonHeld{"/hd/btnlf-mini"};

// The messages window, mail and voice messages
inline HudImage mail{"/hd/mail"}, mailOpen{"/hd/mailf"};
inline HudImage closeButton{"/hd/close-btn"}, closeButtonHeld{"/hd/close-btn-f"};
inline HudImage portraitFrame{"/hd/khung"}, chatBubble{"/hd/tf_chat_9slice"};
inline HudImage voice{"/hd/voice"}, voiceHeld{"/hd/voicef"}, keyboard{"/hd/keyboard"}, keyboardHeld{"/hd/keyboard-f"};
inline HudImage voiceLevels[] = {HudImage("/hd/mic-0"), HudImage("/hd/mic-1"), HudImage("/hd/mic-2"),
                                 HudImage("/hd/mic-3"), HudImage("/hd/mic-4"), HudImage("/hd/mic-5"),
                                 HudImage("/hd/mic-6")};
}  // namespace hud
