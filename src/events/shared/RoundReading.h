#pragma once

#include <memory>
#include <optional>

#include "data/Clocks.h"
#include "engine/objects/Routine.h"
#include "events/shared/races/GroupRanking.h"
#include "server/CallArguments.h"

namespace ServerStatics {
struct PermanentEvent;
}

namespace EventHelper {

// What an event has from the server: of which round, since when, and whether an answer is on its way. The answer notes
// it, whoever still waits. A player who wants to see something waits for the answer that is on its way, if there is
// one:
//
//   Server::Instance().seasonoffer(_reading.Of(race, onAnswered), race, false);
//
//   const auto waiting = SimpleLoading::Show();
//   if (_reading.IsOnItsWay(race)) co_await _reading.Join(race);
class RoundReading {
public:
    // Whether this group is that of the round, and tells its result when that is over.
    bool Knows(const ServerStatics::PermanentEvent& round, const GroupRanking& group) const;

    ServerCallback Of(int round, ServerCallback onAnswered);  // goes with the question
    bool IsOnItsWay(int round) const;
    bool IsAnswered(int round) const;  // the last question, if that was about this round
    Until Join(int round) const;       // may end without it, when its turn hasn't come

private:
    struct Read {
        int round = 0;
        ServerTime at;
    };
    struct Question {
        int round = 0;
        std::optional<bool> answer;
    };
    std::shared_ptr<Read> _read = std::make_shared<Read>();
    std::shared_ptr<const Question> _question;  // shared with whoever brings the answer
};

}  // namespace EventHelper
