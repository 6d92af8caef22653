#include "ui/CanvasDepthChanger.h"

#include "core/SortingLayerName.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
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
    MessageBroker::Subscribe<MessageSetInteractable>(
        *this, [this](const MessageSetInteractable& message) { _canvas->takesTouches = message.bInteractable; });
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

// How much of the light a counter keeps below the popup on top
static float LightBelowPopups() {
    const auto popup = PopupManager::Instance().topPopup();
    const Transform* dark = popup ? popup->transform->Find("Dimmed") : nullptr;
    const auto image = dark ? dark->gameObject->GetComponent<Image>() : nullptr;
    return image && image->IsActiveAndEnabled() ? 1 - image->color.a : 1;
}

// A counter that was hidden shows as long as it is lifted. It comes out of the dark softly.
void CanvasDepthChanger::OnChangeDepth(const MessageDepth& message) {
    if (message.Id != _id) return;
    _stack.push_back({_id, std::string(_canvas->GetSortingLayer()), _canvas->sortingOrder, _canvas->takesTouches,
                      gameObject->IsActiveSelf()});
    Apply(message);
    gameObject->SetActive(true);
    if (const float light = LightBelowPopups(); light < 1) {
        const auto look = gameObject->GetOrAddComponent<CanvasGroup>();
        Tween::Kill(*look);
        look->alpha = light;
        Tween::Fade(*look, 1, 0.2);
    }
}

void CanvasDepthChanger::OnPopDepth(const MessagePop& message) {
    if (message.Id != _id || _stack.empty()) return;
    const MessageDepth before = std::move(_stack.back());
    _stack.pop_back();
    Apply(before);
    gameObject->SetActive(before.Enabled);
}

void CanvasDepthChanger::OnResetAll() {
    _stack.clear();
    Apply({_id, SortingLayerName::UI, 1, true});
}

void CanvasDepthChanger::OnGetPosition(const MessagePosition& message) const {
    if (message.Id != _id || !message.Callback) return;
    message.Callback((PositionTarget ? PositionTarget->transform : transform)->Position());
}
