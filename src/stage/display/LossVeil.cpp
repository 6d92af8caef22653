#include "stage/display/LossVeil.h"

#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "ui/Fading.h"
#include "ui/popup/PopupMessages.h"
#include "ui/popup/QorPopup.h"

COMPONENT(LossVeil);

void LossVeil::Awake() {
    MessageBroker::Subscribe<MessageOpenedPopup>(*this, [this](const auto& opened) { TakeVeilOff(opened); });
}

void LossVeil::Set(bool isOn) {
    const auto veil = GameObject::FindComponent<LossVeil>(true);
    if (!veil || isOn == std::exchange(veil->_isOn, isOn)) return;
    Fading::Set(*veil->gameObject, isOn);
}

void LossVeil::TakeVeilOff(const MessageOpenedPopup& opened) const {
    if (_isOn && opened.CurrentPopupCount == 1) opened.Popup->ShowDimmedImage(false);
}
