#pragma once
// Draws the body of one character: the costumes behind it, the body on foot or on its mount, then the costumes in
// front. The parameters dx and dy are offsets; px and py are a place on the map.
#include "platform/mGraphics.h"
#include "world/characters/char_look.h"

class BodyPainter {
 public:
  BodyPainter(mGraphics& g, Char& c);
  void paint();

 private:
  enum Layer { REAR, FRONT, BOTH };
  using Slot = Char::CostumeSlot;

  void paintDead();
  void paintInvisible();

  // Draws an icon relative to the feet; a positive dx is in front of the character. iconAt() takes a place on the map.
  void icon(int id, int dx, int dy, int anchor);
  void iconAt(int id, int px, int py, int anchor, bool isMirrored);
  void part(const Ref<Part>& p, int row, int dx, int dy);  // row: 0 head, 1 legs, 2 body, 3 weapon

  // Costumes (char_costume_paint.cpp)
  void costume(Slot slot, Layer layer);
  bool riderCostume(Slot slot, int px, int py, int bobFactor);  // for riders; false: this slot shows no costume
  void effect(Slot slot, Layer layer, int frame, int px, int py, int mirrorMode);
  void weaponCostume(Layer layer);
  void backCostume(Layer layer);
  int bodyBob(int factor) const;

  // On foot
  void paintOnFoot();
  void paintHeadAndBody();
  void paintParkedMount();
  void paintWings(int px, int py);
  void paintFootAura(int dx, bool isRunningBehind);

  // On a mount (char_rider.cpp)
  void paintRiderA();
  void paintRiderB();
  void paintFramedRider();
  void paintMountFrame();
  void paintMask(int px, int py);
  int headTop() const;  // vertical offset of the head's first picture

  mGraphics& g_;
  Char& c_;
  const BodyParts parts_;
  const int x_, y_;
  const int dir_;
  const int lift_;
  const int mirror_;  // mirrors icons if the character looks to the left
};

// Icons of a mount of kind B (see char_look.h). -1: the character has no such mount.
int parkedMountIcon(const Char& c);  // while the mount waits behind its owner
int deadMountIcon(const Char& c);    // while its owner is dead
