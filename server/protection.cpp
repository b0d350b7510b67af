// Protects a character with a code of six digits. While the character is locked, the client's settings for automatic
// potions and food can't be switched on. Codes are forgotten when the server ends.
#include "rules.h"

namespace practice {
namespace {

constexpr int price = 10000, lowestCode = 100000, highestCode = 999999;
enum State { None, Locked, Unlocked };

struct Codes {
  std::map<int, int> of;  // by character
};

void sendState(Player& player, State state) { player.session.send(Out(Cmd::ProtectionState).s8(state)); }

// Checks the code. If it is wrong, tells the player.
bool isRight(Game& game, Player& player, int code) {
  const auto& codes = game.state<Codes>().of;
  const auto own = codes.find(player.self.id);
  if (own != codes.end() && own->second == code) return true;
  notice(player, own == codes.end() ? "Tài khoản chưa được bảo vệ" : "Mật khẩu bảo vệ chưa đúng");
  return false;
}

void onActivate(Game& game, Player& player, Reader& in) {
  const int code = in.s32();
  auto& codes = game.state<Codes>().of;
  if (codes.contains(player.self.id)) return sendState(player, Locked);
  if (code < lowestCode || code > highestCode) return notice(player, "Mật khẩu phải có 6 chữ số");
  if (player.self.yen < price) return notice(player, "Bạn không đủ 10.000 yên");
  player.self.yen -= price;
  codes[player.self.id] = code;
  sendMoney(player);
  sendState(player, Locked);
  notice(player, "Tài khoản đã được bảo vệ");
}

void onChange(Game& game, Player& player, Reader& in) {
  const int before = in.s32(), after = in.s32();
  if (!isRight(game, player, before) || after < lowestCode || after > highestCode) return;
  game.state<Codes>().of[player.self.id] = after;
  notice(player, "Đã đổi mật khẩu bảo vệ");
}

void onUnlock(Game& game, Player& player, Reader& in) {
  if (!isRight(game, player, in.s32())) return;
  sendState(player, Unlocked);
  notice(player, "Đã mở khóa tài khoản");
}

void onCancel(Game& game, Player& player, Reader& in) {
  if (!isRight(game, player, in.s32())) return;
  game.state<Codes>().of.erase(player.self.id);
  sendState(player, None);
  notice(player, "Đã hủy bảo vệ tài khoản");
}

const InGameHandlers rows{{Cmd::ActivateProtection, onActivate},
                          {Cmd::ChangeProtection, onChange},
                          {Cmd::UnlockProtection, onUnlock},
                          {Cmd::CancelProtection, onCancel}};

}  // namespace
}  // namespace practice
