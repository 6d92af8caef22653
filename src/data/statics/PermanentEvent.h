#pragma once

#include "engine/values/Fields.h"

// Not built: the schedule of live events
namespace ServerStatics {

// One run of a live event.
struct PermanentEvent {
    int id = 0;
    int subevent_id = 0;  // which of the event's runs this is

    void Describe(Fields& field) {
        field("id", id);
        field("subevent_id", subevent_id);
    }
};

}  // namespace ServerStatics
