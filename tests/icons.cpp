// Icons and other pictures that come from the server, because the program hasn't got them.
#include <gtest/gtest.h>

#include "net/Connection.h"
#include "platform/Image.h"
#include "platform/RMS.h"
#include "platform/mGraphics.h"
#include "png.h"
#include "rig.h"
#include "server_role.h"
#include "tabs/ClientManager.h"
#include "world/SmallImage.h"
#include "world/monsters/Mob.h"
#include "world/monsters/MobTemplate.h"

namespace {
constexpr int iconId = 31234;

// Draws one icon in tab 2 and plays the server through Peer, so the tests can check which account
// requests the icon, whose answer is accepted and where it is stored. A test connects its tabs
// first and then draws frames, because drawing the missing icon is what leads to the request.
struct Icons : testing::Test {
  FakeMachine machine;
  Peer peer;
  mGraphics g;

  Icons() {
    // With zoom 1, a picture's pixels match the screen's. The 2 by 2 picture drawn at 0, 0 covers
    // pixel (1, 1) but not (2, 2), which the tests use to see that it has the right size.
    mGraphics::zoomLevel = 1;
    machine.host.size = {64, 64};
    ClientManager::initTabs();
    RMS::saveRecord("tirn_image", Bytes{0, 0});  // no icon is in a sprite sheet, so each is a picture of its own
    SmallImage::reloadTable();
  }
  ~Icons() override {
    // The members are destroyed after this body, so the connections must be closed and their
    // threads finished while machine and peer still exist.
    for (int tab : {0, 2}) Session_ME::Get(tab)->close();
    Connection::waitForThreads(2000);
  }
  Peer::Link connect(int tab) {
    Session_ME::Get(tab)->connect("127.0.0.1", peer.port());
    return peer.accept();
  }
  // A frame draws the icon as tab 2, moves the clock on by 16 ms and lets pending work finish.
  // Sixty frames are therefore 0.96 seconds of the fake clock.
  void drawFrames(int count) {
    for (int i = 0; i < count; i++) {
      machine.painter.begin(machine.host.size);
      ClientManager::runInTab(2, [&] { SmallImage::drawSmallImage(g, iconId, 0, 0, 0, 0); });
      machine.host.clock.advance(0.016, [] {});
      SmallImage::update();
      machine.settle();
    }
  }
  static Bytes picture() { return png({2, 2}); }
};

TEST_F(Icons, AreRequestedOnceAMinuteByTheAccountThatNeedsThem) {
  auto first = connect(0), third = connect(2);
  drawFrames(60);
  const auto request = third.nextRequest();
  EXPECT_TRUE(request.is(Cmd::SmallImage));
  auto body = request.reader();
  // One byte stands before the icon's id and has to be read first.
  body.readByte();
  EXPECT_EQ(body.readInt(), iconId);

  drawFrames(30);
  // The two batches of 30 frames last 0.48 seconds each, so 0.48 + 59 + 0.48 = 59.96 seconds pass
  // after the first request was read. That is just under the minute, and a second request must not
  // have been sent yet.
  machine.skip(59'000);
  drawFrames(30);
  ClientManager::runInTab(2, [&] { EXPECT_TRUE(requestsOf(third).empty()); });
  machine.skip(1'000);
  drawFrames(60);
  EXPECT_TRUE(third.nextRequest().is(Cmd::SmallImage));
  // Tab 0 is connected too but never draws the icon, so it must not have sent a request for it.
  ClientManager::runInTab(0, [&] { EXPECT_TRUE(requestsOf(first).empty()); });
}

TEST_F(Icons, ComeFromTheServerAndStayInTheRecordsOfTheirTab) {
  auto link = connect(2);
  drawFrames(60);
  const auto send = [](int tab) { ClientManager::runInTab(tab, [] { SmallImage::onServerImage(iconId, picture()); }); };
  send(0);  // account 0 hasn't requested the icon
  drawFrames(5);
  EXPECT_EQ(machine.pixel(1, 1), 0);
  send(2);
  drawFrames(5);
  EXPECT_EQ(machine.pixel(1, 1), 0xFFFFFF);
  EXPECT_EQ(machine.pixel(2, 2), 0);
  ClientManager::runInTab(2, [] { EXPECT_EQ(RMS::loadRecord(std::to_string(iconId)), picture()); });
  // Outside tab 2 the same record name finds nothing, which shows that the tabs don't share their
  // records.
  EXPECT_TRUE(RMS::loadRecord(std::to_string(iconId)).empty());

  // The icon has now been unused for just over three minutes, so purgeUnused may drop it from
  // memory. The server sends no picture again, so the white pixel afterwards can come only from
  // the record.
  machine.skip(180'001);
  SmallImage::purgeUnused();
  drawFrames(60);  // the icon is loaded from its record again
  EXPECT_EQ(machine.pixel(1, 1), 0xFFFFFF);
}

// One account floods the program with pictures of three kinds that nobody has requested. They must
// neither be stored as records nor become usable, and must not spoil the later regular request of
// another account.
TEST(AllPictures, AreIgnoredIfTheyWereNotRequested) {
  Rig rig;
  auto &other = rig.play(0), &greedy = rig.play(1, "Sasuke");
  // Templates for all 50 ids must exist, otherwise hasImages could be false merely because there
  // was no monster to give the pictures to.
  Mob::arrMobTemplate = Array<Ref<MobTemplate>>(50);
  for (auto& t : Mob::arrMobTemplate) t = make<MobTemplate>();
  const auto picture = png({8, 8});
  const auto write = [&](myWriter& w) { w.writeInt(picture.size()), w.writeBytes(picture); };
  // The id is captured by value because the returned function outlives this call; write is
  // captured by reference and lives until the end of the test.
  const auto icon = [&](int id) { return [&write, id](myWriter& w) { w.writeInt(id), write(w); }; };
  const auto records = rig.machine.store.values.size();
  for (int id = 0; id < 300; id++) greedy.send(Cmd::SmallImage, icon(iconId + id));
  for (int id = 0; id < 50; id++)
    greedy.send(Cmd::MobPictures, [&](myWriter& w) {
      w.writeShort(id), w.writeByte(0), w.writeByte(1), write(w), w.writeByte(0), w.writeInt(0);
    });
  for (int id = 0; id < 20; id++)
    greedy.send(Cmd::EffectData, [&](myWriter& w) { w.writeByte(1), w.writeShort(id), write(w); });
  rig.run(2);
  EXPECT_EQ(rig.machine.store.values.size(), records);
  for (int id = 0; id < 50; id++) EXPECT_FALSE(Mob::hasImages(id));
  for (int id = 0; id < 300; id++) EXPECT_EQ(SmallImage::getHeightOf(iconId + id), 0);

  EXPECT_FALSE(SmallImage::isReady(iconId));
  rig.run(1);
  // Account 0 has now requested the icon by itself, so the same picture that was ignored in the
  // flood must be accepted from its connection.
  EXPECT_FALSE(requestsOf(other, Cmd::SmallImage).empty());
  other.send(Cmd::SmallImage, icon(iconId));
  rig.until([] { return SmallImage::isReady(iconId); });
}
}  // namespace
