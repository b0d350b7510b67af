/*
 * Counts updates while the logo is shown, then sets up the screens, switches to the start screen
 * and reopens the TABs, in that order.
 */
#include "app/SplashScr.h"

#include "app/ClientBootstrap.h"
#include "login/SelectServerScr.h"
#include "login/start_screen.h"
#include "platform/Image.h"
#include "platform/RMS.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "ui/GameCanvas.h"

namespace {
constexpr int lastTick = 5;
}

SplashScr::SplashScr() : logo_(GameCanvas::loadImage("/tt")) {}

Ref<SplashScr> SplashScr::getInstance() {
  static const auto splash = make<SplashScr>();
  return splash;
}

void SplashScr::update() {
  // The count starts at 0 and is compared before it rises, so six updates return here and the
  // seventh goes on.
  if (ticks++ <= lastTick) return;
  if (RMS::loadInt8("indLanguage") < 0) mResources::setLanguage(mResources::VIETNAMESE);
  GameCanvas::initScreens();
  ClientManager::currentContext().selectServerScr->switchToMe();
  ClientBootstrap::reopenTabs();
}

void SplashScr::paint(mGraphics& g) {
  g.setColor(0);
  g.fillRect(0, 0, GameCanvas::width, GameCanvas::height);
  g.drawImage(logo_, GameCanvas::halfWidth, GameCanvas::halfHeight, mGraphics::CENTER);
}
