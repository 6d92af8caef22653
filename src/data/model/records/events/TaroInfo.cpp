#include "data/model/records/events/TaroInfo.h"

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"
#include "data/model/ServerModel.h"
#include "engine/Log.h"
#include "engine/values/Text.h"

static const ReplyKey TARO_INFO("taro_info", &QorServerModel::taro_info);
static const ReplyKey TARO_CARD_SET("taro_card_set", &QorServerModel::taro_card_set);

namespace ServerDatas {

void TaroInfo::Describe(Fields& field) { FIELDS(field, user_id, race_id, taro_final_reward, time_zone, created); }

void TaroCard::Describe(Fields& field) {
    FIELDS(field, id, received_date);
    field("_date", _date, Fields::ONLY_CACHED);
}

bool TaroCard::IsReceived() const { return !ExtensionMethod::IsNullOrEmpty(received_date); }

void TaroCard::DecodeFromCustomData(const Json&) {
    if (!IsReceived()) return;
    const auto received = DateTime::Parse(received_date);
    if (!received) return Log::Warning(Text::Format("The daily card {0} has no day: bad \"received_date\"", id));
    const auto& player = ServerModel::Instance().taro_info;
    _date = received->AddHours(player ? ExtensionMethod::IntValue(player->time_zone) : 0).Date();
}

}  // namespace ServerDatas
