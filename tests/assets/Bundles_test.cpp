#include <gmock/gmock.h>

#include <atomic>

#include "Headless.h"
#include "assets/AssetbundleUrlExtension.h"
#include "assets/DataUrlExtension.h"
#include "assets/Installed.h"
#include "assets/TestContent.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/StageInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/downloads/AssetbundleUrl.h"
#include "data/statics/downloads/DataUrl.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/files/Bundle.h"
#include "engine/files/Disk.h"
#include "engine/files/Resources.h"
#include "engine/motion/Skeleton.h"
#include "engine/values/Text.h"
#include "storage/AES.h"
#include "storage/KeySettings.h"

namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAre;

class Bundles : public Headless {
protected:
    using Cache = WorldMapAssetBundleManager;
    using enum Cache::EBundleStatus;

    static std::string InstallBakery() { return InstallBundle("bakery", TestContent("bundles/bakery.bundle")); }
    static std::vector<std::string> SavedFiles() { return Files::List(Files::SaveFolder()); }
    static std::string FileOf(const std::string& path) {
        return Cache::GetFilePath(path).substr(Files::SaveFolder().size() + 1);
    }
};

TEST_F(Bundles, AllThatTheBuildMakesCanBeRead) {
    InstallAllDownloads();
    for (const auto& [index, row] : Statics::Instance().assetbundle_url) {
        Cache::LoadAllAssets(row->path());  // logs what it can't read, and what is missing
        EXPECT_EQ(Cache::CheckBundleStatus(row->path()), Done) << row->id;
    }
    ASSERT_FALSE(Statics::Instance().data_url.IsEmpty());
    for (const auto& [id, row] : Statics::Instance().data_url)
        EXPECT_TRUE(DataUrlExtension::IsReadable(*row, *Files::Read(DataUrlExtension::GetFullPath(*row))))
            << row->group;
}

TEST_F(Bundles, AFolderBecomesABundleWhoseAssetsFindEachOther) {
    const std::string path = InstallBakery();
    EXPECT_EQ(Cache::CheckBundleStatus(path), IsNotLoadedMemory);
    const auto original = Cache::GetObject<Template>(path, "Bakery");
    EXPECT_EQ(Cache::CheckBundleStatus(path), Done);

    const auto bakery = original->Instantiate();
    const auto wall = bakery->GetComponent<SpriteRenderer>()->sprite;
    EXPECT_EQ(wall, Cache::GetObject<Sprite>(path, "bakery_wall"));
    const auto sheet = wall->GetTexture();
    EXPECT_EQ(sheet->Pixels()[size_t(wall->pixels.y * float(sheet->Width()) + wall->pixels.x)], 0xff0000ffu);
    EXPECT_EQ(bakery->transform->Find("Lamp")->GetComponent<SpriteRenderer>()->sprite,
              Resources::Load<Sprite>("icon_star"));
    EXPECT_EQ(bakery->GetComponentInChildren<Skeleton>()->GetData(), Cache::GetObject<SkeletonData>(path, "smoke"));
    EXPECT_EQ(Cache::GetSpriteSheetInChildren(path, "bakery").size(), 2u);

    Cache::RemoveAssetBundle(path);
    EXPECT_FALSE(wall);
    EXPECT_FALSE(original);
    EXPECT_EQ(Cache::CheckBundleStatus(path), IsNotLoadedMemory);
    EXPECT_TRUE(Cache::GetObject<Template>(path, "Bakery"));
}

TEST_F(Bundles, ScriptsBecomeOneEncryptedFile) {
    EXPECT_EQ(AES::Decrypt(TestContent("data/lua.txt"), KeySettings::Get("STORY_SCRIPTS")),
              "ScriptSet = {}\nScriptSet['arrival'] = {}\nScriptSet['arrival'].script_start = function()\n"
              "    return \"hello\"\nend\n");
    EXPECT_FALSE(Text::Contains(TestContent("data/lua.txt"), "ScriptSet"));
}

TEST_F(Bundles, LoadingOverFramesWaitsOnlyWhenThereIsSomethingToRead) {
    OpenWindow();
    const std::string path = InstallBakery();
    std::vector<Ref<Template>> answers;
    const auto ask = [&] {
        Cache::GetObjectAsync<Template>([&](Ref<Template> found) { answers.push_back(found); }, path, "Bakery");
    };
    ask();
    EXPECT_TRUE(answers.empty());
    ASSERT_TRUE(WaitUntil([&] { return !answers.empty(); }));
    ask();
    const auto bakery = Cache::GetObject<Template>(path, "Bakery");
    EXPECT_THAT(answers, ElementsAre(bakery, bakery));

    Cache::Clear();
    ask();
    Cache::Clear();
    Wait(1);
    EXPECT_EQ(answers.size(), 2u);
}

TEST_F(Bundles, AFileThatIsNoBundleGivesNothingAndGoes) {
    const std::string path = InstallBundle("bakery", TestContent("bundles/bakery.bundle").substr(0, 600));
    EXPECT_FALSE(Cache::GetObject<Sprite>(path, "bakery_wall"));
    ExpectLog(ELog::ERROR, "Assetbundle is Null : bakery.v1");
    EXPECT_EQ(Cache::CheckBundleStatus(path), Downloading);
    EXPECT_EQ(Cache::CheckBundleStatus("None"), DoesNotSetupStatics);
}

