/*
 * Builds the requests about the account, the character, its protection code and the stored
 * records. Each method is one send(): the Cmd gives the leading bytes, then the fields write
 * themselves in argument order, so this order is the message format. No method here starts a wait
 * in awaited, so calling one twice sends the request twice.
 */
#include "requests/request.h"

using namespace request;

void Service::introduce(const Client& c) {
  constexpr bool hasKeyboard = true, hasTouch = true;
  // Set before send(), so the Service knows the connection type even if the message is dropped.
  isGprs_ = c.isGprs;
  // The first byte is derived from the zoom: 0 for zoom 1, 4 for any other. The zoom itself
  // follows in its own byte.
  send(Cmd::Introduce, i8(c.zoom == 1 ? 0 : 4), i8(c.zoom), flag(c.isGprs), i32(c.width), i32(c.height),
       flag(hasKeyboard), flag(hasTouch), utf("iphone platform xxx"), i32(0), i8(0), i8(c.language), i32(c.provider),
       utf(c.agent));
}

void Service::login(Text account, Text password, Text version, Text deviceCode, int server) {
  send(Cmd::Login, utf(account), utf(password), utf(version), utf(""), utf(""), utf(deviceCode), i8(server));
}

void Service::requestPassword(Text account) { send(Cmd::ForgottenPassword, utf(account)); }

void Service::registerAccount(Text account, Text password, Text phone) {
  send(Cmd::Account, utf(account), utf(password), utf(phone));
}
void Service::sendPersonalInfo(Text fullName, Text birthDate, Text address, Text idCard, Text issued, Text issuedAt,
                               Text contact) {
  send(Cmd::PersonalInfo, utf(fullName), utf(birthDate), utf(address), utf(idCard), utf(issued), utf(issuedAt),
       utf(contact));
}

void Service::selectCharacter(Text name) { send(Cmd::SelectCharacter, utf(name)); }
void Service::createCharacter(Text name, int gender, int hairPart) {
  send(Cmd::CreateCharacter, utf(name), i8(gender), i8(hairPart));
}
// The prompt id is written first, although it is the second parameter.
void Service::renameCharacter(Text newName, int promptId) { send(Cmd::RenameCharacter, i32(promptId), utf(newName)); }

void Service::activateProtection(int code) { send(Cmd::ActivateProtection, i32(code)); }
void Service::changeProtection(int oldCode, int newCode) { send(Cmd::ChangeProtection, i32(oldCode), i32(newCode)); }
void Service::unlockProtection(int code) { send(Cmd::UnlockProtection, i32(code)); }
void Service::cancelProtection(int code) { send(Cmd::CancelProtection, i32(code)); }

void Service::topUpCard(Text serial, Text code) { send(Cmd::TopUpCard, utf(serial), utf(code)); }
void Service::reportToAdmin(Text report) { send(Cmd::Report, utf(report)); }
void Service::sendLocation() { send(Cmd::Location, utf(""), utf("")); }  // longitude and latitude are unknown

void Service::saveRMS(Text record, const Bytes& data, int flag) {
  // The size has to precede the data, because raw writes no count. An empty record is still sent,
  // with size 0.
  send(Cmd::SaveRecord, utf(record), i32(data.size()), raw(data), i8(flag));
}
void Service::loadRMS(Text record) { send(Cmd::LoadRecord, utf(record)); }
