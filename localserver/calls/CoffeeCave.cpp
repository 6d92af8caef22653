// The coffee cave. Stages bring beans; a bean and a clean cup make a coffee, and coffees bring points. Pouring the milk
// can add some.

#include <algorithm>

#include "localserver/Call.h"
#include "localserver/Contest.h"
#include "localserver/Feature.h"
#include "localserver/Gains.h"
#include "localserver/Lot.h"
#include "localserver/Tables.h"

namespace Local::CoffeeCave {

namespace {

constexpr int CUPS = 10;
constexpr int WASH_MINUTES = 120;
constexpr int LONGEST_POURING = 10;  // seconds
constexpr int TUTORIAL_DONE = 2;
constexpr const char* COFFEES[] = {"tuto", "per_low", "per_high", "per_hot"};  // values of "type"

// The rows come back with the lowest "condition" first, and rows with equal ones keep the table's
// order. MakeCoffee and Wash rely on this when they take a row by its position. What "condition"
// means depends on the type: a place for "rank", a weight for the coffees, minutes for "buy_wash".
std::vector<Json> RowsOfType(const Call& call, std::string_view type) {
    std::vector<Json> rows;
    for (const Json row : call.tables.Rows("coffee_cave").Items())
        if (row["type"].View() == type) rows.push_back(row);
    std::ranges::stable_sort(rows, {}, [](const Json& row) { return row["condition"].AsInt(); });
    return rows;
}

// Only an exact match counts, so a place without a row of its own gets an empty prize.
std::string PrizeFor(const Call& call, int place) {
    for (const Json& row : RowsOfType(call, "rank"))
        if (row["condition"].AsInt() == place) return row["reward"].AsText();
    return "";
}

// In the rows that cost something, "reward" is the price in cash.
void Pay(Call& call, const Json& price) { call.Spend(Goods{.type = Goods::CASH, .count = price["reward"].AsLong()}); }

void Describe(const Score& score, Json& entry) {
    for (const char* count : {"bean", "mug", "wash_start", "tuto_clear", "game"})
        entry.Set(count, score.counts[count].AsLong());
    if (score.place == 0) entry.Set("rank", "");  // here the game takes 0 for a place
}

const Contest COFFEE{.rounds = {40, "coffee_reward_time"},
                     .entry = "coffee_info",
                     .members = "group_coffee_info_set",
                     .points = "score",
                     .worth = 20,
                     .prize = PrizeFor,
                     .begin = [](Json& counts) { counts.Set("mug", CUPS); },
                     .describe = Describe,
                     .reason = "coffeecave"};

// A wash that the machine's clock dated later than now, since it was ahead, begins now.
void SendEntry(Call& call) {
    COFFEE.Entry()(call);
    COFFEE.During([](Call& call, Entrant& entrant) {
        Json& counts = entrant.score->counts;
        // Without this limit Wash would reckon with a negative time gone by: a start 30 minutes
        // ahead would leave 150 minutes to wait instead of 120.
        counts.Set("wash_start", std::min(counts["wash_start"].AsLong(), call.Milliseconds() / 1000));
    })(call);
}

// Making coffee

// Its points count at once. What the pouring game may add is kept until it has been played.
Json Make(Call& call, Score& score, int coffees) {
    const std::string type = call.Text("type");
    // The same table holds rows such as "rank" and "buy_bean", and without this check a call could
    // draw its coffee from those.
    if (std::ranges::find(COFFEES, type) == std::end(COFFEES))
        throw Refusal{Refusal::BAD_ARGUMENT, "there is no such coffee"};

    // The kinds are read once and each pass draws from all of them, so one kind can come up
    // several times in a call.
    Json made = Json::Array();
    int game = 0;
    for (const auto kinds = RowsOfType(call, type); made.Count() < coffees;) {
        const Json row = DrawByWeight(call.random, kinds, "condition");
        score.Add(row["reward"].AsLong(), call.now);
        game += row["game"].AsInt();
        made.Add(Json::Object().Set("id", row["id"]));
    }
    // The new sum replaces the old one, so a pouring that was still open from an earlier call can
    // no longer be played for its points.
    score.counts.Set("game", game).Set("tuto_clear", TUTORIAL_DONE);
    return made;
}

// Both callers make sure that there are enough beans and cups, so neither count falls below 0. The
// wash begins with the last cup: of 3 cups, 3 coffees leave none and set the time in seconds,
// while 2 coffees leave one and set nothing.
void UseBeansAndCups(const Call& call, Json& counts, int coffees) {
    const int cups = counts["mug"].AsInt() - coffees;
    counts.Set("bean", counts["bean"].AsInt() - coffees).Set("mug", cups);
    if (cups == 0) counts.Set("wash_start", call.Milliseconds() / 1000);
}

int PossibleCoffees(const Json& counts) { return std::min(counts["bean"].AsInt(), counts["mug"].AsInt()); }

void MakeCoffee(Call& call, Entrant& entrant) {
    Json& counts = entrant.score->counts;
    const bool isBought = call.Flag("cash");
    if (!isBought && PossibleCoffees(counts) < 1) return;
    // A bought coffee takes neither a bean nor a cup, so it can be had while every cup is dirty.
    if (isBought) Pay(call, RowsOfType(call, "buy_bean").at(0));
    else UseBeansAndCups(call, counts, 1);
    call.Answer("coffee", Make(call, *entrant.score, 1)[0]);
}

// The scarcer of the two decides: 7 beans and 10 cups make 7 coffees and leave 3 cups, so no wash
// begins.
void MakeAllCoffees(Call& call, Entrant& entrant) {
    const int coffees = PossibleCoffees(entrant.score->counts);
    if (coffees < 1) return;
    UseBeansAndCups(call, entrant.score->counts, coffees);
    call.Answer("coffee_list", Make(call, *entrant.score, coffees));
}

void AddPoured(Call& call, Entrant& entrant) {
    Score& score = *entrant.score;
    // With "game" at 3 the most is 30, so a score of 45 sent by the game adds 30.
    const std::int64_t most = score.counts["game"].AsLong() * LONGEST_POURING;
    const std::int64_t poured = std::min(call.Number("score"), most);
    score.Add(poured, call.now);
    Gains::Count(call, "points", poured);
    // This closes the pouring: the limit for a repeated call is 0 until another coffee brings a
    // game.
    score.counts.Set("game", 0);
}

// A coffee that wasn't made takes the place of the last one.
void SendOneCoffee(Call& call) {
    call.Answer("coffee", {});
    COFFEE.During(MakeCoffee)(call);
}

void SendAllCoffees(Call& call) {
    // The list stays empty when MakeAllCoffees returns early for want of beans or cups.
    call.Answer("coffee_list", Json::Array());
    COFFEE.During(MakeAllCoffees)(call);
}

// Beans and cups

void AddBeans(Call& call, Entrant& entrant) {
    Json& counts = entrant.score->counts;
    const std::int64_t added = std::clamp<std::int64_t>(call.Number("count"), 0, INT32_MAX);
    // The sum is made in 64 bits before it is limited, so it can't overflow, and the result still
    // fits the int that PossibleCoffees reads.
    counts.Set("bean", std::min<std::int64_t>(counts["bean"].AsLong() + added, INT32_MAX));
    Gains::Count(call, "beans", added);
}

void Wash(Call& call, Entrant& entrant) {
    Json& counts = entrant.score->counts;
    if (counts["mug"].AsInt() > 0) return;
    // These are the minutes still to wait: 90 minutes after "wash_start" it is 30, and from 120
    // minutes on it is 0 or less.
    const double minutes = WASH_MINUTES - (call.Milliseconds() / 1000.0 - counts["wash_start"].AsDouble()) / 60;
    if (minutes > 0) {  // else they are clean, also for whoever was still asked to pay
        if (!call.Flag("cash")) return;
        const auto prices = RowsOfType(call, "buy_wash");
        // As the prices are sorted, the first that suits has the smallest "condition" above the
        // minutes left. With 30 left, a row for 30 would be passed over for one for 60.
        const auto suits = [&](const Json& row) { return row["condition"].AsInt() > minutes; };
        const auto price = std::ranges::find_if(prices, suits);
        Pay(call, price == prices.end() ? prices.at(0) : *price);
    }
    counts.Set("mug", CUPS);
}

// This and the calls below use COFFEE while they are being built, so it has to be defined above
// them.
const Settlement COFFEE_LETTER{COFFEE.rounds, "coffee/reward", "POPUP_COFFEE_TITLE", COFFEE.PayByLetter()};

const Feature COFFEE_CALLS{{
    {"coffee", SendEntry},
    {"coffee/group", COFFEE.Group()},
    {"coffee/addbean", COFFEE.Earned(AddBeans)},
    {"coffee/makecoffee", SendOneCoffee},
    {"coffee/makecoffeeall", SendAllCoffees},
    {"coffee/addscore", COFFEE.Earned(AddPoured)},
    {"coffee/wash", COFFEE.During(Wash)},
    {"coffee/reward", COFFEE.Reward()},
    {"coffee/changenickname", Contest::ChangeNickname},
}};

}  // namespace

}  // namespace Local::CoffeeCave
