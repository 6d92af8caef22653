#include "puzzle/stage/details/MissionItemDetail.h"

#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/stage/details/MissionBlockDetail.h"

static const bool knowsMissionItemDetail = ComponentClasses::Add<MissionItemDetail>("MissionItemDetail");

void MissionItemDetail::Describe(Fields& field) { field("blockInfo", _blockInfo); }

void MissionItemDetail::Show(int goal, int count) { _blockInfo->Init(goal, count, true); }
