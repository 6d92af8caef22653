#include "shop/offers/UIBannerMsgSpecialOffer.h"

#include "core/platform/NetworkHelper.h"
#include "data/TimeLeft.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"
#include "server/OfflineNotice.h"
#include "shop/offers/JukeboxPackage.h"
#include "ui/popup/PopupManager.h"

COMPONENT(UIBannerMsgSpecialOffer);

using EventHelper::JukeboxPackage;

void UIBannerMsgSpecialOffer::StartBanner() {
    e = JukeboxPackage::It().RoundToShow();
    if (!e) return;
    TXT_RemainTime->SetText(ProjectExtensions::Locale("WORLD_BANNER_MSG_OFFER"));
    UpdateBannerInfo();
}

void UIBannerMsgSpecialOffer::UpdateBannerInfo() {
    if (!e || !gameObject->IsActive()) return;
    remainTime = JukeboxPackage::It().IsOnOffer() ? TimeLeft::WholeSeconds(e->GetLeftTime()) : -1;
}

void UIBannerMsgSpecialOffer::OnClickButton() {
    if (!MayOpenPopup() || remainTime < 0) return;
    if (NetworkHelper::IsOnline()) JukeboxPackage::It().OpenShop();
    else OfflineNotice::Tell([] { JukeboxPackage::It().OpenShop(); });
}
