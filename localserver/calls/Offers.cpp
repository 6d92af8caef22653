// The cash shop's daily cash and targeted offers, and what the other offers give without a purchase. Which offer suits
// a player is the game's choice; the server keeps what they hold, and gives each gift once. Whoever asks for it again
// has missed the reply, and gets their goods as they are.

#include <algorithm>

#include "engine/values/Text.h"
#include "localserver/Call.h"
#include "localserver/Feature.h"
#include "localserver/Purchases.h"
#include "localserver/Rounds.h"
#include "localserver/Tables.h"

namespace Local {

namespace {

constexpr int DEFAULT_DAILY_CASH = 40;
constexpr int FREE_PAYMENT_TYPE = 4;
constexpr int JUKEBOX_EVENT = 15, SEASON_OFFER_EVENT = 44;
constexpr int EARLIEST_ZONE_HOURS = 14;  // these calls don't tell the player's zone
constexpr const char* HELD_OFFERS = "cashshop_targeted_offer_set";

void Require(bool isAllowed, const char* otherwise) {
    if (!isAllowed) throw Refusal{Refusal::NOT_ALLOWED, otherwise};
}

void GrantCash(Call& call, std::int64_t count) {
    if (count > 0) call.Grant(Goods{.type = Goods::CASH, .count = count});
}

bool IsRunning(const Call& call, int eventId, std::int64_t number) {
    const auto round = Rounds::Named(call, {eventId}, number);
    return round && round->IsRunning(call.now);
}

// The daily cash

void TakeDailyCash(Call& call) {
    Json info = call.Caller().Collection("cashshop_info");
    if (DateOf(info["free_cash_received_date"]).Date() == call.now.Date()) {
        call.AnswerWithGoods();
        return call.AnswerWith("cashshop_info");
    }
    const Json amount = call.tables.Setting("cashshop_daily_cash");
    GrantCash(call, amount ? amount.AsLong() : DEFAULT_DAILY_CASH);

    const std::string now = call.now.ToText();
    if (!info.Has("created")) info.Set("user_id", call.Caller().userId).Set("created", now);
    call.Put("cashshop_info", info.Set("free_cash_received_date", now).Set("updated", now));
}

// Targeted offers

// An offer lasts for its event_time, "72:00:00" or "90" seconds, and no longer than to its end_date.
DateTime EndOfOffer(const Json& row, DateTime given) {
    double seconds = 0;
    for (const std::string& part : Text::Split(row["event_time"].View(), ':'))
        seconds = seconds * 60 + Text::ParseInt(part).value_or(0);
    const DateTime end = given.AddSeconds(seconds);
    const auto latest = DateTime::Parse(row["end_date"].View());
    return latest ? std::min(end, latest->AddHours(EARLIEST_ZONE_HOURS)) : end;
}

// An offer is held beyond its end for respawn_time seconds. So long the game makes no other of its group.
void DropSpentOffers(Call& call) {
    for (const auto& [id, offer] : call.Caller().Collection(HELD_OFFERS).Members()) {
        const Json row = call.tables.Row("targeted_offer", "id", id);
        if (!row || call.now > EndOfOffer(row, DateOf(offer["created"])).AddSeconds(row["respawn_time"].AsDouble()))
            call.Caller().Remove(HELD_OFFERS, id);
    }
}

void SendCashShop(Call& call) {
    DropSpentOffers(call);
    call.AnswerWith("cashshop_info");
    call.AnswerWith(HELD_OFFERS);
}

// One that they hold already stays as it is.
void AddTargetedOffer(Call& call) {
    const std::string id = Text::From(call.Number("offer_id")), now = call.now.ToText();
    const Json row = call.tables.Row("targeted_offer", "id", id);
    Require(row && row["payment_id_aos"].AsInt() > 0, "there is no such offer");
    DropSpentOffers(call);

    Json offer = call.Caller().Record(HELD_OFFERS, id);
    if (!offer) {
        offer.Set("user_id", call.Caller().userId).Set("offer_id", id).Set("is_received", false);
        offer.Set("created", now).Set("updated", now);
    }
    call.Put(HELD_OFFERS, id, offer);
}

void OpenTargetedOffer(Call& call) {
    const std::string id = Text::From(call.Number("offer_id"));
    const Json row = call.tables.Row("targeted_offer", "id", id);
    Json offer = call.Caller().Record(HELD_OFFERS, id);
    Require(row && offer, "the player doesn't hold this offer");
    Require(call.now <= EndOfOffer(row, DateOf(offer["created"])), "the offer has ended");
    if (!offer["is_received"].AsBool()) GrantCash(call, row["open_cash"].AsLong());
    call.AnswerWithGoods();
    call.Put(HELD_OFFERS, id, offer.Set("is_received", true).Set("updated", call.now.ToText()));
}

// A special offer that costs nothing

// It counts as a purchase. Unless its row allows more, it is given once.
void TakeFreeOffer(Call& call) {
    const std::string id = Text::From(call.Number("item_id"));
    const Json payment = call.tables.Row("payment", "id", id);
    Require(payment["type"].AsInt() == FREE_PAYMENT_TYPE, "this product isn't free");
    if (Purchases::CountTowardsLimit(call, payment) < std::max(1, payment["max_pay_count"].AsInt())) {
        call.Grant(Purchases::GoodsOf(call, payment));
        Purchases::Note(call, id);
    }
    call.AnswerWithGoods();
    call.AnswerWith(Purchases::COLLECTION);
}

// The jukebox: part 1 is a gift, 2 and 3 are bought, and 4 stands for putting them together

constexpr const char* JUKEBOXES = "jukebox_set";  // by season; only what was not bought

Json JukeboxOffer(const Call& call, std::int64_t season) {
    for (const Json row : call.tables.RowsAt("msg_special_offer", call.now).Items())
        if (row["season"].AsLong() == season) return row;
    throw Refusal{Refusal::NOT_ALLOWED, "this season has no jukebox"};
}

// As the game reads it.
Json JukeboxOf(Call& call, std::int64_t season) {
    const Json kept = call.Caller().Record(JUKEBOXES, Text::From(season));
    const auto products = Text::Split(Text::Split(JukeboxOffer(call, season)["payment_id"].View(), '/')[0], ',');
    const auto round = Rounds::Named(call, {JUKEBOX_EVENT}, season);
    const DateTime start = round ? round->begins : DateTime();
    std::vector<std::string> parts;
    if (kept) parts.push_back("1");
    for (size_t index = 0; index < std::min<size_t>(2, products.size()); ++index)
        if (kept.Has("end_date") || Purchases::CountSince(call, products[index], start))
            parts.push_back(Text::From(int(index) + 2));
    if (kept.Has("end_date")) parts.push_back("4");

    Json jukebox = Json::Object().Set("season", season).Set("seqs", Text::Join(parts, ","));
    for (const auto& [key, date] : kept.Members()) jukebox.Set(key, date);
    return jukebox;
}

void SendJukebox(Call& call) {
    call.Answer("jukebox", JukeboxOf(call, call.Number("season")));
    call.AnswerWithGoods();
}

void TakeJukeboxPart(Call& call) {
    const std::int64_t season = call.Number("season"), part = call.Number("seq");
    const Json offer = JukeboxOffer(call, season);
    Require(part == 1 || part == 4, "this part has to be bought");
    const std::string parts = JukeboxOf(call, season)["seqs"].AsText();
    if (Text::Contains(parts, Text::From(part))) return SendJukebox(call);
    Require(IsRunning(call, JUKEBOX_EVENT, season), "the season isn't running");

    Json kept = Json::Object().Set("last_recv_date", call.now.ToText());
    if (part == 1) {
        call.Grant(offer["free_item_ids"].View());
    } else {
        Require(parts == "1,2,3", "the jukebox can't be put together");
        kept.Set("end_date", call.now.AddDays(offer["daily_reward_times"].AsDouble()).ToText());
    }
    call.Caller().Write(JUKEBOXES, Text::From(season), kept);
    SendJukebox(call);
}

// The free steps of a season offer

constexpr const char* TAKEN_STEPS = "season_offer_step_set";  // by "race:offer"

std::vector<Json> FreeStepsOf(const Call& call, std::int64_t race) {
    std::vector<Json> steps;
    for (const Json row : call.tables.RowsAt("season_offer", call.now).Items())
        if (row["condition_val"].AsLong() == race && row["payment_id_aos"].AsInt() < 0) steps.push_back(row);
    return steps;
}

std::string KeyOfStep(const Json& step) { return step["condition_val"].AsText() + ":" + step["offer_id"].AsText(); }

// Also those that are not taken, since the game may still have the last race's records.
void SendSeasonOffer(Call& call) {
    Json records = Json::Object();
    for (const Json& step : FreeStepsOf(call, call.Number("race_id"))) {
        const bool isTaken = bool(call.Caller().Record(TAKEN_STEPS, KeyOfStep(step)));
        records.Set(step["offer_id"].View(), Json::Object().Set("id", step["offer_id"]).Set("purchased", isTaken));
    }
    call.Answer("offer_reward_set", records);
    call.AnswerWithGoods();
}

void TakeSeasonOfferStep(Call& call) {
    const std::int64_t race = call.Number("race_id"), offerId = call.Number("offer_id");
    const auto steps = FreeStepsOf(call, race);
    const auto step = std::ranges::find(steps, offerId, [](const Json& row) { return row["offer_id"].AsLong(); });
    Require(step != steps.end(), "there is no such free step");
    if (call.Caller().Record(TAKEN_STEPS, KeyOfStep(*step))) return SendSeasonOffer(call);
    Require(IsRunning(call, SEASON_OFFER_EVENT, race), "the offer isn't running");

    call.Grant((*step)["item_ids"].View());
    call.Caller().Write(TAKEN_STEPS, KeyOfStep(*step), Json::Object().Set("created", call.now.ToText()));
    SendSeasonOffer(call);
}

const Feature OFFERS{{
    {"cashshop", SendCashShop},
    {"cashshop/getdailycash", TakeDailyCash},
    {"cashshop/addtargetedofferinfo", AddTargetedOffer},
    {"cashshop/gettargetedoffercash", OpenTargetedOffer},
    {"wpayment/freeoffer", TakeFreeOffer},
    {"wpayment/jukebox", SendJukebox},
    {"wpayment/installjukebox", TakeJukeboxPart},
    {"seasonoffer", SendSeasonOffer},
    {"seasonoffer/reward", TakeSeasonOfferStep},
}};

}  // namespace

}  // namespace Local
