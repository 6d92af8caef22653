#include "server/Server.h"

#include "account/QorVXP.h"
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "data/model/ServerModel.h"
#include "data/model/records/Ranking.h"
#include "data/model/records/events/QuillonInfo.h"
#include "engine/Single.h"
#include "engine/values/Text.h"
#include "server/RequestForm.h"
#include "server/ServerRequestManager.h"

using ServerDatas::Batch;

Server& Server::Instance() { return Single<Server>(); }

Batch Server::Send(Callback callback, Method method, std::initializer_list<Parameter> parameters, Flag isBatch) {
    ServerRequestManager& transport = ServerRequestManager::Instance();
    transport.ClearParam();
    for (const auto& [name, value] : parameters) transport.AddParam(name, value);
    return transport.RequestAPI(std::move(callback), method, isBatch.value);
}

Server::Parameter Server::User() { return {USER_ID, ServerRequestManager::Instance().userId()}; }

void Server::batch(Callback callback, const Json& batch_list) {
    const Json sent = ServerDatas::ForServer(batch_list);
    if (sent.Count() > 0) QORServer::batch(std::move(callback), sent, false);
    else if (callback) callback(true);
}

// Uploads

Batch Server::Upload(Method method, Callback callback, MaybeText logs, MaybeText timestamp, JsonValue data,
                     MaybeText heart_tm, Flag return_attr, Number log_idx, Flag isBatch) {
    const auto [dataName, dataText] = RequestForm::UploadData(data.json);
    return Send(std::move(callback), method,
                {User(),
                 {LOGS, logs},
                 {TIMESTAMP, timestamp},
                 {dataName, dataText},
                 {HEART_TM, heart_tm},
                 {RETURN_ATTR, return_attr},
                 {LOG_IDX, log_idx}},
                isBatch);
}

Batch Server::offline_validate_log(Callback callback, MaybeText logs, MaybeText timestamp, JsonValue data,
                                   MaybeText heart_tm, Flag return_attr, Number log_idx, Flag isBatch) {
    return Upload(Method::OFFLINE_VALIDATE_LOG, std::move(callback), logs, timestamp, data, heart_tm, return_attr,
                  log_idx, isBatch);
}

Batch Server::offline_hb_log(Callback callback, MaybeText logs, MaybeText timestamp, JsonValue data, MaybeText heart_tm,
                             Flag return_attr, Number log_idx, Flag isBatch) {
    return Upload(Method::OFFLINE_HB_LOG, std::move(callback), logs, timestamp, data, heart_tm, return_attr, log_idx,
                  isBatch);
}

// For the present world: a normal one is a season with a number, one of an event goes by its name

static int WorldNumber() { return GameConfig::GetWorldInfo(); }

static std::string WorldName() {
    const std::string_view name = NameOf(GameConfig::GetWorldInfo());
    return name.empty() ? Text::From(WorldNumber()) : std::string(name);
}

Batch Server::structure(Callback callback, TextList ids, Flag isBatch) {
    if (GameConfig::IsEventWorld()) return eventworld_structure(std::move(callback), ids, WorldName(), isBatch);
    return QORServer::structure(std::move(callback), ids, WorldNumber(), isBatch);
}

Batch Server::character(Callback callback, TextList ids, Flag isBatch) {
    if (GameConfig::IsEventWorld()) return eventworld_character(std::move(callback), ids, WorldName(), isBatch);
    return QORServer::character(std::move(callback), ids, WorldNumber(), isBatch);
}

Batch Server::structure_reset(Callback callback, Flag isBatch) {
    if (GameConfig::IsEventWorld()) return eventworld_structureReset(std::move(callback), {}, WorldName(), isBatch);
    return QORServer::structure_reset(std::move(callback), {}, WorldNumber(), isBatch);
}

Batch Server::character_reset(Callback callback, Flag isBatch) {
    if (GameConfig::IsEventWorld()) return eventworld_characterReset(std::move(callback), {}, WorldName(), isBatch);
    return QORServer::character_reset(std::move(callback), {}, WorldNumber(), isBatch);
}

Batch Server::mission_reset(Callback callback, Flag isBatch) {
    if (GameConfig::IsEventWorld()) return eventworld_missionReset(std::move(callback), {}, WorldNumber(), isBatch);
    return QORServer::mission_reset(std::move(callback), {}, WorldNumber(), isBatch);
}

Batch Server::skin_reset(Callback callback, Flag isBatch) {
    return QORServer::skin_reset(std::move(callback), WorldNumber(), isBatch);
}

Batch Server::mission_test_clear(Callback callback, MaybeText ids, Flag isBatch) {
    if (!GameConfig::IsEventWorld()) return QORServer::mission_test_clear(std::move(callback), ids, isBatch);
    return QORServer::eventworld_missionClear(std::move(callback), ids, WorldNumber(), true, isBatch);
}

Batch Server::ranking(Callback callback, Number season, Flag isBatch) {
    auto& known = ServerModel::Instance().ranking;
    if (known && ExtensionMethod::LongValue(known->season) != season.value) known = nullptr;
    return QORServer::ranking(std::move(callback), season, isBatch);
}

// Shorter forms

