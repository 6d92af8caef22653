#include "world/characters/bubbles/BubbleGuard.h"

#include "engine/drawing/Screen.h"
#include "engine/interface/Canvas.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "world/WorldMapManager.h"

COMPONENT(BubbleGuard);

void BubbleGuard::Describe(Fields& field) { FIELDS(field, _type, _top, _bottom, _left, _right); }

void BubbleGuard::OnEnable() {
    if (const auto map = WorldMapManager::Instance()) map->BubbleGuards().push_back(this);
}

void BubbleGuard::OnDisable() {
    if (const auto map = WorldMapManager::Instance())
        std::erase_if(map->BubbleGuards(), [this](const Ref<BubbleGuard>& guard) { return !guard || guard == this; });
}

BubbleGuard::EType BubbleGuard::Type() const {
    if (_type != EType::SIDE) return _type;
    return LeftPos() + RightPos() < float(Screen::Width()) ? EType::LEFT : EType::RIGHT;
}

void BubbleGuard::UpdateEdgePosition() {
    const auto canvas = gameObject->GetComponentInParent<Canvas>();
    const auto rect = GetComponent<RectTransform>();
    if (!canvas || !rect) return;
    const Rect own = rect->WorldRect();
    _low = canvas->WorldToScreen({_left ? _left->Position().x : own.x, _bottom ? _bottom->Position().y : own.y});
    _high = canvas->WorldToScreen({_right ? _right->Position().x : own.Right(), _top ? _top->Position().y : own.Top()});
}

bool BubbleGuard::CheckCollision(float top, float bottom, float left, float right) {
    UpdateEdgePosition();
    return right > LeftPos() && left < RightPos() && top > BottomPos() && bottom < TopPos();
}
