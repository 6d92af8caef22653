/*
 * Keeps players and their records in two database tables. A Player is a copy of its row with a
 * pointer to the database, which must outlive it. Changes to its fields stay in memory until Save,
 * whereas Write and Remove reach the records at once. Records are JSON texts found by user,
 * collection and key.
 */
#include "localserver/Player.h"

#include <algorithm>

#include "localserver/Database.h"
#include "localserver/Tables.h"

namespace Local {

// SQLite numbers `place` itself, which gives the records their order. The UNIQUE triple is what
// the upsert in Write needs for its ON CONFLICT.
const char* const Player::TABLES = R"(
    CREATE TABLE IF NOT EXISTS players (
        user_id TEXT PRIMARY KEY, player_id TEXT NOT NULL UNIQUE, created TEXT NOT NULL,
        device TEXT NOT NULL DEFAULT '', status INTEGER NOT NULL DEFAULT 1,
        log_index INTEGER NOT NULL DEFAULT 0, log_hash TEXT NOT NULL DEFAULT '');
    CREATE TABLE IF NOT EXISTS records (
        place INTEGER PRIMARY KEY, user_id TEXT NOT NULL, collection TEXT NOT NULL, key TEXT NOT NULL,
        json TEXT NOT NULL, UNIQUE (user_id, collection, key));
)";

// Reads the columns by number, so the statement must give them in the order of CREATE TABLE, as
// SELECT * does. A new column belongs at the end, or the numbers here must change too.
std::optional<Player> Player::Load(Database& database, const char* statement, std::string_view id) {
    const auto rows = database.Run(statement, {id});
    if (rows.empty()) return std::nullopt;
    const Database::Row& row = rows[0];
    Player player;
    player._database = &database;
    player.userId = row[0];
    player.playerId = row[1];
    player.created = row[2];
    player.device = row[3];
    player.status = std::stoi(row[4]);
    player.logIndex = std::stoll(row[5]);
    player.logHash = row[6];
    return player;
}

std::optional<Player> Player::WithUserId(Database& database, std::string_view userId) {
    return Load(database, "SELECT * FROM players WHERE user_id = ?", userId);
}

std::optional<Player> Player::WithPlayerId(Database& database, std::string_view playerId) {
    return Load(database, "SELECT * FROM players WHERE player_id = ?", playerId);
}

Player Player::Add(Database& database, std::string_view userId, std::string_view playerId, std::string_view created) {
    database.Run("INSERT INTO players (user_id, player_id, created) VALUES (?, ?, ?)", {userId, playerId, created});
    // Read back from the database, so that the returned player has the table's defaults as well.
    return WithUserId(database, userId).value();
}

void Player::Save() const {
    _database->Run("UPDATE players SET device = ?, status = ?, log_index = ?, log_hash = ? WHERE user_id = ?",
                   {device, status, logIndex, logHash, userId});
}

void Player::Delete() const {
    // No foreign key ties the records to their player, so they have to be deleted by a statement
    // of their own.
    _database->Run("DELETE FROM records WHERE user_id = ?", {userId});
    _database->Run("DELETE FROM players WHERE user_id = ?", {userId});
}

// It comes with the player's uploads, so it may be anything.
int Player::Stage(const Tables& tables) const {
    const int last = tables.Rows("stage").Count(), stage = Record("stage_info")["current_stage"].AsInt();
    // With 50 stages written, the result lies between 1 and 51, where 51 stands for having cleared
    // all: an uploaded 900 becomes 51, and -3 becomes 1. Without a stage table the upper bound is
    // 32767.
    return std::clamp(stage, 1, last > 0 ? last + 1 : INT16_MAX);
}

Json Player::Record(std::string_view collection, std::string_view key) const {
    const auto json = _database->First("SELECT json FROM records WHERE user_id = ? AND collection = ? AND key = ?",
                                       {userId, collection, key});
    return json ? Json::Parse(*json) : Json();
}

Json Player::Collection(std::string_view collection) const {
    // A missing single record and an empty map both come out as an empty object, whereas Record
    // tells a missing one apart.
    if (!IsMap(collection)) {
        const Json record = Record(collection);
        return record ? record : Json::Object();
    }
    Json records = Json::Object();
    for (const auto& row : _database->Run(
             "SELECT key, json FROM records WHERE user_id = ? AND collection = ? ORDER BY place", {userId, collection}))
        records.Set(row[0], Json::Parse(row[1]));
    return records;
}

void Player::Write(std::string_view collection, std::string_view key, const Json& record) const {
    // The upsert changes the JSON within the old row, which so keeps its `place` and its turn in
    // Collection. Replacing the row would move it to the end.
    _database->Run("INSERT INTO records (user_id, collection, key, json) VALUES (?, ?, ?, ?) "
                   "ON CONFLICT (user_id, collection, key) DO UPDATE SET json = excluded.json",
                   {userId, collection, key, record.Write()});
}

void Player::Remove(std::string_view collection, std::string_view key) const {
    _database->Run("DELETE FROM records WHERE user_id = ? AND collection = ? AND key = ?", {userId, collection, key});
}

}  // namespace Local
