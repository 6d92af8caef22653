/*
 * Shows the growth offer before buying, after buying with three stages cleared, and as a banner on
 * the map. All three go through SellGrowth, which opens the sale and, if asked, records the
 * purchase. Each uses a sale number of its own (2, 3 and 4), so the progress recorded under sale 3
 * belongs to neither of the unbought ones.
 */
#include "shop/offers/GrowthPackage.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "gallery/Exhibit.h"
#include "gallery/Schedule.h"
#include "shop/offers/PopupGrowthPackage.h"
#include "world/hud/banners/UIBanner.h"

namespace {

using EventHelper::GrowthPackage;

// A sale that began yesterday. With a number of cleared stages the player has bought.
void SellGrowth(int sale, int clears) {
    const auto row = Schedule::Open(GrowthPackage::EVENT_ID, sale);
    // A negative number means not bought, so only the sale is opened; 0 would be a purchase with
    // no stage cleared yet.
    if (clears < 0) return;
    GrowthPackage::It().Join(*row);
    GrowthPackage::It().SetProgressData(sale, clears, false);
}

void ShowGrowth(int sale, int clears) {
    SellGrowth(sale, clears);
    Visitor::Show<PopupGrowthPackage>();
}

void ShowGrowthBanner() {
    SellGrowth(4, -1);
    const auto banners = GameObject::FindComponent<UIBanner>();
    // Removed first, so that the banner is added anew for the sale that has just been opened.
    banners->RemoveBanner(ServerStatics::EWorldBannerId::BANNER_ID_GROWTH_PACKAGE);
    banners->AddBanner(ServerStatics::EWorldBannerId::BANNER_ID_GROWTH_PACKAGE);
    Statics::Instance().permanent_event.Clear();  // it would open at the next arrival
    // Comes after the table is cleared, so that the check runs without the sale's row.
    GrowthPackage::It().PreCheck(false);
}

const bool hasGrowth =
    Exhibit::Add(ERoom::MAP, {
                                 Exhibit::Popup<PopupGrowthPackage>([] { ShowGrowth(2, -1); }),
                                 Exhibit::Popup<PopupGrowthPackage>("bought", [] { ShowGrowth(3, 3); }).After(2),
                                 Exhibit::View("WorldMap_growth", ShowGrowthBanner),
                             });

}  // namespace
