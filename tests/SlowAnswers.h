#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "engine/Engine.h"
#include "engine/values/Text.h"
#include "localserver/GameServer.h"
#include "tools/journey/BadNetwork.h"

// Lets the server of a test answer late, by the test's own clock. While it does, time passes in Until and Run alone,
// and its journal can't be read.
//
//   const SlowAnswers answers(serverOptions);  // before the server starts
//   answers.Take(1.5);
//   EXPECT_TRUE(answers.Until(IsLive, 5));
class SlowAnswers {
public:
    explicit SlowAnswers(Local::GameServer::Options& options) {
        options.misfortune = [network = _network](const auto&) {
            network->Meet();
            return std::optional<Local::Fault>();
        };
    }
    ~SlowAnswers() { Take(0); }

    void Take(double seconds) const {  // each, from here on; 0: none
        _network->Set(seconds > 0 ? Text::Format("late {0}", seconds) : "ok");
        Engine::waitsForAnswers = seconds == 0;
    }
    bool Until(const std::function<bool()>& condition, double longestSeconds = 30) const {
        for (double waited = 0; !condition(); waited += FRAME) {
            if (waited >= longestSeconds) return false;
            _network->AwaitAnswers();
            Engine::Frame(FRAME, true);
        }
        return true;
    }
    void Run(double seconds) const {
        Until([] { return false; }, seconds);
    }

private:
    static constexpr double FRAME = Engine::FRAME;

    std::shared_ptr<BadNetwork> _network = std::make_shared<BadNetwork>();
};
