#pragma once

#include "world/animals/flying/FlyingAnimal.h"

// Hops straight to a point nearby, flies a curve to one farther off, and glides on the longest flights. A tap startles
// it, and it leaves at the event "end" of that animation.
class Bird : public FlyingAnimal {
public:
    void AdvanceTime(float seconds) override;

protected:
    void Dress() override;
    void PlayState() override;
    void OnTapped() override;
    virtual void Face(Vector2 step);
    virtual float Briskness() const { return 1; }  // a factor of its speed on the curve

    bool _isGlidingStill = false;

private:
    static constexpr float FLYING_SPEED_STRAIGHT = 200;  // units a second
    static constexpr float LONG_FLIGHT = 2000;           // units
    static constexpr float TAKE_OFF_END = 0.08f, GLIDE_START = 0.3f, GLIDE_END = 0.6f, LANDING_START = 0.9f;
    static constexpr float LONG_FLIGHT_MARGIN = 0.05f;  // by which its take-off and landing are shorter

    float FollowPhase();  // returns the speed along the curve
    void Glide();
};
