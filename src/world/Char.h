#pragma once
// A character on the map: the own one of each TAB and every other player; Npc derives from it. Its parts stand in files
// of their own: char_items (bag, box, equipment), char_focus, char_update and char_motion (each tick), char_sync
// (position sent to the server), char_upkeep (potions, buffs, points), char_attack, char_costume, char_mount,
// char_look (which pictures) and char_paint. Main thread, inside the TAB that the character belongs to.
//
// x, y are the feet, in logical pixels of the map. Times are milliseconds unless a comment says otherwise.
#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "world/MainObject.h"

class Arrow;
class ChatPopup;
class Clan;
class Domsang;
class Effect;
class EffectCharPaint;
class EffectPaint;
class Item;
class ItemMap;
class Message;
class Mob;
class MovePoint;
class NClass;
class Npc;
class Part;
class Skill;
class SkillPaint;
class SkillTemplate;
class Task;
class TaskOrder;
class mFont;

class Char : public MainObject {
 public:
  enum State {
    STATE_STAND = 1,
    STATE_RUN,
    STATE_JUMP,
    STATE_FALL,
    STATE_DYING,
    STATE_IDLE,  // idle: waits for its next point
    STATE_WATER_RUN = 10,
    STATE_SINK,
    STATE_GLIDE,
    STATE_DEAD = 14,
    STATE_REMOVED
  };
  enum PkType { PK_NONE, PK_TYPE_1, PK_CLOSED, PK_TYPE_3, FACTION_4, FACTION_5, FACTION_6, FACTION_7 };
  enum CostumeSlot {
    COSTUME_HEAD,
    COSTUME_BODY,
    COSTUME_LEGS,
    COSTUME_WEAPON,
    COSTUME_BACK,
    COSTUME_EFFECT5,
    COSTUME_MOUNT,
    COSTUME_EFFECT7,
    COSTUME_MASK,
    COSTUME_BACK_AURA,
    COSTUME_AURA,
    COSTUME_SLOTS
  };

  Char();

  // ---- Who it is
  int charId = 0;
  std::string name;
  int gender = 0;  // 0 female, 1 male
  Ref<NClass> nClass;
  int level = 0;
  bool isOwn = false;
  bool cameraFollow = false;
  bool isMainBody = false;  // false: a clone body that the player controls
  bool isClone = false;     // a summoned copy: never focused or targeted
  bool isInvisible = false;
  std::int64_t combatPower = -1;  // -1: not sent yet
  std::string clanName;
  int clanRole = 0;  // a ClanRole
  int pkType = PK_NONE;
  int pkPoints = 0;
  static constexpr int nobody = -9999;
  int duelCharId = nobody;
  int huntCharId = nobody;  // a declared kill
  int fightMark = 0;        // counts down

  // ---- Where it is
  int x = 24, y = 24;
  int vx = 0, vy = 0;
  int state = STATE_IDLE;
  int dir = 1;    // 1 right, -1 left
  int frame = 0;  // row of partFrames
  int stateTick = 0;
  int stateArgA = 0, stateArgB = 0;  // while dying: the point the body slides to
  int width = 22, height = 32;
  int sideExtent = 11;  // half the width that walls stop
  int midOffset = 16;
  bool canAirJump = true;
  int anchorX = 0, anchorY = 0;  // where a mount stands that is not ridden
  int prevX = 0, prevY = 0;
  int serverX = 0, serverY = 0;
  MyVector<MovePoint> moveQueue;
  Ref<MovePoint> currentMove;
  int lastSentX = 0, lastSentY = 0;
  std::int64_t lastSyncTime = 0;
  bool moveSendPending = true;
  bool isRooted = false;
  std::int64_t rootedSince = 0;
  std::int64_t standSince = 0;
  std::int64_t lastStopTime = 0;
  bool stopSyncPending = false;
  std::int64_t createdAt = 0;
  int hitFlash = 0;  // updates left of the hit pose
  int blinkTick = 0;
  int gallopTick = 0;
  int jumpTopY = 0;
  int ticksInAir = 0;
  bool isHudHidden = false;

