#include "shop/offers/UIBannerGrowthPackage.h"

#include "assets/loaders/SpineHelper.h"
#include "data/TimeLeft.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"
#include "shop/offers/GrowthPackage.h"
#include "shop/offers/PopupGrowthPackage.h"
#include "ui/popup/PopupManager.h"

COMPONENT(UIBannerGrowthPackage);

using EventHelper::GrowthPackage;
using ProjectExtensions::Locale;

void UIBannerGrowthPackage::StartBanner() {
    e = GrowthPackage::It().RoundToShow(false);
    if (!e) return;
    UpdateBannerInfo();
    SpineHelper::PlayByRate(*spine, {{80, "idle1", ""}, {20, "idle2", ""}});
}

void UIBannerGrowthPackage::UpdateBannerInfo() {
    if (!e || !gameObject->IsActive()) return;
    Say(GrowthPackage::It().LeadsIntoNightShift(*e) ? Locale("GROWTH_BANNER_NIGHT_SHIFT") : "");
    if (GrowthPackage::It().IsJoin(*e)) return ShowTimeToPlay();
    const int left = TimeLeft::WholeSeconds(e->GetLeftTime());
    remainTime = left < 1 ? -1 : left;
    TXT_RemainTime->SetText(Locale("GROWTH_BANNER_TITLE"));
}

// A card that was earned in time can still be fetched afterwards.
void UIBannerGrowthPackage::ShowTimeToPlay() {
    const GrowthPackage& package = GrowthPackage::It();
    const TimeSpan left = package.GetEndTime(*e) - e->serverTimeLocalOrGmt();
    remainTime = TimeLeft::WholeSeconds(left);
    if (remainTime < 0 && package.HasCardToClaim(*e)) remainTime = 0;
    const bool isDone = package.IsCompletedAll(*e);
    TXT_RemainTime->SetText(isDone ? Locale("GROWTH_BANNER_TITLE_COMPLETED")
                                   : TimeLeft::OnBanner(std::max(left, TimeSpan())));
}

void UIBannerGrowthPackage::OnClickButton() {
    if (!MayOpenPopup() || remainTime < 0 || GrowthPackage::It().RunningOrInRewardTime().empty()) return;
    GrowthPackage::It().ServerAPI_info(e->subevent_id);
    PopupManager::Instance().Show<PopupGrowthPackage>();
}
