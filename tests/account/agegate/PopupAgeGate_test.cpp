#include "account/agegate/PopupAgeGate.h"

#include "account/SigningIn.h"
#include "account/agegate/AgeGateManager.h"
#include "account/agegate/AgeGateUI_InputField.h"
#include "account/agegate/GuardiansPage.h"
#include "account/agegate/UIExtension.h"
#include "account/agegate/WithoutAgeGate.h"
#include "data/model/records/UserProfile.h"
#include "data/statics/service/AgeGate.h"
#include "engine/Input.h"
#include "engine/interface/Button.h"
#include "engine/platform/ScreenKeyboard.h"
#include "engine/platform/WebView.h"
#include "locale/ProjectExtensions.h"
#include "tools/journey/Journey.h"

using testing::ElementsAre;
using testing::IsEmpty;

class AtTheAgeGate : public SigningIn {
protected:
    using enum AgeGateManager::ERegulation;
    using enum AgeGateManager::EScreenStyle;

    AtTheAgeGate() {
        EXPECT_TRUE(Start());
        Server::Instance().userProfile_update({}, "Robin", false);
        Wait(0.2);
        EXPECT_TRUE(gate.Init(Landscape, 1018, "a&b"));
        gate.SetRegulation(COPPA);
        NewCalls();
    }

    static void AskForYearsInPlaceOfADate() { Statics::Instance().age_gate.Get("INPUT_STYLE")->value = "1"; }
    static DateTime YearsAgo(int years) { return AgeGateManager::Now().AddYears(-years); }
    static const ServerDatas::UserProfile& Profile() { return *ServerModel::Instance().user_profile; }

    void Ask() {
        PopupAgeGate::CheckProcess(PopupAgeGate::EReason::ADVERT, [this](bool mayGoOn) { answers.push_back(mayGoOn); });
        Wait(0.4);
    }

    static Ref<GameObject> Part(const std::string& name) { return GameObject::Find(name); }
    static Vector2 PlaceOf(const std::string& name) {
        const Vector3 place = Part(name)->transform->Position();
        return {place.x, place.y};
    }
    static void TapOn(const std::string& name, double secondsAfter = 0.4) {
        ASSERT_TRUE(Part(name)) << name;
        Tap(PlaceOf(name));
        Wait(secondsAfter);
    }
    static void Write(const std::string& field, const std::string& text) {
        Part(field)->GetComponent<InputField>()->SetText("");
        TapOn(field, 0);
        Input::Type(text);
        Frames(2);
    }
    static void WriteDate(DateTime date) { WriteDate(date.Year(), date.Month(), date.Day()); }
    static void WriteDate(int year, int month, int day) {
        Write("IV_INP_Year", Text::From(year));
        Write("IV_INP_Month", Text::From(month));
        Write("IV_INP_Day", Text::From(day));
    }
    static bool MayAnswer() { return Part("IV_BTN_Ok")->GetComponent<Button>()->interactable; }

    void AnswerAsAKoreanChild() {
        gate.SetRegulation(KR);
        Ask();
        WriteDate(YearsAgo(13));
        TapOn("IV_BTN_Ok");
    }
    static std::string ConfirmationAt(int age) {
        return "//identityVerification?status=0&x&status=1&birthDay=" + YearsAgo(age).ToText("yyyyMMdd");
    }

    AgeGateManager& gate = AgeGateManager::Instance();
    const std::shared_ptr<GuardiansPage> page = std::make_shared<GuardiansPage>();
    std::vector<bool> answers;
};

TEST_F(AtTheAgeGate, OneWhoIsJustOldEnoughPassesAndIsNotAskedAgain) {
    Ask();
    Picture("empty");
    WriteDate(YearsAgo(13));
    Picture("date");
    Order("userprofile/update/age", {Fault::HOLD});
    TapOn("IV_BTN_Ok");
    gate.HidePopup();  // too late to refuse
    ReleaseHeld();
    ASSERT_TRUE(WaitUntil([&] { return !answers.empty(); }));
    EXPECT_EQ(Profile().birthday, YearsAgo(13).ToText("yyyyMMdd"));

    Ask();
    EXPECT_THAT(answers, ElementsAre(true, true));
    EXPECT_THAT(NewCalls(), ElementsAre("userprofile/update/age", "userprofile"));
    EXPECT_FALSE(Top() || gate.IsShownPopup());
}

