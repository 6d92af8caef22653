#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/model/FlagVersions.h"
#include "engine/values/Json.h"
#include "engine/values/OrderedMap.h"
#include "server/EServerMethod.h"

class QorServerModel;

// The content of the offline log's file: what the server hasn't got yet, and what the model's cache may not have yet.
struct OfflineState {
    // The collections whose records are uploaded, named as in replies.
    enum class EServerModelType {
        mission_stat_set,
        ev_mission_stat_set,
        structure_stat_set,
        structure_skins_set,
        character_set,
        user_flag_set,
        stage_set,
        stage_info,
        user_attr,
    };
    static std::string_view NameOf(EServerModelType type);
    static constexpr const char* EMPTY_STRING = "EMPTY_STRING";  // the id of a record that is the only one of its kind

    // For the server.
    std::string log;                // entries "action:goods:item:result:change:time;"
    Json records = Json::Object();  // by collection and id, each as it was changed last
    std::optional<std::int64_t> logIndex;
    std::optional<double> latestUpdateTime;  // of the last accepted upload
    double heartTm = 0;

    // Of each changed flag what the server has. When it has something else after a change of devices, the player has
    // changed it on both, and it tells how they come together.
    struct KnownFlag {
        std::string value, updated;
        ETogether how = ETogether::LATER;
    };
    OrderedMap<std::string, KnownFlag> knownFlags;
    void OnBooked(const Json& upload);  // its records

    bool HasPending() const { return !log.empty() || records.Count() > 0; }
    void ClearPending();
    void SetRecord(std::string_view collection, std::string_view id, Json record);
    Json RecordsForUpload() const;

    // Calls that must reach the server exactly once (server/KeptCalls.h), the oldest first.
    struct KeptCall {
        std::int64_t id = 0;
        EServerMethod api{};
        std::string form;  // the body of its post
        std::string kind;  // whose it is
        Json note;
        std::int64_t logIndex = 0;  // of the upload with what the player gave for it; 0 when that is nothing
        int daysPutOff = 0;         // on which the server failed at it, or at one that it waits behind
        std::int64_t putOffOn = 0;  // the last of them, in days since 1970
    };
    std::vector<KeptCall> keptCalls;

    // For the model's cache, which is written later than this file. Saves are numbered, and the cache knows the number
    // of the last one that it holds.
    std::int64_t saveNumber = 0;
    Json uncached = Json::Object();  // by the number of a save: the records that it changed, in the form of a reply

    void NoteForCache(std::string_view collection, std::string_view id, Json record);  // with the next save
    static bool IsUploaded(std::string_view collection);
    void EndSave();
    void ForgetCached(std::int64_t upToSave);
    void ForgetCached() { uncached = Json::Object(); }
    void Redo(QorServerModel& model) const;  // the saves that its cache has missed

    Json ToJson() const;
    static std::optional<OfflineState> Parse(const Json& json);  // none when the log doesn't fit its check value
};
