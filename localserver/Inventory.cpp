#include "localserver/Inventory.h"

#include <algorithm>
#include <stdexcept>

#include "engine/values/Text.h"
#include "localserver/Durations.h"
#include "localserver/Player.h"
#include "localserver/Tables.h"

namespace Local {

static constexpr const char* BOUGHT_CASH = "parlo_cash_buy";  // of user_attr; a part of "cash"

static const char* AttributeOf(const Goods& goods) {
    if (goods.type == Goods::CASH) return "cash";
    if (goods.type == Goods::HEART) return "heart";
    if (goods.type == Goods::STAR) return "star";
    throw std::runtime_error("there are no goods of type " + std::to_string(goods.type));
}

// Unlimited items of one kind share their time. Empty for an item of no such kind.
static std::string KindOf(const Json& itemRow) {
    const std::string kind = itemRow["inf_type"].AsText();
    return Text::EqualsIgnoringCase(kind, "null") || Text::EqualsIgnoringCase(kind, "none") ? "" : kind;
}

Json Inventory::ItemRow(int item) const { return _tables.Row("item", "id", std::to_string(item)); }

Json Inventory::ItemRecord(int item) const {
    const Json record = _player.Record("item_set", std::to_string(item));
    return record ? record : Json::Object().Set("item_id", item).Set("count", 0);
}

bool Inventory::IsTimed(const Goods& goods) const {
    if (goods.type != Goods::ITEM) return false;
    const Json row = ItemRow(goods.item);
    return row["type"].AsInt() == TIMED || (row["type"].AsInt() == UNLIMITED && !KindOf(row).empty());
}

std::int64_t Inventory::CountOf(const Goods& goods) const {
    if (goods.type == Goods::ITEM) return ItemRecord(goods.item)["count"].AsLong();
    return _player.Record("user_attr")[AttributeOf(goods)].AsLong();
}

void Inventory::Add(const Goods& goods, std::int64_t time) {
    if (!IsTimed(goods)) return SetCount(goods, CountOf(goods) + goods.count);

    const Json row = ItemRow(goods.item);
    const std::int64_t duration = row["value"].AsInt() * MINUTE;
    if (row["type"].AsInt() == UNLIMITED)
        return Pool(goods.item, std::max<std::int64_t>(goods.count, 1) * duration, time);
    WriteItem(ItemRecord(goods.item).Set("count", 1).Set("expire_at", time + duration));
}

// A timed item that is used up keeps its expiry, as it does on the device.
void Inventory::Take(const Goods& goods) { SetCount(goods, IsTimed(goods) ? 0 : CountOf(goods) - goods.count); }

void Inventory::SetCount(const Goods& goods, std::int64_t count) {
    count = std::clamp<std::int64_t>(count, 0, INT32_MAX);  // the client reads anything larger as 0
    if (goods.type == Goods::ITEM) return WriteItem(ItemRecord(goods.item).Set("count", count));
    WriteAttributes(_player.Collection("user_attr").Set(AttributeOf(goods), count));
}

void Inventory::MarkAsBought(std::int64_t cash) {
    Json attributes = _player.Collection("user_attr");
    WriteAttributes(attributes.Set(BOUGHT_CASH, attributes[BOUGHT_CASH].AsLong() + cash));
}

void Inventory::WriteAttributes(Json attributes) {
    if (const std::int64_t cash = attributes["cash"].AsLong(); attributes[BOUGHT_CASH].AsLong() > cash)
        attributes.Set(BOUGHT_CASH, cash);
    _player.Write("user_attr", attributes);
    _changed.Set("user_attr", attributes);
}

std::vector<Json> Inventory::RecordsOfKind(int item) const {
    const std::string kind = KindOf(ItemRow(item));
    std::vector<Json> records;
    for (const auto& [key, record] : _player.Collection("item_set").Members()) {
        const int other = record["item_id"].AsInt();
        if (other == item || (!kind.empty() && KindOf(ItemRow(other)) == kind)) records.push_back(record);
    }
    return records;
}

// What is left of all items of its kind goes to the one that came last.
void Inventory::Pool(int item, std::int64_t added, std::int64_t time) {
    std::int64_t expiry = time + added;
    for (Json& record : RecordsOfKind(item)) {
        expiry += std::max<std::int64_t>(record["expire_at"].AsLong() - time, 0);
        WriteItem(record.Set("expire_at", 0));
    }
    WriteItem(ItemRecord(item).Set("count", 1).Set("expire_at", std::min(expiry, time + LONGEST_TIME)));
}

void Inventory::WriteItem(const Json& record) {
    const std::string key = record["item_id"].AsText();
    _player.Write("item_set", key, record);
    _changed.Set("item_set", _changed["item_set"].Set(key, record));
}

}  // namespace Local
