/*
 * Passes a goal and its number on to a MissionBlockDetail, whose check mark is switched on every
 * time.
 */
#include "puzzle/stage/details/MissionItemDetail.h"

#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/stage/details/MissionBlockDetail.h"

COMPONENT(MissionItemDetail);

void MissionItemDetail::Describe(Fields& field) { FIELDS(field, _blockInfo); }

void MissionItemDetail::Show(int goal, int count) { _blockInfo->Init(goal, count, true); }
