/*
 * Shows rewards on the map's display and checks what the player sees: the row of tiles, the
 * captions, the flying copies and the coin counter. Rewards come as text, three numbers each with
 * the amount last, so "1:0:50" is 50 coins. The fixture sets the cash and listens to the counter's
 * messages, so a test can tell when coins have landed. Several tests also take pictures at chosen
 * moments.
 */
#include <gmock/gmock.h>

#include "data/model/records/UserAttr.h"
#include "engine/Input.h"
#include "engine/drawing/Screen.h"
#include "engine/interface/Image.h"
#include "ui/popup/SimplePopup.h"
#include "ui/rewards/AllClearRewardIcon.h"
#include "ui/rewards/PopupCommonReward.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"
#include "ui/rewards/RewardEffector.h"
#include "ui/rewards/RewardItemDetail.h"
#include "world/hud/Hud.h"
#include "world/hud/TopCoinUI.h"

namespace {

using enum PopupSubtitleMissionAllClear::EParam;
using testing::ElementsAre;

class RewardDisplays : public Hud {
protected:
    void ArriveWith(int cash, const char* language = "en") {
        ShowMap(language);
        Model().user_attr->cash = cash;
        // The display has to be there first, since the subscription hangs on it.
        MessageBroker::Subscribe<TopCoinUI::MessageUpdateCount>(*hud, [this](auto& told) { counter = told.Count; });
    }
    // isOwned tells whether the cash already contains the rewards. With 120 and a reward of 50 the
    // counter then starts at 70 and climbs to 120; otherwise it goes from 120 to 170.
    static void Present(const std::string& items, bool isOwned) {
        PopupManager::Instance().Show<PopupSubtitleMissionAllClear>(
            {{S_REWARD_ITEM_IDS, items}, {V_ITEM_APPEAR_POS, Vector3()}, {B_UPDATE_FROM_SERVER_DATA, isOwned}});
        ASSERT_TRUE(Opens<PopupSubtitleMissionAllClear>());
    }
    static std::vector<std::string> Row() {
        std::vector<std::string> row;
        for (const auto& icon : Top()->gameObject->GetComponentsInChildren<AllClearRewardIcon>())
            row.push_back(Text::Format("{0} at {1}", icon->rewardData().ToString(),
                                       icon->GetComponent<RectTransform>()->AnchoredPosition().x));
        return row;
    }
    static bool Closes() {
        return WaitUntil([] { return !Top(); }, 3);
    }

