#pragma once

#include <cstdint>
#include <initializer_list>
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

namespace Local {

// The file that the servers of all games on this machine share. Every failure throws std::runtime_error. This is the
// only code that knows the database library.
//
//   for (const auto& row : database.Run("SELECT id, status FROM players WHERE device = ?", {device})) ...
class Database {
public:
    using Value = std::variant<std::string_view, std::int64_t>;
    using Row = std::vector<std::string>;

    static constexpr int SCHEMA = 1;  // goes up when a table changes so that older programs would misread it

    struct Unreadable : std::runtime_error {  // damaged or missing
        using std::runtime_error::runtime_error;
    };
    struct OfNewerGame : std::runtime_error {
        using std::runtime_error::runtime_error;
    };
    struct DiskIsFull : std::runtime_error {
        using std::runtime_error::runtime_error;
    };

    // A file that is damaged, or of a later schema, throws and stays as it is. Commits of a durable database survive a
    // power cut, and take milliseconds. An empty file is what a start leaves that was killed at once; but where
    // somebody has played already, an empty or missing one throws too.
    Database(const std::string& path, bool isDurable, bool hasPlayers = false);
    ~Database();

    // Statements are literals: what comes from outside is bound to their "?".
    std::vector<Row> Run(const char* statement, std::initializer_list<Value> values = {});
    std::optional<std::string> First(const char* statement, std::initializer_list<Value> values = {});  // column 0
    void RunAll(const char* statements);

    // Keeps other writers out while it lives, and takes everything back unless it is committed.
    class Transaction {
    public:
        explicit Transaction(Database& database);
        ~Transaction();
        Transaction(const Transaction&) = delete;

        bool HasChanges() const;
        void Commit();

    private:
        Database& _database;
        std::int64_t _changesBefore = 0;
    };

private:
    static constexpr int BUSY_MILLISECONDS = 5000;

    void Open();
    bool OpensWithoutLog();
    void UseWriteAheadLog();
    void Check(int result) const;

    std::string _path;
    std::unique_ptr<sqlite3, int (*)(sqlite3*)> _connection;
    std::map<std::string, std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)>, std::less<>> _prepared;
};

}  // namespace Local
