/*
 * Drives the ready-made alerts and questions as a player would: it finds controls by name in the
 * top popup, taps their place in the window, waits out the animation and reads the answers. The
 * callbacks append their word to one string, so its content shows what was answered and in which
 * order. The tests cover the queue, line breaks, the back key and alerts above the loading layer.
 */
#include "ui/popup/SimplePopup.h"

#include "Headless.h"
#include "engine/drawing/FontFace.h"
#include "engine/drawing/TextLayout.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/Scene.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "sound/SoundManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"

namespace {

class SimplePopupTest : public Headless {
protected:
    SimplePopupTest() {
        OpenWindow();
        Scene::Load("Controls");  // something to lie above
        Frames(2);
    }

    SimplePopup::Callback Say(const char* answer) {
        return [this, answer] { answers += std::string(answer) + " "; };
    }
    static Ref<QorPopup> Top() { return PopupManager::Instance().topPopup(); }
    // Looks at inactive controls too, so a test can check that one is hidden. A popup has to be
    // open, and an unknown name gives null, so the helpers below need one that exists.
    static Transform* Control(const std::string& name) {
        for (const auto& control : Top()->gameObject->GetComponentsInChildren<RectTransform>(true))
            if (control->gameObject->name == name) return control->transform;
        return nullptr;
    }
    static std::string TextOf(const std::string& name) {
        return Control(name)->gameObject->GetComponentInChildren<Label>(true)->GetText();
    }
    // The tap goes to the place, whether or not the control there is ready or covered. The wait
    // lets a popup close and the next one open.
    static void Press(const std::string& name) {
        Tap(WindowPoint(Control(name)->Position()));
        Wait(0.5);
    }

    std::string answers;
};

// As a player sees and answers them, animations included.
TEST_F(SimplePopupTest, AlertsAndQuestionsComeOneAfterTheOther) {
    SimplePopup::Alert("First", Say("read"));
    SimplePopup::Alert_YesNo("Leave?", Say("yes"), Say("no"), "Really", "Go");
    SimplePopup::Alert_WithExit("Buy?", Say("bought"), Say("declined"));
    Frames(2);
    // The tap itself is lost, but the wait inside Press lets the alert finish opening.
    Press("BTN_confirm");  // opens still
    EXPECT_EQ(answers, "");

    ASSERT_TRUE(Top());
    EXPECT_EQ(TextOf("TXT_content"), "First");
    EXPECT_EQ(TextOf("TXT_title"), ProjectExtensions::Locale("POPUP_TITLE_COMMON_NOTICE"));
    EXPECT_FALSE(Control("BTN_yes")->gameObject->IsActive());
    EXPECT_FALSE(Control("BTN_close")->gameObject->IsActive());
    Press("BTN_confirm");
    EXPECT_EQ(answers, "read ");

    // Joined into one check: content, given title, given word for yes, and the default for no.
    EXPECT_EQ(TextOf("TXT_content") + TextOf("TXT_title") + TextOf("BTN_yes") + TextOf("BTN_no"),
              "Leave?ReallyGo" + ProjectExtensions::Locale("BT_NO"));
    EXPECT_FALSE(Control("BTN_confirm")->gameObject->IsActive());
    Press("BTN_yes");
    EXPECT_EQ(answers, "read yes ");

    EXPECT_TRUE(SoundManager::Instance().IsPlaying("UI_PopOpen_01", "sfx_ui"));
    EXPECT_FALSE(SoundManager::Instance().IsPlaying("Button_Cancle_01", "sfx_ui"));
    // The close button answers with the second callback.
    Press("BTN_close");
    EXPECT_EQ(answers, "read yes declined ");
    EXPECT_TRUE(SoundManager::Instance().IsPlaying("Button_Cancle_01", "sfx_ui"));
    EXPECT_FALSE(Top());
}

TEST_F(SimplePopupTest, NoWordStandsAloneBelowTheOthers) {
    const std::string text = "The longest burrito needs many hands.\nJoin a team first!";
    SimplePopup::Alert(text);
    Wait(0.5);
    const auto label = Control("TXT_content")->gameObject->GetComponent<Label>();
    TextLayout layout;
    layout.Arrange(text, {Font::Load("Contents")->GetFace().get(), label->largestSize, 1, label->GetRect().Size().x});
    // The newline alone makes two lines, so three mean that one sentence was wrapped as well.
    ASSERT_EQ(layout.Lines().size(), 3u);
    for (const auto& line : layout.Lines()) {
        std::string words;
        for (size_t letter = line.first; letter < line.last; ++letter)
            words += char(layout.Letters()[letter].character);
        // Trimmed first, or a space left at the end of a line would pass for a second word.
        EXPECT_NE(Text::Trim(words).find(' '), std::string::npos) << words;
    }
}

TEST_F(SimplePopupTest, TheBackKeyAnswersForThePlayer) {
    SimplePopup::Alert("Hello", Say("read"));
    Frames(2);
    Top()->OnAndroidBackbutton();  // opens still
    Wait(0.5);
    ASSERT_TRUE(Top());
    Top()->OnAndroidBackbutton();
    Wait(0.5);
    SimplePopup::Alert_YesNo("Leave?", Say("yes"), Say("no"));
    Wait(0.5);
    Top()->OnAndroidBackbutton();
    Wait(0.5);
    EXPECT_EQ(answers, "read no ");

    SimplePopup::Alert_YesNo("Leave?", Say("yes"), Say("no"));
    Wait(0.5);
    // Closing from outside counts as an answer too: the question says no a second time.
    PopupManager::Instance().CloseAll();
    Wait(0.5);
    EXPECT_EQ(answers, "read no no ");
}

TEST_F(SimplePopupTest, AnAlertCanLieAboveTheLoadingLayer) {
    SimplePopup::Alert("Still loading", Say("read"), "", true);
    Wait(0.5);
    auto waiting = SimpleLoading::Show();
    Frames(2);
    const auto& canvas = Top()->gameObject->GetComponent<Canvas>();
    Tap(canvas->WorldToScreen(Control("BTN_confirm")->Position()));
    Wait(0.5);
    EXPECT_EQ(answers, "read ");
    waiting.Release();

    SimplePopup::Alert("Waits", Say("never"));
    Wait(0.5);
    waiting = SimpleLoading::Show(3);
    Press("BTN_confirm");
    EXPECT_EQ(answers, "read ");  // the layer takes the touch

    // What has to be answered waits for that one, which therefore comes up with it. Others wait longer.
    SimplePopup::Alert("Can wait", Say("last"));
    SimplePopup::Alert("Must be read", Say("answered"), "", true);
    // Three taps bring two answers. "Waits" and "Must be read" can be reached above the layer,
    // "Can wait" is answered only after the release.
    for (int tap = 0; tap < 3; ++tap) Press("BTN_confirm");
    EXPECT_EQ(answers, "read never answered ");
    waiting.Release();
    Press("BTN_confirm");
    EXPECT_EQ(answers, "read never answered last ");
}

}  // namespace
