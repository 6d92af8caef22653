#include "WireClient.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "engine/interface/Button.h"
#include "engine/values/Text.h"
#include "events/EventRound.h"
#include "server/PopupNetworkUnavailable.h"
#include "server/UnseenRewards.h"
#include "team/PopupTeamHome.h"
#include "team/TeamSystemHelper.h"
#include "team/chat/TeamChatTableView.h"
#include "ui/QORBitmapFont.h"
#include "ui/popup/PopupManager.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"
#include "world/hud/TopCoinUI.h"

namespace {

// Two teammates ask for hearts, and the player looks at their chat above the map.
class CoinsForHearts : public OnEventDays {
protected:
    void LookAtChat() {
        if (WantsPictures()) OpenWindow();
        Arrive();
        Server::Instance().stage_info_set({}, 30, 1, false, false);
        for (WireClient* asks : {&ben, &cleo}) {
            asks->LogIn();
            asks->Upload("1012:1:0:2000:2000:0;", R"({"stage_info": {"current_stage": "30"}})");
            asks->Call("team/jointeam", {{"team_id", "1"}, {"nickname", asks->device}, {"img_id", "0"}});
            asks->Call("teamchat/askhelp", {{"team_id", "1"}});
        }
        Server::Instance().team_joinTeam({}, 1, "Anna", 0, false);
        ASSERT_TRUE(WaitUntil([] { return TeamSystemHelper::TeamID() == 1; }));
        UserFlagExtension::FIRST_TEAM_GIFT_FLAG.Set("1");
        UserFlagExtension::TEAM_POLICY_AGREE.Set("1");  // or the next arrival would introduce the teams
        PopupManager::Instance().Show<PopupTeamHome>();
        ASSERT_TRUE(WaitUntil([] { return Hearts().size() == 2; }));
        Wait(1);
    }
    static std::vector<Ref<Button>> Hearts() {
        std::vector<Ref<Button>> hearts;
        for (const auto& button : GameObject::FindComponents<Button>())
            if (button->gameObject->name == "BTN_SendHeart") hearts.push_back(button);
        return hearts;
    }
    void GiveWithoutAnswer() {
        Order("teamchat/offerhelp", {Fault::LOSE_REPLY});
        Hearts().front()->Click();
        ASSERT_TRUE(WaitUntil([] { return bool(PopupManager::Instance().GetPopup<PopupNetworkUnavailable>()); }, 5));
    }
    static std::string ShownAtArrival() {
        if (!Meets<PopupSubtitleMissionAllClear>()) return "nothing";
        return Top()->GetParam<std::string>(PopupSubtitleMissionAllClear::EParam::S_REWARD_ITEM_IDS);
    }
    static int Coins() { return ServerModel::Instance().user_attr->cash; }
    static bool Counts(int coins) {
        return GameObject::FindComponent<TopCoinUI>(true)
                   ->gameObject->GetComponentInChildren<QORBitmapFont>(true)
                   ->text() == Text::From(coins);
    }
    static bool IsCounterThere() {
        return PopupManager::Instance().GetPopup<PopupTeamHome>()->Bars() == PopupAttribute::TOP_BAR;
    }

    WireClient ben{"ben"}, cleo{"cleo"};
};

TEST_F(CoinsForHearts, FlyToACounterThatGoesAgain) {
    LookAtChat();
    const int coins = Coins();
    EXPECT_FALSE(IsCounterThere());
    Hearts().front()->Click();
    ASSERT_TRUE(WaitUntil(IsCounterThere, 3));
    EXPECT_EQ(Coins(), coins + 20);
    EXPECT_TRUE(Counts(coins)) << "they are on their way";
    Wait(0.5);
    Hearts().front()->Click();
    EXPECT_TRUE(WaitUntil([&] { return Counts(coins + 20); }, 3));
    EXPECT_TRUE(WaitUntil([&] { return Counts(coins + 40); }, 3));
    EXPECT_TRUE(IsCounterThere());
    EXPECT_TRUE(WaitUntil([] { return !IsCounterThere(); }, 3));
    EXPECT_FALSE(UnseenRewards::Of(TeamChatTableView::THANKS));
}

TEST_F(CoinsForHearts, AreHandedOverOnceAlsoWhenThePlayerTurnsThePageAtOnce) {
    LookAtChat();
    const int coins = Coins();
    Hearts().front()->Click();
    ASSERT_TRUE(WaitUntil(IsCounterThere, 3));
    GameObject::Find("BTN_teamInfo")->GetComponent<Button>()->Click();
    EXPECT_TRUE(WaitUntil([&] { return Counts(coins + 20); }, 3));
    EXPECT_FALSE(UnseenRewards::Of(TeamChatTableView::THANKS)) << "the next arrival would hand them over again";
}

TEST_F(CoinsForHearts, AreCountedWhenThePlayerLeavesMeanwhile) {
    LookAtChat();
    const int coins = Coins();
    Hearts().front()->Click();
    ASSERT_TRUE(WaitUntil(IsCounterThere, 3));
    PopupManager::Instance().OnAndroidBackButton();
    ASSERT_TRUE(WaitUntil([] { return PopupManager::Instance().hasNoPopup(); }, 3));
    EXPECT_TRUE(Counts(coins + 20));
}

// The answer was lost, and the game closed.
TEST_F(CoinsForHearts, ComeOnceWithTheNextStart) {
    LookAtChat();
    const int coins = Coins();
    GiveWithoutAnswer();
    StartGame();
    ASSERT_TRUE(WaitUntil([&] { return Coins() == coins + 20; }, 10));
    const int counted = ServerModel::Instance().my_team_user_info->help_count;
    bool isAnswered = false;
    Server::Instance().team([&](bool) { isAnswered = true; }, false);
    ASSERT_TRUE(WaitUntil([&] { return isAnswered; }, 5));
    EXPECT_EQ(ServerModel::Instance().my_team_user_info->help_count, 1);
    EXPECT_EQ(counted, 1);
    EXPECT_EQ(ShownAtArrival(), "1:0:20");
    EXPECT_FALSE(UnseenRewards::Of(TeamChatTableView::THANKS));
}

// The network is back only when the player is on the map already.
TEST_F(CoinsForHearts, AreShownAtTheNextArrivalWhenTheAnswerComesBehindOne) {
    LookAtChat();
    for (const bool startsAnew : {false, true}) {
        SCOPED_TRACE(startsAnew ? "a new start" : "a stage");
        const int coins = Coins();
        GiveWithoutAnswer();
        Device::SetNetworkStatus("NOT_CONNECTED");
        StartGame();
        ASSERT_TRUE(WaitUntil(IsLive));
        Wait(3);
        Device::SetNetworkStatus("WIFI");
        Server::Instance().team({}, false);
        ASSERT_TRUE(WaitUntil([&] { return Coins() == coins + 20; }, 10));
        Wait(3);
        EXPECT_TRUE(PopupManager::Instance().hasNoPopup());

        if (startsAnew) StartGame();
        else Visit(false);
        EXPECT_EQ(ShownAtArrival(), "1:0:20");
        PressBack();
        ASSERT_TRUE(WaitUntil(IsLive) && IsOnMap());
        EXPECT_FALSE(UnseenRewards::Of(TeamChatTableView::THANKS));
        if (startsAnew) continue;
        PopupManager::Instance().Show<PopupTeamHome>();
        ASSERT_TRUE(WaitUntil([] { return !Hearts().empty(); }));
        Wait(1);
    }
}

}  // namespace
