// Stored records: their format, the account that each belongs to, and when they are written and deleted.
#include "platform/RMS.h"

#include <gtest/gtest.h>

#include "platform/connected_server.h"
#include "platform/mGraphics.h"
#include "port/fake/machine.h"
#include "tabs/ClientManager.h"

namespace {
// Code outside runInTab() works for tab 0, so its keys start with "Pelq_TAB_0_".
class Records : public testing::Test {
 protected:
  FakeMachine machine;
  // Reads the raw text past RMS, so that a test sees the stored format and not just that a value
  // comes back.
  std::string stored(const std::string& key) { return machine.store.values[key]; }
};

TEST_F(Records, EachKindReadsBack) {
  // Bytes are signed and stored as two hexadecimal digits each: -85 is 256 - 85 = 171, or AB.
  RMS::saveRecord("a", {1, -85, -1});
  EXPECT_EQ(stored("Pelq_TAB_0_a"), "01ABFF");
  EXPECT_EQ(RMS::loadRecord("a"), Bytes({1, -85, -1}));
  // 200 doesn't fit into a signed byte and comes back as 200 - 256 = -56.
  RMS::saveInt8("n", 200);
  EXPECT_EQ(RMS::loadInt8("n"), -56);
  RMS::saveString("s", "Đá");
  EXPECT_EQ(RMS::loadString("s"), "Đá");
  RMS::deleteRecord("s");
  EXPECT_FALSE(RMS::loadString("s"));
  // -1 also stands for an absent or empty record, so a saved -1 can't be told from nothing.
  EXPECT_EQ(RMS::loadInt8("none"), -1);
  RMS::saveRecord("a", {});
  EXPECT_EQ(RMS::loadInt8("a"), -1);
}

TEST_F(Records, DamagedRecordsReadAsAbsent) {
  // Lower-case digits are read too, although saving writes upper-case ones.
  machine.store.values["Pelq_TAB_0_a"] = "0a";
  EXPECT_EQ(RMS::loadInt8("a"), 10);
  // Half a byte, a character that isn't a digit, and a text that claims five bytes but has one.
  for (auto damaged : {"0", "0G", "0005AB"}) {
    machine.store.values["Pelq_TAB_0_a"] = damaged;
    EXPECT_FALSE(RMS::loadString("a")) << damaged;
  }
  EXPECT_EQ(machine.host.logged("PARSE RMS STRING FAIL "), 2);
}

TEST_F(Records, AccountSeesItsOwnAndSharedRecords) {
  // isSound is shared by all tabs, while acc stays with tab 4. The name must match exactly:
  // issound isn't shared.
  ClientManager::runInTab(4, [] {
    RMS::saveInt8("isSound", 2);
    RMS::saveInt8("issound", 3);
    RMS::saveString("acc", "an");
  });
  // A string is its length in two bytes, then its UTF-8 bytes: 0002, then 61 6E for "an".
  EXPECT_EQ(stored("Pelq_TAB_4_acc"), "0002616E");
  EXPECT_EQ(RMS::loadInt8("isSound"), 2);
  EXPECT_EQ(RMS::loadInt8("issound"), -1);
  EXPECT_FALSE(RMS::loadString("acc"));
}

TEST_F(Records, SettingsMayBeLongButNotTooLong) {
  // 65535 is the largest length that two bytes can hold. Saving a longer string keeps the earlier
  // value.
  const std::string longest(65535, 'x');
  RMS::saveString("s", longest);
  RMS::saveString("s", longest + "y");
  EXPECT_EQ(RMS::loadString("s"), longest);
}

TEST_F(Records, APasswordIsNotReadableInTheStore) {
  RMS::saveProtectedString("pass", "secret");
  // 736563 is "sec" in the hexadecimal form of the other records.
  EXPECT_EQ(stored("Pelq_TAB_0_pass").find("736563"), std::string::npos);
  EXPECT_EQ(RMS::loadProtectedString("pass"), "secret");
  EXPECT_FALSE(RMS::loadProtectedString("none"));
}

TEST_F(Records, ABatchIsOneWriteAndAQuitLosesNothing) {
  auto& writes = machine.store.flushes;
  RMS::saveInt8("a", 1);
  RMS::savePicture("7", {1});
  // The picture causes no write of its own.
  EXPECT_EQ(writes, 1);
  RMS::beginBatch();
  RMS::beginBatch();
  for (int i = 0; i < 100; i++) RMS::saveInt8("a", i);
  // Batches nest: this ends the inner one, and the write waits for the outer one.
  RMS::endBatch();
  EXPECT_EQ(writes, 1);
  RMS::endBatch();
  EXPECT_EQ(writes, 2);
  RMS::endBatch();
  EXPECT_EQ(writes, 2);
  RMS::beginBatch();  // without an endBatch(), as when quitting is interrupted
  RMS::saveInt8("a", 7);
  RMS::beginBatch();
  // Writes despite two open batches and closes them, so the next save is written at once.
  RMS::flushAll();
  EXPECT_EQ(machine.store.written["Pelq_TAB_0_a"], "07");
  RMS::saveInt8("a", 8);
  EXPECT_EQ(machine.store.written["Pelq_TAB_0_a"], "08");
}

TEST_F(Records, OnlyALastingFailureToWriteIsReported) {
  // Moves the clock by 1.1 seconds first, because a retry right after the failure reports nothing.
  const auto isReported = [&] {
    machine.skip(1100);
    return RMS::retryFailedWrite();
  };
  for (bool isShort : {true, false}) {
    machine.store.isFull = true;
    for (int i = 0; i < 5; i++) RMS::saveInt8("a", i);
    EXPECT_FALSE(RMS::retryFailedWrite());
    machine.store.isFull = !isShort;
    // In the first round the store has room again before the retry, which then succeeds silently.
    // In the second it is still full, which is reported once.
    EXPECT_EQ(isReported(), !isShort);
    EXPECT_FALSE(isReported());
    machine.store.isFull = false;
    EXPECT_FALSE(isReported());
    // The last of the five values is written, not the first that failed.
    EXPECT_EQ(machine.store.written["Pelq_TAB_0_a"], "04");
    RMS::deleteRecord("a");
  }
  EXPECT_EQ(machine.host.logged("could not be written"), 2);
}

TEST_F(Records, SavedPicturesAreDeletedBeforeTheyFillTheDisk) {
  RMS::saveInt8("acc", 1);
  const char* names[] = {"7", "ImgEffect 7", "effauto 7"};
  for (int tab = 0; tab < 3; tab++) {
    // As if many more pictures had been saved.
    if (tab == 2) machine.store.values["pictureBytes"] = std::to_string(32 << 20);
    ClientManager::runInTab(tab, [&] { RMS::savePicture(names[tab], {1}); });
  }
  EXPECT_TRUE(RMS::loadRecord("7").empty());
  ClientManager::runInTab(1, [] { EXPECT_TRUE(RMS::loadRecord("ImgEffect 7").empty()); });
  ClientManager::runInTab(2, [] { EXPECT_EQ(RMS::loadRecord("effauto 7"), Bytes{1}); });
  EXPECT_EQ(stored("pictureBytes"), "1");
  EXPECT_EQ(RMS::loadInt8("acc"), 1);
}

TEST_F(Records, SavedPictureIsUsedOnlyForItsServerAndZoom) {
  const int zoom = mGraphics::zoomLevel;
  RMS::savePicture("7", {1});
  mGraphics::zoomLevel = zoom + 1;
  EXPECT_TRUE(RMS::loadRecord("7").empty());
  // Another zoom or server hides the picture but doesn't delete it, as the later read shows.
  mGraphics::zoomLevel = zoom;
  setConnectedServer("elsewhere:1");
  EXPECT_TRUE(RMS::loadRecord("7").empty());
  setConnectedServer("");
  EXPECT_EQ(RMS::loadRecord("7"), Bytes{1});
  RMS::clearProfile();  // the player clears the stored data
  EXPECT_TRUE(RMS::loadRecord("7").empty());
}

TEST_F(Records, ClearingTheCacheLeavesOtherTabsAlone) {
  ClientManager::runInTab(1, [] { RMS::saveInt8("TirnAuto", 1); });
  ClientManager::runInTab(2, [] {
    for (auto name : {"TirnAuto", "data", "itemVersion", "acc"}) RMS::saveInt8(name, 1);
    // Removes downloaded data and settings such as TirnAuto from this tab, but keeps acc.
    RMS::clearDataCache();
    EXPECT_EQ(RMS::loadInt8("TirnAuto"), -1);
    EXPECT_EQ(RMS::loadInt8("data"), -1);
    EXPECT_EQ(RMS::loadInt8("itemVersion"), -1);
    EXPECT_EQ(RMS::loadInt8("acc"), 1);
  });
  ClientManager::runInTab(1, [] { EXPECT_EQ(RMS::loadInt8("TirnAuto"), 1); });
}
}  // namespace
