#pragma once

#include <memory>

#include "Setting.h"
#include "data/model/records/StageInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "events/EventHelper.h"
#include "puzzle/obstacles/ObstacleStage.h"
#include "stage/events/InGameEventManager.h"

// A stage in which live events act. They get a round before it begins:
//
//   Schedule(EventHelper::Halloween::It());
//   Begin(Written(9));
class EventStage : public ObstacleStage {
protected:
    EventStage() {
        ServerModel::Instance().stage_info->current_stage = 30;
        UseSetting("old_event_enable", "1");
        EventHelper::EventInstances();  // whose making resets all events
    }

    static void Schedule(const EventHelper::EventBase& event, int round = 1) {
        auto row = std::make_shared<ServerStatics::PermanentEvent>();
        row->enabled = 1;
        row->event_id = event.EventId();
        row->subevent_id = round;
        row->week_days = "0,1,2,3,4,5,6";
        row->checker = ServerStatics::PermanentEvent::trueStr;
        row->start_date = RoundTime(DateTime(1970, 1, 1));
        row->end_date = RoundTime(DateTime(2999, 1, 1));
        event.PreCheckedEvents = {row};
    }
    static InGameEventManager& Events() { return InGameEventManager::it(); }
};