TEST_F(Bundles, HeldBytesAreWrittenAFewAtATimeFromTheSecondStageOn) {
    std::vector<std::string> paths;
    for (const char* id : {"g", "f", "e", "d", "c", "b", "a"}) {
        paths.push_back(ListBundle(id));
        EXPECT_TRUE(Cache::CachBundleFiles(paths.back(), id));
    }
    EXPECT_FALSE(Cache::CachBundleFiles(paths[0], "again"));
    EXPECT_EQ(Cache::CheckBundleStatus(paths[0]), Downloading);

    const auto progress = ServerModel::Instance().stage_info = std::make_shared<ServerDatas::StageInfo>();
    progress->current_stage = 1;
    Cache::SaveCachDataToLocal(false);
    EXPECT_TRUE(SavedFiles().empty());

    progress->current_stage = 2;
    Cache::Clear();
    Cache::SaveCachDataToLocal(false);
    for (size_t i = 0; i < paths.size(); ++i) {
        EXPECT_EQ(Cache::HasCachedFile(paths[i]), i < 5) << i;
        EXPECT_EQ(Cache::HasMemoryCache(paths[i]), i >= 5) << i;
    }
    EXPECT_EQ(Files::Read(Cache::GetFilePath(paths[0])), "g");
    EXPECT_FALSE(Cache::CheckCachDataDownloadDone());
}

TEST_F(Bundles, OnASmallDiskTheyLeaveRoomForThePlayersProgress) {
    constexpr std::uint64_t MEGABYTE = 1 << 20;
    (ServerModel::Instance().stage_info = std::make_shared<ServerDatas::StageInfo>())->current_stage = 2;
    const std::string path = ListBundle("bakery");
    const auto isWritten = [&](std::uint64_t free, bool isAwaited) {
        Cache::RemoveFiles(path);
        Cache::CachBundleFiles(path, std::string(MEGABYTE, ' '));
        Disk::PretendFreeSpace(free);
        const bool isDone = Cache::SaveCachDataToLocal(isAwaited);
        EXPECT_EQ(Cache::HasCachedFile(path), isDone);
        EXPECT_EQ(Cache::HasMemoryCache(path), !isDone) << "what isn't written stays usable";
        return isDone;
    };
    EXPECT_TRUE(isWritten(100 * MEGABYTE, false));
    EXPECT_FALSE(isWritten(5 * MEGABYTE, false));
    EXPECT_TRUE(isWritten(5 * MEGABYTE, true)) << "the player can't go on without it";
    EXPECT_FALSE(isWritten(MEGABYTE + 1000, true));
}

TEST_F(Bundles, ANewVersionReplacesTheOldFileOnlyOnceItIsWritten) {
    const std::string other = InstallBundle("other", "other"), old = InstallBundle("town", "old");
    Files::Write(Files::SaveFolder() + "/123.dat", "not a bundle's");
    const std::string fresh = ListBundle("town", 10, 12);
    EXPECT_EQ(FileOf(fresh), Text::From(Text::Hash("town.v12")) + ".v12");

    Files::MakeFolder(Cache::GetFilePath(fresh) + ".new");  // no file can be written in its place
    EXPECT_FALSE(Cache::SaveFile(fresh, "new"));
    EXPECT_TRUE(Cache::HasCachedFile(old));
    Files::RemoveFolder(Cache::GetFilePath(fresh) + ".new");

    std::atomic<bool> isSaved = false;
    Cache::Co_SaveFileAsync(fresh, "new", [&] {
        isSaved = true;
        isSaved.notify_one();
    });
    isSaved.wait(false);
    EXPECT_THAT(SavedFiles(), UnorderedElementsAre(FileOf(other), FileOf(fresh), "123.dat"));
}

TEST_F(Bundles, TheRowForTheNewestClientCountsAndRanksMakeTheList) {
    const struct {
        const char *id, *minVersion;
        int order;
    } rows[] = {
        {"world1", "1.2.0", 20}, {"world1", "1.10.0", 1000000}, {"world1", "1.10.0", 0}, {"x", "", -1}, {"y", "", 3}};
    AssetbundleUrlExtension::Table table;
    for (const auto& [id, minVersion, order] : rows) {
        const auto row = table.Set(table.Count(), std::make_shared<ServerStatics::AssetbundleUrl>());
        row->id = id, row->min_version = minVersion, row->order = order;
    }
    EXPECT_EQ(AssetbundleUrlExtension::Get(table, "world1"), table[1]);
    EXPECT_FALSE(AssetbundleUrlExtension::Get(table, "World1"));
    EXPECT_THAT(AssetbundleUrlExtension::GetList(table), ElementsAre(table[4], table[0], table[1]));
}

TEST_F(Bundles, ADataFileReplacesThoseOfItsOwnGroup) {
    for (const char* name : {"a.tiled", "b.tiled_2", "c.summer_tiled"})
        Files::Write(Files::SaveFolder() + "/" + name, "");
    ServerStatics::DataUrl row;
    row.group = "tiled", row.url = "a";
    const std::string name = "0cc175b9c0f1b6a831c399e269772661.tiled";

    Files::MakeFolder(Files::SaveFolder() + "/" + name + ".new");
    EXPECT_FALSE(DataUrlExtension::WriteFile(row, "map"));
    EXPECT_THAT(SavedFiles(), ElementsAre("a.tiled", "b.tiled_2", "c.summer_tiled"));
    Files::RemoveFolder(Files::SaveFolder() + "/" + name + ".new");
    EXPECT_TRUE(DataUrlExtension::WriteFile(row, "map"));
    EXPECT_THAT(SavedFiles(), ElementsAre(name, "b.tiled_2", "c.summer_tiled"));
}

}  // namespace
