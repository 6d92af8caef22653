/*
 * Fills one goal's row with its icon and either a mark for a goal that was met or a coloured
 * count, never both.
 */
#include "puzzle/stage/details/FailedMissionBlockDetail.h"

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/goals/MissionItem.h"

COMPONENT(FailedMissionBlockDetail);

void FailedMissionBlockDetail::Describe(Fields& field) {
    FIELDS(field, IMG_missionIcon, IMG_missionComplete, TXT_missionCount);
}

void FailedMissionBlockDetail::Init(int goal, int collected, int count) {
    // Goals of the NORMAL kind count up: 12 of 30 leaves 18 and reads "12/30". For the others,
    // collected and count are ignored, and MissionManager tells what remains.
    const bool countsUp = MissionManager::GetMissionDisplayType(goal) == EInGameMissionDisplayType::NORMAL;
    const int left = countsUp ? count - collected : MissionManager::it().GetRemainItemCount(goal);
    IMG_missionIcon->sprite = MissionItem::GetIcon(goal);
    IMG_missionComplete->gameObject->SetActive(left <= 0);
    TXT_missionCount->gameObject->SetActive(left > 0);
    TXT_missionCount->SetText(countsUp ? Text::Format("<color=#E0414E>{0}</color>/{1}", collected, count)
                                       : Text::Format("<color=#E0414E>{0}</color>", left));
}
