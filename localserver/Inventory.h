#pragma once

#include <cstdint>
#include <vector>

#include "engine/values/Json.h"
#include "localserver/Durations.h"
#include "localserver/Goods.h"

namespace Local {

class Player;
class Tables;

// A player's cash, hearts, stars and items. Calls move them with Call::Grant and Call::Spend; only the offline log,
// whose reply carries no records, comes here itself. Times are milliseconds since 1970.
class Inventory {
public:
    Inventory(const Player& player, const Tables& tables) : _player(player), _tables(tables) {}

    std::int64_t CountOf(const Goods& goods) const;
    bool IsTimed(const Goods& goods) const;

    // A timed item is held once; its row says for how long from `time` on. Unlimited ones last so many times as long.
    // In the offline log each is an entry of its own, with the count 0 when one ran already.
    void Add(const Goods& goods, std::int64_t time);
    void Take(const Goods& goods);  // counts stop at 0

    // The records of those that share their time with this one; its own is among them.
    std::vector<Json> RecordsOfKind(int item) const;

    static constexpr std::int64_t LONGEST_TIME = 2 * DAY;  // that unlimited items of one kind add up to

    // So much of the cash was paid for with money. Free cash is spent first.
    void MarkAsBought(std::int64_t cash);

    const Json& Changed() const { return _changed; }  // whole records, as a reply carries them

private:
    static constexpr int TIMED = 7, UNLIMITED = 8;  // values of an item row's "type"

    Json ItemRow(int item) const;
    Json ItemRecord(int item) const;
    void SetCount(const Goods& goods, std::int64_t count);
    void Pool(int item, std::int64_t added, std::int64_t time);
    void WriteAttributes(Json attributes);
    void WriteItem(const Json& record);

    const Player& _player;
    const Tables& _tables;
    Json _changed = Json::Object();
};

}  // namespace Local
