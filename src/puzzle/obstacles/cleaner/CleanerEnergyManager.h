#pragma once

#include "engine/Math.h"
#include "engine/Single.h"
#include "puzzle/obstacles/cleaner/RobotCleanerPosFinder.h"

struct BlockRemovalInfo;

// Blasts and combos charge the gauge of the robot cleaner; a full gauge brings a new cleaner. The value here rises at
// once and keeps the turn from ending while it is full; CleanerGaugeUI follows when the energy has flown there.
class CleanerEnergyManager {
public:
    CleanerEnergyManager();
    static CleanerEnergyManager& it() { return Single<CleanerEnergyManager>(); }

    void Init();
    void Clear();

    void CreateGaugeEnergy(const BlockRemovalInfo& info);  // for the blast of a special block
    bool SetComboGaugeData(int comboCount);                // for a combo; false when it charges nothing
    void CreateComboEnergyAt(Vector3 position,
                             int comboCount);  // has to follow when it has, so that the gauge shows it

    bool IsFull() const;
    void CreateCleaner();  // spends one whole gauge
    bool IsCreatingCleaner() const { return _isCreatingCleaner; }

private:
    static bool GaugeChargeable();
    static bool GaugeChargeable(const BlockRemovalInfo& info);
    static void DisplayEnergyAt(Vector3 position, float amount);

    float GetConvertedValue(float energy) const { return energy * _gaugeDivideValue; }
    void SetProgressData(float amount);
    void EndCreation();

    RobotCleanerPosFinder _robotCleanerPosFinder;
    float _gaugeData;             // what exceeds a full gauge counts for the next cleaner
    float _gaugeDivideValue = 0;  // what one unit of energy adds
    bool _isCreatingCleaner = false;
};
