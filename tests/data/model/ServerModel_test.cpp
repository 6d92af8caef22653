#include "data/model/ServerModel.h"

#include "Headless.h"
#include "account/QorVXP.h"
#include "app/AppManager.h"
#include "core/files/FileIOExtension.h"
#include "data/FieldSampler.h"
#include "data/model/ReplyKey.h"
#include "data/model/ServerModelCache.h"
#include "data/model/records/Episode.h"
#include "data/model/records/Error.h"
#include "data/model/records/Friend.h"
#include "data/model/records/Item.h"
#include "data/model/records/Message.h"
#include "data/model/records/Ranking.h"
#include "data/model/records/RecordJson.h"
#include "data/model/records/StageInfo.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/UserFlag.h"
#include "data/model/records/UserInfo.h"
#include "engine/Application.h"
#include "engine/files/Disk.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/values/FieldsBinary.h"
#include "engine/values/Text.h"

namespace {

using EKey = ServerModel::EEventListenerKey;

class Listener : public Object, public IServerModelListener {
public:
    explicit Listener(std::string& heard, std::function<void()> then = {}) : _heard(heard), _then(std::move(then)) {}
    void ReceiveEvent(EKey key) override {
        _heard += std::string(NameOf(key)) + " ";
        if (_then) _then();
    }

private:
    std::string& _heard;
    std::function<void()> _then;
};

class PlayerState : public Headless {
protected:
    PlayerState() {
        model.AutoSave = false;
        model.error = nullptr;
        model.Init(true);
        Preferences::SetText("SERVER_PID", "player 7");
    }
    ~PlayerState() override {
        model.AutoSave = false;
        model.Init(true);
        ServerModel::DeleteCacheFile();
    }

    bool Reply(const std::string& data) {
        return model.ParseServerResponse(R"({"_stm":1600000000000,"data":)" + data + "}");
    }

