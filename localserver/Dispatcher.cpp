#include "localserver/Dispatcher.h"

#include <stdexcept>

#include "engine/Log.h"
#include "engine/files/Crypto.h"
#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/StoredTimes.h"
#include "localserver/Tables.h"

namespace Local {

static const char* const REPLY_TABLES = R"(
    CREATE TABLE IF NOT EXISTS replies (id INTEGER PRIMARY KEY, device TEXT, request TEXT, reply TEXT);
    CREATE INDEX IF NOT EXISTS replies_by_device ON replies (device);
)";

// Databases that were made before 2027 lack these columns.
static void AddLaterColumns(Database& database) {
    if (database.First("SELECT 1 FROM pragma_table_info('replies') WHERE name = 'player'")) return;
    database.RunAll(R"(
        ALTER TABLE replies ADD COLUMN player TEXT NOT NULL DEFAULT '';
        ALTER TABLE replies ADD COLUMN is_kept INTEGER NOT NULL DEFAULT 0;
    )");
}

Dispatcher::Dispatcher(Database& database, const Tables& tables, std::uint64_t seed)
    : _database(database), _tables(tables), _random(seed) {
    Database::Transaction transaction(database);
    for (const char* statements : {Player::TABLES, Call::TABLES, REPLY_TABLES}) database.RunAll(statements);
    AddLaterColumns(database);
    for (const Feature* feature : Feature::All()) {
        database.RunAll(feature->tables);
        for (const Feature::Row& row : feature->calls)
            if (!_calls.Add(row.path, &row))
                throw std::runtime_error("the call " + std::string(row.path) + " is declared twice");
    }
    Request start{database, tables, _random, "", DateTime::UtcNow()};
    Call call(start, "", {});
    for (const Feature* feature : Feature::All())
        if (feature->hooks.begin) feature->hooks.begin(call);
    transaction.Commit();
}

// What the machine's clock has spoiled is mended before the call is carried out, since a refused call takes all of its
// changes back.
void Dispatcher::CorrectTimes(const Post& post, DateTime now) {
    Database::Transaction transaction(_database);
    const char* name = post.arguments.Find("user_id") ? "user_id" : "sender_id";
    const auto player = Player::WithUserId(_database, post.arguments.Get(name));
    if (!player) return;
    Request request{_database, _tables, _random, post.device, now};
    StoredTimes::Correct(Call(request, post.path, {}), *player);
    transaction.Commit();
}

Json Dispatcher::Answer(const Post& post, DateTime now) {
    try {
        CorrectTimes(post, now);
        Json reply = CarryOutOnce(post, now);
        if (const Json asked = reply["statics"])
            reply.Set("statics", asked.IsObject() ? _tables.DifferingFrom(asked, now) : _tables.OfTheCalendar(now));
        return reply;
    } catch (const Refusal& refusal) {
        const bool isClientsMistake = refusal.code == Refusal::UNKNOWN_CALL || refusal.code == Refusal::BAD_ARGUMENT;
        Log::Write(isClientsMistake ? ELog::ERROR : ELog::WARNING,
                   "The local server refuses " + refusal.path + ": " + refusal.reason);
        return ErrorReply(refusal);
    }
}

Json Dispatcher::ErrorReply(const Refusal& refusal) {
    Json error = Json::Object();
    error.Set("code", refusal.code).Set("msg", refusal.reason).Set("data", "").Set("api", refusal.path);
    return Json::Object().Set("error", error);
}

// Uploads have an index. And it doesn't matter when a log is there twice.
static bool KnowsRepetitions(const std::string& path) {
    return path.starts_with("offline/") || path.starts_with("logs/");
}

// The game retries with the same bytes, and its HTTP library does so by itself when a kept connection closes.
Json Dispatcher::CarryOutOnce(const Post& post, DateTime now) {
    Database::Transaction transaction(_database);
    const std::string hash = Crypto::Sha256Hex(post.path + "?" + post.parameters);
    if (auto reply = Repeat(post, hash)) {
        transaction.Commit();
        return *std::move(reply);
    }

    Request request{_database, _tables, _random, post.device, now};
    if (post.path == "batch") RunBatch(request, post.arguments.Get("batch_list"));
    else Run(request, post.path, post.arguments);

    if (transaction.HasChanges() && !KnowsRepetitions(post.path)) Store(post, hash, request.reply);
    transaction.Commit();
    return request.reply;
}

