#include <algorithm>

#include "core/ExtensionMethod.h"
#include "data/ItemIdsData.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/TimedItem.h"
#include "data/model/records/Item.h"
#include "data/model/records/RecordJson.h"
#include "data/model/records/UserAttr.h"
#include "data/statics/Item.h"
#include "data/statics/Statics.h"
#include "data/statics/service/OfflineAction.h"
#include "engine/Log.h"
#include "engine/values/Text.h"
#include "server/offline/OfflineValidationDataManager.h"

// How OfflineValidationDataManager changes cash, stars, hearts and items

using ServerStatics::OfflineAction;

static constexpr int TIMED_ITEM = 7, ENDLESS_ITEM = 8;  // in the column "type" of items

static int SumOfCounts(int a, int b) {
    return int(std::clamp<std::int64_t>(std::int64_t(a) + b, INT32_MIN, INT32_MAX));
}

static ServerDatas::UserAttr& PlayerAttributes() {
    auto& attributes = ServerModel::Instance().user_attr;
    if (!attributes) attributes = std::make_shared<ServerDatas::UserAttr>();
    return *attributes;
}

static bool RefuseGoods(const char* why, int actionId, int id, int sub, int countDiff) {
    Log::Error(why + Text::Format("(ActionId: {0}, goods:{1}:{2}:{3})", actionId, id, sub, countDiff));
    return false;
}

bool OfflineValidationDataManager::IsAllowed(int actionId, int id, int sub, int countDiff) {
    if (Statics::Instance().offline_action.IsEmpty()) {  // as when a stage is tried out without a login
        Log::Warning(Text::Format("The offline action {0} changes nothing: the tables are not loaded", actionId));
        return false;
    }
    const auto action = Statics::Instance().offline_action.Get(actionId);
    if (!action) return RefuseGoods("The table offline_action has no such row ", actionId, id, sub, countDiff);
    if ((countDiff < 0 && action->action_type == "GET") || (countDiff > 0 && action->action_type == "USE"))
        return RefuseGoods("액션 아이디와 변동률이 일치하지 않습니다.", actionId, id, sub, countDiff);
    // On the way to the title the model has forgotten what the player owns. Whatever they spent there would be a debt,
    // for which the server rejects the whole log.
    if (countDiff < 0 && Instance()._isLoaded && ServerModel::Instance().user_id().empty()) {
        Log::Warning(Text::Format("The offline action {0} comes too late: the game returns to the title", actionId));
        return false;
    }
    return true;
}

bool OfflineValidationDataManager::UpdateOfflineLog(int actionId, int id, int sub, int countDiff, bool save) {
    if (countDiff == 0) return RefuseGoods("변경된 내역이 없습니다.", actionId, id, sub, 0);
    if (!IsAllowed(actionId, id, sub, countDiff)) return false;
    if (id == OfflineAction::TYPE_HEART) return UpdateOfflineHeartLog(actionId, countDiff, "", false, save);
    if (id != OfflineAction::TYPE_CASH && id != OfflineAction::TYPE_STAR && id != OfflineAction::TYPE_ITEM) {
        Log::Error(Text::Format("Invalid goods id[{0}].", id));
        return false;
    }

    const OneChange change(save);
    if (id == OfflineAction::TYPE_ITEM) ChangeItem(actionId, sub, countDiff);
    else ChangeAttribute(actionId, id, sub, countDiff);
    return true;
}

bool OfflineValidationDataManager::UpdateOfflineHeartLog(int actionId, int countDiff, const std::string& heartTm,
                                                         bool sync, bool save) {
    const int hearts = OfflineAction::TYPE_HEART;
    if (countDiff == 0 && !sync) return RefuseGoods("inCountDiff == 0 && !inSync ", actionId, hearts, 0, 0);
    if (!IsAllowed(actionId, hearts, 0, countDiff)) return false;
    LoadIfNeeded();
    if (sync) countDiff = SumOfCounts(countDiff, -std::max(PlayerAttributes().heart, -INT32_MAX));
    if (countDiff == 0) return false;

    const OneChange change(save);
    if (!ExtensionMethod::IsNullOrEmpty(heartTm)) {
        PlayerAttributes().heart_last_changed = heartTm;
        _state.heartTm = ExtensionMethod::DoubleValue(heartTm);
    }
    ChangeAttribute(actionId, hearts, 0, countDiff);
    return true;
}

