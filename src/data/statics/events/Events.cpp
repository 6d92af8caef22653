/*
 * Registers the events table and answers which campaigns run now and what they give. A campaign is
 * listed when its enabled flag, the client's version and market, and its time window all agree,
 * with the window measured against localServerTime(). Rewards stay text in item_ids until
 * GetItemRewards splits them, which it does anew at each call.
 */
#include "data/statics/events/Events.h"

#include "core/ExtensionMethod.h"
#include "core/platform/QORCommon.h"
#include "data/model/ServerModel.h"
#include "data/model/records/events/EventProgress.h"
#include "data/statics/RowFilter.h"
#include "data/statics/RowTime.h"
#include "data/statics/Statics.h"
#include "data/statics/TableReader.h"
#include "engine/values/Text.h"

static const bool readsEvents = TableReader::Add("events", &StaticTables::events);

namespace ServerStatics {

void Events::Describe(Fields& field) {
    FIELDS(field, id, campaign, enabled, market, condition_type, condition_val, msg_type, reward_type_name, title,
           msg_name, limit_per_day, item_ids, max_count, start, ui_out, end, min_version, max_version);
}

void Events::DecodeFromCustomData(const Json&) {
    title = Text::Replace(title, "\\n", "\n");
    msg_name = Text::Replace(msg_name, "\\n", "\n");
}

void Events::ItemReward::Update(std::string_view text) {
    const auto parts = Text::Split(text, ':');
    // Three parts are required: "3:20001:1" gives type 3, which is GIFT_BOX_01, subtype 20001 and
    // quantity 1. Anything else returns before a field is touched.
    if (parts.size() != 3) return;
    // The enum has int beneath it, so a number without a name of its own survives the cast
    // unchanged.
    rewardType = ERewardType(ExtensionMethod::IntValue(parts[0]));
    rewardSubType = ExtensionMethod::IntValue(parts[1]);
    rewardQuantity = ExtensionMethod::IntValue(parts[2]);
}

std::shared_ptr<Events> Events::GetById(int eventId) { return Statics::Instance().events.Get(eventId); }

std::shared_ptr<Events> Events::GetByCampaign(std::string_view name) {
    return RowFilter::First(Statics::Instance().events, [&](const Events& event) { return event.campaign == name; });
}

Events::List Events::GetEnabledEvents() {
    return RowFilter::Where(Statics::Instance().events, [](const Events& event) {
        return event.isEnabled() && event.isAllowed() && !event.isExpired_uiOut();
    });
}

Events::List Events::GetEnabledEventList(int condition, bool eventEndTimeByUiOut) {
    return RowFilter::Where(Statics::Instance().events, [&](const Events& event) {
        // The flag chooses the closing date. If ui_out is the 10th and end the 12th, then on the
        // 11th the campaign is listed with false and left out with true.
        return event.isEnabled() && event.condition_type == condition && event.isAllowed() &&
               !(eventEndTimeByUiOut ? event.isExpired_uiOut() : event.isExpired_end());
    });
}

bool Events::CheckEnabled() const {
    return RowFilter::IsForVersion(min_version, max_version) && RowFilter::Holds(market, QORCommon::currentMarketId());
}

bool Events::isExpired_uiOut() const {
    return !RowTime::IsWithin(ServerModel::Instance().localServerTime(), start, ui_out);
}
bool Events::isExpired_end() const { return !RowTime::IsWithin(ServerModel::Instance().localServerTime(), start, end); }

TimeSpan Events::GetLeftTime() const {
    return isExpired_uiOut() ? TimeSpan(-1) : *DateTime::Parse(ui_out) - ServerModel::Instance().localServerTime();
}

const char* Events::Nonsense() const {
    // Reports the first bad date in the order start, ui_out, end. An empty date is accepted.
    if (!RowTime::IsDateOrEmpty(start)) return "start";
    return !RowTime::IsDateOrEmpty(ui_out) ? "ui_out" : !RowTime::IsDateOrEmpty(end) ? "end" : nullptr;
}

std::string Events::GetTitle() const { return ExtensionMethod::IsNullOrEmpty(title) ? "" : title; }
std::string Events::GetMessage() const { return ExtensionMethod::IsNullOrEmpty(msg_name) ? "" : msg_name; }
bool Events::hasRewards() const { return !ExtensionMethod::IsNullOrEmpty(item_ids); }

std::vector<Events::ItemReward> Events::GetItemRewards() const {
    std::vector<ItemReward> rewards;
    // For a drawn prize item_ids holds the word "event_gifts" and no rewards, so it must not reach
    // the split. Each piece adds its entry before Update reads it, so a malformed piece stays in
    // the list as COIN with quantity 0.
    if (hasRewards() && !isEventGiftReward())
        for (const std::string& text : Text::Split(item_ids, ',')) rewards.emplace_back().Update(text);
    return rewards;
}

std::shared_ptr<ServerDatas::EventProgress> Events::GetProgress() const {
    return ServerDatas::EventProgress::GetByCampaign(campaign);
}
int Events::GetConditionValueAsInt() const { return ExtensionMethod::IntValue(condition_val); }

}  // namespace ServerStatics
