#pragma once

#include "core/QORBehaviour.h"
#include "puzzle/obstacles/trams/ETramType.h"

class Animator;
class SpriteRenderer;
class TramTunnelFakeTram;

// Where a tram line begins, turns or ends. It covers the cars, and an arrow on its roof shows where they go.
class TramTunnel : public QORBehaviour {
public:
    enum class EType { START, MIDDLE, END };
    // When the stage's first blocks are there. The rails before and after it are -1 at the ends of the line.
    void Init(int cell, int direction, int railBefore, int railAfter, EType type);
    void Clear();

    int Index() const { return _index; }
    int Direction() const { return _direction; }  // EDirection, of the cars that leave it or end in it
    EType TunnelType() const { return _tunnelType; }
    int ConnectedRailIndexBefore() const { return _connectedRailIndexBefore; }
    int ConnectedRailIndexAfter() const { return _connectedRailIndexAfter; }

    TramTunnelFakeTram& FakeTram() const;
    EFakeTramType FakeTramType() const;

    void DisplayArrowMotion();  // a car passes

    void Describe(Fields& field) override;

private:
    static constexpr float ARROW_MOTION_SECONDS = 0.6f;

    void Draw();
    int BodyType() const;  // EObstacleType
    const char* GetDirectionString() const;
    void ShowCarInCorner();
    void CreateWaitingCar() const;
    void ShowArrow(bool isMoving);
    Routine Co_DisplayArrowMotion();

    Ref<SpriteRenderer> _renderer;
    Ref<SpriteRenderer> _normalArrowSprite;
    Ref<Animator> _arrowAnimator;  // shown in its place while it plays
    Ref<TramTunnelFakeTram> _fakeTram;
    int _index = -1;
    int _direction = -1;
    EType _tunnelType = EType::START;
    RoutineHandle _arrowMotionRoutine;
    int _connectedRailIndexBefore = -1, _connectedRailIndexAfter = -1;
};
