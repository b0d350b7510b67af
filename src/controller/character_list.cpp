// Handles the list of the account's characters, and what the server asks for before one of them can play.
#include "base/guard.h"
#include "login/GameMidlet.h"
#include "login/LoginScr.h"
#include "login/Reconnect.h"
#include "login/SelectCharScr.h"
#include "login/SelectServerScr.h"
#include "login/account.h"
#include "login/login_attempt.h"
#include "net/Message.h"
#include "net/Session_ME.h"
#include "net/incoming.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/commands.h"
#include "ui/GameCanvas.h"
#include "ui/InputDlg.h"
#include "ui/TField.h"

namespace {
int orDefault(int part, int standard) { return part == -1 ? standard : part; }

struct Entry {
  int gender, level, head, weapon, body, leg;
  std::string name, className;
};

Entry readEntry(myReader& in) {
  Entry e;
  e.gender = in.readByte();
  e.name = in.readUTF();
  e.className = in.readUTF();
  e.level = in.readUnsignedByte();
  e.head = in.readShort();
  e.weapon = orDefault(in.readShort(), 15);
  e.body = orDefault(in.readShort(), e.gender != 0 ? 1 : 10);
  e.leg = orDefault(in.readShort(), e.gender != 0 ? 0 : 9);
  return e;
}

void show(const Entry& e, SelectCharScr& screen, int slot) {
  screen.genders[slot] = e.gender;
  screen.names[slot] = e.name;
  screen.classNames[slot] = e.className;
  screen.levels[slot] = e.level;
  screen.heads[slot] = e.head;
  screen.weapons[slot] = e.weapon;
  screen.bodies[slot] = e.body;
  screen.legs[slot] = e.leg;
}

// If the message ends too early, the characters that were read until then are shown. If none was read although there
// are some, the login fails, because an empty list would open character creation.
void onCharacterList(Message& m) {
  const int count = m.reader().readByte();
  auto screen = SelectCharScr::getInstance();
  screen->resetSlots();
  guard("character list", [&] {
    for (int i = 0; i < std::min(count, SelectCharScr::slotCount); i++) show(readEntry(m.reader()), *screen, i);
  });
  if (count > 0 && !screen->hasCharacters()) return failLogin(mResources::serverBusy);

  stopLoginTimeout();
  LoginScr::setLoginSent(false);
  if (!Account::onAccepted(screen->hasCharacters())) {
    Session_ME::GetCurrent()->dropConnection();
    return SelectServerScr::getInstance()->playOn();
  }
  screen->switchToMe();
  GameCanvas::endDialogs();
  Reconnect::current().choose(screen->names);
}

void rename(const Value& charId) {
  const auto name = GameCanvas::getInputDlg()->field->text;
  if (name.empty()) return;
  GameCanvas::endDialog();  // otherwise the input box would open again later
  Service::GetCurrent()->renameCharacter(name, charId.get<int>());
  GameCanvas::startWaitDlg();
}

void onRenamePrompt(Message& m) {
  const int charId = m.reader().readInt();
  GameCanvas::setLoading(false);
  GameCanvas::endDialogs();
  auto ok = make<Command>(mResources::ok, rename, charId);
  GameCanvas::getInputDlg()->setInfo(mResources::characterToRename, ok, TField::INPUT_PLAIN);
}

const Incoming rows({{Cmd::SelectCharacter, onCharacterList},
                     {Cmd::RenameCharacter, onRenamePrompt},
                     {Cmd::Location, [](Message&) { Service::GetCurrent()->sendLocation(); }}});
}  // namespace
