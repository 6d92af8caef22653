#include "ui/popup/PanelBase.h"

#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "ui/popup/QorPopup.h"

Ref<Animator> PanelBase::animator() const { return GetComponent<Animator>(); }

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
    if (state == AnimationState::None) return;
    if (const auto player = animator()) player->Play(state == AnimationState::Show ? "Show" : "Hide");
    if (!isAutoDestroy) return;
    _autoDestroy.Start(*this, state == AnimationState::Hide ? Co_Hide() : Co_ShowAndHide());
}

Routine PanelBase::Co_Hide() {
    if (_onHide) _onHide();
    if (const auto player = animator(); player && player->HasState("Hide")) co_await Seconds(player->LengthOf("Hide"));
    GameObject::Destroy(Ref<GameObject>(gameObject));
}

Routine PanelBase::Co_ShowAndHide() {
    co_await Seconds(liveDuration());
    if (const auto player = animator()) player->Play("Hide");
    co_await Co_Hide();
}
