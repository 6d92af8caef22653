#include "PlayingOffline.h"
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "core/routines/Unasked.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/Item.h"
#include "data/model/records/Message.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/world/Character.h"
#include "data/model/records/world/StructureStat.h"
#include "server/ServerFailure.h"

namespace {

// What the player does while the server's answer is on its way.
class LateAnswers : public PlayingOffline {
protected:
    LateAnswers() {
        ServeTable("levelup_reward", R"([{"id": 3, "item_ids": "1:0:70,3:20003:1,3:3002:1"}])");
        ServeTable("mission", R"([{"id": "DOOR", "star": 1}, {"id": "ROOF", "star": 0}])");
        Start(true);
        Play();
        Upload();
        ExpectSameAsOnServer();
    }

    static bool ClaimReward() {
        bool isGranted = false;
        Calls().wreward_reward([&](bool isSuccess) { isGranted = isSuccess; }, "PERMANENT_6_1", 3, "levelup_reward",
                               false);
        return isGranted;
    }
    static void Play() {
        Calls().userAttr_heart_decr({}, 1, true, false);
        ClearStage(900);
        Calls().payment_package({}, 30011, "test", 1, false);
        Calls().item_use({}, 1, Json::Object().Set("3001", 1), false);
        Calls().structure_set({}, Json::Parse(R"({"OVEN": {"enable": true}})"), false);
        Calls().userflag_update({}, "SEEN", Text::From(Model().currentStage()), false);
    }
    // The clock of the hearts may move by the seconds that an answer was late.
    static std::map<std::string, std::string> Progress() {
        auto values = PlayingOffline::Progress();
        values["heart_last_changed"] = Text::From(Text::ParseLong(values["heart_last_changed"]).value_or(0) / 10'000);
        return values;
    }
    static void ExpectSameAsOnServer() {
        Drain();
        const auto played = Progress();
        Kill();
        ServerModel::DeleteCacheFile();
        Start(true);
        EXPECT_EQ(Progress(), played);
    }

    // As in the title, while the server fails at uploads alone.
    void PullWithoutUpload() {
        Order("offline/validate/log", {Fault::STATUS, 503});
        const Unasked::Answer title(true);
        Pull();
    }
    // An answer that brings all goods and records again, as they were when it was written.
    void BeginLateAnswer() {
        Order("batch", {Fault::HOLD});
        Json calls = Json::Array();
        for (const Server::Batch& call :
             {Calls().userAttr({}, true), Calls().item({}, true), Calls().stage_info({}, true),
              Calls().structure({}, {}, true), Calls().userflag({}, true), Calls().cashshop_getDailyCash({}, true)})
            calls.Add(call);
        Calls().batch([this](bool isSuccess) { isAnswered = isSuccess; }, calls);
        Frames(5);
    }
    void Answer() {
        ReleaseHeld();
        Drain();
        EXPECT_TRUE(isAnswered);
    }
    bool isAnswered = false;
};

TEST_F(LateAnswers, TakeNothingBackThatWasPlayedMeanwhile) {
    BeginLateAnswer();
    Play();
    Frames(30, 0.1);
    Play();
    EXPECT_TRUE(ClaimReward());
    auto played = Progress();
    Answer();
    EXPECT_FALSE(ClaimReward()) << "its mark is still there";
    const int gift = Model().user_attr->cash - std::stoi(played["cash"]);
    EXPECT_EQ(gift, 40) << "what the answer brought is there as well";
    played["cash"] = Text::From(Model().user_attr->cash);
    EXPECT_EQ(Progress(), played);
    ExpectSameAsOnServer();
}

// The login goes ahead of the upload, which the server may have booked or not.
TEST_F(LateAnswers, KnowAnUploadOfWhichTheAnswerWasLost) {
    for (const auto mishap : {Fault::DROP, Fault::LOSE_REPLY}) {
        SCOPED_TRACE(mishap == Fault::DROP ? "never arrived" : "booked");
        Device::SetNetworkStatus("NOT_CONNECTED");  // or the purchase's report would take the log along
        Play();
        Order("offline/hb/log", {mishap});
        Upload();
        ASSERT_TRUE(Files::Exists(Offline().LatestOfflineDataPath()));
        Play();
        const auto played = Progress();
        Calls().init({}, Statics::Instance().GetLocalSavedVersions(), false);
        Drain();
        EXPECT_EQ(Progress(), played);
        ExpectSameAsOnServer();
    }
}

// An upload that is prepared while another call is under way is nothing that its answer can know.
TEST_F(LateAnswers, DontKnowAnUploadThatWasPreparedMeanwhile) {
    BeginLateAnswer();
    Play();
    Offline().GetOfflineVaildateData();
    Play();
    auto played = Progress();
    Answer();
    played["cash"] = Text::From(std::stoi(played["cash"]) + 40);
    EXPECT_EQ(Progress(), played);
    ExpectSameAsOnServer();
}

// The title empties its tables for the pull, so what the server has never seen is missing in its answer: what the
// player has done for the first time, in the upload and since.
TEST_F(LateAnswers, DontHideWhatTheServerHasNeverSeen) {
    for (const char* mission : {"DOOR", "ROOF"}) {
        Offline().GrantAll(1004, "3:3021:4,3:13001:2");
        Calls().item_use({}, 1, Json::Object().Set("3021", 1), false);
        Calls().mission_clear({}, mission, false, false);
        const Json look = Json::Object().Set("world_id", "world_1").Set("animation", mission);
        Calls().structure_set({}, Json::Object().Set(mission, look).Set("STAIRS", look), false);
        Calls().character_set({}, Json::Object().Set("NPC_TAMSIN", look), false);
        Calls().userflag_update({}, "NEW", mission, false);
        if (mission == std::string("ROOF")) break;
        Order("offline/hb/log", {Fault::STATUS, 503});
        Upload();
    }
    const auto played = Progress();
    PullWithoutUpload();
    EXPECT_EQ(Progress(), played);
    ExpectSameAsOnServer();
}

TEST_F(LateAnswers, BringNobodyFromAnotherWorld) {
    const auto arrive = [&](GameConfig::EWorldInfo world) {
        Calls().userflag_update({}, UserFlagExtension::CURRENT_SEASON, Text::From(int(world)), false);
        ASSERT_EQ(GameConfig::GetWorldInfo(), world);
        PullWithoutUpload();
    };
    const auto worlds = {GameConfig::world_1, GameConfig::world_2, GameConfig::summer_19, GameConfig::halloween_19};
    for (const auto world : worlds) {
        arrive(world);
        const Json isHere = Json::Object().Set("world_id", NameOf(world));
        const std::string id = GameConfig::IsEventWorld() ? "HUT" : "HUT_" + Text::From(int(world));
        Calls().structure_set({}, Json::Object().Set(id, isHere), false);
        Calls().character_set({}, Json::Object().Set(id, isHere), false);
    }
    for (const auto world : worlds) {
        SCOPED_TRACE(NameOf(world));
        arrive(world);
        std::string worldsOfRecords;
        for (const auto& [id, hut] : Model().structure_stat_set)
            if (id.starts_with("HUT")) worldsOfRecords += hut->world_id;
        for (const auto& [id, guest] : Model().character_set)
            if (id.starts_with("HUT")) worldsOfRecords += " " + guest->world_id;
        EXPECT_EQ(worldsOfRecords, Text::Format("{0} {0}", NameOf(world)));
    }
}

// Endless items of one kind share their time, on the device and on the server.
TEST_F(LateAnswers, AddTheirEndlessHeartsToThoseWonMeanwhile) {
    Later(TimeSpan::FromDays(4));
    Kill();
    Start(true);
    Calls().message_list({}, false, 0, false);
    Drain();
    std::string welcome;  // thirty minutes, for whoever comes back
    for (const auto& [id, message] : Model().message_set)
        if (Text::Contains(message->item_ids, "20003")) welcome = id;
    ASSERT_NE(welcome, "");
    Order("message/accept", {Fault::HOLD});
    Calls().message_accept({}, {welcome}, {}, false);
    Frames(5);
    Offline().GrantAll(1012, "3:20001:1");
    Offline().SaveData(true);
    ReleaseHeld();
    Drain();

    double minutes = 0;
    for (const auto& [id, item] : Model().item_set)
        if (item->inf_type == "hearts")
            minutes += std::max(0.0, item->expiredTime - Model().serverTime().UnixMilliseconds()) / 60'000;
    EXPECT_NEAR(minutes, 90, 1);
    ExpectSameAsOnServer();
}

}  // namespace
