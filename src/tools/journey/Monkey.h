#pragma once

#include <functional>

#include "core/QORBehaviour.h"
#include "engine/values/Random.h"

class Journey;

// Gets in the way of a journey: it taps and drags anywhere, presses any button and the back key, takes the focus away,
// lets the machine sleep for an hour or sets its clock back by one, sends the game back to its title, and lets the
// server fail. It has random numbers of its own, and rests in between so that the journey gets on.
class Monkey : public QORBehaviour {
public:
    enum class EMishap { DROP, GARBAGE, UNAVAILABLE, LOSE_REPLY, HANG_UP, COUNT };

    // spoilNextRequest may be empty, for a server that isn't ours.
    static void Join(Journey& journey, std::uint64_t seed, std::function<void(EMishap)> spoilNextRequest);

protected:
    void Update() override;

private:
    void Meddle();
    Vector2 Anywhere();

    Ref<Journey> _journey;
    RandomSource _random;
    std::function<void(EMishap)> _spoilNextRequest;
    double _rest = 0;  // seconds
};
