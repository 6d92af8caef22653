// Quillon's errands: one quest at a time. A finished one charges his lamp by its tier, and a full lamp, used up in a
// stage, brings a prize. The game counts the points; the server keeps quest and lamp.

#include <algorithm>

#include "engine/values/Text.h"
#include "localserver/Call.h"
#include "localserver/Durations.h"
#include "localserver/Feature.h"
#include "localserver/Gains.h"
#include "localserver/Lot.h"
#include "localserver/RoundRecords.h"
#include "localserver/Rounds.h"
#include "localserver/Settlement.h"
#include "localserver/Tables.h"

namespace Local::Quillon {

namespace {

constexpr Rounds::Rule ROUNDS{38, "quillon_reward_time"};

// Records
constexpr const char* LAMP = "quillon_info";
constexpr const char* QUEST = "quest_info";
constexpr const char* COUNTS = "quillon_quests";

constexpr const char* REASON = "quillon/quest_reward";  // under which the game looks for both kinds of prizes

int FullGauge(const Call& call) { return call.tables.Setting("quillon_max_gauge").AsInt(); }

RoundRecords RecordsOf(Call& call) { return {call, ROUNDS, {LAMP, QUEST}}; }

// A new round begins with an empty lamp and without a quest.
void SendState(Call& call) {
    RoundRecords own = RecordsOf(call);
    if (own.MayBegin()) {
        own.Begin();
        Json lamp = Json::Object().Set("user_id", call.Caller().userId).Set("race_id", call.Number("race_id"));
        lamp.Set("tier", 1).Set("gauge", 0).Set("free_change_ticket", false).Set("finish_reward", false);
        lamp.Set("time_zone", call.OptionalText("tz_offset")).Set("created", call.now.ToText());
        own.Write(LAMP, lamp.Set("updated", call.now.ToText()));
        own.Write(QUEST, Json::Object().Set("id", 0).Set("goal", 0).Set("point", 0).Set("quest_reward", false));
    }
    for (const char* record : {LAMP, QUEST}) call.Answer(record, own.Record(record));
}

// A streak that broke takes points away. Those of the last evening may come after the round's end, and so may the claim
// for the quest that they have finished.
void AddPoints(Call& call) {
    Settlement::OpenForLatePoints(call, ROUNDS);
    const RoundRecords own = RecordsOf(call);
    Json quest = own.Record(QUEST);
    if (quest["id"].AsInt() > 0 && !quest["quest_reward"].AsBool()) {
        const std::int64_t points = std::clamp<std::int64_t>(call.Number("point"), INT32_MIN, INT32_MAX);
        quest.Set("point", std::clamp<std::int64_t>(quest["point"].AsLong() + points, 0, quest["goal"].AsLong()));
        own.Write(QUEST, quest);
        Gains::Count(call, "points", points);
    }
    own.AnswerIfPresent();
}

bool IsReached(const Json& quest) { return quest["id"].AsInt() > 0 && quest["point"].AsInt() >= quest["goal"].AsInt(); }

void FinishQuest(Call& call) {
    const RoundRecords own = RecordsOf(call);
    Json lamp = own.Record(LAMP), quest = own.Record(QUEST);
    const bool isReached = IsReached(quest), isFirst = isReached && !quest["quest_reward"].AsBool();
    if (isFirst) {
        own.Write(QUEST, quest.Set("quest_reward", true));
        lamp.Set("gauge", std::min(lamp["gauge"].AsInt() + quest["tier"].AsInt(), FullGauge(call)));
        own.Write(LAMP, lamp.Set("updated", call.now.ToText()));
    }
    call.Reward(isReached && quest["quest_reward"].AsBool() ? quest["reward"].View() : "", isFirst, REASON);
    own.AnswerIfPresent();
}

// The lamp has gone with the round.
Settlement::Gifts PayQuest(Call& call, const Round& round) {
    const RoundRecords own(call, ROUNDS, {LAMP, QUEST}, round.number);
    Json quest = own.Record(QUEST);
    if (!IsReached(quest) || quest["quest_reward"].AsBool()) return {};
    own.Write(QUEST, quest.Set("quest_reward", true));
    return {{quest["reward"].AsText(), "QUILLON_LETTER"}};
}

const Settlement LETTER{ROUNDS, "quillon/questclear", "POPUP_QUILLON_TITLE", PayQuest};

// New quests

constexpr std::int64_t REPEATED_WITHIN = MINUTE;  // so soon a request comes again for a lost reply

// How often they had which quest today.
Json CountsOfToday(Call& call) {
    const std::string today = call.Today();
    const Json counts = call.Caller().Record(COUNTS);
    return counts["day"].View() == today ? counts : Json::Object().Set("day", today);
}

// Those that belong to an event need it to run. The one that they have comes again only when there is no other.
Json DrawQuest(Call& call, const Json& current) {
    const auto events = call.List("event_ids");
    const Json counts = CountsOfToday(call);
    const int stage = call.Caller().Stage(call.tables);
    std::vector<Json> others;
    Json same;
    for (const Json row : call.tables.Rows("quillon_quest").Items()) {
        const std::string event = row["event_id"].AsText();
        const int limit = row["daily_limit"].AsInt();
        if (row["server_enable"].AsInt() != 1 || row["weight"].AsInt() < 1 || stage < row["min_level_s1"].AsInt())
            continue;
        if (!event.empty() && std::ranges::find(events, event) == events.end()) continue;
        if (limit > 0 && counts[row["id"].View()].AsInt() >= limit) continue;
        if (row["id"].View() == current["id"].View()) same = row;
        else others.push_back(row);
    }
    const Json drawn = DrawByWeight(call.random, others, "weight");
    return drawn ? drawn : same;
}

Json TutorialQuest(const Call& call, std::size_t which) {
    const Json setting = call.tables.Setting("quillon_tutorial_quest_id");
    const auto ids = Text::Split(setting ? setting.View() : "10001,10002", ',');
    return call.tables.Row("quillon_quest", "id", ids[std::min(which, ids.size() - 1)]);
}

void BeginQuest(Call& call, const RoundRecords& own, const Json& row, const std::string& method) {
    Json quest = Json::Object().Set("id", row["id"]).Set("goal", row["goal"]).Set("point", 0).Set("tier", row["tier"]);
    quest.Set("reward", row["bonus_reward"]).Set("quest_reward", false);
    own.Write(QUEST, quest.Set("method", method).Set("begun", call.Milliseconds()));
    Json counts = CountsOfToday(call);
    call.Caller().Write(COUNTS, counts.Set(row["id"].View(), counts[row["id"].View()].AsInt() + 1));
}

// "none" asks only because there is no quest; all others may change the one that they have.
void SendNewQuest(Call& call) {
    const std::string method = call.Text("method");
    const RoundRecords own = RecordsOf(call);
    const Json current = own.Record(QUEST);
    const bool isWithout = current["id"].AsInt() == 0 || current["quest_reward"].AsBool();
    const bool isPaid = method == "cash";  // whoever pays again wants yet another one
    const bool isRepeated = !isPaid && current["method"].View() == method && current["point"].AsInt() == 0 &&
                            !isWithout && std::abs(call.Milliseconds() - current["begun"].AsLong()) < REPEATED_WITHIN;
    const bool isAutomatic = method == "none" || method == "tuto1";
    if (own && Rounds::IsRunning(call, ROUNDS) && !isRepeated && (isWithout || !isAutomatic)) {
        const Json row = method == "tuto1"   ? TutorialQuest(call, 0)
                         : method == "tuto2" ? TutorialQuest(call, 1)
                                             : DrawQuest(call, current);
        if (!row) throw Refusal{Refusal::NOT_ALLOWED, "there is no quest for this player"};
        if (method == "cash")
            call.Spend(Goods{.type = Goods::CASH, .count = call.tables.Setting("quillon_reset_price").AsInt()});
        BeginQuest(call, own, row, method);
    }
    own.AnswerIfPresent();
    call.AnswerWith("user_attr");
}

// Asked again, it shows the last prize.
void ClaimLamp(Call& call) {
    const RoundRecords own = RecordsOf(call);
    Json lamp = own.Record(LAMP);
    const bool isFirst = own && lamp["gauge"].AsInt() >= FullGauge(call);
    if (isFirst) {
        std::vector<Json> prizes;
        for (const Json row : call.tables.Rows("quillon").Items())
            if (row["type"].View() == "battery") prizes.push_back(row);
        const Json prize = DrawByWeight(call.random, prizes, "weight");
        const Json package = call.tables.Row("item_package", "id", prize["item_ids"].View());
        own.Write(LAMP, lamp.Set("gauge", 0).Set("last_prize", package["item_ids"]));
    }
    call.Reward(lamp["last_prize"].View(), isFirst, REASON);
    own.AnswerIfPresent();
}

const Feature QUILLON_CALLS{{
    {"quillon", SendState},
    {"quillon/addpoint", AddPoints},
    {"quillon/questclear", FinishQuest},
    {"quillon/getquest", SendNewQuest},
    {"quillon/reward", ClaimLamp},
}};

}  // namespace

}  // namespace Local::Quillon
