#include "shop/offers/UIBannerSeasonOffer.h"

#include "assets/loaders/SpineHelper.h"
#include "core/platform/NetworkHelper.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"
#include "server/OfflineNotice.h"
#include "shop/offers/PopupSeasonOffer.h"
#include "shop/offers/SeasonOffer.h"
#include "ui/popup/PopupManager.h"

COMPONENT(UIBannerSeasonOffer);

using EventHelper::SeasonOffer;

void UIBannerSeasonOffer::StartBanner() {
    _round = SeasonOffer::It().RoundToShow(false);
    if (!_round) return;
    SpineHelper::PlayByRate(*spine, {{80, "idle1", ""}, {20, "idle2", ""}});
    UpdateBannerInfo();
}

void UIBannerSeasonOffer::UpdateBannerInfo() {
    if (!_round || !gameObject->IsActive()) return;
    ShowTimeLeft(_round->GetLeftTime());
    Say(SeasonOffer::It().HasGiftLeft() ? ProjectExtensions::Locale("SEASON_OFFER_WORLDMAP_BANNER") : "");
}

bool UIBannerSeasonOffer::IsBannerDisable() { return remainTime < 0 || SeasonOffer::It().IsSoldOut(); }

void UIBannerSeasonOffer::OnClickButton() {
    if (!MayOpenPopup()) return;
    if (NetworkHelper::IsOnline()) PopupSeasonOffer::Open();
    else OfflineNotice::Tell([] { PopupSeasonOffer::Open(); });
}
