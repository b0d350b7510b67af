#include "social/TinNhan.h"

#include <unordered_map>

#include "game/panel_state.h"
#include "social/ChatManager.h"

namespace {
constexpr int mostKnown = 500;

struct State {
  MESSAGES_STATE(TAB_FIELD)
  std::unordered_map<std::string, TinNhan::CharMeta> known;
};

TinNhan::View viewOf(ChatTab::Type type) {
  using enum TinNhan::View;
  constexpr TinNhan::View views[] = {PUBLIC, PARTY, PRIVATE, WORLD, CLAN, SYSTEM};
  return views[type];
}
}  // namespace

namespace TinNhan {
MESSAGES_STATE(TAB_DEFINE)

bool IsShowingView(View view) { return GameScr::getIsTinNhanPanel() && GetView() == view; }

bool IsShowingChannel(const ChatTab& shown) {
  if (!IsShowingView(viewOf(shown.type))) return false;
  return shown.type != ChatTab::TYPE_PRIVATE || (GetPrivateTab() && GetPrivateTab()->name == shown.name);
}

void RememberCharMeta(const std::string& name, int level, int headPart) {
  if (name.empty()) return;
  auto& known = tab<State>().known;
  if (known.size() >= mostKnown) known.clear();
  auto& meta = known[name];
  if (level > 0) meta.level = level;
  if (headPart >= 0) meta.headPart = headPart;
}

CharMeta GetCharMeta(const std::string& name) {
  const auto& known = tab<State>().known;
  const auto it = known.find(name);
  return it == known.end() ? CharMeta() : it->second;
}
}  // namespace TinNhan
