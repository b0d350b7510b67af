#pragma once
// A monster on the map of an account, or the companion of a character. The server announces its attacks, hits and
// death. How it walks, flies, rests and falls is decided here, depending on its status.
#include <cstdint>
#include <string>

#include "world/MainObject.h"

class BuNhin;
class Char;
class EggMonters;
class Image;
class MobTemplate;

// The data of a monster when it appears.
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

  static inline Array<Ref<MobTemplate>> arrMobTemplate;  // by template id, shared by all accounts on a server

  explicit Mob(const MobStart& start);

  int currentHp = 0;  // 0 or less is dead
  int maxHp = 0;
  int frame = 0;
  int dir = 1;   // 1 right, anything else left
  int dirY = 1;  // of flying monsters: 1 down, -1 up
  int status = 0;
  // Standing or resting: ticks so far. Attacking: 0 closes in, 1 goes home. Falling: speed downwards.
  int stateTick = 0;
  int speedX = 0;      // attacking: ticks since the attack began; dying: speed sideways
  int bounceWait = 0;  // dying: ticks until the body can bounce off the ground again
  int homeX = 0, homeY = 0;
  int width = 0, height = 0;  // 0: taken from the picture at the next paint
  int hurtTicks = 0;
  int mobId = -1;  // -1: a companion; it has no HP and doesn't die
  bool hasHeadIcon = false;
  bool isHeld = false;
  bool isBurning = false;
  bool isFrozen = false;
  bool isDazed = false;
  bool isAttackedByOthers = false;  // another player attacks it; if it dies now, it is that player's kill
  int templateId = 0;
  Weak<Char> targetChar;
  Weak<BuNhin> targetDummy;
  int damage = 0, damageMp = 0;  // damage of the attack that is under way
  int hpColorKind = 0;
  int targetKind = 0;  // the target of its attack: 0 targetChar, 1 targetDummy
  int rank = 0;        // a MobRank
  int level = 0;
  bool isBoss = false;
  std::int64_t dieTime = 0;  // ms
  int seqIndex = 0;          // of bosses: position in the sequence of frames that is playing
  bool removeWhenDead = false;
  bool hitPending = true;  // the current attack hasn't done its damage yet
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
  int bobIndex = -1;       // index into Char::bobOffsets while the monster bobs up and down; -1: it doesn't
  int atlasSeqTick = 0;
  int standDelay = 0;  // how long a monster that walks stands still at least, in ms

  bool isAlive() const { return currentHp > 0 && status > DYING; }
  bool isSpecial() const { return isBoss || rank > 0; }

  Ref<MobTemplate> getTemplate() const;  // null if there is none
  void getBounds(int& x, int& y, int& w, int& h) const;
  int hpBarColor() const;

  void update();
  void startHurt();
  void startDie();

  // Start an attack that the server has announced. Set damage and damageMp before setAttack().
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

  static Ref<MobTemplate> templateAt(int templateId);  // null if there is none
  static Ref<Mob> findById(int mobId);
  static bool isTemplateOnMap(int templateId);
  static std::string templateNameOnMap(int templateId);
  static MyVector<EggMonters>& getEggList();

  static bool hasImages(int templateId);
  static bool isImageUsable(const Ref<Image>& image);
  static int firstImageIndex(const Ref<MobTemplate>& t);  // -1: none
  static void requestImages(int templateId);  // does nothing if the images are there, or were requested in the last 3 s
  static void onImagesReply(int templateId);  // call after the reply with the images, also if it couldn't be read

 private:
  int bob() const;
  bool checkImages();
  void updateState();
};
