/*
 * Gives access to the current account's screen and loads pictures for the zoom level. The screen
 * itself is kept in the context of ClientManager, while the flags of CANVAS_STATE are kept in this
 * file's State for each tab.
 */
#include "ui/GameCanvas.h"

#include <set>
#include <utility>

#include "base/text.h"
#include "platform/Image.h"
#include "platform/mGraphics.h"
#include "ui/mScreen.h"

namespace {
struct State {
  enum { endsWithCharacter };
  CANVAS_STATE(TAB_FIELD)
};
}  // namespace

namespace GameCanvas {
CANVAS_STATE(TAB_DEFINE)

bool isReduced() { return lowGraphic || mGraphics::zoomLevel == 1; }

Ref<mScreen> getCurrentScreen() { return ClientManager::currentContext().currentScreen; }
void setCurrentScreen(Ref<mScreen> screen) { ClientManager::currentContext().currentScreen = std::move(screen); }

void resetTranslateClip(mGraphics& g) {
  // Moves the origin back by what has been added up so far, so callers needn't undo their own
  // translations.
  g.translate(-g.getTranslateX(), -g.getTranslateY());
  g.setClip(0, 0, width, height);
}

void paintLoadingIcon(int x, int y, mGraphics& g, bool still) {
  // The sprite has three pictures of 16 pixels below one another: tick 7 shows the one at 16.
  const int row = still ? 0 : gameTick % 3 * 16;
  g.drawRegion(loadingSprite, 0, row, 16, 16, 0, x, y, mGraphics::CENTER);
}

Ref<Image> loadImage(const std::string& name) { return loadImageRaw(text("/x", mGraphics::zoomLevel, name)); }
Ref<Image> loadImageRaw(const std::string& name) {
  const auto path = "res" + name;
  auto image = Image::createImage(path);
  // Shared by all tabs. A missing picture is looked for at every call, but logged only once per
  // path.
  static std::set<std::string> missing;
  if (!image && missing.insert(path).second) logError("ERROR LOAD:" + path);
  return image;
}
}  // namespace GameCanvas
