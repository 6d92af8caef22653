/*
 * Checks that a visit to a popup finds the faults it is meant to find and reports them in words.
 * Most tests open a popup through an Exhibit, which visits it and returns the faults, and then
 * look for a part of the expected sentence. VisitAlert spoils one thing in an alert that is fine
 * otherwise. The rest covers popups that can't be left, don't open, follow one another or have no
 * exhibit.
 */
#include <gmock/gmock.h>
#include <gtest/gtest-spi.h>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Resources.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "gallery/Exhibit.h"
#include "locale/ProjectExtensions.h"
#include "ui/popup/SimplePopup.h"

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// It has no template, and hears neither the back key nor a button.
class PopupDeadEnd : public QorPopup {
    void OnAndroidBackbutton() override {}
};

class Inspections : public Headless {
protected:
    Inspections() {
        UseTexts("en");
        GameObject::Create("Camera")->AddComponent<Camera>();
    }

    // The spoiling takes place once the popup is up and before the visit looks at it. It is handed
    // only the label with the message, as the popup may hold others.
    static Inspection::Faults VisitAlert(const std::function<void(Label& text)>& spoil) {
        const auto open = [&] {
            SimplePopup::Alert("The oven is hot.");
            for (const auto& label :
                 Visitor::AwaitPopup(typeid(PopupSimple))->gameObject->GetComponentsInChildren<Label>())
                if (label->GetText() == "The oven is hot.") spoil(*label);
        };
        return Exhibit::Popup<PopupSimple>(open).Visit("");
    }
};

}  // namespace

TEST_F(Inspections, FindWhatIsWrongWithAnAlert) {
    // The untouched alert has no faults, so whatever the cases below find comes from their
    // spoiling.
    EXPECT_THAT(VisitAlert([](Label&) {}), IsEmpty());

    // The size decides which fault appears. 120 x 30 is too low for the wrapped lines, and 120 x
    // 60 without wrapping is too narrow for the single line. 40 x 400 has height enough, but a
    // word doesn't fit its width.
    const auto squeeze = [](Label& text, Vector2 size) {
        text.fits = false;
        text.GetRect().SetSize(size);
    };
    const auto button = [] { return Visitor::Top()->gameObject->GetComponentInChildren<Button>(); };
    const std::pair<const char*, std::function<void(Label&)>> cases[] = {
        {"units upright",
         [&](Label& text) {
             squeeze(text, {120, 30});
         }},
        {"units sideways",
         [&](Label& text) {
             squeeze(text, {120, 60}), text.wraps = false;
         }},
        {"is cut",
         [&](Label& text) {
             squeeze(text, {120, 40}), text.cuts = true;
         }},
        {"breaks a word",
         [&](Label& text) {
             squeeze(text, {40, 400});
         }},
        {"shows a key", [](Label& text) { text.SetText("POPUP_OVEN_HOT"); }},
        {"or a placeholder", [](Label& text) { text.SetText("{0} cakes"); }},
        {"no text \"OVEN\"", [](Label& text) { text.SetText(ProjectExtensions::Locale("OVEN")); }},
        {"\"icon_oven\"", [](Label&) { Resources::Load<Sprite>("icon_oven"); }},
        {"has no picture", [&](Label&) { button()->GetComponent<Image>()->sprite = nullptr; }},
        {"leaves the screen", [](Label&) { Visitor::Top()->Bg()->transform->SetLocalScale(2.5f); }},
    };
    // Other faults may come along with the expected one, so the list only has to contain it.
    for (const auto& [fault, spoil] : cases) EXPECT_THAT(VisitAlert(spoil), Contains(HasSubstr(fault)));
}

TEST_F(Inspections, FindAStandInWithoutAWayOut) {
    ComponentClasses::Add<PopupDeadEnd>("PopupDeadEnd");
    PopupAttribute::Add("PopupDeadEnd", {"Prefabs/PopupDeadEnd"});
    const auto faults = Exhibit::Popup<PopupDeadEnd>().Visit("");
    EXPECT_THAT(faults, Contains(HasSubstr("can't be left")));
    EXPECT_THAT(faults, Contains(HasSubstr("a stand-in for the template")));
    // Though the popup has no way out of its own, the visit must not leave it open.
    EXPECT_FALSE(Visitor::Top());
}

// Hands itself over as the alert's answer, so closing one alert brings up the next without end.
static void TellAgain() { SimplePopup::Alert("The oven is hot.", TellAgain); }

TEST_F(Inspections, LeaveAllPopupsUnlessEachBringsAnother) {
    SimplePopup::Alert("The oven is hot.");  // it opens a frame later
    // As nothing is open yet, LeaveAll has to wait for a popup and not just look once.
    Visitor::LeaveAll(0.2);
    EXPECT_FALSE(Visitor::Top());

    TellAgain();
    // LeaveAll reports a failure of its own, which is caught here and has to contain these words.
    // Without that the test itself would fail.
    EXPECT_NONFATAL_FAILURE(Visitor::LeaveAll(0.2), "followed by another");
    // The chain still has an alert waiting, which would otherwise outlast the test.
    PopupManager::Instance().Clear();
}

TEST_F(Inspections, FindAPopupThatDoesNotOpen) {
    // The opening does nothing. That is the only fault, as there is no popup to look at further.
    EXPECT_THAT(Exhibit::Popup<PopupSimple>([] {}).Visit(""), ElementsAre(HasSubstr("is not open")));
}

TEST_F(Inspections, FindABuiltPopupWithoutAnExhibit) {
    EXPECT_THAT(Exhibit::BuiltPopupsNotAmong({}), Contains("PopupSimple"));
    // An exhibit takes its popup off the list and leaves the others on it.
    const auto others = Exhibit::BuiltPopupsNotAmong({Exhibit::Popup<PopupSimple>()});
    EXPECT_THAT(others, Contains("PopupExitApp"));
    EXPECT_THAT(others, testing::Not(Contains("PopupSimple")));
}
