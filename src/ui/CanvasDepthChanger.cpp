#include "ui/CanvasDepthChanger.h"

#include <utility>

#include "core/SortingLayerName.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "ui/Fading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"

COMPONENT(CanvasDepthChanger);

void CanvasDepthChanger::Describe(Fields& field) {
    field("canvasId", _id);
    FIELDS(field, PositionTarget);
}

void CanvasDepthChanger::Awake() {
    MessageBroker::Subscribe<MessageDepth>(*this, [this](const MessageDepth& message) { OnChangeDepth(message); });
    MessageBroker::Subscribe<MessagePop>(*this, [this](const MessagePop& message) { OnPopDepth(message); });
    MessageBroker::Subscribe<MessageSetInteractable>(*this, [this](const MessageSetInteractable& message) {
        Tween::Complete(*gameObject->GetOrAddComponent<CanvasGroup>());
        _canvas->takesTouches = message.bInteractable;
    });
    MessageBroker::Subscribe<MessageResetAll>(*this, [this](const MessageResetAll&) { OnResetAll(); });
    MessageBroker::Subscribe<MessagePosition>(*this,
                                              [this](const MessagePosition& message) { OnGetPosition(message); });
    _canvas = AddComponent<Canvas>();
    _canvas->overridesSorting = true;
}

void CanvasDepthChanger::Apply(const MessageDepth& depth) {
    _canvas->SetSortingLayer(depth.SortingLayerName);
    _canvas->sortingOrder = depth.SortingOrder;
    _canvas->takesTouches = depth.Interactable;
}

// How much of the light the popups above it leave to a counter
static float LightOn(const Canvas& counter) {
    const auto heightOf = [](const Canvas& canvas) {
        return std::pair(canvas.SortingLayerIndex(), canvas.sortingOrder);
    };
    float light = 1;
    for (const auto& popup : PopupManager::Instance().opendPopupList()) {
        const auto canvas = popup && !popup->IsClosed() ? popup->GetComponent<Canvas>() : nullptr;
        if (!canvas || !canvas->IsActiveAndEnabled() || heightOf(*canvas) < heightOf(counter)) continue;
        light *= 1 - popup->Darkness();
    }
    return light;
}

// A counter that was hidden shows as long as it is lifted. It comes out of the dark softly.
void CanvasDepthChanger::OnChangeDepth(const MessageDepth& message) {
    if (message.Id != _id) return;
    const auto look = gameObject->GetOrAddComponent<CanvasGroup>();
    const bool isFading = Tween::IsMoving(*look);
    const float shown = look->alpha;
    Tween::Complete(*look);
    const float light = isFading ? shown : LightOn(*_canvas);
    _stack.push_back({_id, std::string(_canvas->GetSortingLayer()), _canvas->sortingOrder, _canvas->takesTouches,
                      gameObject->IsActiveSelf()});
    Apply(message);
    gameObject->SetActive(true);
    if (light >= LightOn(*_canvas)) return;
    look->alpha = light;
    Tween::Fade(*look, 1, Fading::SECONDS);
}

void CanvasDepthChanger::OnPopDepth(const MessagePop& message) {
    if (message.Id != _id || _stack.empty()) return;
    const auto look = gameObject->GetOrAddComponent<CanvasGroup>();
    Tween::Complete(*look);
    const MessageDepth lifted{_id, std::string(_canvas->GetSortingLayer()), _canvas->sortingOrder, false};
    const float light = LightOn(*_canvas);
    const MessageDepth before = std::move(_stack.back());
    _stack.pop_back();
    Apply(before);
    gameObject->SetActive(before.Enabled);
    const float lightBelow = LightOn(*_canvas);
    if (lightBelow >= light || !before.Enabled) return;

    // A popup is still open above its place: it gets dark first, and then goes there.
    Apply(lifted);
    Tween::Fade(*look, lightBelow, Fading::SECONDS).OnComplete([this, look, before] {
        look->alpha = 1;
        Apply(before);
    });
}

void CanvasDepthChanger::OnResetAll() {
    Tween::Complete(*gameObject->GetOrAddComponent<CanvasGroup>());
    _stack.clear();
    Apply({_id, SortingLayerName::UI, 1, true});
}

void CanvasDepthChanger::OnGetPosition(const MessagePosition& message) const {
    if (message.Id != _id || !message.Callback) return;
    message.Callback((PositionTarget ? PositionTarget->transform : transform)->Position());
}
