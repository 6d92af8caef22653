#include "localserver/Call.h"

#include "engine/values/Text.h"
#include "localserver/Database.h"
#include "localserver/Gains.h"
#include "localserver/Inventory.h"

namespace Local {

const char* const Call::TABLES = R"(
    CREATE TABLE IF NOT EXISTS logs (id INTEGER PRIMARY KEY, time TEXT, device TEXT, path TEXT, text TEXT);
)";

Call::Call(Request& request, std::string path, Arguments arguments)
    : database(request.database),
      tables(request.tables),
      random(request.random),
      device(request.device),
      now(request.now),
      path(std::move(path)),
      _arguments(std::move(arguments)),
      _reply(request.reply) {}

std::int64_t Call::Milliseconds() const { return static_cast<std::int64_t>(now.UnixMilliseconds()); }

std::string Call::Today() const { return now.ToText("yyyy-MM-dd"); }

void Call::RefuseArgument(std::string_view name) {
    throw Refusal{Refusal::BAD_ARGUMENT, "\"" + std::string(name) + "\" is missing or malformed"};
}

bool Call::Has(std::string_view name) const {
    const std::string* text = _arguments.Find(name);
    return text && !text->empty();
}

std::string Call::Text(std::string_view name) const {
    if (!Has(name)) RefuseArgument(name);
    return _arguments.Get(name);
}

std::string Call::OptionalText(std::string_view name) const { return _arguments.Get(name); }

std::int64_t Call::Number(std::string_view name) const {
    const auto number = ::Text::ParseLong(Text(name));
    if (!number) RefuseArgument(name);
    return *number;
}

bool Call::Flag(std::string_view name) const {
    const auto flag = ::Text::ParseBool(Text(name));
    if (!flag) RefuseArgument(name);
    return *flag;
}

Json Call::Object(std::string_view name) const {
    const Json object = Has(name) ? Json::Parse(Text(name)) : Json::Object();
    if (!object.IsObject()) RefuseArgument(name);
    return object;
}

std::vector<std::string> Call::List(std::string_view name) const {
    std::vector<std::string> items;
    for (const std::string& part : ::Text::Split(OptionalText(name), ','))
        if (const std::string_view item = ::Text::Trim(part); !item.empty()) items.emplace_back(item);
    return items;
}

Player* Call::FindCaller() {
    if (!_caller) _caller = Player::WithUserId(database, OptionalText(_callerArgument));
    return _caller && _caller->device == device && _caller->status != Player::NEIGHBOUR ? &*_caller : nullptr;
}

void Call::ActAs(std::string_view argument) {
    _callerArgument = argument;
    _caller.reset();
}

Player& Call::Caller() {
    if (!FindCaller()) throw Refusal{Refusal::NOT_SIGNED_IN, "this device is not signed in with that user id"};
    return *_caller;
}

void Call::Answer(std::string_view key, const Json& value) {
    Json earlier = _reply[key];
    if (!Player::IsMap(key) || !earlier.IsObject()) _reply.Set(key, value);
    else
        for (const auto& [id, record] : value.Members()) earlier.Set(id, record);
}

void Call::AnswerWith(std::string_view collection) { Answer(collection, Caller().Collection(collection)); }

void Call::AnswerWithGoods() {
    for (const char* collection : {"user_attr", "item_set"}) AnswerWith(collection);
}

// The dispatcher puts the tables in place of the versions as the reply leaves, so that stored replies stay small.
void Call::AnswerWithTables(const Json& clientVersions) { Answer("statics", clientVersions); }
void Call::AnswerWithCalendar() { Answer("statics", "calendar"); }

void Call::Put(std::string_view collection, const Json& record) {
    Caller().Write(collection, record);
    Answer(collection, record);
}

void Call::Put(std::string_view collection, std::string_view key, const Json& record) {
    Caller().Write(collection, key, record);
    Answer(collection, Json::Object().Set(key, record));
}

void Call::Grant(const Goods& goods) {
    if (goods.count < 0) throw Refusal{Refusal::BAD_ARGUMENT, "a negative amount can't be granted"};
    if (goods.count == 0) return;
    Inventory inventory(Caller(), tables);
    inventory.Add(goods, Milliseconds());
    Gains::Note(*this, path, goods);
    for (const auto& [collection, records] : inventory.Changed().Members()) Answer(collection, records);
}

void Call::Grant(std::string_view list) {
    for (const Goods& goods : Goods::Parse(list)) Grant(goods);
}

void Call::Spend(const Goods& goods) {
    if (goods.count < 0) throw Refusal{Refusal::BAD_ARGUMENT, "a negative amount can't be spent"};
    if (goods.count == 0) return;
    Inventory inventory(Caller(), tables);
    if (inventory.CountOf(goods) < goods.count) throw Refusal{Refusal::NOT_ALLOWED, "the player doesn't have enough"};
    inventory.Take(goods);
    Gains::Note(*this, path, {goods.type, goods.item, -goods.count});
    for (const auto& [collection, records] : inventory.Changed().Members()) Answer(collection, records);
}

void Call::Spend(std::string_view list) {
    for (const Goods& goods : Goods::Parse(list)) Spend(goods);
}

void Call::Reward(std::string_view list, bool isFirst, const char* reason) {
    if (isFirst) Grant(list);
    if (isFirst && !list.empty()) Gains::NoteReward(*this);
    for (const Goods& goods : Goods::Parse(list)) {
        const std::string item = std::to_string(goods.item);
        if (goods.type != Goods::ITEM) AnswerWith("user_attr");
        else if (const Json record = Caller().Record("item_set", item))
            Answer("item_set", Json::Object().Set(item, record));
    }
    Json rewards = _reply["reward_list"] ? _reply["reward_list"] : Json::Array();
    if (!list.empty() && Gains::IsRewardOfThisDevice(*this))
        rewards.Add(Json::Object().Set("item_ids", list).Set("reason", reason ? reason : path));
    Answer("reward_list", rewards);
}

void Call::KeepLog(std::string_view text) {
    database.Run("INSERT INTO logs (time, device, path, text) VALUES (?, ?, ?, ?)", {now.ToText(), device, path, text});
    database.Run("DELETE FROM logs WHERE id <= last_insert_rowid() - ?", {KEPT_LOGS});
}

}  // namespace Local
