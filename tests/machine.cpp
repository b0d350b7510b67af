// The real storage on the disk, and the sounds.
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/wait.h>

#include <algorithm>
#include <csignal>
#include <filesystem>
#include <fstream>
#include <thread>

#include "base/text.h"
#include "platform/Sound.h"
#include "port/fake/machine.h"
#include "port/sdl/store.h"
#include "tabs/ClientManager.h"

namespace {
namespace fs = std::filesystem;
using namespace std::chrono_literals;
// Tests DiskStore against real files in a temporary folder, and Sound against a fake audio device.
// Most disk tests change a store, flush it and then open another DiskStore on the same folder, so
// that the answer comes from the files and not from the first store's memory. Faults are made with
// the system's own means: a kill signal, limits on file size and open files, a lock held by a
// second SQLite connection, and overwritten bytes. Log lines collect in one global string, which
// the fixture clears before each test.
std::string logged;

struct Disk : testing::Test {
  // The process id keeps test processes that run at the same time out of each other's folders.
  const fs::path folder = fs::path(testing::TempDir()) / text("pelq-disk-", getpid());
  Disk() {
    logged.clear();
    // Each message ends with exactly one added line break, so a test can count messages by
    // counting line breaks.
    environment.log = [](LogLevel, std::string_view line) { logged += text(line, '\n'); };
  }
  ~Disk() override {
    environment.log = nullptr;
    fs::remove_all(folder);
  }
};

// Opens the file, as another program would, and runs this SQL. If the SQL begins a transaction, the transaction stays
// open as long as the returned object exists.
auto run(const fs::path& file, const char* sql) {
  sqlite3* opened = nullptr;
  sqlite3_open(file.c_str(), &opened);
  EXPECT_EQ(sqlite3_exec(opened, sql, nullptr, nullptr, nullptr), SQLITE_OK);
  // Closing a connection rolls back its open transaction and so releases the lock. A caller that
  // ignores the result closes the file at the end of that statement.
  return std::unique_ptr<sqlite3, decltype(&sqlite3_close)>(opened, sqlite3_close);
}

// Counts up and writes each number into two keys. Reports the number when flush() has confirmed that it is on the disk.
[[noreturn]] void writeUntilKilled(const fs::path& folder, int reportPipe) {
  DiskStore store(folder);
  for (int n = 1;; n++) {
    store.set("first", std::to_string(n));
    store.set("second", std::to_string(n));
    // _exit() leaves the forked child without running the exit handlers that it inherited from the
    // test program.
    if (!store.flush() || ::write(reportPipe, &n, sizeof n) != sizeof n) _exit(1);
  }
}

TEST_F(Disk, PreferencesSurviveAKillAtAnyMoment) {
  int confirmed = 0;
  for (int round = 0; round < 6; round++) {
    int pipe[2];
    ASSERT_EQ(::pipe(pipe), 0);
    const pid_t child = ::fork();
    if (child == 0) writeUntilKilled(folder, pipe[1]);
    ::close(pipe[1]);
    // The kill comes after 3, 10, 17 and so on up to 38 reports, so it hits different moments.
    // Afterwards the pipe is read until it is empty, to learn the last confirmed number. That loop
    // ends only because this process has closed its own writing end and the child is dead.
    for (int i = 0; i < 3 + round * 7; i++)
      ASSERT_EQ(::read(pipe[0], &confirmed, sizeof confirmed), int(sizeof confirmed));
    ::kill(child, SIGKILL);
    ::waitpid(child, nullptr, 0);
    while (::read(pipe[0], &confirmed, sizeof confirmed) > 0) continue;
    ::close(pipe[0]);

    DiskStore store(folder);
    const auto first = number(store.get("first").value_or(""));
    ASSERT_TRUE(first);
    // The file may be ahead of the last report, because the kill can fall between flush() and the
    // write to the pipe. It may never be behind.
    EXPECT_GE(*first, confirmed);
    // The keys are set by two calls but flushed together, so the file must hold both new values or
    // neither.
    EXPECT_EQ(store.get("first"), store.get("second"));
  }
}

// As long as an object of this type exists, no file can grow, as on a full disk.
struct FullDisk {
  // Writing beyond the limit raises SIGXFSZ, which would end the process. When it is ignored, the
  // write fails with an error instead, as the store would see it on a full disk.
  FullDisk() {
    ::signal(SIGXFSZ, SIG_IGN);
    ::getrlimit(RLIMIT_FSIZE, &before);
    // Only the soft limit is lowered. The hard limit stays, because without it a normal user could
    // not raise the soft limit again.
    const rlimit none{0, before.rlim_max};
    ::setrlimit(RLIMIT_FSIZE, &none);
  }
  ~FullDisk() { ::setrlimit(RLIMIT_FSIZE, &before); }
  rlimit before{};
};

TEST_F(Disk, FullDiskLosesNothingAndIsLoggedOnce) {
  {
    DiskStore store(folder);
    store.set("old", "kept");
    store.set("changed", "before");
    ASSERT_TRUE(store.flush());
    store.set("changed", std::string(50'000, 'x'));
    store.erase("old");
    {
      FullDisk full;
      EXPECT_FALSE(store.flush());
      EXPECT_FALSE(store.flush());
    }
    // Two flushes failed, but the log has one line.
    EXPECT_EQ(std::ranges::count(logged, '\n'), 1) << logged;
    EXPECT_EQ(DiskStore(folder).get("old"), "kept");
    EXPECT_EQ(DiskStore(folder).get("changed"), "before");
    // The store answers from its unsaved changes, while a new store still sees the old values on
    // the disk.
    EXPECT_EQ(store.get("old"), std::nullopt);
    // Nothing is set again here: the changes from before the failure must still be waiting and be
    // written now, the erased key included.
    EXPECT_TRUE(store.flush());
  }
  EXPECT_EQ(DiskStore(folder).get("changed")->size(), 50'000u);
  EXPECT_EQ(DiskStore(folder).keys(), std::vector<std::string>{"changed"});
}

TEST_F(Disk, ADamagedFileIsPutAsideAndANewOneBegun) {
  const auto file = folder / "preferences.db";
  // The empty string stands for a file that is no database at all. The other two are valid SQLite
  // files whose table has the wrong shape: one lacks the primary key, the other has no column
  // named value.
  for (auto* table : {"", "CREATE TABLE preferences(key, value)", "CREATE TABLE preferences(key PRIMARY KEY, a, b)"}) {
    fs::remove_all(folder);
    fs::create_directories(folder);
    if (*table) run(file, table);
    else std::ofstream(file) << std::string(5000, '?');
    const auto size = fs::file_size(file);
    DiskStore store(folder);
    store.set("key", "value");
    EXPECT_TRUE(store.flush()) << table;
    EXPECT_EQ(DiskStore(folder).get("key"), "value") << table;
    // The file put aside must be at least as large as before, so nothing was cut from it.
    EXPECT_GE(fs::file_size(folder / "preferences.db.damaged"), size) << table;
  }
}

TEST_F(Disk, FileLockedByAnotherProgramDoesNotStopTheGame) {
  DiskStore store(folder);
  // BEGIN IMMEDIATE takes the write lock at once, without writing anything.
  auto other = run(folder / "preferences.db", "BEGIN IMMEDIATE");
  store.set("key", "value");
  const auto start = std::chrono::steady_clock::now();
  EXPECT_FALSE(store.flush());
  EXPECT_LT(std::chrono::steady_clock::now() - start, 1s);
  other.reset();
  EXPECT_TRUE(store.flush());
}

TEST_F(Disk, FullDiskCanStillBeRead) {
  {
    DiskStore store(folder);
    store.set("acc", "an");
    ASSERT_TRUE(store.flush());
  }
  // The limit holds before the store opens, so opening must work without writing. It is lifted by
  // hand further down, and the destructor then merely sets the same limit again.
  FullDisk full;
  DiskStore store(folder);
  EXPECT_EQ(store.get("acc"), "an");
  store.set("acc", "binh");
  EXPECT_FALSE(store.flush());
  ::setrlimit(RLIMIT_FSIZE, &full.before);
  EXPECT_TRUE(store.flush());
  EXPECT_EQ(DiskStore(folder).get("acc"), "binh");
}

TEST_F(Disk, RecordsFromAPowerCutAreReadAlsoOnAFullDisk) {
  const auto cut = folder / "cut";
  DiskStore store(folder);
  store.set("acc", "an");
  ASSERT_TRUE(store.flush());
  fs::create_directories(cut);
  // Copied while the store is open, because SQLite normally merges the -wal file into the database
  // and deletes it when the last connection closes. So the record may exist only in the copied
  // -wal file.
  for (auto* part : {"preferences.db", "preferences.db-wal"}) fs::copy_file(folder / part, cut / part);
  FullDisk full;
  EXPECT_EQ(DiskStore(cut).get("acc"), "an");
}

TEST_F(Disk, DamagedPagesLoseOnlyTheirOwnRecords) {
  constexpr int count = 2000;
  const auto path = folder / "preferences.db";
  for (const bool endsEarly : {false, true}) {
    fs::remove_all(folder);
    {
      DiskStore store(folder);
      for (int i = 0; i < count; i++) store.set(text("key", 10'000 + i), std::string(100, 'v'));
      ASSERT_TRUE(store.flush());
    }
    if (endsEarly) {
      fs::resize_file(path, fs::file_size(path) - 3 * 4096);
    } else {
      std::fstream file(path, std::ios::in | std::ios::out | std::ios::binary);
      // Overwrites the 4096 bytes from offset 122,880, in the middle of the file. The other case
      // cuts 12,288 bytes off its end.
      file.seekp(30 * 4096);
      file << std::string(4096, '?');
    }
    DiskStore store(folder);
    EXPECT_TRUE(store.hasLostSettings());
    // Of 2000 records more than 1800 must remain, but not all.
    EXPECT_GT(store.keys().size(), count * 9 / 10) << endsEarly;
    EXPECT_LT(store.keys().size(), count) << endsEarly;
    store.set("key", "value");
    EXPECT_TRUE(store.flush());
    logged.clear();
    EXPECT_EQ(DiskStore(folder).get("key"), "value");
    // The second opening logs nothing, so the first one has left a sound file behind.
    EXPECT_EQ(logged, "");
  }
}

TEST_F(Disk, DataFolderIsPrivateAndDetectsASecondCopy) {
  auto first = std::make_unique<DiskStore>(folder);
  EXPECT_EQ(fs::status(folder).permissions(), fs::perms::owner_all);
  EXPECT_FALSE(first->isDataShared());
  DiskStore second(folder);
  EXPECT_TRUE(second.isDataShared());
  // Only the copy that came first closes. A mark that lasted just as long as that copy would be
  // gone now.
  first.reset();
  EXPECT_TRUE(DiskStore(folder).isDataShared())
      << "the data folder must count as shared while another copy of the program still uses it";
}

TEST_F(Disk, ASealedPasswordOpensOnlyWithItsKey) {
  DiskStore store(folder);
  const auto sealed = store.seal("mật khẩu");
  // Sealing the same text twice gives different bytes, so equal passwords cannot be recognised by
  // comparing them.
  EXPECT_NE(sealed, store.seal("mật khẩu"));
  EXPECT_EQ(DiskStore(folder).unseal(sealed), "mật khẩu");
  EXPECT_EQ(fs::status(folder / "password.key").permissions(), fs::perms::owner_read | fs::perms::owner_write);

  auto changed = sealed;
  // One flipped bit must give no password, rather than a wrong one.
  changed.back() ^= 1;
  EXPECT_EQ(store.unseal(changed), std::nullopt);
  EXPECT_EQ(store.unseal({}), std::nullopt);
  fs::remove(folder / "password.key");
  // Even the store that sealed it cannot open it now, so it does not answer from a key kept in
  // memory.
  EXPECT_EQ(store.unseal(sealed), std::nullopt);
}

TEST_F(Disk, AKeyThatCannotBeReadForAMomentIsNotReplaced) {
  DiskStore store(folder);
  const auto sealed = store.seal("mật khẩu");
  rlimit files;
  getrlimit(RLIMIT_NOFILE, &files);
  const rlimit none{0, files.rlim_max};
  // With a soft limit of 0 no further file can be opened, though the key file still exists. Files
  // that are already open keep working.
  setrlimit(RLIMIT_NOFILE, &none);
  EXPECT_EQ(store.unseal(sealed), std::nullopt);
  setrlimit(RLIMIT_NOFILE, &files);
  store.set("account", "minhan");
  EXPECT_TRUE(store.flush());
  // Had the failed read or the flush led to a new key file, this password would be lost.
  EXPECT_EQ(store.unseal(sealed), "mật khẩu");
}

TEST_F(Disk, TwoWindowsThatOpenTogetherSealWithOneKey) {
  for (int round = 0; round < 20; round++) {
    fs::remove(folder / "password.key");
    port::Bytes sealed[2];
    {
      DiskStore stores[]{DiskStore(folder), DiskStore(folder)};
      // Both stores find no key and may create one at the same time. The thread is declared after
      // the stores, so it is joined before they are destroyed.
      std::jthread other([&] { sealed[1] = stores[1].seal("một"); });
      sealed[0] = stores[0].seal("một");
    }
    for (auto& s : sealed) ASSERT_EQ(DiskStore(folder).unseal(s), "một") << round;
  }
}

TEST_F(Disk, APasswordFromAFullDiskIsSavedOnceThereIsRoom) {
  DiskStore store(folder);
  port::Bytes sealed;
  {
    FullDisk full;
    // seal() must give a result although its key cannot be stored yet. The later flush() has to
    // bring the key to the disk, or a new store could not open the password.
    sealed = store.seal("mật khẩu");
  }
  store.set("account", "minhan");
  EXPECT_TRUE(store.flush());
  EXPECT_EQ(DiskStore(folder).unseal(sealed), "mật khẩu");
}

TEST_F(Disk, FilesStayInTheirFolder) {
  DiskStore store(folder);
  // A leading slash is dropped: both names mean the same file in the folder.
  EXPECT_TRUE(store.writeFile("/buffmap", "22"));
  EXPECT_EQ(store.readFile("buffmap"), "22");
  EXPECT_FALSE(store.writeFile("../outside", "x"));
  EXPECT_FALSE(store.readFile("../../etc/passwd"));
}

TEST(Sounds, SeveralPlayAtOnceUntilAllAreStopped) {
  FakeMachine machine;
  ClientManager::initTabs();
  Sound::setEnabled(true);
  Sound::playSound(1, 0.5f);
  Sound::playSound(20, 0.8f);
  Sound::playSound(29, 0.4f);
  ASSERT_EQ(machine.audio.once_.size(), 3u);
  EXPECT_EQ(machine.audio.once_[1].volume, 0.8f);
  Sound::stopSounds();
  EXPECT_TRUE(machine.audio.once_.empty());

  ClientManager::runInTab(3, [] { Sound::playSound(1, 0.5f); });  // a background account plays no sounds
  Sound::setTheme(2, 0.8f);
  Sound::setEnabled(false);
  Sound::playSound(1, 0.5f);
  Sound::setWater(0.1f);
  // Still the three sounds from the beginning: the call in tab 3 and the one with sound turned off
  // added none.
  EXPECT_EQ(machine.audio.soundsPlayed, 3);
  EXPECT_TRUE(machine.audio.tracks.empty());
}
}  // namespace
