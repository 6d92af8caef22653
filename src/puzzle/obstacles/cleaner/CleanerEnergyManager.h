#pragma once

#include "engine/Math.h"
#include "engine/Single.h"

struct BlockRemovalInfo;

// Removed blocks and combos charge the gauge of the robot cleaner; a full gauge brings a new cleaner.
// Not built: the robot cleaner
class CleanerEnergyManager {
public:
    static CleanerEnergyManager& it() { return Single<CleanerEnergyManager>(); }

    void Init() {}
    void Clear() {}

    void CreateGaugeEnergy(const BlockRemovalInfo& /*info*/) {}
    void CreateComboEnergyAt(Vector3 /*position*/, int /*comboCount*/) {}
    void SetProgressData(float /*amount*/) {}
    float GaugeDivideValue() const { return 0; }  // one step of the gauge
    bool IsFull() const { return false; }
    bool IsCreatingCleaner() const { return false; }
};
