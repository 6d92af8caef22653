#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/values/FieldsJson.h"
#include "events/wendel/PopupWendel.h"
#include "events/wendel/PopupWendelReward.h"
#include "gallery/Exhibit.h"
#include "server/Server.h"

namespace {

void HideWendel() { Server::Instance().wendel_reward({}, false); }

void ShowPantry() {
    HideWendel();
    Visitor::Show<PopupWendel>();
}

void ShowReward() {
    using enum PopupWendelReward::EParam;
    Visitor::Show<PopupWendelReward>({{S_REWARD_ITEM_IDS, "1:0:70,5:0:1,3:3004:1"}, {B_IS_FIND_WENDEL, true}});
}

void ShowBanner() {
    const auto run = std::make_shared<ServerStatics::PermanentEvent>();
    FromJson(Json::Parse(R"({"id": 5, "event_id": 5, "enabled": 1, "market": "google", "max_version": "999.0.0",
        "inc_country": "all", "week_days": "0,1,2,3,4,5,6", "start": "00:00", "end": "00:00", "ui_out": "00:00",
        "checker": "true", "start_date": "2020-01-01", "end_date": "2090-01-01"})"),
             *run);
    Statics::Instance().permanent_event.Set(run->id, run);
    HideWendel();
    Visitor::HangBanners({ServerStatics::EWorldBannerId::BANNER_ID_FIND_WENDEL});
}

const bool hasWendel = Exhibit::Add(ERoom::MAP, {
                                                    Exhibit::Popup<PopupWendel>("greets", ShowPantry).After(1.6),
                                                    Exhibit::Popup<PopupWendel>("tutorial", ShowPantry).After(7),
                                                    Exhibit::Popup<PopupWendelReward>(ShowReward).After(2),
                                                    Exhibit::View("WorldMap_wendel", ShowBanner),
                                                });

}  // namespace
