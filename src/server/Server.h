#pragma once

#include <string>
#include <vector>

#include "server/QORServer.h"

// The calls to the game server. Each takes a callback, its own arguments and isBatch. Most are rows of the families in
// calls/; here are those that take more than a row.
//
//   Server::Instance().userflag([](bool isSuccess) { ... }, false);
//
// With isBatch a call is not sent and its callback is dropped; it is given back, to go out with others:
//
//   Json calls = Json::Array();
//   calls.Add(server.userAttr({}, true));
//   calls.Add(server.item({}, true));
//   server.batch(onAnswered, calls);
class Server : public QORServer {
public:
    using Callback = ServerCallback;
    using Batch = ServerDatas::Batch;

    static Server& Instance();

    // Sends calls as one. Those that acted on the device are left out; when none remains, it succeeds at once.
    void batch(Callback callback, const Json& batch_list);

    // Logging in (ServerLogin.cpp). Without versions the server sends all its tables.
    void init(Callback callback, MaybeText localSavedVersion, Flag reinit);
    void init_re(Callback callback);  // moves the player to this device, or calls off their deletion
    void init_session(Callback callback);
    void register_(Callback callback);

    // Changes that are made on the device at once and reach the server with the offline log (offline/). They call back
    // before they return, whatever isBatch says, and give an entry that batch leaves out.
    Batch mission_clear(Callback callback, MaybeText ids, Flag clear_by_pay, Flag isBatch);
    Batch mission_set(Callback callback, MaybeText id, JsonValue attr_set, Flag isBatch);
    Batch eventworld_missionClear(Callback callback, MaybeText ids, Number event_id, Flag test, Flag isBatch);
    Batch skin_buySkin(Callback callback, MaybeText skin_ids, Flag test, Flag isBatch);
    Batch skin_changeSkin(Callback callback, MaybeText skin_id, Flag isBatch);
    Batch character_set(Callback callback, JsonValue attr_set, Flag isBatch);
    Batch structure_set(Callback callback, JsonValue attr_set, Flag isBatch);
    Batch userflag_update(Callback callback, MaybeText key, MaybeText value, Flag isBatch);
    Batch stage_info_set(Callback callback, Number stage, Number episode, Flag force, Flag isBatch);
    Batch stage_attr_set(Callback callback, Number stage, JsonValue attr_set, Flag isBatch);
    Batch stage_reward_clear(Callback callback, Number stage, MaybeText difficulty, Flag not_offer_heart_reward,
                             Flag isBatch);
    Batch userAttr_heart_decr(Callback callback, Number count, Flag change_heart_last, Flag isBatch);
    Batch userAttr_heart_sync(Callback callback, Number heart_new, Number heart_tm, Flag isBatch);
    Batch item_use(Callback callback, Number stage, JsonValue items_count_set, Flag isBatch);
    // Doesn't refuse for lack of cash: the caller tests that first.
    Batch payment_package(Callback callback, Number package_id, MaybeText shop_type, Number count, Flag isBatch);
    Batch wendel_receive_reward(Callback callback, MaybeText reward_ids, Flag is_find, Flag isBatch);

    // The same, as the story's missions name them.
    Batch skin_buySkin_real(Callback callback, MaybeText skin_ids, Flag test, Flag isBatch);
    Batch character_set_real(Callback callback, JsonValue attr_set, Flag isBatch);
    Batch structure_set_real(Callback callback, JsonValue attr_set, Flag isBatch);
    Batch userflag_update_real(Callback callback, MaybeText key, MaybeText value, Flag isBatch);

    // Switched off: they do nothing and never call back.
    Batch item_add(Callback callback, MaybeText item_id, Number count, Flag isBatch);
    Batch userAttr_sync(Callback callback, Number coin, Number heart, MaybeText heart_tm, Flag isBatch);

