#include "account/SigningIn.h"
#include "engine/Input.h"
#include "engine/interface/Button.h"
#include "engine/interface/InputField.h"
#include "social/PopupRegisterCoupon.h"
#include "tools/PretendSignIn.h"
#include "ui/popup/PopupSimple.h"

namespace {

// A signed in player types a code. The platform's answer is the test's.
class Coupon : public SigningIn {
protected:
    Coupon() {
        EXPECT_TRUE(Start());
        PopupManager::Instance().Show<PopupRegisterCoupon>();
        EXPECT_TRUE(WaitUntil([] { return Top() && Top()->IsOpened() && !Top()->IsAnimating(); }, 2));
    }

    // What the player reads then.
    static std::string Redeem(const std::string& text, double seconds = 1, bool usesKey = false) {
        const auto popup = Top();
        const auto field = Control("IF_couponNum")->GetComponent<InputField>();
        field->SetText(text);
        Pointers::Select(usesKey ? field->gameObject : nullptr);
        popup->OnInputFieldEnd(*field);
        if (usesKey) Input::PressKey(EKey::ENTER);
        else popup->OnButtonEvent(*Control("BTN_confirm")->GetComponent<Button>());
        Wait(seconds);
        const std::string shown = Cast<PopupSimple>(Top()) ? Shown() : "nothing";
        if (Top() && Top() != popup) Press("BTN_confirm");
        return shown;
    }
};

}  // namespace

TEST_F(Coupon, OnlyWholeCodesAreSentAndEachRefusalHasItsReason) {
    Picture("coupon");
    for (const char* text : {"", "TOAST", "TOAS-TAND-JAMT-ODAY"})
        for (const bool usesKey : {false, true})
            EXPECT_EQ(Redeem(text, 1, usesKey), "A coupon has 16 letters, without dashes.") << text;
    EXPECT_FALSE(ParloSDK::LastParameters(Api::COUPON_REQUEST));

    for (const auto& [code, text] :
         {std::pair(50007, "You have used this coupon already."),
          {50008, "This coupon's week is over."},
          {50003, "Nobody here knows this coupon."},
          {ParloSDK::NETWORK_CONNECT_ERROR, "There is no answer. Please try again later."}}) {
        ParloSDK::Refuse(Api::COUPON_REQUEST, code);
        EXPECT_EQ(Redeem("TOASTANDJAMTODAY"), text);
    }
    EXPECT_THAT(*ParloSDK::LastParameters(Api::COUPON_REQUEST), testing::HasSubstr("TOAS-TAND-JAMT-ODAY"));

    ParloSDK::StaySilent(Api::COUPON_REQUEST);
    EXPECT_EQ(Redeem("TOASTANDJAMTODAY", 21), "There is no answer. Please try again later.");
}

TEST_F(Coupon, WhatItWasGoodForComesByMessage) {
    ParloSDK::AnswerWith(Api::COUPON_REQUEST, Json::Object().Set("return_code", 0));
    Order("userattr", {Fault::ERROR, 9004});  // the coins are only read anew
    EXPECT_EQ(Redeem("TOASTANDJAMTODAY", 2), "Your present is in the letter box,\nright at the bottom.");
    EXPECT_FALSE(Cast<PopupRegisterCoupon>(Top()));
}

TEST_F(Coupon, TheOneOfThisWeekWorksOnceForEachPlayer) {
    PretendSignIn::Install();
    std::string answers;
    for (const char* code : {"TOASTANDJAMTODAY", "LIGHTSONTHEWATER", "BUTTERBEFOREDAWN", "WENDELHIDESAGAIN"}) {
        for (int time = 0; time < 2; ++time) {
            if (!Cast<PopupRegisterCoupon>(Top())) PopupManager::Instance().Show<PopupRegisterCoupon>();
            ASSERT_TRUE(WaitUntil([] { return Top() && Top()->IsOpened() && !Top()->IsAnimating(); }, 2));
            const std::string answer = Redeem(code, 2);
            answers += answer.starts_with("Your present") ? "yes " : answer.starts_with("You have used") ? "used " : "";
        }
    }
    EXPECT_EQ(answers, "yes used ");
}
