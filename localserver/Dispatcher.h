#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/values/Json.h"
#include "engine/values/OrderedMap.h"
#include "engine/values/Random.h"
#include "localserver/Feature.h"
#include "localserver/Post.h"

class DateTime;

namespace Local {

class Database;
class Tables;
struct Refusal;
struct Request;

// Carries out the game's posts: each in one transaction, a batch all or nothing, and a repeated one only once.
class Dispatcher {
public:
    // Makes the tables that the database lacks. Throws when two features declare the same path.
    Dispatcher(Database& database, const Tables& tables, std::uint64_t seed);

    Json Answer(const Post& post, DateTime now);  // the reply's "data"; throws BadRequest, and when the database fails
    static Json ErrorReply(const Refusal& refusal);

private:
    static constexpr int STORED_REPLIES = 64;  // for each device of a player, beside the one to a kept call

    void CorrectTimes(const Post& post, DateTime now);
    Json CarryOutOnce(const Post& post, DateTime now);
    void Store(const Post& post, const std::string& hash, const Json& reply);
    std::optional<Json> Repeat(const Post& post, const std::string& hash);
    void RunBatch(Request& request, const std::string& list);
    void Run(Request& request, const std::string& path, Arguments arguments);

    Database& _database;
    const Tables& _tables;
    RandomSource _random;
    OrderedMap<std::string, const Feature::Row*> _calls;
};

}  // namespace Local
