#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "data/AskEvents.h"
#include "data/ItemIdsData.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/RecordJson.h"
#include "data/model/records/Stage.h"
#include "data/model/records/StageInfo.h"
#include "data/model/records/UserFlag.h"
#include "data/model/records/world/Character.h"
#include "data/model/records/world/EvMissionStat.h"
#include "data/model/records/world/MissionStat.h"
#include "data/model/records/world/StructureSkins.h"
#include "data/model/records/world/StructureStat.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/service/OfflineAction.h"
#include "data/statics/world/EventMission.h"
#include "data/statics/world/Mission.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "engine/Log.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Text.h"
#include "server/MissionRewards.h"
#include "server/offline/DeviceChanges.h"
#include "server/offline/OfflineValidationDataManager.h"

// How OfflineValidationDataManager changes the player's records. Each is uploaded whole.

using ServerDatas::DecodeFromJson;
using ServerDatas::EncodeAsJson;
using ServerStatics::OfflineAction;

namespace {

constexpr const char* NO_MISSION_IDS =
    "[OfflineValidationDataManager]SetMissionCleearIds - inMissionIds is Null or Empty.";
constexpr const char* NO_SKIN_IDS = "[OfflineValidationDataManager]SetBoughtStructureSkinIds - inIds is Null or Empty.";

std::string DeviceTimeText() { return Text::From(TimeManager::GetUnixTimeStampNow()); }

Json BegunNow(const std::string& id) { return Json::Object().Set("id", id).Set("tm", DeviceTimeText()); }

// The record of that id; a new one starts with these values.
template <class T>
T& FindOrAddRecord(OrderedMap<std::string, std::shared_ptr<T>>& set, std::string_view id, const Json& first = {}) {
    auto& record = set[id];
    if (record) return *record;
    record = std::make_shared<T>();
    if (first) DecodeFromJson(*record, first);
    return *record;
}

template <class T> auto RowOrError(const OrderedMap<std::string, std::shared_ptr<T>>& table, const std::string& id) {
    const auto row = table.Get(id);
    if (!row) Log::Error(Text::Format(" {0} is not contained.", id));
    return row;
}

// One that fails doesn't stop the others.
bool ChangeEach(const std::string& ids, const char* errorForNone, bool save,
                const std::function<bool(const std::string& id)>& changeOne) {
    if (ids.empty()) {
        Log::Error(errorForNone);
        return false;
    }
    const OfflineValidationDataManager::OneChange change(save);
    bool areAllDone = true;
    for (const std::string& id : Text::Split(Text::Replace(ids, " ", ""), ',')) areAllDone &= changeOne(id);
    return areAllDone;
}

// The server keeps the records of an event's world apart from those of the seasons.
std::string EventWorldPrefix() {
    return GameConfig::IsEventWorld() ? Text::Format("EV_{0}_", GameConfig::GetWorldInfo()) : "";
}

std::string PrefixOf(std::string_view collection, const Json& record, const std::string& ofWorld) {
    using enum OfflineState::EServerModelType;
    if (collection == OfflineState::NameOf(ev_mission_stat_set))
        return Text::Format("EV_{0}_", record["event_id"].AsText());
    const bool isOfWorld =
        collection == OfflineState::NameOf(structure_stat_set) || collection == OfflineState::NameOf(character_set);
    return isOfWorld ? ofWorld : "";
}

}  // namespace

void OfflineValidationDataManager::Record(EServerModelType type, const std::string& id, const Json& record,
                                          const std::string& prefix) {
    SetServerModelJsonData(type, prefix + id, record);
    _state.NoteForCache(OfflineState::NameOf(type), id, record);
}

// Those that an answer has replaced. It names them without the prefix that they are uploaded with.
void OfflineValidationDataManager::RedoRecords(const Json& records, const Json& answer) {
    ServerModel& model = ServerModel::Instance();
    for (const auto& [collection, told] : answer.Members()) {
        const Json changed = records[collection];
        if (!changed.IsObject() || collection == OfflineState::NameOf(EServerModelType::user_attr)) continue;
        if (!collection.ends_with("_set")) {
            model.Apply(collection, changed);
            continue;
        }
        for (const auto& [id, record] : told.Members()) {
            const std::string prefix = PrefixOf(collection, record, EventWorldPrefix());
            if (const Json own = changed[prefix + std::string(id)]; own.IsObject())
                model.Apply(collection, Json::Object().Set(id, own));
        }
    }
}

// The tables hold the structures and characters of one world, and what waits may be of several.
void OfflineValidationDataManager::PutBackUnseenRecords() {
    if (!_isLoaded || !IsSignedIn()) return;
    const std::string_view here = NameOf(GameConfig::GetWorldInfo());  // before the flags come back
    const std::string prefixHere = EventWorldPrefix();
    const auto putBack = [&](std::string_view collection, std::string_view key, const Json& record) {
        const std::string prefix = PrefixOf(collection, record, prefixHere);
        const std::string_view world = record["world_id"].View();
        if (key.starts_with(prefix) && (world.empty() || world == here))
            ServerModel::Instance().Apply(collection, Json::Object().Set(key.substr(prefix.size()), record));
    };
    const auto unbooked = ReadUnbookedUpload();
    for (const Json& records : {unbooked ? unbooked->data : Json(), _state.RecordsForUpload()})
        for (const auto& [collection, byKey] : records.Members())
            if (collection.ends_with("_set"))
                for (const auto& [key, record] : byKey.Members()) putBack(collection, key, record);
}

