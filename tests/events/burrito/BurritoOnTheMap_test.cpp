#include "app/AppManager.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/team/Burrito.h"
#include "engine/interface/Canvas.h"
#include "events/EventRound.h"
#include "events/burrito/Burrito.h"
#include "events/burrito/PopupTeamBurrito.h"
#include "events/burrito/PopupTeamBurritoIntro.h"
#include "events/hero/PopupHero.h"
#include "server/ServerRequestManager.h"
#include "stage/popups/PopupInGameStart.h"
#include "world/hud/TopHeartUI.h"

namespace {

// The whole game, with a player who is in the neighbours' team TideTable.
class BurritoOnTheMap : public OnEventDays {
protected:
    BurritoOnTheMap() {
        if (WantsPictures()) OpenWindow();
        ServeEvents(R"([{"id": 736, "event_id": 736, "subevent_id": 7, "timer_type": 1}])");
    }
    static bool HeartsLieAbove(QorPopup& popup) {
        const auto depth = [](const Canvas& canvas) {
            return std::pair(canvas.SortingLayerIndex(), canvas.sortingOrder);
        };
        return depth(*GameObject::FindComponent<TopHeartUI>()->gameObject->GetComponentInParent<Canvas>()) >
               depth(*popup.GetComponent<Canvas>());
    }
    static void JoinTeam() {
        Server::Instance().userflag_update({}, UserFlagExtension::TEAM_POLICY_AGREE, "1", false);
        bool hasJoined = false;
        Server::Instance().team_joinTeam([&](bool isSuccess) { hasJoined = isSuccess; }, 1, "Anna", 0, false);
        ASSERT_TRUE(WaitUntil([&] { return hasJoined; }));
    }
    // Tells which of the race's invitation and the other race's prize have opened meanwhile.
    static std::string CloseAll() {
        std::string seen;
        Ref<QorPopup> last;
        EXPECT_TRUE(WaitUntil(
            [&] {
                if (const auto top = Top()) {
                    if (top != last && Cast<PopupTeamBurritoIntro>(top)) seen += "invitation ";
                    if (top != last && Cast<PopupHero>(top)) seen += "prize ";
                    (last = top)->OnAndroidBackbutton();
                }
                return PopupManager::Instance().hasNoPopup() && IsLive();
            },
            60));
        return seen;
    }
};

}  // namespace

TEST_F(BurritoOnTheMap, AStageMakesItLonger) {
    Approach(25);
    JoinTeam();
    StartGame();
    ASSERT_TRUE(Meets<PopupTeamBurritoIntro>());
    Picture("map_intro");
    const Ref<QorPopup> invitation = Top();
    Order("batch", {Fault::HOLD});  // the team's standing, which the stage's popup shows
    Press("BTN_confirm");
    Wait(0.5);
    EXPECT_TRUE(invitation) << "the map would light up between them";
    ReleaseHeld();
    ASSERT_TRUE(Meets<PopupInGameStart>());
    Wait(3);
    Picture("map_intro_stage");
    EXPECT_TRUE(HeartsLieAbove(*Top()));
    CloseAll();

    Order("batch", {Fault::HOLD});
    PopupInGameStart::PreProcess({});
    Frames(5);
    EXPECT_TRUE(PopupInGameStart::IsPreProcessing);
    AppManager::GoToTitle(false);
    ASSERT_TRUE(WaitUntil([] { return !ServerRequestManager::Instance().IsWaitingForServerResponse(); }));
    EXPECT_FALSE(PopupInGameStart::IsPreProcessing) << "the ranking's start button would stay dead";
    ReleaseHeld();
    ASSERT_TRUE(Reaches("WorldMap"));
    CloseAll();

    Visit(true);
    ASSERT_TRUE(WaitUntil([] {  // the map may have a question first
        if (Top() && !Cast<PopupTeamBurrito>(Top())) Top()->OnAndroidBackbutton();
        return bool(Cast<PopupTeamBurrito>(Top()));
    }));
    EXPECT_EQ(ServerModel::Instance().burrito_user_info->point, 10);
    EXPECT_EQ(EventHelper::Burrito::It().GetProgressData(7), 0);
    Wait(3);
    Picture("map_popup");
    CloseAll();
}

TEST_F(BurritoOnTheMap, ItsInvitationWaitsForAnArrivalWithoutAPrize) {
    enum { FROM_A_STAGE, NEW_START, OTHER_DEVICE };
    for (const int arrival : {FROM_A_STAGE, NEW_START, OTHER_DEVICE}) {
        SCOPED_TRACE(arrival);
        const DateTime change = DateTime::UtcNow().Date().AddDays(1);
        ServeEvents(Text::Format(
            R"([{{"id": 1, "event_id": 21, "subevent_id": {0}, "timer_type": 1, "end_date": "{1}"}},
                {{"id": 2, "event_id": 736, "subevent_id": {0}, "timer_type": 1, "start_date": "{1}"}}])",
            7 + arrival, change.ToText()));
        if (arrival == FROM_A_STAGE) Approach(25), JoinTeam();
        else StartGame();
        CloseAll();
        Visit(true);
        CloseAll();
        Later(TimeSpan::FromDays(1));
        if (arrival == OTHER_DEVICE) ServerModel::Instance().DeleteCacheFile();  // knows only the server's word
        if (arrival == FROM_A_STAGE) Visit(false);
        else StartGame();
        EXPECT_EQ(CloseAll(), "prize ");
        Visit(false);
        EXPECT_EQ(CloseAll(), "invitation ");
    }
}
