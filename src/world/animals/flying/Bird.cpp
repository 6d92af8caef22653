/*
 * Moves a bird through a flight in three stages. While _bezierTime is below 1 it follows the
 * curve, with FollowPhase choosing state and speed; then it covers what is left to _to in a
 * straight line; once there it rests until Rest returns false, and FlyOn looks for the next
 * flight. PlayState picks the animation for each state, and Glide swaps it in the middle of long
 * flights.
 */
#include "world/animals/flying/Bird.h"

#include "core/geometry/FlyingPath.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Random.h"
#include "world/animals/LandingPoint.h"

COMPONENT(Bird);

// Parts of the curve a second.
static float BirdSpeedFor(float distance) {
    // The rows must run from far to near, as the first match wins. A flight of 2200 units gets
    // 0.11, so the whole curve at full speed would take about 9 seconds.
    static constexpr std::pair<float, float> SPEEDS_ABOVE[] = {
        {2500, 0.09f}, {2000, 0.11f}, {1500, 0.16f}, {1000, 0.22f}, {500, 0.29f}};
    for (const auto& [least, speed] : SPEEDS_ABOVE)
        if (distance > least) return speed;
    return 0.33f;
}

void Bird::Dress() {
    ska->SetSkin(std::to_string(Random::Int(1, 3)));
    ska->Play("fly2", true);
    ska->RequireEvent("end", "idle3");
    ska->OnEvent(*this, [this](const std::string& event) {
        if (event == "end") Flee();
    });
}

void Bird::AdvanceTime(float seconds) {
    if (_state == State::NONE) return;
    const float speed = FollowPhase();
    _bezierTime += seconds * speed;
    if (_bezierTime < 1) return Face(MoveTo(FlyingPath::Bezier2(_from, _controlPoint, _to, _bezierTime)));

    const Vector2 here = transform->Position(), left = _to - here;
    if (left.Length() > 0.01f) {
        const float reach = FLYING_SPEED_STRAIGHT * seconds;
        // The last step ends exactly on _to instead of passing it, since overshooting would make
        // the bird swing back and forth.
        return Face(MoveTo(left.Length() <= reach ? _to : here + left.Normalized() * reach));
    }
    if (!Rest(seconds)) FlyOn();
}

float Bird::FollowPhase() {
    const float speed = BirdSpeedFor(_distance) * Briskness();
    // Past the curve the state is left alone, or a resting bird would be set back to LANDING in
    // every frame.
    if (_bezierTime >= 1) return speed;
    if (_distance < LandingPoint::GLIDING_DISTANCE) {
        // A short hop skips the curve: with the time at 1, AdvanceTime goes on to the straight
        // part in the same frame.
        _bezierTime = 1;
        SetState(State::LANDING);
        return speed;
    }
    // A flight of 2200 units takes off until 0.03 and lands from 0.95, one of 1500 until 0.08 and
    // from 0.9. Both ends go at half speed.
    const float margin = _distance > LONG_FLIGHT ? LONG_FLIGHT_MARGIN : 0;
    if (_bezierTime < TAKE_OFF_END - margin) return speed / 2;
    if (_bezierTime > LANDING_START + margin) {
        SetState(State::LANDING);
        return speed / 2;
    }
    SetState(State::FLYING);
    Glide();
    return speed;
}

void Bird::Glide() {
    const bool glides = _distance > LONG_FLIGHT && _bezierTime > GLIDE_START && _bezierTime < GLIDE_END;
    // Played only on a change, as starting the animation again in each frame would hold it at its
    // beginning.
    if (glides == _isGlidingStill) return;
    _isGlidingStill = glides;
    ska->Play(glides ? "fly2" : "fly1", glides);
}

void Bird::Face(Vector2 step) {
    if (_state == State::FLYING) LookAt(step);
    else FlipHorizontal(step.x);
}

void Bird::PlayState() {
    if (_state == State::FLYING) return ska->Play("fly1");
    _isGlidingStill = false;
    if (_state != State::IDLING) return ska->Play("landing1", true);

    ska->Play("idle1", true);
    for (int pairs = Random::Int(2, 6); pairs > 0; --pairs) {
        ska->QueueAfter(Random::Float(1, 3), "idle2", true);
        ska->QueueAfter(Random::Float(1, 2), "idle1", true);
    }
}

void Bird::OnTapped() {
    _isTouched = true;
    PlayTapSound();
    // The bird doesn't leave yet: the event "end" of this animation calls Flee through the handler
    // set in Dress.
    ska->Play("idle3");
}