// Missions

// A mission that takes time is paid when it begins, any other when it is cleared.
bool OfflineValidationDataManager::SetMissionData(const std::string& missionId, const Json& attributes, bool save) {
    const auto row = RowOrError(Statics::Instance().mission, missionId);
    if (!row) return false;
    const int stars = row->timeMission() ? row->star : 0;
    if (stars > 0 && !IsAllowed(OfflineAction::ID_USE_STAR_MISSION, OfflineAction::TYPE_STAR, 0, -stars)) return false;

    const OneChange change(save);
    auto& mission = FindOrAddRecord(ServerModel::Instance().mission_stat_set, missionId, BegunNow(missionId));
    const bool startsTimer = row->timeMission() && mission.complete_tm == ServerDatas::MissionStat::NotRunning();
    DecodeFromJson(mission, attributes);
    if (startsTimer) mission.complete_tm = ServerModel::Instance().serverTime().AddSeconds(row->duration);
    Record(EServerModelType::mission_stat_set, missionId, EncodeAsJson(mission));
    if (stars > 0) UpdateOfflineLog(OfflineAction::ID_USE_STAR_MISSION, OfflineAction::TYPE_STAR, 0, -stars, false);
    return true;
}

bool OfflineValidationDataManager::SetMissionClearIds(const std::string& missionIds, bool clearByPay, bool save) {
    return ChangeEach(missionIds, NO_MISSION_IDS, save, [&](auto& id) { return SetMissionClearId(id, clearByPay); });
}

bool OfflineValidationDataManager::SetMissionClearId(const std::string& missionId, bool clearByPay) {
    const auto row = RowOrError(Statics::Instance().mission, missionId);
    if (!row) return false;
    const int stars = row->timeMission() ? 0 : row->star;
    if (stars > 0 && !IsAllowed(OfflineAction::ID_USE_STAR_MISSION, OfflineAction::TYPE_STAR, 0, -stars)) return false;

    const OneChange change;
    auto& mission = FindOrAddRecord(ServerModel::Instance().mission_stat_set, missionId, BegunNow(missionId));
    mission.clear = 1;
    Record(EServerModelType::mission_stat_set, missionId, EncodeAsJson(mission));

    const int cash = row->timeMission() && clearByPay ? mission.TimeMissionPrice : 0;
    if (cash > 0) UpdateOfflineLog(OfflineAction::ID_USE_CASH_MISSION, OfflineAction::TYPE_CASH, 0, -cash, false);
    if (stars > 0) UpdateOfflineLog(OfflineAction::ID_USE_STAR_MISSION, OfflineAction::TYPE_STAR, 0, -stars, false);
    MissionRewards::Grant(missionId, OfflineAction::ID_GET_ITEM_MISSION, row->item_ids);
    return true;
}

bool OfflineValidationDataManager::SetEventMissionClearIds(const std::string& missionIds, int eventId, bool save) {
    return ChangeEach(missionIds, NO_MISSION_IDS, save, [&](auto& id) { return SetEventMissionClearId(id, eventId); });
}

// A mission without a price gives no reward either.
bool OfflineValidationDataManager::SetEventMissionClearId(const std::string& missionId, int eventId) {
    const auto row = RowOrError(Statics::Instance().event_mission, missionId);
    if (!row) return false;
    const bool hasPrice = row->price > 0;

    const auto clear = [&] {
        auto& mission = FindOrAddRecord(ServerModel::Instance().ev_mission_stat_set, missionId,
                                        BegunNow(missionId).Set("event_id", eventId));
        mission.clear = 1;
        Record(EServerModelType::ev_mission_stat_set, missionId, EncodeAsJson(mission),
               Text::Format("EV_{0}_", eventId));
        if (hasPrice) MissionRewards::Grant(missionId, OfflineAction::ID_GET_ITEM_EVENT_MISSION, row->item_ids);
        return true;
    };
    // The report goes last, as it takes the log along to the server.
    const OneChange change(hasPrice);
    if (!hasPrice) return clear();
    if (!AskEvents::PayForMission(eventId, *row)) return false;
    clear();
    AskEvents::OnMissionBought(eventId, *row);
    return true;
}

// The world

bool OfflineValidationDataManager::SetBoughtStructureSkinIds(const std::string& ids, bool test, bool save) {
    return ChangeEach(ids, NO_SKIN_IDS, save, [&](auto& id) { return SetBoughtStructureSkinId(id, test); });
}

