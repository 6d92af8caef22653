#include "data/model/UserFlagExtension.h"
#include "data/model/records/tube/TubeUserInfo.h"
#include "events/EventRound.h"
#include "events/tube/EveryoneTube.h"
#include "events/tube/PopupEveryoneTube.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "world/talk/PopupTalkBox.h"

namespace {

class TubeOnTheMap : public OnEventDays {
protected:
    TubeOnTheMap() {
        if (WantsPictures()) OpenWindow();
    }

    // Others would be told of them first.
    void ComeAsOneWhoKnowsTeams() {
        Approach(20);
        Server::Instance().userflag_update({}, UserFlagExtension::TEAM_POLICY_AGREE, "1", false);
        StartGame();
    }
    static Ref<Button> Find(const std::string& name) {
        for (const auto& button : GameObject::FindComponents<Button>())
            if (button->gameObject->name == name && button->gameObject->IsActive()) return button;
        return nullptr;
    }
    static void Press(const std::string& name) {
        ASSERT_TRUE(WaitUntil([&] { return bool(Find(name)); })) << name;
        Find(name)->Click();
    }
};

}  // namespace

TEST_F(TubeOnTheMap, ItsButtonComesWhenASeasonBeginsBeforeThePlayersEyes) {
    const std::string start = DateTime::UtcNow().Date().AddHours(13).ToText();
    ServeEvents(R"([{"id": 32, "event_id": 32, "subevent_id": 7, "start_date": ")" + start + "\"}]");
    ComeAsOneWhoKnowsTeams();
    ASSERT_TRUE(WaitUntil([] {
        if (Top()) Top()->OnAndroidBackbutton();
        return IsLive() && PopupManager::Instance().hasNoPopup();
    }));
    EXPECT_FALSE(Find("BTN_everyone"));
    Frames(65, 60);
    EXPECT_TRUE(Find("BTN_everyone"));
}

TEST_F(TubeOnTheMap, ItInvitesOnceAndThenHasItsButton) {
    ServeEvents(R"([{"id": 32, "event_id": 32, "subevent_id": 7}])");
    ComeAsOneWhoKnowsTeams();
    ASSERT_TRUE(WaitUntil([] {  // other news may come first
        if (Top() && !IsOnTop(typeid(PopupTalkBox)) && !IsOnTop(typeid(PopupEveryoneTube)))
            Top()->OnAndroidBackbutton();
        return IsOnTop(typeid(PopupTalkBox));
    })) << (Top() ? Top()->gameObject->name : "no popup");
    ASSERT_TRUE(WaitUntil([] {
        if (const auto talk = PopupManager::Instance().GetPopup<PopupTalkBox>()) talk->OnNextBtnClicked();
        return IsOnTop(typeid(PopupEveryoneTube));
    }));
    Press("BTN_play");
    ASSERT_TRUE(WaitUntil([] {
        const auto touch = InGameController::Instance().Touch();
        return EveryoneTubeManager::it().IsPlaying() && InGame::isInitialized && touch && touch->IsTouchable();
    }));

    InGameDataManager::it().OnStageFailed(EMissionResult::QUIT, [] { EveryoneTubeManager::it().ProcessGameResult(); });
    ASSERT_TRUE(WaitUntil([] {
        if (const auto card = Find("btnTouch")) card->Click();
        return Scene::Active().Name() == "WorldMap";
    }));
    EXPECT_TRUE(ArrivesInPeace());
    EXPECT_TRUE(EventHelper::EveryoneTube::IsTutorialComplete());
    Picture("tube_button");
    Press("BTN_everyone");
    ASSERT_TRUE(Meets<PopupEveryoneTube>());
    Wait(1);
    Picture("tube_on_the_map");
    Top()->OnAndroidBackbutton();
    EXPECT_TRUE(ArrivesInPeace());
}

// The prize only comes by a tap.
TEST_F(TubeOnTheMap, AfterTheSeasonItsButtonHasASignUntilTheResultIsSeen) {
    const DateTime end = DateTime::UtcNow().Date().AddDays(1).AddSeconds(-1);
    ServeEvents(R"([{"id": 32, "event_id": 32, "subevent_id": 7, "timer_type": 1, "end_date": ")" + end.ToText() +
                "\"}]");
    const auto comeToRest = [] {
        EXPECT_TRUE(WaitUntil([] {
            if (Top()) Top()->OnAndroidBackbutton();
            return IsLive() && PopupManager::Instance().hasNoPopup();
        }));
        Wait(2);
    };
    const auto hasSign = [] { return Find("BTN_everyone")->transform->Find("Result")->gameObject->IsActive(); };
    ComeAsOneWhoKnowsTeams();
    comeToRest();
    std::optional<bool> hasBegun, hasEnded;
    Server::Instance().tube_startgame([&](bool isSuccess) { hasBegun = isSuccess; }, 7, "tuto", false);
    ASSERT_TRUE(WaitUntil([&] { return hasBegun.has_value(); }) && *hasBegun);
    const std::string run = ServerModel::Instance().tube_user_info->game_key;
    Server::Instance().tube_endgame([&](bool isSuccess) { hasEnded = isSuccess; }, 7, run, 9000, "", false);
    ASSERT_TRUE(WaitUntil([&] { return hasEnded.has_value(); }) && *hasEnded);
    EXPECT_FALSE(hasSign());

    Later(end.AddHours(1) - DateTime::UtcNow());
    StartGame();
    comeToRest();
    Picture("season over");
    EXPECT_TRUE(hasSign());
    Press("BTN_everyone");
    ASSERT_TRUE(Meets<PopupEveryoneTube>());
    Press("BTN_reward");
    comeToRest();
    EXPECT_FALSE(hasSign());
}
