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

void OfflineValidationDataManager::ChangeAttribute(int actionId, int id, int sub, int countDiff) {
    ServerDatas::UserAttr& attributes = PlayerAttributes();
    int& count = id == OfflineAction::TYPE_CASH   ? attributes.cash
                 : id == OfflineAction::TYPE_STAR ? attributes.star
                                                  : attributes.heart;
    count = SumOfCounts(count, countDiff);
    AppendOfflineLog(actionId, id, sub, count, countDiff);
    if (IsSignedIn())  // else these are not the player's
        _state.NoteForCache("user_attr", OfflineState::EMPTY_STRING, ServerDatas::EncodeAsJson(attributes));
    ServerModel::Instance().Dispatch(ServerModel::EEventListenerKey::user_attr);
}

// An endless item that still runs is made longer; the time of any other begins now.
static double ExpiryAfterGrant(const ServerDatas::Item& item, const ServerStatics::Item& row) {
    const double now = TimeManager::GetUnixTimeStampServerNow();
    return (row.type == ENDLESS_ITEM ? std::max(item.expiredTime, now) : now) + row.value * 60'000.0;
}

// Of an item that lasts for a time the player has one or none, however many were asked for.
void OfflineValidationDataManager::ChangeItem(int actionId, int itemId, int countDiff) {
    ServerModel& model = ServerModel::Instance();
    auto& slot = model.item_set[Text::From(itemId)];
    if (!slot) slot = std::make_shared<ServerDatas::Item>();
    ServerDatas::Item& item = *slot;
    ServerDatas::DecodeFromJson(item, Json::Object().Set("item_id", itemId));

    const auto row = Statics::Instance().item.Get(itemId);
    const bool isEndless = row && row->type == ENDLESS_ITEM && !ExtensionMethod::IsNullOrEmpty(row->inf_type);
    if (isEndless || (row && row->type == TIMED_ITEM)) {
        const bool isGranted = countDiff > 0;
        countDiff = int(isGranted) - int(item.count > 0);
        item.count = int(isGranted);
        if (isGranted) item.SetExpireTime(ExpiryAfterGrant(item, *row));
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

// All the time that is left of one kind goes to this item; the others of the kind expire.
void OfflineValidationDataManager::CheckInfinityItemProcess(int subId, Items& item_set) {
    const auto row = Statics::Instance().item.Get(subId);
    if (!row) return Log::Error(Text::Format("The table item has no row {0}", subId));

    const double now = TimeManager::GetUnixTimeStampServerNow();
    double total = 0;
    for (const auto& [key, item] : item_set)
        if (item && item->inf_type == row->inf_type) total += std::max(item->expiredTime - now, 0.0);
    if (total <= 0) return;
    total = std::min(total, TimedItem::LONGEST.TotalMilliseconds());
    for (const auto& [key, item] : item_set)
        if (item && item->inf_type == row->inf_type) item->SetExpireTime(item->item_id == subId ? now + total : 0);
}
