#include "events/wendel/PopupWendel.h"

#include <algorithm>

#include "data/ItemIdsData.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/WendelReward.h"
#include "engine/Input.h"
#include "engine/interface/Canvas.h"
#include "events/EventRound.h"
#include "events/wendel/PopupWendelReward.h"
#include "events/wendel/WendelPuzzle.h"
#include "events/wendel/WendelSpineBomb.h"
#include "server/UnseenRewards.h"
#include "ui/popup/PopupSimple.h"
#include "world/hud/banners/UIBanner.h"

namespace {

// Coins lie under all cells but Wendel's, so that every bomb finds some, or nowhere.
class Wendel : public OnEventDays {
protected:
    Wendel() {
        if (WantsPictures()) OpenWindow();
        serverOptions.tables.Set("systems", SettingsWith({{"find_wendel_reward", "1:0:100"}}));
        ServeEvents(R"([{"id": 5, "event_id": 5, "subevent_id": 7}])");
        HideCoins(60);
        SetBombs("3:4001:1,3:4004:1,3:4002:1");
    }

    void SetBombs(const std::string& bombs) {
        ServeTable("wendel_level_hvn", R"([{"id": 1, "wendel": "wendel_tall", "bomb": ")" + bombs + R"("}])");
    }
    void HideCoins(int count) {
        Json rows = Json::Array();
        for (int id = 1; id <= count; ++id)
            rows.Add(Json::Object().Set("id", id).Set("group", 1).Set("group_limit", 50).Set("item_ids", "1:0:1"));
        ServeTable("wendel_hvn", rows.WriteCompact());
    }

    static Ref<UIBannerBase> Banner() {
        return GameObject::FindComponent<UIBanner>()->Find(ServerStatics::EWorldBannerId::BANNER_ID_FIND_WENDEL);
    }
    static Ref<WendelPuzzle> Board() { return GameObject::FindComponent<WendelPuzzle>(); }

    // The corner with the least around it.
    static int EmptyCorner() {
        constexpr int COLUMNS = WendelPuzzle::MAX_COL_COUNT, CELLS = WendelPuzzle::MAX_BLOCK_PIECE_COUNT;
        const auto room = [](int corner) {
            const auto distance = [corner](const Vector3& hidden) {
                return (hidden - Board()->PlaceOf(corner)).Length();
            };
            return std::min(distance(GameObject::Find("wendel_item_1:0:1")->transform->Position()),
                            distance(Board()->transform->Find("Find")->Position()));
        };
        return std::ranges::max({0, COLUMNS - 1, CELLS - COLUMNS, CELLS - 1}, {}, room);
    }

    static void Open() {
        Banner()->OnClickButton();
        ASSERT_TRUE(Meets<PopupWendel>());
        Wait(6.5);
    }
    static void Hold(const std::string& tray, int cell) {
        const auto popup = PopupManager::Instance().GetPopup<PopupWendel>();
        const Canvas& canvas = *popup->GetComponent<Canvas>();
        const Transform* bomb = popup->transform->Find("Background/" + tray + "/Bomb");
        ASSERT_TRUE(bomb) << tray;
        const Vector2 start = canvas.WorldToScreen(bomb->Position()),
                      end = canvas.WorldToScreen(Board()->PlaceOf(cell));
        Input::Press(start);
        Wait(0.1);
        Input::MoveTo((start + end) * 0.5f);
        Wait(0.1);
        Input::MoveTo(end);
        Wait(0.1);
    }
    static void Drag(const std::string& tray, int cell, bool isCancelled = false) {
        Hold(tray, cell);
        if (isCancelled) Input::Cancel();
        else Input::Release();
        Wait(0.3);
    }
};

}  // namespace

TEST_F(Wendel, TheFirstSearchIsGuidedAndPaysWhatTheBombsUncover) {
    Arrive();
    ASSERT_TRUE(Banner());
    Open();
    Picture("tutorial");
    Drag("Tray1", 31);
    Drag("Tray3", 30);
    Drag("Tray3", 31, true);
    EXPECT_EQ(Board()->GetUsedBombCount(), 0);
    Drag("Tray3", 31);
    EXPECT_EQ(Board()->GetUsedBombCount(), 1);
    EXPECT_TRUE(Board()->IsFindWendel());
    Wait(2);
    Picture("found");
    Wait(3);
    Drag("Tray1", 0);
    Wait(1);
    Drag("Tray2", 4);  // beside what is open already
    const int before = Cash();
    const int found = int(Board()->GetFinds().rewards.size());
    EXPECT_GT(found, 10);
    Wait(2);
    Picture("end");
    ASSERT_TRUE(Meets<PopupWendelReward>());
    EXPECT_EQ(Cash(), before + found + 100);
    Wait(2);
    Picture("reward");
    EXPECT_FALSE(PopupManager::Instance().GetPopup<PopupWendel>()->Bg()->IsActive()) << "it would be back for a moment";
    EXPECT_FALSE(UnseenRewards::Of(ServerDatas::WendelReward::SOURCE)) << "they would be handed over once more";
    PressBack();
    EXPECT_TRUE(IsOnMap());
    Wait(1.5);
    EXPECT_FALSE(Banner());
    EXPECT_EQ(UserFlagExtension::GetText(UserFlagExtension::FIND_WENDEL_TUTORIAL), "1");
    EXPECT_FALSE(WendelFinds::Noted());
    EXPECT_TRUE(Input::multiTouch);
}

