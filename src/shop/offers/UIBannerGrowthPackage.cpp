#include "shop/offers/UIBannerGrowthPackage.h"

#include <cmath>

#include "assets/loaders/SpineHelper.h"
#include "data/TimeLeft.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "shop/offers/GrowthPackage.h"
#include "shop/offers/PopupGrowthPackage.h"
#include "ui/input/TouchUtil.h"
#include "ui/popup/PopupManager.h"

COMPONENT(UIBannerGrowthPackage);

using EventHelper::GrowthPackage;
using ProjectExtensions::Locale;

void UIBannerGrowthPackage::Describe(Fields& field) {
    UIBannerBase::Describe(field);
    FIELDS(field, spine, TXT_RemainTime);
}

void UIBannerGrowthPackage::StartBanner() {
    const auto rounds = GrowthPackage::It().Get(false);
    if (rounds.empty()) return;
    e = std::make_shared<ServerStatics::PermanentEvent>(*rounds.front());
    UpdateBannerInfo();
    SpineHelper::PlayByRate(*spine, {{80, "idle1", ""}, {20, "idle2", ""}});
}

void UIBannerGrowthPackage::UpdateBannerInfo() {
    if (!e || !gameObject->IsActive()) return;
    if (GrowthPackage::It().IsJoin(*e)) return ShowTimeToPlay();
    const int left = int(std::floor(e->GetLeftTime().TotalSeconds()));
    remainTime = left < 1 ? -1 : left;
    TXT_RemainTime->SetText(Locale("GROWTH_BANNER_TITLE"));
}

// A card that was earned in time can still be fetched afterwards.
void UIBannerGrowthPackage::ShowTimeToPlay() {
    const GrowthPackage& package = GrowthPackage::It();
    const TimeSpan left = package.GetEndTime(*e) - e->serverTimeLocalOrGmt();
    remainTime = int(std::floor(left.TotalSeconds()));
    if (remainTime < 0 && package.HasCardToClaim(*e)) remainTime = 0;
    const bool isDone = package.IsCompletedAll(*e);
    TXT_RemainTime->SetText(isDone ? Locale("GROWTH_BANNER_TITLE_COMPLETED")
                                   : TimeLeft::OnBanner(std::max(left, TimeSpan())));
}

void UIBannerGrowthPackage::OnClickButton() {
    PopupManager& popups = PopupManager::Instance();
    if (!popups.hasNoPopup() || TouchUtil::IsTouching() || remainTime < 0) return;
    if (GrowthPackage::It().Get(false).empty()) return;
    Server::Instance().wreward({}, GrowthPackage::It().GetCampaignKey(e->subevent_id), false);
    popups.Show<PopupGrowthPackage>();
}
