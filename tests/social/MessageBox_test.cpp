#include "WireClient.h"
#include "core/ObserverManager.h"
#include "data/model/records/Message.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/UserData.h"
#include "engine/interface/Button.h"
#include "events/EventRows.h"
#include "social/MessageBoxManager.h"
#include "social/PopupHeartBox.h"
#include "social/hearts/PopupHeartFull.h"
#include "social/inbox/MessageBoxCell.h"
#include "ui/rewards/PopupCommonReward.h"

namespace {

// A player at their letter box, and a friend who writes to them.
class MessageBox : public EventRows {
protected:
    void Befriend() {
        ben.LogIn();
        Answers([&](auto done) { Calls().friend_list_set(done, std::vector{ben.playerId}, false); });
        Answers([&](auto done) { Calls().friend_list(done, false); });
    }
    void SendHeart() {
        ben.Call("message/send", {{"receiver_id", Model().user_id()}, {"m_type", "1"}, {"data_set", ""}});
    }
    static void OpenBox() {
        PopupManager::Instance().Show<PopupHeartBox>();
        ASSERT_TRUE(Opens<PopupHeartBox>());
        Drain();
        Frames(3);
    }
    static void Reopen() {
        Top()->Exit();
        ASSERT_TRUE(WaitUntil([] { return !Top(); }, 2));
        OpenBox();
    }

    // The rows from top to bottom, as "Welcome to the quay! (Collect)"; without a button it is done.
    static std::vector<Ref<MessageBoxCell>> Cells() {
        std::vector<Ref<MessageBoxCell>> cells;
        for (const auto& cell : Top()->gameObject->GetComponentsInChildren<MessageBoxCell>(false))
            cells.push_back(cell);
        std::ranges::sort(cells, std::greater(), [](const auto& cell) { return cell->transform->Position().y; });
        return cells;
    }
    static Ref<RectTransform> In(const Ref<MessageBoxCell>& cell, const std::string& name) {
        for (const auto& part : cell->gameObject->GetComponentsInChildren<RectTransform>(false))
            if (part->gameObject->name == name) return part;
        return nullptr;
    }
    static std::string Rows() {
        std::string all;
        for (const auto& cell : Cells()) {
            all += In(cell, "TXT_msgTitle")->GetComponent<Label>()->GetText();
            if (In(cell, "OBJ_complete")) all += " (done)";
            if (const auto badge = In(cell, "TXT_msgCnt")) all += " x" + badge->GetComponent<Label>()->GetText();
            all += "; ";
        }
        return all;
    }
    static void Take(size_t row) {
        ASSERT_LT(row, Cells().size());
        Cells()[row]->OnButtonEvent(*In(Cells()[row], "BTN_confirm")->GetComponent<Button>());
        Drain();
        Frames(3);
    }

    WireClient ben{"ben"};
};

constexpr const char* WITH_WELCOME = "Friends send hearts; Welcome to the quay!; ";

}  // namespace

TEST_F(MessageBox, TheWelcomeGiftIsTakenOnceAndStaysAfterAFailure) {
    SignIn(5);
    OpenBox();
    Picture("box");
    EXPECT_EQ(Rows(), WITH_WELCOME);
    const int coins = Model().user_attr->cash;

    Order("message/accept", {Fault::ERROR, 9004});
    Take(1);
    while (!Cast<PopupHeartBox>(Top())) Top()->Exit(), Wait(1);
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

TEST_F(MessageBox, AFailedLookKeepsTheMessagesAndTheBlock) {
    SignIn(5);
    OpenBox();
    Model().user_data->SetStatusMsgBlock(true);
    for (const char* path : {"message/list", "register/msg/block"}) Order(path, {Fault::ERROR, 9004});
    Reopen();
    while (!Cast<PopupHeartBox>(Top())) Top()->Exit(), Wait(1);
    EXPECT_EQ(Rows(), WITH_WELCOME);
    EXPECT_EQ(Model().user_data->msg_blocked, "1");

    Reopen();
    EXPECT_EQ(Model().user_data->msg_blocked, "0");
    EXPECT_EQ(Rows(), WITH_WELCOME);
}
