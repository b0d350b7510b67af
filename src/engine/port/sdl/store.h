#pragma once
// Saves preferences in an SQLite file with a row for each key, and other files in the same folder. Any thread.
#include <sqlite3.h>

#include <filesystem>
#include <map>
#include <memory>
#include <mutex>

#include "port/port.h"

class DiskStore : public port::Store {
 public:
  explicit DiskStore(std::filesystem::path folder);
  ~DiskStore() override;

  std::optional<std::string> get(std::string_view key) override;
  void set(std::string_view key, std::string_view value) override { change(key, std::string(value)); }
  void erase(std::string_view key) override { change(key, std::nullopt); }
  std::vector<std::string> keys() override;
  bool flush() override;
  std::optional<port::Bytes> resource(std::string_view path) override;
  std::optional<std::string> readFile(std::string_view name) override;
  bool writeFile(std::string_view name, std::string_view text) override;
  port::Bytes seal(std::string_view secret) override;
  std::optional<std::string> unseal(port::View) override;
  bool isDataShared() const { return isShared_; }  // at the start, another copy of the program was using the folder
  bool hasLostSettings() const { return hasLostSettings_; }  // the file was damaged, and some settings may be lost

 private:
  using Value = std::optional<std::string>;  // nothing: the key was deleted
  using Database = std::unique_ptr<sqlite3, decltype(&sqlite3_close)>;
  using Statement = std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)>;

  enum class State { Good, Damaged, NotWritable };  // NotWritable: for example on a full disk
  void open();
  void connect(const std::string& name, int flags);
  State openForWriting();
  bool openOnFullDisk();
  std::filesystem::path renameDamagedFile();  // returns the new name
  void copyReadable(const std::filesystem::path& damaged);
  void change(std::string_view key, Value value);
  bool run(const char* sql);
  Statement prepare(const char* sql, sqlite3* in = nullptr);  // in: the database to use; null: database_
  bool writeChanges();
  std::filesystem::path passwordKeyFile() const { return folder_ / "password.key"; }
  std::string savedPasswordKey() const;
  std::string key();
  bool saveNewPasswordKey();

  const std::filesystem::path folder_, file_;
  std::mutex lock_;
  std::map<std::string, Value, std::less<>> changed_;
  std::string newPasswordKey_;  // not saved yet
  bool hasFailed_ = false, isReadOnly_ = false, isShared_ = false, hasLostSettings_ = false;
  int busyTimeoutMs_ = 2000;  // how long to wait while another program locks the file
  int lockFile_ = -1;         // locked by each running copy of the program
  Database database_{nullptr, sqlite3_close};
  Statement get_{nullptr, sqlite3_finalize}, set_{nullptr, sqlite3_finalize}, erase_{nullptr, sqlite3_finalize};
};
