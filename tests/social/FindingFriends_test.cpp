#include "account/SigningIn.h"
#include "data/model/records/Friend.h"
#include "engine/interface/Button.h"
#include "social/PopupHeartBox.h"
#include "social/hearts/PrefabHeartCell.h"
#include "tools/PretendSignIn.h"

// From the letter box to a list of friends, who have names and pictures.
TEST_F(SigningIn, WhoeverConnectsAnAccountFindsTheirFriendsInTheLetterBox) {
    ASSERT_TRUE(Start());
    PretendSignIn::Install();
    QorVXP::SetPOLICY_STATUS(QorVXP::EPolicy::AGREED);
    ParloSDK::SetAccountChooser([](Module, ParloSDK::Chosen chosen) { chosen("Robin"); });
    PopupManager::Instance().Show<PopupHeartBox>();
    ASSERT_TRUE(WaitUntil([] { return Cast<PopupHeartBox>(Top()) && Top()->IsOpened() && !Top()->IsAnimating(); }, 2));

    std::string answer;
    Hub().LoginFacebook([&](bool isSuccess, const std::string& text) { answer = isSuccess ? "yes" : "no " + text; });
    ASSERT_TRUE(WaitUntil([] { return Top() && !Cast<PopupHeartBox>(Top()); }));
    Press("BTN_confirm");  // the account is linked
    ASSERT_TRUE(WaitUntil([&] { return !answer.empty(); }));
    EXPECT_EQ(answer, "yes");
    MessageBroker::Publish(PopupHeartBox::MessageEventOnRefreshed());
    Wait(3);
    EXPECT_TRUE(Control("BTN_facebookInvitation"));
    Top()->OnButtonEvent(*Control("BTN_tab_heartSend")->GetComponent<Button>());
    Wait(2);
    Picture("friends");
    EXPECT_GE(Top()->gameObject->GetComponentsInChildren<PrefabHeartCell>(false).size(), 12u);
    EXPECT_EQ(Control("TXT_myName")->GetComponent<Label>()->GetText(), "Robin");
}
