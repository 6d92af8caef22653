#include "data/model/records/events/UserRaceInfo.h"
#include "data/model/records/races/GroupRaceInfo.h"
#include "events/ShownRace.h"
#include "events/taco_racing/PopupTacoRacing.h"
#include "events/taco_racing/PopupTacoRacingDetail.h"
#include "gallery/Exhibit.h"
#include "gallery/Schedule.h"

namespace {

using EventHelper::TacoRacing;

void Race(int from, int rank, int hoursLeft) {
    Schedule::Open(TacoRacing::EVENT_ID, ShownRace::ROUND, TimeSpan::FromHours(hoursLeft + 0.3));
    ServerModel& model = ServerModel::Instance();
    const auto mine =
        ShownRace::FillGroup(model.group_race_info_set, rank, &ServerDatas::GroupRaceInfo::waffle_cnt, {140, 8});
    model.user_race_info = std::make_shared<ServerDatas::UserRaceInfo>();
    model.user_race_info->race_id = mine->race_id;
    model.user_race_info->waffle_cnt = mine->Points();
    TacoRacing::It().FindRank();
    PopupTacoRacing::SEEN.Replace(ShownRace::ROUND, {from, 12});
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
