#pragma once

#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"

// What the blocks of one kind do together: jelly spreads, trams run on their lines. The folder of an obstacle enters
// its controller among its rules (BlockRules.h), and a stage with such blocks has one:
//
//   {{PLUM_LV_1, PLUM_LV_2}, {GetController.Is(ObstacleController::Make<PlumController>)}},
//
// Its blocks find it with MissionBlockManager::it().Find<PlumController>().
class ObstacleController : public Object {
public:
    template <class T> static Owned<ObstacleController> Make() { return MakeOwned<T>(); }

    virtual void Init() {}  // before the first blocks of the stage are made
    virtual void Clear() {}

    // What the board waits for.
    virtual bool CheckStable() const { return true; }             // nothing moves across it
    virtual bool IsStableAt(int /*cell*/) const { return true; }  // nothing is on its way to the cell

    // Work that begins when the board has come to rest. The board is judged anew afterwards.
    virtual bool HasRemainStableJobs() const { return false; }
    virtual Routine Co_DoRemainStableJobs() { co_return; }
};
