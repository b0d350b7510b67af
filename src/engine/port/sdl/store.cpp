#include "port/sdl/store.h"

#include <fcntl.h>
#include <sodium.h>
#include <sys/file.h>
#include <unistd.h>
#include <iterator>

#include <cerrno>
#include <fstream>

#include "base/environment.h"
#include "base/text.h"
#include "port/resources.h"

namespace fs = std::filesystem;

namespace {
// Saves a value. SQLite refuses to prepare this statement if the table has other columns than the one created below;
// openForWriting() uses that to detect such a table.
constexpr const char* setValue =
    "INSERT INTO preferences VALUES(?, ?) ON CONFLICT(key) DO UPDATE SET value = excluded.value";

void bindText(sqlite3_stmt* s, int at, std::string_view v) {
  sqlite3_bind_text(s, at, v.data(), int(v.size()), SQLITE_TRANSIENT);
}
std::string columnText(sqlite3_stmt* s, int at) {
  const auto* letters = reinterpret_cast<const char*>(sqlite3_column_text(s, at));
  return letters ? std::string(letters, std::size_t(sqlite3_column_bytes(s, at))) : "";
}

std::string escaped(const std::string& path) {  // for the "file:" addresses of SQLite
  return replaceAll(replaceAll(replaceAll(path, "%", "%25"), "?", "%3f"), "#", "%23");
}

// Lets only this user open the folder, because it contains the names of accounts. A folder that everybody may write to,
// such as /tmp, was not made by this program and stays as it is.
void makePrivate(const fs::path& folder) {
  std::error_code failed;
  fs::create_directories(folder, failed);
  const auto others = fs::status(folder, failed).permissions() & fs::perms::others_write;
  if (!failed && others == fs::perms::none) fs::permissions(folder, fs::perms::owner_all, failed);
}

// Writes the content to a temporary file in the same folder and returns its name. Renaming it to path then replaces the
// old file completely or not at all.
std::optional<fs::path> writeTemporaryFile(const fs::path& path, std::string_view content) {
  std::string fresh = path.string() + ".XXXXXX";
  const int file = ::mkostemp(fresh.data(), O_CLOEXEC);
  if (file < 0) return {};
  bool isWritten = true;
  for (std::size_t done = 0; done < content.size() && isWritten;) {
    const auto n = ::write(file, content.data() + done, content.size() - done);
    isWritten = n > 0;
    done += isWritten ? std::size_t(n) : 0;
  }
  isWritten = isWritten && ::fsync(file) == 0;
  isWritten = ::close(file) == 0 && isWritten;
  if (isWritten) return fresh;
  ::unlink(fresh.c_str());
  return {};
}

bool replaceFile(const fs::path& path, std::string_view content) {
  const auto fresh = writeTemporaryFile(path, content);
  return fresh && ::rename(fresh->c_str(), path.c_str()) == 0;
}

std::optional<std::string> contentOf(const fs::path& path) {
  std::ifstream in(path, std::ios::binary);
  if (!in) return {};
  return std::string(std::istreambuf_iterator<char>(in), {});
}

const unsigned char* bytesOf(std::string_view s) { return reinterpret_cast<const unsigned char*>(s.data()); }

// The path of a file in the folder. std::nullopt if the name would lead out of it. A slash at the beginning is ignored.
std::optional<fs::path> pathInFolder(const fs::path& folder, std::string_view name) {
  while (name.starts_with('/')) name.remove_prefix(1);
  if (name.empty() || name.find("..") != name.npos) return {};
  return folder / name;
}
}  // namespace

