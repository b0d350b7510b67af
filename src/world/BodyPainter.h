#pragma once
// Draws the body of one character: its costume layers, and between them the body on foot or the rider on its mount.
// Everything stands relative to the feet and is mirrored when the character looks to the left.
#include "platform/mGraphics.h"
#include "world/char_look.h"

class BodyPainter {
 public:
  BodyPainter(mGraphics& g, Char& c);
  void paint();

 private:
  enum Layer { REAR, FRONT, BOTH };
  using Slot = Char::CostumeSlot;

  void paintDead();
  void paintInvisible();

  // An icon at a place; dx is towards where the character looks.
  void icon(int id, int dx, int dy, int anchor);
  void iconAt(int id, int px, int py, int anchor, bool isMirrored);
  void part(const Ref<Part>& p, int row, int dx, int dy);  // of the present frame

  // Costumes (char_costume_paint.cpp)
  void costume(Slot slot, Layer layer);
  bool costumeOn(Slot slot, int px, int py, int bobFactor);  // on a rider; false: there is none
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
  int headTop() const;  // the shift of the head's first picture

  mGraphics& g_;
  Char& c_;
  const BodyParts parts_;
  const int x_, y_;
  const int dir_;
  const int lift_;
  const int mirror_;  // the transform for this side
};

// What a mount of kind A or B looks like while it is not ridden; -1: nothing.
int parkedMountIcon(const Char& c);
int deadMountIcon(const Char& c);
