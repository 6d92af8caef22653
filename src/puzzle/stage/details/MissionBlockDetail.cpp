/*
 * Fills a goal's icon, number and check mark. Init sets all three each time, so a row can be
 * filled again for another goal.
 */
#include "puzzle/stage/details/MissionBlockDetail.h"

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/goals/MissionItem.h"

COMPONENT(MissionBlockDetail);

void MissionBlockDetail::Describe(Fields& field) { FIELDS(field, _blockImage, _checkImage, _txtCount); }

void MissionBlockDetail::Init(int goal, int count, bool isChecked) {
    _blockImage->sprite = MissionItem::GetIcon(goal);
    _checkImage->SetEnabled(isChecked);
    _txtCount->SetText(Text::From(count));
}
