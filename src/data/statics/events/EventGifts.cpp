/*
 * Binds the event_gifts table to its rows and looks prizes up by code, by campaign or by their
 * enabled flag. None of these lookups checks expire_at, so a caller that cares about the date must
 * ask IsExpried as well.
 */
#include "data/statics/events/EventGifts.h"

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/statics/RowFilter.h"
#include "data/statics/RowTime.h"
#include "data/statics/Statics.h"
#include "data/statics/TableReader.h"
#include "engine/values/Text.h"

static const bool readsEventGifts = TableReader::Add("event_gifts", &StaticTables::event_gifts);

namespace ServerStatics {

void EventGifts::Describe(Fields& field) {
    FIELDS(field, code, campaign, enabled, private_info, type, msg_type, ui_order, name, msg_name, reward_type_name,
           table, weight, decr_user_weight, condition_val, budget, budget_per_day, item_ids, expire_at,
           delevery_company, extra_info);
}

void EventGifts::DecodeFromCustomData(const Json&) {
    // The table writes a line break as a backslash followed by an n. Both texts get real line
    // breaks here, so the code that shows them has nothing left to convert.
    name = Text::Replace(name, "\\n", "\n");
    msg_name = Text::Replace(msg_name, "\\n", "\n");
}

std::shared_ptr<EventGifts> EventGifts::GetByCode(std::string_view giftCode) {
    return Statics::Instance().event_gifts.Get(giftCode);
}

std::shared_ptr<EventGifts> EventGifts::GetByCampaign(std::string_view campaignName) {
    return RowFilter::First(Statics::Instance().event_gifts,
                            [&](const EventGifts& gift) { return gift.campaign == campaignName; });
}

EventGifts::List EventGifts::GetEventGiftsListByCampaign(std::string_view campaignName) {
    return RowFilter::Where(Statics::Instance().event_gifts,
                            [&](const EventGifts& gift) { return gift.isEnabled() && gift.campaign == campaignName; });
}

EventGifts::List EventGifts::GetEnabledEvents() {
    return RowFilter::Where(Statics::Instance().event_gifts, [](const EventGifts& gift) { return gift.isEnabled(); });
}

bool EventGifts::hasReward() const { return !ExtensionMethod::IsNullOrEmpty(item_ids); }
std::string EventGifts::GetMessage() const { return ExtensionMethod::IsNullOrEmpty(msg_name) ? "" : msg_name; }

// Compares with serverTime() and not with the localServerTime() that Events uses, because
// expire_at is in UTC. The comparison is strict: at exactly expire_at the prize still counts.
bool EventGifts::IsExpried() const {
    return Expires() && ServerModel::Instance().serverTime() > DateTime::Parse(expire_at).value_or(DateTime());
}

// Gives the name of the faulty field, or null for none. Empty and "0" pass, since Expires() is
// false for them and no date is expected.
const char* EventGifts::Nonsense() const { return Expires() && !RowTime::IsDate(expire_at) ? "expire_at" : nullptr; }

}  // namespace ServerStatics
