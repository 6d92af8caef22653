#include "data/model/ServerModel.h"
#include "data/model/records/races/HeroInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/files/Preferences.h"
#include "engine/values/FieldsJson.h"
#include "events/hero/Hero.h"
#include "events/hero/PopupHero.h"
#include "events/hero/PopupHeroDetail.h"
#include "gallery/Exhibit.h"
#include "stage/popups/PopupInGameStart.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "world/WorldMapManager.h"

namespace {

constexpr int PLAYERS = 16;

// The player has their place in a race that began yesterday and ends after so many hours.
void Race(int rank, int hoursLeft) {
    const DateTime now = ServerModel::Instance().serverTime();
    const Json round = Json::Parse(R"({"id": 21, "event_id": 21, "subevent_id": 7, "enabled": 1, "market": "google",
        "max_version": "999.0.0", "inc_country": "all", "week_days": "0,1,2,3,4,5,6", "start": "00:00", "end": "00:00",
        "ui_out": "00:00", "checker": "true", "timer_type": 1})");
    const auto row = std::make_shared<ServerStatics::PermanentEvent>();
    FromJson(Json(round)
                 .Set("start_date", now.AddDays(-1).ToText())
                 .Set("end_date", now.AddHours(hoursLeft).AddMinutes(20).ToText()),
             *row);
    Statics::Instance().permanent_event.Set(row->id, row);
    EventHelper::Hero::It().PreCheck(false);

    ServerModel& model = ServerModel::Instance();
    model.group_hero_info_set.Clear();
    for (int place = 1; place <= PLAYERS; ++place) {
        const auto member = std::make_shared<ServerDatas::GroupHeroInfo>();
        member->user_id = place == rank ? model.user_id() : std::to_string(place);
        member->clear_stage = std::to_string(41 - place * 2);
        member->updated = "2026-01-05 10:00:00";
        model.group_hero_info_set.Set(member->user_id, member);
        if (place != rank) continue;
        model.hero_info = std::make_shared<ServerDatas::HeroInfo>();
        model.hero_info->race_id = "7";
        model.hero_info->user_id = model.user_id();
        model.hero_info->start_stage = "3";
        model.hero_info->clear_stage = member->clear_stage;
    }
    model.heroRank = rank;
    EventHelper::Hero::It().SetPower(7, 3, false);
    Preferences::Delete(ELOCAL_DATA_KEY::HERO_PREV_SEASON);
}

void ShowRace(int rank, int hoursLeft) {
    Race(rank, hoursLeft);
    Visitor::Show<PopupHero>();
}

void Climb(int from, int to) {
    Race(to, 5);
    Preferences::SetInt(ELOCAL_DATA_KEY::HERO_PREV_SEASON, 7);
    Preferences::SetInt(ELOCAL_DATA_KEY::HERO_PREV_RANK, from);
    Preferences::SetInt(ELOCAL_DATA_KEY::HERO_PREV_CLEAR_COUNT, 9);
    Visitor::Show<PopupHero>();
}

void GoToStage(int gauge) {
    Race(7, 53);
    EventHelper::Hero::It().SetPower(7, gauge, false);
    Preferences::SetInt(ELOCAL_DATA_KEY::HERO_PREV_GAUGE, 2);
    PopupInGameStart::GoStage([](bool) {}, {}, {}, true);
}

void ShowBanner() {
    Race(2, 53);
    Visitor::HangBanners({ServerStatics::EWorldBannerId::BANNER_ID_HERO});
}

const bool hasHero =
    Exhibit::Add(ERoom::MAP, {
                                 Exhibit::Popup<PopupHero>("", [] { ShowRace(7, 53); }).After(4),
                                 Exhibit::Popup<PopupHero>("reward", [] { ShowRace(2, -3); }).After(4),
                                 Exhibit::Popup<PopupHero>("climb", [] { Climb(14, 6); }).After(2.6),
                                 Exhibit::Popup<PopupHero>("leader", [] { Climb(3, 1); }).After(6),
                                 Exhibit::Popup<PopupHeroDetail>(),
                                 Exhibit::Popup<PopupInGameStart>("hero", [] { GoToStage(3); }).After(2.5),
                                 Exhibit::Popup<PopupInGameStart>("hero_full", [] { GoToStage(5); }).After(2.5),
                                 Exhibit::View("WorldMap_hero", ShowBanner),
                             });

}  // namespace
