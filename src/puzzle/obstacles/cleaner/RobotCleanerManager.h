#pragma once

#include <array>
#include <map>
#include <optional>
#include <vector>

#include "engine/Math.h"
#include "engine/Single.h"
#include "engine/objects/Object.h"

class Block;
class RobotCleanerTargeter;
struct CleanerRemovalInfo;

// The robot cleaners of a stage. The player drags one to aim and lets go to send it over the board.
class RobotCleanerManager {
public:
    static constexpr int CLEANER_TUTO_STAGE = 3;  // the stage of the first world that introduces it
    static bool IsCleanerStage();
    static bool IsBeforeCleanerStage();

    static RobotCleanerManager& it() { return Single<RobotCleanerManager>(); }

    void Init();
    void Clear();
    bool IsRedCleaner() const { return _isRedCleaner; }  // it clears a band of three cells

    // The finger is at a point of the board, and its drag began on the cell.
    void DisplayTargetEffect(int srcIndex, Vector2 dragPos);
    void HideTargetEffect();  // the cleaner stays, and the hint comes back
    const std::vector<int>& RemovableIndice() const { return _removableIndice; }  // the cells it is aimed at
    bool ShootCleaner(int srcIndex, Vector2 pos);                                 // false when it stays

    // The cells of a shot, in the order in which they are reached. It ends at a hole, a tram tunnel or the rim.
    std::vector<int> GetRemovableBlocks(int srcIndex, Vector2 pos, CleanerRemovalInfo* removalInfo = nullptr) const;

private:
    static constexpr float SMALLEST_TURN = 0.1f;  // degrees
    static constexpr float BEFORE_DIMMED_LAYER = -5;
    // More than three flashes a second can harm, on whatever is larger than about five cells. So when an aim that
    // swings to and fro would light up more than a few cells once too often, the board stays dark for a while.
    static constexpr int MOST_LIGHTS_PER_SECOND = 2, FEW_CELLS = 4;
    static constexpr double REST = 0.5;  // seconds
    static constexpr const char* TEMPLATE_PATH =
        "Prefabs/Effects/InGame/MissionObjects/ScavengerObject/RobotCleanerTargeter";

    bool Hold(int srcIndex);
    void ShowBand(int srcIndex);
    void Aim(int srcIndex, Vector2 dragPos);
    bool MayLight(const std::vector<int>& cells);
    void EndAim();
    void PutBack();

    Ref<RobotCleanerTargeter> _targetEffect;
    Ref<Block> _draggingBlock;
    std::vector<int> _removableIndice;
    std::optional<float> _lastAngle;  // the angle for which the removable cells were found
    bool _isLit = false;              // the band, and with it these cells
    std::vector<int> _litCells;
    std::map<int, std::array<double, MOST_LIGHTS_PER_SECOND + 1>> _lights;  // Time::scene of each cell's last ones
    double _darkUntil = 0;                                                  // Time::scene
    bool _isRedCleaner = false;
};