Batch Server::mission(Callback callback, Flag isBatch) {
    return Send(std::move(callback), Method::MISSION, {User()}, isBatch);
}

Batch Server::eventworld_mission(Callback callback, Flag isBatch) {
    return Send(std::move(callback), Method::EVENTWORLD_MISSION, {User()}, isBatch);
}

Batch Server::race(Callback callback, Flag isBatch) {
    return Send(std::move(callback), Method::RACE, {User()}, isBatch);
}
Batch Server::taco(Callback callback, Flag isBatch) {
    return Send(std::move(callback), Method::TACO, {User()}, isBatch);
}
Batch Server::punch(Callback callback, Flag isBatch) {
    return Send(std::move(callback), Method::PUNCH, {User()}, isBatch);
}

Batch Server::stage_reset(Callback callback, Number stage, Flag isBatch) {
    if (stage.value == 0) return Send(std::move(callback), Method::STAGE_RESET, {User()}, isBatch);
    return QORServer::stage_reset(std::move(callback), stage, isBatch);
}

Batch Server::team_rank(Callback callback, Number team_id, Flag isBatch) {
    if (team_id.value <= 0) return Send(std::move(callback), Method::TEAM_RANK, {}, isBatch);
    return QORServer::team_rank(std::move(callback), team_id, isBatch);
}

Batch Server::payment_cash_ticket(Callback callback, Number payment_id, MaybeText gift_target_id, Flag isBatch) {
    return wpayment_cash_ticket(std::move(callback), payment_id, gift_target_id, isBatch);
}

Batch Server::payment_cash_ticket(Callback callback, Number payment_id, Flag isBatch) {
    return QORServer::payment_cash_ticket(std::move(callback), payment_id, {}, isBatch);
}

Batch Server::payment_cash_accept(Callback callback, MaybeText payment_ticket, MaybeText payment_enc, Flag isBatch) {
    return Send(std::move(callback), Method::PAYMENT_CASH_ACCEPT,
                {User(), {PAYMENT_TICKET, payment_ticket}, {PAYMENT_ENC, payment_enc}}, isBatch);
}

Batch Server::userProfile_update(Callback callback, MaybeText name, Flag isBatch) {
    return Send(std::move(callback), Method::USERPROFILE_UPDATE, {User(), {NAME, name}}, isBatch);
}

Batch Server::userProfile_update(Callback callback, MaybeText name, MaybeText img_url, MaybeText img_url_ex,
                                 Number img_visible, Number gender, MaybeText etc, Number flag, Flag isBatch) {
    return QORServer::userProfile_update(std::move(callback), name, img_url, img_url_ex, img_visible, gender, etc, flag,
                                         isBatch);
}

Batch Server::push_send(Callback callback, Number receiver_id, Number push_id, Flag isBatch) {
    return Send(std::move(callback), Method::PUSH_SEND, {User(), {RECEIVER_ID, receiver_id}, {PUSH_ID, push_id}},
                isBatch);
}

Batch Server::push_sendMulti(Callback callback, MaybeText receiver_ids, Number push_id, Flag isBatch) {
    return Send(std::move(callback), Method::PUSH_SENDMULTI, {User(), {RECEIVER_IDS, receiver_ids}, {PUSH_ID, push_id}},
                isBatch);
}

void Server::reward_sleepuser(Callback callback, MaybeText reward_user_id) {
    Send(std::move(callback), Method::REWARD_SLEEPUSER, {{USER_ID, reward_user_id}}, false);
}

// With the player's time zone, in hours: "9", "-5"

static Server::MaybeText ZoneIf(Server::Flag isLocalTime) {
    if (!isLocalTime.value) return {};
    return Text::From(QorVXP::GLOBAL_TIME_OFFSET());
}

Batch Server::taro(Callback callback, Number race_id, Flag isBatch) {
    return QORServer::taro(std::move(callback), race_id, ZoneIf(true), isBatch);
}

// Nor may the last round's quest be taken for one of the next.
Batch Server::quillon(Callback callback, Flag isLocalTime, Number race_id, Flag isBatch) {
    ServerModel& model = ServerModel::Instance();
    if (model.quillon_info && ExtensionMethod::IntValue(model.quillon_info->race_id) < int(race_id.value)) {
        model.quillon_info = nullptr;
        model.quest_info = nullptr;
    }
    return QORServer::quillon(std::move(callback), race_id, ZoneIf(isLocalTime), isBatch);
}

Batch Server::quillon_addPoint(Callback callback, Flag isLocalTime, Number race_id, Number point, Flag isBatch) {
    return QORServer::quillon_addPoint(std::move(callback), race_id, point, ZoneIf(isLocalTime), isBatch);
}

Batch Server::quillon_questClear(Callback callback, Flag isLocalTime, Number race_id, Flag isBatch) {
    return QORServer::quillon_questClear(std::move(callback), race_id, ZoneIf(isLocalTime), isBatch);
}

Batch Server::quillon_getQuest(Callback callback, Flag isLocalTime, Number race_id, MaybeText method,
                               MaybeText event_ids, Flag isBatch) {
    return QORServer::quillon_getQuest(std::move(callback), race_id, method, event_ids, ZoneIf(isLocalTime), isBatch);
}
