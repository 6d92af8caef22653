#include <sstream>

#include "Headless.h"
#include "core/bytes/Base64.h"
#include "core/bytes/QORStream.h"
#include "core/bytes/QORZip.h"

namespace {

TEST(Bytes, AStreamWritesLittleEndianAndReadsItBack) {
    QORStream stream;
    stream.WriteInt32(1);
    stream.WriteFloat(1);
    stream.WriteInt16(-2);
    stream.WriteUTF("abc");
    stream.WriteUTF("가", 1);
    stream.WriteUTF("a", 3);
    stream.WriteInt64(INT64_MIN);
    EXPECT_EQ(Crypto::ToHex(stream.bytes()), "010000000000803ffeff030061626303eab08001000000610000000000000080");

    stream.SetPosition(0);
    EXPECT_EQ(stream.ReadInt32(), 1);
    EXPECT_EQ(stream.ReadFloat(), 1);
    EXPECT_EQ(stream.PeekUInt16(), 0xfffe);
    EXPECT_EQ(stream.ReadInt16(), -2);
    EXPECT_EQ(stream.ReadUTF(), "abc");
    EXPECT_EQ(stream.ReadUTF(1), "가");
    EXPECT_EQ(stream.ReadUTF(4), "a");
    EXPECT_EQ(stream.ReadInt64(), INT64_MIN);

    QORStream copy;
    copy.SetPosition(1);
    copy.WriteBytes(stream, 12, 3);
    copy.SetPosition(2);
    copy.WriteByte('x');
    EXPECT_EQ(copy.bytes(), std::string("\0axc", 4));
    EXPECT_EQ(stream.ToString(), "QORStream(position: 32, length: 32)");
}

TEST(Bytes, AStreamRefusesWhatWouldNotReadBack) {
    QORStream growing;
    EXPECT_THROW(growing.WriteUTF(std::string(256, 'a'), 1), std::runtime_error);
    EXPECT_THROW(growing.WriteUTF(std::string(32768, 'a')), std::runtime_error);
    EXPECT_EQ(growing.length(), 0);

    QORStream fixed("abc");
    EXPECT_THROW(fixed.WriteInt32(1), std::runtime_error);
    EXPECT_THROW(fixed.ReadInt32(), std::runtime_error);
    EXPECT_EQ(fixed.bytesAvailable(), 0);
    EXPECT_EQ(fixed.bytes(), "abc");
    fixed.Close();
    EXPECT_THROW(fixed.ReadByte(), std::runtime_error);

    for (const char* damaged : {"\xff\xff", "\x05\x01xy"})
        EXPECT_THROW(QORStream(damaged).ReadUTF(), std::runtime_error);
    EXPECT_THROW(QORStream(std::make_unique<std::stringbuf>("a"), false).WriteByte(1), std::runtime_error);
}

TEST(Bytes, SlicesAreZippedAndBytesEncoded) {
    const std::string packed = QORZip::Compress("..abcd..", 2, 4);
    EXPECT_EQ(packed.substr(0, 4), "BZh4");
    EXPECT_EQ(QORZip::Compress(std::string(1000, 'a'), 0, 1000).substr(0, 4), "BZh9");
    EXPECT_EQ(QORZip::Decompress("x" + packed + "y", 1, packed.size()), "abcd");
    EXPECT_FALSE(QORZip::Decompress(packed, 0, packed.size() - 5));
    EXPECT_THROW(QORZip::Compress("ab", 1, 2), std::out_of_range);
    EXPECT_EQ(Base64::Encode("abc"), "YWJj");
    EXPECT_EQ(Base64::DecodeString("/w=="), "\uFFFD");
}

}  // namespace
