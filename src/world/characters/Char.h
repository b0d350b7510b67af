#pragma once
// A character on the map: the player's own character of each account, or another player. Npc derives from it. Main
// thread, inside the account that the character belongs to. Its functions are in several files:
//   char_items    items in the bag                 char_cast     casts and their hits
//   char_enemies  whom the player may attack       char_costume  costumes
//   char_update   each tick                        char_mount    mounts, pets and beasts
//   char_motion   walking, jumping, falling        char_look     which pictures are shown
//   char_remote   the moves of other players       char_paint    painting
//   char_sync     the position sent to the server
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
    STATE_IDLE,  // another player that waits for its next move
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

  // ---- Identity
  int charId = 0;
  std::string name;
  int gender = 0;  // 0 female, 1 male
  Ref<NClass> nClass;
  int level = 0;
  bool isOwn = false;  // the player's own character
  bool cameraFollow = false;
  bool isMainBody = false;  // false: a clone, either played in place of the character or summoned
  bool isClone = false;     // a summoned clone, which can't be selected or attacked
  bool isInvisible = false;
  std::int64_t combatPower = -1;  // -1: not received yet
  std::string clanName;
  int clanRole = 0;  // a ClanRole
  int pkType = PK_NONE;
  int pkPoints = 0;
  static constexpr int nobody = -9999;
  int duelCharId = nobody;
  int huntCharId = nobody;  // the player that this character is hunting
  int fightMark = 0;        // mark above its head after a duel and how long it stays, see char_paint.cpp

  // ---- Position and motion
  int vx = 0, vy = 0;
  int state = STATE_IDLE;
  int dir = 1;    // 1 right, -1 left
  int frame = 0;  // row of partFrames
  int stateTick = 0;
  // While dying: the point to which the body slides. While jumping: stateArgA is 1 after a second jump in the air.
  // While falling: stateArgA is 1 if the character turns over in the air.
  int stateArgA = 0, stateArgB = 0;
  int width = 22, height = 32;
  int sideExtent = 11;  // distance from x to the character's sides, for walls
  int midOffset = 16;
  bool canAirJump = true;
  int anchorX = 0, anchorY = 0;  // where the character last stood still; its mount waits there
  int prevX = 0, prevY = 0;
  int serverX = 0, serverY = 0;   // another player's last place as the server knows it; 0: unknown
  MyVector<MovePoint> moveQueue;  // points that another player still has to go to
  Ref<MovePoint> currentMove;     // the point that the character is going to; null: none
  int lastSentX = 0, lastSentY = 0;
  std::int64_t lastSyncTime = 0;
  bool moveSendPending = true;
  bool isRooted = false;
  std::int64_t rootedSince = 0;
  std::int64_t standSince = 0;
  std::int64_t lastStopTime = 0;
  bool stopSyncPending = false;
  std::int64_t createdAt = 0;
  int hitFlash = 0;   // ticks left in which the hit pose is shown
  int blinkTick = 0;  // frame of the blinking eyes that some mounts have
  int gallopTick = 0;
  int jumpTopY = 0;  // top of the jump from which the character is falling; 0: none
  int ticksInAir = 0;
  bool isHudHidden = false;  // true while the server asks the player for a sequence of keys, see screen/key_sequence.h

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

  // ---- Items. An empty slot is an empty Ref.
  Array<Ref<Item>> bag, box, body;     // body: what the character wears
  static constexpr int mountSlot = 4;  // index of the mount itself in mountSlots
  Array<Ref<Item>> mountSlots = Array<Ref<Item>>(5);
  Array<Ref<Item>> beastSlots = Array<Ref<Item>>(5);  // index 4: the beast itself

  // ---- Skills and casting
  MyVector<Skill> skills, shortcutSkills;
  Ref<Skill> selectedSkill;
  Ref<Skill> lastSkill;        // the last attack skill; selected again after the cast of another skill
  Ref<SkillPaint> skillPaint;  // animation of the running cast; null: no cast
  int skillPaintKind = 0;      // 0: groundSteps of the animation, 1: airSteps
  int skillStep = 0;
  struct CastEffect {
    Ref<EffectCharPaint> anim;
    int frame = 0;
    int dx = 0, dy = 0;
  };
  std::array<CastEffect, 3> castEffects;
  int castFrame = -1;      // frame of the body in the current step of the cast; -1: none
  bool isHitDone = false;  // the running cast has made its attack
  Ref<Arrow> arrow;
  MyVector<EffectPaint> effectPaints;  // hit animations, one for each target of the last attack
  std::vector<Weak<Mob>> hitMobs;      // targets of another player's attack, from the server
  std::vector<Weak<Char>> hitChars;
  MyVector<Effect> effects;                           // buffs and debuffs that the server has put on the character
  bool hasEffect(int type) const;                     // type: an EffectType; false once its time is over
  bool showsEffect(int icon, int seconds = 0) const;  // true: an effect with this icon has more than `seconds` left
  MyVector<Domsang> sparkles;                         // sparkles behind the character's mount
  int stunTick = 0;
  // Despite the name, this is true while an effect of type EffectType::dodge lasts, not EffectType::stunned.
  bool hasStunEffect = false;

  // ---- Companions and focus
  Ref<Mob> pet, beast;
  Weak<Mob> mobFocus;
  Weak<Npc> npcFocus;
  Weak<Char> charFocus;
  Weak<ItemMap> itemFocus;

  // ---- Looks
  int headPart = 0, bodyPart = 0, legPart = 0, weaponPart = 0;
  int wingItemId = -1, backItemId = -1;  // item templates of another player's wings and foot aura; -1: none
  struct Costume {
    int id = -1;
    int cycle = 0;    // index of the set of frames that is shown
    int mapStep = 0;  // index into effectFrameMap; for the mount, into stateSeqDefault
    int step = 0;     // position in the sequence of frames
    int frame = 0;    // the frame at `step`; for the mount, the frame of its rider's body
  };
  std::array<Costume, COSTUME_SLOTS> costumes;
  // The item template of the mount, if COSTUME_MOUNT was filled from it; otherwise -1.
  int mountCostumeItem = -1;
  int nameStyle = 0;  // see nameFont
  bool alwaysShowName = true;
  Array<Array<int>> mountFrames;  // icons by pose, for a mount that is drawn from the server's frames
  int mountFrameIndex = 0, mountPose = 0;
  int mountLift = 0;  // pixels that the rider sits higher, or lower on a mount drawn from the server's frames
  int mountDrawDx = 0, mountDrawDy = 0;
  // Riding a mount of kind A or B (see char_look.h), or one that is drawn from the server's frames.
  bool isRidingA = false, isRidingB = false, isRidingFramed = false;
  bool isMountResting = false;  // the character has got off, and the mount stands behind it
  bool isGalloping = false;
  int mountSpeedOption = 0;
  int mountAFrame = 0;      // the picture that a mount of kind A shows
  int mountTrailFrame = 0;  // the picture of the trail or the flames of a mount of kind B
  int wingFrame = 0;
  int trailX = 0, trailY = 0, trail2X = 0, trail2Y = 0;  // where the sparkles behind the mount start
  Ref<EffectCharPaint> charEffectA, charEffectB;
  int charEffectFrameA = -1, charEffectFrameB = -1;
  Weak<ChatPopup> chatPopup;
  // The distance from the feet to the top of the lines above the head, and y of the name.
  int nameBlockHeight = 0, nameBlockTop = 0;
  // Screen position of the HP bar, and the game tick in which it was painted.
  int hpBarX = 0, hpBarY = 0, hpBarTick = -1;
  std::int64_t outOfViewSince = 0;
  bool wasOutOfView = false;

  // ---- Tables
  // For each frame of a character: its head, leg, body and weapon, each as (image of the part, dx, dy).
  static const Array<std::array<std::array<int, 3>, 4>> partFrames;
  static constexpr std::array<int, 12> bobOffsets{0, 0, 0, -1, -1, -1, -2, -2, -2, -1, -1, -1};
  static constexpr std::array<int, 10> effectFrameMap{2, 2, 3, 3, 4, 4, 5, 5, 6, 6};
  static constexpr int sendGraceMs = 250;
  static mFont& nameFont(int nameStyle);  // 0 white, 1 cyan, 2 purple, 3 orange

  // ---- The player's own character of an account. Created on first use, never null.
  static Ref<Char> ownCharOf(int tab);
  static Ref<Char> ownChar();
  static Ref<Char> peekOwnChar();  // null if it hasn't been created yet
  static void setOwnCharOf(int tab, const Ref<Char>& c);
  static void setOwnChar(const Ref<Char>& c);
  static void resetForLogin();

  // ---- State of the current account
  static bool isMapChangeRequested();
  static void setMapChangeRequested(bool on);
  static bool isMapLoading();
  static void setMapLoading(bool on);
  static Ref<Clan> getClan();
  static void setClan(Ref<Clan> clan);
  static int getSeasonScore();
  static void setSeasonScore(int score);
  static int getSeasonScoreAlt();
  static void setSeasonScoreAlt(int score);
  static int getReviveTargetId();  // the player to revive automatically; 0 or less: none
  static void setReviveTargetId(int charId);
  static bool getReviveTargetDied();
  static void setReviveTargetDied(bool died);

  // ---- Queries
  int skillRangeX() const;
  int skillRangeY() const;
  int getSpeed() const;
  int getClassId() const;     // 0 without a class
  int getClassGroup() const;  // 1 to 3, each with two classes; 0 without a class
  int getClassColor() const;  // 0xRRGGBB
  bool isChakraClass() const;
  bool isDead() const { return state == STATE_DYING || state == STATE_DEAD; }
  Ref<Skill> findSkill(const Ref<SkillTemplate>& t) const;
  bool isInWaypoint() const;
  bool isInView() const;
  std::string getCombatPowerText() const;
  void setCombatPower(std::int64_t v);
  static int seasonTier();

  // ---- Ticks, damage and death
  virtual void update();
  virtual void paint(mGraphics& g);
  // Shows a hit and subtracts it from HP and MP. HP stay above 0, because the server announces deaths. The HP of
  // another player don't change here: the server has already sent the new value. For the hit of a boss, showHit is true
  // and kind is its template.
  void applyDamage(int hpLoss, int mpLoss, bool showHit, int kind);
  void startDying(int x, int y);  // x, y: where the body will lie
  void revive();
  void readSpeedMaxHpMp(Message& m);
  void setStand();

  // ---- Items
  static bool hasItemInBag(int templateId);
  static Ref<Item> findItemInBag(int templateId);
  static int indexOfItemInBag(int templateId);  // -1: none
  static int countFreeBagSlots();
  void updateItemOptionMarks();  // sets ItemOption::active for the worn items

  // ---- NPCs, tasks and moves
  static Ref<Npc> findNearestNpc(int templateId);
  static Ref<TaskOrder> findTaskOrder(int kind);
  void queueMoveTo(int x, int y);
  void syncPosition();
  // Moves the player's character to a place at once, by several move requests. If x or y is -1, this coordinate stays
  // the same. False if the character hasn't moved.
  static bool stepTo(int x, int y);
  static bool stepToStandPoint(int x, int y);

  // ---- Fighting
  static bool isTargetable(const Ref<Char>& target);  // true if the selected skill may hit this character
  static bool isInParty(const Char& other);
  static bool isOnPeacefulMap();                                   // the schools and most villages
  void castSkill(const Ref<SkillPaint>& animation, int kind);      // with its sound; kind: see skillPaintKind
  void setSkillPaint(const Ref<SkillPaint>& animation, int kind);  // without a sound; null: ends the cast
  void strike();  // the running cast hits now; only the first call of a cast counts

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
  void showWorn(const Item& worn);  // takes over the look of a worn weapon, shirt or trousers
  // The head to draw while the character's own one isn't loaded; null without game data.
  static Ref<Part> getDefaultPart(int gender);
  static bool isOverheadEffect(int effectId);

  // ---- Painting: names, and previews for the character panel
  void paintNameBlock(mGraphics& g);
  void paintCostumeBackPreviewRear(mGraphics& g, int x, int y, int frame);
  void paintCostumeBackPreviewFront(mGraphics& g, int x, int y, int frame);
  void paintCostumeWeaponPreviewRear(mGraphics& g, int x, int y, int frame);
  void paintCostumeWeaponPreviewFront(mGraphics& g, int x, int y, int frame);
  void paintCostumeHeadPreview(mGraphics& g, int x, int y, int frame);
  void paintCostumeLegPreview(mGraphics& g, int x, int y, int frame);
  void paintCostumeBodyPreview(mGraphics& g, int x, int y, int frame);
  void paintEffectMountPreview(mGraphics& g, int x, int y);
};
