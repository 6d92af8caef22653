#include <sstream>

#include "Headless.h"
#include "core/DynamicTexture.h"
#include "core/bytes/Base64.h"
#include "core/bytes/QORStream.h"
#include "core/bytes/QORZip.h"
#include "core/json/JSONUtil.h"
#include "core/json/JsonObject.h"
#include "core/json/JsonParseObject.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Files.h"

namespace {

class Formats : public Headless {};

TEST_F(Formats, AStreamWritesLittleEndianAndReadsItBack) {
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

TEST_F(Formats, AStreamRefusesWhatWouldNotReadBack) {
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

TEST_F(Formats, SlicesAreZippedAndBytesEncoded) {
    const std::string packed = QORZip::Compress("..abcd..", 2, 4);
    EXPECT_EQ(packed.substr(0, 4), "BZh4");
    EXPECT_EQ(QORZip::Compress(std::string(1000, 'a'), 0, 1000).substr(0, 4), "BZh9");
    EXPECT_EQ(QORZip::Decompress("x" + packed + "y", 1, packed.size()), "abcd");
    EXPECT_FALSE(QORZip::Decompress(packed, 0, packed.size() - 5));
    EXPECT_THROW(QORZip::Compress("ab", 1, 2), std::out_of_range);
    EXPECT_EQ(Base64::Encode("abc"), "YWJj");
    EXPECT_EQ(Base64::DecodeString("/w=="), "\uFFFD");
}

struct KitchenSettings : JsonObject {
    bool isOpen = false;
    int ovens = 0;
    float heat = 0;
    std::optional<std::string> cook;
    std::vector<int> trays;
    int timesRead = 0;

    void Describe(Fields& field) override { FIELDS(field, isOpen, ovens, heat, cook, trays); }
    void OnAfterDeserialize() override { ++timesRead; }
};

TEST_F(Formats, SettingsSurviveTheirFile) {
    KitchenSettings written, read;
    ASSERT_TRUE(written.FromJson(R"({"isOpen": true, "ovens": 2, "cook": "Pibbo \"P\"", "trays": [1, 2]})"));
    const std::string path = Files::SaveFolder() + "/new/kitchen.json";
    EXPECT_FALSE(read.FromFile(path));
    ASSERT_TRUE(written.ToFile(path));
    ASSERT_TRUE(read.FromFile(path));
    EXPECT_EQ(read.cook, "Pibbo \"P\"");
    EXPECT_EQ(read.trays, written.trays);
    EXPECT_EQ(Json::Parse(*read.ToJson(true)).WriteCompact(), written.ToJson());

    EXPECT_FALSE(read.FromJson("{ovens"));
    ExpectLog(ELog::ERROR, "{ovens");
    EXPECT_EQ(read.ovens, 2);
    EXPECT_EQ(read.timesRead, 1);
}

TEST_F(Formats, RecordsGoToTabSeparatedLinesAndBack) {
    KitchenSettings written, read;
    written.FromJson(R"({"isOpen": true, "ovens": 5, "heat": 1.5, "trays": [1]})");
    const std::string lines = JsonParseObject::ToStringTab(written);
    EXPECT_EQ(lines, "isOpen\tovens\theat\tcook\ttrays\t\nTrue\t5\t1.5\t\t[1]\t\n");
    JsonParseObject::ParseFromTsv(Text::Split(lines, '\n'), read);
    EXPECT_EQ(JsonParseObject::EncodeToJsonClass(read).WriteCompact(),
              R"({"isOpen":true,"ovens":5,"heat":1.5,"cook":""})");
    EXPECT_EQ(JsonParseObject::EncodeToDictionary(read).Get("ovens", "absent"), "");

    for (const char* faulty : {"isOpen\tisOpen\ntrue\ttrue", "isOpen\tovens\ntrue", "isOpen\ntrue", "isOpen\nyes"})
        EXPECT_THROW(JsonParseObject::ParseFromTsv(Text::Split(faulty, '\n'), read), std::runtime_error) << faulty;

    const Json json = Json::Parse(R"({"at": {"x": 1, "y": 2, "z": 3}})");
    EXPECT_EQ(JSONUtil::GetVector2(json, "at"), Vector2(1, 2));
    EXPECT_EQ(JSONUtil::GetInt(json, "absent"), -1);
    EXPECT_EQ(JSONUtil::GetFloat(json, "absent"), 0.5f);
}

TEST_F(Formats, AnAtlasPacksWhatFitsAndKeepsItsPixels) {
    const auto plain = [](const char* name, int width, int height, uint32_t color) -> const Texture& {
        const auto picture = Texture::Create(width, height);
        picture->SetPixels(0, 0, width, height, std::vector(width * height, color));
        picture->name = name;
        return *picture;
    };
    DynamicTexture atlas(256, 256, 2);
    atlas.SetTexture(plain("a", 96, 96, 0xff0000ff));
    atlas.SetTexture(plain("b", 196, 116, 0xff00ff00));
    atlas.SetTexture(plain("wide", 246, 86, 0xffff0000));
    atlas.SetTexture(plain("a", 4, 4, 0xffffffff));
    EXPECT_EQ(atlas.GetSprite("a")->pixels, Rect(0, 0, 100, 100));
    EXPECT_EQ(atlas.GetSprite("b")->pixels, Rect(0, 100, 200, 120));
    EXPECT_FALSE(atlas.GetSprite("wide"));

    const auto& pixels = atlas.sheet()->GetTexture()->Pixels();
    EXPECT_EQ(pixels[2 * 256 + 2], 0xff0000ff);
    EXPECT_EQ(pixels[101 * 256 + 2] >> 24, 0u);
    EXPECT_EQ(pixels[217 * 256 + 197], 0xff00ff00);
    EXPECT_EQ(pixels[217 * 256 + 198] >> 24, 0u);
}

}  // namespace
