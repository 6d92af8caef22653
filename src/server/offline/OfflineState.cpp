/*
 * Keeps what is still owed to the server and to the model's cache, and turns it into JSON for the
 * disk and back. Changed records collect until RecordsForUpload copies them out and ClearPending
 * empties them; OnBooked settles the flags once the server has accepted. For the cache,
 * NoteForCache files records under the number of the coming save, EndSave makes that number
 * current, ForgetCached drops the saves that the cache holds, and Redo brings the others into the
 * model. EndSave has to run before ToJson, or the JSON holds notes under a number that it doesn't
 * count yet.
 */
#include "server/offline/OfflineState.h"

#include <algorithm>

#include "data/model/QorServerModel.h"
#include "engine/values/Text.h"

// NameOf takes the enum's value as the index, so the order must stay that of EServerModelType.
static constexpr std::string_view COLLECTIONS[] = {"mission_stat_set",    "ev_mission_stat_set", "structure_stat_set",
                                                   "structure_skins_set", "character_set",       "user_flag_set",
                                                   "stage_set",           "stage_info",          "user_attr"};

static constexpr const char* DATA = "DATA";
static constexpr const char* LOG_INDEX = "LOG_INDEX";
static constexpr const char* HEART_TM = "HEART_TM";
static constexpr const char* LATEST_UPDATE_TIME_TO_SERVER = "LATEST_UPDATE_TIME_TO_SERVER";
static constexpr const char* OFFLINE_VALIDATE_LOG = "OFFLINE_VALIDATE_LOG";
static constexpr const char* OFFLINE_VALIDATE_LOG_CRC = "OFFLINE_VALIDATE_LOG_CRC";
static constexpr const char* SAVE_NUMBER = "SAVE_NUMBER";
static constexpr const char* UNCACHED = "UNCACHED";
static constexpr const char* KEPT_CALLS = "KEPT_CALLS";
static constexpr const char* KNOWN_FLAGS = "KNOWN_FLAGS";

// A copied Json still refers to the same object, so a Set on the result reaches the caller's tree.
// A value that isn't an object is replaced by an empty one.
static Json ObjectIn(Json parent, std::string_view key) {
    if (!parent[key].IsObject()) parent.Set(key, Json::Object());
    return parent[key];
}

// A single record stands right under the name of its collection.
static void PutAsInReply(Json reply, std::string_view collection, std::string_view id, Json record) {
    if (id == OfflineState::EMPTY_STRING) reply.Set(collection, std::move(record));
    else ObjectIn(reply, collection).Set(id, std::move(record));
}

// A key that isn't a number counts as 0, so Redo passes over it as a save that the cache already
// has.
static std::int64_t NumberOf(std::string_view save) { return Text::ParseLong(save).value_or(0); }

// Leaves room for counting on, whatever a damaged file says.
static std::int64_t CounterOf(const Json& value) { return std::clamp<std::int64_t>(value.AsLong(), 0, INT64_MAX / 2); }

std::string_view OfflineState::NameOf(EServerModelType type) { return COLLECTIONS[int(type)]; }
bool OfflineState::IsUploaded(std::string_view collection) { return std::ranges::count(COLLECTIONS, collection) > 0; }

// The flags' known values, the notes for the cache and the kept calls stay, since they are still
// needed after the upload is prepared.
void OfflineState::ClearPending() {
    log.clear();
    records = Json::Object();
}

void OfflineState::SetRecord(std::string_view collection, std::string_view id, Json record) {
    ObjectIn(records, collection).Set(id, std::move(record));
}

// {"stage_set": {"7": r}, "user_attr": {"EMPTY_STRING": a}} becomes {"stage_set": {"7": r},
// "user_attr": a}.
Json OfflineState::RecordsForUpload() const {
    Json upload = Json::Object();
    for (const auto& [collection, byId] : records.Members())
        for (const auto& [id, record] : byId.Members()) PutAsInReply(upload, collection, id, record);
    return upload;
}

void OfflineState::OnBooked(const Json& upload) {
    const std::string_view flags = NameOf(EServerModelType::user_flag_set);
    for (const auto& [key, record] : upload[flags].Members()) {
        KnownFlag* known = knownFlags.Find(std::string(key));
        if (!known) continue;
        // A flag that is pending again was changed after the upload was prepared. With 1 uploaded
        // and 2 pending, the server now has 1. Without a pending change there is nothing left to
        // compare.
        if (records[flags].Has(key)) *known = {record["value"].AsText(), record["updated"].AsText(), known->how};
        else knownFlags.Remove(std::string(key));
    }
}

void OfflineState::NoteForCache(std::string_view collection, std::string_view id, Json record) {
    PutAsInReply(ObjectIn(uncached, Text::From(saveNumber + 1)), collection, id, std::move(record));
}

