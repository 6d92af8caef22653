#include "account/settings/PopupPolicyAgree.h"

#include "account/SigningIn.h"
#include "account/settings/PopupPolicyAgree2.h"
#include "account/settings/PopupPolicyAgreeBeforePayment.h"
#include "device/VellicorNativeExtension.h"
#include "engine/interface/Image.h"
#include "locale/ProjectExtensions.h"
#include "storage/LocalDataManager.h"

using testing::ElementsAre;
using testing::IsEmpty;

class Agreements : public SigningIn {
protected:
    Agreements() {
        EXPECT_TRUE(Start());
        LocalDataManager::Instance().Init("player");
        NewCalls();
    }

    static bool IsTicked(const std::string& mark) { return Control(mark)->GetComponent<Image>()->IsEnabled(); }
    void AskBeforePayment() {
        PopupPolicyAgreeBeforePayment::CheckProcess([this](bool mayPay) { answers.push_back(mayPay); });
    }

    std::vector<bool> answers;
};

TEST_F(Agreements, OnlyAgreeingToAllIsRecordedAndCannotBeTakenBackMeanwhile) {
    PopupManager::Instance().Show<PopupPolicyAgree>(nullptr, [this](const Parameters& answer) {
        answers.push_back(answer.Get<bool>(PopupPolicyAgree::EParam::B_AGREE));
    });
    Touch("btnAgree1");
    EXPECT_FALSE(IsTicked("imgAgreeAll"));
    Picture("policy");
    Touch("btnAgree2");
    EXPECT_TRUE(IsTicked("imgAgreeAll"));
    Wait(0.3);
    EXPECT_THAT(NewCalls(), IsEmpty());

    Order("useragree/update", {Fault::HOLD});
    Touch("btnAgreeAll");
    PopupManager::Instance().OnAndroidBackButton();
    Wait(1);
    EXPECT_THAT(answers, IsEmpty());
    EXPECT_FALSE(Control("OBJ_sign"));
    Wait(3);
    EXPECT_TRUE(Control("OBJ_sign")) << "the usual one lies below";
    Picture("policy_waits");

    ReleaseHeld();
    Wait(1);
    EXPECT_THAT(answers, ElementsAre(true));
    EXPECT_THAT(NewCalls(), ElementsAre("useragree/update"));
}

// As when the disk of a local server is full.
TEST_F(Agreements, AServerThatCannotRecordItHoldsNobody) {
    PopupManager::Instance().Show<PopupPolicyAgree>(nullptr, [this](const Parameters& answer) {
        answers.push_back(answer.Get<bool>(PopupPolicyAgree::EParam::B_AGREE));
    });
    Wait(0.5);
    Order("useragree/update", {Fault::STATUS, 503});
    Touch("btnAgreeAll");
    EXPECT_EQ(Shown(), ProjectExtensions::Locale("POPUP_NETWORK_UNAVAILABLE_DESC"));
    Press("BTN_close");
    Wait(1);
    EXPECT_THAT(answers, ElementsAre(true));
    EXPECT_TRUE(PopupPolicyAgree::UNSENT.Get());
}

// A scene that ends then must not sign the player out: only the cross refuses.
TEST_F(Agreements, ARefusedAgreementLeavesTheQuestionOpen) {
    bool hasAnswer = true;
    PopupManager::Instance().Show<PopupPolicyAgree>(
        nullptr, [&](const Parameters& answer) { hasAnswer = answer.Has(PopupPolicyAgree::EParam::B_AGREE); });
    Wait(0.5);
    Order("useragree/update", {Fault::ERROR, 9004});
    Touch("btnAgreeAll");
    Wait(1);
    PopupManager::Instance().CloseAll();
    Wait(1);
    EXPECT_FALSE(hasAnswer);
}

TEST_F(Agreements, APaymentWaitsForEveryTickAndAsksOnlyOnce) {
    AskBeforePayment();
    Touch("TGL_Terms");
    Picture("payment");
    EXPECT_FALSE(Control("BTN_Agree"));
    Touch("BTN_close");
    Wait(1);
    EXPECT_THAT(answers, IsEmpty());

    AskBeforePayment();
    for (const char* control : {"TGL_Terms", "TGL_Privacy", "BTN_Agree"}) Touch(control);
    Wait(1);
    EXPECT_THAT(answers, ElementsAre(true));
    EXPECT_EQ(QorVXP::POLICY_STATUS(), QorVXP::EPolicy::AGREED);

    AskBeforePayment();
    EXPECT_THAT(answers, ElementsAre(true, true));
    EXPECT_THAT(NewCalls(), ElementsAre("useragree/update"));
}

TEST_F(Agreements, AccessIsAskedForUntilTheSystemGrantsIt) {
    std::string answer;
    PopupManager::Instance().Show<PopupPolicyAgree2>(
        nullptr, [&](const Parameters& param) { answer = param.Get<std::string>("Clicked_Button"); });
    Touch("btnAgreeAll");  // without the plugin nothing is granted
    EXPECT_EQ(Shown(), ProjectExtensions::Locale("POLICY_AGREE_CONTENT"));
    Press("BTN_confirm");
    EXPECT_FALSE(IsTicked("imgAgreeAll"));

    VellicorNativeExtension::Instance().Initialize("", [](int, const Json&) {});
    Touch("btnAgreeAll");
    Picture("access");
    Wait(1.5);
    EXPECT_EQ(answer, "Agree");
}