    ServerModel& model = ServerModel::Instance();
};

// The members of `all` that `part` has too, at all depths.
Json Common(const Json& all, const Json& part) {
    if (all.IsArray()) {
        Json items = Json::Array();
        for (int i = 0; i < all.Count(); ++i) items.Add(Common(all[i], part[i]));
        return items;
    }
    if (!all.IsObject()) return all;
    Json members = Json::Object();
    for (const auto& [key, value] : all.Members())
        if (part.Has(key)) members.Set(key, Common(value, part[key]));
    return members;
}

TEST_F(PlayerState, EveryFieldOfEveryRecordSurvivesReplyCacheAndWriting) {
    FieldSampler sampler;
    QorServerModel().Describe(sampler);
    Json all = sampler.sample;
    for (const char* own : {"_stm", "error", "AutoSave", "quitInitFlow", "pulledWorld", "offlineSaveNumber",
                            "friend_set_by_user_id", "_cachedFriendSet", "_dirtyFriendSet"})
        all.Remove(own);
    ASSERT_GE(all.Count(), 152);

    ASSERT_TRUE(Reply(all.Write()));
    EXPECT_EQ(Common(ServerDatas::EncodeAsJson<QorServerModel>(model), all).Write(), all.Write());

    const std::string cached = ToBytes<QorServerModel>(model);
    model.SetUpdateComplete();
    model.Clear();
    ASSERT_TRUE(model.LoadFromFile());
    model.AutoSave = false;
    EXPECT_TRUE(ToBytes<QorServerModel>(model) == cached);
    EXPECT_EQ(Common(ServerDatas::EncodeAsJson<QorServerModel>(model), all).Write(), all.Write());
    const auto& [key, first] = model.friend_set.First();
    EXPECT_EQ(model.friend_set_by_user_id.Get(first->user_id), first) << "the records are shared again";
}

TEST_F(PlayerState, EveryKeyThatTheServerSendsHasAReader) {
    const char* const keys =
        "ad_user_info_set agree_per_device agree_per_user album_reward album_set attend attend_checkin attend_set "
        "burrito_team_info burrito_user_info burrito_user_info_list can_use cash_tree cashshop_info "
        "cashshop_targeted_offer_set character_set coffee coffee_info coffee_list coupon_result device_id_updated "
        "episode_hvn_set episode_set ev_mission_stat_set event_campaign event_campaign_list event_campaign_stat "
        "event_campaign_stat_set event_gift_coupon_list event_gift_stat_set event_progress event_progress_set "
        "event_world_info event_world_reward_set exist_attr exist_item_set exist_stage exist_user fail_reason "
        "friend_ranking_list friend_score_set_set friend_set friend_stage_set game_rsc_set game_status gamefriend_set "
        "group_coffee_info_set group_hero_info_set group_punch_info_set group_race_info_set halloween_info hero_info "
        "higher_price_of_recently invite_reward invite_reward_id_list item_list item_set jukebox left luckybox_reward "
        "maintenance_list message message_set message_stat mission_stat_set monitor_list my_team_info "
        "my_team_user_info my_team_user_info_list mycard_result new_count notice offer_reward_set offline_history otp "
        "package_status_list parlo_character_info_list parlo_friend_list parlo_friend_result parlo_member_info "
        "parlo_member_info_set parlo_result parlo_user_attr payment_enc payment_log_week_list payment_stats_daily "
        "payment_stats_monthly payment_stats_total_set payment_ticket platform_type player_remove_resp punch_info "
        "quest_info quillon_info ranking ranking_list registered report_result reward_destroyed reward_list "
        "roulette_interval roulette_reward royale_friend_ranking_list royale_private_info royale_race_info "
        "royale_race_info_set royale_section_info_set season_rank_set server_platform_info server_platform_info_set "
        "slot_info_set stage_clear_all_reward_list stage_info stage_set structure_skins_set structure_stat_set "
        "success taro_card_set taro_info team_chat_force_clear team_chat_info_set team_help_info_set team_info "
        "team_info_list team_last_ask_tm team_notice team_rank_info team_rank_info_list team_user_info_list todo "
        "treasure_reward_status_set tube_info tube_info_set tube_tier_info tube_user_info tutorial_reward_status_set "
        "user_attr user_data user_event user_event_gift_list user_event_raffle_result user_event_set user_flag_set "
        "user_info user_platform user_platform_list user_profile user_profile_set user_race_info vxp_platform_list "
        "wendel_game_id wendel_reward_list";
    for (const std::string& key : Text::Split(keys, ' ')) EXPECT_TRUE(model.Apply(key, Json::Object())) << key;
}

TEST_F(PlayerState, AKeyWithoutAReaderIsNamedInTheLog) {
    Log::Recorder log;
    ASSERT_TRUE(Reply(R"({"of_tomorrow":{"a":1}, "user_attr":{"cash":5}})"));
    EXPECT_EQ(model.user_attr->cash, 5);
    EXPECT_EQ(log.Count(ELog::WARNING), 1);
    EXPECT_TRUE(log.Has(ELog::WARNING, "of_tomorrow"));
}

TEST_F(PlayerState, ARepliesShapesReplaceMergeAndSkip) {
    ASSERT_TRUE(Reply(R"({"user_attr":{"cash":5,"star":"7"}, "item_list":[{"count":1}, 5, {"count":2}],
        "friend_set":{"p1":{"user_id":"1"}, "p2":{"user_id":"None"}, "p3":{"user_id":"1"}},
        "left":12.50, "registered":"0"})"));
    const auto before = model.user_attr;
    const auto friends = model.friend_set;
    EXPECT_EQ(model.item_list.size(), 2u);
    EXPECT_EQ(model.left, "12.50");
    EXPECT_TRUE(model.registered);
    EXPECT_EQ(model.friend_set_by_user_id.Count(), 1);
    EXPECT_EQ(model.friend_set_by_user_id.Get("1")->platform_id, "p3");

    ASSERT_TRUE(Reply(R"({"user_attr":{"cash":6}, "item_list":[], "item_set":{}, "unknown":{"a":1},
        "friend_set":{"p2":5, "p1":{"user_id":"4"}, "p0":{}}})"));
    EXPECT_EQ(before->cash, 5) << "whoever holds the old record keeps it";
    EXPECT_EQ(model.user_attr->cash, 6);
    EXPECT_EQ(model.user_attr->star, 0);
    EXPECT_TRUE(model.item_list.empty());
    std::string order;
    for (const auto& [id, record] : model.friend_set) order += id + "=" + record->user_id + " ";
    EXPECT_EQ(order, "p1=4 p2=None p3=1 p0= ");
    EXPECT_EQ(model.friend_set.Get("p3"), friends.Get("p3"));
}

TEST_F(PlayerState, OnlyAReplyWithDataCounts) {
    ASSERT_TRUE(Reply(R"({"error":{"code":"301","msg":"x"}, "stage_info":{"current_stage":"12"}})"));
    EXPECT_EQ(model.latestErrorCode(), 301);
    EXPECT_FALSE(model.error->api);
    EXPECT_EQ(model.currentStage(), 12);

    for (const char* text : {"", "{", "[]", R"({"_stm":5})"}) EXPECT_FALSE(model.ParseServerResponse(text)) << text;
    EXPECT_EQ(model._stm, 1600000000000);
    EXPECT_FALSE(model.ParseServerResponse(R"({"_stm":"1600000001000","data":[]})"));
    EXPECT_EQ(model._stm, 1600000001000);
    EXPECT_EQ(model.latestErrorCode(), 301);

    EXPECT_TRUE(model.ParseServerResponse(R"({"_stm":"abc","data":{}})"));
    EXPECT_EQ(model._stm, 1600000001000);
    EXPECT_EQ(model.latestErrorCode(), ServerModel::NOERROR);
    EXPECT_TRUE(Reply(R"({"error":"x"})"));
    EXPECT_TRUE(model.error && !model.error->code);
}

TEST_F(PlayerState, WhatAReplySetsToNoneReadsAsNothing) {
    EXPECT_TRUE(model.user_attr && model.stage_info && model.user_info);
    EXPECT_TRUE(Reply(R"({"user_attr":{"cash":5}})"));
    EXPECT_TRUE(Reply(R"({"user_attr":null, "stage_info":5, "user_info":[]})"));
    EXPECT_FALSE(model.stage_info || model.user_info);
    EXPECT_EQ(model.user_attr->cash, 5) << "goods are always shown somewhere";
    EXPECT_EQ(model.currentStage(), 0);
    EXPECT_EQ(model.user_id(), "");
    EXPECT_EQ(model.currentEpisode(), 1);
    EXPECT_TRUE(Reply(R"({"episode_hvn_set":{"1":{"area":"abc"}}})"));
    EXPECT_EQ(model.currentEpisode(), 0);
}

TEST_F(PlayerState, ListenersHearInTheOrderOfTheReplyOnceAllIsApplied) {
    std::string heard;
    Listener late(heard), twice(heard), other(heard, [&] {
        EXPECT_EQ(model.item_set.Count(), 1);
        model.AddEventListener(late, EKey::user_attr);
        model.RemoveEventListener(twice, EKey::user_attr);
    });
    auto ended = std::make_unique<Listener>(heard);
    for (Listener* listener : {ended.get(), &other, &twice, &twice}) model.AddEventListener(*listener, EKey::user_attr);
    model.AddEventListener(twice, EKey::item_set);
    ended.reset();

    EXPECT_TRUE(Reply(R"({"user_attr":{}, "stage_set":{}, "item_set":{"3":{"count":1}}})"));
    EXPECT_EQ(heard, "user_attr user_attr user_attr item_set ");
    heard.clear();
    model.Dispatch("user_attr");
    EXPECT_EQ(heard, "user_attr user_attr ") << "the first and the one that came; the other went";
    model.RemoveAllListeners();
    heard.clear();
    model.Dispatch(EKey::user_attr);
    EXPECT_EQ(heard, "");
}

TEST_F(PlayerState, TheServersClockGoesOnBetweenReplies) {
    Preferences::SetInt("GLOBAL_TIME_OFFSET", 9);
    EXPECT_TRUE(Reply("{}"));
    Wait(10);
    EXPECT_NEAR(model.serverTime().UnixMilliseconds(), 1600000010000, 50);
    EXPECT_EQ((model.localServerTime() - model.serverTime()).TotalHours(), 9);
    EXPECT_TRUE(model.UpdateStm());
    model._stm += 3600'000;
    EXPECT_FALSE(model.UpdateStm()) << "ahead of the device";
}

TEST_F(PlayerState, TheCacheCountsOnceAStartIsCompleteAndForItsPlayerOnly) {
    EXPECT_TRUE(Reply(R"({"user_attr":{"cash":5}})"));
    EXPECT_TRUE(model.SaveAsFile());
    EXPECT_FALSE(model.LoadFromFile());
    model.SetUpdateComplete();
    EXPECT_TRUE(Reply(R"({"user_attr":{"cash":6}})"));
    ServerModelCache::SaveIfDue();
    model.Init(true);
    model.punchRank = 3;

    Preferences::SetText("SERVER_PID", "player 8");
    EXPECT_FALSE(model.LoadFromFile());
    EXPECT_EQ(model.punchRank, 3);
    Preferences::SetText("SERVER_PID", "player 7");
    ASSERT_TRUE(model.LoadFromFile());
    EXPECT_EQ(model.user_attr->cash, 6);
    EXPECT_EQ(model.punchRank, 0);

    const std::string inTheWay = ServerModel::FilePath() + ".new";
    ASSERT_TRUE(Files::MakeFolder(inTheWay));
    EXPECT_TRUE(Reply(R"({"user_attr":{"cash":7}})"));
    EXPECT_TRUE(model.SaveAsFile());
    EXPECT_FALSE(ServerModel::FinishSaving()) << "as on a full disk";
    ASSERT_TRUE(model.LoadFromFile());
    EXPECT_EQ(model.user_attr->cash, 6) << "better than nothing";
    ASSERT_TRUE(Files::RemoveFolder(inTheWay));

    Preferences::SetText("SERVER_PID", "");
    EXPECT_FALSE(model.SaveAsFile());
    ExpectLog(ELog::ERROR, "SERVER_PID is null.");
    EXPECT_FALSE(Files::Exists(ServerModel::FilePath()));
    EXPECT_FALSE(Preferences::Has("SERVER_MODEL_UPDATE_COMPLETE"));
}

// Of two letters one is new. What a kill leaves of a save is the older state with its own letters.
TEST_F(PlayerState, LettersAreWrittenWhenTheyHaveChangedAndAlwaysFitTheState) {
    const auto save = [&](const std::string& reply) {
        EXPECT_TRUE(Reply(reply));
        EXPECT_TRUE(model.SaveAsFile());
        return ServerModel::FinishSaving();
    };
    const auto stampOfLetters = [] {
        std::string stamps;
        for (const std::string& name : Files::List(Files::SaveFolder()))
            if (name.find("letters") != name.npos) stamps += Disk::StampOf(Files::SaveFolder() + "/" + name) + " ";
        return stamps;
    };
    const auto expectOnDisk = [&](int cash, const std::string& letters) {
        ASSERT_TRUE(model.LoadFromFile());
        EXPECT_EQ(model.user_attr->cash, cash);
        std::string found;
        for (const auto& [id, letter] : model.message_set) found += id + letter->sender + " ";
        EXPECT_EQ(found, letters);
    };
    ASSERT_TRUE(Reply(R"({"user_attr":{"cash":1}, "message_set":{"5":{"id":"5", "sender":"sam"}}})"));
    FileIOExtension::SaveAsFile<QorServerModel>(model, ServerModel::FilePath(), QorVXP::SERVER_PID());
    Preferences::SetInt("SERVER_MODEL_UPDATE_COMPLETE", 1);
    expectOnDisk(1, "5sam ");  // an older game has written it as one file

    model.AutoSave = true;
    EXPECT_TRUE(save(R"({"user_attr":{"cash":2}})"));
    const std::string before = stampOfLetters();
    EXPECT_TRUE(save(R"({"user_attr":{"cash":3}})"));
    EXPECT_EQ(stampOfLetters(), before);
    expectOnDisk(3, "5sam ");

    const std::string inTheWay = ServerModel::FilePath() + ".new";
    ASSERT_TRUE(Files::MakeFolder(inTheWay));
    EXPECT_FALSE(save(R"({"user_attr":{"cash":4}, "message_set":{"6":{"id":"6", "sender":"nell"}}})"));
    EXPECT_NE(stampOfLetters(), before);
    expectOnDisk(3, "5sam ");
    ASSERT_TRUE(Files::RemoveFolder(inTheWay));

    EXPECT_TRUE(save(R"({"user_attr":{"cash":5}, "message_set":{"6":{"id":"6", "sender":"nell"}}})"));
    expectOnDisk(5, "5sam 6nell ");
    model.message_set.Remove("5");
    EXPECT_TRUE(save("{}"));
    expectOnDisk(5, "6nell ");
    ServerModel::DeleteCacheFile();
    EXPECT_EQ(stampOfLetters(), "");
}

TEST_F(PlayerState, WhatComesTogetherIsCachedOnceAndAtOnceBeforeThePlayerLeaves) {
    model.SetUpdateComplete();
    std::string stamp = Disk::StampOf(ServerModel::FilePath());
    const auto isWrittenNow = [&] {
        EXPECT_TRUE(ServerModel::FinishSaving());
        const std::string last = std::exchange(stamp, Disk::StampOf(ServerModel::FilePath()));
        return last != stamp;
    };
    int writes = 0;
    for (int frame = 0; frame < 60; ++frame) {
        if (frame < 5) Reply(R"({"user_attr":{"cash":)" + Text::From(frame) + "}}");
        Frames(1);
        writes += isWrittenNow();
    }
    EXPECT_EQ(writes, 1);

    const std::function<void()> WAYS_TO_LEAVE[] = {Application::End, [] { Application::SetPaused(true); },
                                                   [] { AppManager::GoToTitle(false); }};
    for (const auto& leave : WAYS_TO_LEAVE) {
        Reply(R"({"user_attr":{"cash":9}})");
        EXPECT_FALSE(isWrittenNow());
        leave();
        EXPECT_TRUE(isWrittenNow());
    }
    ASSERT_TRUE(model.LoadFromFile());
    EXPECT_EQ(model.user_attr->cash, 9);
}

}  // namespace
