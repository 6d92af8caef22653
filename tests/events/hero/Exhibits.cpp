/*
 * Registers the pictures of the hero race: its popup, the start of a stage with the hero's gauge,
 * and the banner on the map. Race writes the schedule, the group, the player's record and the
 * hero's power into shared singletons, and the other functions build on it. What they change of
 * its values has to come after it.
 */
#include "data/model/records/races/HeroInfo.h"
#include "events/ShownRace.h"
#include "events/hero/PopupHero.h"
#include "gallery/Exhibit.h"
#include "gallery/Schedule.h"
#include "stage/popups/PopupInGameStart.h"

namespace {

using EventHelper::Hero;
using ShownRace::ROUND;

void Race(int rank, int hoursLeft) {
    Schedule::Open(Hero::EVENT_ID, ROUND, TimeSpan::FromHours(hoursLeft + 0.3));
    ServerModel& model = ServerModel::Instance();
    const auto mine =
        ShownRace::FillGroup(model.group_hero_info_set, rank, &ServerDatas::GroupHeroInfo::clear_stage, {39, 2});
    model.hero_info = std::make_shared<ServerDatas::HeroInfo>();
    model.hero_info->race_id = mine->race_id;
    model.hero_info->user_id = model.user_id();
    model.hero_info->start_stage = "3";
    model.hero_info->clear_stage = mine->clear_stage;
    // Called once the group and the player's record are filled, so that the rank is found from
    // this race's data.
    Hero::It().FindRank();
    Hero::It().SetPower(ROUND, 3, false);
    // No earlier rank is remembered, so the plain pictures start without a climb.
    PopupHero::SEEN.Forget(ROUND);
}

void ShowRace(int rank, int hoursLeft) {
    Race(rank, hoursLeft);
    Visitor::Show<PopupHero>();
}

void Climb(int from, int to) {
    // Race forgets the rank last seen, so the old rank is stored after it. Climb(14, 6) makes the
    // player 6th and last seen 14th.
    Race(to, 5);
    PopupHero::SEEN.Replace(ROUND, {from, 9});
    Visitor::Show<PopupHero>();
}

void GoToStage(int gauge) {
    Race(7, 53);
    // Replaces the power of 3 that Race gave. With a previous gauge of 2, a gauge of 3 is one step
    // up, and 5 is the full one.
    Hero::It().SetPower(ROUND, gauge, false);
    ELOCAL_DATA_KEY::HERO_PREV_GAUGE.Set(2);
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
