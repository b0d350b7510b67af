// Drawing, texts and pictures: which pixels are painted, and which pictures are refused.
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <random>

#include "base/text.h"
#include "platform/Image.h"
#include "platform/ImageLoader.h"
#include "platform/Sprite.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "png.h"
#include "port/fake/machine.h"
#include "tabs/ClientManager.h"

namespace {
using namespace std::string_view_literals;

struct Drawing : testing::Test {
  FakeMachine machine;
  mGraphics g;
  // Four pixels: red and green above blue and white.
  const Ref<Image> flag = Image::fromPixels({{2, 2}, {{255, 0, 0}, {0, 255, 0}, {0, 0, 255}, {255, 255, 255}}});

  Drawing() {
    mGraphics::zoomLevel = 1;
    machine.host.size = {64, 48};
    clear();
  }
  void clear() { machine.painter.begin(machine.host.size); }

  // The pixels of an area, one letter each, with a slash between rows.
  std::string pixelLetters(int x, int y, int w, int h) {
    static const std::map<int, char> letters{
        {0, '.'}, {0xFF0000, 'R'}, {0x00FF00, 'G'}, {0x0000FF, 'B'}, {0xFFFFFF, 'W'}};
    std::string rows;
    for (int row = y; row < y + h; row++) {
      if (row > y) rows += '/';
      for (int column = x; column < x + w; column++) {
        const auto letter = letters.find(machine.pixel(column, row));
        rows += letter == letters.end() ? '?' : letter->second;
      }
    }
    return rows;
  }
  // The smallest rectangle around all painted pixels. If there are none, its width is -64.
  port::Rect paintedArea() {
    int left = 64, top = 48, right = 0, bottom = 0;
    for (int y = 0; y < 48; y++)
      for (int x = 0; x < 64; x++)
        if (machine.pixel(x, y)) {
          left = std::min(left, x), right = std::max(right, x + 1);
          top = std::min(top, y), bottom = std::max(bottom, y + 1);
        }
    return {left, top, right - left, bottom - top};
  }
};

TEST_F(Drawing, TurnsARegionEightWaysAlsoUnderAClip) {
  const struct {
    int transform;
    const char *whole, *clipped;  // drawn without a clip, and with one that shows only the right column
  } cases[] = {{Sprite::TRANS_NONE, "RG/BW", ".G/.W"},
               {Sprite::TRANS_MIRROR_ROT180, "BW/RG", ".W/.G"},
               {Sprite::TRANS_MIRROR, "GR/WB", ".R/.B"},
               {Sprite::TRANS_ROT180, "WB/GR", ".B/.R"},
               {Sprite::TRANS_MIRROR_ROT270, "RB/GW", ".B/.W"},
               {Sprite::TRANS_ROT90, "BR/WG", ".R/.G"},
               {Sprite::TRANS_ROT270, "GW/RB", ".W/.B"},
               {Sprite::TRANS_MIRROR_ROT90, "WG/BR", ".G/.R"},
               {9, "RG/BW", ".G/.W"}};
  for (auto& c : cases) {
    clear();
    g.drawRegion(flag, 0, 0, 2, 2, c.transform, 10, 10, 0);
    EXPECT_EQ(pixelLetters(10, 10, 2, 2), c.whole) << c.transform;
    clear();
    {
      ClipScope right(g, 11, 0, 30, 30);
      g.drawRegion(flag, 0, 0, 2, 2, c.transform, 10, 10, 0);
    }
    EXPECT_EQ(pixelLetters(10, 10, 2, 2), c.clipped) << c.transform;
  }
}

TEST_F(Drawing, AClipStaysWhereItWasSet) {
  g.setColor(0xFF0000);
  g.translate(0, 20);
  g.setClip(5, 5, 10, 10);
  g.translate(0, -20);
  g.fillRect(0, 0, 64, 48);
  EXPECT_EQ(paintedArea(), (port::Rect{5, 25, 10, 10}));

  clear();
  {
    ClipScope nothing(g, 20, 20, 5, 5);  // outside the clip that is already set
    g.fillRect(0, 0, 64, 48);
    g.drawImage(flag, 6, 26);
    EXPECT_EQ(paintedArea().w, -64);
  }
  g.fillRect(0, 0, 64, 48);
  EXPECT_EQ(paintedArea(), (port::Rect{5, 25, 10, 10}));
}

TEST_F(Drawing, ShapesGrowWithTheZoom) {
  mGraphics::zoomLevel = 2;
  g.setColor(0xFFFFFF);
  g.translate(3, 0);
  EXPECT_EQ(g.getTranslateX(), 3);
  const struct {
    std::function<void()> draw;
    port::Rect covers;
  } cases[] = {{[&] { g.drawRect(1, 1, 10, 5); }, {8, 2, 22, 12}},
               {[&] { g.drawLine(12, 2, 2, 2); }, {10, 4, 20, 2}},
               {[&] { g.fillRectRawWidth(1, 1, 1, 4, 3); }, {11, 2, 1, 8}},
               {[&] { g.drawImage(flag, 5, 5, mGraphics::BOTTOM_CENTER); }, {15, 8, 2, 2}},
               {[&] { g.drawRegionScaled(flag, 0, 0, 1, 1, 0, 5, 5, 0, 4, 3); }, {16, 10, 8, 6}}};
  for (auto& c : cases) {
    clear();
    c.draw();
    EXPECT_EQ(paintedArea(), c.covers) << &c - cases;
  }
  clear();
  g.fillRect(1, 1, 0, 5);
  g.drawLine(5, 5, 5, 5);
  g.drawImage(nullptr, 1, 1);
  EXPECT_EQ(paintedArea().w, -64);
}

TEST_F(Drawing, AWiderViewIsShrunkAsAWhole) {
  machine.painter.scale(0.5f);
  g.setColor(0xFFFFFF);
  g.fillRect(20, 10, 40, 30);
  EXPECT_EQ(paintedArea(), (port::Rect{10, 5, 20, 15}));
  EXPECT_EQ(machine.pixel(10, 5), 0xFFFFFF);
  g.fillRect(61, 10, 1, 2);
  EXPECT_EQ(machine.pixel(30, 5), 0x808080);  // half of this pixel is white
}

// If the window has another size than the picture, only the changed parts are resized. The result must look as if the
// whole picture had been resized.
TEST(Resizing, ChangedPartsLookLikeAFullResize) {
  std::mt19937 random(1);
  const auto below = [&](int end) { return int(random() % unsigned(end)); };
  constexpr port::Size from{97, 61};
  for (const port::Size to : {port::Size{97, 61}, {160, 100}, {313, 199}, {96, 60}, {41, 26}, {3, 200}, {1, 1}}) {
    raster::Resizer resizer(from, to);
    std::vector<raster::Pixel> picture(std::size_t(from.w) * from.h), shown(std::size_t(to.w) * to.h), whole(shown);
    for (int i = 0; i < 200; i++) {
      const port::Rect part{below(from.w), below(from.h), 1 + below(20), 1 + below(20)};
      const port::Rect changed = raster::common(part, {0, 0, from.w, from.h});
      raster::fill({picture.data(), from.w}, changed, 0xFF000000 | random());
      resizer.run({picture.data(), from.w}, {shown.data(), to.w}, resizer.affectedArea(changed));
      resizer.run({picture.data(), from.w}, {whole.data(), to.w});
      ASSERT_TRUE(shown == whole) << to.w << ", part " << i;
    }
  }
}

TEST_F(Drawing, PictureWithAHugeSizeInItsHeaderIsRejected) {
  // A PNG header for 60000 x 60000 pixels with nothing behind it.
  Array<std::int8_t> file{-119, 'P', 'N', 'G', 13, 10,  26, 10, 0, 0, 0, 13, 'I', 'H', 'D', 'R', 0,
                          0,    -22, 96,  0,   0,  -22, 96, 8,  6, 0, 0, 0,  0,   0,   0,   0};
  EXPECT_FALSE(Image::fromBytes(file));
}

TEST_F(Drawing, OnlyWholePicturesOfSensibleSizesAreAccepted) {
  const auto good = png({3, 2});
  ASSERT_TRUE(Image::fromBytes(good));
  EXPECT_EQ(Image::fromBytes(good)->widthPx, 3);
  for (int i = 0; i < good.size(); i++) {
    auto damaged = good;
    damaged[i] ^= 0x40;  // some of these bytes are lengths, which then reach far beyond the end
    EXPECT_FALSE(Image::fromBytes(damaged)) << i;
    EXPECT_FALSE(Image::fromBytes(Bytes(good.begin(), good.begin() + i))) << i;
  }
  EXPECT_FALSE(Image::fromBytes(png({1025, 1})));
  mGraphics::zoomLevel = 4;
  EXPECT_TRUE(Image::fromBytes(png({2040, 1})));
  const std::string_view bmp =
      "BM\x3A\0\0\0\0\0\0\0\x36\0\0\0\x28\0\0\0\1\0\0\0\1\0\0\0\1\0\x18\0\0\0\0\0\4\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\xFF\0\0\0"sv;
  EXPECT_TRUE(Image::fromBytes(Bytes(bmp.begin(), bmp.end())));
  const std::string_view gif = "GIF89a\1\0\1\0\x80\0\0\xFF\xFF\xFF\0\0\0,\0\0\0\0\1\0\1\0\0\2\2D\1\0;"sv;
  EXPECT_FALSE(Image::fromBytes(Bytes(gif.begin(), gif.end())));
}

std::string jpeg(port::Size size) {
  SDL_Surface* black = SDL_CreateRGBSurfaceWithFormat(0, size.w, size.h, 24, SDL_PIXELFORMAT_RGB24);
  std::string file(10000, '\0');
  SDL_RWops* out = SDL_RWFromMem(file.data(), int(file.size()));
  IMG_SaveJPG_RW(black, out, 0, 90);
  file.resize(std::size_t(SDL_RWtell(out)));
  SDL_RWclose(out);
  SDL_FreeSurface(black);
  return file;
}

TEST_F(Drawing, SmallJpegsThatCostMuchToDecodeAreRefused) {
  const auto isDecoded = [](const std::string& file) {
    return port::decodeImage({reinterpret_cast<const std::uint8_t*>(file.data()), file.size()}).has_value();
  };
  const std::string good = jpeg({64, 48}), falseSize = "\xFF\xC0\x11\x11\x08\1\1\1\1";  // a size of 257 x 257
  ASSERT_TRUE(isDecoded(good));

  // The marker D0 has no length. A check that reads a length there jumps to the false size and misses the real one.
  const std::string skipped = std::string(65500, '\0') + falseSize + std::string(24, '\0');
  EXPECT_FALSE(isDecoded("\xFF\xD8\xFF\xD0\xFF\xE0\xFF\xFF" + skipped + good.substr(2)));

  // This file begins like a JPEG. SDL_image could read it as an SVG, whose size was never checked.
  EXPECT_FALSE(isDecoded("\xFF\xD8" + falseSize + "<svg width=\"64\" height=\"48\"></svg>"));

  // A progressive JPEG whose scan is repeated a thousand times.
  std::string progressive = good;
  const auto scan = good.find("\xFF\xDA"), end = good.size() - 2;
  progressive[good.find("\xFF\xC0") + 1] = '\xC2';
  progressive[scan + 12] = 0;  // this scan has only the mean colour of each block
  ASSERT_TRUE(isDecoded(progressive));
  std::string repeated = progressive.substr(0, end);
  for (int i = 0; i < 1000; i++) repeated += progressive.substr(scan, end - scan);
  EXPECT_FALSE(isDecoded(repeated + progressive.substr(end)));
}

TEST_F(Drawing, PicturesOfOneServerDoNotUseUpTheMemoryOfOthers) {
  ClientManager::initTabs();
  auto file = png({1024, 1024});
  file[45] ^= 0x40;  // damages the compressed data, so that the test needs no time to decode it
  repairChecksums(file);
  std::vector<Ref<Image>> all;
  ClientManager::runInTab(1, [&] {
    for (int i = 0; i < 40; i++) all.push_back(Image::fromBytes(file));
    // Sixteen of these pictures take 64 MB, the most that one account may have while the others have none.
    EXPECT_EQ(std::ranges::count(all, true, &Ref<Image>::operator bool), 16);
    EXPECT_TRUE(Image::isPictureMemoryLow());
  });
  EXPECT_FALSE(Image::isPictureMemoryLow());
  EXPECT_TRUE(Image::fromBytes(file));
  ImageLoader::stop();
  ImageLoader::update();
  all.clear();
  ClientManager::runInTab(1, [&] { EXPECT_FALSE(Image::isPictureMemoryLow()); });
}

TEST_F(Drawing, LargePicturesAreDecodedInTheBackground) {
  std::vector<Ref<Image>> all;
  const auto file = png({1024, 1000});
  for (int i = 0; i < 5; i++) all.push_back(Image::fromBytes(file));
  for (auto& image : all) {
    EXPECT_EQ(image->getHeight(), 1000);
    EXPECT_FALSE(image->texture);
  }
  machine.settle();
  ImageLoader::update();
  g.drawImage(all[4], 0, 0, 0);
  EXPECT_EQ(machine.pixel(5, 5), 0xFFFFFF);
  ImageLoader::stop();
}

TEST_F(Drawing, FontHandlesAnyNumberOfDifferentLetters) {
  const auto font = machine.painter.openFont("res/fonts/RobotoCondensed-Bold.ttf", 12);
  ASSERT_TRUE(font);
  const auto before = font->measure("Xin chào").w;
  for (char32_t c = 0x10000; c < 0x10000 + 70'000; c++) font->measure(fromCodePoint(c));
  EXPECT_EQ(font->measure("Xin chào").w, before);
  machine.painter.text(*font, "Xin chào", 0, 0, {255, 255, 255}, 1, 0);
  EXPECT_GT(paintedArea().w, before / 2);
}

TEST_F(Drawing, PictureFileIsReadOnlyOnce) {
  const auto button = Image::createImage("res/x2/hd/btnl");
  ASSERT_TRUE(button);
  EXPECT_EQ(button->getWidth(), button->widthPx);
  EXPECT_EQ(Image::createImage("res/x2/hd/btnl"), button);
  EXPECT_FALSE(Image::createImage("res/x2/hd/none"));
}

struct DrawnTexts : Drawing {
  DrawnTexts() { mFont::loadStyles(); }
  static std::string joined(const MyVector<std::string>& lines) {
    std::string all;
    for (auto& line : lines) all += "[" + line + "]";
    return all;
  }
};

TEST_F(DrawnTexts, BreakIntoLinesAtSpaces) {
  mFont& f = *mFont::style10;
  EXPECT_EQ(joined(f.splitToList("ab\n\ncd", 100)), "[ab][][cd]");
  EXPECT_EQ(joined(f.splitToList("Đánh quái vật", f.getWidth("Đánh quái"))), "[Đánh quái][vật]");
  EXPECT_EQ(joined(f.splitToList("Đánh quái vật", f.getWidth("Đánh quái") - 1)), "[Đánh][quái vật]");
  EXPECT_EQ(joined(f.splitToList("quậy", 1)), "[q][u][ậ][y]");  // too narrow for any letter, so each gets its own line
}

TEST_F(DrawnTexts, StandWhereTheirAlignmentPutsThem) {
  mFont& f = *mFont::style10;
  for (int align : {mFont::LEFT, mFont::RIGHT, mFont::CENTER, 3}) {
    clear();
    f.drawString(g, "HH", 31, 10, align);
    const int middle = paintedArea().x + paintedArea().w / 2, half = f.getWidth("HH") / 2;
    EXPECT_NEAR(middle, 30 + (align == mFont::LEFT ? half : align == mFont::RIGHT ? -half : 0), 1) << align;
  }
  clear();
  mFont::style0->drawString(g, "HH", 30, 10, mFont::LEFT);
  EXPECT_EQ(paintedArea().w, -64);
  EXPECT_GT(mFont::style0->getWidth("HH"), 0);
}
}  // namespace
