#include "app/ClientBootstrap.h"

#include "base/guard.h"
#include "base/text.h"
#include "controller/Controller.h"
#include "login/LoginScr.h"
#include "login/SelectCharScr.h"
#include "login/SelectServerScr.h"
#include "login/account.h"
#include "login/servers.h"
#include "net/Session_ME.h"
#include "panel/GameScr.h"
#include "platform/Sound.h"
#include "requests/Service.h"
#include "settings/ClientSettings.h"
#include "tabs/ClientManager.h"
#include "tabs/moments.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"

namespace {
void prepareLogin(ClientContext& context) {
  if (!context.selectServerScr) context.selectServerScr = make<SelectServerScr>();
  if (!context.loginScr) context.loginScr = make<LoginScr>();
  if (!context.selectCharScr) context.selectCharScr = make<SelectCharScr>();
  context.currentScreen = context.selectServerScr;
  context.isLoggedIn = false;
}

// Called when an account is shown. If the account is on its start screen, opens that screen anew. A login form keeps
// the typed text and only loads its background again; all other screens stay as they are.
void restoreScreen(ClientContext& context) {
  if (const auto form = as<LoginScr>(context.currentScreen)) return form->comeBack();
  if (context.isLoggedIn) return;
  const auto screen = context.currentScreen ? context.currentScreen : context.selectServerScr;
  if (as<SelectServerScr>(screen)) screen->switchToMe();
}

const At reset(Moment::TabReset, "save settings", ClientSettings::save);
}  // namespace

namespace ClientBootstrap {
void bindNetwork() {
  auto& context = ClientManager::currentContext();
  const int tab = context.tabId;
  context.session = Session_ME::Get(tab);
  context.service = Service::Get(tab);
  context.controller = Controller::Get(tab);
  context.session->setHandler(context.controller);
}

bool bootstrapTab(int tab) {
  if (!ClientManager::isValidTab(tab)) {
    logError(text("Pelq: TAB không hợp lệ: ", tab));
    return false;
  }
  auto& context = *ClientManager::contextAt(tab);
  if (context.isReady) return true;
  log(text("Pelq: BOOTSTRAP TAB ", tab + 1));
  ClientManager::runInTab(tab, [&] {
    context.isReady = guard(text("Pelq: BOOTSTRAP TAB ", tab + 1, " THẤT BẠI: "), [&] {
      bindNetwork();
      ClientSettings::load();
      prepareLogin(context);
    });
  });
  if (context.isReady) log(text("Pelq: BOOTSTRAP HOÀN TẤT TAB ", tab + 1));
  return context.isReady;
}

static void showFirstTab() {
  if (!bootstrapTab(0)) return;
  ClientManager::setShownTab(0);
  ClientManager::runInTab(0, [] { restoreScreen(ClientManager::currentContext()); });
}

void switchTab(int tab) {
  const int before = ClientManager::getShownTab();
  if (!ClientManager::isValidTab(tab) || tab == before) return;
  if (!ClientManager::isTabReady(tab)) {
    GameCanvas::startOKDlg(text("TAB ", tab + 1, " chưa được khởi tạo."));
    return;
  }
  ClientManager::runInTab(before, [] { GameCanvas::getMenu()->isShowing = false; });
  ClientManager::setShownTab(tab);
  ClientManager::runInTab(tab, [] {
    restoreScreen(ClientManager::currentContext());
    Sound::stopSounds();
    runEvent(Moment::TabShown);
  });
  log(text("Pelq: SWITCH TAB ", before + 1, " -> ", tab + 1));
}

void closeTab(int tab) {
  if (!ClientManager::isValidTab(tab)) return;
  ClientManager::runInTab(tab, [&] {
    Session_ME::GetCurrent()->close();  // first, because this also closes panels of the game screen
    Account::closed();
    ClientManager::contextAt(tab)->teardown();
    GameScr::setCurrentInstance(nullptr);
  });
  if (tab == ClientManager::getShownTab()) showFirstTab();
  // The game speed is the same for all accounts, and the closed account may have set it. Take the speed of the shown
  // account instead.
  ClientManager::runInTab(ClientManager::getShownTab(), ClientSettings::applyGameSpeed);
}

void reopenTabs() {
  for (int tab = 1; tab < ClientManager::tabCount; tab++) {
    ClientManager::Inside inside(tab);
    servers::use(servers::saved());
    if (!Account::character().empty()) bootstrapTab(tab);
  }
}
}  // namespace ClientBootstrap
