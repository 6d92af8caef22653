/*
 * Provokes failures and odd setups around popups and checks that the rest goes on: hooks that
 * throw, a class that isn't declared, a second camera, components beside the receiver of a click,
 * and lists that aren't drawn or lack their parts. The fixture permits the absent prefab and
 * creates a camera, through which positions become points to tap. A popup's parameters carry the
 * name of the hook to break in and the number of hooks passed, which the closing callback reads
 * back.
 */
#include <stdexcept>

#include "Headless.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Button.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/FontChanger.h"
#include "ui/QORBaseTableViewCell.h"
#include "ui/QORVerticalTableView.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"

namespace {

class CountingList : public QORVerticalTableView {
public:
    int filled = 0;
    void ResetCell(int, int, Ref<QORBaseTableViewCell>&) override { ++filled; }
};

// Has no template, and throws in the hook that it is told to.
class PopupFragile : public QorPopup {
public:
    Ref<Button> BTN_buy;
    Ref<CountingList> list;
    int clicks = 0;

    void OnButtonEvent(Button&) override { ++clicks; }
    void Describe(Fields& field) override {
        QorPopup::Describe(field);
        FIELDS(field, BTN_buy, list);
    }

protected:
    void PrevOpen() override { Pass("PrevOpen"); }
    void PostOpen() override { Pass("PostOpen"); }
    void PrevClose() override { Pass("PrevClose"); }
    void PostClose() override { Pass("PostClose"); }

private:
    // Counts before it throws, so the broken hook is counted too and a full life gives 4 whichever
    // hook breaks.
    void Pass(const std::string& hook) {
        SetParam("passed", GetParam<int>("passed") + 1);
        if (GetParam<std::string>("breaks") == hook) throw std::runtime_error("broken " + hook);
    }
};

// Has no COMPONENT line like the two below, which is what the test of the log rests on.
class PopupForgotten : public QorPopup {};

COMPONENT(PopupFragile);
COMPONENT(CountingList);

class PopupFaults : public Headless {
protected:
    PopupFaults() {
        AllowMissing("PopupFragile");
        PopupAttribute::Add("PopupFragile", {"Prefabs/Popup/PopupFragile"});
        GameObject::Create("Camera")->AddComponent<Camera>();
    }

    // The popup is fetched by its class after the wait, since it isn't there yet when Show
    // returns.
    static Ref<PopupFragile> Open(std::string breaks = "", PopupManager::ClosedCallback closed = {}) {
        PopupManager::Instance().Show<PopupFragile>({{"breaks", std::move(breaks)}}, std::move(closed));
        Wait(1);
        return PopupManager::Instance().GetPopup<PopupFragile>();
    }
    static void TapOn(const Button& button, const Camera& camera) {
        Tap(camera.WorldToScreen(button.transform->Position()));
    }
};

TEST_F(PopupFaults, AHookThatThrowsStopsNeitherTheOthersNorTheCallback) {
    for (const std::string hook : {"PrevOpen", "PostOpen", "PrevClose", "PostClose"}) {
        int passed = 0;
        Open(hook, [&](const Parameters& answer) { passed = answer.Get<int>("passed"); })->OnAndroidBackbutton();
        Wait(1);
        EXPECT_EQ(passed, 4) << hook;
        EXPECT_TRUE(PopupManager::Instance().hasNoPopup()) << hook;
        ExpectLog(ELog::EXCEPTION, "broken " + hook);
    }
}

TEST_F(PopupFaults, AnUndeclaredClassIsNamedInTheLog) {
    PopupManager::Instance().Show<PopupForgotten>();
    ExpectLog(ELog::ERROR, "PopupForgotten");
}

TEST_F(PopupFaults, TheLoadingLayerCoversPopupsOfASecondCamera) {
    const auto upper = GameObject::Create("Interface camera")->AddComponent<Camera>();
    upper->depth = 5;
    PopupManager::Instance().viewCamera = upper;
    const auto popup = Open();
    TapOn(*popup->BTN_buy, *upper);
    const auto waiting = SimpleLoading::Show(3);
    Frames(1);
    // The layer lies over the button by now, so this tap must not arrive and the count stays at 1.
    TapOn(*popup->BTN_buy, *upper);
    EXPECT_EQ(popup->clicks, 1);
}

TEST_F(PopupFaults, AClickPassesComponentsThatDontWantIt) {
    const auto popup = Open();
    popup->BTN_buy->gameObject->AddComponent<FontChanger>();
    popup->Bg()->AddComponent<FontChanger>();
    popup->BTN_buy->Click();
    EXPECT_EQ(popup->clicks, 1);

    const auto elsewhere = GameObject::Create("Elsewhere")->AddComponent<Button>();
    // This button is no child of the popup; the receiver alone leads its click there, which makes
    // the second.
    elsewhere->receiver = popup->gameObject;
    elsewhere->Click();
    EXPECT_EQ(popup->clicks, 2);
}

TEST_F(PopupFaults, AListWorksBeforeItIsDrawnAndABareOneSaysWhatItLacks) {
    const auto list = Open()->list;
    // No frame passes between these calls, so the cells must be filled within them.
    list->SetTotalCellCount(10);
    list->Refresh();
    EXPECT_GE(list->filled, 3);

    GameObject::Create("Bare")->AddComponent<CountingList>()->Refresh();
    ExpectLog(ELog::ERROR, "The list Bare lacks");
}

}  // namespace
