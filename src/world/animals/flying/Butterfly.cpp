/*
 * Flies a butterfly along a curve with a sine wave laid over it, then lets it rest and seek the
 * next flower. AdvanceTime drives it all: FollowPhase sets state and speed from _bezierTime, and
 * from 1 on Rest and FlyOn take over. _killCountdown counts the searches that failed in a row, and
 * at the limit the animal is disposed of.
 */
#include "core/geometry/FlyingPath.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Random.h"
#include "world/animals/flying/FlyingAnimal.h"

// Wavers from flower to flower, and leaves for good when it twice finds none free.
class Butterfly : public FlyingAnimal {
public:
    void AdvanceTime(float seconds) override {
        if (_state == State::NONE) return;
        const float speed = FollowPhase();
        _bezierTime += seconds * speed;
        if (_bezierTime < 1) {
            const Vector2 place = FlyingPath::Bezier2SineWave(_from, _controlPoint, _to, _bezierTime, *transform,
                                                              WAVES_A_SECOND, WAVE_HEIGHT);
            return FlipHorizontal(MoveTo(place).x);
        }
        if (Rest(seconds)) return;
        // A success clears the count, so two failures with a flight between them don't make it
        // leave.
        if (FlyOn()) _killCountdown = 0;
        else if (++_killCountdown >= FAILURES_TO_LEAVE) Dispose();
    }

protected:
    void Dress() override {
        _killCountdown = 0;
        ska->SetSkin(std::to_string(Random::Int(1, 4)));
        ska->Play("fly1", true);
    }

    void PlayState() override {
        if (_state == State::TAKE_OFF) {
            ska->Play("fly1", true);
            // A touched butterfly beats its wings about twice as fast; the random range keeps
            // several of them out of step.
            ska->SetPlaySpeed(_isTouched ? Random::Float(1.7f, 2.2f) : Random::Float(0.9f, 1.4f));
        } else if (_state == State::LANDING) {
            ska->Play("landing1", true);
        } else if (_state == State::IDLING) {
            ska->Play(Random::Int(0, 2) == 0 ? "idle1" : "idle2", true);
        }
    }

    void OnTapped() override {
        // Flee comes first because the sound depends on _isTouched as it stands afterwards.
        Flee();
        if (_isTouched) PlayTapSound();
    }

private:
    static constexpr float WAVES_A_SECOND = 3, WAVE_HEIGHT = 6;
    static constexpr float TAKE_OFF_END = 0.1f, LANDING_START = 0.9f;
    static constexpr int FAILURES_TO_LEAVE = 2;

    // Returns the parts of the curve that it flies in a second.
    float FollowPhase() {
        // At 700 units the speed is 0.1: the first tenth at 0.07 takes about 1.4 seconds, the
        // middle 8 and the last tenth at 0.05 another 2, so some 11.4 in all.
        const float speed = _distance > 800 ? 0.05f : _distance > 600 ? 0.1f : _distance > 400 ? 0.15f : 0.2f;
        if (_bezierTime < TAKE_OFF_END) return speed * 0.7f;
        // Returns before SetState, so that a butterfly at rest isn't put back to LANDING.
        if (_bezierTime >= 1) return speed;
        const bool isLanding = _bezierTime > LANDING_START;
        SetState(isLanding ? State::LANDING : State::FLYING);
        return isLanding ? speed / 2 : speed;
    }

    int _killCountdown = 0;
};

COMPONENT(Butterfly);
