/*
 * Builds jagged lines from a source to its targets, as branches of points that name their parent
 * by index, and redraws them with new random bends. spawn() drops distant targets, builds the
 * first shape and adds the effect to the world. update() then works at odd ticks: it moves a chain
 * on, rebuilds, and removes the effect after the fifth rebuild. paint() draws a line from each
 * point to its parent and reveals a chain bit by bit.
 */
#include "world/effects/Lightning.h"

#include <algorithm>

#include "base/random.h"
#include "platform/Res.h"
#include "platform/mGraphics.h"
#include "platform/mSystem.h"
#include "ui/GameCanvas.h"
#include "world/ClientRender.h"
#include "world/view.h"

namespace {
constexpr int farthestX = 100, farthestY = 50;
constexpr int coreColor = 0xFCFCFD;
constexpr int segmentsPerTick = 7;
constexpr int lastRebuild = 4;
constexpr int shiftHundredths = 30;

// Sines and cosines are scaled by 1024, hence the shift. The y part is subtracted because y grows
// downwards on the screen.
EPosition polar(const EPosition& from, int angle, int length) {
  return {from.x + (Res::cosDeg(angle) * length >> 10), from.y - (Res::sinDeg(angle) * length >> 10)};
}

// Removes and returns a random entry, so that the branches aren't built in the order of the targets.
std::size_t takeRandom(std::vector<std::size_t>& left) {
  const auto i = std::size_t(randomInt(0, int(left.size())));
  const auto taken = left[i];
  left.erase(left.begin() + long(i));
  return taken;
}

void addTwigs(std::vector<EPosition>& branch) {
  // Counted before twigs are added, so that twigs don't sprout from twigs. The first and last
  // points get none.
  const int points = int(branch.size()) - 1;
  for (int i = 1; i < points; i++) {
    if (randomInt(0, 2) == 0) continue;
    // Angles from 180 to 358 point down or sideways.
    auto twig = polar(branch[std::size_t(i)], 180 + randomInt(0, 179), 5 + randomInt(0, 10));
    twig.parent = i;
    twig.mark = 0;
    branch.push_back(twig);
  }
}

void drawSegment(mGraphics& g, const Lightning& l, const EPosition& a, const EPosition& b) {
  g.setColor(coreColor);
  g.drawLine(a.x, a.y, b.x, b.y);
  if (a.mark != -1) return;
  g.setColor(l.outlineColor);
  g.drawLine(a.x - 1, a.y, b.x - 1, b.y);
  if (l.chain) g.drawLine(a.x + 1, a.y, b.x + 1, b.y);
}
}  // namespace

void Lightning::spawn(std::vector<EPosition> targets, EPosition source, bool chain, int outlineColor) {
  std::erase_if(
      targets, [&](auto& t) { return std::abs(t.x - source.x) >= farthestX || std::abs(t.y - source.y) >= farthestY; });
  auto l = make<Lightning>();
  l->outlineColor = outlineColor;
  l->chain = chain;
  l->source = source;
  l->hasSource = !targets.empty();
  l->targets = std::move(targets);
  l->build();
  getWorldEffects().addElement(l);
}

void Lightning::build() {
  if (targets.empty()) return;
  if (!chain) std::ranges::sort(targets, {}, &EPosition::x);
  branches.assign(targets.size(), {});
  branches[0].push_back({source.x, source.y});

  std::vector<std::size_t> left(targets.size());
  for (std::size_t i = 0; i < left.size(); i++) left[i] = i;
  for (std::size_t i = 0; i < targets.size(); i++) {
    const auto to = chain ? i : takeRandom(left);
    addPath(branches[to], chain && i > 0 ? targets[i - 1] : source, targets[to]);
  }
  for (std::size_t i = 0; i < targets.size(); i++) {
    auto& branch = branches[i];
    branch.push_back({targets[i].x, targets[i].y, int(branch.size()) - 1});
    addTwigs(branch);
  }
}

// Adds points from one place towards another, each a few degrees off the straight line.
void Lightning::addPath(std::vector<EPosition>& branch, EPosition from, EPosition to) {
  const int heading = Res::angle(to.x - from.x, from.y - to.y);
  // At least the starting point is added. For a distance of 60 and a step of 15, the points lie at
  // 0, 15, 30 and 45; 45 is past the limit of 40, and build() adds the target.
  const int step = 10 + randomInt(0, 15), end = Res::distance(from.x, from.y, to.x, to.y) - 20;
  int length = 0;
  EPosition point;
  do {
    point = polar(from, length == 0 ? 0 : Res::fixAngle(heading - 5 + randomInt(0, 10)), length);
    point.parent = int(branch.size()) - 1;
    branch.push_back(point);
    length += step;
  } while (Res::distance(from.x, from.y, point.x, point.y) < end);
}

void Lightning::update() {
  if (!hasSource) return getRemovedEffects().addElement(self(this));
  if (GameCanvas::gameTick % 2 == 0) return;
  const auto now = mSystem::currentTimeMillis() / 10;
  // After more than 0.3 seconds the first target becomes the source. The last target is kept, so
  // build() has something to draw.
  if (chain && targets.size() > 1 && now - lastShift > shiftHundredths) {
    lastShift = now;
    source = targets.front();
    targets.erase(targets.begin());
  }
  build();
  if (rebuilds++ < lastRebuild) return;
  revealBudget = segmentsPerTick;
  getWorldEffects().removeElement(self(this));
}

void Lightning::paint(mGraphics& g) {
  int drawn = 0;
  for (auto& branch : branches)
    for (auto& point : branch) {
      if (point.parent < 0 || point.parent >= int(branch.size())) continue;
      const auto& parent = branch[std::size_t(point.parent)];
      if (isInWorldView(point.x, point.y) && isInWorldView(parent.x, parent.y)) drawSegment(g, *this, point, parent);
      // Segments outside the view count too. The budget grows only at the first paint of a tick,
      // so the speed doesn't depend on the frame rate.
      if (chain && ++drawn >= revealBudget) {
        if (ClientRender::FirstPaintOfTick) revealBudget += segmentsPerTick;
        return;
      }
    }
}
