#pragma once

#include <optional>

#include "Headless.h"
#include "assets/Installed.h"
#include "core/GameConfig.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "engine/templates/Template.h"
#include "storage/LocalDataManager.h"
#include "world/WorldMapManager.h"
#include "world/WorldMapUserFlagDataManager.h"

// The first world without a server, with its downloads in place. Set up the player's state, then call Boot.
class WorldScene : public Headless {
protected:
    WorldScene() {
        InstallAllDownloads();
        LocalDataManager::Instance().Init("player");
        SetSystem("world_camera_init_index", "33,35");
        WorldMapUserFlagDataManager::Instance().Init();
    }

    ~WorldScene() override { GameConfig::ResetWorldInfo(); }

    static void SetSystem(const std::string& key, const std::string& value) {
        Statics::Instance().systems.Set(key,
                                        std::make_shared<ServerStatics::Systems>(ServerStatics::Systems{key, value}));
    }

    // Runs the first boot; false when it fails.
    bool Boot() {
        map = Template::Load(WorldMapManager::TEMPLATE)->Instantiate<WorldMapManager>();
        _isBooted.reset();
        map->Initialize([this] { _isBooted = true; }, [this] { _isBooted = false; });
        EXPECT_TRUE(WaitUntil([this] { return _isBooted.has_value(); })) << "the boot never ended";
        return _isBooted.value_or(false);
    }

    Ref<WorldMapManager> map;

private:
    std::optional<bool> _isBooted;
};
