#include "login/account.h"
#include "requests/request.h"

using namespace request;

void Service::introduce(const Client& c) {
  constexpr bool hasKeyboard = true, hasTouch = true;
  send(-29, i8(-125), i8(c.zoom == 1 ? 0 : 4), i8(c.zoom), flag(c.isGprs), i32(c.width), i32(c.height),
       flag(hasKeyboard), flag(hasTouch), utf("iphone platform xxx"), i32(0), i8(0), i8(c.language), i32(c.provider),
       utf(c.agent));
}

void Service::login(const Account& account, Text version, Text deviceCode, int server) {
  send(-29, i8(-127), utf(account.name), utf(account.password), utf(version), utf(""), utf(""), utf(deviceCode),
       i8(server));
}

void Service::requestPassword(Text account) { send(-29, i8(-122), utf(account)); }

void Service::registerAccount(const Account& account, Text phone) {
  send(118, utf(account.name), utf(account.password), utf(phone));
}
void Service::sendPersonalInfo(Text fullName, Text birthDate, Text address, Text idCard, Text issued, Text issuedAt,
                               Text contact) {
  send(123, utf(fullName), utf(birthDate), utf(address), utf(idCard), utf(issued), utf(issuedAt), utf(contact));
}

void Service::selectCharacter(Text name) { send(-28, i8(-126), utf(name)); }
void Service::createCharacter(Text name, int gender, int hairPart) {
  send(-28, i8(-125), utf(name), i8(gender), i8(hairPart));
}
void Service::renameCharacter(Text newName, int promptId) { send(-28, i8(-97), i32(promptId), utf(newName)); }

void Service::activateProtection(int code) { send(-28, i8(-105), i32(code)); }
void Service::changeProtection(int oldCode, int newCode) { send(-28, i8(-104), i32(oldCode), i32(newCode)); }
void Service::unlockProtection(int code) { send(-28, i8(-103), i32(code)); }
void Service::cancelProtection(int code) { send(-28, i8(-102), i32(code)); }

void Service::topUpCard(Text serial, Text code) { send(-28, i8(-99), utf(serial), utf(code)); }
void Service::reportToAdmin(Text report) { send(-28, i8(-78), utf(report)); }
void Service::sendLocation() { send(-28, i8(-59), utf(""), utf("")); }  // longitude and latitude: a desktop has none

void Service::saveRMS(Text record, const Bytes& data, int flag) {
  send(-30, i8(-67), utf(record), i32(data.size()), raw(data), i8(flag));
}
void Service::loadRMS(Text record) { send(-30, i8(-65), utf(record)); }