  // ---- Vitals and progress
  int hp = 0, maxHp = 0;
  int mp = 0, maxMp = 0;
  int hpRegen = 0, mpRegen = 0;
  int speed = 0;
  std::int64_t totalExp = 0, exp = 0, expDebt = 0;
  int potentialPoints = 0, skillPoints = 0;
  Array<int> potentials = Array<int>(4);
  int attack = 0;
  int damageReduction = 0;
  int fireResist = 0, iceResist = 0, windResist = 0;
  int accuracy = 0, dodge = 0, critical = 0;
  int meleeReflect = 0, strongCounter = 0, weakCounter = 0;
  int activityPoints = 0;
  int reputationWeapon = 0, reputationNecklace = 0, reputationRing = 0, reputationPendant = 0, reputationAmulet = 0;
  int reputationHat = 0, reputationArmor = 0, reputationGloves = 0, reputationPants = 0, reputationShoes = 0;
  int starPoints = 0;
  int dailyTasksDone = 0;
  int beastHuntsLeft = 0, caveEntriesLeft = 0;
  int potentialBooksRead = 0, skillBooksRead = 0;
  int windCakesEaten = 0, iceCakesEaten = 0;
  int achievement = 0, achievementMax = 0;
  int coins = 0;  // xu
  int storedCoins = 0;
  int yen = 0;
  int goldBars = 0;  // lượng
  int taskId = 0;
  Ref<Task> task;
  MyVector<TaskOrder> taskOrders;

  // ---- Items: an empty slot holds nothing
  Array<Ref<Item>> bag, box, body;
  static constexpr int mountSlot = 4;  // of mountSlots: what it rides
  Array<Ref<Item>> mountSlots = Array<Ref<Item>>(5);
  Array<Ref<Item>> beastSlots = Array<Ref<Item>>(5);  // 4: the beast itself

  // ---- Skills and casting
  MyVector<Skill> skills, shortcutSkills;
  Ref<Skill> selectedSkill;
  Ref<Skill> lastSkill;  // the attack that the selection goes back to
  bool skillKeyHeld = false;
  std::int64_t lastCastTime = 0;
  Ref<SkillPaint> skillPaint;  // null: casts nothing
  int skillPaintKind = 0;      // 1: cast in the air
  int skillStep = 0;
  struct CastEffect {
    Ref<EffectCharPaint> anim;
    int frame = 0;
    int dx = 0, dy = 0;
  };
  std::array<CastEffect, 3> castEffects;
  int castFrame = -1;      // the body's frame in the step that shows now; -1: none
  bool isHitDone = false;  // the running cast has struck
  Ref<Arrow> arrow;
  MyVector<EffectPaint> effectPaints;  // on everybody hit by the running cast
  std::vector<Weak<Mob>> hitMobs;      // another player's targets, from the server
  std::vector<Weak<Char>> hitChars;
  MyVector<Effect> effects;                           // timed, from the server
  bool hasEffect(int type) const;                     // until the server ends it, or its time is over
  bool showsEffect(int icon, int seconds = 0) const;  // for more than so long
  MyVector<Domsang> blooms;
  std::int64_t lastAutoBuffTime = 0;
  int stunTick = 0;
  bool hasStunEffect = false;

  // ---- Companions and focus
  Ref<Mob> pet, beast;
  Weak<Mob> mobFocus;
  Weak<Npc> npcFocus;
  Weak<Char> charFocus;
  Weak<ItemMap> itemFocus;

