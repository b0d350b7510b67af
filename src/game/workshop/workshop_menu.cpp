// The menus of the HUD that open the workshops.
#include <initializer_list>

#include "app/GameCanvas.h"
#include "app/questions.h"
#include "game/shop/open_shop.h"
#include "game/workshop/workshop_menu.h"
#include "platform/mResources.h"
#include "ui/Command.h"

namespace {
using namespace GameScr;
namespace r = mResources;

template <int type>
void open() {
  openShop(type);
}

void explainUpgrade() { GameCanvas::startOKDlg(r::upgradeGuide); }

void chooseUpgrade() {
  GameCanvas::showMenu({{r::normal, open<10>}, {r::careful, open<31>}, {r::guide, explainUpgrade}});
}

void chooseStoneRefine() { GameCanvas::showMenu({{r::yen, open<12>}, {r::xu, open<11>}}); }
}  // namespace

void GameScr::openForge() {
  GameCanvas::showMenu({{"Nâng cấp", chooseUpgrade},
                        {"Luyện đá", chooseStoneRefine},
                        {"Tách", open<13>},
                        {"Chuyển hóa", open<33>},
                        {"Luyện ngọc", open<46>},
                        {"Khảm", open<47>},
                        {"Gọt ngọc", open<49>},
                        {"Tháo ngọc", open<50>}});
}
