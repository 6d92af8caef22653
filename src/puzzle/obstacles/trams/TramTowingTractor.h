#pragma once

#include <vector>

#include "core/QORBehaviour.h"
#include "puzzle/obstacles/trams/TramRailController.h"

class TramBlock;
class TramController;
struct TramData;

// One train: its cars and their motion. It has no picture of its own.
//
// Every hit on a car plans one more cell for all of them. The tractor then warms up, accelerates, cruises and slows
// down until the plans are used up or something is in the way. While cars are missing, each step draws one out of the
// source tunnel. When the last one is in the destination tunnel, the train counts for the goal.
class TramTowingTractor : public QORBehaviour {
public:
    static constexpr int END_POINT_VALUE = TramRailInfo::END_POINT_VALUE;
    static constexpr const char* TRACTOR_PREFAB_PATH =
        "Prefabs/Effects/InGame/MissionObjects/TramObject/TramTowingTractor";

    void Init(TramController& controller, const TramData& line, int carCount);
    void UpdateMissionData();  // the last car has left; this ends the tractor
    void Clear();              // its cars go back to their pool

    // Its line.
    const TramRailInfo& Rail() const { return _rail; }
    int SrcTunnel() const { return _srcTunnel; }
    int DstTunnel() const { return _dstTunnel; }
    bool IsOnLine(int cell) const { return cell == _srcTunnel || cell == _dstTunnel || _rail.HasIndex(cell); }
    int GetNextIndex(int cell) const;  // the first rail follows any hole in the board; -1 for other cells off the line
    int GetBeforeIndex(int cell) const;  // the source tunnel lies before the first rail

    // Its cars, the front car first.
    void AddTram(TramBlock& car);
    void SetTramBlockSprite(TramBlock& car, int cell) const;
    const std::vector<Ref<TramBlock>>& Trams() const { return _trams; }
    Ref<TramBlock> GetAheadTramBlock(int tramIndex) const { return CarAt(tramIndex - 1); }
    int GetTramIndex(int tramIndex) const;  // the cell of that car, or -1
    bool IsFull() const { return int(_trams.size()) == _blockCount; }
    bool IsOn(int cell) const;
    bool HasCarNextTo(int cell) const;  // along the line

    // Its motion (TramTowingTractor_Motion.cpp).
    void Move();  // one cell more, if the way is free
    void PlayHitSound();
    bool IsMovable() const;
    bool IsMovableIndex(int cell) const;
    bool TemporaryStopRequried() const;          // it pauses for a rainbow, a double bomb or a swap ahead
    bool IsStable() const { return _isStable; }  // false while it warms up
    bool HasMovingTram() const;
    bool IsMovingTo(int cell) const;
    bool IsMovingToDstTunnel() const;
    float MovedDistance() const { return _movedDistance; }  // within the present step

    // Stops and repairs (TramTowingTractor_Stops.cpp).
    void StopAllTramsByObstacle();
    void WaitForRemovalInFrontOfTunnel(int tunnel);  // starts by itself when the first rail is free
    bool CheckExceptionBeforeMove();                 // false when the cars were in disorder, and had to be re-seated
    void AdjustIndexByWarning();                     // stops, and puts the cars in a row again

private:
    static constexpr float WARM_UP_SECONDS = 0.4f;
    static constexpr float ACCELERATION = 240;  // units per second²
    static constexpr float MAX_SPEED = 120;     // units per second
    static constexpr float REMAIN_LENGTH_TO_VELOCITY_DOWN = 30;
    static constexpr float SLOW_DOWN_SECONDS = 0.5f;
    static constexpr float SMALLEST_STEP = 0.01f;       // units in a frame, so that it always gets there
    static constexpr float LAST_CAR_ACCELERATION = 30;  // it doesn't brake in the tunnel
    static constexpr float HIT_SOUND_SECONDS = 1;
    static constexpr float WAITING_POLL_SECONDS = 0.2f;

    Ref<TramBlock> CarAt(int tramIndex) const;
    Ref<TramBlock> LeadingCar() const;            // the front car, until it drives into the destination tunnel
    std::vector<Ref<TramBlock>> CarsOut() const;  // those that have not arrived
    void SetTramBlockType(TramBlock& car, int tramIndex) const;
    int GetTramIndexOnInitial(int cell) const;
    void SortTram();
    void ClearData();

    Routine Co_Move();
    Routine Co_WarmUp();
    Routine Co_Accelerate(float initialVelocity);
    Routine Co_MoveUniformMotion();
    Routine Co_SlowDown(float initialVelocity);
    bool HasOnlyLastTram() const;
    float GetRemainLength() const;
    bool MustGiveWay() const;
    void MoveTrams(float distance);
    bool OnFirstMoveOnCell();
    void AddNewTailTram();
    void OnHalfMoved();
    void OnOneCellMoved();

    Routine Co_WaitForRemoveAndMove(Ref<TramBlock> car, int cell);
    bool AreCarsInOrder();
    int FindLostCell(int tramIndex) const;
    void RemoveTram(int tramIndex);
    void AdjustTramIndice();
    void SendWarningLog(int anchorPosition) const;

    TramController* _controller = nullptr;  // outlives it
    TramRailInfo _rail;
    int _srcTunnel = -1, _dstTunnel = -1;
    std::vector<Ref<TramBlock>> _trams;
    int _blockCount = 0;  // cars of the whole train

    bool _isMoving = false, _isStable = true;
    bool _isMovingCars = false;  // true while cars are being moved: what they run over may hit them back
    bool _isPlayingHitSound = false;
    bool _halfMovedTriggered = false;
    float _currentVelocity = 0;
    float _movedDistance = 0;
};
