/*
 * Lets the player top up by bank transfer: choose a tier, then see the account, the message to
 * send and a QR picture. Opening the panel requests the bank's details from the server, and
 * onConfig stores them. Choosing a tier loads the picture for it over the network. The tier in the
 * shared state decides which of the two views is placed, painted and given the input, so it may be
 * 0 or more only while a bank is stored. The payment itself happens elsewhere; tick() notices it
 * when the coin balance rises.
 */
#include "game/events/bank_topup.h"

#include <algorithm>
#include <cctype>
#include <limits>
#include <stdexcept>
#include <utility>

#include "base/guard.h"
#include "base/json.h"
#include "base/text.h"
#include "game/events/welfare.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/Panel.h"
#include "panel/feature_panel.h"
#include "platform/Image.h"
#include "platform/KavroUtil.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "port/port.h"
#include "requests/Service.h"
#include "requests/commands.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "ui/GameCanvas.h"
#include "ui/Key.h"
#include "ui/direction_keys.h"
#include "ui/pieces.h"
#include "world/characters/Char.h"

namespace {
constexpr int configRequest = 32003;
constexpr int protocol = 1, mostTiers = 30;
constexpr port::Ms pictureTimeout{15000};
// This is 2,097,152 bytes, or 2 MiB.
constexpr std::size_t largestPicture = 2 << 20;
constexpr int lineHeight = 13;

struct Tier {
  int amount = 0;  // đồng
  std::int64_t coins = 0;
};
struct Bank {
  std::string name, holder, account;
  std::string content;  // the message that the transfer must carry
  bool isEnabled = false;
  std::vector<Tier> tiers;
};

struct State {
  panel::AwaitedReply config;
  int sequence = 0;  // number of the last request
  std::optional<Bank> bank;
  // An index into the bank's tiers, or -1 while the player is still choosing one.
  int tier = -1;
  std::int64_t coins = 0;  // the last known balance
  std::string status;
  panel::RowList rows;  // buttons to choose a tier, or to copy the account number and the message

