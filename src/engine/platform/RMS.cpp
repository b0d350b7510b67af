/*
 * Keeps named records as hex text in the platform's store and decides when the store is flushed to
 * disk. storageKey() first turns a record's name into a key, adding the account, server or zoom
 * level where the contents differ. A change enters the store at once but reaches the disk through
 * write(): right after a change outside a batch, at the end of the outermost batch, on a retry, or
 * in flushAll(). The batch depth and the failure state behind this are guarded by one lock.
 */
#include "platform/RMS.h"

#include <algorithm>
#include <mutex>
#include <utility>

#include "base/guard.h"
#include "base/text.h"
#include "platform/ArrayCast.h"
#include "platform/connected_server.h"
#include "platform/mGraphics.h"
#include "platform/myWriter.h"
#include "port/port.h"
#include "tabs/ClientManager.h"
#include "tabs/ClientProfile.h"

namespace {
// Records that all accounts share.
constexpr std::string_view sharedRecords[] = {
    "levelScreenKN", "lastZoomlevel", "screenW", "screenH",    "indLanguage",
    "isSoftKey",     "mapKey",        "isSound", "lowGraphic",
};
// Records that all accounts on one server share.
constexpr std::string_view serverRecords[] = {
    "tirn_arrow", "tirn_effect", "tirn_image", "tirn_part",    "tirn_skill",   "data", "dataVersion",
    "map",        "mapVersion",  "skill",      "skillnhanban", "skillVersion", "item", "itemVersion",
};
// The length in front of a string has two bytes and can't express more.
constexpr std::size_t longestString = 65535;
constexpr std::string_view pictureBytesKey = "pictureBytes";
constexpr std::int64_t retryMs = 1000;
constexpr std::int64_t maxPictureBytes = 32 << 20;  // on disk they take twice as much, as hex digits

std::mutex lock;
int openBatches = 0;
bool hasUnwritten = false;
bool isFailing = false, isFailureReported = false;
std::int64_t nextTryMs = 0;

// Call only while holding the lock.
void write() {
  // Only the first failure in a row is logged and sets the time of the next try. isFailing then
  // stays set until a flush succeeds, so further failures don't fill the log.
  hasUnwritten = !port::get().store.flush();
  if (hasUnwritten && !isFailing) {
    logError("The settings could not be written; they are kept for the next attempt");
    isFailureReported = false;
    nextTryMs = steadyMs() + retryMs;
  }
  isFailing = hasUnwritten;
}

void writeOutsideBatch() {
  std::lock_guard hold(lock);
  hasUnwritten = true;
  if (openBatches == 0) write();
}

std::string toHex(const Bytes& bytes) {
  constexpr char digits[] = "0123456789ABCDEF";
  std::string hex;
  hex.reserve(std::size_t(bytes.size()) * 2);
  for (std::uint8_t b : ArrayCast::view(bytes)) {
    // The view gives unsigned bytes, so both indexes are 0 to 15. The byte -91 is 165 here and
    // becomes "A5".
    hex += digits[b >> 4];
    hex += digits[b & 15];
  }
  return hex;
}

int hexValue(char c) {
  if (c >= '0' && c <= '9') return c - '0';
  if (c >= 'A' && c <= 'F') return c - 'A' + 10;
  if (c >= 'a' && c <= 'f') return c - 'a' + 10;
  throw std::runtime_error("Invalid RMS hex character");
}

Bytes fromHex(std::string_view hex) {
  if (hex.size() % 2 != 0) throw std::runtime_error("Invalid RMS hex length");
  Bytes bytes(int(hex.size() / 2));
  std::size_t i = 0;
  for (auto& b : bytes) {
    // "A5" gives 10 << 4 | 5 = 165, which the cast stores as -91.
    b = std::int8_t(hexValue(hex[i]) << 4 | hexValue(hex[i + 1]));
    i += 2;
  }
  return bytes;
}

// True for pictures that servers have sent. An icon is saved under its number.
bool isPicture(std::string_view name) {
  // Looks at the name only up to its first space, so that it also recognizes a name to which
  // storageKey() has added the zoom level and server.
  return number(name.substr(0, name.find(' '))) || name.starts_with("ImgEffect ") || name.starts_with("effauto ");
}

void erasePictures() {
  auto& store = port::get().store;
  // The account part of each key is cut off by this length, so it must be equally long for all
  // accounts.
  const auto start = ClientManager::tabKey("").size();
  for (auto& key : store.keys())
    if (key.starts_with("Pelq_TAB_") && isPicture(std::string_view(key).substr(start))) store.erase(key);
  // The total covers the pictures of all accounts, which have just been erased. Without a record
  // it counts as 0.
  store.erase(pictureBytesKey);
}

void store(std::string_view name, const Bytes& bytes) { port::get().store.set(RMS::storageKey(name), toHex(bytes)); }
}  // namespace