void OfflineValidationDataManager::GrantAll(int actionId, std::string_view itemIds) {
    if (ExtensionMethod::IsNullOrEmpty(itemIds)) return;
    for (const ItemIdsData& item : ItemIdsData::ParseItemIDs(itemIds))
        UpdateOfflineLog(actionId, item.item_type, item.item_subId, item.item_count, false);
}

static int& CountOf(ServerDatas::UserAttr& attributes, int id) {
    if (id == OfflineAction::TYPE_CASH) return attributes.cash;
    return id == OfflineAction::TYPE_STAR ? attributes.star : attributes.heart;
}

void OfflineValidationDataManager::ChangeAttribute(int actionId, int id, int sub, int countDiff) {
    ServerDatas::UserAttr& attributes = PlayerAttributes();
    int& count = CountOf(attributes, id);
    count = SumOfCounts(count, countDiff);
    AppendOfflineLog(actionId, id, sub, count, countDiff);
    if (IsSignedIn())  // else these are not the player's
        _state.NoteForCache("user_attr", OfflineState::EMPTY_STRING, ServerDatas::EncodeAsJson(attributes));
    ServerModel::Instance().Dispatch(ServerModel::EEventListenerKey::user_attr);
}

static bool IsEndless(const ServerStatics::Item* row) {
    return row && row->type == ENDLESS_ITEM && !ExtensionMethod::IsNullOrEmpty(row->inf_type);
}

static bool IsTimed(const ServerStatics::Item* row) { return IsEndless(row) || (row && row->type == TIMED_ITEM); }

// An endless item that still runs is made longer; the time of any other begins now.
static double ExpiryAfterGrant(const ServerDatas::Item& item, const ServerStatics::Item& row, double now) {
    return (row.type == ENDLESS_ITEM ? std::max(item.expiredTime, now) : now) + row.value * 60'000.0;
}

// All the time that is left of one kind goes to this item; the others of the kind expire.
static void PoolEndless(int itemId, std::string_view kind, OfflineValidationDataManager::Items& items, double now) {
    double total = 0;
    for (const auto& [key, item] : items)
        if (item && item->inf_type == kind) total += std::max(item->expiredTime - now, 0.0);
    if (total <= 0) return;
    total = std::min(total, TimedItem::LONGEST.TotalMilliseconds());
    for (const auto& [key, item] : items)
        if (item && item->inf_type == kind) item->SetExpireTime(item->item_id == itemId ? now + total : 0);
}

static ServerDatas::Item& FindOrAddItem(OfflineValidationDataManager::Items& items, int itemId) {
    auto& item = items[Text::From(itemId)];
    if (!item) item = std::make_shared<ServerDatas::Item>();
    ServerDatas::DecodeFromJson(*item, Json::Object().Set("item_id", itemId));
    return *item;
}

// Of an item that lasts for a time the player has one or none. Several endless ones last so many times as long; an
// entry of the log stands for one of them.
void OfflineValidationDataManager::ChangeItem(int actionId, int itemId, int countDiff) {
    const auto row = Statics::Instance().item.Get(itemId);
    const bool isEndless = IsEndless(row.get());
    for (; isEndless && countDiff > 1; --countDiff) ChangeItem(actionId, itemId, 1);

    ServerModel& model = ServerModel::Instance();
    ServerDatas::Item& item = FindOrAddItem(model.item_set, itemId);
    if (IsTimed(row.get())) {
        const bool isGranted = countDiff > 0;
        countDiff = int(isGranted) - int(item.count > 0);
        item.count = int(isGranted);
        if (isGranted) item.SetExpireTime(ExpiryAfterGrant(item, *row, TimeManager::GetUnixTimeStampServerNow()));
        if (isGranted && isEndless) CheckInfinityItemProcess(itemId, model.item_set);
    } else {
        item.count = SumOfCounts(item.count, countDiff);
    }

    AppendOfflineLog(actionId, OfflineAction::TYPE_ITEM, itemId, item.count, countDiff);
    for (const auto& [key, other] : model.item_set)
        if (IsSignedIn() && (other.get() == &item || (isEndless && other && other->inf_type == item.inf_type)))
            _state.NoteForCache("item_set", key, ServerDatas::EncodeAsJson(*other));
    model.Dispatch(ServerModel::EEventListenerKey::item_set);
}

