#include "localserver/Dispatcher.h"

#include <stdexcept>

#include "engine/Log.h"
#include "engine/files/Crypto.h"
#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Tables.h"

namespace Local {

static const char* const REPLY_TABLES = R"(
    CREATE TABLE IF NOT EXISTS replies (id INTEGER PRIMARY KEY, device TEXT, request TEXT, reply TEXT);
    CREATE INDEX IF NOT EXISTS replies_by_device ON replies (device);
)";

Dispatcher::Dispatcher(Database& database, const Tables& tables, std::uint64_t seed)
    : _database(database), _tables(tables), _random(seed) {
    Database::Transaction transaction(database);
    for (const char* statements : {Player::TABLES, Call::TABLES, REPLY_TABLES}) database.RunAll(statements);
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

Json Dispatcher::Answer(const Post& post, DateTime now) {
    try {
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

// The game retries with the same bytes, and its HTTP library does so by itself when a kept connection closes.
Json Dispatcher::CarryOutOnce(const Post& post, DateTime now) {
    Database::Transaction transaction(_database);
    const std::string hash = Crypto::Sha256Hex(post.path + "?" + post.parameters);
    if (const auto stored =
            _database.First("SELECT reply FROM replies WHERE device = ? AND request = ?", {post.device, hash}))
        return Json::Parse(*stored);

    Request request{_database, _tables, _random, post.device, now};
    if (post.path == "batch") RunBatch(request, post.arguments.Get("batch_list"));
    else Run(request, post.path, post.arguments);

    if (transaction.HasChanges()) {
        _database.Run("INSERT INTO replies (device, request, reply) VALUES (?, ?, ?)",
                      {post.device, hash, request.reply.Write()});
        _database.Run("DELETE FROM replies WHERE id IN "
                      "(SELECT id FROM replies WHERE device = ? ORDER BY id DESC LIMIT -1 OFFSET ?)",
                      {post.device, KEPT_REPLIES});
    }
    transaction.Commit();
    return request.reply;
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
