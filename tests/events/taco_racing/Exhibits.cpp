#include "data/model/ServerModel.h"
#include "data/model/records/events/UserRaceInfo.h"
#include "data/model/records/races/GroupRaceInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/files/Preferences.h"
#include "engine/values/FieldsJson.h"
#include "events/taco_racing/PopupTacoRacing.h"
#include "events/taco_racing/PopupTacoRacingDetail.h"
#include "events/taco_racing/TacoRacing.h"
#include "gallery/Exhibit.h"
#include "storage/ELOCAL_DATA_KEY.h"

namespace {

constexpr int PLAYERS = 16;

// The player has climbed to their place in a race that began yesterday and ends after so many hours.
void Race(int from, int rank, int hoursLeft) {
    const DateTime now = ServerModel::Instance().serverTime();
    const Json round = Json::Parse(R"({"id": 19, "event_id": 19, "subevent_id": 7, "enabled": 1, "market": "google",
        "max_version": "999.0.0", "inc_country": "all", "week_days": "0,1,2,3,4,5,6", "start": "00:00", "end": "00:00",
        "ui_out": "00:00", "checker": "true", "timer_type": 1})");
    const auto row = std::make_shared<ServerStatics::PermanentEvent>();
    FromJson(Json(round)
                 .Set("start_date", now.AddDays(-1).ToText())
                 .Set("end_date", now.AddHours(hoursLeft).AddMinutes(20).ToText()),
             *row);
    Statics::Instance().permanent_event.Set(row->id, row);
    EventHelper::TacoRacing::It().PreCheck(false);

    ServerModel& model = ServerModel::Instance();
    model.group_race_info_set.Clear();
    for (int place = 1; place <= PLAYERS; ++place) {
        const auto member = std::make_shared<ServerDatas::GroupRaceInfo>();
        member->user_id = place == rank ? model.user_id() : std::to_string(place);
        member->waffle_cnt = std::to_string(148 - place * 8);
        member->updated = "2026-01-05 10:00:00";
        model.group_race_info_set.Set(member->user_id, member);
        if (place != rank) continue;
        model.user_race_info = std::make_shared<ServerDatas::UserRaceInfo>();
        model.user_race_info->race_id = "7";
        model.user_race_info->waffle_cnt = 148 - place * 8;
    }
    model.tacoRaceRank = rank;
    Preferences::SetInt(ELOCAL_DATA_KEY::TACO_RACING_PREV_RANK, from);
    Preferences::SetInt(ELOCAL_DATA_KEY::TACO_RACING_PREV_TACO_CNT, 12);
}

void ShowRace(int from, int rank, int hoursLeft) {
    Race(from, rank, hoursLeft);
    Visitor::Show<PopupTacoRacing>();
}

void ShowBanner() {
    Race(2, 2, 53);
    Visitor::HangBanners({ServerStatics::EWorldBannerId::BANNER_ID_TACO_RACING});
}

const bool hasTacoRace =
    Exhibit::Add(ERoom::MAP, {
                                 Exhibit::Popup<PopupTacoRacing>("", [] { ShowRace(4, 4, 53); }).After(4),
                                 Exhibit::Popup<PopupTacoRacing>("reward", [] { ShowRace(2, 2, -3); }).After(4),
                                 Exhibit::Popup<PopupTacoRacing>("climb", [] { ShowRace(14, 6, 5); }).After(3.6),
                                 Exhibit::Popup<PopupTacoRacingDetail>(),
                                 Exhibit::View("WorldMap_taco", ShowBanner),
                             });

}  // namespace
