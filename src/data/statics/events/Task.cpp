#include "data/statics/events/Task.h"

#include "engine/values/Fields.h"
#include "engine/values/Text.h"

namespace ServerStatics {

void Task::Describe(Fields& field) {
    field("id", id);
    field("name", name);
    field("stage_list", stage_list);
    field("next_quest_id", next_quest_id);
    field("bubble_type", bubble_type);
}

std::vector<std::string> Task::stageList() const { return Text::Split(stage_list, ':'); }

}  // namespace ServerStatics
