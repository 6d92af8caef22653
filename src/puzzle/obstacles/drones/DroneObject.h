#pragma once

#include "puzzle/blocks/Block.h"

class DroneEffectHelper;
struct DroneData;

enum class EDroneStatus {
    NORMAL,    // collects
    FLY,       // takes off and flies to its drop cell
    PUT_ITEM,  // hovers until that cell is calm, and lowers its item
    FLY_AWAY
};

// One drone: a block that stands on its cell until it is full. Without a usable record in the stage it only stands.
class DroneObject : public Block {
public:
    EDroneStatus Status() const { return _status; }
    int BlockType() const { return _blockType; }  // that it collects
    int Order() const { return _order; }          // the lower one fills first
    int DropIndex() const { return _dropIndex; }
    bool IsFull() const { return _currentDataCount >= _blockCount; }  // with the blocks that are still in the air
    bool IsFullUI() const { return _currentUICount >= _blockCount; }

    void ReInit(int index, int type) override { InitData(index, type); }
    void InitData(int index, int type) override;
    void Clear() override;

    void UpdateDataCount(int count) { _currentDataCount += count; }
    void UpdateUI(int count, float fillGaugeTime);  // blocks have arrived
    void TakeOff();                                 // and all that follows; only once

    void Animate(int animationType) override;
    void ShowNotSwappable(int source, int destination) override;

    void Describe(Fields& field) override;

private:
    // Seconds.
    static constexpr float DURATION_FOR_TAKE_OFF = 1.06f, BEZIER_TIME = 0.8f, DELAY_PUTTING_ITEM_DOWN = 0.57f;
    static constexpr float DELAY_FLYING_AWAY = 0.1f, FLYING_AWAY_TIME = 1;

    void SetData(const DroneData& data);
    bool CanDeliver() const;
    Routine Co_Deliver();
    Routine Co_Fly();
    Routine Co_Drop();
    Routine Co_FlyAway();

    Ref<DroneEffectHelper> _effector;
    EDroneStatus _status = EDroneStatus::NORMAL;
    int _blockType = 0, _blockCount = 0, _order = 0;
    int _dropIndex = -1, _dropBlockType = 0;
    std::vector<int> _dropIndice;  // the cells among which it chooses; none for any
    int _currentDataCount = 0, _currentUICount = 0;
    bool _isCharging = false;  // the effect of an arrival plays
};
