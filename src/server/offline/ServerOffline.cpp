#include "core/ExtensionMethod.h"
#include "data/TimeManager.h"
#include "data/statics/Statics.h"
#include "data/statics/rewards/StageReward.h"
#include "data/statics/service/OfflineAction.h"
#include "data/statics/shop/ItemPackage.h"
#include "engine/Log.h"
#include "engine/values/Text.h"
#include "server/Server.h"
#include "server/ServerLog.h"
#include "server/offline/AnswerAtOnce.h"
#include "server/offline/OfflineValidationDataManager.h"

// The calls of Server that act on the device

using ServerDatas::Batch;
using ServerStatics::OfflineAction;
using OneChange = OfflineValidationDataManager::OneChange;

static OfflineValidationDataManager& OfflineLog() { return OfflineValidationDataManager::Instance(); }
static std::string OrEmpty(const Server::MaybeText& argument) { return argument.text.value_or(""); }

Batch Server::mission_clear(Callback callback, MaybeText ids, Flag clear_by_pay, Flag) {
    return AnswerAtOnce(callback, OfflineLog().SetMissionClearIds(OrEmpty(ids), clear_by_pay.value, true));
}

Batch Server::mission_set(Callback callback, MaybeText id, JsonValue attr_set, Flag) {
    return AnswerAtOnce(callback, OfflineLog().SetMissionData(OrEmpty(id), attr_set.json, true));
}

Batch Server::eventworld_missionClear(Callback callback, MaybeText ids, Number event_id, Flag, Flag) {
    return AnswerAtOnce(callback, OfflineLog().SetEventMissionClearIds(OrEmpty(ids), int(event_id.value), true));
}

Batch Server::skin_buySkin(Callback callback, MaybeText skin_ids, Flag test, Flag) {
    Log::Info("skin_buySkin_1");
    return AnswerAtOnce(callback, OfflineLog().SetBoughtStructureSkinIds(OrEmpty(skin_ids), test.value, true));
}

Batch Server::skin_changeSkin(Callback callback, MaybeText skin_id, Flag) {
    return AnswerAtOnce(callback, OfflineLog().SetChangedSkinId(OrEmpty(skin_id), true));
}

Batch Server::character_set(Callback callback, JsonValue attr_set, Flag) {
    OfflineLog().UpdateCharacterModel(attr_set.json, true);
    return AnswerAtOnce(callback);
}

Batch Server::structure_set(Callback callback, JsonValue attr_set, Flag) {
    OfflineLog().UpdateStructureModel(attr_set.json, true);
    return AnswerAtOnce(callback);
}

Batch Server::userflag_update(Callback callback, MaybeText key, MaybeText value, Flag) {
    OfflineLog().SetUserFlag(OrEmpty(key), OrEmpty(value), true);
    return AnswerAtOnce(callback);
}

Batch Server::stage_info_set(Callback callback, Number stage, Number episode, Flag, Flag) {
    OfflineLog().SetStageInfo(int(stage.value), int(episode.value), true);
    return AnswerAtOnce(callback);
}

Batch Server::stage_attr_set(Callback callback, Number stage, JsonValue attr_set, Flag) {
    OfflineLog().SetStageStageAttr(Text::From(stage.value), attr_set.json, true);
    return AnswerAtOnce(callback);
}

static void GrantClearReward(int stage, bool givesHeartBack) {
    const OneChange change;
    if (givesHeartBack) OfflineLog().UpdateOfflineHeartLog(OfflineAction::ID_GET_HEART_GAME, 1, "", false, false);
    if (const auto reward = Statics::Instance().stage_reward.Get(stage))
        OfflineLog().GrantAll(OfflineAction::ID_GET_ITME_GAME, reward->item_ids);
    OfflineLog().SetStageClearReward(Text::From(stage), false);
}

Batch Server::stage_reward_clear(Callback callback, Number stage, MaybeText, Flag not_offer_heart_reward, Flag) {
    GrantClearReward(int(stage.value), !not_offer_heart_reward.value);
    return AnswerAtOnce(callback);
}

