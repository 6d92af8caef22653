/*
 * Wraps one SQLite connection: opening proves the file whole and sets its schema and journal mode
 * before anybody else uses it. Statements with values go through Run, which keeps each one
 * prepared under its text, while RunAll hands whole scripts to the library. Library results that
 * are checked go to Check, which turns them into the exception types of the class. A Transaction
 * works on the same connection, so whatever is run while it lives belongs to it.
 */
#include "localserver/Database.h"

#include <sqlite3.h>

#include <cerrno>

#include "engine/Log.h"
#include "engine/files/Files.h"

namespace Local {

Database::Database(const std::string& path, bool isDurable, bool hasPlayers)
    : _path(path), _connection(nullptr, sqlite3_close) {
    // This comes before the library sees the path, because opening a missing file would create an
    // empty database there and hide the loss.
    if (hasPlayers && Files::Size(path).value_or(0) == 0)
        throw Unreadable(path + (Files::Size(path) ? " is damaged: it is empty" : " is missing"));
    Files::MakeFolder(path.substr(0, path.rfind('/')));
    try {
        Open();
    } catch (const Unreadable&) {
        if (!OpensWithoutLog()) throw;
    }
    // A new file reads 0, so with SCHEMA at 1 it is stamped below, and the next start reads 1 and
    // leaves it. The test for a newer schema stands before the first statement that writes.
    const int schema = std::stoi(First("PRAGMA user_version").value());
    if (schema > SCHEMA) throw OfNewerGame(path + " was written by a newer game");

    RunAll(isDurable ? "PRAGMA synchronous = FULL" : "PRAGMA synchronous = OFF");
    UseWriteAheadLog();
    if (schema < SCHEMA) RunAll(("PRAGMA user_version = " + std::to_string(SCHEMA)).c_str());
}

Database::~Database() = default;

// Until the file has proved whole, closing it leaves it and its log as they are.
void Database::Open() {
    // Statements go before their connection, since sqlite3_close refuses to close while one is
    // still alive.
    _prepared.clear();
    _connection.reset();
    sqlite3* opened = nullptr;
    const int result = sqlite3_open(_path.c_str(), &opened);
    // Even a failed open usually gives a handle. It must be owned before the check, which reads
    // the message from it and may throw.
    _connection.reset(opened);
    Check(result);
    sqlite3_busy_timeout(opened, BUSY_MILLISECONDS);
    sqlite3_db_config(opened, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
    if (First("PRAGMA quick_check(1)") != "ok") throw Unreadable(_path + " is damaged");
    sqlite3_db_config(opened, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 0, nullptr);
}

// A game that was killed leaves a log of its last changes. When somebody has put a copy in the file's place, the
// library would write that log into it, which belongs to the file before.
bool Database::OpensWithoutLog() {
    const std::string log = _path + "-wal", aside = log + ".old";
    if (!Files::Move(log, aside)) return false;
    try {
        Open();
    } catch (const std::exception&) {
        // The log returns to its place, so a failed attempt leaves the files as they were found,
        // and the constructor throws its first error again.
        Files::Move(aside, log);
        return false;
    }
    Log::Warning(_path + " is whole without its log, which is now " + aside);
    return true;
}

// The library doesn't wait for this switch by itself when two games start together.
void Database::UseWriteAheadLog() {
    int result = SQLITE_BUSY;
    // The pauses are added up until they reach BUSY_MILLISECONDS. If the file is still busy then,
    // the last result goes to Check and throws.
    for (int waited = 0; waited < BUSY_MILLISECONDS; waited += sqlite3_sleep(2)) {
        result = sqlite3_exec(_connection.get(), "PRAGMA journal_mode = WAL", nullptr, nullptr, nullptr);
        if (result != SQLITE_BUSY) break;
    }
    Check(result);
}

void Database::Check(int result) const {
    if (result == SQLITE_OK) return;
    const std::string what = _path + ": " + sqlite3_errmsg(_connection.get());
    const int cause = sqlite3_system_errno(_connection.get());
    // A full disk or a used-up quota can also surface as a general I/O error, so the system's own
    // error number is looked at too.
    if (result == SQLITE_FULL || cause == ENOSPC || cause == EDQUOT) throw DiskIsFull(what);
    if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB) throw Unreadable(what);
    throw std::runtime_error(what);
}

std::vector<Database::Row> Database::Run(const char* statement, std::initializer_list<Value> values) {
    auto known = _prepared.find(statement);
    if (known == _prepared.end()) {
        sqlite3_stmt* made = nullptr;
        Check(sqlite3_prepare_v2(_connection.get(), statement, -1, &made, nullptr));
        known = _prepared.try_emplace(statement, made, sqlite3_finalize).first;
    }
    sqlite3_stmt* prepared = known->second.get();

    int place = 0;
    for (const Value& value : values) {
        // Text is bound without a copy, so the caller's views must live until the statement has
        // been reset. An empty view may hold a null pointer, which the library would store as
        // NULL, hence the literal.
        const auto* text = std::get_if<std::string_view>(&value);
        if (!text) Check(sqlite3_bind_int64(prepared, ++place, std::get<std::int64_t>(value)));
        else if (text->empty()) Check(sqlite3_bind_text(prepared, ++place, "", 0, SQLITE_STATIC));
        else Check(sqlite3_bind_text64(prepared, ++place, text->data(), text->size(), SQLITE_STATIC, SQLITE_UTF8));
    }

    std::vector<Row> rows;
    while (sqlite3_step(prepared) == SQLITE_ROW) {
        Row& row = rows.emplace_back();
        for (int column = 0; column < sqlite3_column_count(prepared); ++column) {
            const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(prepared, column));
            row.emplace_back(text ? text : "", static_cast<std::size_t>(sqlite3_column_bytes(prepared, column)));
        }
    }
    // The loop ends alike on the last row and on an error. Resetting before the check leaves the
    // statement ready for its next use even when this throws.
    const int result = sqlite3_reset(prepared);  // tells how the last step went
    Check(result);
    sqlite3_clear_bindings(prepared);
    return rows;
}

// Empty only when there is no row at all: a NULL in column 0 comes back as an empty string.
std::optional<std::string> Database::First(const char* statement, std::initializer_list<Value> values) {
    std::vector<Row> rows = Run(statement, values);
    return rows.empty() ? std::nullopt : std::optional(std::move(rows[0][0]));
}

void Database::RunAll(const char* statements) {
    Check(sqlite3_exec(_connection.get(), statements, nullptr, nullptr, nullptr));
}

Database::Transaction::Transaction(Database& database) : _database(database) {
    // IMMEDIATE takes the write lock now, waiting up to the busy timeout, and not at the first
    // change, where a transaction that has already read could fail.
    database.Run("BEGIN IMMEDIATE");
    _changesBefore = sqlite3_total_changes64(database._connection.get());
}

Database::Transaction::~Transaction() {
    sqlite3* connection = _database._connection.get();
    // Autocommit is off while a transaction is open, so this does nothing after a commit or after
    // the library has rolled back by itself. The result is ignored because a destructor must not
    // throw.
    if (!sqlite3_get_autocommit(connection)) sqlite3_exec(connection, "ROLLBACK", nullptr, nullptr, nullptr);
}

bool Database::Transaction::HasChanges() const {
    return sqlite3_total_changes64(_database._connection.get()) != _changesBefore;
}

void Database::Transaction::Commit() { _database.Run("COMMIT"); }

}  // namespace Local
