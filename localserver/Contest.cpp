#include "localserver/Contest.h"

#include "localserver/Call.h"
#include "localserver/Tables.h"

namespace Local {

Contest::Prize Contest::PrizesIn(const char* table) {
    return [table](const Call& call, int place) {
        return call.tables.Row(table, "rank", std::to_string(place))["item_ids"].AsText();
    };
}

// Without an entry the game drops its own.
void Contest::AnswerWithEntry(Call& call, const std::optional<Score>& score) const {
    if (!score) return call.Answer(entry, {});
    Json record = Json::Object().Set("race_id", score->round).Set("group_id", score->group);
    record.Set("user_id", score->userId).Set(points, score->points).Set("rank", score->place);
    record.Set("start_stage", score->counts["start_stage"]).Set("current_stage", call.Caller().Stage(call.tables));
    record.Set("updated", score->updated);
    if (describe) describe(*score, record);
    call.Answer(entry, record);
}

void Contest::Enter(Call& call, Entrant& entrant, bool bringsPoints) const {
    if (!entrant.Enter(bringsPoints)) return;
    entrant.JoinGroup();
    entrant.score->counts.Set("start_stage", call.Caller().Stage(call.tables));
    if (begin) begin(entrant.score->counts);
    entrant.Save();
}

Contest::Serve Contest::Entry() const {
    return [*this](Call& call) {
        Entrant entrant(call, rounds);
        Enter(call, entrant, false);
        AnswerWithEntry(call, entrant.score);
    };
}

Contest::Serve Contest::Group() const {
    return [*this](Call& call) {
        Json group = Json::Object();
        const Entrant entrant(call, rounds);
        if (entrant.score)
            for (const Standing& standing : entrant.Ranking(worth)) {
                Json member = Scores::MemberOf(call, standing).Set("race_id", entrant.score->round);
                group.Set(standing.userId, member.Set("group_id", entrant.score->group).Set(points, standing.points));
            }
        call.Answer(members, group);
    };
}

Contest::Serve Contest::During(Act act) const {
    return [*this, act](Call& call) {
        Entrant entrant(call, rounds);
        if (entrant.IsPlaying()) {
            act(call, entrant);
            entrant.Save();
        }
        AnswerWithEntry(call, entrant.score);
    };
}

Contest::Serve Contest::Earned(Act act) const {
    return [*this, act](Call& call) {
        Settlement::OpenForLatePoints(call, rounds);
        Entrant entrant(call, rounds);
        Enter(call, entrant, true);
        if (entrant.TakesPoints()) {
            act(call, entrant);
            entrant.Save();
        }
        AnswerWithEntry(call, entrant.score);
    };
}

Contest::Serve Contest::Count(std::string argument) const {
    return Earned([argument](Call& call, Entrant& entrant) { entrant.score->Add(call.Number(argument), call.now); });
}

// The place is the server's own. A repeated claim shows the same goods, and grants nothing.
Contest::Serve Contest::Reward() const {
    return [*this](Call& call) {
        Entrant entrant(call, rounds);
        const bool isFirst = entrant.MayClaim();
        if (isFirst) entrant.Claim(Scores::PlaceOf(entrant.score->userId, entrant.Ranking(worth)));
        const int place = entrant.score ? entrant.score->place : 0;
        call.Reward(place > 0 ? prize(call, place) : "", isFirst, reason);
        AnswerWithEntry(call, entrant.score);
    };
}

Settlement::Pay Contest::PayByLetter() const {
    return [*this](Call& call, const Round& round) -> Settlement::Gifts {
        Entrant entrant(call, round);
        if (!entrant.IsOwedAPrize() && !entrant.HasPointsSinceClaim()) return {};
        return entrant.Settle(Scores::PlaceOf(entrant.score->userId, entrant.Ranking(worth)),
                              [&](int place) { return prize(call, place); });
    };
}

}  // namespace Local
