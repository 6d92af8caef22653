#include <algorithm>

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/statics/LanguageV3.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/messages/PushMsg.h"
#include "data/statics/texts/Language.h"
#include "engine/Log.h"
#include "engine/values/Text.h"
#include "events/EventBase.h"
#include "server/Server.h"
#include "storage/ELOCAL_DATA_KEY.h"

// Notifications for those whom the player has overtaken in a ranking

namespace EventHelper {

namespace {

using LastPushes = OrderedMap<std::string, std::string>;  // the server's time, by the receiver's user id
using PushRows = std::vector<std::shared_ptr<ServerStatics::PushMsg>>;

int HoursOf(std::string_view time) { return ExtensionMethod::IntValue(time.substr(0, time.find(':'))); }

// "ko" for "Korean".
std::string LanguageKeyOf(const std::string& language) {
    const Statics& statics = Statics::Instance();
    if (const auto row = statics.language.Get(language)) return row->country_key;
    const auto row =
        RowFilter::First(statics.language_v3, [&](const auto& one) { return one.country_name == language; });
    return row ? row->country_key : "";
}

// Null when there is no text in their language, or it is night where they live.
const ServerStatics::PushMsg* PushFor(const PushUserData& user, OverRankPush kind, const PushRows& rows) {
    const std::string language = LanguageKeyOf(user.language);
    const auto row = std::ranges::find_if(
        rows, [&](const auto& one) { return one->language == language && one->type == int(kind); });
    if (row == rows.end()) return nullptr;

    const auto night = Text::Split((*row)->limit_time, '~');
    const int hour = ServerModel::Instance().serverTime().AddHours(HoursOf(user.tz)).Hour();
    return night.size() == 2 && hour < HoursOf(night[0]) && hour > HoursOf(night[1]) ? row->get() : nullptr;
}

}  // namespace

// 0: nobody is told that they were overtaken
static constexpr Setting COMPETITION_PUSH_ENABLE{"competition_push_enable", 1};

void EventBase::CheckAndSendPushMsgOverRank(const std::vector<PushUserData>& sortedUsers, int myRank, int prevRank) {
    const Statics& statics = Statics::Instance();
    if (COMPETITION_PUSH_ENABLE() == 0) return;
    const int lastRank = std::min(prevRank, int(sortedUsers.size()));
    if (myRank < 1 || myRank >= lastRank) return;
    const PushRows rows =
        RowFilter::Where(statics.push_msg, [this](const auto& row) { return row.permanent_id == EventId(); });
    if (rows.empty()) return;

    const int coolTime = std::ranges::min(rows, {}, &ServerStatics::PushMsg::type)->cool_time;
    auto lastPushes = ELOCAL_DATA_KEY::RANKING_PUSH_MSG_SEND.Of(EventId()).Get();
    Json calls = Json::Array();
    for (int rank = myRank + 1; rank <= lastRank; ++rank) {
        const PushUserData& user = sortedUsers[rank - 1];
        if (user.score == sortedUsers[myRank - 1].score) continue;
        if (lastPushes.Has(user.userId) && !IsPushMsgSendable(lastPushes.Get(user.userId), coolTime)) continue;
        const std::int64_t receiver = ExtensionMethod::LongValue(user.userId);
        if (receiver <= 0) {
            Log::Warning("parlo 유저가 아닙니다!");
        } else if (const auto* push = PushFor(user, rank == 2 ? topRankPush() : defaultRankPush(), rows)) {
            calls.Add(Server::Instance().push_send({}, receiver, push->id, true));
            lastPushes.Set(user.userId, ServerModel::Instance().serverTime().ToText());
        }
    }
    if (calls.Count() == 0) return;
    Server::Instance().batch({}, calls);
    ELOCAL_DATA_KEY::RANKING_PUSH_MSG_SEND.Of(EventId()).Set(lastPushes);
}

bool EventBase::IsPushMsgSendable(std::string_view lastTime, int coolTimeMinutes) {
    const TimeSpan since = ServerModel::Instance().serverTime() - DateTime::Parse(lastTime).value_or(DateTime());
    return since < TimeSpan() || since.TotalMinutes() > coolTimeMinutes;  // the clock may have been set back
}

void EventBase::ResetPushCache() { ELOCAL_DATA_KEY::RANKING_PUSH_MSG_SEND.Of(EventId()).Forget(); }

}  // namespace EventHelper
