#pragma once

#include <string>

#include "core/QORBehaviour.h"

// Plays a stage without a hand, tells in one line how it went, and leaves the game.
class StageRun : public QORBehaviour {
public:
    static void Begin(const std::string& stageId);

    static constexpr double LONGEST_TIME = 30 * 60;  // seconds of game time
    static constexpr int NOT_ENDED = 3;              // the exit code then

protected:
    void Update() override;

private:
    static std::string Score();
    void End(const char* result, int exitCode) const;

    double _seconds = 0;
    std::string _score;
};
