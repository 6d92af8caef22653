#include "engine/interface/Pointer.h"

#include <algorithm>
#include <vector>

#include "engine/Guard.h"
#include "engine/Input.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/InputField.h"
#include "engine/interface/PointerEnter.h"
#include "engine/objects/GameObject.h"
#include "engine/templates/ControlSearch.h"

namespace {

// The innermost object around a control that listens, and what it is told.
template <class Listener> Ref<GameObject> FindListener(const Ref<GameObject>& control) {
    for (GameObject* object = control.Get(); object; object = object->Parent())
        for (auto& listener : object->GetComponents<Listener>())
            if (dynamic_cast<Component&>(*listener).IsActiveAndEnabled()) return object;
    return nullptr;
}

template <class Listener, class... Arguments>
void Tell(const Ref<GameObject>& object, void (Listener::*call)(Arguments...),
          std::type_identity_t<Arguments>... arguments) {
    if (!object) return;
    for (auto& listener : object->GetComponents<Listener>()) {
        auto* component = dynamic_cast<Component*>(listener.Get());
        if (component && component->IsActiveAndEnabled())
            Guarded(component, "a touch", [&] { ((*listener).*call)(arguments...); });
    }
}

// A finger that is down, or the mouse with its button held.
class DownHand {
public:
    explicit DownHand(const Touch& touch);
    int Finger() const { return _event.finger; }

    void Press() const;
    void Move(Vector2 position);
    void Release(bool isCancelled) const;

private:
    void MoveTo(Vector2 position);
    void BeginDrag();

    PointerEvent _event;
    Ref<Canvas> _canvas;                                 // of the control below it
    Ref<GameObject> _left, _raised, _clicked, _dragged;  // who hears of it
    bool _isOutside = false;                             // moved out of the control
    bool _isDragging = false;
};

std::vector<DownHand> handsDown;
std::optional<Vector2> lastTap;
Ref<GameObject> selectedControl;

DownHand::DownHand(const Touch& touch) {
    const auto target = Pointers::ControlAt(touch.position);
    _event = {touch.position, {}, {}, touch.position, touch.finger, target};
    if (const auto canvas = target ? target->GetComponentInParent<Canvas>() : nullptr) _canvas = &canvas->Root();
    MoveTo(touch.position);
    _left = FindListener<IPointerExit>(target);
    _raised = FindListener<IPointerUp>(target);
    _clicked = FindListener<IPointerClick>(target);
    _dragged = FindListener<IDrag>(target);
}

void DownHand::MoveTo(Vector2 position) {
    _event.delta = position - _event.position;
    _event.position = position;
    _event.world = _canvas ? _canvas->ScreenToWorld(position) : position;
}

void DownHand::Press() const {
    const PointerEvent event = _event;
    const auto focus = FindListener<ISelect>(event.target);
    const auto control = focus ? focus->GetComponent<Selectable>() : nullptr;
    Pointers::Select(control && !control->IsInteractable() ? nullptr : focus);
    Tell(FindListener<IBeforeDrag>(event.target), &IBeforeDrag::OnBeforeDrag, event);
    Tell(FindListener<IPointerDown>(event.target), &IPointerDown::OnPointerDown, event);
}

void DownHand::Move(Vector2 position) {
    if (position == _event.position) return;
    MoveTo(position);
    if (_left) {
        const auto over = Pointers::ControlAt(position);
        const bool isOutside = !over || !over->transform->IsChildOf(*_left->transform);
        const bool wasOutside = std::exchange(_isOutside, isOutside);
        if (isOutside && !wasOutside) Tell(_left, &IPointerExit::OnPointerExit, _event);
        if (wasOutside && !isOutside) Tell(_left, &IPointerEnter::OnPointerEnter, _event);
    }
    const bool isFar = (position - _event.pressed).Length() >= Pointers::dragThreshold;
    if (_dragged && !_isDragging && isFar) BeginDrag();
    if (_isDragging) Tell(_dragged, &IDrag::OnDrag, _event);
}

// What was pressed inside the dragged object is let go.
void DownHand::BeginDrag() {
    _isDragging = true;
    _clicked = nullptr;
    if (_left != _dragged) _left = nullptr;
    if (_raised != _dragged) Tell(std::exchange(_raised, nullptr), &IPointerUp::OnPointerUp, _event);
    Tell(_dragged, &IBeginDrag::OnBeginDrag, _event);
}

void DownHand::Release(bool isCancelled) const {
    const auto over = isCancelled ? nullptr : Pointers::ControlAt(_event.position);
    Tell(_raised, &IPointerUp::OnPointerUp, _event);
    if (_isDragging) {
        Tell(FindListener<IDrop>(over), &IDrop::OnDrop, _event);
        Tell(_dragged, &IEndDrag::OnEndDrag, _event);
    } else if (!isCancelled) {
        PointerEvent click = _event;
        click.lastTap = std::exchange(lastTap, _event.position);
        if (_clicked && _clicked == FindListener<IPointerClick>(over))
            Tell(_clicked, &IPointerClick::OnPointerClick, click);
    }
}

void FollowHand(const Touch& touch) {
    const auto hand = std::find_if(handsDown.begin(), handsDown.end(),
                                   [&](const DownHand& down) { return down.Finger() == touch.finger; });
    if (touch.phase == ETouchPhase::BEGAN && hand == handsDown.end()) {
        handsDown.emplace_back(touch);
        DownHand(handsDown.back()).Press();
    } else if (hand != handsDown.end()) {
        hand->Move(touch.position);
        if (touch.phase != ETouchPhase::ENDED && touch.phase != ETouchPhase::CANCELLED) return;
        const DownHand raised = *hand;
        handsDown.erase(hand);
        raised.Release(touch.phase == ETouchPhase::CANCELLED);
    }
}

// The list of touches never holds the mouse; the pointer follows it unless a finger came first.
void FollowMouse() {
    const bool wasDown = std::any_of(handsDown.begin(), handsDown.end(),
                                     [](const DownHand& hand) { return hand.Finger() == Input::MOUSE; });
    Touch mouse{Input::MOUSE, Input::PointerPosition(), {}, ETouchPhase::MOVED};
    if (!wasDown) {
        if (!Input::PointerPressed() || !Input::Touches().empty()) return;
        mouse.phase = ETouchPhase::BEGAN;
    } else if (!Input::PointerHeld()) {
        mouse.phase = Input::PointerCancelled() ? ETouchPhase::CANCELLED : ETouchPhase::ENDED;
    }
    FollowHand(mouse);
}

}  // namespace

Ref<GameObject> Pointers::ControlAt(Vector2 screenPoint) {
    const auto control = ControlSearch::At(screenPoint);
    return control ? control->gameObject : nullptr;
}

Ref<GameObject> Pointers::Selected() { return selectedControl; }

void Pointers::Select(Ref<GameObject> control) {
    if (control == selectedControl) return;
    const auto before = std::exchange(selectedControl, control);
    Tell(before, &ISelect::OnDeselect);
    if (control && control == selectedControl) Tell(control, &ISelect::OnSelect);
}

void Pointers::Step() {
    for (const Touch& touch : Input::Touches()) FollowHand(touch);
    FollowMouse();
    if (!selectedControl) return;
    if (const auto field = selectedControl->GetComponent<InputField>()) field->TakeKeys();
    if (Input::KeyPressed(EKey::ENTER)) Tell(FindListener<ISubmit>(selectedControl), &ISubmit::OnSubmit);
}

void Pointers::Reset() {
    handsDown.clear();
    lastTap.reset();
    selectedControl = nullptr;
    dragThreshold = DEFAULT_DRAG_THRESHOLD;
}
