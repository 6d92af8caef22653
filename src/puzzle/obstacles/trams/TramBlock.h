#pragma once

#include <vector>

#include "puzzle/blocks/Block.h"
#include "puzzle/obstacles/trams/ETramType.h"

class TramBlockPainter;
class TramRailInfo;
class TramTowingTractor;
class TramTunnel;

// A car of a tram. A hit never removes it, but moves its whole train one cell on. The train's tractor drives it, step
// by step from cell to cell; the front car runs over what stands in the cell that it enters.
class TramBlock : public Block {
public:
    static Ref<TramBlock> CreateInTunnel(int cell);  // it joins the train that comes out there

    void ReInit(int index, int type) override { InitData(index, type); }
    void InitData(int index, int type) override;
    void PostInit() override;
    void Clear() override;

    bool ReactsToHit() const override;  // not while its way is blocked
    void GetAttacked(const RemovalRecord& source) override;
    bool IsStable() const override { return Block::IsStable() && _movingIndex < 0; }

    // Its place in its train.
    TramTowingTractor* Tractor() const;           // null for a car that stands on no line
    int TramIndex() const { return _tramIndex; }  // 0 is the front car
    ETramType TramType() const { return _tramType; }
    void SetPlaceInTrain(int tramIndex, ETramType role);

    // Where it goes.
    void AddMove(int count);  // plans so many cells more
    int MovesCount() const { return int(_moves.size()); }
    int GetNextIndex() const { return _moves.empty() ? -1 : _moves.front(); }  // the first planned cell
    int MovingIndex() const { return _movingIndex; }                           // the cell that it enters now, or -1
    float GetRemainLength() const;                                             // to the last planned cell
    bool IsHeadingEndPoint() const { return _isHeadingForEndPoint; }           // this step ends in the last tunnel
    bool Arrived() const { return _arrived; }
    bool IsOnItsWay() const { return !_isHeadingForEndPoint && !_arrived; }
    bool HasBlockRemoved() const { return _hasBlockRemoved; }  // far enough in this step to run something over

    // A new car stays in the tunnel for the step in which the one ahead leaves it.
    bool IsJustCreatedInTunnel() const { return _isJustCreatedInTunnel; }
    void SetJustCreatedInTunnel() { _isJustCreatedInTunnel = true; }

    // One step.
    void SetDataBeforeMove();
    void SlideBlockAtTail();  // lets blocks fall into the cell that it leaves
    void MoveTransform(float distance);
    void OnOneCellMoved();

    void StopTram();
    void AdjustByWarning(int cell);  // puts it there, whatever is in the way

    // Looks.
    void Draw(const TramRailInfo& rail, int cell, int nextCell, int tileType);
    int TramPainterType() const;  // ETramBlockSpriteType
    void AnimateTram(int animationType);
    void AdjustTramZPosition(float worldDepth, bool resetsAtNextCell);  // just behind what has this depth
    void SetIniitalFakeTunnel(TramTunnel& tunnel);                      // it begins the stage in this corner

    void Describe(Fields& field) override;

private:
    // What cleared the moving cell last. The server gets the number with a warning.
    enum class EClearedBy { CLEAR, CREATION, LAST_MOVE, EXIT, STOP, WARNING };

    static constexpr float RUN_OVER_DISTANCE = 15;   // from rest, until the front car touches the block ahead
    static constexpr float SIDE_TUNNEL_GAP = 5;      // it ends so far before the middle of a tunnel at its side
    static constexpr float FAKE_TRAM_DISTANCE = 30;  // into a step: a fake moves up before it, and down after it
    static constexpr float SECONDS_TO_LEAVE_CELL = 0.5f;

    void SetMovingData();
    void ClearMovingIndex(EClearedBy cause);
    void DriveFakeTram(const Ref<TramTunnel>& tunnel, ETramType role, int spriteType);
    Vector2 GetNextPos() const;
    void SetTransformData(float distance);
    void RunOverBlock();
    void EnterMovingCell();
    void ProcessFakeTunnelImage();
    void OnMovedToExit();
    void PlaceOnCell();
    bool IsLastCar() const;
    void StopAndResetAnimator();
    void SendMovingIndexWarningLog(int movingIndex) const;
    Routine Co_SlideAt(int cell);

    Ref<TramBlockPainter> _painter;
    Ref<TramTowingTractor> _tractor;
    ETramType _tramType = ETramType::NONE;
    int _tramIndex = -1;

    std::vector<int> _moves;  // the planned cells
    int _movingIndex = -1;
    int _movingDirection = -1;  // EDirection4
    EClearedBy _movingIndexErrorBy = EClearedBy::CLEAR;
    bool _isJustCreatedInTunnel = false, _isHeadingForEndPoint = false, _arrived = false;
    float _movedDistance = 0;      // since it last stood
    float _lastMovedDistance = 0;  // in one frame

    bool _hasBlockRemoved = false;
    Ref<Block> _removedBlock;
    Ref<TramTunnel> _fakeImageTunnel;  // whose fake tram moves with this car
    bool _zPosDirty = false;           // its depth is reset at its next cell
};