Batch Server::userAttr_heart_decr(Callback callback, Number count, Flag change_heart_last, Flag) {
    const std::string timer = change_heart_last.value ? Text::From(TimeManager::GetUnixTimeStampServerNow()) : "";
    OfflineLog().UpdateOfflineHeartLog(OfflineAction::ID_USE_HEART_GAME, int(-count.value), timer, false, true);
    return AnswerAtOnce(callback);
}

Batch Server::userAttr_heart_sync(Callback callback, Number heart_new, Number heart_tm, Flag) {
    OfflineLog().UpdateOfflineHeartLog(OfflineAction::ID_GET_HEART_TIME, int(heart_new.value),
                                       Text::From(heart_tm.value), true, true);
    return AnswerAtOnce(callback);
}

// Stops at the first item that is refused; those before it stay spent.
static bool SpendItems(const Json& countsById) {
    const OneChange change(false);
    for (const auto& [id, count] : countsById.Members())
        if (!OfflineLog().UpdateOfflineLog(OfflineAction::ID_USE_ITEM_GAME, OfflineAction::TYPE_ITEM,
                                           ExtensionMethod::IntValue(id), int(-count.AsLong()), true))
            return false;
    return true;
}

Batch Server::item_use(Callback callback, Number, JsonValue items_count_set, Flag) {
    return AnswerAtOnce(callback, SpendItems(items_count_set.json));
}

static bool BuyPackage(int id) {
    const auto package = Statics::Instance().item_package.Get(id);
    if (!package) {
        Log::Error(Text::Format("The table item_package has no row {0}", id));
        return false;
    }
    const OneChange change(false);
    if (!OfflineLog().UpdateOfflineLog(OfflineAction::ID_USE_CASH_SHOP, OfflineAction::TYPE_CASH, 0, -package->cash,
                                       true))
        return false;
    OfflineLog().GrantAll(OfflineAction::ID_GET_ITEM_SHOP, package->item_ids);
    return true;
}

// The report takes the log along to the server, so it waits until the goods stand beside their price.
Batch Server::payment_package(Callback callback, Number package_id, MaybeText shop_type, Number, Flag) {
    if (!BuyPackage(int(package_id.value))) return AnswerAtOnce(callback, false);
    ServerLog::SendLog(EServerMethod::LOGS_STATS, Text::Format("package/{0}/{1}", package_id.value, shop_type.text), {},
                       true);
    return AnswerAtOnce(callback);
}

Batch Server::wendel_receive_reward(Callback callback, MaybeText reward_ids, Flag is_find, Flag) {
    return AnswerAtOnce(callback, OfflineLog().ReceiveWendelRewards(OrEmpty(reward_ids), is_find.value, true));
}

Batch Server::wreward_reward(Callback callback, MaybeText campaign, Number id, MaybeText sheet_name, Flag) {
    return AnswerAtOnce(callback,
                        OfflineLog().ReceiveHvnRandomRewards(OrEmpty(campaign), int(id.value), OrEmpty(sheet_name)));
}

Batch Server::wreward_random_reward(Callback callback, MaybeText campaign, MaybeText sheet_name, Flag) {
    return AnswerAtOnce(callback, OfflineLog().ReceiveHvnRandomRewards(OrEmpty(campaign), OrEmpty(sheet_name)));
}

Batch Server::skin_buySkin_real(Callback callback, MaybeText skin_ids, Flag test, Flag isBatch) {
    return skin_buySkin(std::move(callback), skin_ids, test, isBatch);
}

Batch Server::character_set_real(Callback callback, JsonValue attr_set, Flag isBatch) {
    return character_set(std::move(callback), attr_set, isBatch);
}

Batch Server::structure_set_real(Callback callback, JsonValue attr_set, Flag isBatch) {
    return structure_set(std::move(callback), attr_set, isBatch);
}

Batch Server::userflag_update_real(Callback callback, MaybeText key, MaybeText value, Flag isBatch) {
    return userflag_update(std::move(callback), key, value, isBatch);
}

Batch Server::item_add(Callback, MaybeText, Number, Flag) { return {}; }
Batch Server::userAttr_sync(Callback, Number, Number, MaybeText, Flag) { return {}; }
