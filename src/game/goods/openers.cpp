// The commands of menus that open a shop or a service.
#include "game/panel/actions.h"
#include "game/panel/panels.h"

namespace {
template <int type>
void open(const Value&) {
  GameScr::openShop(type);
}
const Actions rows{{999, open<35>},    {110005, open<14>}, {110007, open<7>},  {110008, open<6>},
                   {110009, open<9>},  {110010, open<8>},  {110011, open<10>}, {110012, open<11>},
                   {110013, open<12>}, {110014, open<4>},  {110015, open<13>}, {110022, open<4>}};
}  // namespace
