#include "engine/drawing/Camera.h"
#include "engine/objects/MessageBroker.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"
#include "world/OnTheMap.h"
#include "world/missions/PopupNormalMissionList.h"

namespace {

class MapTutorials : public OnTheMap {
protected:
    MapTutorials() {
        if (WantsPictures()) OpenWindow();
    }

    static Ref<WorldMapTutorial> Overlay() { return GameObject::FindComponent<WorldMapTutorial>(); }
    static void TapOn(CanvasDepthChanger::E_CANVAS_ID button) {
        Vector3 place;
        MessageBroker::Publish(CanvasDepthChanger::MessagePosition{button, [&](Vector3 at) { place = at; }});
        Tap(WorldMapManager::Instance()->uiCamera()->WorldToScreen(place));
    }

    // Only the one button takes it away.
    static void PassOverlay(const std::string& key, CanvasDepthChanger::E_CANVAS_ID button) {
        ASSERT_TRUE(WaitUntil([] { return bool(Overlay()); }));
        EXPECT_EQ(Overlay()->KeyForClose(), key);
        Wait(1);
        Picture(key);
        TapOn(CanvasDepthChanger::E_CANVAS_ID::GameStart);
        MessageBroker::Publish(WorldMapTutorial::MessageTrigger{"season2_click"});
        Wait(1);
        ASSERT_TRUE(Overlay());
        EXPECT_TRUE(PopupManager::Instance().hasNoPopup());

        TapOn(button);
        EXPECT_TRUE(WaitUntil([] { return !Overlay(); }, 1));
        Wait(1);
    }
};

}  // namespace

TEST_F(MapTutorials, WhoHasNotBegunTheFirstMissionIsShownTheList) {
    StartInLobby(12);
    PassOverlay("mission_click", CanvasDepthChanger::E_CANVAS_ID::Mission);
    EXPECT_TRUE(PopupManager::Instance().GetPopup<PopupNormalMissionList>());
    EXPECT_FALSE(IsLive());
}

TEST_F(MapTutorials, TeamsArePointedOutFromTheirStageOnUntilThePlayerHasAgreed) {
    const auto arriveAgain = [] {
        LoadingManager::Instance().LoadScene("WorldMap", LoadingManager::ELoadingType::DAILY_PICTURE);
    };
    Approach(19);
    ASSERT_TRUE(WaitUntil(IsLive));

    Server::Instance().stage_info_set({}, 20, 1, false, false);
    const Json ferrow = Json::Parse(R"({"world_id": "world_1", "index": "28,30", "visible": "True"})");
    Server::Instance().character_set({}, Json::Object().Set("NPC_FERROW", ferrow), false);
    StartGame();
    PassOverlay("team", CanvasDepthChanger::E_CANVAS_ID::Team);
    EXPECT_TRUE(WaitUntil([] {
        const auto top = PopupManager::Instance().topPopup();
        if (top && top->IsOpened() && !top->IsAnimating()) top->OnAndroidBackbutton();
        return IsLive() && !top;
    }));
    EXPECT_FALSE(WorldMapManager::Instance()->IsTutorial || ServerModel::Instance().isBeginnerTutorialFlow);
    EXPECT_TRUE(WaitUntil([] { return WorldMapManager::Instance()->BubbleUITransform()->ChildCount() > 0; }, 20))
        << "Ferrow goes on thinking aloud";

    Server::Instance().userflag_update({}, "TEAM_POLICY_AGREE", "1", false);
    arriveAgain();
    EXPECT_TRUE(WaitUntil(IsLive));
}
