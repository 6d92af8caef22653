#include "data/statics/events/QuillonQuest.h"

#include "data/statics/TableReader.h"

static const bool readsQuillonQuest = TableReader::Add("quillon_quest", &StaticTables::quillon_quest);
static const bool readsQuillon = TableReader::Add("quillon", &StaticTables::quillon);

namespace ServerStatics {

void QuillonQuest::Describe(Fields& field) {
    field("id", id);
    field("server_enable", server_enable);
    field("daily_limit", daily_limit);
    field("weight", weight);
    field("tier", tier);
    field("type", type);
    field("event_id", event_id);
    field("condition", condition);
    field("goal", goal);
    field("clear", clear);
    field("indicator", indicator);
    field("bonus_reward", bonus_reward);
    field("icon", icon);
    field("title", title);
    field("min_level_s1", min_level_s1);
    field("min_level_s2", min_level_s2);
}

void Quillon::Describe(Fields& field) {
    field("id", id);
    field("type", type);
    field("tier", tier);
    field("item_ids", item_ids);
    field("weight", weight);
}

}  // namespace ServerStatics
