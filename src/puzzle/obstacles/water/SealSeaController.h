#pragma once

#include <functional>
#include <vector>

#include "engine/objects/Object.h"

class IStaticWayDrawable;
class SealSeaTile;

// The sea of a stage. A removal on the shoreline floods that cell, and the land beside it becomes shoreline. A seal
// there is flooded at once instead, and so set free; one that is locked, as soon as its lock has gone.
class SealSeaController : public Object {
public:
    void Init();  // when the floor has its tiles
    void Clear();

    void AttackAt(int cell);  // floods it
    void AttackAt(int cell, float delay);
    void OnLandBared(int cell);  // what covered its floor is gone, and the sea may lie beside it by now

private:
    static constexpr float DELAY_TIME_TO_CHANGE_TILE = 0.2f;  // seconds from the splash to the sea
    static constexpr float DELAY_TIME_TO_REMOVE_SEAL = 0.5f;  // seconds from the splash to the dive of its seal
    static constexpr float DIVE_TIME = 1, WETTING_TIME = 0.4f;

    static bool IsAttackableIndex(int cell);
    void Spread(int cell);
    void Reach(int cell);
    void AttackSealAt(int cell);
    void ChangeToSeaTile(int cell);
    void ChangeToShorelineTile(int cell);
    void RemoveSeal(int cell);
    void Dive(int cell);

    SealSeaTile& SeaTileAt(int cell);                       // a new one where there is none
    void After(float seconds, std::function<void()> step);  // unless the stage is over by then

    std::vector<Ref<IStaticWayDrawable>> _seaTiles;  // by cell
    std::vector<int> _floodedIndice;
    std::vector<int> _lockedSealIndice;  // the sea waits beside them
    std::vector<int> _removedSealIndice;
};
