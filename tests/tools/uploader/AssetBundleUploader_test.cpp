/*
 * Compares local bundles with those in pretend buckets and uploads the differences, all on folders
 * in a temporary place. The fixture writes three local bundles and hands the uploader a
 * WatchedStorage, which notes the uploads and fails at a chosen key. Compare fills Found() with
 * the missing and changed bundles of each bucket; Upload then sends the named ones and gives the
 * outcome as a word. Both wait for the uploader, as answers may come later through the main
 * thread. The last test tries FolderStorage by itself.
 */
#include "tools/uploader/AssetBundleUploader.h"

#include <gmock/gmock.h>

#include "Headless.h"
#include "engine/MainThread.h"
#include "engine/files/Files.h"
#include "engine/objects/Scene.h"
#include "tools/uploader/FolderStorage.h"
#include "ui/popup/PopupManager.h"

using namespace AWSUploader;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Keeps a record of what is sent, and fails where it is told to.
struct WatchedStorage : FolderStorage {
    using FolderStorage::FolderStorage;

    void List(const std::string& bucket, const std::string& prefix, const std::string& page,
              std::function<void(std::optional<Page>)> onListed) override {
        if (fails != "list") return FolderStorage::List(bucket, prefix, page, onListed);
        // The failure is posted and not given at once, so the uploader gets it after List has
        // returned, as it would from a real service.
        MainThread::Post([=] { onListed(std::nullopt); });
    }
    void Get(const std::string& bucket, const std::string& key,
             std::function<void(std::optional<std::string>)> onFetched) override {
        if (fails != key) return FolderStorage::Get(bucket, key, onFetched);
        MainThread::Post([=] { onFetched(std::nullopt); });
    }
    void Put(Upload upload, std::function<void(bool)> onStored) override {
        // Noted before the fault is looked at, so failed uploads are in the record too.
        sent.push_back(upload.bucket + ":" + upload.key);
        if (fails != upload.key) return FolderStorage::Put(std::move(upload), onStored);
        MainThread::Post([=] { onStored(false); });
    }

    // Static, because the uploader makes its clients itself and the tests hold none of them; the
    // fixture has to clear both for each test.
    static inline std::string fails;  // "list", or a key
    static inline std::vector<std::string> sent;
};

class BundleUploads : public Headless {
protected:
    BundleUploads() {
        WatchedStorage::fails.clear();
        WatchedStorage::sent.clear();
        const std::string content = Files::ContentFolder(), made = content + "/../build/content";
        project = Files::TemporaryFolder() + "/project/";
        Files::MakeFolder(project + "content");
        Files::UseContentFolders({project + "content", content, made});
        uploader = GameObject::Create("Uploader")->AddComponent<AssetBundleUploader>();
        uploader->createClient = [this](const AWSSettings&) {
            return std::make_unique<WatchedStorage>(project + "build/storage");
        };
        uploader->InitSettings("built");
        for (const auto& [bundle, checksum] : {std::pair("map/hill", "7"), {"quay", "8"}, {"shop", "9"}})
            Write(project + "built/pc/" + bundle, checksum);
    }
    // The content folders are global and would otherwise still point into this test's project
    // during the next one.
    ~BundleUploads() override { Files::UseContentFolders({}); }

    static void Write(const std::string& path, const std::string& checksum) {
        // The content repeats the checksum, so a stored file tells which version it is.
        Files::Write(path, "bundle " + checksum);
        Files::Write(path + ".manifest", "Version: 1\nCRC: " + checksum + "\r\nHashes:\n");
    }
    static AWSSettings Bucket(const std::string& name, const std::string& path, bool isLive = false) {
        return {"here", "hidden", "me", name, path, isLive};
    }
    void Compare(const std::vector<AWSSettings>& buckets, bool checkOnly = true) {
        uploader->Sync("pc", buckets, checkOnly);
        ASSERT_TRUE(WaitUntil([this] { return !uploader->IsBusy(); }));
    }
    std::string Upload(const AssetBundleUploader::Names& names) {
        std::string result;
        uploader->ApplyModifiedAssets([&](bool isSuccess) { result = isSuccess ? "arrived" : "failed"; }, names);
        EXPECT_TRUE(WaitUntil([&] { return !result.empty(); }));
        return result;
    }
    std::string Stored(const std::string& path) const {
        return Files::Read(project + "build/storage/" + path).value_or("none");
    }

