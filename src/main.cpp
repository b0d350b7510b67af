#include "port/sdl/machine.h"

namespace {
struct Demo : port::App {
  port::TexturePtr picture;
  port::FontPtr font;
  void start() override {
    auto& p = port::get();
    if (auto file = p.store.resource("res/x2/hd/btnl"))
      if (auto bitmap = port::decodeImage(*file)) picture = p.painter.upload(*bitmap);
    font = p.painter.openFont("res/fonts/RobotoCondensed-Medium", 20);
  }
  void event(const port::Event& e) override {
    if (e.type == port::Event::Type::QuitRequest) port::get().host.quit();
    if (e.type == port::Event::Type::PointerDown) x = e.x, y = e.y;
  }
  void fixedTick() override {}
  void frame() override {}
  void paint(port::Painter& p) override {
    p.fill({0, 0, 1280, 720}, {60, 20, 0});
    if (picture) {
      const auto s = picture->size();
      for (int i = 0; i < 8; i++)
        p.draw(*picture, {0, 0, s.w, s.h}, {40 + i * 150.0f, 60, float(s.w), float(s.h)},
               {i % 2 == 1, i / 4 == 1, i / 2 % 2 * 90});
    }
    if (font) p.text(*font, "Xin chào! Đánh quái, nhặt vật phẩm.", 40, 300, {255, 211, 33}, 1);
    p.line(0, 400, 300, 500, {255, 0, 0});
    p.fill({x, y, 10, 10}, {0, 255, 0, 128});
  }
  void stop() override {}
  float x = 0, y = 0;
};
}  // namespace

int main(int count, char** words) {
  auto machine = port::openMachine(count, words);
  port::use(machine->platform());
  Demo demo;
  return port::run(demo, machine->platform());
}