    // Draws and grants that are made on the device, likewise.
    Batch roulette(Callback callback, Number event_id, Flag isBatch);
    Batch wendel_reward(Callback callback, Flag isBatch);
    Batch wreward(Callback callback, MaybeText campaignKey, Flag isBatch);
    Batch wreward_reward(Callback callback, MaybeText campaign, Number id, MaybeText sheet_name, Flag isBatch);
    Batch wreward_random_reward(Callback callback, MaybeText campaign, MaybeText sheet_name, Flag isBatch);
    void ranking_check_backup(Json& calls, Number season);  // adds those of a clear that wasn't sent yet

    // Uploads of the offline log. What is sent is what is pending when their turn comes; false when that is nothing.
    Batch offline_validate_log(Callback callback, MaybeText logs, MaybeText timestamp, JsonValue data,
                               MaybeText heart_tm, Flag return_attr, Number log_idx, Flag isBatch);
    Batch offline_hb_log(Callback callback, MaybeText logs, MaybeText timestamp, JsonValue data, MaybeText heart_tm,
                         Flag return_attr, Number log_idx, Flag isBatch);

    // For the world that the player is in.
    Batch structure(Callback callback, TextList ids, Flag isBatch);
    Batch character(Callback callback, TextList ids, Flag isBatch);
    Batch structure_reset(Callback callback, Flag isBatch);
    Batch character_reset(Callback callback, Flag isBatch);
    Batch mission_reset(Callback callback, Flag isBatch);
    Batch skin_reset(Callback callback, Flag isBatch);
    Batch mission_test_clear(Callback callback, MaybeText ids, Flag isBatch);

    // Asked for another season, it forgets the record of the last: nobody may take that for the new one's.
    Batch ranking(Callback callback, Number season, Flag isBatch);

    // Shorter forms, and those that fill in the player's time zone.
    Batch mission(Callback callback, Flag isBatch);
    Batch eventworld_mission(Callback callback, Flag isBatch);
    Batch race(Callback callback, Flag isBatch);
    Batch taco(Callback callback, Flag isBatch);
    Batch punch(Callback callback, Flag isBatch);
    Batch stage_reset(Callback callback, Number stage, Flag isBatch);
    Batch team_rank(Callback callback, Number team_id, Flag isBatch);
    Batch payment_cash_ticket(Callback callback, Number payment_id, MaybeText gift_target_id, Flag isBatch);
    Batch payment_cash_ticket(Callback callback, Number payment_id, Flag isBatch);
    Batch payment_cash_accept(Callback callback, MaybeText payment_ticket, MaybeText payment_enc, Flag isBatch);
    Batch userProfile_update(Callback callback, MaybeText name, Flag isBatch);
    Batch userProfile_update(Callback callback, MaybeText name, MaybeText img_url, MaybeText img_url_ex,
                             Number img_visible, Number gender, MaybeText etc, Number flag, Flag isBatch);
    Batch push_send(Callback callback, Number receiver_id, Number push_id, Flag isBatch);
    Batch push_sendMulti(Callback callback, MaybeText receiver_ids, Number push_id, Flag isBatch);
    void reward_sleepuser(Callback callback, MaybeText reward_user_id);
    Batch taro(Callback callback, Number race_id, Flag isBatch);
    Batch quillon(Callback callback, Flag isLocalTime, Number race_id, Flag isBatch);
    Batch quillon_addPoint(Callback callback, Flag isLocalTime, Number race_id, Number point, Flag isBatch);
    Batch quillon_questClear(Callback callback, Flag isLocalTime, Number race_id, Flag isBatch);
    Batch quillon_getQuest(Callback callback, Flag isLocalTime, Number race_id, MaybeText method, MaybeText event_ids,
                           Flag isBatch);

private:
    Batch Upload(Method method, Callback callback, MaybeText logs, MaybeText timestamp, JsonValue data,
                 MaybeText heart_tm, Flag return_attr, Number log_idx, Flag isBatch);

    struct Parameter {
        EServerRequestParameter name;
        MaybeText value;
    };
    static Batch Send(Callback callback, Method method, std::initializer_list<Parameter> parameters, Flag isBatch);
    static Parameter User();

    std::vector<std::string> _loginedPlatformId;  // the players who have logged in since the program started
};
