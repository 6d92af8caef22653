/*
 * Uploads the build's own bundles through the BundleUploader scene, working its fields and
 * buttons. The storage is a folder in the temporary place, so no service is called. After each
 * tap, press waits until the uploader has finished, which lets the lines below read the result at
 * once. The order matters: a check, an upload of what it found, and a second check that finds
 * nothing.
 */
#include <gtest/gtest.h>

#include "Headless.h"
#include "engine/files/Files.h"
#include "engine/interface/InputField.h"
#include "engine/objects/Scene.h"
#include "tools/uploader/AssetBundleUploader.h"
#include "tools/uploader/FolderStorage.h"

class UploaderScene : public Headless {};

// With the bundles of the build itself.
TEST_F(UploaderScene, SendsWhatAStorageLacks) {
    OpenWindow();
    Scene::Load("BundleUploader");
    Frames(2);
    const auto uploader = GameObject::FindComponent<AWSUploader::AssetBundleUploader>();
    uploader->createClient = [](const AWSUploader::AWSSettings&) {
        return std::make_unique<AWSUploader::FolderStorage>(Files::TemporaryFolder() + "/storage");
    };
    const auto field = [](std::string_view name) { return GameObject::Find(name)->GetComponent<InputField>(); };
    const auto press = [&](std::string_view name) {
        Tap(WindowPoint(GameObject::Find(name)->transform->Position()));
        ASSERT_TRUE(WaitUntil([&] { return !uploader->IsBusy(); }));
        Frames(2);
    };
    // The fields are not filled in yet, so this check ends in requests to do so.
    press("BTN_check");
    ExpectLog(ELog::ERROR, "[DEV] BucketName을 작성해주세요!");
    ExpectLog(ELog::ERROR, "를 작성해주세요!");

    for (const auto& [name, text] : {std::pair("localPath", "build/content/cdn"),
                                     {"platform", "bundles"},
                                     {"DevKeyId", "me"},
                                     {"DevSecret", "mine"},
                                     {"DevBucket", "test"},
                                     {"DevPath", "game"}})
        field(name)->SetText(text);
    press("BTN_check");
    EXPECT_NE(field("bundles")->GetText().find("world1.bundle"), std::string::npos);
    press("BTN_upload");
    EXPECT_TRUE(Files::Exists(Files::TemporaryFolder() + "/storage/test/game/bundles/world1.bundle"));
    // The upload has brought the storage level with the build, so the list of differences must be
    // empty.
    press("BTN_check");
    EXPECT_EQ(field("bundles")->GetText(), "");
}
