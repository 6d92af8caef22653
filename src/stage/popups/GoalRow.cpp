#include "stage/popups/GoalRow.h"

#include "engine/Log.h"
#include "engine/templates/Template.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "puzzle/stage/details/FailedMissionBlockDetail.h"

void GoalRow::Fill(Transform& row) {
    constexpr int ICON_WIDTH = 75, MISSION_ICON_SPACING = 10, STEP = ICON_WIDTH + MISSION_ICON_SPACING;
    constexpr int MOST_CENTRED = 4;
    constexpr float Y = 10;

    const MissionData& goals = StageDataManager::it().stageData.missionData;
    const int count = int(goals.MissionTypes().size());
    if (count == 0) return Log::Error("mission type is wrong");
    const auto view =
        Template::LoadFor<FailedMissionBlockDetail>("Prefabs/UI/Popup/InGame/Contents/FailedMissionBlockDetail");
    int x = count <= MOST_CENTRED ? -(count - 1) * STEP / 2 : 0;
    for (const int goal : goals.MissionTypes()) {
        const int total = goals.GetCount(goal);
        if (total < 1) return Log::Error("mission type is wrong");
        const auto detail = view->Instantiate<FailedMissionBlockDetail>(&row);
        detail->Init(goal, MissionManager::it().GetCollectItemCount(goal), total);
        detail->transform->SetLocalPosition({float(x), Y, 0});
        x += STEP;
    }
}