TEST_F(AtTheAgeGate, AChildIsToldEachTimeAndCannotAnswerAnew) {
    AskForYearsInPlaceOfADate();
    Ask();
    EXPECT_FALSE(Part("IV_TXT_CaptionMan"));
    for (const char* wrong : {"0", "-1", "1x"}) {
        Write("IV_INP_Age", wrong);
        EXPECT_FALSE(MayAnswer()) << wrong;
    }
    Write("IV_INP_Age", "12");
    Picture("age");
    TapOn("IV_BTN_Ok");
    EXPECT_EQ(Shown(), ProjectExtensions::Locale("POPUP_SO_YOUNG"));
    Press("BTN_confirm");
    EXPECT_EQ(gate.Age(), 12);

    Ask();
    EXPECT_EQ(Shown(), ProjectExtensions::Locale("POPUP_SO_YOUNG"));
    EXPECT_FALSE(gate.IsShownPopup());
    SwitchAgeGateOff();
    Ask();
    EXPECT_THAT(answers, ElementsAre(false, false, true));
}

TEST_F(AtTheAgeGate, OnlyADateOnWhichAPlayerCanHaveBeenBornIsTaken) {
    Ask();
    const DateTime now = AgeGateManager::Now(), tooLate = now.AddDays(-364), latest = now.AddDays(-366);
    const std::tuple<int, int, int, bool> DATES[] = {
        {now.Year() - 99, 1, 1, true},
        {now.Year() - 100, 12, 31, false},
        {latest.Year(), latest.Month(), latest.Day(), true},
        {tooLate.Year(), tooLate.Month(), tooLate.Day(), false},
        {2000, 2, 29, true},
        {2001, 2, 29, false},
        {2000, 4, 31, false},
        {2000, 13, 1, false},
        {2000, 1, 0, false},
    };
    for (const auto& [year, month, day, isTaken] : DATES) {
        WriteDate(year, month, day);
        EXPECT_EQ(MayAnswer(), isTaken) << year << "-" << month << "-" << day;
    }
    TapOn("IV_BTN_Ok");
    EXPECT_THAT(NewCalls(), IsEmpty());
    EXPECT_TRUE(gate.IsShownPopup());
}

TEST_F(AtTheAgeGate, EveryWayOutIsOneRefusalAfterWhichHeIsAskedAgain) {
    const std::function<void()> WAYS_OUT[] = {[] { TapOn("IV_BTN_X"); }, [&] { gate.OnBackButton(); },
                                              [&] { gate.HidePopup(); }};
    for (const auto& leave : WAYS_OUT) {
        Ask();
        WriteDate(YearsAgo(30));
        leave();
        Wait(0.5);
        EXPECT_THAT(std::exchange(answers, {}), ElementsAre(false));
        EXPECT_EQ(LastArguments("userprofile/update/age").Get("age"), "0");
        EXPECT_EQ(gate.UserState(), AgeGateManager::EUserState::Unsuccessful);
        EXPECT_FALSE(Top() || gate.IsShownPopup() || Part("PopupAgeGate"));
    }
}

TEST_F(AtTheAgeGate, WithoutRowsOrRegulationNobodyPasses) {
    Statics::Instance().age_gate.Get("INPUT_STYLE")->value = "";
    Ask();
    gate.Release();
    Ask();
    EXPECT_THAT(answers, ElementsAre(false, false));
    EXPECT_FALSE(gate.IsShownPopup());
}

