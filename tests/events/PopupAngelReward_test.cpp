/*
 * Shows the reward popup with one Parameters object for each page and judges it by the objects it
 * leaves in the scene, read through the helpers of EventRewards. A test lets the page come to
 * rest, checks it and presses the back key, which turns to the next page or closes the popup.
 * Callbacks append to a string or set a flag, so that order and number of calls can be compared at
 * the end. The tests run with the map and without it, with several requests at once, and with a
 * picture that cannot be loaded.
 */
#include "events/rewards/PopupAngelReward.h"

#include "engine/drawing/Sprite.h"
#include "engine/files/Resources.h"
#include "engine/interface/Canvas.h"
#include "engine/motion/Skeleton.h"
#include "events/EventHelper.h"
#include "events/EventRows.h"
#include "ui/popup/PopupSimple.h"
#include "ui/rewards/AllClearRewardIcon.h"

namespace {

using enum PopupAngelReward::EParam;

class EventRewards : public EventRows {
protected:
    // Writes one character for each icon, in the order in which they are found: the item type
    // below 9, and a question mark from 9 on, so that two-digit types cannot be mistaken for two
    // icons. A row that isn't there gives an empty text, just like a row without icons.
    static std::string Row(const std::string& name) {
        std::string kinds;
        if (const auto row = Control(name))
            for (const auto& icon : row->gameObject->GetComponentsInChildren<AllClearRewardIcon>())
                kinds += icon->rewardData().item_type < 9 ? std::to_string(icon->rewardData().item_type) : "?";
        return kinds;
    }
    static std::string Rows() { return Row("RT_Reward_Group1") + "/" + Row("RT_Reward_Group2"); }
    static Ref<Skeleton> Pibbo() { return Control("m_spine_pibbo")->GetComponent<Skeleton>(); }
    // The orders are listed in the sequence of the search, so comparing two lists notices a canvas
    // that was added or removed as well as one with another order.
    static std::vector<int> CanvasOrders(const Component& root) {
        std::vector<int> orders;
        for (const auto& canvas : root.gameObject->GetComponentsInChildren<Canvas>(true))
            orders.push_back(canvas->sortingOrder);
        return orders;
    }
};

}  // namespace

TEST_F(EventRewards, PagesFollowOneAnotherAndTheBarsAreLeftAsTheyWere) {
    OpenWindow(853, 640);
    ShowMap("ko");
    const auto orders = CanvasOrders(*hud);
    std::string happened;
    const std::function<void()> arrived = [&] { happened += "arrived "; };
    const std::vector<PopupAngelReward::DirectSpriteParamInfo> trophy = {
        {Resources::Load<Sprite>("icon_trophy"), "Cup"}};
    // Beside each page stands what Rows() must give. The first has items of the types 1, 3, 5 and
    // 3, and 5 and 1 are expected above, 3 and 3 below. One sprite and two batteries make three
    // question marks, and a card makes no icons at all. The literal of the second page is in two
    // pieces because a compiler that honours trigraphs reads two question marks and a slash as a
    // backslash.
    const std::pair<Parameters, const char*> pages[] = {
        {{{S_REWARD_ITEM_IDS, "1:0:100,3:3001:1,5:0:3,3:3002:1"}, {C_DST_CALLBACK, arrived}}, "51/33"},
        {{{S_REWARD_SPRITE_DIRECT, trophy}, {S_REWARD_BATTERY, "gauge_1,gauge_3"}, {S_SKIN_NAME, "DiradAdizuz"}},
         "???"
         "/"},
        {{{S_REWARD_CARD_IMAGE, "angel_reward,BT_OK,angel_rain_cloud"}, {S_TITLE, "POPUP_WIN_EVENT_TITLE"}}, "/"},
        {{{S_REWARD_ITEM_IDS, "1:0:9,3:3001:1,3:3002:1,3:3003:1,3:3011:1,3:20001:1,5:0:1"},
          {S_TITLE, "POPUP_WIN_EVENT_TITLE"},
          {S_SUB_TITLE, "POPUP_WIN_EVENT_CONGRATURATION"},
          {S_SUB_TITLE_CONTENT, "POPUP_WIN_EVENT_NOTI_1"}},
         "513/3333"}};
    std::vector<Parameters> all;
    for (const auto& [page, rows] : pages) all.push_back(page);
    PopupAngelReward::Show([&] { happened += "closed"; }, true, all);

    ASSERT_TRUE(Opens<PopupAngelReward>());
    int number = 0;
    for (const auto& [page, rows] : pages) {
        Wait(1.2);
        Picture("page_" + std::to_string(++number));
        EXPECT_EQ(Rows(), rows);
        EXPECT_EQ(bool(Control("OBJ_reward_card")), page.Has(S_REWARD_CARD_IMAGE));
        EXPECT_TRUE(Control("RT_next") && !Control("TXT_touchInput"));
        // The first press starts the turn of the page. One frame later a second one comes while
        // things still move, and it must not skip a page, or the next round of the loop would find
        // the wrong rows.
        Top()->OnAndroidBackbutton();
        Frames(1);
        // The std::string makes this a comparison of texts; two plain literals would be compared
        // by address.
        if (rows != std::string("/")) Top()->OnAndroidBackbutton();  // in mid-flight
        Wait(0.7);
    }
    ASSERT_TRUE(Opens<PopupSimple>());
    // The item 3:20001:1 was on the last page, and the popup that follows must name it.
    EXPECT_THAT(Shown(), testing::HasSubstr(ItemIdsData("3:20001:1").name()));
    CloseAlert();
    // The text also proves that each callback ran once, and the one of the first page before the
    // one for closing.
    EXPECT_EQ(happened, "arrived closed");
    EXPECT_EQ(CanvasOrders(*hud), orders);
}

