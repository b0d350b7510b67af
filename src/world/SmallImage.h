#pragma once
// Icons by id. Most are regions of five sheets, listed in a table from the server; the others are pictures of their
// own, fetched when first drawn: from the resources, the records of the TAB that asked, or its server. Main thread.
#include <cstdint>

#include "base/array.h"
#include "base/ref.h"

class Image;
class mGraphics;

// One picture that is fetched when it is needed.
struct MyImage : Object {
  MyImage();
  explicit MyImage(int id) : MyImage() { this->id = id; }
  int id = 0;
  Ref<Image> image;
  std::int64_t lastRequest = 0;  // milliseconds since 1970; 0: never
  std::int64_t lastUse;
  int askedBy = -1;   // the TAB that waits for it
  bool takeAnswer();  // whether the running TAB did; it doesn't any more
};

class SmallImage : public Object {
 public:
  // A region of an effect's image.
  SmallImage(int id, int x, int y, int w, int h) : id(id), x(x), y(y), w(w), h(h) {}
  int id, x, y, w, h;

  static constexpr int arrow = 942, star = 628, focusMark = 988, emptyCell = 154;  // icons with a meaning

  static void loadSheets();
  static void reloadTable();  // after the server sent it

  static void drawSmallImage(mGraphics& g, int id, int x, int y, int transform, int anchor);
  static void drawSmallImageFrame(mGraphics& g, int id, int x, int y, int transform, int anchor, int frame);
  static bool isReady(int id);     // could be drawn now; asking starts its loading
  static int getHeightOf(int id);  // 0 while it isn't known
  static Ref<MyImage> getEntry(int id);
  static void onServerImage(int id, const Array<std::int8_t>& file);
  static void update();       // one step of everything that is being fetched; the main loop calls it every frame
  static void purgeUnused();  // forgets what nobody drew for three minutes
};
