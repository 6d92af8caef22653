#include "social/UIBannerCommunity.h"

#include "account/QorParloSDK.h"
#include "engine/objects/ComponentClasses.h"
#include "ui/input/TouchUtil.h"
#include "ui/popup/PopupManager.h"

COMPONENT(UIBannerCommunity);

void UIBannerCommunity::OnClickButton() {
    if (!PopupManager::Instance().hasNoPopup() || TouchUtil::IsTouching() || IsBannerDisable()) return;
    QorParloSDK::LaunchUI([](const auto&) {}, ParloSDK::ParloLaunchUI::PARLO_COMMUNITY, true,
                          QorParloSDK::LaunchUIType::launch_activity_type);
}