  // ---- Looks
  int headPart = 0, bodyPart = 0, legPart = 0, weaponPart = 0;
  int wingItemId = -1, backItemId = -1;  // another player's back and foot piece
  struct Costume {
    int id = -1;
    int cycle = 0;    // which set of 30 frames
    int mapStep = 0;  // index into effectFrameMap; for the mount, its step in the character panel
    int step = 0;     // place and frame of an effect with a sequence of its own
    int frame = 0;
  };
  std::array<Costume, COSTUME_SLOTS> costumes;  // set by setEffectParts; the aura comes with the character info
  int mountCostumeItem = -1;                    // the mount that brought its own costume; -1: the server chose it
  int nameStyle = 0;                            // see nameFont
  bool alwaysShowName = true;
  Array<Array<int>> mountFrames;  // icons of a framed mount by pose; empty: none
  int mountFrameIndex = 0, mountPose = 0;
  int mountLift = 0;  // how much higher, or for a framed mount lower, its rider sits
  int mountDrawDx = 0, mountDrawDy = 0;
  bool isRidingA = false, isRidingB = false, isRidingFramed = false;
  bool isMountResting = false;  // stands beside its rider
  bool isGalloping = false;
  int mountSpeedOption = 0;
  int costumeFrameIndex = 0;
  int equipFrame = 0;
  int auraKind = 0;
  int paintTick = 0;
  int trailX = 0, trailY = 0, trail2X = 0, trail2Y = 0;
  Ref<EffectCharPaint> charEffectA, charEffectB;
  int charEffectFrameA = -1, charEffectFrameB = -1;
  Weak<ChatPopup> chatPopup;
  int nameBlockHeight = 0, nameBlockTop = 0;
  int hpBarX = 0, hpBarY = 0, hpBarTick = -1;  // on the screen, at the last paint
  std::int64_t outOfViewSince = 0;
  bool wasOutOfView = false;

  // ---- Tables
  // Head, leg, body and weapon of each frame: (image of the part, dx, dy).
  static const Array<std::array<std::array<int, 3>, 4>> partFrames;
  static constexpr std::array<int, 12> bobOffsets{0, 0, 0, -1, -1, -1, -2, -2, -2, -1, -1, -1};
  static constexpr std::array<int, 10> effectFrameMap{2, 2, 3, 3, 4, 4, 5, 5, 6, 6};
  static constexpr int sendGraceMs = 250;
  static mFont& nameFont(int nameStyle);  // white, cyan, purple, orange

  // ---- The own character of a TAB: made on first use, never null
  static Ref<Char> ownCharOf(int tab);
  static Ref<Char> ownChar();
  static Ref<Char> peekOwnChar();  // without making it: may be null
  static void setOwnCharOf(int tab, const Ref<Char>& c);
  static void setOwnChar(const Ref<Char>& c);
  static void resetForLogin();

  // ---- State of the running TAB
  static bool isMapChangeRequested();
  static void setMapChangeRequested(bool on);
  static bool isMapLoading();
  static void setMapLoading(bool on);
  static bool isFocusLocked();  // chosen by hand
  static void setFocusLocked(bool on);
  static Ref<Clan> getClan();
  static void setClan(Ref<Clan> clan);
  static int getSeasonScore();
  static void setSeasonScore(int score);
  static int getSeasonScoreAlt();
  static void setSeasonScoreAlt(int score);
  static int getReviveTargetId();  // 0 or less: none
  static void setReviveTargetId(int charId);
  static bool getReviveTargetDied();
  static void setReviveTargetDied(bool died);

  // ---- Queries
  int getX() const;  // as drawn
  int getY() const;
  int skillRangeX() const;
  int skillRangeY() const;
  int getSpeed() const;
  int getClassId() const;     // 0 without a class
  int getClassGroup() const;  // 1, 2, 3; 0 without a class
  int getClassColor() const;  // 0xRRGGBB
  bool isChakraClass() const;
  bool isDead() const { return state == STATE_DYING || state == STATE_DEAD; }
  Ref<Skill> findSkill(const Ref<SkillTemplate>& t) const;
  bool isInWaypoint() const;
  bool isInView() const;
  static bool isAudible(const Char& c);
  std::string getCombatPowerText() const;
  void setCombatPower(std::int64_t v);
  static int seasonTier();

