#include "data/statics/tube/Diru1TubeEvent.h"

#include "data/statics/TableReader.h"

static const bool readsDiru1TubeEvent = TableReader::Add("diru1_tube_event", &StaticTables::diru1_tube_event);

namespace ServerStatics {

void Diru1TubeEvent::Describe(Fields& field) {
    field("id", id);
    field("campaign", campaign);
    field("type", type);
    field("initial_turn", initial_turn);
    field("cleaner_gauge", cleaner_gauge);
    field("like_effect_step", like_effect_step);
    field("tier_step", tier_step);
    field("low_rank_supporter", low_rank_supporter);
}

}  // namespace ServerStatics
