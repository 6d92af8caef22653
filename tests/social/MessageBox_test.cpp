#include "core/platform/QORCommon.h"
#include "events/EventHelper.h"
#include "events/royale/DiradAdizuz.h"
#include "events/shared/RewardsAtArrival.h"
#include "locale/ProjectExtensions.h"
#include "localserver/Database.h"
#include "server/KeptCalls.h"
#include "social/LetterBox.h"
#include "social/hearts/PopupHeartFull.h"
#include "ui/IndicatorUI.h"
#include "ui/popup/PopupSimple.h"
#include "ui/rewards/PopupCommonReward.h"

using MessageBox = LetterBox;

static constexpr const char* WITH_WELCOME = "Friends send hearts; Welcome to the quay!; ";

TEST_F(MessageBox, TheWelcomeGiftIsTakenOnceAndStaysAfterAFailure) {
    SignIn(5);
    OpenBox();
    Picture("box");
    EXPECT_EQ(Rows(), WITH_WELCOME);
    const int coins = Model().user_attr->cash;

    Order("batch", {Fault::ERROR, 9004});
    Take(1);
    CloseAlerts();
    EXPECT_EQ(Rows(), WITH_WELCOME);
    EXPECT_EQ(Model().user_attr->cash, coins);

    Take(1);
    ASSERT_TRUE(Opens<PopupCommonReward>());
    EXPECT_EQ(Model().user_attr->cash, coins + 300);
    Picture("reward");
    Top()->Exit();
    ASSERT_TRUE(Opens<PopupHeartBox>());
    EXPECT_EQ(Rows(), "Friends send hearts; Welcome to the quay! (done); ");
    Reopen();
    EXPECT_EQ(Rows(), "Friends send hearts; ");
}

TEST_F(MessageBox, HeartsOfFriendsAreOneRowAndOnlyAsManyAreTakenAsThereIsRoomFor) {
    SignIn(5);
    Befriend();
    SendHeart();
    OpenBox();
    EXPECT_EQ(Rows(), "Friends send hearts; Hearts for you x1; Welcome to the quay!; ");

    Take(1);
    ASSERT_TRUE(Opens<PopupHeartFull>());
    Top()->Exit();
    ASSERT_TRUE(Opens<PopupHeartBox>());

    Calls().userAttr_heart_decr({}, 2, true, false);
    const int hearts = ServerDatas::UserAttr::GetHeart();
    Take(1);
    ASSERT_TRUE(Opens<PopupCommonReward>());
    EXPECT_EQ(ServerDatas::UserAttr::GetHeart(), hearts + 1);
    Top()->Exit();
    ASSERT_TRUE(Opens<PopupHeartBox>());
    Frames(3);
    EXPECT_EQ(Rows(), WITH_WELCOME);
}

TEST_F(MessageBox, SaysThatLettersAreOnTheirWay) {
    SignIn(5);
    Order("batch", {Fault::HOLD});
    PopupManager::Instance().Show<PopupHeartBox>();
    ASSERT_TRUE(Opens<PopupHeartBox>());
    Wait(4);
    Picture("letters_to_come");
    EXPECT_TRUE(Control("TXT_loading"));
    ReleaseHeld();
    Drain();
    Frames(3);
    EXPECT_FALSE(Control("TXT_loading"));
    EXPECT_EQ(Rows(), WITH_WELCOME);
}

TEST_F(MessageBox, AFailedLookKeepsTheMessagesAndTheBlock) {
    SignIn(5);
    OpenBox();
    Model().user_data->SetStatusMsgBlock(true);
    for (const char* path : {"batch", "register/msg/block"}) Order(path, {Fault::ERROR, 9004});
    Reopen();
    CloseAlerts();
    EXPECT_EQ(Rows(), WITH_WELCOME);
    EXPECT_EQ(Model().user_data->msg_blocked, "1");

    Reopen();
    EXPECT_EQ(Model().user_data->msg_blocked, "0");
    EXPECT_EQ(Rows(), WITH_WELCOME);
}