// A call that is marked as kept waits on the device until it is answered, and the next one of that player waits behind
// it. So the reply to the last one stays for as long as it takes, and goes when the next one comes.
void Dispatcher::Store(const Post& post, const std::string& hash, const Json& reply) {
    const std::string player = post.arguments.Get("user_id");
    const std::int64_t isKept = post.arguments.Has("kept") ? 1 : 0, places = isKept ? 1 : STORED_REPLIES;
    _database.Run("INSERT INTO replies (device, player, is_kept, request, reply) VALUES (?, ?, ?, ?, ?)",
                  {post.device, player, isKept, hash, reply.Write()});
    _database.Run("DELETE FROM replies WHERE id IN (SELECT id FROM replies "
                  "WHERE device = ? AND player = ? AND is_kept = ? ORDER BY id DESC LIMIT -1 OFFSET ?)",
                  {post.device, player, isKept, places});
}

// The game may ask again days later, and have played on since. So the player's records come as they are now. But
// friends were described by more than the player's record of them.
static Json WithPresentRecords(const Json& reply, const Player& player) {
    Json present = Json::Object();
    for (const auto& [collection, value] : reply.Members()) {
        Json records = value;
        if (collection == "friend_set") {
            present.Set(collection, value);
            continue;
        }
        if (!Player::IsMap(collection)) {
            if (const Json record = player.Record(collection)) records = record;
        } else if (value.IsObject()) {
            records = Json::Object();
            for (const auto& [key, before] : value.Members()) {
                const Json record = player.Record(collection, key);
                records.Set(key, record ? record : before);
            }
        }
        present.Set(collection, records);
    }
    return present;
}

// Whatever is asked for again counts as new, so that its reply stays as long as the game goes on asking.
std::optional<Json> Dispatcher::Repeat(const Post& post, const std::string& hash) {
    const auto stored =
        _database.First("SELECT reply FROM replies WHERE device = ? AND request = ?", {post.device, hash});
    if (!stored) return std::nullopt;
    _database.Run("UPDATE replies SET id = (SELECT MAX(id) + 1 FROM replies) WHERE device = ? AND request = ?",
                  {post.device, hash});
    const Json reply = Json::Parse(*stored);
    const auto player = Player::WithUserId(_database, post.arguments.Get("user_id"));
    return player && player->device == post.device ? WithPresentRecords(reply, *player) : reply;
}

// The entries stand in an array, or in an object under keys that mean nothing.
void Dispatcher::RunBatch(Request& request, const std::string& list) {
    const auto refuse = [](const char* reason) { throw Refusal{Refusal::BAD_ARGUMENT, reason, "batch"}; };
    const Json entries = Json::Parse(list);
    if (!entries.IsArray() && !entries.IsObject()) refuse("\"batch_list\" is missing or malformed");

    for (int i = 0; i < entries.Count(); ++i) {
        const Json entry = entries[i];
        if (!entry["api"].IsText()) refuse("an entry names no call");
        const std::string path = Post::PathOf(entry["api"].View());
        if (path.empty()) continue;  // the game did this one on the device
        if (path == "batch") refuse("it holds another batch");

        Arguments arguments;
        for (const auto& [name, value] : entry["args"].Members()) arguments.Set(name, value.AsText());
        Run(request, path, std::move(arguments));
    }
}

void Dispatcher::Run(Request& request, const std::string& path, Arguments arguments) {
    try {
        const Feature::Row* row = _calls.Get(path);
        if (!row) throw Refusal{Refusal::UNKNOWN_CALL, "there is no such call"};
        Call call(request, path, std::move(arguments));
        if (row->caller == Feature::SIGNED_IN) call.Caller();
        row->serve(call);
    } catch (Refusal& refusal) {
        refusal.path = path;
        throw;
    }
}

}  // namespace Local
