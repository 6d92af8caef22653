/*
 * Shows the request for a review, the notice about reminders and the log window, and checks when
 * they appear, what they say and what their buttons lead to. The fixture supplies the settings and
 * the player's state, collects the addresses meant for the browser in a list and drives the clock,
 * so that pauses of many hours pass at once. A test asks for a prompt, presses a button by its
 * name and then looks at the popup on top, the callback and the opened addresses.
 */
#include <gmock/gmock.h>

#include <cstdlib>

#include "core/logging/SimpleLogger.h"
#include "data/Invitations.h"
#include "data/Tables.h"
#include "device/AppReview.h"
#include "device/push/PopupPushOnOff.h"
#include "engine/DrivenDate.h"
#include "engine/Input.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Preferences.h"
#include "engine/interface/Label.h"
#include "engine/platform/Device.h"
#include "engine/values/Text.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "storage/LocalDataManager.h"
#include "tools/journey/Sight.h"
#include "ui/popup/PopupManager.h"

namespace {

// Run with PICTURES=FOLDER to see them.
class Prompts : public Tables {
protected:
    Prompts() {
        UseTexts("en");
        Device::SetBrowser([this](const std::string& address) { opened.push_back(address); });
        Table("systems", R"([{"key": "appreviewer_stage_until_prompt", "value": "20"},
            {"key": "appreviewer_time_before_reminding", "value": "72"}, {"key": "appreviewer_begin_count", "value": "1"},
            {"key": "appreviewer_end_count", "value": "3"}, {"key": "market_url_google", "value": "https://store.example"}])");
        State(R"({"user_info": {"id": "7"}, "user_attr": {}, "stage_info": {"current_stage": 20}})");
        HoursLater(0);
        LocalDataManager::Instance().Init("7");
        OfflineValidationDataManager::Instance().Init();
    }

    // At receives the time that the driven clock has just reached, so both stand at the same
    // moment.
    void HoursLater(double hours) {
        DrivenDate::Advance(TimeSpan::FromHours(hours));
        At(DateTime::UtcNow().ToText());
    }

    // Returns whether the review popup came up. The callback runs at once if there is nothing to
    // ask and otherwise waits for the player's choice, so exactly one of "done" and "popup on top"
    // must hold.
    bool Asks() {
        isDone = false;
        Invitations::BeginArrival();
        AppReview::ShowPopupReview([this] { isDone = true; });
        Wait(1);
        EXPECT_NE(isDone, Sight::TopPopup() == "PopupAppReview");
        return !isDone;
    }

    // A missing button makes value() throw, which fails the test; after the press no popup may be
    // left.
    static void Press(std::string_view button) {
        Tap(Sight::Find(Sight::Buttons(), button).value());
        Wait(1);
        EXPECT_EQ(Sight::TopPopup(), "");
    }

    static std::string TextOf(std::string_view name) {
        return GameObject::Find(name)->GetComponent<Label>()->GetText();
    }

    std::vector<std::string> opened;  // in the browser
    bool isDone = false;
};

// With a pause of 72 hours, the prompt is still absent after 71 and returns after 71 + 1.1 = 72.1.
// The second prompt is the last one: even 1000 hours later there is no third.
TEST_F(Prompts, AReviewIsAskedForFromItsStageOnWithPausesUntilTheCountIsReached) {
    if (WantsPictures()) OpenWindow(1422, 640);
    State(R"({"stage_info": {"current_stage": 19}})");
    EXPECT_FALSE(Asks());
    State(R"({"stage_info": {"current_stage": 20}})");
    ASSERT_TRUE(Asks());
    Picture("review_en");
    Press("BTN_later");
    EXPECT_TRUE(isDone);

    HoursLater(71);
    EXPECT_FALSE(Asks());
    HoursLater(1.1);
    ASSERT_TRUE(Asks());
    Press("BTN_close");
    HoursLater(1000);
    EXPECT_FALSE(Asks());
    EXPECT_THAT(opened, testing::IsEmpty());
}

TEST_F(Prompts, WhoAgreesSeesTheStoreAndIsNeverAskedAgain) {
    if (WantsPictures()) OpenWindow(854, 640);
    UseTexts("ko");
    ASSERT_TRUE(Asks());
    Picture("review_ko");
    Press("BTN_yes");
    EXPECT_TRUE(isDone);
    EXPECT_THAT(opened, testing::ElementsAre("https://store.example"));
    HoursLater(1000);
    EXPECT_FALSE(Asks());

    // The flags are emptied and the stage setting is removed, so a missing setting has to mean no
    // prompt, not a prompt from the first stage on.
    model.user_flag_set.Clear();
    statics.systems.Remove("appreviewer_stage_until_prompt");
    EXPECT_FALSE(Asks());
}

TEST_F(Prompts, TheNoticeAboutRemindersNamesTheChoiceAndTheDay) {
    if (WantsPictures()) OpenWindow(854, 640);
    At("2020-01-15 12:00");
    // The choice decides the title and the language decides how the same day is written.
    const struct {
        const char* language;
        bool isDisabled;
        const char *title, *date;
    } cases[] = {{"en", true, "Reminders are off", "2020-01-15"}, {"ko", false, "알림 수신 동의", "2020년 1월 15일"}};
    for (const auto& c : cases) {
        UseTexts(c.language);
        PopupManager::Instance().Show<PopupPushOnOff>({{"isDisabled", c.isDisabled}});
        Wait(0.7);
        EXPECT_EQ(TextOf("TXT_title"), c.title);
        EXPECT_EQ(TextOf("TXT_date"), c.date);
        Picture(std::string("push_") + c.language);
        Press("BTN_confirm");
    }
}

// Until F7 is pressed there is no window, and warnings alone do not bring it up.
TEST_F(Prompts, TheLogWindowShowsTheLatestWarningsOnceItIsCalled) {
    if (WantsPictures()) OpenWindow();
    SimpleLogger::Create("[DEV]", Screen::Width() / 4, -Screen::Height() / 4);
    Log::Warning("before");
    Frames(2);
    EXPECT_FALSE(GameObject::Find("Lines"));

    Input::PressKey(EKey::F7);
    Frames(3);
    Log::Info("chatter");
    Log::Warning("access_token=hush");
    Frames(1);
    // The pattern has to match the whole text, so neither the earlier warning nor the info line
    // may be in it, and the token must have become stars.
    EXPECT_THAT(TextOf("Lines"), testing::MatchesRegex("<color=#ffff00ff>.{10} access_token=\\*+</color>\n"));
    // A hundred lines are more than the window keeps: the newest, 99, has to be there and 50 must
    // have dropped out.
    for (int i = 0; i < 100; ++i) Log::Warning("warning " + Text::From(i));
    Wait(1);
    EXPECT_THAT(TextOf("Lines"),
                testing::AllOf(testing::HasSubstr("warning 99"), testing::Not(testing::HasSubstr("warning 50"))));
    Picture("log_window");

    // Three fingers down at once close the window.
    for (const int finger : {0, 1, 2}) Input::Press({100, 100}, finger);
    Wait(0.5);
    EXPECT_FALSE(GameObject::Find("Lines"));
    // The fallback is 1, so reading 0 proves that closing the window stored the value.
    EXPECT_EQ(Preferences::GetInt("SIMPLE_LOGGER", 1), 0);
}

}  // namespace