TEST_F(EventRewards, AnIconsNameLiesBelowItsPictureOfAnySize) {
    ShowMap();
    for (const Vector2 size : {Vector2(90, 90), Vector2(300, 192)}) {
        PopupAngelReward::Show({}, false, {Parameters{{S_REWARD_ITEM_IDS, "1:0:100"}, {V_CUSTOM_REWARD_SIZE, size}}});
        ASSERT_TRUE(Opens<PopupAngelReward>());
        Wait(1.2);
        Picture(Text::Format("icon_{0}", size.x));
        const auto icon = Control("RT_Reward_Group1")->gameObject->GetComponentInChildren<AllClearRewardIcon>();
        const auto name = icon->gameObject->GetComponentInChildren<Label>(false)->GetComponent<RectTransform>();
        // Positions count from the middle of the picture, upwards. For a height of 192 the lower
        // edge is at -96, so the upper edge of the label, its centre plus half its height, may be
        // at most -96; for 90 the limit is -45.
        EXPECT_LE(name->AnchoredPosition().y + name->Size().y / 2, -size.y / 2);
        EXPECT_GE(name->Size().x, size.x) << "it may be as wide";
        Top()->OnAndroidBackbutton();
        // The popup must be gone before the next size is shown, since a request made while one is
        // open has to wait for it.
        ASSERT_TRUE(WaitUntil([] { return !Top(); }, 3));
    }
}

TEST_F(EventRewards, ItClosesAlsoWhereNoBarAnswers) {
    Serve("permanent_event", R"([{"id": 1, "event_id": 20}])");
    SignIn(15);
    InstallBundle("angel_reward");
    InstallBundle("halloween");  // on whose pictures the event would wait
    EventHelper::GetEventBaseByEventId(PermanentEventExtension::HALLOWEEN)->PreCheck(false);
    bool isClosed = false;
    PopupAngelReward::Show([&] { isClosed = true; }, false,
                           {Parameters{{S_REWARD_ITEM_IDS, "1:0:100,3:20001:1"}, {S_SKIN_NAME, "DiradAdizuz"}}});
    ASSERT_TRUE(Opens<PopupAngelReward>());
    // The page names a different skin, but with the event prechecked this one is expected.
    EXPECT_EQ(Pibbo()->Skin(), "halloween");
    Top()->OnAndroidBackbutton();
    EXPECT_TRUE(WaitUntil([&] { return isClosed; }, 2));
    // A popup that came after the closing would have these frames to appear. In the first test one
    // follows for the same item, but there the second argument of Show is true.
    Frames(5);
    EXPECT_FALSE(Top());
}

// A team's gift and a race's prize may come at the same moment, and both of their owners wait.
TEST_F(EventRewards, OneThatComesWhileAnotherIsOpenFollowsIt) {
    ShowMap();
    std::string closed;
    for (const char* name : {"first ", "second ", "third"})
        PopupAngelReward::Show([&closed, name] { closed += name; }, false,
                               {Parameters{{S_REWARD_ITEM_IDS, "1:0:100"}}});
    // Each press may close just one popup. If two closed together, or in another order, the text
    // would miss the expected step, such as "first second " after the second press.
    for (const char* all : {"first ", "first second ", "first second third"}) {
        ASSERT_TRUE(Opens<PopupAngelReward>());
        Wait(1.2);
        Top()->OnAndroidBackbutton();
        ASSERT_TRUE(WaitUntil([&] { return closed == all; }, 3)) << closed;
        Frames(3);
    }
    EXPECT_FALSE(Top());
}

TEST_F(EventRewards, ALostTierKeepsTheFriendsSad) {
    ShowMap();
    AllowMissing("arrow");
    PopupAngelReward::Show({}, false,
                           {Parameters{{E_TUBE_REWARD, "angel_reward,angel_crown,angel_rain_cloud,tube_down"}},
                            Parameters{{S_REWARD_CARD_IMAGE, "nowhere,BT_OK,card"}}});
    ASSERT_TRUE(Opens<PopupAngelReward>());
    Wait(1.5);
    Picture("tube_down");
    EXPECT_TRUE(Control("m_spine_fail") && Control("OBJ_tube_reward") && !Control("Glitter"));
    Top()->OnAndroidBackbutton();
    Wait(1.5);
    // This is after the turn to the second page, whose bundle doesn't exist. The popup still has
    // to stand there with its figure, and the failure shows up in the log alone.
    EXPECT_EQ(Pibbo()->AnimationName(), "idle2");
    ExpectLog(ELog::ERROR, "Custom Assetbundle is Null : nowhere");
}
