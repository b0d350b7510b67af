#pragma once
// Icons by id. Most of them are regions of five sheets, listed in a table that the server sends. The others are
// separate pictures, loaded when they are first needed: from the resources, the saved records or the server. Main
// thread.
#include <cstdint>

#include "base/array.h"
#include "base/ref.h"

class Image;
class mGraphics;

// A picture that is loaded when it is first needed.
struct MyImage : Object {
  MyImage();
  explicit MyImage(int id) : MyImage() { this->id = id; }
  int id = 0;
  Ref<Image> image;
  std::int64_t lastRequest = 0;  // milliseconds since 1970; 0: never
  std::int64_t lastUse;
  int askedBy = -1;   // the account that has requested the picture; -1: none
  bool endRequest();  // true if the current account has requested the picture; ends the request
};

class SmallImage : public Object {
 public:
  // Not used: no such object is created, only the static functions are called.
  SmallImage(int id, int x, int y, int w, int h) : id(id), x(x), y(y), w(w), h(h) {}
  int id, x, y, w, h;

  static constexpr int arrow = 942, star = 628, focusMark = 988, emptyCell = 154;  // icons that the code uses by name

  static void loadSheets();
  static void reloadTable();  // reads the saved table; call at each login, because the server may have sent a new one

  static void drawSmallImage(mGraphics& g, int id, int x, int y, int transform, int anchor);
  static void drawSmallImageFrame(mGraphics& g, int id, int x, int y, int transform, int anchor, int frame);
  static bool isReady(int id);     // true if the icon can be drawn now; otherwise starts loading it
  static int getHeightOf(int id);  // 0 while the height isn't known
  static Ref<MyImage> getEntry(int id);
  static void onServerImage(int id, const Array<std::int8_t>& file);
  static void update();       // called every frame: continues to load pictures
  static void purgeUnused();  // drops pictures that weren't used for three minutes
};
