#include "data/model/records/friends/FriendRanking.h"
#include "server/PopupNetworkUnavailable.h"
#include "social/LetterBox.h"
#include "social/hearts/PopupHeartRequest.h"
#include "social/hearts/PopupSocialLogin.h"
#include "social/hearts/PrefabHeartCell.h"
#include "ui/popup/PopupSimple.h"

namespace {

class Hearts : public LetterBox {
protected:
    Hearts() { IndicatorUI::CreateInstance(); }

    static void Press(const std::string& name) {
        ASSERT_TRUE(Control(name)) << name;
        Control(name)->GetComponent<Button>()->Click();
        Drain();
        Frames(3);
    }
    static void PickFirst() {
        const auto card = Top()->gameObject->GetComponentInChildren<PrefabHeartCell>(false);
        ASSERT_TRUE(card);
        card->OnButtonEvent(*Control("BTN_base_normal")->GetComponent<Button>());
    }
    void ReadRequestOfBen() {
        SignIn(5);
        Befriend();
        SendHeart("2");
        OpenBox();
        Take(1);
        ASSERT_TRUE(Opens<PopupHeartRequest>());
    }
    std::string InboxOfBen() {
        const Json messages = ben.Call("message/list", {{"reset_stat", "True"}, {"msg_tm", "0"}})["message_set"];
        std::string kinds;
        for (const auto& [id, message] : messages.Members()) kinds += message["m_type"].AsText() + " ";
        return kinds;
    }
    std::string TimeOfLastHeart() const { return Model().friend_set.Get(ben.playerId)->heart_snd_tm; }
};

}  // namespace

TEST_F(Hearts, AFriendWhoAsksIsAnsweredOnceAndAFailureChangesNothing) {
    SignIn(5);
    Befriend();
    SendHeart("2");
    OpenBox();
    EXPECT_EQ(Rows(), "Friends send hearts; A friend needs hearts x1; Welcome to the quay!; ");
    Take(1);
    ASSERT_TRUE(Opens<PopupHeartRequest>());
    EXPECT_FALSE(Control("BTN_heartSend"));
    PickFirst();
    Picture("heart_request");

    const std::string before = TimeOfLastHeart();
    Order("batch", {Fault::ERROR, 9004});
    Press("BTN_heartSend");
    while (!Cast<PopupHeartRequest>(Top())) Top()->Exit(), Wait(1);
    EXPECT_EQ(TimeOfLastHeart(), before);
    EXPECT_EQ(Model().GetMessagesByType(ServerDatas::EMessageType::HEART_REQUEST).size(), 1u);

    Press("BTN_heartSend");
    ASSERT_TRUE(Opens<PopupHeartBox>());
    Frames(3);
    EXPECT_EQ(Rows(), "Friends send hearts; Welcome to the quay!; ");
    EXPECT_EQ(InboxOfBen(), "1 57 ");
    const Json sent = Json::Parse(LastArguments("batch").Get("batch_list"));
    std::string friends;
    for (const Json call : sent.Items()) friends += call["args"]["friend_set"].AsText();
    EXPECT_TRUE(Text::Contains(friends, "heart_snd_tm")) << friends;
    EXPECT_FALSE(Text::Contains(friends, R"(:"")")) << "the server gets no empty texts";
}

// Only the second time had the server sent it.
TEST_F(Hearts, AfterALostAnswerTheServerKnowsWhetherAHeartWasSent) {
    ReadRequestOfBen();
    PickFirst();
    for (const auto fault : {Fault::DROP, Fault::LOSE_REPLY}) {
        const std::string before = TimeOfLastHeart();
        Order("batch", {fault});
        Touch(Control("BTN_heartSend"));
        ASSERT_TRUE(Opens<PopupNetworkUnavailable>());
        Top()->Exit();
        const bool isSent = fault == Fault::LOSE_REPLY;
        ASSERT_TRUE(isSent ? Opens<PopupHeartBox>() : Opens<PopupHeartRequest>());
        Drain();
        EXPECT_EQ(TimeOfLastHeart() != before, isSent);
    }
    Frames(3);
    EXPECT_EQ(Rows(), "Friends send hearts; Welcome to the quay!; ") << "his request was answered";
    EXPECT_EQ(InboxOfBen(), "1 57 ");
}

