#include "ui/popup/PanelBase.h"

#include "engine/Animator.h"
#include "engine/RectTransform.h"
#include "ui/popup/QorPopup.h"

void PanelBase::Describe(Fields& field) { field("animator", _animator); }

void PanelBase::EnterPopup(QorPopup& popup) {
    MoveInto(popup);
    popup.AddPanel(*this);
}

void PanelBase::EnterPanel(PanelBase& parent) {
    ParentPanel = &parent;
    MoveInto(*parent.ParentPopup);
}

void PanelBase::MoveInto(QorPopup& popup) {
    ParentPopup = &popup;
    transform->SetParent(popup.transform);
    transform->SetLocalScale(1);
    AddComponent<RectTransform>()->SetAnchoredPosition({});
    transform->SetAsLastSibling();
}

void PanelBase::SetState(AnimationState state, bool isAutoDestroy, std::function<void()> onHide) {
    if (state == _state || _isReservedDestroy) return;
    _isReservedDestroy = isAutoDestroy;
    _state = state;
    _onHide = std::move(onHide);
    if (_animator && state != AnimationState::None) _animator->Play(state == AnimationState::Show ? "Show" : "Hide");
    if (!isAutoDestroy || state == AnimationState::None) return;
    _autoDestroy.Start(*this, state == AnimationState::Hide ? Co_Hide() : Co_ShowAndHide());
}

Routine PanelBase::Co_Hide() {
    if (_onHide) _onHide();
    if (_animator && _animator->HasState("Hide")) co_await Seconds(_animator->LengthOf("Hide"));
    GameObject::Destroy(Ref<GameObject>(gameObject));
}

Routine PanelBase::Co_ShowAndHide() {
    co_await Seconds(liveDuration());
    if (_animator) _animator->Play("Hide");
    co_await Co_Hide();
}
