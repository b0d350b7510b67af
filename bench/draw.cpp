// Benchmarks of drawing: sprites, texts, a scaled frame, measuring and wrapping texts, and loading icons.
#include <benchmark/benchmark.h>

#include <thread>

#include "base/text.h"
#include "platform/Image.h"
#include "platform/ImageLoader.h"
#include "platform/Sprite.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "port/fake/machine.h"

namespace {
// Each benchmark builds a Screen, which makes drawing and fonts usable, and then times the body of
// its state loop. The sprite and frame benchmarks begin a new picture on the fake machine's
// painter in each iteration and draw through the mGraphics beside it. The text benchmarks only
// call the font. The icon benchmark requests its loads first and then keeps calling
// ImageLoader::update() until they are done.
struct Screen {
  // The members are built before this body runs, so the fake machine is already in place when the
  // fonts are loaded.
  Screen() {
    mGraphics::zoomLevel = 2;
    mFont::loadStyles();
  }
  FakeMachine machine;
  mGraphics g;
};

// A disc with a soft edge, on a transparent background.
Ref<Image> softDisc(int size) {
  port::Bitmap b{{size, size}, {}};
  for (int y = 0; y < size; y++)
    for (int x = 0; x < size; x++) {
      // Doubled coordinates keep the distance from the centre a whole number. For size 48, edge is
      // 2304 and the opaque part ends below 1843: in the middle row, x = 3 gives 42 * 42 = 1764
      // and is opaque, x = 2 gives 1936 and gets alpha 120, and x = 0 gives 2304 and is
      // transparent.
      const int d = (2 * x - size) * (2 * x - size) + (2 * y - size) * (2 * y - size), edge = size * size;
      b.px.push_back({std::uint8_t(x * 5), std::uint8_t(y * 5), 90,
                      std::uint8_t(d < edge * 8 / 10 ? 255
                                   : d < edge        ? 120
                                                     : 0)});
    }
  return Image::fromPixels(b);
}

// Of every 100 sprites, the first `mirrored` ones are mirrored, so 0 means none and 100 means all.
void drawSprites(benchmark::State& state, int mirrored) {
  Screen s;
  const auto image = softDisc(48);
  for (auto _ : state) {
    s.machine.painter.begin({1280, 720});
    for (int i = 0; i < 1500; i++)
      s.g.drawRegion(image, 0, 0, 24, 24, i % 100 < mirrored ? Sprite::TRANS_MIRROR : 0, i * 37 % 620, i * 17 % 340, 0);
  }
}
void Sprites1500(benchmark::State& state) { drawSprites(state, 0); }
void Sprites1500Mirrored(benchmark::State& state) { drawSprites(state, 100); }

void Frame1500SpritesHalfMirrored200Texts(benchmark::State& state) {
  Screen s;
  const auto image = softDisc(48);
  for (auto _ : state) {
    s.machine.painter.begin({1280, 720});
    // Every other sprite is mirrored, so two sprites in a row never have the same transform.
    for (int i = 0; i < 1500; i++)
      s.g.drawRegion(image, 0, 0, 24, 24, i % 2 ? Sprite::TRANS_MIRROR : 0, i * 37 % 620, i * 17 % 340, 0);
    for (int i = 0; i < 200; i++)
      mFont::style10->drawString(s.g, "Nhặt vật phẩm", i * 37 % 560, i * 17 % 340, mFont::CENTER);
  }
}

void FrameInWideZoom(benchmark::State& state) {
  Screen s;
  for (auto _ : state) {
    s.machine.painter.begin({1280, 720});
    s.machine.painter.scale(20 / 27.0f);
    // Nothing is drawn before finish(), so this is the time of an otherwise empty frame at a scale
    // of about 0.74.
    benchmark::DoNotOptimize(s.machine.painter.finish().first);
  }
}

void TextsMeasured(benchmark::State& state) {
  Screen s;
  for (auto _ : state) benchmark::DoNotOptimize(mFont::style10->getWidth("Nhặt vật phẩm"));
  state.SetItemsProcessed(state.iterations());
}

void ParagraphsWrapped(benchmark::State& state) {
  Screen s;
  std::string paragraph;
  // The paragraph is built outside the timed loop, so only the wrapping counts.
  for (int i = 0; i < 20; i++) paragraph += "Đánh quái, nhặt vật phẩm và nhận thưởng. ";
  for (auto _ : state) benchmark::DoNotOptimize(mFont::style10->splitToList(paragraph, 200));
  state.SetItemsProcessed(state.iterations());
}

// Reads and decodes the icons that come with the program and have a number below 500.
void IconsFromCold(benchmark::State& state) {
  Screen s;
  int found = 0;
  for (auto _ : state) {
    std::vector<Ref<ImageLoad>> loads;
    // All loads are requested before the first wait, so no request is held up by an earlier icon.
    for (int id = 0; id < 500; id++) loads.push_back(ImageLoader::load(text("res/x2/Small", id)));
    found = 0;
    for (auto& load : loads) {
      while (!load->isDone) {
        std::this_thread::yield();
        ImageLoader::update();
      }
      // A number without an icon must become done as well, or the wait above would not end. It
      // then adds 0.
      found += load->image ? 1 : 0;
    }
  }
  state.counters["icons"] = found;
}

BENCHMARK(Sprites1500)->Unit(benchmark::kMillisecond);
BENCHMARK(Sprites1500Mirrored)->Unit(benchmark::kMillisecond);
BENCHMARK(Frame1500SpritesHalfMirrored200Texts)->Unit(benchmark::kMillisecond);
BENCHMARK(FrameInWideZoom)->Unit(benchmark::kMillisecond);
BENCHMARK(TextsMeasured);
BENCHMARK(ParagraphsWrapped)->Unit(benchmark::kMicrosecond);
BENCHMARK(IconsFromCold)->Unit(benchmark::kMillisecond)->UseRealTime();
}  // namespace
