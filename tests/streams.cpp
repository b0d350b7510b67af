// Reading and writing message bodies, also short and damaged ones.
#include <gtest/gtest.h>

#include "net/Message.h"
#include "platform/DataInputStream.h"
#include "platform/KavroUtil.h"
#include "platform/myWriter.h"

namespace {
// Takes ints so that a test can write a byte as 0xFF. The iterator constructor converts them one
// by one to signed bytes, where 0xFF becomes -1.
myReader reader(std::initializer_list<int> bytes) { return myReader(Bytes(bytes.begin(), bytes.end())); }

TEST(Streams, WrittenValuesAreReadBack) {
  myWriter w;
  w.writeByte(-128);
  w.writeUnsignedByte(255);
  w.writeBoolean(true);
  w.writeShort(-2);
  w.writeUnsignedShort(65534);
  w.writeInt(-2147483648LL);
  w.writeLong(INT64_MIN + 5);
  w.writeUTF("Đánh quái");
  w.writeUTF("");
  // Keeps the low 16 bits: 70000 is 0x11170, so readShort finds 0x1170 (4464) below.
  w.writeShortInt(70000);
  for (int i = 0; i < 5000; i++) w.writeByte(i);
  myReader r(w.toByteArray());
  EXPECT_EQ(r.readByte(), -128);
  EXPECT_EQ(r.readUnsignedByte(), 255);
  EXPECT_TRUE(r.readBoolean());
  EXPECT_EQ(r.readShort(), -2);
  EXPECT_EQ(r.readUnsignedShort(), 65534);
  EXPECT_EQ(r.readInt(), INT32_MIN);
  EXPECT_EQ(r.readLong(), INT64_MIN + 5);
  EXPECT_EQ(r.readUTF(), "Đánh quái");
  EXPECT_EQ(r.readUTF(), "");
  EXPECT_EQ(r.readShort(), 0x1170);
  // The argument is no limit: 5000 bytes are read after the mark, and reset still goes back to it.
  r.mark(99);
  for (int i = 0; i < 5000; i++) ASSERT_EQ(r.readByte(), std::int8_t(i));
  EXPECT_EQ(r.available(), 0);
  r.reset();
  EXPECT_EQ(r.available(), 5000);
}

TEST(Streams, AtTheEndNarrowReadsGiveZeroAndWideOnesFail) {
  EXPECT_EQ(reader({}).readByte(), 0);
  EXPECT_FALSE(reader({}).readBoolean());
  EXPECT_FALSE(reader({0xFF}).readBoolean());
  EXPECT_THROW(reader({1}).readShort(), EndOfData);
  EXPECT_THROW(reader({1, 2, 3}).readInt(), EndOfData);
  EXPECT_THROW(reader({1, 2, 3, 4, 5, 6, 7}).readLong(), EndOfData);
  EXPECT_EQ(reader({0, 5, 'a', 'b', 'c'}).readUTF(), "abc");
  EXPECT_THROW(reader({0x80, 0, 'a'}).readUTF(), std::runtime_error);
  EXPECT_EQ(reader({0, 2, 'a', 0xFF}).readUTF(), "a\uFFFD");

  auto r = reader({7, 8});
  Bytes three(3, 9);
  // The result is the size of the target although two bytes were left. The third byte, 9 before
  // the call, is overwritten with 0.
  EXPECT_EQ(r.readInto(three), 3);
  EXPECT_EQ(three, Bytes({7, 8, 0}));
}

TEST(Streams, ByteArrayIsPaddedIfShortAndEmptyIfItsLengthIsImpossible) {
  const auto array = [](std::initializer_list<int> bytes) {
    auto r = reader(bytes);
    return KavroUtil::readByteArrayFrom(r);
  };
  EXPECT_EQ(array({0, 0, 0, 2, 7, 8, 9}), Bytes({7, 8}));
  EXPECT_EQ(array({0, 0, 0, 3, 7}), Bytes({7, 0, 0}));
  // The first four bytes are the length, high byte first. Here it is -1, and in the next case
  // 2147483647, which must not lead to an allocation of that size. A length of 3 with one byte
  // left is still padded.
  EXPECT_TRUE(array({0xFF, 0xFF, 0xFF, 0xFF, 7}).empty());
  EXPECT_TRUE(array({0x7F, 0xFF, 0xFF, 0xFF, 7}).empty());
  EXPECT_TRUE(array({0, 0}).empty());
}

TEST(Streams, CommandsAreSignedBytesHoweverTheyAreGiven) {
  // Values above 127 wrap into the signed range: 228 - 256 = -28, and 132 - 256 = -124.
  EXPECT_EQ(Message(228).command, -28);
  EXPECT_EQ(Message(132).command, -124);
  EXPECT_TRUE(Message(1).getData().empty());
  DataInputStream stream(Bytes{-128, -128});
  EXPECT_EQ(stream.read(), 128);
  EXPECT_EQ(stream.readByte(), -128);
}
}  // namespace