// The first skin of a group comes with its mission, and an event's skin with the event: they cost nothing.
bool OfflineValidationDataManager::SetBoughtStructureSkinId(const std::string& id, bool test) {
    const auto row = RowOrError(Statics::Instance().world_structure_skin_v2, id);
    if (!row) return false;

    const OneChange change(false);
    auto& groups = ServerModel::Instance().structure_skins_set;
    const bool isFree = test || !groups.Get(row->target_group_id) || !ExtensionMethod::IsNullOrEmpty(row->event_check);
    auto& group = FindOrAddRecord(groups, row->target_group_id, BegunNow(row->target_group_id));
    if (!group.HasSkin(id)) group.data[id] = {.tm = DeviceTimeText(), .created = DeviceTimeText()};
    UseSkin(row->target_group_id, group, id);

    if (isFree) return true;
    for (const ItemIdsData& cost : ItemIdsData::ParseItemIDs(row->price))
        if (cost.item_count != 0)
            UpdateOfflineLog(OfflineAction::ID_USE_CASH_MISSION, cost.item_type, cost.item_subId, -cost.item_count,
                             false);
    return true;
}

bool OfflineValidationDataManager::SetChangedSkinId(const std::string& id, bool save) {
    const auto row = RowOrError(Statics::Instance().world_structure_skin_v2, id);
    if (!row) return false;

    const OneChange change(save);
    const auto group = ServerModel::Instance().structure_skins_set.Get(row->target_group_id);
    if (!group) {
        Log::Error("The player has no skin of the group " + row->target_group_id);
        return false;
    }
    UseSkin(row->target_group_id, *group, id);
    return true;
}

void OfflineValidationDataManager::UseSkin(const std::string& groupId, ServerDatas::StructureSkins& group,
                                           const std::string& skinId) {
    for (auto& [id, skin] : group.data) skin.use = id == skinId;
    Record(EServerModelType::structure_skins_set, groupId, EncodeAsJson(group));
}

void OfflineValidationDataManager::UpdateStructureModel(const Json& attributesById, bool save) {
    const OneChange change(save);
    for (auto [id, attributes] : attributesById.Members()) {
        auto& structure = FindOrAddRecord(ServerModel::Instance().structure_stat_set, id);
        DecodeFromJson(structure, attributes.Set("id", id));
        Record(EServerModelType::structure_stat_set, std::string(id), EncodeAsJson(structure), EventWorldPrefix());
    }
    ServerModel::Instance().Dispatch(ServerModel::EEventListenerKey::structure_stat_set);
}

void OfflineValidationDataManager::UpdateCharacterModel(const Json& attributesById, bool save) {
    const OneChange change(save);
    for (auto [id, attributes] : attributesById.Members()) {
        auto& character = FindOrAddRecord(ServerModel::Instance().character_set, id);
        DecodeFromJson(character, attributes.Set("id", id));
        Record(EServerModelType::character_set, std::string(id), EncodeAsJson(character), EventWorldPrefix());
    }
}

void OfflineValidationDataManager::SetUserFlag(const std::string& key, const std::string& value, bool save,
                                               ETogether how) {
    if (ExtensionMethod::IsNullOrEmpty(key)) return Log::Error("A flag without a name can't be set");
    const OneChange change(save);
    auto& flag = FindOrAddRecord(ServerModel::Instance().user_flag_set, key);
    _state.knownFlags.Add(key, {flag.value, flag.updated});
    if (how != ETogether::LATER) _state.knownFlags.Find(key)->how = how;  // a call that names it doesn't know better
    MessageBroker::Publish(MessageFlagChanged{key, flag.value, value});
    flag = {key, value, DeviceTimeText()};
    Record(EServerModelType::user_flag_set, key, EncodeAsJson(flag));
    ServerModel::Instance().Dispatch(ServerModel::EEventListenerKey::user_flag_set);
}

// Stages

void OfflineValidationDataManager::SetStageClearReward(const std::string& stage, bool save) {
    const OneChange change(save);
    SetStageStageAttr(stage, Json::Object().Set("cl_rwd_normal", DeviceTimeText()), false);
    UpdateOfflineLog(OfflineAction::ID_GET_STAR_GAME, OfflineAction::TYPE_STAR, 0, 1, false);
}

void OfflineValidationDataManager::SetStageStageAttr(const std::string& stage, const Json& attributes, bool save) {
    const OneChange change(save);
    auto& record = FindOrAddRecord(ServerModel::Instance().stage_set, stage);
    DecodeFromJson(record, attributes);
    Record(EServerModelType::stage_set, stage, EncodeAsJson(record));
    if (const int cash = attributes["cash"].AsInt(); cash != 0)
        UpdateOfflineLog(OfflineAction::ID_GET_CASH_GAME, OfflineAction::TYPE_CASH, 0, cash, false);
}

void OfflineValidationDataManager::SetStageInfo(int stage, int episode, bool save) {
    const OneChange change(save);
    auto& progress = ServerModel::Instance().stage_info;
    if (!progress) progress = std::make_shared<ServerDatas::StageInfo>();
    progress->current_stage = stage;
    progress->current_episode = episode;
    Record(EServerModelType::stage_info, OfflineState::EMPTY_STRING, EncodeAsJson(*progress));
    ServerModel::Instance().Dispatch(ServerModel::EEventListenerKey::stage_info);
}
