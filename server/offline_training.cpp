// This server has no offline training. A player who switches it on is told so.
#include "rules.h"

namespace practice {
namespace {

void onSet(Game&, Player& player, Reader& in) {
  std::int64_t& isOn = player.self.marks["offline"];
  const bool wasOn = isOn != 0;
  isOn = in.u8() != 0;
  if (isOn && !wasOn)
    alert(player.session, "Máy chủ luyện tập này không có treo tự động: bạn thoát thì nhân vật cũng nghỉ.");
}

const InGameHandlers rows{{Cmd::OfflineTraining, onSet}};

}  // namespace
}  // namespace practice
