#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/rewards/RouletteReward.h"
#include "engine/values/FieldsJson.h"
#include "events/roulette/PopupHotTimeRoulette.h"
#include "gallery/Exhibit.h"

namespace {

// Whatever the day and hour, the wheel of a round that the table has.
void OpenHotTime() {
    Statics& tables = Statics::Instance();
    const auto run = std::make_shared<ServerStatics::PermanentEvent>();
    FromJson(Json::Parse(R"({"id": 1, "event_id": 1, "enabled": 1, "market": "google", "max_version": "999.0.0",
        "inc_country": "all", "week_days": "0,1,2,3,4,5,6", "start": "00:00", "end": "00:00", "ui_out": "00:00",
        "checker": "true", "start_date": "2020-01-01", "end_date": "2090-01-01"})"),
             *run);
    run->subevent_id = tables.roulette_reward.begin()->value->event_id;
    tables.permanent_event.Set(run->id, run);
}

void ShowWheel() {
    OpenHotTime();
    Visitor::Show<PopupHotTimeRoulette>();
}

void ShowBanner() {
    OpenHotTime();
    Visitor::HangBanners({ServerStatics::EWorldBannerId::BANNER_ID_ROULETTE});
}

const bool hasRoulette = Exhibit::Add(ERoom::MAP, {
                                                      Exhibit::Popup<PopupHotTimeRoulette>(ShowWheel).After(3),
                                                      Exhibit::View("WorldMap_roulette", ShowBanner),
                                                  });

}  // namespace
