#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/DateTime.h"
#include "engine/values/Json.h"
#include "localserver/Goods.h"
#include "localserver/Player.h"
#include "localserver/Post.h"
#include "localserver/Refusal.h"

class RandomSource;

namespace Local {

class Database;
class Tables;

// What the calls of one request share. The entries of a batch write into the same reply.
struct Request {
    Database& database;
    const Tables& tables;
    RandomSource& random;
    std::string device;
    DateTime now;  // UTC
    Json reply = Json::Object();
};

// One call, as the function that serves it sees it. To refuse, throw a Refusal.
//
//   void TakeDailyCash(Call& call) {
//       const Json row = call.tables.Row("daily_cash", "id", call.Text("id"));
//       if (!row) throw Refusal{Refusal::NOT_ALLOWED, "there is no such gift"};
//       call.Grant(row["item_ids"].View());
//       call.Put("cashshop_info", call.Caller().Collection("cashshop_info").Set("updated", call.now.ToText()));
//   }
class Call {
public:
    Call(Request& request, std::string path, Arguments arguments);

    Database& database;
    const Tables& tables;
    RandomSource& random;
    const std::string& device;
    const DateTime now;
    const std::string path;
    std::int64_t Milliseconds() const;  // `now`, since 1970
    std::string Today() const;          // "2026-12-27"

    // An argument that is missing or malformed refuses the request.
    bool Has(std::string_view name) const;  // sent, and not empty
    std::string Text(std::string_view name) const;
    std::string OptionalText(std::string_view name) const;
    std::int64_t Number(std::string_view name) const;
    bool Flag(std::string_view name) const;
    Json Object(std::string_view name) const;                    // empty when it isn't sent
    std::vector<std::string> List(std::string_view name) const;  // empty when it isn't sent

    Player& Caller();                       // refuses the request when there is none
    Player* FindCaller();                   // the player whom "user_id" names, if they are bound to this device
    void ActAs(std::string_view argument);  // for a call that names its player in another one

    // Maps ("..._set") merge with what the reply has; any other value takes the place of the earlier one.
    void Answer(std::string_view key, const Json& value);
    void AnswerWith(std::string_view collection);  // the whole of one of the caller's
    void AnswerWithGoods();  // all that they have: for whoever may ask again, since the reply with a gift was lost
    void AnswerWithTables(const Json& clientVersions);  // all whose version differs
    void AnswerWithCalendar();                          // the tables that change with the date

    // Write one of the caller's records, and put it into the reply.
    void Put(std::string_view collection, const Json& record);
    void Put(std::string_view collection, std::string_view key, const Json& record);

    // Move the caller's goods, and put the changed records into the reply. Spending more than they have refuses.
    void Grant(const Goods& goods);
    void Grant(std::string_view list);  // "1:0:50,3:3001:2"
    void Spend(const Goods& goods);
    void Spend(std::string_view list);

    // A reward that the game may ask for again when the reply was lost: it is granted the first time, and stands in the
    // "reward_list" each time, under the path of the call unless another reason is given. Another device of the player
    // gets the goods alone: the first one still has to show them. An empty list says that nothing is due.
    void Reward(std::string_view list, bool isFirst, const char* reason = nullptr);

    void KeepLog(std::string_view text);  // in the table "logs", for developers to read
    static const char* const TABLES;

private:
    static constexpr int KEPT_LOGS = 1000;

    [[noreturn]] static void RefuseArgument(std::string_view name);

    Arguments _arguments;
    Json _reply;
    std::string _callerArgument = "user_id";
    std::optional<Player> _caller;
};

}  // namespace Local