TEST_F(Hearts, TheTabsSendAndAskEachFriendOnceADay) {
    SignIn(5);
    OpenBox();
    Press("BTN_tab_heartSend");
    ASSERT_TRUE(Opens<PopupSocialLogin>()) << "nobody is there yet";
    Top()->Exit();
    ASSERT_TRUE(Opens<PopupHeartBox>());

    Befriend();
    QorVXP::SetFACEBOOK_ID("me");
    for (const auto& [tab, button] : {std::pair("BTN_tab_heartSend", "BTN_heartSend_enable"),
                                      {"BTN_tab_heartRequest", "BTN_heartRequest_enable"}}) {
        Press(tab);
        EXPECT_FALSE(Control(button));
        PickFirst();
        Frames(2);
        Picture(tab);
        Press(button);
        EXPECT_FALSE(Control(button));
        EXPECT_FALSE(Control("BTN_base_normal")) << "has to wait now";
        EXPECT_TRUE(Control("IMG_base_disable"));
        Wait(0.5);
        const Transform* toast = GameObject::FindComponent<IndicatorUI>()->transform->Find("Toast/RT_base");
        EXPECT_LE(toast->gameObject->GetComponent<RectTransform>()->WorldRect().Top(),
                  Control(tab)->GetComponent<RectTransform>()->WorldRect().y);
    }
    EXPECT_EQ(InboxOfBen(), "1 2 57 ");
}

TEST_F(Hearts, ADiscardedRequestIsGoneForGood) {
    ReadRequestOfBen();
    for (const char* answer : {"BTN_no", "BTN_yes"}) {
        Top()->gameObject->GetComponentInChildren<PrefabHeartCell>(false)->OnButtonEvent(
            *Control("BTN_discard")->GetComponent<Button>());
        ASSERT_TRUE(Opens<PopupSimple>());
        Picture("heart_discard");
        Press(answer);
        if (answer == std::string("BTN_no")) ASSERT_TRUE(Opens<PopupHeartRequest>());
    }
    ASSERT_TRUE(Opens<PopupHeartBox>()) << "it was the only one";
    Reopen();
    EXPECT_EQ(Rows(), "Friends send hearts; Welcome to the quay!; ");
}

TEST_F(Hearts, AFriendInTheRankingShowsTheirPlace) {
    SignIn(5);
    Befriend();
    OpenBox();
    QorVXP::SetFACEBOOK_ID("me");
    Press("BTN_tab_heartSend");
    const auto rank = [] { return Control("TXT_userRank")->GetComponent<Label>()->GetText(); };
    EXPECT_EQ(rank(), "");
    const auto place = std::make_shared<ServerDatas::FriendRanking>();
    place->user_id = Model().friend_set.Get(ben.playerId)->user_id;
    place->rank = 3;
    Model().highLevelSeason = 1;
    Model().friend_ranking_list.push_back(place);
    Press("BTN_namely");
    EXPECT_EQ(rank(), "3");
    Model().highLevelSeason = 0;
    Press("BTN_friendly");
    EXPECT_EQ(rank(), "");
    ExpectLog(ELog::ERROR, "Assetbundle is Null");  // nothing is downloaded here
}

TEST_F(Hearts, ARefusalToLetLettersInAgainMayComeAtTheTitle) {
    SignIn(5);
    ASSERT_TRUE(Model().user_data);
    Model().user_data->SetStatusMsgBlock(true);
    Order("register/msg/block", {Fault::ERROR, 9004});
    PopupManager::Instance().Show<PopupHeartBox>();
    ASSERT_TRUE(WaitUntil([] { return Model().user_data->msg_blocked == "0"; }, 3));
    PopupManager::Instance().Clear();
    Model().Clear();
    Drain();
    EXPECT_EQ(std::ranges::count(Paths(), "register/msg/block"), 1);
}
