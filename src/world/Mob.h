#pragma once
// A monster on the map of a TAB, or the companion of a character. The server starts its attacks, hurts and deaths; how
// it walks, flies, rests and falls is decided here, in the state machine of status.
#include <cstdint>
#include <string>

#include "world/MainObject.h"

class BuNhin;
class Char;
class EggMonters;
class Image;
class MobTemplate;

struct MobStart {
  int mobId = -1;
  bool hasHeadIcon = false, isHeld = false, isBurning = false, isFrozen = false, isDazed = false;
  int templateId = 0;
  int hpColorKind = 0;
  int currentHp = 0, level = 0, maxHp = 0;
  int x = 0, y = 0;
  int status = 0;
  int rank = 0;
  bool isBoss = false, removeWhenDead = false;
};

class Mob : public MainObject {
 public:
  // Values of status. The server sends them too.
  enum Status { GONE, DYING, STANDING, ATTACKING, RESTING, MOVING, DROPPING, HURT, HIDDEN, HIDING };

  static inline Array<Ref<MobTemplate>> arrMobTemplate;  // by template id, shared by all TABs

  explicit Mob(const MobStart& start);

  int currentHp = 0;  // 0 or less is dead
  int maxHp = 0;
  int posX = 0, posY = 0;  // the foot point
  int frame = 0;
  int dir = 1;   // 1 right, anything else left
  int dirY = 1;  // fliers: 1 down, -1 up
  int status = 0;
  int stateTick = 0;
  int speedX = 0;
  int bounceWait = 0;
  int homeX = 0, homeY = 0;
  int width = 0, height = 0;  // 0: taken from the picture at the next paint
  int hurtTicks = 0;
  int mobId = -1;  // -1 counts as alive whatever its HP
  bool hasHeadIcon = false;
  bool isHeld = false;
  bool isBurning = false;
  bool isFrozen = false;
  bool isDazed = false;
  bool isStruckByOthers = false;  // what their blow does is the next that the server says of it
  int templateId = 0;
  Weak<Char> targetChar;
  Weak<BuNhin> targetDummy;
  int damage = 0, damageMp = 0;  // what the pending attack does
  int hpColorKind = 0;
  int targetKind = 0;  // 0 targetChar, 1 targetDummy
  int rank = 0;        // a MobRank
  int level = 0;
  bool isBoss = false;
  std::int64_t dieTime = 0;  // ms
  int seqIndex = 0;
  bool removeWhenDead = false;
  bool hitPending = true;  // the damage of the attack is still due
  std::int64_t standStart = 0;
  Weak<Char> followChar;
  bool pushLeft = false, pushRight = false;
  Weak<Char> hurtBy;
  bool isDying = false;
  Weak<Mob> shotTargetMob;
  Weak<Char> shotTargetChar;
  int shotEffectId = -1;
  int shotSequence = 0;
  int shotEffectKind = 0;  // 0 a ServerEffect, 1 an EffectAuto
  int bobIndex = -1;       // hovers up and down, see Char::bobOffsets
  int atlasSeqTick = 0;
  int standDelay = 0;  // ms that it stands at least

  bool isAlive() const { return currentHp > 0 && status > DYING; }
  bool isSpecial() const { return isBoss || rank > 0; }

  int getX() const;  // as drawn
  int getY() const;
  Ref<MobTemplate> getTemplate() const;  // null when the table has none
  void getBounds(int& x, int& y, int& w, int& h) const;
  int hpBarColor() const;

  void update();
  void startHurt();
  void startDie();

  // The server's attacks: set damage and damageMp first.
  void setAttack(const Ref<Char>& c);
  void setAttackDummy(const Ref<BuNhin>& d);
  void setShotEffect(int effectId, int sequence, int kind);
  void setShotTargetMob(const Ref<Mob>& m);
  void addTemplateEffect();

  void paint(mGraphics& g);
  void paintHpBar(mGraphics& g);
  bool isPaintable();
  void paintAtlasBackAt(mGraphics& g, int x, int y);  // for the character panel: always mirrored
  void paintAtlasFrontAt(mGraphics& g, int x, int y);

  static Ref<MobTemplate> templateAt(int templateId);  // null when the table has none
  static Ref<Mob> findById(int mobId);
  static bool isTemplateOnMap(int templateId);
  static std::string templateNameOnMap(int templateId);
  static MyVector<EggMonters>& getEggList();

  static bool hasImages(int templateId);
  static bool isImageUsable(const Ref<Image>& image);
  static int firstImageIndex(const Ref<MobTemplate>& t);  // -1: none
  static void requestImages(int templateId);              // at most every three seconds for one template
  static void onImagesReply(int templateId);              // after an image reply was read, or failed

 private:
  int bob() const;
  bool checkImages();
  void updateState();
};