void OfflineValidationDataManager::CheckInfinityItemProcess(int subId, Items& item_set) {
    const auto row = Statics::Instance().item.Get(subId);
    if (!row) return Log::Error(Text::Format("The table item has no row {0}", subId));
    PoolEndless(subId, row->inf_type, item_set, TimeManager::GetUnixTimeStampServerNow());
}

// Putting entries on top of an answer that was written without them

namespace {

struct Entry {
    int action, id, sub, change;
    double time;
};

std::vector<Entry> ReadEntries(const std::string& log) {
    std::vector<Entry> entries;
    for (const std::string& text : Text::Split(log, ';')) {
        const auto parts = Text::Split(text, ':');
        if (parts.size() != 6) continue;
        const auto number = [&](int part) { return ExtensionMethod::IntValue(parts[part]); };
        entries.push_back({number(0), number(1), number(2), number(4), ExtensionMethod::DoubleValue(parts[5])});
    }
    return entries;
}

// Endless items of one kind share their time, so an answer that brings one of them speaks of all.
bool SpeaksOf(const Json& items, int itemId) {
    if (items.Has(Text::From(itemId))) return true;
    const auto& table = Statics::Instance().item;
    const auto row = table.Get(itemId);
    if (!IsEndless(row.get())) return false;
    for (const auto& [key, record] : items.Members())
        if (const auto other = table.Get(ExtensionMethod::IntValue(key)); other && other->inf_type == row->inf_type)
            return true;
    return false;
}

void RedoItem(const Entry& entry, OfflineValidationDataManager::Items& items) {
    ServerDatas::Item& item = FindOrAddItem(items, entry.sub);
    const auto row = Statics::Instance().item.Get(entry.sub);
    if (!IsTimed(row.get())) {
        item.count = SumOfCounts(item.count, entry.change);
        return;
    }
    const auto action = Statics::Instance().offline_action.Get(entry.action);  // the change may be 0 both ways
    item.count = int(action && action->action_type == "GET");
    if (item.count == 0) return;
    item.SetExpireTime(ExpiryAfterGrant(item, *row, entry.time));
    if (IsEndless(row.get())) PoolEndless(entry.sub, row->inf_type, items, entry.time);
}

}  // namespace

// What the answer doesn't bring still has its changes.
void OfflineValidationDataManager::RedoGoods(const std::string& log, const Json& answer) {
    ServerModel& model = ServerModel::Instance();
    const auto entries = ReadEntries(log);
    if (answer["user_attr"] && model.user_attr) {
        ServerDatas::UserAttr& attributes = *model.user_attr;
        for (const Entry& entry : entries)
            if (entry.id != OfflineAction::TYPE_ITEM)
                CountOf(attributes, entry.id) = SumOfCounts(CountOf(attributes, entry.id), entry.change);
        // By the device's clock: a late answer has set the server's back to when it was written.
        if (_state.heartTm > ExtensionMethod::DoubleValue(attributes.heart_last_changed) &&
            _state.heartTm <= TimeManager::GetUnixTimeStampNow())
            attributes.heart_last_changed = Text::From(_state.heartTm);
    }

    // A pull has emptied the table, and the server doesn't know yet of what the player got for the first time.
    const Json items = answer["item_set"];
    const auto isLost = [&](int id) { return items && (SpeaksOf(items, id) || !model.item_set.Get(Text::From(id))); };
    std::vector<Entry> lost;
    for (const Entry& entry : entries)
        if (entry.id == OfflineAction::TYPE_ITEM && isLost(entry.sub)) lost.push_back(entry);
    for (const Entry& entry : lost)  // what the server doesn't know yet begins anew
        if (!items.Has(Text::From(entry.sub))) FindOrAddItem(model.item_set, entry.sub).SetExpireTime(0);
    for (const Entry& entry : lost) RedoItem(entry, model.item_set);
}
