#pragma once

#include <string>

#include "core/QORBehaviour.h"
#include "tools/journey/Hand.h"

// Plays a stage by itself, tells in one line how it went, and leaves the game.
class StageRun : public QORBehaviour {
public:
    static void Begin(const std::string& stageId);

    static constexpr double LONGEST_TIME = 30 * 60;  // seconds of game time
    static constexpr int NOT_ENDED = 3;              // the exit code then

protected:
    void Update() override;

private:
    static constexpr double READING_TIME = 1;  // seconds

    static std::string Score();
    void FollowTutorial();
    void End(const char* result, int exitCode) const;

    Hand _hand;
    double _secondsRead = 0;  // of what the tutorial says
    double _seconds = 0;
    std::string _score;
};
