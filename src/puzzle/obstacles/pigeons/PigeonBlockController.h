#pragma once

#include <vector>

#include "puzzle/obstacles/ObstacleController.h"

class PigeonBlock;

// The pigeons of a stage. When the last of their bosses has left, the others follow; a boss that still lies in a box
// keeps them. One that was held then, or comes later, leaves as soon as it is free.
class PigeonBlockController : public ObstacleController {
public:
    void Init() override;
    void Clear() override;
    bool HasRemainStableJobs() const override;  // pigeons that may follow by now
    Routine Co_DoRemainStableJobs() override;

    void AddPigeonBlock(PigeonBlock& pigeon);
    void RemoveBoss(PigeonBlock& boss);

private:
    static bool IsBoss(int type);
    void RemoveAllNormalPigeons();
    static bool IsHere(const Ref<PigeonBlock>& pigeon);
    static bool IsFree(const Ref<PigeonBlock>& pigeon);
    static bool IsBossPacked();
    bool MayFollow() const;

    std::vector<Ref<PigeonBlock>> _bossPigeons;
    std::vector<Ref<PigeonBlock>> _normalPigeons;  // also holds the pigeons that have left
    bool _hasPackedBosses = false;                 // at the beginning
    bool _hasBossCome = false;                     // onto the board
};
