#include "events/shared/RoundReading.h"

#include "core/ExtensionMethod.h"
#include "core/routines/WaitForAnswer.h"
#include "data/statics/events/PermanentEvent.h"
#include "server/KeptCalls.h"

namespace EventHelper {

// A group says itself of which round it is, also when it comes from the cache.
bool RoundReading::Knows(const ServerStatics::PermanentEvent& round, const GroupRanking& group) const {
    if (group.empty() || ExtensionMethod::IntValue(group.front()->race_id) != round.subevent_id) return false;
    const bool isSinceEnd = _read->round == round.subevent_id && _read->at > round.InUtc(round.end_date);
    return isSinceEnd || round.GetLeftTime() > TimeSpan();
}

ServerCallback RoundReading::Of(int round, ServerCallback onAnswered) {
    const auto question = std::make_shared<Question>(Question{.round = round});
    _question = question;
    return [read = _read, question, onAnswered = std::move(onAnswered)](bool isAnswered) {
        if (isAnswered) *read = {question->round, ServerTime::Now()};
        question->answer = isAnswered;
        if (onAnswered) onAnswered(isAnswered);
    };
}

bool RoundReading::IsOnItsWay(int round) const {
    return _question && _question->round == round && !_question->answer && _question.use_count() > 1;
}

bool RoundReading::IsAnswered(int round) const {
    return _question && _question->round == round && _question->answer.value_or(false);
}

// The player stands in line behind it. So they read of a long wait as if it were for a question of their own.
Until RoundReading::Join(int round) const {
    const WaitForAnswer turn;
    KeptCalls::SendAgain(turn.Receiver());
    return Until([this, round, turn] { return turn.HasCome() || !IsOnItsWay(round); });
}

}  // namespace EventHelper
