#include "shop/offers/ScheduledOfferBanner.h"

#include "shop/offers/ScheduledOffer.h"

void ScheduledOfferBanner::StartBanner() {
    if (!Offer().Init()) return;
    _endTime = Offer().EndTime();
    ShowOffer();
    UpdateBannerInfo();
}

void ScheduledOfferBanner::UpdateBannerInfo() {
    if (gameObject->IsActive() && _endTime != RoundTime()) ShowTimeLeft(_endTime - Offer().ServerTimeLocalOrGmt());
}

// An order that went through late may have used the offer up since the banner came. Then it leaves at the column's next
// look.
void ScheduledOfferBanner::OnClickButton() {
    if (!MayOpenPopup()) return;
    if (Offer().Init() && Offer().HasRunningOffer()) return OpenPopup();
    _endTime = {};
    remainTime = -1;
}
