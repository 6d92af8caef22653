/*
 * Pulls back the times of one player that lie further ahead of the present than their limit.
 * Correct goes through the JSON records listed in IN_RECORDS, then through missions and timed
 * items, whose limits depend on a table or on Inventory, and last through the database rows of
 * teams and promises. All steps but the one for teams count in milliseconds from the same present.
 */
#include "localserver/StoredTimes.h"

#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Durations.h"
#include "localserver/Inventory.h"
#include "localserver/Player.h"
#include "localserver/Tables.h"

namespace Local {

namespace {

enum class EForm { MILLISECONDS, DATE };

// With `longest` at 0 the time may not be later than now. The entries in DATE form all have 0, so
// writing them back as now also puts them at their limit.
struct StoredTime {
    const char *collection, *column;
    EForm form = EForm::MILLISECONDS;
    std::int64_t longest = 0;  // so far ahead it can be set
} IN_RECORDS[] = {
    {"user_attr", "heart_last_changed"},
    {"ad_user_info_set", "date"},
    {"friend_set", "heart_snd_tm"},
    {"friend_set", "heart_rqt_tm"},
    {"friend_set", "invite_snd_tm"},
    {"cashshop_info", "free_cash_received_date", EForm::DATE},
    {"cashshop_targeted_offer_set", "created", EForm::DATE},
    {"deletion", "due", EForm::MILLISECONDS, 7 * DAY},
};

// Statements with the present as ?1 and the player as ?2.
constexpr const char* LEFT_A_TEAM[] = {
    "UPDATE members SET updated = ?1 WHERE user_id = ?2 AND updated > ?1",
    "UPDATE members SET updated_before = ?1 WHERE user_id = ?2 AND updated_before > ?1",
};
// A promise beyond the limit becomes due at once, not at the limit: one that is three days ahead
// is due now, while one that is some hours ahead stays.
constexpr const char* PROMISED = "UPDATE promises SET due = ?1 WHERE receiver = ?2 AND due > ?1 + ?3";
constexpr std::int64_t LONGEST_PROMISE = DAY;

void CorrectRecords(const StoredTime& time, const Player& player, std::int64_t now) {
    const bool isDate = time.form == EForm::DATE;
    const auto correct = [&](std::string_view key, Json record) {
        const Json field = record[time.column];
        const double stored = isDate ? DateOf(field).UnixMilliseconds() : field.AsDouble();
        // For "deletion" the limit is seven days: a time 30 days ahead comes back to 7 days from
        // now, and one 5 days ahead is left alone without a write.
        if (stored <= double(now + time.longest)) return;
        if (isDate) record.Set(time.column, DateTime::FromUnixMilliseconds(double(now)).ToText());
        else record.Set(time.column, now + time.longest);
        player.Write(time.collection, key, record);
    };
    const Json collection = player.Collection(time.collection);
    // A collection that isn't a map is a single record, and is written under an empty key.
    if (!Player::IsMap(time.collection)) return correct("", collection);
    for (const auto& [key, record] : collection.Members()) correct(key, record);
}

void CorrectMissions(const Call& call, const Player& player, std::int64_t now) {
    for (auto [id, record] : player.Collection("mission_stat_set").Members()) {
        if (!record.Has("complete_tm")) continue;
        // Each mission has its own limit, its duration in seconds from now: with a duration of
        // 3600 that is one hour ahead.
        const std::int64_t latest = now + call.tables.Row("mission", "id", id)["duration"].AsInt() * SECOND;
        if (record["complete_tm"].AsDouble() > double(latest))
            player.Write("mission_stat_set", id, record.Set("complete_tm", latest));
    }
}

// They are bought, so what the present clock can't explain becomes the time that the item is good for. The mark of an
// event that gave one goes, or no event would give any until then.
void CorrectTimedItems(const Call& call, const Player& player, std::int64_t now) {
    const auto latest = double(now + Inventory::LONGEST_TIME);
    for (auto [key, record] : player.Collection("item_set").Members()) {
        const bool isTooLong = record["expire_at"].AsDouble() > latest,
                   isMarked = record["event_end_at"].AsDouble() > latest;
        if (isTooLong) record.Set("expire_at", now + call.tables.Row("item", "id", key)["value"].AsInt() * MINUTE);
        if (isMarked) record.Set("event_end_at", 0);
        // Both marks may need correcting in the same record, so they are tested first and written
        // together.
        if (isTooLong || isMarked) player.Write("item_set", key, record);
    }
}

}  // namespace

void StoredTimes::Correct(const Call& call, const Player& player) {
    const std::int64_t now = call.Milliseconds();
    for (const StoredTime& time : IN_RECORDS) CorrectRecords(time, player, now);
    CorrectMissions(call, player, now);
    CorrectTimedItems(call, player, now);
    // The columns of members hold dates as text, so the present goes in as text too. An empty one
    // sorts before every date and stays empty.
    for (const char* statement : LEFT_A_TEAM) call.database.Run(statement, {call.now.ToText(), player.userId});
    call.database.Run(PROMISED, {now, player.userId, LONGEST_PROMISE});
}

}  // namespace Local
