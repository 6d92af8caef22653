#include "data/model/records/races/PunchInfo.h"
#include "data/statics/Statics.h"
#include "events/ShownRace.h"
#include "events/punch/PopupPunch.h"
#include "gallery/Exhibit.h"
#include "gallery/Schedule.h"
#include "stage/popups/PopupInGameFail.h"
#include "stage/popups/PopupInGameStart.h"

namespace {

using EventHelper::Punch;
using ShownRace::ROUND;

void Race(int rank, int hoursLeft) {
    Statics::Instance().permanent_event.Clear();  // panels of other events stand in the same place
    Schedule::Open(Punch::EVENT_ID, ROUND, TimeSpan::FromHours(hoursLeft + 0.3));
    ServerModel& model = ServerModel::Instance();
    const auto mine =
        ShownRace::FillGroup(model.group_punch_info_set, rank, &ServerDatas::GroupPunchInfo::score, {1397, 83});
    model.punch_info = std::make_shared<ServerDatas::PunchInfo>();
    model.punch_info->race_id = mine->race_id;
    model.punch_info->score = mine->score;
    Punch::It().FindRank();
    Punch::It().SetProgressData(ROUND, 2, false);
    PopupPunch::SEEN.Forget(ROUND);
}

void ShowRace(int rank, int hoursLeft) {
    Race(rank, hoursLeft);
    Visitor::Show<PopupPunch>();
}

void Climb(int from, int to) {
    Race(to, 5);
    PopupPunch::SEEN.Replace(ROUND, {from, 240});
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