TEST_F(MessageBox, TheLetterBoxTellsWhetherLettersGetThrough) {
    SignIn(5);
    OpenBox();
    for (const auto& [isBlocked, fails, text] : {std::tuple(false, false, "POPUP_KAKAO_MSG_ALLOW_CONTENT"),
                                                 {true, true, "POPUP_KAKAO_MSG_DENY_CONTENT"},
                                                 {true, false, "POPUP_KAKAO_MSG_ALLOW_CONTENT"}}) {
        Model().user_data->SetStatusMsgBlock(isBlocked);
        if (fails) Order("register/msg/block", {Fault::ERROR, 9004});
        Top()->OnButtonEvent(*Control("BTN_letterBox")->GetComponent<Button>());
        Drain();
        Frames(3);
        std::string said;
        while (!Cast<PopupHeartBox>(Top())) {
            if (const auto label = Control("TXT_content")) said += label->GetComponent<Label>()->GetText();
            Top()->Exit(), Wait(1);
        }
        EXPECT_THAT(said, testing::HasSubstr(ProjectExtensions::Locale(text)));
        EXPECT_EQ(Model().user_data->msg_blocked, fails ? "1" : "0");
    }
}

// Each return to the letters asks for them anew, and the answer may come behind the next tap.
TEST_F(MessageBox, ACollectedLetterStaysDoneWhenTheListComesMeanwhile) {
    SignIn(5);
    Befriend();
    QorVXP::SetFACEBOOK_ID("me");
    OpenBox();
    const auto press = [](const char* tab) { Touch(Control(tab)), Wait(0.5); };
    press("BTN_tab_heartSend");
    Order("batch", {Fault::HOLD});
    press("BTN_tab_message");
    Wait(4);
    const int coins = Model().user_attr->cash;
    Touch(In(Cells()[1], "BTN_confirm"));
    ReleaseHeld();
    ASSERT_TRUE(Opens<PopupCommonReward>());
    EXPECT_EQ(Model().user_attr->cash, coins + 300);
    Top()->Exit();
    ASSERT_TRUE(Opens<PopupHeartBox>());
    Picture("done");
    EXPECT_EQ(Rows(), "Friends send hearts; Welcome to the quay! (done); ");
    press("BTN_tab_heartSend");
    press("BTN_tab_message");
    EXPECT_EQ(Rows(), "Friends send hearts; ");
}

class LostLetters : public LetterBox, public testing::WithParamInterface<Local::Fault::EKind> {};

