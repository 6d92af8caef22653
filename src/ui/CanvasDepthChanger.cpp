#include "ui/CanvasDepthChanger.h"

#include "core/SortingLayerName.h"
#include "engine/interface/Canvas.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"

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

// A counter that was hidden shows as long as it is lifted.
void CanvasDepthChanger::OnChangeDepth(const MessageDepth& message) {
    if (message.Id != _id) return;
    _stack.push_back({_id, std::string(_canvas->GetSortingLayer()), _canvas->sortingOrder, _canvas->takesTouches,
                      gameObject->IsActiveSelf()});
    Apply(message);
    gameObject->SetActive(true);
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