// A save without notes uses up no number: from 4, a note under "5" makes it 5, and a second call
// leaves it there.
void OfflineState::EndSave() {
    if (uncached.Has(Text::From(saveNumber + 1))) ++saveNumber;
}

// Relies on the saves standing in rising order, and stops at the first newer one: of "5", "6" and
// "7", upToSave 6 leaves "7".
void OfflineState::ForgetCached(std::int64_t upToSave) {
    while (uncached.Count() > 0 && NumberOf(uncached.KeyAt(0)) <= upToSave) uncached.Remove(0);
}

// Goes from the oldest save to the newest, so the last change of a record wins. The model's own
// save number is left for the caller to raise.
void OfflineState::Redo(QorServerModel& model) const {
    for (const auto& [save, changes] : uncached.Members()) {
        if (NumberOf(save) <= model.offlineSaveNumber) continue;
        for (const auto& [collection, value] : changes.Members())
            if (value.IsObject()) model.Apply(collection, value);
    }
}

Json OfflineState::ToJson() const {
    Json json = Json::Object();
    if (records.Count() > 0) json.Set(DATA, records);
    if (logIndex) json.Set(LOG_INDEX, *logIndex);
    if (latestUpdateTime) json.Set(LATEST_UPDATE_TIME_TO_SERVER, Text::From(*latestUpdateTime));
    json.Set(HEART_TM, Text::From(heartTm));
    // The check value covers the log alone, not the records or the calls.
    json.Set(OFFLINE_VALIDATE_LOG, log).Set(OFFLINE_VALIDATE_LOG_CRC, Text::Hash(log));
    json.Set(SAVE_NUMBER, saveNumber).Set(UNCACHED, uncached);
    Json flags = Json::Object();
    for (const auto& [key, known] : knownFlags)
        flags.Set(key, Json::Object().Set("v", known.value).Set("tm", known.updated).Set("how", ::NameOf(known.how)));
    if (flags.Count() > 0) json.Set(KNOWN_FLAGS, flags);
    if (keptCalls.empty()) return json;
    Json calls = Json::Array();
    for (const KeptCall& call : keptCalls) {
        Json entry = Json::Object().Set("id", call.id).Set("api", ::NameOf(call.api)).Set("form", call.form);
        entry.Set("kind", call.kind).Set("note", call.note);
        if (call.logIndex > 0) entry.Set("log_index", call.logIndex);
        if (call.daysPutOff > 0) entry.Set("days_put_off", call.daysPutOff).Set("put_off_on", call.putOffOn);
        calls.Add(entry);
    }
    return json.Set(KEPT_CALLS, calls);
}

std::optional<OfflineState> OfflineState::Parse(const Json& json) {
    OfflineState state;
    state.log = json[OFFLINE_VALIDATE_LOG].AsText();
    if (Text::Hash(state.log) != json[OFFLINE_VALIDATE_LOG_CRC].AsInt()) return std::nullopt;

    // What the server couldn't read is left out: it would reject the whole upload.
    for (const auto& [collection, byId] : json[DATA].Members()) {
        if (!IsUploaded(collection)) continue;
        // Only stage_info and user_attr don't end in "_set", so they need the id EMPTY_STRING, and
        // the others must not have it.
        for (const auto& [id, record] : byId.Members())
            if (record.IsObject() && (id == EMPTY_STRING) == !collection.ends_with("_set"))
                state.SetRecord(collection, id, record);
    }
    // Unset differs from 0 here: LogIndex() in the manager fills an unset index from the player's
    // attributes.
    if (json.Has(LOG_INDEX)) state.logIndex = CounterOf(json[LOG_INDEX]);
    if (json.Has(LATEST_UPDATE_TIME_TO_SERVER)) state.latestUpdateTime = json[LATEST_UPDATE_TIME_TO_SERVER].AsDouble();
    state.heartTm = json[HEART_TM].AsDouble();
    state.saveNumber = CounterOf(json[SAVE_NUMBER]);
    if (json[UNCACHED].IsObject()) state.uncached = json[UNCACHED];
    for (const auto& [key, known] : json[KNOWN_FLAGS].Members())
        state.knownFlags.Set(std::string(key), {known["v"].AsText(), known["tm"].AsText(),
                                                FindEnum<ETogether>(known["how"].View()).value_or(ETogether::LATER)});
    // A call whose method is no longer known by its name is dropped; the others keep their order,
    // oldest first.
    for (const Json call : json[KEPT_CALLS].Items())
        if (const auto api = FindMethod(call["api"].View()))
            state.keptCalls.push_back({CounterOf(call["id"]), *api, call["form"].AsText(), call["kind"].AsText(),
                                       call["note"], CounterOf(call["log_index"]), call["days_put_off"].AsInt(),
                                       call["put_off_on"].AsLong()});
    return state;
}
