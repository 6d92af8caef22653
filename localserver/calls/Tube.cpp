// The tube: runs through a chain of short stages, whose boxes hold likes and goods. The best run counts in the ranking.
// Groups are made within a tier, from 5 up to 1, and the place at the end decides on the next one.

#include <algorithm>

#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Durations.h"
#include "localserver/Feature.h"
#include "localserver/Gains.h"
#include "localserver/Inventory.h"
#include "localserver/Scores.h"
#include "localserver/Settlement.h"
#include "localserver/Tables.h"

namespace Local::Tube {

namespace {

constexpr Rounds::Rule ROUNDS{32, "tube_reward_time"};
constexpr int LOWEST_TIER = 5;
constexpr int WORTH = 25;             // likes of a rival's batch
constexpr int LESS_IN_EACH_TIER = 3;  // of them

// Records
constexpr const char* PLAYER = "tube_user_info";
constexpr const char* TIER = "tube_tier_info";
constexpr const char* RUN = "tube_run";
constexpr const char* EARLIER_RUNS = "tube_earlier_run";  // by key: were broken off, and their results may still come

// Tiers

int TierOf(Call& call) {
    const Json record = call.Caller().Record(TIER);
    return record ? record["tier"].AsInt() : LOWEST_TIER;
}

void SetTier(Call& call, int tier) {
    call.Caller().Write(TIER, Json::Object().Set("user_id", call.Caller().userId).Set("tier", tier));
}

// A tier's "ratio" says how many of a hundred rise from it and fall from it. Shares are rounded up.
int NextTier(const Call& call, int tier, int place, int members) {
    const auto ratio =
        Text::Split(call.tables.Row("diru1_tube_tier", "tier", std::to_string(tier))["ratio"].View(), ',');
    const auto share = [&](std::size_t which) {
        return which < ratio.size() ? (members * Text::ParseInt(ratio[which]).value_or(0) + 99) / 100 : 0;
    };
    if (place <= share(0)) return tier - 1;
    return place >= 2 && place > members - share(1) ? tier + 1 : tier;
}

// Rivals of a higher tier make better runs.
std::vector<Standing> RankingOf(const Entrant& entrant) {
    return entrant.Ranking(WORTH - LESS_IN_EACH_TIER * entrant.score->counts["tier"].AsInt());
}

// The place decides on the next tier. Gives it.
int Move(Call& call, const Entrant& entrant) {
    const auto ranking = RankingOf(entrant);
    const int place = Scores::PlaceOf(entrant.score->userId, ranking);
    SetTier(call, NextTier(call, entrant.score->counts["tier"].AsInt(), place, int(ranking.size())));
    return place;
}

// Whoever begins a season before they have looked at their last result moves all the same, and can still claim it.
void MoveAfterLastRound(Call& call, const Round& round) {
    const auto number = call.database.First("SELECT round FROM scores WHERE event = ? AND user_id = ? AND round < ? "
                                            "ORDER BY round DESC",
                                            {round.event, call.Caller().userId, round.number});
    if (!number) return;
    const auto named = Rounds::Named(call, ROUNDS, std::stoll(*number));
    const Entrant last(call, named ? named : Settlement::OpenRound(call, round.event, std::stoll(*number)));
    if (last.round && last.score && last.score->place == 0) Move(call, last);
}

// Answers

Json Member(Call& call, const Score& score, const Standing& standing) {
    Json member = Scores::MemberOf(call, standing).Set("race_id", score.round).Set("group_id", score.group);
    return member.Set("tier", score.counts["tier"]).Set("cnt", standing.points).Set("rank", 0);
}

void AnswerWithEntry(Call& call, const std::optional<Score>& score) {
    if (!score) return call.Answer("tube_info", {});
    const Standing mine{score->userId, score->points, score->joined, score->updated};
    call.Answer("tube_info", Member(call, *score, mine).Set("rank", score->place));
}

// Once there was only room for one.
Json EarlierRuns(Call& call) {
    const Json runs = call.Caller().Record(EARLIER_RUNS);
    if (!runs) return Json::Object();
    return runs["key"] ? Json::Object().Set(runs["key"].AsText(), runs) : runs;
}

// Those that are over can go: the same request gets its stored reply.
void KeepEarlierRun(Call& call, const Json& run) {
    const Json runs = EarlierRuns(call);
    Json waiting = Json::Object().Set(run["key"].AsText(), run);
    for (const auto& [key, earlier] : runs.Members())
        if (!earlier["is_over"].AsBool()) waiting.Set(key, earlier);
    call.Caller().Write(EARLIER_RUNS, waiting);
}

bool IsLastRunOver(Call& call) {
    const Json run = call.Caller().Record(RUN);
    return !run || run["is_over"].AsBool();
}

// With today's goods from boxes, by their "limit_group".
Json PlayerRecord(Call& call) {
    Json record = call.Caller().Record(PLAYER);
    if (!record) record.Set("cnt", 0).Set("is_tutorial_complete", false).Set("first_item_received", false);
    record.Set("is_run_over", IsLastRunOver(call));
    // A run that the machine's clock dated later than now, since it was ahead, began now.
    if (const std::int64_t now = call.Milliseconds() / 1000; record["game_started"].AsLong() > now)
        call.Caller().Write(PLAYER, record.Set("game_started", now));
    const std::string today = call.Today();
    if (record["reward"]["date"].View() != today) {
        record.Set("reward", Json::Object().Set("date", today).Set("reset_cnt", 0).Set("item_cnt", Json::Object()));
        call.Caller().Write(PLAYER, record);
    }
    return record;
}

void SendEntry(Call& call) {
    Entrant entrant(call, ROUNDS);
    if (entrant.Enter()) {
        MoveAfterLastRound(call, *entrant.round);
        entrant.score->counts.Set("tier", TierOf(call));
        entrant.JoinGroup(Entrant::PLAYERS_IN_A_GROUP, TierOf(call));
        entrant.Save();
    }
    AnswerWithEntry(call, entrant.score);
    call.Answer(TIER, Json::Object().Set("user_id", call.Caller().userId).Set("tier", TierOf(call)));
    call.Answer(PLAYER, PlayerRecord(call));
}

void SendGroup(Call& call) {
    Json group = Json::Object();
    if (const Entrant entrant(call, ROUNDS); entrant.score)
        for (const Standing& standing : RankingOf(entrant))
            group.Set(standing.userId, Member(call, *entrant.score, standing));
    call.Answer("tube_info_set", group);
}

// Runs

constexpr std::int64_t REPEATED_WITHIN = MINUTE;  // so soon the same start comes again for a lost reply

// A run is free again after a pause. The setting has two pairs of seconds and cash; the first part of the pause costs
// the second price.
std::int64_t PriceOfRun(const Call& call, const Json& player) {
    const std::int64_t elapsed = call.Milliseconds() / 1000 - player["game_started"].AsLong();
    const Json setting = call.tables.Setting("tube_reset_condition");
    std::vector<std::int64_t> numbers;
    for (const std::string& pair : Text::Split(setting ? setting.View() : "1800:50,3600:100", ','))
        for (const std::string& number : Text::Split(pair, ':')) numbers.push_back(Text::ParseLong(number).value_or(0));
    numbers.resize(4);
    if (elapsed >= numbers[2]) return 0;
    return elapsed < numbers[0] ? numbers[3] : numbers[1];
}

void StartRun(Call& call) {
    const std::string method = call.Text("method");
    const Json last = call.Caller().Record(RUN);
    const bool isRepeated = last["method"].View() == method && !last["is_over"].AsBool() &&
                            std::abs(call.Milliseconds() - last["started"].AsLong()) < REPEATED_WITHIN;
    Json player = PlayerRecord(call);
    if (Entrant(call, ROUNDS).IsPlaying() && !isRepeated) {
        const std::int64_t price = PriceOfRun(call, player);
        if (method == "cash") call.Spend(Goods{.type = Goods::CASH, .count = price});
        else if (method == "none" && price > 0) throw Refusal{Refusal::NOT_ALLOWED, "the next free run isn't due yet"};

        if (last && !last["is_over"].AsBool()) KeepEarlierRun(call, last);
        const std::string key = std::to_string(call.random.Int(1, INT32_MAX));
        call.Caller().Write(RUN,
                            Json::Object().Set("key", key).Set("method", method).Set("started", call.Milliseconds()));
        player.Set("game_key", key).Set("is_run_over", false).Set("updated", call.now.ToText());
        Gains::Count(call, "runs", 1);
        const bool beginsPause = method != "tuto" && method != "advertise";  // an advert's run is one more
        if (beginsPause) player.Set("game_started", call.Milliseconds() / 1000);
    }
    call.Put(PLAYER, player);
    call.AnswerWith("user_attr");
}

// The device may have slept since the run began.
void ContinueRun(Call& call) {
    if (!Entrant(call, ROUNDS).IsPlaying()) throw Refusal{Refusal::NOT_ALLOWED, "the season has ended"};
    Json run = call.Caller().Record(RUN);
    if (!run || run["is_over"].AsBool()) throw Refusal{Refusal::NOT_ALLOWED, "there is no run to go on with"};
    const int continues = run["continues"].AsInt() + 1;
    call.Spend(Goods{.type = Goods::CASH, .count = call.tables.Setting("tube_continue_cash").AsInt() * continues});
    call.Caller().Write(RUN, run.Set("continues", continues));
}

// Each adds another limit's worth for today.
void ResetLimit(Call& call) {
    Json player = PlayerRecord(call), today = player["reward"];
    const int resets = today["reset_cnt"].AsInt();
    if (resets < call.tables.Setting("tube_reset_item_limit_max_count").AsInt()) today.Set("reset_cnt", resets + 1);
    call.Put(PLAYER, player);
}

// Only what a box can hold, and no more than its limit.
std::string GoodsFromBoxes(Call& call, Json& player, bool isTutorial) {
    Json today = player["reward"], counts = today["item_cnt"];
    std::vector<std::string> goods;
    for (const std::string& item : call.List("items")) {
        const Json row = call.tables.Row("tube_reward", "items", item);
        if (Text::Split(item, ':').size() != 3 || !row) continue;
        const std::string group = row["limit_group"].AsText();
        const int count = counts[group].AsInt() + 1;
        if (row["limit_group"].AsInt() > 0 && count > row["limit"].AsInt() * (today["reset_cnt"].AsInt() + 1)) continue;
        counts.Set(group, count);
        goods.push_back(item);
        const Inventory inventory(call.Caller(), call.tables);
        if (!isTutorial && inventory.IsTimed(Goods::Parse(item)[0])) player.Set("first_item_received", true);
    }
    return Text::Join(goods, ",");
}

// A run ends once, also when its round is over by then.
void EndRun(Call& call) {
    Settlement::OpenForLatePoints(call, ROUNDS);
    Entrant entrant(call, ROUNDS);
    const std::string key = call.OptionalText("key");
    Json earlier = EarlierRuns(call), player = PlayerRecord(call);
    const bool isEarlier = !key.empty() && bool(earlier[key]);
    Json run = isEarlier ? earlier[key] : call.Caller().Record(RUN);
    const bool isKnown = run && run["key"].View() == key;
    const bool isFirst = isKnown && !run["is_over"].AsBool();
    if (isFirst) {
        const bool isTutorial = run["method"].View() == "tuto";
        run.Set("is_over", true).Set("items", GoodsFromBoxes(call, player, isTutorial));
        if (isEarlier) call.Caller().Write(EARLIER_RUNS, earlier.Set(key, run));
        else call.Caller().Write(RUN, run);
        player.Set("cnt", player["cnt"].AsInt() + 1).Set("updated", call.now.ToText());
        player.Set("is_run_over", IsLastRunOver(call));
        if (isTutorial) player.Set("is_tutorial_complete", true);
        if (entrant.TakesPoints()) {
            entrant.score->Add(call.Number("count") - entrant.score->points, call.now);
            entrant.Save();
        }
    }
    call.Reward(isKnown ? run["items"].View() : "", isFirst, "reward/tubeingame");
    call.Put(PLAYER, player);
    AnswerWithEntry(call, entrant.score);
}

// Whoever has no likes moves, but gets nothing.
std::string PrizeOf(const Call& call, const Score& score, int place) {
    if (place == 0 || score.points == 0) return "";
    for (const Json row : call.tables.Rows("tube_final_reward").Items())
        if (row["tier"].AsInt() == score.counts["tier"].AsInt() && row["rank"].AsInt() == place)
            return row["item_ids"].AsText();
    return "";
}

void ClaimReward(Call& call) {
    Entrant entrant(call, ROUNDS);
    const bool isFirst = entrant.score && entrant.score->place == 0 && entrant.round->IsClaimable(call.now);
    if (isFirst) entrant.Claim(Move(call, entrant));
    call.Reward(entrant.score ? PrizeOf(call, *entrant.score, entrant.score->place) : "", isFirst, "reward/tube");
    AnswerWithEntry(call, entrant.score);
    call.AnswerWith(TIER);
}

// After late likes the tier stays: by then the player may be in a group of the next season.
Settlement::Gifts PayByLetter(Call& call, const Round& round) {
    Entrant entrant(call, round);
    if (!entrant.score || (entrant.score->place != 0 && !entrant.HasPointsSinceClaim())) return {};
    const bool isFirst = entrant.score->place == 0;
    const int place = isFirst ? Move(call, entrant) : Scores::PlaceOf(entrant.score->userId, RankingOf(entrant));
    return entrant.Settle(place, [&](int place) { return PrizeOf(call, *entrant.score, place); });
}

const Settlement LETTER{ROUNDS, "tube/reward", "POPUP_EVERYONETUBE_TITLE", PayByLetter};

const Feature TUBE_CALLS{{
    {"tube", SendEntry},
    {"tube/group", SendGroup},
    {"tube/startgame", StartRun},
    {"tube/continue", ContinueRun},
    {"tube/resetlimit", ResetLimit},
    {"tube/endgame", EndRun},
    {"tube/reward", ClaimReward},
    {"tube/changenickname", [](Call&) {}},
}};

}  // namespace

}  // namespace Local::Tube
