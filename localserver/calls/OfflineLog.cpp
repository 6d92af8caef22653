// Books what the player did on the device: a log of changed goods, and the records that changed with them.
//
// A rejection costs them all unsent progress, so it is only for what a sound game never sends. And an upload is never
// answered with an error, but for a wrong device: the game would drop its state and send the same upload for ever.

#include <algorithm>

#include "engine/Log.h"
#include "engine/files/Compression.h"
#include "engine/files/Crypto.h"
#include "engine/values/Text.h"
#include "localserver/Call.h"
#include "localserver/Feature.h"
#include "localserver/Gains.h"
#include "localserver/Inventory.h"
#include "localserver/Tables.h"
#include "localserver/Uploads.h"

namespace Local {

namespace {

constexpr std::size_t LARGEST_UNPACKED = 16 << 20;         // bytes
constexpr std::int64_t LATEST_TIME = 253'402'300'799'999;  // milliseconds; the end of the year 9999
constexpr int HEARTS_GROWN = 1011;                         // the one "GET" action that may lower a count
constexpr std::string_view UPLOADED_COLLECTIONS[] = {"mission_stat_set",    "ev_mission_stat_set", "structure_stat_set",
                                                     "structure_skins_set", "character_set",       "user_flag_set",
                                                     "stage_set",           "stage_info"};

struct Rejection {
    const char* reason;  // the game chooses its message by it
    std::string detail;
};

[[noreturn]] void RejectAsInvalid(std::string detail) { throw Rejection{"log_validation_fail", std::move(detail)}; }

struct Entry {
    std::int64_t action;
    Goods goods;  // the count is never negative
    bool isGain;
    std::int64_t time;
};

// "action:goods:item:result:change:time". A timed item may log a change of 0, so there the action tells the direction.
Entry ReadEntry(const std::string& text, const Tables& tables) {
    std::vector<std::int64_t> fields;
    for (const std::string& field : Text::Split(text, ':')) {
        const auto number = Text::ParseLong(field);
        const bool isTime = fields.size() == 5;
        if (!number || *number < (isTime ? 0 : INT32_MIN) || *number > (isTime ? LATEST_TIME : INT32_MAX))
            RejectAsInvalid("unreadable entry " + text);
        fields.push_back(*number);
    }
    if (fields.size() != 6) RejectAsInvalid("unreadable entry " + text);

    const std::int64_t action = fields[0], result = fields[3], change = fields[4];
    const Goods goods{static_cast<int>(fields[1]), static_cast<int>(fields[2]), std::abs(change)};
    const std::string kind = tables.Row("offline_action", "id", std::to_string(action))["action_type"].AsText();
    if (kind != "GET" && kind != "USE") RejectAsInvalid("unknown action in " + text);
    if (!goods.IsKnown()) RejectAsInvalid("unknown goods in " + text);
    if (action == HEARTS_GROWN && goods.type == Goods::HEART) return {action, goods, change >= 0, fields[5]};
    if (kind == "GET" ? change < 0 : change > 0) RejectAsInvalid("the change goes against the action in " + text);
    if ((goods.type == Goods::CASH || goods.type == Goods::STAR) && result < 0) RejectAsInvalid("a debt in " + text);
    return {action, goods, kind == "GET", fields[5]};
}

std::vector<Entry> ReadEntries(const Call& call) {
    std::vector<Entry> entries;
    for (const std::string& text : Text::Split(call.OptionalText("logs"), ';'))
        if (!text.empty()) entries.push_back(ReadEntry(text, call.tables));
    return entries;
}

std::string Unpack(const std::string& base64) {
    const std::string packed = Crypto::FromBase64(base64).value_or("");
    if (auto text = Compression::FromBZip2(packed, LARGEST_UNPACKED)) return std::move(*text);
    if (Compression::FromBZip2(packed)) throw BadRequest{BadRequest::TOO_LARGE};
    RejectAsInvalid("the records can't be unpacked");
}

Json ReadRecords(const Call& call) {
    const std::string text = call.Has("c_data") ? Unpack(call.Text("c_data")) : call.OptionalText("data");
    Json collections = text.empty() ? Json::Object() : Json::Parse(text);
    if (!collections.IsObject()) RejectAsInvalid("the records can't be read");
    collections.Remove("user_attr");  // goods change only by entries

    for (const auto& [name, records] : collections.Members()) {
        if (std::ranges::count(UPLOADED_COLLECTIONS, name) == 0)
            RejectAsInvalid("unknown collection " + std::string(name));
        bool isReadable = records.IsObject();
        if (Player::IsMap(name))
            for (const auto& [key, record] : records.Members()) isReadable &= record.IsObject();
        if (!isReadable) RejectAsInvalid("unreadable records of " + std::string(name));
    }
    return collections;
}

// Changes are added. An entry's result knows nothing of what the server has granted meanwhile.
void BookEntries(Call& call, const std::vector<Entry>& entries) {
    Inventory inventory(call.Caller(), call.tables);
    for (const Entry& entry : entries) {
        if (entry.isGain) inventory.Add(entry.goods, entry.time);
        else inventory.Take(entry.goods);
        Goods change = entry.goods;
        if (!entry.isGain) change.count = -change.count;
        if (entry.action != HEARTS_GROWN) Gains::Note(call, Text::Format("action/{0}", entry.action), change);
    }
}

// Records are replaced whole: a flag that was emptied comes without its value.
void BookRecords(const Player& player, const Json& collections) {
    for (const auto& [name, records] : collections.Members()) {
        if (!Player::IsMap(name)) player.Write(name, records);
        else
            for (const auto& [key, record] : records.Members()) player.Write(name, key, record);
    }
}

// Goods are added up, but records would undo what was played elsewhere. Flags change whenever a game is only opened.
bool HasProgress(const Json& records) {
    for (const auto& [collection, byId] : records.Members())
        if (collection != "user_flag_set") return true;
    return false;
}

// Hearts grow only in the game, from this time on.
std::int64_t HeartTime(const Call& call, const Json& attributes) {
    const double sent = Text::ParseDouble(call.OptionalText("heart_tm")).value_or(0);
    const double later = std::max(attributes["heart_last_changed"].AsDouble(), sent);
    return static_cast<std::int64_t>(std::min(later, double(call.Milliseconds())));
}

// Everything is read before anything is written, since a rejection is committed with its log line.
void Book(Call& call) {
    Player& player = call.Caller();
    const auto index = Text::ParseLong(call.OptionalText("log_idx"));
    const Json records = ReadRecords(call);
    const std::string hash = Crypto::Sha256Hex(call.OptionalText("logs") + "\n" + records.Write());
    UploadsOf uploads(player, call.device);
    if (index == uploads.lastIndex && hash == uploads.lastHash) return;  // its reply was lost

    // The game's index moves by two for an upload, and by one more or less after a kill.
    if (!index || *index <= uploads.lastIndex || *index == INT64_MAX)
        throw Rejection{"invalid_log_index", "the last booked index is " + std::to_string(uploads.lastIndex)};
    if (!Text::ParseDouble(call.OptionalText("timestamp"))) throw Rejection{"invalid_timestamp", "unreadable time"};

    BookEntries(call, ReadEntries(call));
    BookRecords(player, records);
    uploads.NoteBooked(*index, hash, HasProgress(records));
    Json attributes = player.Collection("user_attr");
    attributes.Set("heart_last_changed", HeartTime(call, attributes)).Set("tie", uploads.lastIndex + 1);
    player.Write("user_attr", attributes);
    player.Write("user_data", player.Collection("user_data").Set("sess_tm", call.Milliseconds() / 1000));
}

// The reply carries no records, for the player has played on.
void Upload(Call& call) {
    try {
        Book(call);
        call.Answer("success", true);
    } catch (const Rejection& rejection) {
        Log::Warning("The local server rejects an upload: " + rejection.detail);
        call.KeepLog(rejection.detail + "\n" + call.OptionalText("log_idx") + "\n" + call.OptionalText("logs"));
        call.Answer("success", false);
        call.Answer("fail_reason", rejection.reason);
    }
}

const Feature OFFLINE_LOG{{
    {"offline/validate/log", Upload},
    {"offline/hb/log", Upload},
}};

}  // namespace

}  // namespace Local
