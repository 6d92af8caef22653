#include "gallery/Visitor.h"

#include "app/LoadingManager.h"
#include "engine/Input.h"
#include "engine/drawing/Screen.h"
#include "engine/interface/Canvas.h"
#include "engine/objects/Scene.h"
#include "tools/journey/Sight.h"

Ref<QorPopup> Visitor::AwaitPopup(const std::type_info& popupType) {
    const auto isOpen = [&] {
        const auto popup = PopupManager::Instance().GetOpenedPopup(popupType);
        return popup && popup == Top() && popup->IsOpened() && !popup->IsAnimating();
    };
    return WaitUntil(isOpen, 15) ? Top() : nullptr;
}

void Visitor::Press(std::string_view buttons) {
    std::optional<Vector2> point;
    const auto isInReach = [&] {
        Wait(0.25);
        return (point = Sight::Find(Sight::Buttons(), buttons)).has_value();
    };
    for (int looks = 0; looks < 40; ++looks)
        if (isInReach()) return Tap(*point);
    ADD_FAILURE() << buttons << " is not in " << Sight::Describe();
}

void Visitor::Write(std::string_view field, std::string text) {
    const auto object = GameObject::Find(field);
    ASSERT_TRUE(object) << field << " is not in " << Sight::Describe();
    const auto canvas = object->GetComponentInParent<Canvas>();
    Tap(canvas->WorldToScreen(object->GetComponent<RectTransform>()->WorldRect().Center()));
    Input::Type(std::move(text));
    Frames(2);
}

void Visitor::AwaitScene(std::string_view scene) {
    const auto isThere = [&] { return Scene::Active().Name() == scene && !LoadingManager::Instance().IsShowing(); };
    ASSERT_TRUE(WaitUntil(isThere, 60)) << scene << " doesn't follow " << Sight::Describe();
}

bool Visitor::Leave(Ref<Component> shown) {
    constexpr int TRIES = 8;
    constexpr const char* WAYS_OUT = "BTN_close BTN_no BTN_skip BTN_confirm BTN_ok BTN_yes BTN_next btnAgreeAll "
                                     "IV_BTN_X CFV_BTN_Cancel FADV_BTN_Ok";
    const auto hasGone = [&] { return !shown || !shown->gameObject->IsActive(); };
    WaitUntil([&] { return !shown || !hasGone(); }, 5);  // one that was just asked for comes a little later
    const Ref<QorPopup> popup = Top();
    for (int tries = 0; tries < TRIES; ++tries) {
        Input::PressKey(EKey::BACK);
        if (WaitUntil(hasGone, 1)) return true;
        if (Top() && Top() != popup) Top()->Close(false, false);  // whether they want to quit the game, say
        Frames(1);

        const Vector2 middle(float(Screen::Width()) / 2, float(Screen::Height()) / 2);
        Tap(Sight::Find(Sight::Buttons(), WAYS_OUT).value_or(middle));
        if (WaitUntil(hasGone, 1.5)) return true;

        const auto yes = Sight::Find(Sight::Buttons(), "BTN_yes BTN_confirm");
        if (!yes || Top() == popup) continue;
        Tap(*yes);  // it has asked whether they are sure
        if (WaitUntil(hasGone, 1.5)) return true;
    }
    if (popup) popup->Close(false, false);
    else shown->gameObject->SetActive(false);
    return false;
}

void Visitor::LeaveAll(double secondsOfQuiet) {
    constexpr int MOST = 10;
    const auto isAny = [] { return bool(Top()); };
    for (int left = 0; left < MOST; ++left) {
        if (!WaitUntil(isAny, secondsOfQuiet)) return;
        Leave(Top());
    }
    if (WaitUntil(isAny, secondsOfQuiet)) ADD_FAILURE() << "Each popup is followed by another: " << Sight::Describe();
}