    std::string project;
    Ref<AssetBundleUploader> uploader;
};

}  // namespace

TEST_F(BundleUploads, WhatIsMissingOrHasChangedGoesToEachFolderAndIsTheSameTheNextTime) {
    // Against the local 7, 8 and 9, quay differs (1 and 8), shop agrees (9 and 9) and map/hill is
    // absent. gone exists only in the bucket and counts as neither missing nor changed.
    Write(project + "build/storage/test/new/pc/quay", "1");
    Write(project + "build/storage/test/new/pc/shop", "9");
    Write(project + "build/storage/test/new/pc/gone", "5");
    const std::vector buckets{Bucket("test", "new"), Bucket("players", "game/v2", true)};
    const Log::Recorder log;
    Compare(buckets);
    EXPECT_THAT(uploader->Found().Get("test").missing, ElementsAre("map/hill"));
    EXPECT_THAT(uploader->Found().Get("test").changed, ElementsAre("quay"));
    EXPECT_THAT(uploader->Found().Get("players").missing, ElementsAre("map/hill", "quay", "shop"));
    EXPECT_TRUE(log.Has(ELog::WARNING,
                        "addKeyLog : [추가가 필요한 번들]\n\n  서버 : test\n    map/hill\n\n  서버 : players\n"));
    EXPECT_TRUE(log.Has(ELog::WARNING, "    quay\n\n  서버 : players\n    없음\n\n")) << log.Text();

    EXPECT_EQ(Upload({"map/hill", "quay", "shop"}), "arrived");
    // A manifest follows its bundle, so that the checksum doesn't arrive before the content it
    // speaks for.
    EXPECT_THAT(std::vector(WatchedStorage::sent.begin(), WatchedStorage::sent.begin() + 3),
                ElementsAre("test:new/pc/map/hill", "test:new/pc/map/hill.manifest", "test:new/pc/quay"));
    EXPECT_EQ(Stored("players/game/v2/pc/map/hill"), "bundle 7");
    EXPECT_TRUE(log.Has(ELog::LOG, "Apply : 0 Remain") && log.Has(ELog::WARNING, "Apply Complete!"));

    Compare(buckets);
    for (const auto& [bucket, found] : uploader->Found())
        EXPECT_TRUE(found.isKnown && found.missing.empty() && found.changed.empty()) << bucket;
    // "hidden" stands in the settings of both buckets and must not reach the log.
    EXPECT_FALSE(log.Has(ELog::LOG, "hidden") || log.Has(ELog::WARNING, "hidden"));
}

TEST_F(BundleUploads, TheLocalFolderMayHaveSlashesAtBothEnds) {
    for (const char* folder : {"built/", "/built", "./built//"}) {
        uploader->InitSettings(folder);
        Compare({Bucket("test", "new")});
        EXPECT_THAT(uploader->Found().Get("test").missing, ElementsAre("map/hill", "quay", "shop")) << folder;
    }
}

TEST_F(BundleUploads, AFailureIsReported) {
    const Log::Recorder log;
    Compare({Bucket("test", "new")}, false);
    // When the bundle fails its manifest is held back, but shop, next in the list, is still sent.
    WatchedStorage::fails = "new/pc/quay";
    EXPECT_EQ(Upload({"quay", "shop"}), "failed");
    EXPECT_EQ(Stored("test/new/pc/quay.manifest"), "none") << "the next comparison would take the bundle as there";
    EXPECT_EQ(Stored("test/new/pc/shop"), "bundle 9");
    WatchedStorage::fails.clear();

    WatchedStorage::sent.clear();
    // One name without a local bundle turns down the whole upload before anything is sent, shop
    // included.
    EXPECT_EQ(Upload({"shop", "nowhere"}), "failed");
    EXPECT_THAT(WatchedStorage::sent, IsEmpty());

    // Sync is called without Compare here, so that the comparison is still running when Upload and
    // the second Sync come.
    uploader->Sync("pc", {Bucket("test", "new")}, true);
    EXPECT_EQ(Upload({"shop"}), "failed") << "during a comparison";
    uploader->Sync("other", {}, true);
    ASSERT_TRUE(WaitUntil([this] { return !uploader->IsBusy(); }));
    EXPECT_TRUE(uploader->Found().Has("test")) << "a second comparison changes nothing";

    WatchedStorage::fails = "list";
    Compare({Bucket("test", "new")});
    // An empty list of missing bundles says nothing by itself: isKnown tells a bucket that is up
    // to date from one that couldn't be listed.
    EXPECT_FALSE(uploader->Found().Get("test").isKnown);
    EXPECT_THAT(uploader->Found().Get("test").missing, IsEmpty());
}