    int counter = -1;
};

TEST_F(RewardDisplays, TheyWaitForATapAndAreCountedWhenTheyLand) {
    ArriveWith(120);
    Present("8:0:10,5:0:2,1:0:50", true);
    // The order is not the one in the text, and the tiles stand 200 apart around 0.
    EXPECT_THAT(Row(), ElementsAre("5:0:2 at -200", "1:0:50 at 0", "8:0:10 at 200"));
    Tap({500, 100});  // too early
    Wait(3);
    ASSERT_TRUE(Top());
    EXPECT_EQ(counter, 70);
    Tap({500, 100});
    Wait(0.42);
    Picture("rewards_flying");
    Wait(0.2);
    EXPECT_EQ(counter, 120);
    EXPECT_TRUE(Closes());

    Present("1:0:50", false);
    Wait(1);
    Tap({500, 100});
    EXPECT_TRUE(Closes());
    EXPECT_EQ(counter, 170);
}

TEST_F(RewardDisplays, NothingShinesThroughThem) {
    OpenWindow();
    ArriveWith(0);
    // Pixels lie row after row, so this is row 260, column 200; the next one takes column 400 of
    // the same row.
    const auto besidePanel = [] { return TakePicture()->Pixels()[size_t(Screen::Width() * 260 + 200)]; };
    const auto onPanel = [] { return TakePicture()->Pixels()[size_t(Screen::Width() * 260 + 400)]; };
    SimplePopup::Alert("E_OFFLINE");
    ASSERT_TRUE(Opens<PopupSimple>());
    EXPECT_NE(onPanel(), besidePanel());
    Present("1:0:50", false);
    // Equal colours mean that the alert's panel below can't be told from its surroundings any
    // more.
    EXPECT_EQ(onPanel(), besidePanel());
}

TEST_F(RewardDisplays, NoneOrTooManyOrTheBackKeyLeaveNothingBehind) {
    ArriveWith(120, "ko");
    Present("null", false);
    EXPECT_TRUE(Closes());

    Present("1:0:50,5:0:1,3:3001:1500,3:3002:1,3:3003:1,3:3004:1,3:11001:2,3:20001:1,8:0:1,8:0:2", true);
    // Ten rewards are given, eight tiles appear.
    EXPECT_EQ(Row().size(), 8u);
    Wait(1.5);
    Picture("rewards_many_ko");
    Input::PressKey(EKey::BACK);
    EXPECT_TRUE(Closes());
    EXPECT_EQ(counter, 120);
}

TEST_F(RewardDisplays, AGiftOfTimeSaysHowLongItLasts) {
    ArriveWith(0);
    PopupManager::Instance().Show<PopupCommonReward>({{"item_ids", "3:20002:1,1:0:1200"}});
    ASSERT_TRUE(Opens<PopupCommonReward>());
    EXPECT_EQ(GameObject::Find("TXT_content")->GetComponent<Label>()->GetText(),
              "Endless Hearts 120 min\nand Coins x1,200");
    Top()->Exit();
    EXPECT_TRUE(Closes());

    Present("3:20002:1,1:0:50", true);
    std::vector<std::string> captions;
    for (const auto& icon : Top()->gameObject->GetComponentsInChildren<AllClearRewardIcon>())
        captions.push_back(icon->gameObject->GetComponentInChildren<Label>(false)->GetText());
    EXPECT_THAT(captions, testing::UnorderedElementsAre("x50", testing::HasSubstr("120 min")));
}

TEST_F(RewardDisplays, AStreamOfCopiesReportsItsEndOnce) {
    ArriveWith(0);
    // An amount of 0 still sends 1 copy, 3 sends 3, and 25 stops at 10. The first pair names its
    // type so that the others can be plain braces.
    for (const auto& [reward, copies] : {std::pair{"1:0:0", 1}, {"1:0:3", 3}, {"1:0:25", 10}}) {
        const auto effector = Template::Load(RewardEffector::TEMPLATE)->Instantiate<RewardEffector>(hud->transform);
        int ends = 0;
        effector->onFinished = [&] { ++ends; };
        effector->Play(reward, {-300, 300}, false);
        Wait(0.4);
        Picture("stream");
        // One child belongs to the effector itself; it is what remains at the end.
        EXPECT_EQ(effector->transform->ChildCount() - 1, copies) << reward;
        EXPECT_EQ(ends, 0);
        Wait(1);
        EXPECT_EQ(ends, 1) << reward;
        EXPECT_EQ(effector->transform->ChildCount(), 1);
        EXPECT_FALSE(effector->IsPlaying());
    }
}

TEST_F(RewardDisplays, ATileHasAPictureForEveryKind) {
    ArriveWith(0);
    for (int kind = 0; kind <= int(ERewardType::GIFT_BOX_03); ++kind) {
        const auto tile = Template::Load("Prefabs/UI/Common/RewardTile")->Instantiate<RewardItemDetail>(hud->transform);
        // 140 apart from -350 on, so that the picture shows them side by side. Even kinds get
        // rays, odd ones don't.
        tile->GetComponent<RectTransform>()->SetAnchoredPosition({140.f * float(kind) - 350, 0});
        tile->Init(ERewardType(kind), 1200, kind % 2 == 0);
        EXPECT_TRUE(tile->transform->Find("Picture")->GetComponent<Image>()->sprite) << kind;
        EXPECT_EQ(tile->transform->Find("Rays")->gameObject->IsActive(), kind % 2 == 0);
    }
    Frames(1);
    Picture("tiles");
}

}  // namespace
