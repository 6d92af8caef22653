#include "shop/offers/GrowthPackage.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/values/FieldsJson.h"
#include "gallery/Exhibit.h"
#include "shop/offers/PopupGrowthPackage.h"

namespace {

using EventHelper::GrowthPackage;

// A sale that began yesterday. With a number of cleared stages the player has bought.
void SellGrowth(int sale, int clears) {
    const DateTime now = ServerModel::Instance().serverTime();
    const Json columns = Json::Parse(R"({"id": 25, "event_id": 25, "enabled": 1, "market": "google",
        "max_version": "999.0.0", "inc_country": "all", "week_days": "0,1,2,3,4,5,6", "start": "00:00", "end": "00:00",
        "ui_out": "00:00", "checker": "true", "timer_type": 1})");
    const auto row = std::make_shared<ServerStatics::PermanentEvent>();
    FromJson(Json(columns)
                 .Set("subevent_id", sale)
                 .Set("start_date", now.AddDays(-1).ToText())
                 .Set("end_date", now.AddDays(3).AddMinutes(90).ToText()),
             *row);
    Statics::Instance().permanent_event.Set(row->id, row);
    GrowthPackage::It().PreCheck(false);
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
    Visitor::HangBanners({ServerStatics::EWorldBannerId::BANNER_ID_GROWTH_PACKAGE});
    Statics::Instance().permanent_event.Clear();  // it would open at the next arrival
    GrowthPackage::It().PreCheck(false);
}

const bool hasGrowth =
    Exhibit::Add(ERoom::MAP, {
                                 Exhibit::Popup<PopupGrowthPackage>([] { ShowGrowth(2, -1); }),
                                 Exhibit::Popup<PopupGrowthPackage>("bought", [] { ShowGrowth(3, 3); }).After(2),
                                 Exhibit::View("WorldMap_growth", ShowGrowthBanner),
                             });

}  // namespace
