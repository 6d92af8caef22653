#pragma once

#include <functional>
#include <vector>

#include "puzzle/cycle/BlockSlidingVelocity.h"
#include "puzzle/cycle/BlockTransformer.h"

class Block;

// Moves its block from cell to cell: it waits a moment, speeds up, registers the block at each cell that it reaches,
// and goes on until there is no way or it is told to stop.
class BlockSlider {
public:
    using OnStopped = std::function<void(int cell)>;

    explicit BlockSlider(Block& block);

    void SetData(int from, int to, float initialSpeed);  // starts; nothing while it slides already
    void AdvanceTime(float seconds);                     // every frame of a slide
    void Stop(OnStopped onStopped);                      // at the next cell
    void Clear();

    bool IsSliding() const { return _isSliding; }
    int OldIndex() const { return _curIndex; }  // the cell that it stands on or is leaving
    int DstIndex() const { return _dstIndex; }
    int MovingDirection() const { return _movingDirection; }  // EDirection
    bool StopRequired() const { return _stopRequired; }
    float GetVelocity() const { return _blockSlidingVelocity.GetCurrentVelocity(); }

    float PosX() const { return _blockTransformer.Position().x; }
    float PosY() const { return _blockTransformer.Position().y; }
    void UpdatePositionY(float y) { _blockTransformer.AdjustPosition({PosX(), y}); }

private:
    void LeaveFor(int to, int direction);
    void OnFirstMove();
    void OnArrived();
    void SetMovedData();
    void ReadyToMoveNext(int to, int direction);
    void FollowBlockAhead();
    void OnStoppedBlock();
    void SlideComplete();
    void RefillLeftCell();
    bool CheckMoveToWarp();

    Block& _block;
    BlockTransformer _blockTransformer;
    BlockSlidingVelocity _blockSlidingVelocity;
    int _curIndex = -1, _dstIndex = -1;
    int _movingDirection = -1;
    Vector2 _target;            // the place of _dstIndex
    float _skipSlideTimer = 0;  // seconds until it starts to move
    bool _isSliding = false, _isFirstMove = false;
    bool _moveToWarp = false;  // it leaves the board through a warp
    bool _stopRequired = false;
    std::vector<OnStopped> _onStopped;
};