  Ref<Image> picture;
  std::string awaitedPicture;  // address of the requested picture; pictures from other addresses are ignored
};
State& state() { return tab<State>(); }

// ---- The bank account and the tiers, from the server
std::string requiredText(const Json& config, std::string_view member) {
  auto value = config[member].string();
  if (value.empty()) throw std::runtime_error("Missing bank fields");
  return value;
}

// The range is checked in 64 bits before the amount is narrowed: 3,000,000,000 is refused and not
// wrapped. One bad tier rejects the whole configuration.
Tier readTier(const Json& j) {
  const auto amount = j["amount"].integer(), coins = j["received"].integer();
  if (amount <= 0 || amount > std::numeric_limits<int>::max() || coins <= 0)
    throw std::runtime_error("Invalid bank tier");
  return {int(amount), coins};
}

Bank readBank(const std::string& json) {
  // Text that can't be parsed becomes an empty value, which then fails the checks below like any
  // other bad configuration.
  const auto config = Json::parse(json).value_or(Json());
  const auto& tiers = config["tiers"];
  const auto user = config["userId"].integer();
  if (config["version"].integer() != 1 || user <= 0 || !tiers.isList() || tiers.list().size() > mostTiers)
    throw std::runtime_error("Invalid bank configuration");
  // The message for the transfer is the prefix directly followed by the user's number: "AB" and 42
  // give "AB42".
  Bank bank{requiredText(config, "bankName"),      requiredText(config, "accountName"),
            requiredText(config, "accountNumber"), text(requiredText(config, "prefix"), user),
            config["enabled"].boolean(),           {}};
  for (auto& tier : tiers.list()) bank.tiers.push_back(readTier(tier));
  return bank;
}

void leaveTier();
extern const Panel topUp;

void onConfig(Message& m) {
  auto& s = state();
  auto& in = m.reader();
  const int version = in.readUnsignedByte(), sequence = in.readInt();
  // Drops replies to older requests. If the panel was closed and opened again, the reply to
  // request 4 may arrive while number 5 is awaited; it must not end that wait.
  if (!topUp.isOpen() || sequence != s.sequence) return;
  s.config.arrived();
  if (version != protocol) {
    s.status = "Client và server nạp tiền chưa cùng phiên bản.";
    return;
  }
  const bool isOk = in.readBoolean();
  const auto answer = in.readUTF();
  // On success this is set in advance as the error text. If readBank() throws, the lines after it
  // are skipped, so this text and the previous bank both stay.
  s.status = isOk ? "Không đọc được cấu hình ngân hàng." : answer;
  if (!isOk) return;
  guard("[TOPUP] ", [&] {
    s.bank = readBank(answer);
    // Must come before the new status, because leaveTier() sets one of its own. It also drops an
    // index that the new list of tiers may not have.
    if (s.tier >= 0) leaveTier();  // the amounts may have changed, so the player has to choose again
    s.status = s.bank->isEnabled ? "Chọn mệnh giá để tạo QR thanh toán." : "Nạp ngân hàng đang bảo trì.";
  });
}
const Incoming incoming({{Cmd::BankTopUp, onConfig}});

void askForConfig() {
  auto& s = state();
  if (s.config.isAwaited()) return;
  // Starts again at 1 after the largest int, because adding to it would overflow.
  s.sequence = s.sequence == std::numeric_limits<int>::max() ? 1 : s.sequence + 1;
  s.config.await();
  s.status = "Đang tải mệnh giá từ server...";
  Service::GetCurrent()->requestPanelAction(configRequest, text(s.sequence), 0);
}

// ---- The picture
std::string urlEncoded(std::string_view part) {
  constexpr char digits[] = "0123456789ABCDEF";
  std::string url;
  for (const char c : part) {
    // A char may be negative, which isalnum() doesn't accept and which would make a wrong index
    // below. The bytes of a UTF-8 letter are escaped one by one: "é" becomes "%C3%A9", and a space
    // becomes "%20".
    const auto byte = std::uint8_t(c);
    if ((byte < 128 && std::isalnum(byte)) || std::string_view("-._~").find(c) != std::string_view::npos) url += c;
    else url += text('%', digits[byte >> 4], digits[byte & 15]);
  }
  return url;
}

// The command line goes before the stored setting. The flag counts only if a value follows it.
// Returns an empty string if neither is there.
std::string pictureService() {
  const auto& args = port::get().host.args();
  for (std::size_t i = 0; i + 1 < args.size(); i++)
    if (args[i] == "--qr-service") return args[i + 1];
  return port::get().store.get("pelq.qr.host").value_or("");
}

// The texts are encoded because a space, "&" or "/" in a name would otherwise change the meaning
// of the address.
std::string pictureAddress(const Bank& bank, const Tier& tier) {
  return text(pictureService(), "/image/", urlEncoded(bank.name), "-", urlEncoded(bank.account),
              "-qr_only.jpg?amount=", tier.amount, "&addInfo=", urlEncoded(bank.content),
              "&accountName=", urlEncoded(bank.holder));
}

void dropPicture() {
  auto& s = state();
  s.picture = nullptr;
  s.awaitedPicture.clear();
}

// Ends the wait for the picture, whether it came or not, so that the player can load it again. The
// transfer details stay usable without it.
void showPicture(const std::optional<port::Bytes>& file) {
  auto& s = state();
  s.awaitedPicture.clear();
  s.picture = file ? Image::fromWeb(Bytes(file->begin(), file->end())) : nullptr;
  s.status = s.picture ? "Chuyển đúng số tiền và nội dung. Coin cộng khi ngân hàng xác nhận."
                       : "Không tải được QR. Bấm Tải lại QR hoặc chuyển khoản theo thông tin.";
}

// Needs a bank and a chosen tier. While a picture is awaited, further calls do nothing.
void loadPicture() {
  auto& s = state();
  if (!s.awaitedPicture.empty()) return;
  dropPicture();
  if (pictureService().empty()) return showPicture({});
  s.status = "Đang tải QR...";
  const auto address = s.awaitedPicture = pictureAddress(*s.bank, s.bank->tiers.at(std::size_t(s.tier)));
  port::get().net.get(address, pictureTimeout, largestPicture,
                      [tab = ClientManager::getCurrentTab(), address](auto file) {
                        ClientManager::runInTab(tab, [&] {
                          if (topUp.isOpen() && state().awaitedPicture == address) showPicture(file);
                        });
                      });
}

// ---- Layout
Area box() { return panel::overlayArea(520, 300); }
Area backButton() { return {box().x + 10, box().y + box().h - 29, 70, 23}; }
Area reloadButton() { return {box().x + box().w - 100, backButton().y, 90, 23}; }
Area page() { return {box().x + 10, box().y + 43, box().w - 20, std::max(1, box().h - 98)}; }

constexpr int gap = 4, columns = 3;
// The cells include the gaps, so a button is smaller than its cell by one gap.
Area rowButtonArea(const Area& cell) { return {cell.x, cell.y, cell.w - gap, cell.h - gap}; }

void placeTiers() {
  // Rounds up, so 7 tiers take 3 rows. At least 1 row is counted, or an empty list would divide by
  // zero below.
  const int count = int(state().bank->tiers.size()), rows = std::max(1, (count + columns - 1) / columns);
  // Shares the height among the rows, within limits. In a box 300 high, 3 rows would get 62 each
  // and are cut to 42; 10 rows would get 18 and are raised to 24, which makes the list taller than
  // the page.
  state().rows.place(page(), count, std::clamp((box().h - 112) / rows, 24, 42) + gap, columns);
}

// In a box of 520 by 300, a third of the width is 173, so the limit of 160 applies. That leaves
// 326 for the text beside the picture.
int pictureSize() { return std::clamp(std::min(box().w / 3, box().h - 106), 70, 160); }
int textWidth() { return std::max(20, box().w - pictureSize() - 34); }

// Needs a bank and a chosen tier. Both the painting and placeTexts() use these lines, so the
// buttons stay right below the text, however many lines it is wrapped into.
std::vector<std::string> transferLines() {
  const auto& bank = *state().bank;
  const auto& tier = bank.tiers.at(std::size_t(state().tier));
  std::vector<std::string> lines;
  for (auto& line : {"Ngân hàng: " + bank.name, "Chủ TK: " + bank.holder, "STK: " + bank.account,
                     text("Số tiền: ", KavroUtil::groupDigits(tier.amount), "đ"),
                     "Coin nhận: " + KavroUtil::groupDigits(tier.coins), "Nội dung: " + bank.content})
    for (auto& part : mFont::style10->splitToArray(line, textWidth())) lines.push_back(part);
  return lines;
}
void placeTexts() {
  constexpr int height = 21 + gap;
  const int top = page().y + 10 + int(transferLines().size()) * lineHeight;
  state().rows.place({page().x + 1, top, std::max(130 + 2 * gap, textWidth()), height}, 2, height, 2);
}

// Both views share one RowList, so it has to be placed for the current view before a tap or the
// selection is read.
void placeRows() { state().tier < 0 ? placeTiers() : placeTexts(); }

// ---- Painting
void paintTier(mGraphics& g, const Area& place, const Tier& tier, panel::Look look) {
  const auto price = KavroUtil::groupDigits(tier.amount) + "đ";
  // A low button has room for one line only, so it shows the price and leaves out the coins.
  if (place.h < 30) return panel::paintButton(g, place, price, look);
  panel::paintButton(g, place, "", look);
  const int middle = place.x + place.w / 2;
  mFont::style10->drawString(g, price, middle, place.y + place.h / 2 - 13, mFont::CENTER);
  mFont::style11->drawString(g, text("+", KavroUtil::groupDigits(tier.coins), " coin"), middle,
                             place.y + place.h / 2 + 1, mFont::CENTER);
}

panel::Look lookOf(int button) { return button == state().rows.selected() ? panel::Look::Lit : panel::Look::Normal; }

void paintTiers(mGraphics& g) {
  placeTiers();
  state().rows.paint(g, [&](int i, const Area& cell) {
    paintTier(g, rowButtonArea(cell), state().bank->tiers.at(std::size_t(i)), lookOf(i));
  });
}

void paintTransfer(mGraphics& g) {
  const auto& s = state();
  int y = page().y + 6;
  for (auto& line : transferLines()) {
    mFont::style10->drawString(g, line, page().x + 1, y, mFont::LEFT);
    y += lineHeight;
  }
  placeTexts();
  state().rows.paint(g, [&](int i, const Area& cell) {
    panel::paintButton(g, rowButtonArea(cell), i == 0 ? "Chép STK" : "Chép ND", lookOf(i));
  });

  const int size = pictureSize(), x = box().x + box().w - size - 13, top = page().y + 8;
  g.setColor(0xFFFFFF);
  // The white reaches 3 pixels beyond the picture on each side: a QR code needs a light margin to
  // be readable.
  g.fillRect(x - 3, top - 3, size + 6, size + 6);
  if (s.picture) return g.drawImageStretched(s.picture, x, top, size, size);
  mFont::style8->drawString(g, !s.awaitedPicture.empty() ? "Đang tải QR..." : "Chưa có QR", x + size / 2,
                            top + size / 2 - 6, mFont::CENTER);
}

// ---- Keys and taps
void copy(const std::string& text, const char* status) {
  port::get().input.setClipboard(text);
  state().status = status;
}

void select(int tier) {
  state().tier = tier;
  state().rows.toTop();
  // Also forgets the address that is still awaited. Without this, loadPicture() would return at
  // once and the new tier would get no picture.
  dropPicture();
  loadPicture();
}

void leaveTier() {
  auto& s = state();
  dropPicture();
  // Clears the tier and selects its row in the same step, so the player comes back to the tier
  // just left.
  s.rows.select(std::exchange(s.tier, -1));
  s.status = "Chọn mệnh giá.";
}

void choose() {
  auto& s = state();
  // While new details are on their way, nothing can be chosen from the old ones.
  if (!s.bank || !s.bank->isEnabled || s.config.isAwaited()) return;
  placeRows();
  // The fire key is taken only if no row has been chosen directly. It then applies to the selected
  // row, if there is one.
  const bool isChosen = s.rows.choose() >= 0 || keys::takeFire();
  const int i = s.rows.selected();
  if (!isChosen || i < 0) return;
  // The meaning of the row depends on the view: a tier in the first, and in the second 0 for the
  // account number and 1 for the message.
  if (s.tier < 0) select(i);
  else if (i == 0) copy(s.bank->account, "Đã chép số tài khoản.");
  else copy(s.bank->content, "Đã chép nội dung chuyển khoản.");
}

void close() {
  topUp.close();
  Service::GetCurrent()->requestWelfareState();
  GameCanvas::clearInput();
}

// Returns true if a button or key has been used, so that handle() doesn't pass the same input to
// the rows. Going back is tested before closing, so with a tier chosen the right soft key leads
// back to the tiers.
bool handleButtons() {
  const auto& s = state();
  if (s.tier >= 0 && (keys::take(Key::RIGHT_SOFT) || backButton().isTapped())) return leaveTier(), true;
  if (panel::takeCloseKey()) return close(), true;
  if (!keys::take(Key::LEFT_SOFT) && !reloadButton().isTapped()) return false;
  // The same button reloads what the view depends on: the bank's details, or the picture of the
  // chosen tier.
  s.tier < 0 ? askForConfig() : loadPicture();
  return true;
}

void handle() {
  if (!handleButtons()) choose();
  if (GameCanvas::isPointerJustRelease()) GameCanvas::clearInput();
  GameCanvas::clearKeyHold();
  GameCanvas::clearKeyPressed();
}

void paint(mGraphics& g) {
  const auto& s = state();
  panel::paintOverlay(g, box(), "Nạp tiền ngân hàng");
  mFont::style10->drawString(g, text("Số dư: ", KavroUtil::groupDigits(PhucLoi::GetCoinBalance()), " coin"),
                             box().x + 10, box().y + 26, mFont::LEFT);
  // Show who gets the coins: the panel covers the character, and the payment can't be undone.
  mFont::style11->drawString(g, "Nạp cho: " + Char::ownChar()->name, box().x + box().w - 10, box().y + 26,
                             mFont::RIGHT);
  // If the bank is disabled, no tiers are painted and the status line tells why.
  if (s.bank && s.tier >= 0) paintTransfer(g);
  else if (s.bank && s.bank->isEnabled) paintTiers(g);
  mFont::style11->drawString(g, hud::shortened(s.status, *mFont::style11, box().w - 22, "…"), box().x + 11,
                             box().y + box().h - 48, mFont::LEFT);
  if (s.tier >= 0) panel::paintButton(g, backButton(), "Chọn lại");
  panel::paintButton(g, reloadButton(), s.tier < 0 ? mResources::refresh : "Tải lại QR");
}
const Panel topUp{
    {.tag = "bank top-up", .layer = Panel::Window, .getsAllInput = true, .paint = paint, .handle = handle}};

void tick() {
  auto& s = state();
  if (!topUp.isOpen()) return;
  if (s.config.endIfOverdue()) s.status = "Chưa tải được dữ liệu. Bấm Làm mới để thử lại.";
  // Stores the new balance at each tick and compares it with the one before. A rise from 500 to
  // 700 is reported once; a fall is stored silently, so a later rise counts from the lower value.
  if (const auto coins = PhucLoi::GetCoinBalance(); coins > std::exchange(s.coins, coins))
    s.status = text("Số dư đã tăng: ", KavroUtil::groupDigits(coins), " coin.");
}
const At steps[] = {{Moment::TabTick, "bank top-up", tick}};
}  // namespace

namespace BankTopupPanel {
bool IsOpen() { return topUp.isOpen(); }

void Open() {
  topUp.openAbove();
  // Resets the rest of the state, including a wait that would keep askForConfig() from sending.
  // The sequence goes on, so late replies from an earlier visit don't match. The balance starts at
  // its present value, or tick() would report all of it as a rise.
  state() = {.sequence = state().sequence, .coins = PhucLoi::GetCoinBalance()};
  askForConfig();
  GameCanvas::clearInput();
}
}  // namespace BankTopupPanel