TEST_P(LostLetters, ArePaidAndShownOnce) {
    SignIn(5);
    Befriend();
    SendHeart();
    OpenBox();
    Calls().userAttr_heart_decr({}, 3, true, false);
    const int coins = Model().user_attr->cash, hearts = ServerDatas::UserAttr::GetHeart();
    const auto takeInVain = [&](size_t row) {
        Order("batch", {GetParam()});
        Touch(In(Cells()[row], "BTN_confirm"));
        ASSERT_TRUE(WaitUntil([] { return !Cast<PopupHeartBox>(Top()); }, 30));
        CloseAlerts();
    };
    takeInVain(2);
    Take(2);
    ASSERT_TRUE(Opens<PopupCommonReward>());
    EXPECT_EQ(Model().user_attr->cash, coins + 300);
    Top()->Exit();
    ASSERT_TRUE(Opens<PopupHeartBox>());
    takeInVain(1);
    Reopen();
    EXPECT_EQ(Rows(), "Friends send hearts; ");
    Top()->Exit();
    EXPECT_THAT(RewardsAtArrival::Show(), testing::ElementsAre("5:0:1"));

    Later(TimeSpan::FromDays(1));
    OpenBox();
    EXPECT_EQ(Rows(), "Friends send hearts; ");
    EXPECT_TRUE(Answers([](auto done) { Calls().userAttr(done, false); }));
    EXPECT_EQ(Model().user_attr->cash, coins + 300);
    EXPECT_EQ(ServerDatas::UserAttr::GetHeart(), hearts + 1);
    EXPECT_THAT(RewardsAtArrival::Show(), testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(Never, LostLetters, testing::Values(Local::Fault::DROP, Local::Fault::LOSE_REPLY));

// The answer never came here, and the player goes on with their tablet. There they take the gift, and one of the
// hearts.
class LettersOnTwoDevices : public LetterBox, public testing::WithParamInterface<Local::Fault::EKind> {
protected:
    void SignInOnBoth() {
        SignIn(5);
        for (WireClient* device : {&phone, &tablet}) device->playerId = QorVXP::SERVER_PID();
        phone.Call("vxp/platform",
                   {{"platform", "QOR_GUEST"}, {"platform_id", "guest"}, {"server_pid", phone.playerId}});
        tablet.Call("vxp/platform", {{"platform", "QOR_GUEST"}, {"platform_id", "guest"}});
    }
    static void MoveTo(WireClient& device) {
        device.Call("init/re", {{"platform_id", device.playerId}});
        device.LogIn();
    }
    static bool SaysThatItFollows() {
        for (const auto& sign : GameObject::FindComponents<IndicatorUI>(true))
            for (const auto& label : sign->gameObject->GetComponentsInChildren<Label>(false))
                if (label->GetText() == ProjectExtensions::Locale("REWARD_FOLLOWS")) return true;
        return false;
    }
    static void Leave() {
        Top()->Exit();
        EXPECT_TRUE(WaitUntil([] { return !Top(); }, 2));
    }
    WireClient phone{QORCommon::DeviceUniqueIdentifier()}, tablet{"tablet"};
};

TEST_P(LettersOnTwoDevices, ShowWhatTheyHaveBroughtToEach) {
    const bool isPaidHere = GetParam() == Fault::LOSE_REPLY;
    SignInOnBoth();
    Befriend();
    SendHeart();
    Later(TimeSpan::FromDays(1));
    SendHeart();
    for (const auto& [row, there, here] : {std::tuple(2, "1:0:300,3:3011:1", ""), {1, "5:0:2", "5:0:1"}}) {
        SCOPED_TRACE(there);
        OpenBox();
        if (ServerDatas::UserAttr::GetHeart() > 0) Calls().userAttr_heart_decr({}, 4, true, false);
        std::string first;
        for (const auto& [id, letter] : Model().message_set)
            if (first.empty() && (int(letter->GetMessageType()) == 1) == (row == 1)) first = id;
        Order("batch", {GetParam(), 503});
        Touch(In(Cells()[size_t(row)], "BTN_confirm"));
        ASSERT_TRUE(WaitUntil([] { return !Cast<PopupHeartBox>(Top()); }, 30));
        CloseAlerts();
        EXPECT_EQ(SaysThatItFollows(), GetParam() == Fault::STATUS);
        if (GetParam() == Fault::STATUS) Picture("follows");
        Leave();

        MoveTo(tablet);
        tablet.Call("message/accept", {{"msg_id", first}, {"data", ""}});
        MoveTo(phone);
        OpenBox();  // which takes the call along
        KeptCalls::SendAgain({});
        Drain();
        Leave();
        const std::string shown = isPaidHere ? there : here;
        EXPECT_EQ(Text::Join(RewardsAtArrival::Show(), "; "), shown);
    }
    OpenBox();
    EXPECT_EQ(Rows(), "Friends send hearts; ");
}

INSTANTIATE_TEST_SUITE_P(After, LettersOnTwoDevices,
                         testing::Values(Local::Fault::DROP, Local::Fault::LOSE_REPLY, Local::Fault::STATUS));

TEST_F(MessageBox, AGiftWhoseTimeRanOutWhileTheBoxWasOpenIsNotCelebrated) {
    SignIn(5);
    Later(TimeSpan::FromDays(5));
    SignIn(5);
    OpenBox();
    ASSERT_EQ(Rows(), "Friends send hearts; We kept the oven warm; Welcome to the quay!; ");
    const int coins = Model().user_attr->cash;
    Later(TimeSpan::FromDays(8));
    Take(1);
    EXPECT_THAT(Shown(), testing::HasSubstr("This gift has expired"));
    Picture("expired");
    CloseAlerts();
    EXPECT_EQ(Rows(), WITH_WELCOME);
    EXPECT_EQ(Model().user_attr->cash, coins);
}

TEST_F(MessageBox, WhoeverHasBecomeAFriendSinceTheStartIsKnown) {
    SignIn(5);
    Befriend();
    Model().friend_set.Clear();
    Model().UpdateFriendSet();
    SendHeart("2");
    OpenBox();
    EXPECT_EQ(Rows(), "Friends send hearts; A friend needs hearts x1; Welcome to the quay!; ");
    EXPECT_EQ(Model().friend_set.Count(), 1);
}

TEST_F(MessageBox, HeartsOfTheTeamAreOneRowAboveAllElse) {
    SignIn(5);
    for (const int kind : {3000, 4003, 4003}) {
        const Json heart = Json::Object().Set("m_type", kind).Set("team_id", 1).Set("team_name", "Bakers");
        Local::Database(serverOptions.database, false)
            .Run("INSERT INTO messages (receiver, json) VALUES (?, ?)",
                 {Model().user_id(), Json(heart).Set("tm", Model().serverTime().UnixMilliseconds()).WriteCompact()});
    }
    Befriend();
    SendHeart();
    OpenBox();
    EXPECT_EQ(Rows(), "Hearts from your team x3; Friends send hearts; Hearts for you x1; Welcome to the quay!; ");
    Picture("team_hearts");
    Calls().userAttr_heart_decr({}, 2, true, false);
    const int hearts = ServerDatas::UserAttr::GetHeart();
    Take(0);
    ASSERT_TRUE(Opens<PopupCommonReward>());
    EXPECT_EQ(ServerDatas::UserAttr::GetHeart(), hearts + 2);
    EXPECT_EQ(EventHelper::DiradAdizuz::GetTodayRecievedMessage(), 1) << "the lantern show allows so many a day";
    Top()->Exit();
    ASSERT_TRUE(Opens<PopupHeartBox>());
    Frames(3);
    EXPECT_EQ(Rows(), "Hearts from Bakers x1; Friends send hearts; Hearts for you x1; Welcome to the quay!; ");
}

TEST_F(MessageBox, ALongLetterGoesOnlyByItsButton) {
    SignIn(5);
    Local::Database(serverOptions.database, false)
        .Run("INSERT INTO messages (receiver, json) VALUES (?, ?)",
             {Model().user_id(), R"({"m_type": 18, "title": "A long story", "body": "Once upon a time"})"});
    OpenBox();
    const size_t rows = Cells().size();
    const auto leave = [&](const std::function<void()>& byIts) {
        size_t story = 0;
        while (In(Cells().at(story), "TXT_msgTitle")->GetComponent<Label>()->GetText() != "A long story") ++story;
        Take(story);
        ASSERT_TRUE(Opens<PopupSimple>());
        byIts();
        ASSERT_TRUE(Opens<PopupHeartBox>());
        Reopen();
    };
    leave([] { Top()->OnAndroidBackbutton(); });
    EXPECT_EQ(Cells().size(), rows);
    leave([] { Control("BTN_no")->GetComponent<Button>()->Click(); });
    EXPECT_EQ(Cells().size(), rows - 1);
}

TEST_F(MessageBox, WhoHasAPlaceInTheRankingFindsItsMedalOnTheBox) {
    Serve("permanent_event", R"([{"id": 13, "event_id": 13, "subevent_id": 7, "timer_type": 1}])");
    SignIn(5);
    Model().highLevelSeason = 7;
    const auto dress = [] {
        const auto figure = Control("LetterBox")->GetComponent<Skeleton>();
        return figure->AnimationName() + " " + figure->Skin();
    };
    OpenBox();
    EXPECT_EQ(dress(), "body_default default");
    Answers([](auto done) { Calls().ranking_stageClear(done, 7, 1, 0, true, false); });
    Reopen();
    Picture("ranked");
    EXPECT_EQ(dress(), "body_rank 4");
    Answers([](auto done) { Calls().ranking_update_point(done, 7, 1'000'000, false); });
    Answers([](auto done) { Calls().ranking_stageClear(done, 7, 2, 0, true, false); });
    Reopen();
    Picture("first");
    EXPECT_EQ(dress(), "body_rank 1");
}

TEST_F(MessageBox, TheOfferOfTheJukeboxCountsDownByItsOwnClock) {
    const std::string end = DateTime::UtcNow().AddMinutes(5 * 60 + 30).ToText();
    Serve("permanent_event",
          R"([{"id": 1, "event_id": 15, "subevent_id": 7, "timer_type": 1, "end_date": ")" + end + R"("}])");
    SignIn(25);
    Statics::Instance().assetbundle_url.Clear();
    EventHelper::PreCheck(false);
    for (const int zone : {9, 0, -8}) {
        QorVXP::SetGLOBAL_TIME_OFFSET(zone);
        OpenBox();
        Picture(Text::Format("jukebox_{0}", zone));
        std::vector<std::string> left;
        for (const auto& cell : Cells())
            if (const auto text = In(cell, "TXT_remainTime")) left.push_back(text->GetComponent<Label>()->GetText());
        EXPECT_EQ(left, std::vector<std::string>{"5h left"}) << zone;
        Top()->Exit();
        ASSERT_TRUE(WaitUntil([] { return !Top(); }, 2));
    }
}
