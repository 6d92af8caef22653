#pragma once

#include <list>

#include "core/QORBehaviour.h"
#include "engine/Math.h"
#include "puzzle/goals/FlyingBlockInfo.h"

class Block;
class BoardTile;
class MissionItem;
class MissionItemUI;

// The panel with the goals of the stage. Collected blocks and tiles fly there; it counts them when they arrive, a
// little after the goals themselves have.
class InGameMissionUI : public QORBehaviour {
public:
    void Init();  // when the goals are known
    void Clear();
    void SetVisible(bool visible);

    // So many were collected; shown after so many seconds.
    void UpdateMission(int type, int count, float secondsUntilShown);
    void AddFloatingMissionType(int type, int count);

    // Flights. Some fliers find their way by themselves, and only count here.
    void FlyObject(Block& block, float seconds);
    void FlyObject(BoardTile& tile);
    void UpdateMissionUI(Ref<Block> block);  // the block has arrived at the panel
    int FlyingBlockCount() const { return _flyingBlockCount; }
    void SetFlyingBlockCount(int count) { _flyingBlockCount = count; }
    void DisplayBlockSettleEffect(int type);

    // As the panel shows it; -1 or none for what has no place there.
    int GetMissionUIItemCount(int type) const;  // left to collect
    int GetMissionItemCurrentUICount(int type) const;
    Vector3 GetMissionUIPosition(int type) const;  // in the world
    Ref<Transform> GetMissionItemTransform(int type) const;

    static constexpr float FLYING_MIN_TIME = 0.4f;  // seconds of the shortest flight

protected:
    void Awake() override;

private:
    Ref<MissionItem> Find(int type) const;
    void Fly(FlyingBlockInfo flight);
    Routine Co_UpdateMission(int goal, int count, float seconds);
    Routine Co_Settle(Ref<Block> block, float seconds);
    Routine Co_Fly(std::list<FlyingBlockInfo>::iterator flight);
    void PlayLanding();

    Ref<MissionItemUI> _missionItemUI;
    std::list<FlyingBlockInfo> _flyingObjects;
    int _flyingBlockCount = 0;
    long _nextTick = 0;
};