TEST_F(Wendel, ABombThatIsLetGoWhileThePopupClosesIsNotUsed) {
    Arrive();
    Open();
    Hold("Tray3", 31);
    PressBack();
    Wait(0.1);
    Input::Release();
    ASSERT_TRUE(IsOnMap());
    StartGame();
    EXPECT_TRUE(ArrivesInPeace()) << "nothing was found";
    EXPECT_TRUE(Banner()) << "today's search is still there";
}

TEST_F(Wendel, ASearchThatWasCutShortIsPaidAtTheNextStart) {
    Arrive();
    Open();
    Drag("Tray3", 31);
    const int found = int(Board()->GetFinds().rewards.size()), before = Cash();
    StartGame();  // which hides everything anew
    ASSERT_TRUE(Meets<PopupWendelReward>());
    EXPECT_EQ(Cash(), before + found + 100);
    Wait(2);
    PressBack();
    ASSERT_TRUE(WaitUntil(IsLive));
    EXPECT_FALSE(Banner());

    WendelFinds{.rewards = {}, .isFound = true}.Note();  // as if it had ended again before they were forgotten
    StartGame();
    ASSERT_TRUE(WaitUntil(IsLive));
    EXPECT_FALSE(WendelFinds::Noted()) << "they would be paid once more on another day";
}

TEST_F(Wendel, ASearchOfYesterdayLeavesTodaysToThePlayer) {
    Arrive();
    Open();
    Drag("Tray3", 31);
    const int found = int(Board()->GetFinds().rewards.size()), before = Cash();
    Later(TimeSpan::FromDays(1));
    for (const bool isPaid : {false, true}) {
        SCOPED_TRACE(isPaid ? "paid" : "owed");
        StartGame();
        if (!isPaid) {
            ASSERT_TRUE(Meets<PopupWendelReward>());
            Wait(2);
            PressBack();
        }
        ASSERT_TRUE(WaitUntil(IsLive));
        EXPECT_EQ(Cash(), before + found + 100);
        EXPECT_TRUE(Banner());
    }
}

TEST_F(Wendel, WhoFindsNothingGetsAHeartAndWhoWasPaidAlreadyCanLeave) {
    HideCoins(1);
    SetBombs("3:4004:1,3:4004:1,3:4001:1");
    Approach();
    Server::Instance().userflag_update({}, UserFlagExtension::FIND_WENDEL_TUTORIAL, "1", false);
    ASSERT_TRUE(WaitUntil(IsLive));
    for (const bool isPaidAlready : {false, true}) {
        SCOPED_TRACE(isPaidAlready);
        Open();
        PressBack();
        EXPECT_TRUE(IsOnMap());  // nothing was used, and the search is still there
        Open();
        const int corner = EmptyCorner();
        Drag("Tray1", corner);
        Wait(1);
        Drag("Tray2", corner);  // where all is open
        EXPECT_EQ(Board()->GetUsedBombCount(), 1);
        ASSERT_TRUE(Board()->GetFinds().rewards.empty());
        const int hearts = ServerDatas::UserAttr::GetHeart();
        if (isPaidAlready)
            Server::Instance().userflag_update({}, UserFlagExtension::FIND_WENDEL_UPDATE_DATE,
                                               ServerModel::Instance().localServerTime().ToText(), false);
        Wait(1);
        PressBack();
        ASSERT_TRUE(Meets<PopupSimple>());
        Picture("quit");
        Press("BTN_yes");
        if (isPaidAlready) {
            ASSERT_TRUE(Meets<PopupSimple>());
            PressBack();
        } else {
            ASSERT_TRUE(Meets<PopupWendelReward>());
            EXPECT_EQ(ServerDatas::UserAttr::GetHeart(), hearts + 1);
            Wait(2);
            Picture("nothing");
            PressBack();
        }
        EXPECT_TRUE(IsOnMap());
        Later(TimeSpan::FromHours(24));
        Server::Instance().wendel_reward({}, false);
        Wait(3);
    }
}
