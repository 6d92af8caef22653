// The ranking for players who have cleared all stages. It has levels of its own: most are stages, which bring points;
// treasures and rescues bring goods. All players and neighbours are in one list. Whoever clears the first level is in.

#include <algorithm>

#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Feature.h"
#include "localserver/Scores.h"
#include "localserver/Settlement.h"
#include "localserver/Tables.h"

namespace Local::HighLevel {

namespace {

constexpr Rounds::Rule ROUNDS{13, "high_level_reward_time"};
constexpr double WORTH = 28;                            // two stages with some wins in a row, as a round is long
constexpr const char* NOTED_POINTS = "ranking_points";  // a record: what the clear that comes next has brought

std::vector<Standing> RankingOf(const Entrant& entrant) { return entrant.Ranking(WORTH, Rivals::IN_TOWN); }

Json Line(Call& call, const Standing& standing, int rank) {
    Json line = Json::Object().Set("user_id", standing.userId).Set("point", standing.points).Set("rank", rank);
    line.Set("name", Scores::MemberOf(call, standing)["nickname"]);
    return line.Set("updated", standing.updated.empty() ? standing.joined : standing.updated);
}

// The place is noted each time, for the list of earlier seasons.
void AnswerWithRecord(Call& call, Entrant& entrant) {
    if (!entrant.score) return call.Answer("ranking", {});
    const auto ranking = RankingOf(entrant);
    const int rank = Scores::PlaceOf(entrant.score->userId, ranking);
    if (rank != entrant.score->counts["rank"].AsInt()) {
        entrant.score->counts.Set("rank", rank);
        entrant.Save();
    }
    Json record = Line(call, ranking[rank - 1], rank).Set("season", entrant.score->round);
    record.Set("stage", entrant.score->counts["stage"]).Set("final_reward", entrant.score->place > 0 ? 1 : 0);
    call.Answer("ranking", record);
}

void SendRecord(Call& call) {
    Entrant entrant(call, ROUNDS);
    AnswerWithRecord(call, entrant);
}

// Two ranges of places. One from 0 to 0 is none.
void SendList(Call& call) {
    Json list = Json::Array();
    if (const Entrant entrant(call, ROUNDS); entrant.round) {
        const auto ranking = RankingOf(entrant);
        for (int rank = 1; rank <= std::ssize(ranking); ++rank)
            if ((rank >= call.Number("start1") && rank <= call.Number("end1")) ||
                (rank >= call.Number("start2") && rank <= call.Number("end2")))
                list.Add(Line(call, ranking[rank - 1], rank));
    }
    call.Answer("ranking_list", list);
}

// Those since their first. One that they left out has the rank 0: after a page without any the game asks for no more.
void SendEarlierSeasons(Call& call) {
    const std::int64_t first = call.Number("season_start"), last = call.Number("season_end");
    std::int64_t next = 0;
    Json seasons = Json::Object();
    const auto add = [&](std::int64_t season, int rank) {
        if (season >= first)
            seasons.Set(std::to_string(season), Json::Object().Set("season", season).Set("rank", rank));
    };
    for (const auto& row : call.database.Run("SELECT round, place, counts FROM scores WHERE event = ? AND user_id = ? "
                                             "AND round <= ? ORDER BY round",
                                             {ROUNDS.event, call.Caller().userId, last})) {
        const std::int64_t season = std::stoll(row[0]);
        while (next > 0 && next < season) add(next++, 0);
        add(season, row[1] == "0" ? Json::Parse(row[2])["rank"].AsInt() : std::stoi(row[1]));
        next = season + 1;
    }
    call.Answer("season_rank_set", seasons);
}

void RankFriends(Call& call) {
    Json ranks = Json::Array();
    if (const Entrant entrant(call, ROUNDS); entrant.round) {
        const auto ranking = RankingOf(entrant);
        for (const std::string& id : call.List("friend_ids"))
            if (const int rank = Scores::PlaceOf(id, ranking); rank > 0)
                ranks.Add(Json::Object().Set("user_id", id).Set("rank", rank));
    }
    call.Answer("friend_ranking_list", ranks);
}

void NotePoints(Call& call) {
    const std::int64_t points = std::clamp<std::int64_t>(call.Number("point"), 0, INT32_MAX);
    call.Caller().Write(NOTED_POINTS, Json::Object().Set("season", call.Number("season")).Set("point", points));
}

std::int64_t TakeNotedPoints(Call& call) {
    const Json noted = call.Caller().Record(NOTED_POINTS);
    call.Caller().Remove(NOTED_POINTS, "");
    return noted["season"].AsLong() == call.Number("season") ? noted["point"].AsLong() : 0;
}

// Only the level that the player is at can be cleared. The one before was cleared by a call whose reply was lost. A
// level that comes after the season's end was cleared in it.
void ClearLevel(Call& call) {
    Settlement::OpenForLatePoints(call, ROUNDS);
    Entrant entrant(call, ROUNDS);
    const std::int64_t level = call.Number("stage");
    if (level == 1 && entrant.Enter(true)) {
        entrant.JoinGroup(INT32_MAX);
        entrant.score->counts.Set("stage", 1);
    }
    const std::int64_t points = TakeNotedPoints(call);
    const std::int64_t own = entrant.score ? entrant.score->counts["stage"].AsLong() : 0;
    const bool isNext = entrant.score && level == own;
    if (isNext) {
        if (entrant.TakesPoints()) entrant.score->Add(points, call.now);
        entrant.score->counts.Set("stage", level + 1);
        call.Grant(Goods{.type = Goods::CASH, .count = std::clamp<std::int64_t>(call.Number("cash"), 0, INT32_MAX)});
        entrant.Save();
        if (!call.Flag("not_offer_heart_reward")) call.Grant(Goods{.type = Goods::HEART, .count = 1});
    }
    const bool isRepeated = entrant.score && level == own - 1;
    const Json goods = call.tables.Row("ranking_stage", "stage", std::to_string(level))["item_ids"];
    call.Reward(isNext || isRepeated ? goods.View() : "", isNext, "ranking_stage");
    call.AnswerWith("user_attr");
    AnswerWithRecord(call, entrant);
}

// The row for the best "limit" that they have reached, or else the last.
std::string FinalPrize(const Call& call, int rank) {
    Json best, last;
    for (const Json row : call.tables.Rows("ranking_final_reward").Items()) {
        const int limit = row["limit"].AsInt();
        if (rank <= limit && (!best || limit < best["limit"].AsInt())) best = row;
        if (!last || limit > last["limit"].AsInt()) last = row;
    }
    return (best ? best : last)["item_ids"].AsText();
}

void ClaimFinalReward(Call& call) {
    Entrant entrant(call, ROUNDS);
    const bool isFirst = entrant.MayClaim();
    if (isFirst) entrant.Claim(Scores::PlaceOf(entrant.score->userId, RankingOf(entrant)));
    const bool isClaimed = entrant.score && entrant.score->place > 0;
    call.Reward(isClaimed ? FinalPrize(call, entrant.score->place) : "", isFirst, "ranking_final");
    AnswerWithRecord(call, entrant);
}

Settlement::Gifts PayByLetter(Call& call, const Round& round) {
    Entrant entrant(call, round);
    if (!entrant.IsOwedAPrize() && !entrant.HasPointsSinceClaim()) return {};
    return entrant.Settle(Scores::PlaceOf(entrant.score->userId, RankingOf(entrant)),
                          [&](int place) { return FinalPrize(call, place); });
}

const Settlement LETTER{ROUNDS, "ranking/getfinalreward", "POPUP_HIGH_LEVEL_TITLE", PayByLetter};

const Feature RANKING_CALLS{{
    {"ranking", SendRecord},
    {"ranking/list", SendList},
    {"ranking/previous", SendEarlierSeasons},
    {"ranking/friend/list", RankFriends},
    {"ranking/update/point", NotePoints},
    {"ranking/stageclear", ClearLevel},
    {"ranking/getfinalreward", ClaimFinalReward},
}};

}  // namespace

}  // namespace Local::HighLevel
