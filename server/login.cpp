// From the first message to the character list: who somebody is, and the game data that the client still lacks.
// Any password will do: this server is for trying things out on one machine. None is kept or printed.
#include "rules.h"

namespace practice {
namespace {

void welcome(Game& game, Session& session, const std::string& account) {
  leaveGame(game, session);
  session.account = account;
  session.listSent = false;
  session.send(game.blobs.versions(game.content));
}

void onLogin(Game& game, Session& session, Reader& in) {
  const std::string account = in.name();
  in.text();  // the password
  const std::int64_t wait = game.lockedOut[account] - game.now;
  if (wait > 0) {
    alert(session, "Bạn chỉ có thể vào lại game sau " + std::to_string(wait / 1000 + 1) + " giây nữa");
    return;
  }
  if (account.empty()) return alert(session, "Bạn chưa nhập tên tài khoản");
  if (account != "-1") return welcome(game, session, account);

  const std::string guest = "tmpusr" + std::to_string(game.random());  // clients keep it and come back with it
  session.send(Out(118).text(guest).text(std::to_string(game.random())));
  welcome(game, session, guest);
}

void onRegister(Game& game, Session& session, Reader& in) {
  const std::string account = in.name(), password = in.text();
  if (account.empty() || account == "-1") return alert(session, "Tên tài khoản không hợp lệ");
  if (!game.accounts.try_emplace(account).second) return alert(session, "Tên tài khoản đã có người dùng");
  session.send(Out(118).text(account).text(password));
}

void onClientInfo(Game&, Session& session, Reader& in) {
  in.u8();
  session.zoom = std::clamp(in.u8(), 1, 4);
}

template <std::string Blobs::*blob, int Sub>
void onBlob(Game& game, Session& session, Reader&) {
  session.send(Out(-28, Sub).raw(game.blobs.*blob));
}

const Anytime rows{
    {{-29, -125}, onClientInfo},
    {{-29, -127}, onLogin},
    {118, onRegister},
    {{-28, -122}, onBlob<&Blobs::data, -122>},
    {{-28, -121}, onBlob<&Blobs::map, -121>},
    {{-28, -120}, onBlob<&Blobs::skill, -120>},
    {{-28, -119}, onBlob<&Blobs::item, -119>},
};

}  // namespace
}  // namespace practice
