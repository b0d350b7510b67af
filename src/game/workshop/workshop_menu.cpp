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

void explainUpgrade() {
  GameCanvas::startOKDlg(r::isEnglish()
                             ? "Put equipment and stones into the frame to upgrade. The careful way takes gold."
                             : "Bỏ Trang bị và Đá vào trong khung để nâng cấp. Khi nâng cấp cẩn thận thì phải có "
                               "lượng.");
}

void chooseUpgrade() {
  const bool isEnglish = r::isEnglish();
  GameCanvas::showMenu({{isEnglish ? "Normal" : "Thường", open<10>},
                        {isEnglish ? "Careful" : "Cẩn thận", open<31>},
                        {isEnglish ? "Guide" : "Hướng dẫn", explainUpgrade}});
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