TEST_F(BundleUploads, AManifestThatDoesntComeIsFetchedAgainOrSkipped) {
    // The question about the manifest comes as a popup, so this test needs a window and a scene,
    // and sets up a new uploader once the scene is loaded.
    OpenWindow();
    Scene::Load("Controls");
    Frames(2);
    const Log::Recorder log;
    uploader = GameObject::Create("Uploader")->AddComponent<AssetBundleUploader>();
    uploader->createClient = [this](const AWSSettings&) {
        return std::make_unique<WatchedStorage>(project + "build/storage");
    };
    uploader->InitSettings("built");
    Write(project + "build/storage/test/new/pc/quay", "8");
    WatchedStorage::fails = "new/pc/quay.manifest";
    uploader->Sync("pc", {Bucket("test", "new")}, true);
    const auto answer = [](std::string_view button) {
        ASSERT_TRUE(WaitUntil([] { return bool(PopupManager::Instance().topPopup()); }));
        Wait(0.6);
        Tap(WindowPoint(GameObject::Find(button)->transform->Position()));
        Wait(0.6);
    };
    // Yes fetches again and fails again, as the fault still holds; no gives the manifest up. quay
    // then counts as missing, although the stored checksum 8 is the local one.
    answer("BTN_yes");
    answer("BTN_no");
    ASSERT_TRUE(WaitUntil([this] { return !uploader->IsBusy(); }));
    EXPECT_THAT(uploader->Found().Get("test").missing, ElementsAre("map/hill", "quay", "shop"));
    EXPECT_TRUE(log.Has(ELog::ERROR, "responseObj [test/new/pc/quay.manifest] is null"));
}

TEST_F(BundleUploads, AFolderStorageListsInPagesAndKeepsToItsBuckets) {
    FolderStorage storage(project + "store");
    // The "<=" writes one file more than a page holds, so the second page has a single key and no
    // further page after it.
    for (size_t i = 0; i <= FolderStorage::PAGE_SIZE; ++i)
        Files::Write(project + "store/test/many/" + std::to_string(10000 + i), "x");
    Files::Write(project + "secret", "x");
    std::vector<std::string> keys;
    std::string page;
    const auto take = [&](std::optional<ObjectStorage::Page> listed) {
        keys.insert(keys.end(), listed->keys.begin(), listed->keys.end());
        page = listed->next;
    };
    storage.List("test", "many/", "", take);
    Frames(1);
    EXPECT_EQ(keys.size(), FolderStorage::PAGE_SIZE);
    storage.List("test", "many/", page, take);
    Frames(1);
    EXPECT_EQ(keys.size(), FolderStorage::PAGE_SIZE + 1);
    EXPECT_EQ(page, "");

    // From store/test both ways up lead to the secret file written above: two steps from the
    // bucket, three from a folder inside it.
    for (const char* key : {"../../secret", "/secret", "a/../../../secret", ""}) {
        std::string answers;
        storage.Get("test", key, [&](auto bytes) { answers += bytes ? "read " : "refused "; });
        storage.Put({"test", key, "y"}, [&](bool isStored) { answers += isStored ? "written" : "refused"; });
        Frames(1);
        EXPECT_EQ(answers, "refused refused") << key;
    }
    ExpectLog(ELog::ERROR, "is no place in the bucket");
    EXPECT_EQ(Files::Read(project + "secret"), "x");
}
