#pragma once
// The settings of each account, including those for automatic play. To change one, set its field in getPreferences()
// and call save().
// They are saved as JSON under the field names below, so never rename a field. Each row of PREFERENCES declares a field
// with its default; nothing else is needed to load and save it. LIMITED(name, default, lowest, highest) declares an int
// with limits. A field that is missing from the JSON keeps its default, unless migrate() takes its value from an older
// field.
#include <string>

#include "base/MyVector.h"
#include "base/array.h"

inline const Array<int> gloryDefaults = {-1, -1, -1, 0, 0, 0, 0, 49, 0, 0, 0, 0, 1, 1, 0, 0, 0, 2};

// clang-format off
#define PREFERENCES(ROW, LIMITED) \
  ROW(bool, AutoOffline, false)                               /* the server trains the character while the program is closed ("Treo tự động") */ \
  ROW(int, AutoOfflineHours, 1)                               /* hours of offline training (1-72, "Số giờ treo") */ \
  ROW(bool, AutoUpgradeEnabled, false)                        /* automatic equipment upgrade on ("Auto đập đồ") */ \
  ROW(bool, UpgradeCareful, false)                            /* pay lượng for a better chance ("Cẩn thận") */ \
  ROW(bool, UpgradeGold, false)                               /* replaced by UpgradeUseXu; only read from older settings */ \
  ROW(bool, UpgradeUseXu, false)                              /* pay with xu what is missing in yên ("Dùng xu đập đồ") */ \
  ROW(bool, UpgradeBatchEnabled, true)                        /* wait until there are stones for UpgradeBatch levels */ \
  ROW(bool, UpgradeWaste, false)                              /* upgrade even when stones are wasted ("Đập lãng phí đá") */ \
  ROW(int, UpgradeTarget, 14)                                 /* upgrade up to level +N ("Đập lên cấp:") */ \
  ROW(int, UpgradeStoneLimit, 4)                              /* highest number of stones for one attempt ("Ghép đá:") */ \
  ROW(int, UpgradeBatch, 1)                                   /* see UpgradeBatchEnabled (1-20) */ \
  ROW(int, UpgradeMap, 22)                                    /* map where upgrading is done ("Map đập đồ:") */ \
  ROW(int, UpgradeRate, 100)                                  /* while UpgradeCareful is off: wanted chance, in percent of the best chance (1-100) */ \
  ROW(int, UpgradeDelay, 1)                                   /* pause before the next attempt, seconds (0-60) */ \
  ROW(int, UpgradeFarmMode, 0)                                /* while stones are missing: 0 hunt, 1 wait in the village */ \
  ROW(Array<int>, UpgradeInsuranceBuyAmounts, Array<int>(4, 1)) /* how many of each insurance kind to buy at once */ \
  ROW(int, UpgradeSlots, 1023)                                /* bit mask of the equipment slots to upgrade, bit 1 is the weapon */ \
  ROW(int, UpgradeInsuranceSteps, 44768)                      /* bit mask of the levels to insure */ \
  ROW(int, UpgradeBuyInsurance, 15)                           /* bit mask of the insurance kinds to buy */ \
  ROW(bool, UpgradeBagByIndex, false)                         /* pick bag items by bag index (0-126) rather than by item id */ \
  ROW(MyVector<int>, UpgradeBagIds, {})                       /* bag indexes or item ids */ \
  ROW(int, PartyPanelRole, 0)                                 /* role in the party box (AutoParty::Leader or Member) */ \
  ROW(Array<std::string>, PartyInviteNames, Array<std::string>(6)) /* 6 names to invite */ \
  ROW(Array<bool>, PartyInviteEnabled, Array<bool>(6))        /* which of the 6 names to invite */ \
  ROW(std::string, PartyLeaderName, "")                       /* name of the party leader to follow */ \
  ROW(bool, PartyRequestEnabled, false)                       /* join PartyLeaderName's party */ \
  ROW(bool, isAHP, false)                                     /* drink HP potions automatically */ \
  ROW(bool, isAMP, false)                                     /* drink MP potions automatically */ \
  ROW(bool, isAFood, false)                                   /* eat automatically */ \
  ROW(bool, isABuff, false)                                   /* cast skills that strengthen the character */ \
  ROW(bool, isAResuscitate, false)                            /* revive the player who was chosen in the player menu */ \
  ROW(int, aHpValue, 20)                                      /* drink an HP potion below this percentage of the HP */ \
  ROW(int, aMpValue, 20)                                      /* drink an MP potion below this percentage of the MP */ \
  ROW(int, aFoodValue, 70)                                    /* level of the food to eat */ \
  ROW(bool, nhanvat, false)                                   /* list the characters of the map ("Bật nhân vật") */ \
  ROW(bool, HoiSinhLuong, false)                              /* after a death, revive on the spot for one lượng ("Hồi Sinh Lượng") */ \
  ROW(bool, autoReconnect, false)                             /* reconnect automatically ("Auto Reconnect") */ \
  ROW(bool, isVoicePublic, false)                             /* play voice messages of the public channel */ \
  ROW(bool, isAutoPK, false)                                  /* switch to the PK mode autoPkMode in the game */ \
  ROW(int, autoPkMode, 0)                                     /* PK mode for isAutoPK, 0-2 */ \
  ROW(bool, isAutoPotential, false)                           /* add potential points automatically ("Cộng Tiềm Năng") */ \
  ROW(int, autoPotentialMode, 0)                              /* which stat gets the potential points */ \
  ROW(bool, isAutoSkill, false)                               /* add skill points automatically ("Cộng Kỹ Năng") */ \
  ROW(int, autoSkillMode, 0)                                  /* which skills get the points: index in autoSkillLevels */ \
  ROW(bool, isAutoManaShield, false)                          /* use the mana shield ("Dùng khiên mana") */ \
  ROW(bool, isAutoBurnAndHide, false)                         /* use burn and stealth ("Dùng đốt & ẩn thân") */ \
  ROW(bool, isAutoClone, false)                               /* call the clone whenever its skill is ready ("Dùng phân thân") */ \
  ROW(bool, AutoUseDan, false)                                /* take a pill when the last one has worn off */ \
  ROW(bool, AutoFiveSkills, false)                            /* attack with the skills of the five slots in turn ("Auto 5 skill") */ \
  ROW(int, TrainZoneId, -1)                                   /* zone to hunt in while TanSatMapTrong is off, 0-29; -1: none chosen */ \
  ROW(bool, AvoidEliteBoss, false)                            /* keep away from elite, leader and boss monsters */ \
  ROW(int, AvoidDistanceX, 120)                               /* how far to keep away to the left and right, pixels (1-2000) */ \
  ROW(int, AvoidDistanceY, 80)                                /* how far to keep away above and below, pixels (1-2000) */ \
  ROW(bool, isAutoUseItem, false)                             /* use the items of autoUseIds automatically */ \
  ROW(bool, isAutoSellItem, false)                            /* no longer used; only saved for older versions of the program */ \
  ROW(bool, isAutoDropItem, false)                            /* no longer used, like isAutoSellItem */ \
  ROW(bool, isAutoAcceptPartyRequest, false)                  /* accept players who ask to join the party, by the rules below ("Tự duyệt") */ \
  ROW(int, autoAcceptPartyClass, -1)                          /* accept only players of this class; -1: of any class */ \
  ROW(int, autoAcceptPartyMinLevel, 1)                        /* accept only players from this level on */ \
  ROW(int, autoAcceptPartyMaxLevel, 200)                      /* accept only players up to this level */ \
  ROW(bool, autoAcceptPartySameClan, false)                   /* accept only members of the character's clan */ \
  ROW(bool, isNightMode, false)                               /* night background ("Chế độ đêm") */ \
  ROW(bool, isVoiceWorld, false)                              /* play voice messages of the world channel */ \
  ROW(bool, isChangeMapSameUI, false)                         /* open the bag, chest or settings again after a map change */ \
  ROW(bool, isGameSpeed, false)                               /* change the game speed ("Tốc độ game") */ \
  LIMITED(gameSpeedValue, 1, 1, 20)                           /* how much faster the game runs, in tenths; 1: at its usual speed */ \
  ROW(bool, isVoiceClan, false)                               /* play voice messages of the clan channel */ \
  ROW(bool, isHideWeaponFashion, false)                       /* hide fashion weapons */ \
  ROW(bool, isHidePlayer, false)                              /* do not paint other players */ \
  ROW(bool, isVoiceGroup, false)                              /* play voice messages of the party channel */ \
  ROW(bool, isVoicePrivate, false)                            /* play voice messages of the private conversation that was opened last */ \
  ROW(bool, isHideMask, false)                                \
  ROW(bool, isHideFashion, false)                             /* hide fashion costumes */ \
  ROW(bool, isHideMount, false)                               \
  ROW(bool, autoTTT, false)                                   /* refine low purple crystals into middle ones ("Auto TTT") */ \
  ROW(bool, autoTTTC, false)                                  /* refine middle purple crystals into high ones ("Auto TTTC") */ \
  ROW(bool, ReMap, true)                                      /* return to the map of the hunt ("Quay lại map") */ \
  ROW(bool, TanSatMapTrong, true)                             /* look for an empty zone ("Tìm khu trống" / "Tàn sát map trống") */ \
  ROW(bool, ChuyenMapHetBoss, true)                           /* change zone when the monsters run out ("Hết quái chuyển khu") */ \
  ROW(bool, AttackParty, false)                               /* has no effect, only saved */ \
  ROW(bool, IsDieMP, true)                                    /* kill the own character when out of MP ("Tự sát khi hết mp") */ \
  ROW(bool, IsTinhAnh, true)                                  /* attack elite monsters ("Đánh TA") */ \
  ROW(bool, IsThuLinh, true)                                  /* attack leader monsters ("Đánh TL") */ \
  ROW(bool, PriorityBoss, false)                              /* attack bosses, leaders and elites first ("Ưu tiên boss") */ \
  ROW(bool, IsDanhQuai, true)                                 /* attack ordinary monsters ("Đánh quái thường") */ \
  ROW(bool, DongBang, false)                                  /* monsters stay in one place on the screen ("Đóng băng") */ \
  ROW(bool, PriorityPlayer, false)                            /* choose players before monsters as targets ("Ưu tiên người") */ \
  ROW(bool, SanBoss, false)                                   /* attack no ordinary monsters ("Săn TA-TL") */ \
  ROW(bool, HideSkill, false)                                 /* hide the effects of own skills in automatic fights ("Ẩn skill") */ \
  ROW(bool, DanhQuaiTheoId, false)                            /* attack only the monsters of mobIds ("Đánh theo ID") */ \
  ROW(bool, AutoLuyenDaCap, false)                            /* refine stones automatically ("Auto luyện đá cấp") */ \
  LIMITED(LuyenDaCap, 7, 7, 12)                               /* refine stones up to this level (7-12) */ \
  ROW(bool, LuyenDaBangXu, false)                             /* older form of LuyenDaMoneyMode (pay with xu) */ \
  ROW(int, LuyenDaMoneyMode, -1)                              /* money for stone refining: 0 "Yên", 1 "Xu", 2 "Cả hai"; -1 not chosen */ \
  ROW(bool, AutoPkDanhSach, false)                            /* attack players too, by the PK rules below ("Auto PK") */ \
  ROW(int, AutoPkMode, 0)                                     /* PK mode while PkRulesConfigured is off, 0-2; replaced by PkPeopleRule */ \
  ROW(int, PkTargetMode, 0)                                   /* whom to attack: 0 monsters, 1 players, 2 both */ \
  ROW(bool, AutoMuaTruyenThuyetLenh, false)                   /* buy the TTL item automatically ("Auto mua TTL") */ \
  LIMITED(SoLuongTruyenThuyetLenh, 2, 1, 999)                 /* TTL items to buy when none is left (1-999) */ \
  ROW(bool, AutoDungTruyenThuyetLenh, false)                  /* use the TTL item automatically ("Auto dùng TTL") */ \
  ROW(int, SoLuongDungTruyenThuyetLenh, 1)                    /* shown and saved, but has no effect */ \
  ROW(bool, AutoMuaCoLenh, false)                             /* buy "Cổ Lệnh" automatically */ \
  LIMITED(SoLuongCoLenh, 2, 1, 999)                           /* "Cổ Lệnh" to buy when none is left (1-999) */ \
  ROW(bool, AutoDungCoLenh, false)                            /* use "Cổ Lệnh" automatically */ \
  ROW(int, SoLuongDungCoLenh, 1)                              /* shown and saved, but has no effect */ \
  ROW(bool, AutoHlct, false)                                  /* use the HLCT item automatically ("Auto dùng HLCT") */ \
  ROW(bool, PkRulesConfigured, false)                         /* the player has set the PK rules below, so use them */ \
  ROW(bool, PkOnlyListed, false)                              /* attack only players of the PK list */ \
  ROW(bool, PkSummonClone, false)                             /* summon the clone for PK */ \
  ROW(bool, PkUseDan, false)                                  /* use pills in PK */ \
  LIMITED(PkPeopleRule, 3, 0, 5)                              /* which players to attack, rule 0-5 ("Kiểu đánh người") */ \
  LIMITED(PkMoveRule, 0, 0, 1)                                /* 1: attack only players in reach, without walking to them ("Kiểu đánh người 2") */ \
  LIMITED(PkPointLimit, 14, 0, 127)                           /* glory tasks attack no player once the character has this many PK points; 0: no limit */ \
  LIMITED(HlctPkThreshold, 0, 0, 127)                         /* use the HLCT item once the character has this many PK points, 0-127 ("Hiếu chiến:") */ \
  ROW(bool, AutoGloryEnabled, false)                          /* do glory tasks automatically ("Auto danh vọng") */ \
  ROW(Array<int>, GloryConfig, gloryDefaults)                 /* the glory screen's choices */ \
  ROW(std::string, GloryOpponent, "")                         /* name of the opponent for glory tasks */ \
  ROW(bool, AutoCloneFarm, false)                             /* hunt with the clone ("Tự up phân thân") */ \
  ROW(bool, AutoGemRefine, false)                             /* refine gems automatically ("Luyện ngọc") */ \
  ROW(int, GemRefineLevel, 2)                                 /* refine gems up to this level (2-10) */ \
  ROW(bool, TrainMapEnabled, false)                           /* travel to the training map ("Map train") */ \
  ROW(int, TrainMapId, -1)                                    /* training map id, -1 none */ \
  ROW(bool, AutoMuaCamDiaKhu, false)                          /* buy the CĐK item automatically ("Tự mua CĐK") */ \
  LIMITED(SoLuongMuaCamDiaKhu, 2, 1, 999)                     /* CĐK items to buy when none is left (1-999) */ \
  ROW(bool, AutoDungCamDiaKhu, false)                         /* use the CĐK item automatically ("Tự dùng CĐK") */ \
  ROW(int, SoLuongDungCamDiaKhu, 1)                           /* shown and saved, but has no effect */ \
  ROW(bool, TuKhoaNhom, false)                                /* shown and saved, but has no effect */ \
  ROW(bool, isPaintChatSummary, true)                         /* paint the chat summary on the game screen */ \
  ROW(bool, isPaintGridMenu, true)                            /* paint the feature buttons at the top of the game screen */ \
  ROW(Array<int>, mobIds, Array<int>(4))                      /* kinds of monsters for "Đánh theo ID"; 0: none */ \
  ROW(MyVector<int>, autoUseIds, {})                          /* item ids to use automatically */ \
  ROW(MyVector<std::string>, pkNames, {})                     /* PK list (names to attack) */ \
  ROW(MyVector<std::string>, noPkNames, {})                   /* no-PK list (names never attacked) */ \
  ROW(int, nextMapDelay, 200)                                 /* pause on each map of a journey, ms (1-5000) */ \
  ROW(Array<int>, sellIds, Array<int>(120, -1))               /* no longer used, like isAutoSellItem */ \
  ROW(bool, isTouchKey, false)                                /* touch keys instead of the joystick */ \
  ROW(bool, lowGraphic, false)                                /* only a saved copy of GameCanvas::lowGraphic */ \
  ROW(bool, isSound, false)                                   /* only a saved copy of Sound::isEnabled() */
// clang-format on

#define PREFERENCE_ROW(type, name, initial) type name = initial;
#define PREFERENCE_LIMITED(name, initial, low, high) int name = initial;
struct Preferences {
  PREFERENCES(PREFERENCE_ROW, PREFERENCE_LIMITED)
};

namespace ClientSettings {
Preferences& getPreferences();  // of the current account
void load();
void save();
inline bool isQuitting = false;  // set before the last save()
void applyGameSpeed();           // the speed is the same for all accounts: the last call decides
}  // namespace ClientSettings
