// The menus of the HUD that open the workshops.
#include <initializer_list>

#include "app/GameCanvas.h"
#include "app/questions.h"
#include "game/panel/actions.h"
#include "game/panel/panels.h"
#include "platform/mResources.h"
#include "ui/Command.h"

namespace {
using namespace GameScr;
namespace r = mResources;

void chooseUpgrade(const Value&) {
  if (r::isEnglish()) return GameCanvas::showMenu({{"Normal", 160111}, {"Careful", 160112}, {"Guide", 160113}});
  GameCanvas::showMenu({{"Thường", 160111}, {"Cẩn thận", 160112}, {"Hướng dẫn", 160113}});
}

void explainUpgrade(const Value&) {
  GameCanvas::startOKDlg(r::isEnglish()
                             ? "Put equipment and stones into the frame to upgrade. The careful way takes gold."
                             : "Bỏ Trang bị và Đá vào trong khung để nâng cấp. Khi nâng cấp cẩn thận thì phải có "
                               "lượng.");
}

template <int type>
void open(const Value&) {
  openShop(type);
}

const Actions rows{
    {160101, chooseUpgrade},  {160102, [](auto&) { GameCanvas::showMenu({{r::yen, 160121}, {r::xu, 160122}}); }},
    {160111, open<10>},       {160112, open<31>},
    {160113, explainUpgrade}, {160121, open<12>},
    {160122, open<11>},       {160103, open<13>},
    {160104, open<33>},       {160105, open<46>},
    {160106, open<47>},       {160107, open<49>},
    {160108, open<50>}};
}  // namespace
