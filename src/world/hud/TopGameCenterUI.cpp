#include "world/hud/TopGameCenterUI.h"

#include <algorithm>

#include "account/GameCenterManager.h"
#include "account/QorVXP.h"
#include "data/model/ServerModel.h"
#include "engine/Input.h"
#include "engine/interface/Button.h"
#include "engine/interface/Pointer.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/platform/GameServices.h"
#include "engine/values/Fields.h"

COMPONENT(TopGameCenterUI);

void TopGameCenterUI::Describe(Fields& field) { FIELDS(field, _animator, BTN_achievement, BTN_leaderBoard); }

void TopGameCenterUI::OnButtonEvent(Button& button) {
    if (BTN_achievement == &button) GameServices::ShowAchievements();
    else if (BTN_leaderBoard == &button) GameServices::ShowLeaderboards();
    else OnTouchToggle();
}

void TopGameCenterUI::SetDefaultStatus() {
    _animator->Play("Close", 1);
    _isOn = false;
    MessageBroker::Publish(MessageFold{false});
}

void TopGameCenterUI::SetToggle(bool b) {
    if (b == std::exchange(_isOn, b)) return;
    _animator->Play(b ? "Open" : "Close", 1 - std::clamp(_animator->NormalizedTime(), 0.f, 1.f));
    MessageBroker::Publish(MessageFold{b});
}

void TopGameCenterUI::Update() {
    if (!_isOn || !Input::PointerPressed()) return;
    const auto control = Pointers::ControlAt(Input::PointerPosition());
    if (!control || !control->transform->IsChildOf(*transform)) SetToggle(false);
}

void TopGameCenterUI::OnTouchToggle() {
    if (QorVXP::IsGameCenterConnected()) return SetToggle(!_isOn);
    if (GameServices::IsSignedIn()) return QorVXP::SetIS_GAMECETER_SIGN_IN(true);
    QorVXP::singleton().LoginSocialPlatform([self = Ref(this)] {
        if (self) self->SetToggle(QorVXP::IsGameCenterConnected());
        if (GameServices::IsSignedIn())
            GameCenterManager::Instance().AchievementRefresh(ServerModel::Instance().currentStage());
    });
}
