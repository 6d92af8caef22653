/*
 * Names a task's fields and splits its stage_list, so that "12:13" gives "12" and "13".
 */
#include "data/statics/events/Task.h"

#include "engine/values/Fields.h"
#include "engine/values/Text.h"

namespace ServerStatics {

void Task::Describe(Fields& field) { FIELDS(field, id, name, stage_list, next_quest_id, bubble_type); }

std::vector<std::string> Task::stageList() const { return Text::Split(stage_list, ':'); }

}  // namespace ServerStatics
