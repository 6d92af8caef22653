#pragma once

#include "assets/Installed.h"
#include "data/statics/Statics.h"
#include "data/statics/world/Mission.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Canvas.h"
#include "engine/templates/Template.h"
#include "server/offline/PlayingOffline.h"
#include "storage/LocalDataManager.h"
#include "world/WorldMapManager.h"
#include "world/WorldMapUserFlagDataManager.h"
#include "world/script/StoryScripts.h"
#include "world/touch/WorldTouchController.h"

// A player of the local server on the first world's map.
class StoryOnTheMap : public PlayingOffline {
protected:
    void OpenMap(const std::map<std::string, std::string>& screenplays) {
        for (const auto& canvas : GameObject::FindComponents<Canvas>()) canvas->gameObject->SetActive(false);
        Camera::Main()->gameObject->SetActive(false);         // the map takes the place of the scene
        Model().total_mission = Statics::Instance().mission;  // as the title sorts them
        Statics::Instance().mission.RemoveIf([](auto&, auto& row) { return row->world_id == "world_2"; });
        InstallAllDownloads();
        InstallScripts(screenplays);
        if (LocalDataManager::Instance().GetUserId().empty()) LocalDataManager::Instance().Init("player");
        WorldMapUserFlagDataManager::Instance().Init();
        map = Template::Load(WorldMapManager::TEMPLATE)->Instantiate<WorldMapManager>();
        map->Initialize([this] { _isBooted = true; });
        ASSERT_TRUE(WaitUntil([this] { return std::exchange(_isBooted, false); }));
        WorldTouchController::Instance()->SetTouchEnable(true);  // as after an arrival
        Frames(2);
    }

    void TapOn(const Component& control) { Tap(map->uiCamera()->WorldToScreen(control.transform->Position())); }
    void CloseAlert() {
        ASSERT_NE(Shown(), "");
        const auto alert = Top();
        TapOn(*Control("BTN_confirm"));
        ASSERT_TRUE(WaitUntil([&] { return !alert; }, 2));
        Frames(1);
    }

    static std::string Played() { return Text::Join(TestSteps::Get().played, " "); }

    Ref<WorldMapManager> map;

private:
    bool _isBooted = false;
};
