#include "engine/values/Text.h"
#include "server/Server.h"
#include "server/offline/OfflineValidationDataManager.h"

// The calls of Server that act on the device.

using ServerDatas::Batch;

static OfflineValidationDataManager& OfflineLog() { return OfflineValidationDataManager::Instance(); }
static std::string OrEmpty(const Server::MaybeText& argument) { return argument.text.value_or(""); }

static Batch AnswerAtOnce(const Server::Callback& callback, bool isSuccess = true) {
    if (callback) callback(isSuccess);
    return {};
}

Batch Server::mission_clear(Callback callback, MaybeText ids, Flag clear_by_pay, Flag) {
    return AnswerAtOnce(callback, OfflineLog().SetMissionClearIds(OrEmpty(ids), clear_by_pay.value, true));
}

Batch Server::mission_set(Callback callback, MaybeText id, JsonValue attr_set, Flag) {
    OfflineLog().SetMissionData(OrEmpty(id), attr_set.json, true);
    return AnswerAtOnce(callback);
}

Batch Server::eventworld_missionClear(Callback callback, MaybeText ids, Number event_id, Flag, Flag) {
    return AnswerAtOnce(callback, OfflineLog().SetEventMissionClearIds(OrEmpty(ids), int(event_id.value), true));
}

Batch Server::skin_buySkin(Callback callback, MaybeText skin_ids, Flag test, Flag) {
    OfflineLog().SetBoughtStructureSkinIds(OrEmpty(skin_ids), test.value, true);
    return AnswerAtOnce(callback);
}

Batch Server::skin_changeSkin(Callback callback, MaybeText skin_id, Flag) {
    OfflineLog().SetChangedSkinId(OrEmpty(skin_id), true);
    return AnswerAtOnce(callback);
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

// Not built: spending and granting goods and hearts
Batch Server::stage_reward_clear(Callback callback, Number, MaybeText, Flag, Flag) { return AnswerAtOnce(callback); }
Batch Server::userAttr_heart_decr(Callback callback, Number, Flag, Flag) { return AnswerAtOnce(callback); }
Batch Server::userAttr_heart_sync(Callback callback, Number, Number, Flag) { return AnswerAtOnce(callback); }
Batch Server::item_use(Callback callback, Number, JsonValue, Flag) { return AnswerAtOnce(callback); }
Batch Server::payment_package(Callback callback, Number, MaybeText, Number, Flag) {
    return AnswerAtOnce(callback, false);
}

// Not built: the draws on the device, and the ranking's clear that was kept back
Batch Server::roulette(Callback callback, Number, Flag) { return AnswerAtOnce(callback, false); }
Batch Server::wendel_reward(Callback callback, Flag) { return AnswerAtOnce(callback); }
Batch Server::wreward(Callback callback, MaybeText, Flag) { return AnswerAtOnce(callback); }
void Server::ranking_check_backup(Json&, Number) {}