DiskStore::DiskStore(fs::path folder) : folder_(std::move(folder)), file_(folder_ / "preferences.db") {
  makePrivate(folder_);
  lockFile_ = ::open((folder_ / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  isShared_ = lockFile_ >= 0 && ::flock(lockFile_, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
  // Every running copy of the program holds a shared lock, so that the next one notices it.
  if (lockFile_ >= 0) ::flock(lockFile_, LOCK_SH | LOCK_NB);
  if (sodium_init() < 0) logError("No protection for saved passwords: the crypto library doesn't start");
  open();
  busyTimeoutMs_ = 100;  // short, because the window waits meanwhile; a failed flush() is repeated
  sqlite3_busy_timeout(database_.get(), busyTimeoutMs_);
}

DiskStore::~DiskStore() {
  if (lockFile_ >= 0) ::close(lockFile_);
}

void DiskStore::open() {
  auto state = openForWriting();
  if (state == State::Damaged) {
    const fs::path damaged = renameDamagedFile();
    state = openForWriting();
    if (state == State::Good) copyReadable(damaged);
    hasLostSettings_ = state == State::Good;
  }
  isReadOnly_ = state != State::Good;
  if (isReadOnly_ && !openOnFullDisk())
    connect(text("file:", escaped(file_.string()), "?immutable=1"), SQLITE_OPEN_READONLY);
  get_ = prepare("SELECT value FROM preferences WHERE key = ?");
  set_ = prepare(setValue);
  erase_ = prepare("DELETE FROM preferences WHERE key = ?");
}

// Opens the database on a full disk. After a power cut, for example, some changes are only in SQLite's log. To read
// them, SQLite needs an index of the log. It usually writes the index to the disk, but keeps it in memory in exclusive
// mode.
bool DiskStore::openOnFullDisk() {
  if (isShared_) return false;
  connect(file_.string(), SQLITE_OPEN_READWRITE);
  return run("PRAGMA locking_mode=EXCLUSIVE") && run("SELECT value FROM preferences LIMIT 1");
}

void DiskStore::connect(const std::string& name, int flags) {
  for (auto* statement : {&get_, &set_, &erase_}) statement->reset();
  sqlite3* opened = nullptr;
  sqlite3_open_v2(name.c_str(), &opened, flags | SQLITE_OPEN_URI, nullptr);
  database_.reset(opened);
  sqlite3_busy_timeout(opened, busyTimeoutMs_);
}

DiskStore::State DiskStore::openForWriting() {
  connect(file_.string(), SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE);
  const bool isOpen =
      run("PRAGMA journal_mode=WAL") && run("PRAGMA synchronous=NORMAL") &&
      run("CREATE TABLE IF NOT EXISTS preferences(key TEXT PRIMARY KEY, value TEXT NOT NULL) WITHOUT ROWID");
  const int error = sqlite3_errcode(database_.get());
  std::string reason = isOpen ? "" : sqlite3_errmsg(database_.get());
  if (isOpen) {
    const auto check = prepare("PRAGMA quick_check(1)");
    reason = check && sqlite3_step(check.get()) == SQLITE_ROW ? columnText(check.get(), 0) : "unreadable";
    if (reason == "ok" && !prepare(setValue)) reason = sqlite3_errmsg(database_.get());
  }
  if (reason == "ok") return State::Good;
  if (!hasFailed_) logError(text("[Preferences] ", file_.string(), ": ", reason));
  return isOpen || error == SQLITE_NOTADB || error == SQLITE_CORRUPT ? State::Damaged : State::NotWritable;
}

fs::path DiskStore::renameDamagedFile() {
  connect(":memory:", SQLITE_OPEN_READWRITE);  // closes the damaged file
  const std::string damaged = file_.string() + ".damaged";
  std::error_code failed;
  for (auto* part : {"", "-wal"}) {
    fs::remove(damaged + part, failed);
    fs::rename(file_.string() + part, damaged + part, failed);
  }
  return damaged;
}

// Copies what can be read from a damaged file. Reads forwards from the first key and backwards from the last key, each
// time until an error.
void DiskStore::copyReadable(const fs::path& damaged) {
  Database from(nullptr, sqlite3_close);
  sqlite3* opened = nullptr;
  sqlite3_open_v2(damaged.c_str(), &opened, SQLITE_OPEN_READONLY, nullptr);
  from.reset(opened);
  sqlite3_exec(opened, "PRAGMA writable_schema=ON", nullptr, nullptr, nullptr);  // so that a truncated file can be read
  for (auto* order :
       {"SELECT key, value FROM preferences ORDER BY key", "SELECT key, value FROM preferences ORDER BY key DESC"}) {
    const auto rows = prepare(order, from.get());
    while (rows && sqlite3_step(rows.get()) == SQLITE_ROW)
      changed_.try_emplace(columnText(rows.get(), 0), columnText(rows.get(), 1));
  }
  logWarning(text("[Preferences] begun anew with ", changed_.size(), " values of ", damaged.string()));
}

bool DiskStore::run(const char* sql) {
  return sqlite3_exec(database_.get(), sql, nullptr, nullptr, nullptr) == SQLITE_OK;
}

DiskStore::Statement DiskStore::prepare(const char* sql, sqlite3* in) {
  sqlite3_stmt* made = nullptr;
  sqlite3_prepare_v2(in ? in : database_.get(), sql, -1, &made, nullptr);
  return {made, sqlite3_finalize};
}

std::optional<std::string> DiskStore::get(std::string_view key) {
  std::lock_guard hold(lock_);
  if (auto it = changed_.find(key); it != changed_.end()) return it->second;
  if (!get_) return {};
  bindText(get_.get(), 1, key);
  std::optional<std::string> value;
  if (sqlite3_step(get_.get()) == SQLITE_ROW) value = columnText(get_.get(), 0);
  sqlite3_reset(get_.get());
  return value;
}

void DiskStore::change(std::string_view key, Value value) {
  std::lock_guard hold(lock_);
  changed_.insert_or_assign(std::string(key), std::move(value));
}

std::vector<std::string> DiskStore::keys() {
  std::lock_guard hold(lock_);
  std::map<std::string, bool> found;
  if (auto all = prepare("SELECT key FROM preferences"))
    while (sqlite3_step(all.get()) == SQLITE_ROW) found[columnText(all.get(), 0)] = true;
  for (auto& [key, value] : changed_) found[key] = value.has_value();
  std::vector<std::string> result;
  for (auto& [key, isThere] : found)
    if (isThere) result.push_back(key);
  return result;
}

bool DiskStore::writeChanges() {
  for (auto& [key, value] : changed_) {
    sqlite3_stmt* s = value ? set_.get() : erase_.get();
    if (!s) return false;
    bindText(s, 1, key);
    if (value) bindText(s, 2, *value);
    const int result = sqlite3_step(s);
    sqlite3_reset(s);
    if (result != SQLITE_DONE) return false;
  }
  return true;
}

bool DiskStore::flush() {
  std::lock_guard hold(lock_);
  if (changed_.empty()) return true;
  if (isReadOnly_) open();  // the disk may have room again
  const bool isKeySaved = saveNewPasswordKey();
  if (isKeySaved && run("BEGIN IMMEDIATE") && writeChanges() && run("COMMIT")) {
    changed_.clear();
    hasFailed_ = false;
    return true;
  }
  const std::string reason = isKeySaved ? sqlite3_errmsg(database_.get()) : "no room for the passwords' key";
  if (!sqlite3_get_autocommit(database_.get())) run("ROLLBACK");
  if (!hasFailed_) logError(text("[Preferences] not written: ", reason));
  hasFailed_ = true;
  return false;
}

std::optional<port::Bytes> DiskStore::resource(std::string_view path) { return resources::read(path); }

std::optional<std::string> DiskStore::readFile(std::string_view name) {
  const auto path = pathInFolder(folder_, name);
  return path ? contentOf(*path) : std::nullopt;
}

bool DiskStore::writeFile(std::string_view name, std::string_view text) {
  const auto path = pathInFolder(folder_, name);
  return path && replaceFile(*path, text);
}

std::string DiskStore::savedPasswordKey() const {
  const auto key = contentOf(passwordKeyFile()).value_or("");
  return key.size() == crypto_secretbox_KEYBYTES ? key : "";
}

// Returns the key that encrypts passwords. Creates it on first use, or if the saved one is damaged. Empty if the file
// exists but can't be read now. A new key would be useless then: it can't decrypt the saved passwords.
std::string DiskStore::key() {
  if (const auto key = savedPasswordKey(); !key.empty()) return key;
  std::error_code failed;
  const auto size = fs::file_size(passwordKeyFile(), failed);
  if (failed ? failed != std::errc::no_such_file_or_directory : size == crypto_secretbox_KEYBYTES)
    return savedPasswordKey();
  if (newPasswordKey_.empty()) {
    newPasswordKey_.resize(crypto_secretbox_KEYBYTES);
    randombytes_buf(newPasswordKey_.data(), newPasswordKey_.size());
  }
  return saveNewPasswordKey() ? savedPasswordKey() : newPasswordKey_;
}

// Saves the new key, if there is one. flush() calls this before it saves anything else, because passwords are lost
// without their key. If another copy of the program has saved a key meanwhile, both use that key.
bool DiskStore::saveNewPasswordKey() {
  if (newPasswordKey_.empty()) return true;
  const auto fresh = writeTemporaryFile(passwordKeyFile(), newPasswordKey_);
  if (!fresh) return false;
  const bool hasValidKey = ::link(fresh->c_str(), passwordKeyFile().c_str()) == 0 || !savedPasswordKey().empty();
  if (hasValidKey) ::unlink(fresh->c_str());
  else if (::rename(fresh->c_str(), passwordKeyFile().c_str()) != 0) return false;  // replaces a damaged key
  newPasswordKey_.clear();
  return true;
}

port::Bytes DiskStore::seal(std::string_view secret) {
  std::lock_guard hold(lock_);
  const auto key = this->key();
  if (key.empty()) return {};
  port::Bytes sealed(crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES + secret.size());
  randombytes_buf(sealed.data(), crypto_secretbox_NONCEBYTES);
  crypto_secretbox_easy(sealed.data() + crypto_secretbox_NONCEBYTES, bytesOf(secret), secret.size(), sealed.data(),
                        bytesOf(key));
  return sealed;
}

std::optional<std::string> DiskStore::unseal(port::View sealed) {
  std::lock_guard hold(lock_);
  constexpr std::size_t sealBytes = crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES;
  const auto key = this->key();
  if (key.empty() || sealed.size() < sealBytes) return {};
  std::string secret(sealed.size() - sealBytes, '\0');
  if (crypto_secretbox_open_easy(reinterpret_cast<unsigned char*>(secret.data()),
                                 sealed.data() + crypto_secretbox_NONCEBYTES,
                                 sealed.size() - crypto_secretbox_NONCEBYTES, sealed.data(), bytesOf(key)) != 0)
    return {};
  return secret;
}
