#include "data/model/records/events/TaroInfo.h"

#include "account/QorVXP.h"
#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"
#include "data/model/ServerModel.h"
#include "engine/Log.h"
#include "engine/values/Text.h"

static const ReplyKey TARO_INFO("taro_info", &QorServerModel::taro_info);
static const ReplyKey TARO_CARD_SET("taro_card_set", &QorServerModel::taro_card_set);

namespace ServerDatas {

void TaroInfo::Describe(Fields& field) { FIELDS(field, user_id, race_id, taro_final_reward, time_zone, created); }

static int ZoneOfCards() {
    const auto& player = ServerModel::Instance().taro_info;
    return player ? ExtensionMethod::IntValue(player->time_zone) : QorVXP::GLOBAL_TIME_OFFSET();
}

DateTime CardClock::Now() { return At(ServerTime::Now()).Plain(); }
CardTime CardClock::At(ServerTime time) { return CardTime(time.Plain().AddHours(ZoneOfCards())); }

void TaroCard::Describe(Fields& field) {
    FIELDS(field, id, received_date);
    field("_date", _date, Fields::ONLY_CACHED);
}

bool TaroCard::IsReceived() const { return !ExtensionMethod::IsNullOrEmpty(received_date); }

void TaroCard::DecodeFromCustomData(const Json&) {
    if (!IsReceived()) return;
    const auto received = ServerTime::Parse(received_date);
    if (!received) return Log::Warning(Text::Format("The daily card {0} has no day: bad \"received_date\"", id));
    _date = CardClock::At(*received).Date().Plain();
}

}  // namespace ServerDatas
