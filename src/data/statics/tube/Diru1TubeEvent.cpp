/*
 * Adds the table "diru1_tube_event" and names its columns; the steps and the supporter rule are
 * kept as plain text here.
 */
#include "data/statics/tube/Diru1TubeEvent.h"

#include "data/statics/TableReader.h"

static const bool readsDiru1TubeEvent = TableReader::Add("diru1_tube_event", &StaticTables::diru1_tube_event);

namespace ServerStatics {

void Diru1TubeEvent::Describe(Fields& field) {
    FIELDS(field, id, campaign, type, initial_turn, cleaner_gauge, like_effect_step, tier_step, low_rank_supporter);
}

}  // namespace ServerStatics
