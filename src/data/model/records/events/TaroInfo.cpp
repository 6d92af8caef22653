/*
 * Keeps the daily cards and works out the day of each. CardClock shifts server times into the
 * cards' time zone; the present time and the last card's time both go through it, so that OnceADay
 * gets two times of the same zone.
 */
#include "data/model/records/events/TaroInfo.h"

#include "account/QorVXP.h"
#include "core/ExtensionMethod.h"
#include "data/OnceADay.h"
#include "data/model/ReplyKey.h"
#include "data/model/ServerModel.h"
#include "engine/Log.h"
#include "engine/values/Text.h"

static const ReplyKey TARO_INFO("taro_info", &QorServerModel::taro_info);
static const ReplyKey TARO_CARD_SET("taro_card_set", &QorServerModel::taro_card_set);

namespace ServerDatas {

void TaroInfo::Describe(Fields& field) { FIELDS(field, user_id, race_id, taro_final_reward, time_zone, created); }

// Hours to add to server time; the global offset serves while there is no taro_info.
static int ZoneOfCards() {
    const auto& player = ServerModel::Instance().taro_info;
    return player ? ExtensionMethod::IntValue(player->time_zone) : QorVXP::GLOBAL_TIME_OFFSET();
}

DateTime CardClock::Now() { return At(ServerTime::Now()).Plain(); }
// With an offset of 9, 20:00 server time is 05:00 on the next day, and the card counts for that
// day.
CardTime CardClock::At(ServerTime time) { return CardTime(time.Plain().AddHours(ZoneOfCards())); }

void TaroCard::Describe(Fields& field) {
    FIELDS(field, id, received_date);
    field("_date", _date, Fields::ONLY_CACHED);
}

bool TaroCard::IsReceived() const { return !ExtensionMethod::IsNullOrEmpty(received_date); }

// Works out _date from received_date, which must be filled before. A card that isn't received or
// has a bad date keeps the _date it had.
void TaroCard::DecodeFromCustomData(const Json&) {
    if (!IsReceived()) return;
    const auto received = ServerTime::Parse(received_date);
    if (!received) return Log::Warning(Text::Format("The daily card {0} has no day: bad \"received_date\"", id));
    _date = CardClock::At(*received).Date().Plain();
}

// The card of the day

static std::optional<OnceADay::Last> FindLastCard() {
    std::optional<OnceADay::Last> last;
    // Cards without a readable date are passed over; if no card has one, the result is empty.
    for (const auto& [id, card] : ServerModel::Instance().taro_card_set)
        if (const auto received = ServerTime::Parse(card->received_date)) {
            const DateTime time = CardClock::At(*received).Plain();
            if (!last || time > last->time) last = {time};
        }
    return last;
}

static void SetCardsBack(DateTime) {
    const ServerTime now = ServerTime::Now();
    for (const auto& [id, card] : ServerModel::Instance().taro_card_set) {
        // An empty optional compares as less than any time, so just the cards dated after now go
        // on.
        if (ServerTime::Parse(card->received_date) <= now) continue;  // or it was never received
        card->received_date = now.ToText();
        // _date still comes from the old received_date and has to be worked out again.
        card->DecodeFromCustomData({});
    }
}

static const OnceADay CARD("taro_card_set", CardClock::Now, OnceADay::Record{FindLastCard, SetCardsBack});

}  // namespace ServerDatas
