/*
 * Checks how panels follow the popup or panel they belong to, and how one shown for a while hides
 * by itself. The fixture registers a template for a bare panel with two timed animator states and
 * opens a popup to attach to. Tests create panels through PanelBase and read the name of the
 * animator's current state.
 */
#include "ui/popup/PanelBase.h"

#include "Headless.h"
#include "engine/files/Resources.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/PopupSimple.h"

namespace {

class PanelHint : public PanelBase {};
COMPONENT(PanelHint);

class Panels : public Headless {
protected:
    Panels() {
        // The lengths matter to the waits below: Show takes 0.2 seconds and Hide 0.5.
        _states = Resources::Keep(AnimatorStates::FromText("panel", "state Show 0.2\nstate Hide 0.5\n"));
        Template::Register("Prefabs/UI/Panel/PanelHint", [this](GameObject& root) {
            root.AddComponent<RectTransform>();
            root.AddComponent<Animator>()->states = _states;
            root.AddComponent<PanelHint>();
        });
        PopupManager::Instance().Show<PopupSimple>();
        Wait(0.5);
    }
    // Needs an open popup, since it follows the pointer unchecked.
    static QorPopup& Popup() { return *PopupManager::Instance().topPopup(); }
    static std::string StateOf(const Ref<PanelHint>& panel) { return panel->GetComponent<Animator>()->StateName(); }

private:
    Ref<AnimatorStates> _states;
};

TEST_F(Panels, ComeAndGoWithTheirPopup) {
    // The popup from the fixture goes first, so the one on top later is the one opened here.
    PopupManager::Instance().CloseAll();
    Wait(0.5);
    Ref<PanelHint> panel, inner;
    // The panels are made while the popup is being set up, so its opening is what brings the outer
    // one to "Show". The inner one has the same popup as its parent but is left to its panel, and
    // its state stays empty.
    PopupManager::Instance().Show<PopupSimple>(nullptr, {}, [&](QorPopup& popup) {
        panel = PanelBase::Create<PanelHint>(popup);
        inner = PanelBase::Create<PanelHint>(*panel);
    });
    Wait(0.5);
    ASSERT_TRUE(panel && inner);
    EXPECT_EQ(StateOf(panel), "Show");
    EXPECT_EQ(StateOf(inner), "");  // its panel's business
    EXPECT_TRUE(inner->ParentPopup == &Popup() && inner->ParentPanel == panel);
    Popup().Exit();
    // No frame has passed since the exit: the panel starts hiding and leaves the list at once,
    // while the popup is still on top.
    EXPECT_EQ(StateOf(panel), "Hide");
    EXPECT_TRUE(Popup().PanelList().empty());
}

TEST_F(Panels, OneThatIsShownForAWhileHidesByItself) {
    const auto panel = PanelBase::Create<PanelHint>(Popup());
    int hidden = 0;
    panel->SetState(PanelBase::AnimationState::Show, true, [&] { ++hidden; });
    Wait(0.9);
    // A panel shown for a while keeps its own time, so a request from outside neither hides it
    // early nor sets off the callback.
    panel->SetState(PanelBase::AnimationState::Hide, true);  // obeys nobody any more
    EXPECT_EQ(StateOf(panel), "Show");
    EXPECT_EQ(hidden, 0);
    Wait(0.4);
    EXPECT_EQ(StateOf(panel), "Hide");
    // Hiding began after 0.9 seconds and takes 0.5, so at 1.3 it is still running. The callback
    // therefore comes before the panel is gone, not after.
    EXPECT_EQ(hidden, 1);
    Wait(0.4);
    // The reference turns empty once the panel is destroyed, which happens after its Hide state
    // has run out.
    EXPECT_FALSE(panel);
}

}  // namespace
