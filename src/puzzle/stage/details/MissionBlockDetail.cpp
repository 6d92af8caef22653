#include "puzzle/stage/details/MissionBlockDetail.h"

#include "engine/ComponentClasses.h"
#include "engine/Fields.h"
#include "engine/Image.h"
#include "engine/Label.h"
#include "engine/Text.h"
#include "puzzle/stage/MissionItem.h"

static const bool knowsMissionBlockDetail = ComponentClasses::Add<MissionBlockDetail>("MissionBlockDetail");

void MissionBlockDetail::Describe(Fields& field) {
    field("blockImage", _blockImage);
    field("checkImage", _checkImage);
    field("txtCount", _txtCount);
}

void MissionBlockDetail::Init(int goal, int count, bool isChecked) {
    _blockImage->sprite = MissionItem::GetIcon(goal);
    _checkImage->SetEnabled(isChecked);
    _txtCount->SetText(Text::From(count));
}