TEST_F(AtTheAgeGate, AKoreanChildNeedsAGuardianWhoIsOldEnough) {
    WebView::SetNativeView(page);
    AnswerAsAKoreanChild();
    Picture("guardian");
    TapOn("CFV_BTN_Ok");
    EXPECT_EQ(page->address, "https://agegate.example/agegate?game_id=1018&user_id=a%26b");
    EXPECT_EQ(page->frame.x, (1136 - 640) / 2);
    EXPECT_TRUE(gate.OnBackButton());
    EXPECT_FALSE(page->view);

    TapOn("CFV_BTN_Ok");
    page->Send(ConfirmationAt(27));
    Wait(0.4);
    Picture("too_close");
    TapOn("FADV_BTN_Ok");
    EXPECT_THAT(NewCalls(), IsEmpty());

    TapOn("CFV_BTN_Ok");
    page->Send(ConfirmationAt(28));
    Wait(0.5);
    EXPECT_EQ(gate.Age(), 13);
    EXPECT_TRUE(PopupAgeGate::IsUnderBasisAge());
}

TEST_F(AtTheAgeGate, NothingButTheServicesWordForAnAdultConfirms) {
    const auto expectRefusal = [&](const std::string& why) {
        Wait(0.3);
        EXPECT_THAT(std::exchange(answers, {}), ElementsAre(false)) << why;
        EXPECT_EQ(Profile().age, "0") << why;
    };
    AnswerAsAKoreanChild();
    TapOn("CFV_BTN_Cancel");
    expectRefusal("cancelled");
    AnswerAsAKoreanChild();
    TapOn("CFV_BTN_Ok");
    expectRefusal("no page can be shown");

    WebView::SetNativeView(page);
    const std::string service = "https://agegate.example/done", good = ConfirmationAt(40);
    const std::pair<std::string, std::string> ANSWERS[] = {
        {"http://agegate.example/done", good},
        {"https://agegate.example.net/", good},
        {"https://agegate.example@other.example/", good},
        {service, ConfirmationAt(18)},
        {service, good + "&status=0"},
        {service, good.substr(1)},
        {service, good.substr(0, good.size() - 1)},
    };
    for (const auto& [address, message] : ANSWERS) {
        AnswerAsAKoreanChild();
        TapOn("CFV_BTN_Ok");
        page->address = address;
        page->Send(message);
        expectRefusal(address + " " + message);
    }
}

TEST_F(AtTheAgeGate, UprightTheFieldStaysAboveTheKeyboard) {
    OpenWindow(480, 854);
    UseTexts("ko");
    gate.Init(Portrait, 1018, "7");
    Ask();
    const float before = PlaceOf("IV_INP_Day").y;
    ScreenKeyboard::Pretend(400, 30);
    Write("IV_INP_Day", "3");
    Picture("upright");
    Wait(0.4);
    EXPECT_NEAR(PlaceOf("IV_INP_Day").y, 450, 1);
    Input::PressKey(EKey::ENTER);
    Frames(2);
    EXPECT_NEAR(PlaceOf("IV_INP_Day").y, before, 1);
}

TEST_F(AtTheAgeGate, AButtonIsLargeWhileTheFingerIsOnItUnlessItIsShut) {
    Ask();
    const auto scaleWithFingerOn = [](const std::string& under, const std::string& button) {
        Input::MoveTo(PlaceOf(under));
        Wait(0.2);
        return UIExtension::FindFirstChild(*Part("PopupAgeGate"), button, true)->LocalScale().x;
    };
    Input::Press(PlaceOf("IV_BTN_Ok"));
    EXPECT_FLOAT_EQ(scaleWithFingerOn("IV_BTN_Ok", "iv_btn_ok"), 1);
    Input::Release();
    Frames(2);
    Input::Press(PlaceOf("IV_BTN_X"));
    EXPECT_FLOAT_EQ(scaleWithFingerOn("IV_BTN_X", "iv_btn_x"), 1.1f);
    EXPECT_FLOAT_EQ(scaleWithFingerOn("IV_BTN_Ok", "iv_btn_x"), 1);
    EXPECT_FLOAT_EQ(scaleWithFingerOn("IV_BTN_X", "iv_btn_x"), 1.1f);
}

TEST_F(AtTheAgeGate, TheJourneyFindsItsWayOut) {
    OpenWindow(960, 720);
    UseTexts("ko");
    AnswerAsAKoreanChild();
    Picture("guardian_ko");
    Journey::Begin(2);
    ASSERT_TRUE(WaitUntil([&] { return answers.size() == 1; }, 3));
    Ask();
    EXPECT_TRUE(WaitUntil([&] { return answers.size() == 2; }, 3));
}
