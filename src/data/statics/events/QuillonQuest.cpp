/*
 * Registers two tables, quillon_quest and quillon, and names the fields of their rows. Nothing is
 * interpreted here: a quest's condition stays JSON text for whoever counts its progress.
 */
#include "data/statics/events/QuillonQuest.h"

#include "data/statics/TableReader.h"

static const bool readsQuillonQuest = TableReader::Add("quillon_quest", &StaticTables::quillon_quest);
static const bool readsQuillon = TableReader::Add("quillon", &StaticTables::quillon);

namespace ServerStatics {

void QuillonQuest::Describe(Fields& field) {
    FIELDS(field, id, server_enable, daily_limit, weight, tier, type, event_id, condition, goal, clear, indicator,
           bonus_reward, icon, title, min_level_s1, min_level_s2);
}

void Quillon::Describe(Fields& field) { FIELDS(field, id, type, tier, item_ids, weight); }

}  // namespace ServerStatics