  // ---- Life
  virtual void update();
  virtual void paint(mGraphics& g);
  // Never kills: death comes from the server. What another player has left, the server has said already.
  void applyDamage(int hpLoss, int mpLoss, bool showHit, int kind);
  void startDying(int x, int y);  // it falls there
  void revive();
  void readSpeedMaxHpMp(Message& m);
  void setStand();

  // ---- Items. The handlers apply what the server decided.
  static bool hasItemInBag(int templateId);
  static Ref<Item> findItemInBag(int templateId);
  static int indexOfItemInBag(int templateId);  // -1: none
  static int countFreeBagSlots();
  static std::int64_t bagStoneValue();
  bool useItemOfType(int type);
  void equipFromBag(int bagIndex);
  void itemMonToBag(Message& m);
  void itemBodyToBag(Message& m);
  void itemBagToBox(Message& m);
  void itemBoxToBag(Message& m);
  void stoneRefineResult(Message& m, bool paidInYen);
  void bagSort(Message& m);
  void boxSort(Message& m);
  void clearTask();
  void updateItemOptionMarks();

  // ---- Focus and moves
  void nextFocus();
  void updateAutoFocus();
  void clearNpcFocus();
  void clearFocusExcept(int kind);  // 0 monster, 1 NPC, 2 character, 3 ground item
  static Ref<Npc> findNearestNpc(int templateId);
  static void gotoNpcMenu(int templateId, int menu, int option);
  static Ref<TaskOrder> findTaskOrder(int kind);
  static bool isInParty(const Char& other);
  static bool isOnPeacefulMap();  // the schools and most villages
  void queueMoveTo(int x, int y);
  void syncPosition();
  // Moves the own character at once, by a chain of move requests. -1: its own coordinate. False: it did not move.
  static bool stepTo(int x, int y);
  static bool stepToStandPoint(int x, int y);

  // ---- Fighting
  static bool isTargetable(const Ref<Char>& target);  // by the own character's selected skill
  void castSkill(const Ref<SkillPaint>& animation, int kind);
  void setSkillPaint(const Ref<SkillPaint>& animation, int kind);
  void updateSkillAnimation();
  void strike();         // once for each cast, at its hit moment or when its arrow arrives
  void performAttack();  // takes the targets and tells the server
  void restoreLastSkill();

  // ---- Costumes and mounts
  void setEffectParts(const Array<int>& ids) override;
  static Ref<DataSkillEff> getEffectPartData(int id, bool partMode);
  static void evictEffectPartCache();
  void loadMountFrames();
  void playCharEffectA(int id);
  void playCharEffectB(int id);
  bool isOnMountA();
  bool isOnMountB();
  bool hasMountPartInfo();
  void setDefaultParts();
  void setDefaultWeaponPart();
  void setDefaultBodyPart();
  void setDefaultLegPart();
  void showWorn(const Item& worn);              // the body part that a worn item puts on
  static Ref<Part> getDefaultPart(int gender);  // a head that can always be drawn; null without data
  static bool isOverheadEffect(int effectId);

  // ---- Painting for others
  void paintNameBlock(mGraphics& g);
  bool isPartyMember() const;
  void paintCostumeBackPreviewRear(mGraphics& g, int x, int y, int frame);
  void paintCostumeBackPreviewFront(mGraphics& g, int x, int y, int frame);
  void paintCostumeWeaponPreviewRear(mGraphics& g, int x, int y, int frame);
  void paintCostumeWeaponPreviewFront(mGraphics& g, int x, int y, int frame);
  void paintCostumeHeadPreview(mGraphics& g, int x, int y, int frame);
  void paintCostumeLegPreview(mGraphics& g, int x, int y, int frame);
  void paintCostumeBodyPreview(mGraphics& g, int x, int y, int frame);
  void paintEffectMountPreview(mGraphics& g, int x, int y);
};
