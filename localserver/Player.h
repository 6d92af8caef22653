#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/values/Json.h"

namespace Local {

class Database;
class Tables;

// One player as the database has them, for the length of a request.
//
// What only they change is kept as records, in the form that the client reads, and a collection is named by its reply
// key. One that ends in "_set" is a map of records by their keys; any other is a single record, with the key "".
class Player {
public:
    // Values of `status`. Nobody can sign in as a neighbour.
    static constexpr int NORMAL = 1;
    static constexpr int BEING_DELETED = 6;
    static constexpr int NEIGHBOUR = 100;
    static const char* const TABLES;

    static std::optional<Player> WithUserId(Database& database, std::string_view userId);
    static std::optional<Player> WithPlayerId(Database& database, std::string_view playerId);
    static Player Add(Database& database, std::string_view userId, std::string_view playerId, std::string_view created);
    static bool IsMap(std::string_view collection) { return collection.ends_with("_set"); }

    std::string userId;    // what calls name
    std::string playerId;  // what platform accounts lead to, and the login names
    std::string created;
    std::string device;  // empty until the first login
    int status = NORMAL;
    std::int64_t logIndex = 0;  // of the last booked upload
    std::string logHash;
    void Save() const;    // the four fields from `device` on
    void Delete() const;  // with all their records

    Json Record(std::string_view collection, std::string_view key = "") const;  // none when there is none
    Json Collection(std::string_view collection) const;  // as a reply carries it; records in order of first writing
    void Write(std::string_view collection, std::string_view key, const Json& record) const;
    void Write(std::string_view collection, const Json& record) const { Write(collection, "", record); }
    void Remove(std::string_view collection, std::string_view key) const;

    int Stage(const Tables& tables) const;  // the one that they are at, from 1; whoever has cleared all is beyond them

private:
    static std::optional<Player> Load(Database& database, const char* statement, std::string_view id);

    Database* _database = nullptr;
};

}  // namespace Local
