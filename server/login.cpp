// Login and registration, and the game data that the client still lacks. An account that was registered since the
// server started needs its password. All others accept any password, because this server is for trying things out on
// one machine. Passwords are neither saved nor printed.
#include <algorithm>

#include "rules.h"

namespace practice {
namespace {

constexpr const char* guestPrefix = "tmpusr";  // clients recognise guests by this

void acceptLogin(Game& game, Session& session, const std::string& account) {
  leaveGame(game, session);
  session.account = account;
  session.listSent = false;
  session.send(game.packages.versions(game.content));
}

void onLogin(Game& game, Session& session, Reader& in) {
  const std::string account = accountKey(in.name()), password = in.text();
  const std::int64_t wait = game.lockedOut[account] - game.now;
  if (wait > 0) {
    refuseLogin(game, session, "Bạn chỉ có thể vào lại game sau " + std::to_string(wait / 1000 + 1) + " giây nữa");
    return;
  }
  if (account.empty()) return refuseLogin(game, session, "Bạn chưa nhập tên tài khoản");
  if (const auto own = game.passwords.find(account); own != game.passwords.end() && own->second != password)
    return refuseLogin(game, session, "Sai mật khẩu. Hãy nhập lại");
  if (account != "-1") {
    if (game.isUnkind) session.send(Out(Cmd::Account).text(account).text(password));
    return acceptLogin(game, session, account);
  }

  // The client saves this name for its next login.
  const std::string guest = guestPrefix + std::to_string(game.random());
  session.send(Out(Cmd::Account).text(guest).text(std::to_string(game.random())));
  acceptLogin(game, session, guest);
}

void onRegister(Game& game, Session& session, Reader& in) {
  const std::string account = in.name(), password = in.text(), key = accountKey(account);
  if (account.empty() || account == "-1") return refuseLogin(game, session, "Tên tài khoản không hợp lệ");
  if (!game.accounts.try_emplace(key).second) return refuseLogin(game, session, "Tên tài khoản đã có người dùng");
  game.passwords[key] = password;
  if (session.account.starts_with(guestPrefix)) {  // a guest who registers keeps the characters
    std::swap(game.accounts[key], game.accounts[session.account]);
    session.account = key;
  }
  session.send(Out(Cmd::Account).text(account).text(password));
}

void onForgottenPassword(Game&, Session& session, Reader&) {
  alert(session, "Máy chủ thử không giữ số điện thoại nào. Hãy đăng ký tài khoản khác.");
}

void onClientInfo(Game&, Session& session, Reader& in) {
  in.u8();
  session.zoom = std::clamp(in.u8(), 1, 4);
}

template <std::string DataPackages::*package, Cmd command>
void onPackage(Game& game, Session& session, Reader&) {
  session.send(Out(command).raw(game.packages.*package));
}

const AnytimeHandlers rows{
    {Cmd::Introduce, onClientInfo},
    {Cmd::Login, onLogin},
    {Cmd::ForgottenPassword, onForgottenPassword},
    {Cmd::Account, onRegister},
    {Cmd::GameData, onPackage<&DataPackages::data, Cmd::GameData>},
    {Cmd::MapData, onPackage<&DataPackages::map, Cmd::MapData>},
    {Cmd::SkillData, onPackage<&DataPackages::skill, Cmd::SkillData>},
    {Cmd::ItemData, onPackage<&DataPackages::item, Cmd::ItemData>},
};

}  // namespace

std::string accountKey(std::string typed) {
  for (char& c : typed)
    if (c >= 'A' && c <= 'Z') c = char(c + 32);
  return typed;
}

}  // namespace practice
