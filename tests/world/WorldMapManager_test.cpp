#include "world/WorldMapManager.h"

#include "assets/DataUrlExtension.h"
#include "core/GameConfig.h"
#include "engine/drawing/Camera.h"
#include "engine/files/Files.h"
#include "ui/popup/PopupSimple.h"
#include "world/TilePlaces.h"
#include "world/WorldScene.h"
#include "world/camera/CameraUtil.h"
#include "world/camera/WorldCameraLimits.h"
#include "world/map/MapData.h"
#include "world/map/MapFile.h"
#include "world/objects/WorldObjectManager.h"
#include "world/paths/PathRequestManager.h"

namespace {

class WorldMap : public WorldScene {
protected:
    static void Request(int id, TileIndexer from, TileIndexer to, PathCallback callback) {
        using ExtensionMethod::ConvertToIsoPosition;
        PathRequestManager::Instance()->RequestPath(
            {id, id + 10, ConvertToIsoPosition(from), ConvertToIsoPosition(to), {}, std::move(callback)});
    }
};

struct FrameCounter : Object {
    void Count(float) {
        ++frames;
        if (const auto call = std::exchange(once, nullptr)) call();
    }
    void AddUp(float delta) { seconds += delta; }

    int frames = 0;
    float seconds = 0;
    std::function<void()> once;
};

TEST_F(WorldMap, BootsFromItsDownloadAndLeavesNothingBehind) {
    ASSERT_TRUE(Boot());
    EXPECT_EQ(WorldMapManager::Instance(), map);
    EXPECT_EQ(CameraUtil::Camera(), map->mainCamera());
    EXPECT_TRUE(map->worldMapUI() && map->uiBanner() && map->WeatherManager() && map->ScriptEventManager());
    EXPECT_NEAR(GameConfig::WORLD_CAMERA_TOP_INNER_LIMIT.y, (map->Map()->MapSize().x - 1) * 34.5, 0.1);

    WorldGrid& grid = *map->ObjectManager()->Grid();
    EXPECT_TRUE(grid.Get(28, 33)->walkable && grid.Get(28, 33)->isOpenArea);
    EXPECT_FALSE(grid.Get(10, 33)->walkable) << "the sea";
    EXPECT_FALSE(grid.Get(45, 30)->isOpenArea) << "behind the gate";

    const auto data = map->Map();
    const auto paths = PathRequestManager::Instance();
    GameObject::Destroy(Ref(map->gameObject));
    Frames(2);
    EXPECT_FALSE(WorldMapManager::Instance() || data || paths || CameraUtil::Camera());
    EXPECT_TRUE(Boot());
}

TEST_F(WorldMap, ABadDownloadEndsTheBootAndIsThrownAway) {
    const std::string path = DataUrlExtension::GetFullPath("tiled"), whole = *Files::Read(path);
    for (const std::string& content : {whole.substr(0, 4000), whole + std::string(MapFile::MAX_BYTES, ' ')}) {
        Files::Write(path, content);
        EXPECT_FALSE(Boot());
        EXPECT_FALSE(Files::Exists(path));
        GameObject::Destroy(Ref(map->gameObject));
    }
    EXPECT_FALSE(Boot()) << "without a file";

    UseTexts("en");
    map->Initialize([] { FAIL(); });
    EXPECT_TRUE(WaitUntil([] { return bool(GameObject::FindComponent<PopupSimple>()); })) << "the player is told";
    ExpectLog(ELog::ERROR, "The map file is refused");
    ExpectLog(ELog::ERROR, "It ends too early");
}

TEST_F(WorldMap, UpdatersRunOnceAFrameWhileItIsShown) {
    ASSERT_TRUE(Boot());
    FrameCounter leaving, late;
    auto ending = MakeOwned<FrameCounter>();
    for (int i = 0; i < 2; ++i) map->Updater.Add(leaving, &FrameCounter::AddUp);
    map->Updater.Add(leaving, &FrameCounter::Count);
    map->Updater.Add(*ending, &FrameCounter::Count);
    ending = nullptr;
    leaving.once = [&] {
        map->Updater.Remove(leaving, &FrameCounter::Count);
        map->Updater.Add(late, &FrameCounter::Count);
    };
    Frames(3, 0.1);
    EXPECT_EQ(leaving.frames, 1);
    EXPECT_NEAR(leaving.seconds, 0.3, 0.001);
    EXPECT_EQ(late.frames, 2);

    map->Hide();
    Frames(3);
    EXPECT_EQ(late.frames, 2);
    map->gameObject->SetActive(true);
    late.once = [] { throw std::runtime_error("a broken updater"); };
    Frames(2);
    map->RemoveAllUpdater();
    Frames(2);
    EXPECT_EQ(late.frames, 4);
    ExpectLog(ELog::EXCEPTION, "a broken updater");
}

TEST_F(WorldMap, BothCamerasZoomTogether) {
    ASSERT_TRUE(Boot());
    map->mainCamera()->size = 275;
    Frames(1);
    EXPECT_EQ(map->uiCamera()->size, map->mainCamera()->size);
    EXPECT_EQ(map->uiCamera()->size, 275);
}

TEST_F(WorldMap, PathsAreAnsweredLaterAndInOrder) {
    ASSERT_TRUE(Boot());
    std::string heard;
    const PathCallback hear = [&](int id, int index, const std::vector<Vector3>& path, bool success) {
        EXPECT_EQ(index, id + 10);
        EXPECT_NE(path.empty(), success);
        heard += std::to_string(id) + (success ? "+" : "-");
    };
    Request(1, {28, 33}, {26, 30}, hear);
    Request(2, {28, 33}, {10, 30}, [&](auto... answer) {
        hear(answer...);
        Request(3, {28, 33}, {45, 30}, [](auto...) { throw std::runtime_error("a broken walker"); });
        Request(4, {28, 33}, {28, 33}, hear);
    });
    EXPECT_EQ(heard, "");
    ASSERT_TRUE(WaitUntil([&] { return !heard.empty(); }, 2 * FRAME));
    EXPECT_EQ(heard, "1+2-");

    Frames(2);
    EXPECT_EQ(heard, "1+2-4+");
    ExpectLog(ELog::EXCEPTION, "a broken walker");
}

}  // namespace
