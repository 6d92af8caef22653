#include "shop/offers/UIBannerSeasonOffer.h"

#include <cmath>

#include "assets/loaders/SpineHelper.h"
#include "core/NetworkHelper.h"
#include "data/TimeLeft.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "locale/ProjectExtensions.h"
#include "server/PopupNetworkUnavailable.h"
#include "shop/offers/PopupSeasonOffer.h"
#include "shop/offers/SeasonOffer.h"
#include "ui/input/TouchUtil.h"
#include "ui/popup/PopupManager.h"

COMPONENT(UIBannerSeasonOffer);

using EventHelper::SeasonOffer;

void UIBannerSeasonOffer::Describe(Fields& field) {
    UIBannerBase::Describe(field);
    FIELDS(field, spine, OBJ_balloon, TXT_balloon, TXT_RemainTime);
}

void UIBannerSeasonOffer::StartBanner() {
    const auto rounds = SeasonOffer::It().Get(false, false);
    if (rounds.empty()) return;
    events = *rounds.front();
    remainTime = 0;
    const std::string comment = ProjectExtensions::Locale("SEASON_OFFER_WORLDMAP_BANNER");
    OBJ_balloon->SetActive(!comment.empty());
    TXT_balloon->SetText(comment);
    SpineHelper::PlayByRate(*spine, {{80, "idle1", ""}, {20, "idle2", ""}});
    UpdateBannerInfo();
}

void UIBannerSeasonOffer::UpdateBannerInfo() {
    if (!gameObject->IsActive() || remainTime < 0) return;
    const TimeSpan left = events.GetLeftTime();
    remainTime = int(std::floor(left.TotalSeconds()));
    TXT_RemainTime->SetText(TimeLeft::OnBanner(std::max(left, TimeSpan())));
}

bool UIBannerSeasonOffer::IsBannerDisable() { return remainTime < 0 || SeasonOffer::It().IsSoldOut(); }

void UIBannerSeasonOffer::OnClickButton() {
    PopupManager& popups = PopupManager::Instance();
    if (!popups.hasNoPopup() || TouchUtil::IsTouching()) return;
    if (NetworkHelper::IsOnline()) PopupSeasonOffer::Open();
    else popups.Show<PopupNetworkUnavailable>();
}
