#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"
#include "tools/journey/Hand.h"

// A player's way through the whole game: they come to the map, move and zoom it, open twice all that its buttons open,
// play a stage and come back. Notes what each frame costs the main thread, since averages hide the frames that a hand
// can feel.
class Tour {
public:
    struct Frame {
        std::string part;  // of the tour
        double milliseconds;
    };

    // Every second the machine's speed is asked for: how much longer than usual the same work takes.
    explicit Tour(std::function<double()> slowness) : _slowness(std::move(slowness)) {}

    bool Arrive();  // from the title to the map at rest, past all that opens there; false when it doesn't get there
    bool Run();     // the same and all the rest

    int FramesAbove(double milliseconds) const;
    double Slowest(std::string_view part) const;  // the median of all parts whose names begin so
    std::string ToText() const;                   // a line for each frame

private:
    void Step();
    void Wait(double seconds);
    bool GoOnUntil(const std::function<bool()>& isThere, std::string_view ways);
    bool Settle();
    void LookRound();
    void OpenPopups();
    bool PlayStage();

    std::function<double()> _slowness;
    double _lastSlowness = 1;
    std::vector<Frame> _frames;
    std::string _part;
    Hand _hand;
};
