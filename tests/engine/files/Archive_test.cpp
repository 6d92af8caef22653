#include "engine/files/Archive.h"

#include "Headless.h"
#include "engine/files/Files.h"

static std::string PictureBytes(std::size_t length) {
    std::string noise;
    for (std::uint32_t seed = 1; noise.size() < length; seed = seed * 1664525 + 1013904223)
        noise += static_cast<char>(seed >> 24);
    return noise;
}

static const std::vector<Archive::Asset> ASSETS = {{"Sprite", "icon_B", PictureBytes(500)},
                                                   {"sprite", "icon_a", ""},
                                                   {"text", "icon_b", std::string(5000, 'x')},
                                                   {"text", "한글", "short"}};

using ArchiveTest = Headless;

TEST_F(ArchiveTest, GivesAssetsByKindAndName) {
    const std::string bytes = *Archive::Pack(ASSETS);
    const std::string path = Files::SaveFolder() + "/a.v1";
    Files::Write(path, bytes);
    for (const auto& archive : {Archive::FromBytes(bytes), Archive::Open(path)}) {
        ASSERT_TRUE(archive);
        ASSERT_EQ(archive->Entries().size(), ASSETS.size());
        for (std::size_t i = 0; i < ASSETS.size(); ++i) {
            EXPECT_EQ(archive->Entries()[i].name, ASSETS[i].name);
            EXPECT_EQ(archive->Read(ASSETS[i].kind, ASSETS[i].name), ASSETS[i].bytes);
        }
        EXPECT_EQ(archive->Read("SPRITE", "ICON_b"), ASSETS[0].bytes);
        EXPECT_TRUE(archive->Has("TEXT", "Icon_B"));
        EXPECT_FALSE(archive->Has("text", "icon_a"));
        EXPECT_EQ(archive->Read("text", "icon_a"), std::nullopt);
    }
    EXPECT_EQ(Archive::Pack({{"text", "a", "1"}, {"Text", "A", "2"}}), std::nullopt);
    EXPECT_TRUE(Archive::FromBytes(*Archive::Pack({}))->Entries().empty());
}

TEST_F(ArchiveTest, NeverGivesDamagedAssets) {
    const std::string bytes = *Archive::Pack(ASSETS);
    for (std::size_t i = 0; i < bytes.size(); ++i) {
        std::string damaged = bytes;
        damaged[i] ^= 0x10;
        const auto archive = Archive::FromBytes(damaged);
        for (const auto& [kind, name, content] : ASSETS)
            if (const auto read = archive ? archive->Read(kind, name) : std::nullopt) EXPECT_EQ(read, content) << i;
        if (const auto cut = Archive::FromBytes(bytes.substr(0, i))) ADD_FAILURE() << "opened with " << i << " bytes";
    }
    EXPECT_FALSE(Archive::Open(Files::SaveFolder() + "/missing"));
    EXPECT_FALSE(Archive::Open(Files::SaveFolder()));
}

// Downloads that contain this text count as failed.
TEST_F(ArchiveTest, HoldsNoStorageError) {
    const std::string error = "<Error>";
    const std::vector<Archive::Asset> assets = {
        {"text", error, error + "<Code>"}, {"a", "b", "<Err"}, {"c", "d", "or>"}};
    const std::string bytes = *Archive::Pack(assets);
    EXPECT_EQ(bytes.find(error), std::string::npos);
    const auto archive = Archive::FromBytes(bytes);
    ASSERT_TRUE(archive);
    for (const auto& [kind, name, content] : assets) EXPECT_EQ(archive->Read(kind, name), content);
}