namespace RMS {

std::string storageKey(std::string_view name) {
  // "skill" becomes "skill@host:port", while "isSound" stays as it is. Because the key contains
  // the current server, the same name leads to another record after a change of server.
  if (std::ranges::find(serverRecords, name) != std::end(serverRecords)) return text(name, '@', connectedServer());
  if (std::ranges::find(sharedRecords, name) != std::end(sharedRecords)) return std::string(name);
  if (!isPicture(name)) return ClientManager::tabKey(name);
  // Save pictures separately for each server and zoom level, because they differ.
  return ClientManager::tabKey(text(name, " x", mGraphics::zoomLevel, '@', connectedServer()));
}

void saveRecord(std::string_view name, const Bytes& bytes) {
  store(name, bytes);
  writeOutsideBatch();
}
void savePicture(std::string_view name, const Bytes& bytes) {
  auto& store = port::get().store;
  // Counts the bytes before they are doubled by the hex digits. A picture that is saved again is
  // added again.
  auto total = number(store.get(pictureBytesKey).value_or("")).value_or(0) + bytes.size();
  if (total > maxPictureBytes) {
    erasePictures();
    total = bytes.size();
  }
  store.set(pictureBytesKey, text(total));
  store.set(storageKey(name), toHex(bytes));
  std::lock_guard hold(lock);
  // Marks the change without flushing, so that a burst of pictures doesn't cause a disk write for
  // each one. The next write() takes them along.
  hasUnwritten = true;
}
Bytes loadRecord(std::string_view name) {
  const auto hex = port::get().store.get(storageKey(name));
  if (!hex) return {};
  try {
    return fromHex(*hex);
  } catch (const std::runtime_error& e) {
    logError(text("PARSE RMS STRING FAIL ", name, ": ", e.what()));
    // A damaged record reads like a missing one, so callers need just one fallback.
    return {};
  }
}

void saveInt8(std::string_view name, int value) {
  guard("RMS", [&] { saveRecord(name, Bytes(1, std::int8_t(value))); });
}
int loadInt8(std::string_view name) {
  const auto bytes = loadRecord(name);
  // A saved -1 can't be told from a missing record.
  return bytes.empty() ? -1 : bytes[0];
}

void saveString(std::string_view name, std::string_view s) {
  if (s.size() > longestString) return logError(text("The record ", name, " is too long and keeps its old text"));
  guard("RMS", [&] {
    myWriter w;
    w.writeUTF(s);
    saveRecord(name, w.toByteArray());
  });
}
std::optional<std::string> loadString(std::string_view name) {
  myReader r(loadRecord(name));
  // This check and the next keep the reads within the record. A saved empty text has length 0 and
  // passes both, so it differs from a missing record.
  if (r.available() < 2) return std::nullopt;
  const int length = r.readUnsignedShort();
  if (length > r.available()) return std::nullopt;
  const auto bytes = r.readBytes(length);
  return composed({reinterpret_cast<const char*>(bytes.data()), std::size_t(length)});
}

bool saveProtectedString(std::string_view name, std::string_view secret) {
  const auto sealed = port::get().store.seal(secret);
  // The old record is left alone, so a failed sealing doesn't destroy the last good value.
  if (sealed.empty()) logError(text("The record ", name, " can't be sealed now and stays as it was"));
  else saveRecord(name, ArrayCast::toSbytes(sealed));
  return !sealed.empty();
}
std::optional<std::string> loadProtectedString(std::string_view name) {
  const auto sealed = loadRecord(name);
  return sealed.empty() ? std::nullopt : port::get().store.unseal(ArrayCast::view(sealed));
}

void deleteRecord(std::string_view name) {
  port::get().store.erase(storageKey(name));
  writeOutsideBatch();
}
void clearDataCache() {
  // Joins the 15 deletions into one disk write.
  beginBatch();
  for (auto name : serverRecords) deleteRecord(name);
  deleteRecord("TirnAuto");
  endBatch();
}
void clearProfile() {
  logWarning(text("CLEAR PROFILE ", ClientProfile::getProfile()));
  // This erases without marking a change, so it must come before clearDataCache(), whose deletions
  // cause the write.
  erasePictures();
  clearDataCache();
}

void beginBatch() {
  std::lock_guard hold(lock);
  openBatches++;
}
void endBatch() {
  std::lock_guard hold(lock);
  // flushAll() may already have closed the batch. A count below 0 would hold back all later
  // writes.
  if (openBatches > 0) openBatches--;
  if (openBatches == 0 && hasUnwritten) write();
}
bool retryFailedWrite() {
  std::lock_guard hold(lock);
  if (!isFailing || steadyMs() < nextTryMs) return false;
  nextTryMs = steadyMs() + retryMs;
  write();
  // True for the first failed retry alone, because the exchange sets the flag. write() clears it
  // when a new row of failures begins.
  return isFailing && !std::exchange(isFailureReported, true);
}
void flushAll() {
  std::lock_guard hold(lock);
  openBatches = 0;
  write();
  // Together with the write above, makes up to five attempts in a row.
  for (int tries = 1; hasUnwritten && tries < 5; tries++) write();  // another program may have locked the file
}

}  // namespace RMS
