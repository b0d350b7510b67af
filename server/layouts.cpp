// The player's layouts of skills on the screen. The client saves them here, and requests them whenever it has
// received its character.
#include "rules.h"

namespace practice {
namespace {

constexpr int mostSlots = 16;

std::string savedName(const Player& player, const std::string& name) {  // the clone has its own layouts
  return player.clone.isPlayed && name != skillInUse ? "clone-" + name : name;
}

void onLoad(Game&, Player& player, Reader& in) {
  const std::string name = in.text();
  const auto layout = player.self.layouts.find(savedName(player, name));
  Out out(Cmd::LoadRecord);
  player.session.send(out.text(name).block(layout == player.self.layouts.end() ? "" : layout->second).u8(0));
}

void onSave(Game&, Player& player, Reader& in) {
  const std::string name = in.text(), slots = in.bytes(in.s32());
  if (name != "KSkill" && name != "OSkill" && name != "CSkill") return;
  if (slots.size() <= mostSlots) player.self.layouts[savedName(player, name)] = slots;
}

const InGameHandlers rows{{Cmd::LoadRecord, onLoad}, {Cmd::SaveRecord, onSave}};

}  // namespace
}  // namespace practice
