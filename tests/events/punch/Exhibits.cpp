#include "data/model/ServerModel.h"
#include "data/model/records/races/PunchInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/files/Preferences.h"
#include "engine/values/FieldsJson.h"
#include "events/EventHelper.h"
#include "events/punch/PopupPunch.h"
#include "events/punch/PopupPunchDetail.h"
#include "events/punch/Punch.h"
#include "gallery/Exhibit.h"
#include "stage/popups/PopupInGameFail.h"
#include "stage/popups/PopupInGameStart.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "world/WorldMapManager.h"

namespace {

constexpr int PLAYERS = 16;

// The player has their place in a race that began yesterday and ends after so many hours.
void Race(int rank, int hoursLeft) {
    const DateTime now = ServerModel::Instance().serverTime();
    const Json round = Json::Parse(R"({"id": 18, "event_id": 18, "subevent_id": 7, "enabled": 1, "market": "google",
        "max_version": "999.0.0", "inc_country": "all", "week_days": "0,1,2,3,4,5,6", "start": "00:00", "end": "00:00",
        "ui_out": "00:00", "checker": "true", "timer_type": 1})");
    const auto row = std::make_shared<ServerStatics::PermanentEvent>();
    FromJson(Json(round)
                 .Set("start_date", now.AddDays(-1).ToText())
                 .Set("end_date", now.AddHours(hoursLeft).AddMinutes(20).ToText()),
             *row);
    Statics::Instance().permanent_event.Clear();  // panels of other events stand in the same place
    Statics::Instance().permanent_event.Set(row->id, row);
    EventHelper::PreCheck(false);

    ServerModel& model = ServerModel::Instance();
    model.group_punch_info_set.Clear();
    for (int place = 1; place <= PLAYERS; ++place) {
        const auto member = std::make_shared<ServerDatas::GroupPunchInfo>();
        member->user_id = place == rank ? model.user_id() : std::to_string(place);
        member->score = std::to_string(1480 - place * 83);
        member->updated = "2026-01-05 10:00:00";
        model.group_punch_info_set.Set(member->user_id, member);
        if (place != rank) continue;
        model.punch_info = std::make_shared<ServerDatas::PunchInfo>();
        model.punch_info->race_id = "7";
        model.punch_info->score = member->score;
    }
    model.punchRank = rank;
    EventHelper::Punch::It().SetProgressData(7, 2, false);
    Preferences::Delete(ELOCAL_DATA_KEY::PUNCH_PREV_SEASON);
}

void ShowRace(int rank, int hoursLeft) {
    Race(rank, hoursLeft);
    Visitor::Show<PopupPunch>();
}

void Climb(int from, int to) {
    Race(to, 5);
    Preferences::SetInt(ELOCAL_DATA_KEY::PUNCH_PREV_SEASON, 7);
    Preferences::SetInt(ELOCAL_DATA_KEY::PUNCH_PREV_RANK, from);
    Preferences::SetInt(ELOCAL_DATA_KEY::PUNCH_PREV_SCORE, 240);
    Visitor::Show<PopupPunch>();
}

void GoToStage() {
    Race(7, 53);
    PopupInGameStart::GoStage([](bool) {}, {}, {}, true);
}

void LoseStage() {
    Race(7, 53);
    Visitor::Show<PopupInGameFail>({{PopupInGameFail::EParam::B_KEY_KEEP_PLAYABLE, true}});
}

void ShowBanner() {
    Race(2, 53);
    Visitor::HangBanners({ServerStatics::EWorldBannerId::BANNER_ID_PUNCH});
}

const bool hasPunch =
    Exhibit::Add(ERoom::MAP, {
                                 Exhibit::Popup<PopupPunch>("", [] { ShowRace(7, 53); }).After(4),
                                 Exhibit::Popup<PopupPunch>("reward", [] { ShowRace(2, -3); }).After(4),
                                 Exhibit::Popup<PopupPunch>("climb", [] { Climb(14, 6); }).After(2.6),
                                 Exhibit::Popup<PopupPunch>("leader", [] { Climb(3, 1); }).After(6),
                                 Exhibit::Popup<PopupPunchDetail>(),
                                 Exhibit::Popup<PopupInGameStart>("punch", GoToStage).After(2.5),
                                 Exhibit::View("WorldMap_punch", ShowBanner),
                             });
const bool hasLostPower = Exhibit::Add(ERoom::STAGE, {Exhibit::Popup<PopupInGameFail>("punch", LoseStage).After(2)});

}  // namespace
