#pragma once

#include <string>

#include "core/QORBehaviour.h"
#include "engine/objects/Collider.h"
#include "world/animals/EFlyingAnimal.h"

class FlyingAnimalManager;
class LandingPoint;
class Skeleton;

// An animal that sits on a landing point for a while and then flies to another. A tap or a passing character sends it
// off early. Its figure faces left.
class FlyingAnimal : public QORBehaviour, public IContacts {
public:
    enum class State { NONE, TAKE_OFF, FLYING, LANDING, IDLING };

    void Init(EFlyingAnimalType type, Ref<FlyingAnimalManager> manager);  // it leaves again when it finds no two points
    virtual void AdvanceTime(float seconds) = 0;

    EFlyingAnimalType GetAnimalType() const { return _type; }
    State GetState() const { return _state; }

    void OnContactEnter(Collider& other) override { Escape(other); }
    void OnContactExit(Collider& other) override { Escape(other); }
    void Describe(Fields& field) override;

protected:
    virtual void Dress() = 0;  // its skin, first animation and listeners
    virtual void PlayState() = 0;
    virtual void OnTapped() { Flee(); }  // while it sits

    void SetState(State inState);
    bool FlyOn();  // false when no point is free
    void Flee();
    bool Rest(float seconds);  // false when it has sat long enough
    void Dispose();

    Vector2 MoveTo(Vector2 position);  // returns the step
    void FlipHorizontal(float x);
    void LookAt(Vector2 heading);
    void PlayTapSound() const;

    Ref<Skeleton> ska;
    State _state = State::NONE;
    Vector2 _from, _controlPoint, _to;
    float _distance = 0;    // of this flight, as the crow flies
    float _bezierTime = 0;  // along the curve, which ends at 1
    float _idleTime = 0;    // seconds
    bool _isTouched = false;

private:
    static constexpr float SCALE = 0.5f;
    static constexpr int SHORTEST_REST = 6, LONGEST_REST = 14;  // seconds
    static constexpr float LEAST_BEND = 10, MOST_BEND = 130;
    static constexpr const char *PREFIX_NPC = "NPC_", *PREFIX_HV = "HV_";

    bool TakePoint(bool isStart);
    void RouteToPoint();
    void OnTapEvent(Vector2 inWorldPosition, Ref<Collider> inTappedObject);
    void Escape(const Collider& other);
    bool IsAskew() const { return _state != State::FLYING && transform->LocalAngles().z != 0; }

    EFlyingAnimalType _type = EFlyingAnimalType::BIRD;
    Ref<FlyingAnimalManager> _manager;
    Ref<LandingPoint> _landingPoint;  // null also when its building has gone meanwhile
    int _maxRandomIdleTime = 0;       // seconds
    std::string _tapSound;
};
