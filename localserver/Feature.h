#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Local {

class Call;
class Player;

// The calls of one feature, and the SQL tables that it keeps. A file in calls/ declares one, and that is all:
//
//   const Feature PROGRESS{{
//       {"userattr", Read("user_attr")},
//       {"userflag/del", DeleteFlags},            // void DeleteFlags(Call&)
//       {"logs/stats", KeepLog, Feature::ANYBODY},
//   }, "CREATE TABLE IF NOT EXISTS ..."};
class Feature {
public:
    enum ECaller { SIGNED_IN, ANYBODY };  // SIGNED_IN: the "user_id" must be bound to the calling device

    struct Row {
        std::string_view path;
        std::function<void(Call&)> serve;
        ECaller caller = SIGNED_IN;
    };

    struct Hooks {
        void (*begin)(Call&) = nullptr;                          // at each start of the server; the call has no caller
        void (*forget)(Call&, const Player& deleted) = nullptr;  // the records go by themselves
        std::vector<std::string> ofPlayers = {};                 // tables whose rows then go too, by their "user_id"
    };

    Feature(std::vector<Row> calls, const char* tables = "");
    Feature(std::vector<Row> calls, const char* tables, Hooks hooks);
    ~Feature();
    Feature(const Feature&) = delete;

    static const std::vector<const Feature*>& All();

    const std::vector<Row> calls;
    const char* const tables;
    const Hooks hooks;
};

// A call that answers with the whole of one of the player's collections.
std::function<void(Call&)> Read(std::string collection);

}  // namespace Local
