#pragma once

#include <vector>

#include "core/QORBehaviour.h"
#include "puzzle/obstacles/hidden/EHiddenObjectType.h"
#include "puzzle/stage/MissionData.h"

class HiddenWendelObject;

// What lies under the ice of the board. An object is found when the last ice over its cells is broken.
class HiddenObjectLayer : public QORBehaviour {
public:
    static constexpr int WENDEL_GOAL = MissionData::TYPE_HIDDEN_OBJ_DELTA + EHiddenObjectType::WENDEL;

    void Init();  // when the floor is there; nothing is hidden on a stage that doesn't ask for it
    void Clear();

    Ref<HiddenWendelObject> GetObjectAt(int cell) const;  // one that is still hidden
    void Attack(int cell);                                // its tile is gone

private:
    static bool IsStillHidingByType(int type, int boardType);
    void Catch(Ref<HiddenWendelObject> wendel);

    std::vector<Ref<HiddenWendelObject>> _wendels;
    std::vector<Ref<HiddenWendelObject>> _flyingWendels;  // on their way to the goal panel
};
