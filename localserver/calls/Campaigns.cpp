// Campaigns (the table "events") and the prizes that are drawn in them ("event_gifts").
//
// A campaign pays each player "max_count" times, and "limit_per_day" times a day; with neither, once. What it pays
// comes from its row, whatever the game asks for.

#include <algorithm>

#include "engine/values/Text.h"
#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Feature.h"
#include "localserver/Inbox.h"
#include "localserver/Lot.h"
#include "localserver/Tables.h"

namespace Local {

namespace {

constexpr int ONE_PLUS_ONE = 101, REACH_STAGE = 701, CLEAR_STAGES = 702, UNCONDITIONAL = 712;  // "condition_type"
constexpr int PRIZE_BY_POST = 1503;  // the kind of message that asks the winner for their address
constexpr const char* DRAWN = "event_gifts";

std::string GoodsOf(const Json& row) {
    const std::string goods = row["item_ids"].AsText();
    return goods == "NONE" ? "" : goods;
}

// Campaigns

// As the game has them: a live event may have one for each of its rounds.
Json Campaigns(const Call& call) { return call.tables.RowsAt("events", call.now); }

// Its dates are those of the player's zone, which the game knows and the server doesn't.
bool IsRunning(const Call& call, const Json& campaign) {
    const auto start = DateTime::Parse(campaign["start"].View()), end = DateTime::Parse(campaign["ui_out"].View());
    return campaign["enabled"].AsInt() != 0 && start && end && start->AddDays(-1) <= call.now &&
           call.now <= end->AddDays(1);
}

int ClaimsToday(const Call& call, const Json& entry) {
    return entry["day"].AsText() == call.Today() ? entry["count_of_day"].AsInt() : 0;
}

bool IsUsedUp(Call& call, const Json& campaign) {
    const Json entry = call.Caller().Record("user_event_set", campaign["campaign"].View());
    const int total = campaign["max_count"].AsInt(), daily = campaign["limit_per_day"].AsInt();
    if (total == 0 && daily == 0) return entry && campaign["condition_type"].AsInt() != ONE_PLUS_ONE;
    return (total > 0 && entry["count"].AsInt() >= total) || (daily > 0 && ClaimsToday(call, entry) >= daily);
}

void SendOpenCampaigns(Call& call) {
    Json open = Json::Array();
    for (const Json campaign : Campaigns(call).Items())
        if (campaign["enabled"].AsInt() != 0 && !IsUsedUp(call, campaign))
            open.Add(Json::Object().Set("campaign", campaign["campaign"].AsText()));
    call.Answer("event_campaign_list", open);
    call.AnswerWith("event_progress_set");
}

Json OpenCampaign(Call& call) {
    const std::string name = call.Text("campaign");
    for (const Json campaign : Campaigns(call).Items())
        if (campaign["campaign"].View() == name && IsRunning(call, campaign) && !IsUsedUp(call, campaign))
            return campaign;
    throw Refusal{Refusal::NOT_ALLOWED, "the campaign is not open"};
}

void CountStagesFromHere(Call& call, const Json& campaign) {
    const std::string name = campaign["campaign"].AsText();
    Json progress = Json::Object().Set("user_id", call.Caller().userId).Set("campaign", name).Set("state", 1);
    progress.Set("data", call.Caller().Stage(call.tables) + campaign["condition_val"].AsInt())
        .Set("updated", call.now.ToText());
    call.Put("event_progress_set", name, progress);
}

void StartCampaign(Call& call) {
    const Json campaign = OpenCampaign(call);
    if (call.Caller().Record("event_progress_set", call.Text("campaign"))) call.AnswerWith("event_progress_set");
    else CountStagesFromHere(call, campaign);
}

bool IsEarned(Call& call, const Json& campaign) {
    const int condition = campaign["condition_type"].AsInt();
    if (condition == REACH_STAGE) return call.Caller().Stage(call.tables) >= campaign["condition_val"].AsInt();
    if (condition != CLEAR_STAGES) return condition == UNCONDITIONAL || condition == ONE_PLUS_ONE;
    const Json progress = call.Caller().Record("event_progress_set", campaign["campaign"].View());
    return progress && call.Caller().Stage(call.tables) >= progress["data"].AsInt();
}

// Books one claim, and gives the campaign's row.
Json Claim(Call& call, bool isDraw) {
    const Json campaign = OpenCampaign(call);
    if (!IsEarned(call, campaign) || isDraw != (GoodsOf(campaign) == DRAWN))
        throw Refusal{Refusal::NOT_ALLOWED, "the campaign owes no such reward"};
    if (campaign["condition_type"].AsInt() == CLEAR_STAGES) CountStagesFromHere(call, campaign);

    const std::string name = call.Text("campaign");
    Json entry = call.Caller().Record("user_event_set", name);
    if (!entry)
        entry =
            Json::Object().Set("user_id", call.Caller().userId).Set("campaign", name).Set("created", call.now.ToText());
    entry.Set("count", entry["count"].AsInt() + 1).Set("count_of_day", ClaimsToday(call, entry) + 1);
    call.Put("user_event_set", name, entry.Set("day", call.Today()));
    return campaign;
}

// The second of a one-plus-one has come with the purchase; here it is only counted.
void ClaimGoods(Call& call) {
    const Json campaign = Claim(call, false);
    if (campaign["condition_type"].AsInt() != ONE_PLUS_ONE) call.Grant(GoodsOf(campaign));
}

// Prizes

int CountWins(Call& call, const Json& gift, const std::string& since) {
    return std::stoi(*call.database.First("SELECT COUNT(*) FROM prizes WHERE code = ? AND created >= ?",
                                          {gift["code"].AsText(), since}));
}

// A budget of 0 has no end.
bool IsInStock(Call& call, const Json& gift) {
    const int total = gift["budget"].AsInt(), daily = gift["budget_per_day"].AsInt();
    const auto expiry = DateTime::Parse(gift["expire_at"].View());
    return gift["enabled"].AsInt() != 0 && (!expiry || call.now <= *expiry) &&
           (total == 0 || CountWins(call, gift, "") < total) &&
           (daily == 0 || CountWins(call, gift, call.Today()) < daily);
}

Json Draw(Call& call, const std::string& campaign) {
    std::vector<Json> stock;
    for (const Json gift : call.tables.Rows("event_gifts").Items())
        if (gift["campaign"].AsText() == campaign && IsInStock(call, gift)) stock.push_back(gift);
    if (const Json gift = DrawByWeight(call.random, stock, "weight")) return gift;
    throw Refusal{Refusal::NOT_ALLOWED, "the campaign has no prize left"};
}

void SendPrizes(Call& call) {
    Json prizes = Json::Array();
    const std::string user = call.Caller().userId, campaign = call.Text("campaign");
    for (const auto& row : call.database.Run(
             "SELECT id, code, created, updated FROM prizes WHERE user_id = ? AND campaign = ? ORDER BY id DESC",
             {user, campaign})) {
        Json prize = Json::Object().Set("id", row[0]).Set("user_id", user).Set("gift_code", row[1]).Set("amount", 1);
        prizes.Add(prize.Set("campaign", campaign).Set("created", row[2]).Set("updated", row[3]));
    }
    call.Answer("user_event_gift_list", prizes);
}

// What comes by post always takes a message, since that is where the winner gives their address.
void ClaimPrize(Call& call, bool byMessage) {
    const Json campaign = Claim(call, true);
    const std::string name = call.Text("campaign");
    const Json gift = Draw(call, name);
    const auto id = call.database.First(
        "INSERT INTO prizes (user_id, campaign, code, created, updated) VALUES (?1, ?2, ?3, ?4, ?4) RETURNING id",
        {call.Caller().userId, name, gift["code"].AsText(), call.now.ToText()});
    SendPrizes(call);

    const bool byPost = gift["private_info"].AsInt() != 0;
    if (!byPost && !byMessage) return call.Grant(GoodsOf(gift));
    Json message = Json::Object().Set("m_type", byPost ? PRIZE_BY_POST : campaign["msg_type"].AsInt());
    message.Set("campaign", name).Set("gift_code", gift["code"].AsText()).Set("user_event_gift_id", *id);
    Inbox::Deliver(call, message.Set("item_ids", GoodsOf(gift)).Set("msg_text", gift["msg_name"].AsText()));
}

void KeepAddress(Call& call) {
    const auto kept = call.database.First(
        "UPDATE prizes SET address = ?, updated = ? WHERE id = ? AND user_id = ? AND code = ? RETURNING id",
        {call.Text("data"), call.now.ToText(), call.Number("user_event_gift_id"), call.Caller().userId,
         call.Text("gift_code")});
    if (!kept) throw Refusal{Refusal::NOT_ALLOWED, "the player has not won this prize"};
}

void SendPrizeCounts(Call& call) {
    Json counts = Json::Object();
    for (const std::string& campaign : call.List("campaign"))
        for (const auto& row : call.database.Run(
                 "SELECT code, COUNT(*), COUNT(DISTINCT user_id) FROM prizes WHERE campaign = ? GROUP BY code",
                 {campaign})) {
            Json count = Json::Object().Set("code", row[0]).Set("campaign", campaign).Set("amount", row[1]);
            const int budget = call.tables.Row("event_gifts", "code", row[0])["budget"].AsInt();
            counts.Set(row[0], count.Set("user_cnt", row[2]).Set("budget", budget));
        }
    call.Answer("event_gift_stat_set", counts);
}

// What was won still counts against the stock.
void ForgetWinner(Call& call, const Player& deleted) {
    call.database.Run("UPDATE prizes SET address = '', user_id = '' WHERE user_id = ?", {deleted.userId});
}

const Feature CAMPAIGNS{{
                            {"event/campaign", SendOpenCampaigns},
                            {"event/user/event", Read("user_event_set")},
                            {"event/update/event/progress", StartCampaign},
                            {"event/update", ClaimGoods},
                            {"eventgift/complete", [](Call& call) { ClaimPrize(call, false); }},
                            {"eventgift/msg", [](Call& call) { ClaimPrize(call, true); }},
                            {"eventgift/user/gift", SendPrizes},
                            {"eventgift/update", KeepAddress},
                            {"eventgift/stat", SendPrizeCounts, Feature::ANYBODY},
                        },
                        R"(
    CREATE TABLE IF NOT EXISTS prizes (
        id INTEGER PRIMARY KEY, user_id TEXT NOT NULL, campaign TEXT NOT NULL, code TEXT NOT NULL,
        created TEXT NOT NULL, updated TEXT NOT NULL, address TEXT NOT NULL DEFAULT '');
)",
                        {.forget = ForgetWinner}};

}  // namespace

}  // namespace Local
