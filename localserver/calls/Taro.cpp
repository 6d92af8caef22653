// The daily cards: players draw one a day, by their own calendar, and five of them bring a last gift.

#include <algorithm>

#include "localserver/Call.h"
#include "localserver/Feature.h"
#include "localserver/Lot.h"
#include "localserver/RoundRecords.h"
#include "localserver/Rounds.h"
#include "localserver/Settlement.h"
#include "localserver/Tables.h"

namespace Local::Taro {

namespace {

constexpr Rounds::Rule ROUNDS{37, "taro_reward_time"};
constexpr int CARDS = 6;
constexpr int CARDS_FOR_THE_LAST_GIFT = 5;
constexpr const char* EVENT = "taro_info";         // a record
constexpr const char* CARD_SET = "taro_card_set";  // by the card's number

// Cards that were drawn by a clock that was ahead count as drawn just now, as the game takes them (StoredTimes.h). But
// while the clock stands in another round they keep their days, or else a day's card could be drawn again.
RoundRecords RecordsOf(Call& call) {
    RoundRecords own(call, ROUNDS, {EVENT, CARD_SET});
    if (!Rounds::IsRunning(call, ROUNDS)) return own;
    for (auto [id, card] : own.Collection(CARD_SET).Members())
        if (DateOf(card["received_date"]) > call.now)
            own.Write(CARD_SET, id, card.Set("received_date", call.now.ToText()));
    return own;
}

// The game keeps the cards that it isn't sent, so a new round sends all of them, after the record with the time zone.
void SendCards(Call& call) {
    RoundRecords own = RecordsOf(call);
    if (own.MayBegin()) {
        own.Begin();
        Json record = Json::Object().Set("user_id", call.Caller().userId).Set("race_id", call.Number("race_id"));
        record.Set("taro_final_reward", "").Set("created", call.now.ToText());
        record.Set("time_zone",
                   std::clamp<std::int64_t>(call.Has("tz_offset") ? call.Number("tz_offset") : 0, -12, 14));
        own.Write(EVENT, record);
        for (int card = 1; card <= CARDS; ++card)
            own.Write(CARD_SET, std::to_string(card), Json::Object().Set("id", card).Set("received_date", ""));
    }
    call.Answer(EVENT, own.Record(EVENT));
    if (own) call.Answer(CARD_SET, own.Collection(CARD_SET));
}

std::vector<Json> RowsOfType(const Call& call, std::string_view type) {
    std::vector<Json> rows;
    for (const Json row : call.tables.Rows("taro_item").Items())
        if (row["reward_type"].View() == type) rows.push_back(row);
    return rows;
}

DateTime DayOf(const Json& event, DateTime utc) { return utc.AddHours(event["time_zone"].AsDouble()).Date(); }

// The day's second call asks for the same card again.
void DrawCard(Call& call) {
    const RoundRecords own = RecordsOf(call);
    const Json event = own.Record(EVENT), cards = own.Collection(CARD_SET);
    const auto receivedOn = [&](const Json& row) {
        return DateTime::Parse(cards[row["card_id"].View()]["received_date"].View());
    };
    auto deck = RowsOfType(call, "card");
    const auto drawn = std::ranges::find_if(deck, [&](const Json& row) {
        const auto date = receivedOn(row);
        return date && DayOf(event, *date) == DayOf(event, call.now);
    });
    Json card = drawn == deck.end() ? Json() : *drawn;
    const bool isFirst = !card && event && Rounds::IsRunning(call, ROUNDS);
    if (isFirst) {
        std::erase_if(deck, receivedOn);
        card = DrawByWeight(call.random, deck, "weight");
        if (card)
            own.Write(CARD_SET, card["card_id"].View(),
                      Json::Object().Set("id", card["card_id"]).Set("received_date", call.now.ToText()));
    }
    if (event && card) call.Reward(card["item_ids"].View(), isFirst);
    own.AnswerIfPresent();
}

bool IsLastGiftDue(const RoundRecords& own) {
    const Json event = own.Record(EVENT);
    int cards = 0;
    for (const auto& [id, card] : own.Collection(CARD_SET).Members()) cards += !card["received_date"].View().empty();
    return event && event["taro_final_reward"].View().empty() && cards >= CARDS_FOR_THE_LAST_GIFT;
}

std::string DrawLastGift(Call& call, const RoundRecords& own) {
    const Json gift = DrawByWeight(call.random, RowsOfType(call, "final"), "weight")["item_ids"];
    own.Write(EVENT, own.Record(EVENT).Set("taro_final_reward", gift));
    return gift.AsText();
}

// The game may have kept a claim since the day after the round.
void ClaimLastGift(Call& call) {
    const RoundRecords own = RecordsOf(call);
    const auto round = Rounds::MeantBy(call, ROUNDS);
    const bool isInTime = round && round->begins <= call.now && (call.now <= round->closes || call.Has("kept"));
    const bool isFirst = isInTime && IsLastGiftDue(own);
    if (isFirst) DrawLastGift(call, own);
    call.Reward(own.Record(EVENT)["taro_final_reward"].View(), isFirst, "taro/final");
    own.AnswerIfPresent();
}

Settlement::Gifts PayByLetter(Call& call, const Round& round) {
    const RoundRecords own(call, ROUNDS, {EVENT, CARD_SET}, round.number);
    if (!IsLastGiftDue(own)) return {};
    return {{DrawLastGift(call, own), "TARO_LETTER"}};
}

const Settlement LETTER{ROUNDS, "taro/getfinalreward", "POPUP_TARO_TITLE", PayByLetter};

const Feature TARO_CALLS{{
    {"taro", SendCards},
    {"taro/drawcard", DrawCard},
    {"taro/getfinalreward", ClaimLastGift},
}};

}  // namespace

}  // namespace Local::Taro
