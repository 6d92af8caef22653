#include "data/model/ServerModel.h"
#include "data/model/records/messages/RewardInfo.h"
#include "data/model/records/world/EvMissionStat.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/world/WorldmapBanner.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "events/mission_event/Halloween19.h"
#include "events/mission_event/PopupHalloween19Intro.h"
#include "events/mission_event/PopupMissionEvent.h"
#include "events/mission_event/PopupMissionEventFinalReward.h"
#include "events/mission_event/PopupSummerDetail.h"
#include "events/mission_event/Summer19.h"
#include "gallery/Exhibit.h"
#include "gallery/Schedule.h"

namespace {

using ServerStatics::PermanentEvent;

// It ends in two days. The first missions are done and paid for, and there are points for the next one.
template <class Event> PermanentEvent Begin(std::initializer_list<const char*> done, std::initializer_list<int> taken) {
    Statics::Instance().systems.Remove("skin_event_hurdle_level");  // nobody is too new for it
    ServerModel& model = ServerModel::Instance();
    const auto round = Schedule::Open(Event::EVENT_ID, 1);
    Event::It().PreCheckedEvents = {round};
    Event::It().SetBackupData(1, 90);
    for (const char* id : done) {
        const auto state = std::make_shared<ServerDatas::EvMissionStat>();
        state->clear = 1;
        model.ev_mission_stat_set.Set(id, state);
    }
    for (const int id : taken)
        model.reward_info_set_set[Event::It().GetCampaignKey(1)].Set(
            Text::From(id), std::make_shared<ServerDatas::RewardInfo>(id, model.serverTime()));
    return *round;
}

template <class Popup, class Event>
void ShowMissions(std::initializer_list<const char*> done, std::initializer_list<int> taken) {
    using enum PopupMissionEvent::EParam;
    Visitor::Show<Popup>({{event_data, Begin<Event>(done, taken)}});
}
void VisitSandbar() {
    ShowMissions<PopupMissionEvent, EventHelper::Summer19>({"SANDBAR_INTRO", "SANDBAR_STALL"}, {7341});
}
void VisitWood() {
    ShowMissions<PopupHalloween19, EventHelper::Halloween19>({"WOOD_INTRO", "WOOD_LANTERNS", "WOOD_GATE"},
                                                             {7351, 7352});
}
void InviteToWood() {
    Visitor::Show<PopupHalloween19Intro>({{PopupHalloween19Intro::EVENT, Begin<EventHelper::Halloween19>({}, {})}});
}

void ShowPicture() {
    using enum PopupMissionEventFinalReward::EParam;
    Visitor::Show<PopupMissionEventFinalReward>({{sprite_name, std::string("picture_sandbar")}});
}
void ShowPictureOfWood() {
    using enum PopupMissionEventFinalReward::EParam;
    Visitor::Show<PopupHalloween19FinalReward>(
        {{bundle, std::string("halloween_19")}, {sprite_name, std::string("final_screenshot")}});
}

void ShowBanners() {
    using enum ServerStatics::EWorldBannerId;
    Begin<EventHelper::Summer19>({"SANDBAR_INTRO"}, {});
    Begin<EventHelper::Halloween19>({}, {});
    Visitor::HangBanners({BANNER_ID_SUMMER_19, BANNER_ID_HALLOWEEN_19});
}

const bool hasMissionEvents =
    Exhibit::Add(ERoom::MAP, {
                                 Exhibit::Popup<PopupMissionEvent>(VisitSandbar).After(3),
                                 Exhibit::Popup<PopupHalloween19>(VisitWood).After(3),
                                 Exhibit::Popup<PopupHalloween19Intro>(InviteToWood),
                                 Exhibit::Popup<PopupSummerDetail>(),
                                 Exhibit::Popup<PopupHalloween19Detail>(),
                                 Exhibit::Popup<PopupMissionEventFinalReward>(ShowPicture),
                                 Exhibit::Popup<PopupHalloween19FinalReward>(ShowPictureOfWood),
                                 Exhibit::View("WorldMap_event_worlds", ShowBanners),
                             });

}  // namespace
