#include "social/UIBannerCommunity.h"

#include "account/QorParloSDK.h"
#include "engine/objects/ComponentClasses.h"

COMPONENT(UIBannerCommunity);

void UIBannerCommunity::OnClickButton() {
    if (!MayOpenPopup() || IsBannerDisable()) return;
    QorParloSDK::LaunchUI([](const auto&) {}, ParloSDK::ParloLaunchUI::PARLO_COMMUNITY, true,
                          QorParloSDK::LaunchUIType::launch_activity_type);
}
