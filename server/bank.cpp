// A made-up bank: lists the amounts that can be transferred, sends the QR picture of a transfer over HTTP, and gives
// the player the coins a few seconds later.
#include <cctype>

#include "qr_code.h"
#include "rules.h"

namespace practice {
namespace {

constexpr int configDialog = 32003, protocol = 1;
constexpr int dongForCoin = 1000, ticksToPay = 60;
constexpr const char *Bank = "NHLT", *Holder = "QUY LANG TRE", *Account = "0123456789", *Prefix = "NAP";

void onConfig(Game&, Player& player, Reader& in) {
  std::string tiers;
  // The comma goes in front of each amount but the first, so that the JSON list has none at its
  // end. An amount of 50000 gives 50 coins.
  for (const int amount : {10000, 20000, 50000, 100000, 200000, 500000, 1000000})
    tiers += (tiers.empty() ? "" : ",") + ("{\"amount\":" + std::to_string(amount)) +
             ",\"bonus\":0,\"received\":" + std::to_string(amount / dongForCoin) + "}";
  const std::string config = std::string("{\"version\":1,\"userId\":") + std::to_string(player.self.id) +
                             ",\"enabled\":true,\"bankName\":\"" + Bank + "\",\"accountName\":\"" + Holder +
                             "\",\"accountNumber\":\"" + Account + "\",\"prefix\":\"" + Prefix + "\",\"tiers\":[" +
                             tiers + "]}";
  player.session.send(Out(Cmd::BankTopUp).u8(protocol).s32(std::stoi(in.text())).flag(true).text(config));
}

// Takes the text after "name=" up to the next & or the end. Without a further &, the length passed
// to substr is larger than the rest, and substr stops at the end by itself.
std::string valueOf(const std::string& address, const std::string& name) {
  const std::size_t at = address.find(name + "=");
  if (at == std::string::npos) return "";
  const std::size_t from = at + name.size() + 1;
  return address.substr(from, address.find('&', from) - from);
}

// Accepts one to nine digits, so the largest value is 999999999, which fits an int and can't make
// stoi throw. Other text gives 0, which the transfer check treats as no amount.
int numberIn(const std::string& text) {
  return text.empty() || text.size() > 9 || text.find_first_not_of("0123456789") != std::string::npos ? 0
                                                                                                      : std::stoi(text);
}

// Works on a session without a player: the payer is found through the id in the transfer text, not
// through the connection that asks for the picture.
void onPicture(Game& game, Session& session, Reader& in) {
  const std::string address = in.bytes(int(in.left()));
  const std::string content = valueOf(address, "addInfo");
  const int amount = numberIn(valueOf(address, "amount"));
  const bool isTransfer = address.starts_with("/image/") && content.starts_with(Prefix) && amount > 0;
  const std::string picture =
      isTransfer ? qrPicture(std::string(Bank) + "|" + Account + "|" + std::to_string(amount) + "|" + content) : "";
  session.connection->sendRaw(std::string(isTransfer ? "HTTP/1.1 200 OK" : "HTTP/1.1 404 Not Found") +
                              "\r\nContent-Type: image/bmp\r\nConnection: close\r\nContent-Length: " +
                              std::to_string(picture.size()) + "\r\n\r\n" + picture);
  session.closing = true;
  // The id follows the three letters of the prefix, so "NAP42" pays the player with id 42. A payer
  // who is not online gets nothing, though the picture has been sent.
  Player* payer = isTransfer ? game.online(numberIn(content.substr(3))) : nullptr;
  if (!payer) return;
  // The amount is set, not added. Another request before the payment replaces it and starts the
  // wait again.
  payer->self.marks["bank-coins"] = amount / dongForCoin;
  payer->self.marks["bank-wait"] = ticksToPay;
}

// Counts down once per tick for players in the game, so a wait of 60 pays on the 60th tick. For
// those who have left, the count stands still.
void payOutTransfers(Game& game) {
  for (const auto& session : game.sessions) {
    if (!session->player) continue;
    auto& marks = session->player->self.marks;
    const auto wait = marks.find("bank-wait");
    if (wait == marks.end() || --wait->second > 0) continue;
    // Without the wait mark the next tick passes this player by, so the coins are paid only once.
    marks.erase(wait);
    marks["coins"] += marks["bank-coins"];
    marks["coins-bought"] += marks["bank-coins"];
    notice(*session->player, "Ngân hàng báo: đã nhận " + std::to_string(marks["bank-coins"]) + " coin");
  }
}

const InGameHandlers rows{{{Cmd::Input, configDialog}, onConfig}};
const AnytimeHandlers web{{Cmd{webRequest}, onPicture}};
const EveryTick payments(payOutTransfers);

}  // namespace
}  // namespace practice
