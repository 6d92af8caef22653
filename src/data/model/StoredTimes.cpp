/*
 * Pulls back stored times that lie further ahead of the server's clock than they can. Correct goes
 * through the daily marks, the flags, the records and the timed items in turn, and changes them in
 * the ServerModel. Most helpers take the present as the limit; missions and bought items get an
 * allowance for how long they may still run. HasPassedOrLiesAhead changes nothing and only answers
 * for times that the caller keeps.
 */
#include "data/model/StoredTimes.h"

#include <string>
#include <vector>

#include "core/ExtensionMethod.h"
#include "data/OnceADay.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/clocks/TimedItem.h"
#include "data/model/records/Friend.h"
#include "data/model/records/Item.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/UserFlag.h"
#include "data/model/records/shop/CashshopTargetedOffer.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "data/model/records/world/MissionStat.h"
#include "data/statics/Item.h"
#include "data/statics/Statics.h"
#include "data/statics/world/Mission.h"
#include "engine/values/Text.h"

namespace {

using namespace UserFlagExtension;

constexpr double SLACK = 60;  // seconds; each reply sets the game's clock a little

// With the clock at 12:00:00 an install time of 12:00:50 stays, since less the slack it isn't
// ahead; one of 12:01:10 becomes 12:00:00.
void CorrectFlags() {
    const auto installed = ServerTime::Parse(MSG_SPECIAL_OFFER_INSTALL_DATE.Get());
    if (installed && installed->AddSeconds(-SLACK) > ServerTime::Now())
        MSG_SPECIAL_OFFER_INSTALL_DATE.Set(ServerTime::Now().ToText());
    // The review is asked for by the time at which its flag was written.
    const auto review = ServerModel::Instance().user_flag_set.Get(CURRENT_APPREVIEW_COUNT);
    // The count is set to the value it has already: only the time of writing is to be renewed.
    if (review && ExtensionMethod::DoubleValue(review->updated) > TimeManager::GetUnixTimeStampServerNow())
        CURRENT_APPREVIEW_COUNT.Set(CURRENT_APPREVIEW_COUNT.Get());
}

// At 5000 a text of "7000" becomes "5000", while "4000" stays. The cast drops fractions, so the
// result is never later than now.
void CorrectText(std::string& milliseconds) {
    const double now = TimeManager::GetUnixTimeStampServerNow();
    if (ExtensionMethod::DoubleValue(milliseconds) > now) milliseconds = Text::From(std::int64_t(now));
}

// True when the date was moved, so that the caller can renew what it derives from it.
bool CorrectDate(std::string& date) {
    const DateTime now = ServerModel::Instance().serverTime();
    if (!(DateTime::Parse(date) > now)) return false;
    date = now.ToText();
    return true;
}

// The server has corrected these too, unless the game has started without it.
void CorrectRecords() {
    ServerModel& model = ServerModel::Instance();
    const DateTime now = model.serverTime();
    for (const auto& [id, one] : model.friend_set)
        for (std::string* time : {&one->heart_snd_tm, &one->heart_rqt_tm, &one->invite_snd_tm}) CorrectText(*time);
    if (model.user_attr) CorrectText(model.user_attr->heart_last_changed);
    if (model.my_team_user_info) CorrectDate(model.my_team_user_info->updated);
    for (const auto& [id, offer] : model.cashshop_targeted_offer_set)
        if (CorrectDate(offer->created)) offer->DecodeFromCustomData({});  // its end follows
    for (const auto& [id, mission] : model.mission_stat_set) {
        // The row comes from total_mission because the table in Statics has only the present
        // world's missions. A mission of 600 seconds can end ten minutes from now at the latest;
        // without a row the limit is now.
        const auto row = model.total_mission.Get(id);
        const DateTime latest = now.AddSeconds(row ? row->duration : 0);
        if (mission->playingTimeMission() && mission->complete_tm > latest) mission->complete_tm = latest;
    }
}

// They are bought, so what the present clock can't explain becomes the time that the item is good for.
void CorrectTimedItems() {
    ServerModel& model = ServerModel::Instance();
    const double now = TimeManager::GetUnixTimeStampServerNow();
    bool hasChanged = false;
    for (const auto& [id, item] : model.item_set) {
        if (item->eventExpiredTime - now > TimedItem::LONGEST.TotalMilliseconds()) item->eventExpiredTime = 0;
        // An end up to LONGEST from now is plausible and stays, as does one that has passed.
        if (item->expiredTime - now <= TimedItem::LONGEST.TotalMilliseconds()) continue;
        const auto row = Statics::Instance().item.Get(item->item_id);
        // The row's value is in minutes and the end in milliseconds: 30 gives now + 1,800,000. An
        // item without a row ends now.
        item->SetExpireTime(now + (row ? row->value * 60'000.0 : 0));
        hasChanged = true;
    }
    // Listeners are told only after an expiredTime was replaced, and after the refresh, so that
    // they don't act on the old ends.
    if (!hasChanged) return;
    model.RefreshInfinityItemData();
    model.Dispatch(ServerModel::EEventListenerKey::item_set);
}

}  // namespace

void StoredTimes::Correct() {
    OnceADay::CorrectAll();
    CorrectFlags();
    CorrectRecords();
    CorrectTimedItems();
}

// For five minutes since 10:00 it is false at 10:04, and true at 10:05 and at 9:59. The exact end
// counts as passed; LoadFriendSetFromFile adds TimeSpan(1) to its length to keep that moment
// valid.
bool StoredTimes::HasPassedOrLiesAhead(TimeSpan length, DateTime since, DateTime now) {
    return now < since || since + length <= now;
}
