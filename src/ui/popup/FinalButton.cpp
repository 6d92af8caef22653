#include "ui/popup/FinalButton.h"

#include <utility>

#include "engine/Time.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/QorPopup.h"

COMPONENT(FinalButton);

// Nobody pays twice while the answer to the first press is on its way, nor once the popup closes.
static bool IsWithinReach(const Ref<QorPopup>& popup) {
    return !SimpleLoading::Covers(popup) && !(popup && popup->IsClosed());
}

// What a lesson has hung into the button stays.
void FinalButton::Declare(Button& button, std::function<void()> action) {
    const auto final = button.gameObject->GetOrAddComponent<FinalButton>();
    final->_declaredAt = Time::real;
    if (std::exchange(final->_action, std::move(action))) return;
    button.onClick = [final, others = std::move(button.onClick)] {
        if (const auto act = final && IsWithinReach(final->Popup()) ? final->_action : nullptr) act();
        if (others) others();
    };
}

Ref<QorPopup> FinalButton::Popup() const { return gameObject->GetComponentInParent<QorPopup>(); }

// One that is over the loading layer only to be closed must not pay twice below the player's eyes.
bool FinalButton::Counts(const PointerEvent& click) const {
    const auto popup = Popup();
    if (popup && (popup->IsAnimating() || (popup->IsLiftedForOthers() && SimpleLoading::IsShowing()))) return false;
    return !IsNear(click) || IsRead();
}

bool FinalButton::IsRead() const {
    const auto popup = Popup();
    return popup ? popup->HasBeenThereFor(SECONDS_TO_READ) : Time::Reached(Time::real - _declaredAt, SECONDS_TO_READ);
}

// Within its own width
bool FinalButton::IsNear(const PointerEvent& click) const {
    if (!click.lastTap) return false;
    const Canvas& canvas = gameObject->GetComponentInParent<Canvas>()->Root();
    const Rect rect = gameObject->GetComponent<RectTransform>()->WorldRect();
    const float width = canvas.WorldToScreen({rect.Right(), rect.y}).x - canvas.WorldToScreen({rect.x, rect.y}).x;
    return (click.position - *click.lastTap).Length() <= width;
}

bool FinalButton::IsReadAt(Vector2 point) {
    const auto control = Pointers::ControlAt(point);
    const auto button = control ? control->GetComponentInParent<FinalButton>() : nullptr;
    return !button || button->IsRead();
}
