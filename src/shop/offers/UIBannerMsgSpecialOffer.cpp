#include "shop/offers/UIBannerMsgSpecialOffer.h"

#include "core/NetworkHelper.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "locale/ProjectExtensions.h"
#include "server/PopupNetworkUnavailable.h"
#include "shop/offers/JukeboxPackage.h"
#include "ui/input/TouchUtil.h"
#include "ui/popup/PopupManager.h"

COMPONENT(UIBannerMsgSpecialOffer);

using EventHelper::JukeboxPackage;

void UIBannerMsgSpecialOffer::Describe(Fields& field) {
    UIBannerBase::Describe(field);
    FIELDS(field, spine, TXT_RemainTime);
}

void UIBannerMsgSpecialOffer::StartBanner() {
    const auto seasons = JukeboxPackage::It().Get(true);
    if (seasons.empty()) return;
    e = std::make_shared<ServerStatics::PermanentEvent>(*seasons.front());
    TXT_RemainTime->SetText(ProjectExtensions::Locale("WORLD_BANNER_MSG_OFFER"));
    UpdateBannerInfo();
}

void UIBannerMsgSpecialOffer::UpdateBannerInfo() {
    if (!e || !gameObject->IsActive()) return;
    remainTime = JukeboxPackage::It().IsOnOffer() ? int(e->GetLeftTime().TotalSeconds()) : -1;
}

void UIBannerMsgSpecialOffer::OnClickButton() {
    PopupManager& popups = PopupManager::Instance();
    if (!popups.hasNoPopup() || TouchUtil::IsTouching() || remainTime < 0) return;
    if (!NetworkHelper::IsOnline()) return popups.Show<PopupNetworkUnavailable>();
    JukeboxPackage::It().OpenShop();
}
