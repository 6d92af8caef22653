#include <gmock/gmock.h>

#include <set>

#include "ScriptedServer.h"
#include "account/QorVXP.h"
#include "core/GameConfig.h"
#include "core/platform/QORCommon.h"
#include "data/model/records/Ranking.h"
#include "data/model/records/UserFlag.h"
#include "engine/files/Files.h"
#include "engine/network/Http.h"
#include "engine/platform/Device.h"
#include "engine/values/FieldsBinary.h"
#include "server/ApiSpec.h"
#include "server/KeptCalls.h"

namespace {

using testing::HasSubstr;
using testing::MatchesRegex;

class CallsTest : public ScriptedServer {
protected:
    // "/item/v1 user_id=7"
    static std::string Line(const Server::Batch& entry) {
        std::string line = entry.api;
        for (const auto& [name, value] : entry.args.Members()) line += " " + std::string(name) + "=" + value.AsText();
        return line;
    }
};

TEST_F(CallsTest, ARequestOnTheWire) {
    Files::Write(Files::SaveFolder() + "/device", "ab-12&user_id=1\n");
    server.register_pushtoken(Note("a"), "", "a b/é&", false);
    ASSERT_TRUE(Drain());
    EXPECT_EQ(outcomes, "a+ ");

    const std::string request = peer.Requests().at(0), plain = PlainTextOf(request);
    EXPECT_TRUE(request.starts_with("POST /register/pushtoken/v1 HTTP/1.1\r\n"));
    EXPECT_THAT(request, HasSubstr("\r\nX-Custom-Compress: gzip\r\n"));
    EXPECT_THAT(request, HasSubstr("\r\nContent-Type: application/x-www-form-urlencoded\r\n"));
    EXPECT_THAT(plain, MatchesRegex("dummy=6[0-9]{17}&device_id=ab-12userid1&user_id=7&os=&token=a\\+b%2f%c3%a9%26"));
    const std::string check = Crypto::Md5Hex(plain).substr(0, 8);
    EXPECT_THAT(BodyOf(request), MatchesRegex("_data=[A-Za-z0-9%]+&_t=v1_[1-9]?[0-9]&_c=" + check + "&_ca=a"));
}

TEST_F(CallsTest, EqualCallsInOneFrameAreDifferentRequests) {
    for (int i = 0; i < 20; ++i) server.item({}, false);
    ASSERT_TRUE(Drain());
    std::set<std::string> texts, keys;
    for (const auto& request : peer.Requests()) {
        texts.insert(PlainTextOf(request));
        keys.insert(Text::Split(BodyOf(request), '&')[1]);
    }
    EXPECT_EQ(texts.size(), 20u);
    EXPECT_GT(keys.size(), 5u);
}

TEST_F(CallsTest, ArgumentsBecomeParameters) {
    QorVXP::SetGLOBAL_TIME_OFFSET(-5);
    static const Call<CallArguments::Number, CallArguments::Flag> OWN{"REGATTA_ROW", {"USER_ID", "STROKES", "FORCE"}};
    const Json object = Json::Object().Set("a", 1).Set("b", Json::Array().Add(true).Add("x\n"));
    const std::pair<Server::Batch, const char*> cases[] = {
        {server.init_install_referrer({}, "r", true), "/init/install/referrer/v1 user_id=7 referrer=r"},
        {server.stage_episode_set({}, -5'000'000'000, false, true),
         "/stage/episode/set/v1 user_id=7 episode=-5000000000 force=False"},
        {server.userflag_del({}, {"a", "b"}, true), "/userflag/del/v1 user_id=7 key_list=a,b"},
        {server.userflag_del({}, {}, true), "/userflag/del/v1 user_id=7 key_list="},
        {server.stage_fail({}, 3, object, true),
         R"(/stage/fail/v1 user_id=7 stage_id=3 attr_set={"a":"1", "b":[ "True", "x\n" ]})"},
        {server.logs_error({}, "m", {}, true), "/logs/error/v1 msg=m user_id=7 vars="},
        {server.vxp_platform({}, "PARLO", "", "US", {}, true),
         "/vxp/platform/v1 platform=PARLO platform_id= country=US"},
        {server.etc_maintenance({}, true), "/etc/maintenance/v1"},
        {server.wpayment_freeOffer({}, 1, true), "/wpayment/freeoffer/v1 user_id=7 item_id=1"},
        {server.stage_reset({}, 0, true), "/stage/reset/v1 user_id=7"},
        {server.team_rank({}, 0, true), "/team/rank/v1"},
        {server.team_rank({}, 4, true), "/team/rank/v1 team_id=4"},
        {server.payment_cash_ticket({}, 4, "g", true),
         "/wpayment/cash/ticket/v1 user_id=7 payment_id=4 gift_target_id=g"},
        {server.payment_cash_ticket({}, 4, true), "/payment/cash/ticket/v1 user_id=7 payment_id=4"},
        {server.quillon({}, true, 2, true), "/quillon/v1 user_id=7 race_id=2 tz_offset=-5"},
        {server.quillon({}, false, 2, true), "/quillon/v1 user_id=7 race_id=2"},
        {OWN({}, 120, true, true), "/regatta/row/v1 user_id=7 strokes=120 force=True"},
    };
    for (const auto& [entry, line] : cases) EXPECT_EQ(Line(entry), line);
    EXPECT_FALSE(transport.IsWaitingForServerResponse());
}

TEST_F(CallsTest, WorldCallsFollowThePlayer) {
    const auto enter = [&](const char* world) {
        auto flag = std::make_shared<ServerDatas::UserFlag>();
        flag->value = world;
        model.user_flag_set.Set("CURRENT_SEASON", flag);
    };
    enter("2");
    EXPECT_EQ(Line(server.structure_reset({}, true)), "/structure/reset/v1 user_id=7 season_num=2");
    EXPECT_EQ(Line(server.character({}, {}, true)), "/character/v1 user_id=7 ids= season_num=2");
    enter("734");
    EXPECT_EQ(Line(server.structure_reset({}, true)), "/eventworld/structurereset/v1 user_id=7 world_id=summer_19");
    EXPECT_EQ(Line(server.mission_reset({}, true)), "/eventworld/missionreset/v1 user_id=7 event_id=734");
    EXPECT_EQ(Line(server.mission_test_clear({}, "1", true)),
              "/eventworld/missionclear/v1 user_id=7 ids=1 event_id=734 test=True");
    EXPECT_EQ(Line(server.mission({}, true)), "/mission/v1 user_id=7");
    GameConfig::ResetWorldInfo();
}

TEST_F(CallsTest, ARankingOfAnotherSeasonIsForgotten) {
    model.ranking = std::make_shared<ServerDatas::Ranking>();
    model.ranking->season = "5";
    server.ranking({}, 5, true);
    EXPECT_TRUE(model.ranking);
    server.ranking({}, 6, true);
    EXPECT_FALSE(model.ranking);
}

TEST_F(CallsTest, TheLastRoundsQuestIsForgottenOnceTheNextIsAskedFor) {
    ASSERT_TRUE(model.Apply("quillon_info", Json::Object().Set("race_id", 5)));
    server.quillon({}, false, 5, true);
    server.quillon({}, false, 4, true);
    EXPECT_TRUE(model.quillon_info);
    server.quillon({}, false, 6, true);
    EXPECT_FALSE(model.quillon_info);
}

// A record of round 7 for each key of the replies
class FullRecords : public Fields {
public:
    explicit FullRecords(ServerModel& model) : _model(model) { model.Describe(*this); }

private:
    void Field(const char* name, void*, const FieldType& type, EUse) override {
        const Json record =
            Json::Object().Set("race_id", 7).Set("season", 7).Set("id", 7).Set("user_id", 7).Set("world_id", "world_1");
        if (type.kind == FieldType::EKind::SHARED) _model.Apply(name, record);
        if (type.kind == FieldType::EKind::MAP) _model.Apply(name, Json::Object().Set("7", record));
        if (type.kind == FieldType::EKind::LIST) _model.Apply(name, Json::Array().Add(record));
    }

    ServerModel& _model;
};

TEST_F(CallsTest, AQuestionChangesNothing) {
    const FullRecords full(model);
    const auto known = [this] { return ToBytes<QorServerModel>(model); };
    const std::string before = known();
    for (const std::string& name : Text::Split(EServerMethod_MEMBERS, ", ")) {
        Call<>{name, {"USER_ID"}}({}, true);
        ASSERT_EQ(known(), before) << name;
    }
    for (const bool isBatch : {true, false}) {  // those with a form of their own
        server.quillon({}, false, 7, isBatch);
        server.ranking({}, 7, isBatch);
        server.taro({}, 7, isBatch);
        server.taco({}, isBatch);
        server.punch({}, isBatch);
        server.mission({}, isBatch);
        server.structure({}, {}, isBatch);
        server.character({}, {}, isBatch);
        server.team_rank({}, 7, isBatch);
        EXPECT_EQ(known(), before) << isBatch;
    }
}

// Those who have left a group, letters that were taken elsewhere
TEST_F(CallsTest, AnAnswerTakesAwayWhatItNoLongerHas) {
    const std::string brings = Reply(R"({"data": {"group_punch_info_set": {"2": {"user_id": "2"}}}})");
    const std::string withoutAny = Success(), refusal = Refusal("4"), lost = "";
    static const KeptCalls PORTIONS("test/portions", [](const Json&, bool) {});
    const std::function<void()> roads[] = {
        [&] { server.punch_group(Note(""), false); },
        [&] { server.batch(Note(""), Json::Array().Add(server.item({}, true)).Add(server.punch_group({}, true))); },
        [&] { PORTIONS.Send({}, Json::Array().Add(server.punch_group({}, true)), Note("")); },
    };
    const auto members = [this] {
        std::string ids;
        for (const auto& [id, member] : model.group_punch_info_set) ids += id;
        return ids;
    };
    for (const auto& ask : roads)
        for (const auto& [answer, left] : {std::pair(brings, "2"), {withoutAny, ""}, {refusal, "1"}, {lost, "1"}}) {
            model.group_punch_info_set = {};
            model.Apply("group_punch_info_set", Json::Object().Set("1", Json::Object()));
            LineUp({answer});
            ask();
            EXPECT_EQ(members(), "1") << "asked for";
            ASSERT_TRUE(Drain());
            EXPECT_EQ(members(), left) << answer;
        }
}

TEST_F(CallsTest, ABatchLeavesOutWhatActedOnTheDevice) {
    Json calls = Json::Array().Add(Server::Batch());
    server.batch(Note("empty"), calls);
    EXPECT_EQ(outcomes, "empty+ ");

    const auto first = server.stage(Note("never"), 57, true), second = server.item({}, true);
    server.batch(Note("full"), calls.Add(first).Add(second));
    ASSERT_TRUE(Drain());
    EXPECT_EQ(outcomes + Paths(), "empty+ full+ /batch/v1 ");
    const char* list =
        R"([ {"args":{"user_id":"7", "stage":"57"}, "api":"/stage/v1"}, {"args":{"user_id":"7"}, "api":"/item/v1"} ])";
    EXPECT_EQ(ParametersOf(0), "user_id=7&batch_list=" + Http::Escape(list));
}

TEST_F(CallsTest, LoggingIn) {
    QorVXP::SetSERVER_PID("55");
    QorVXP::SetGLOBAL_TIME_OFFSET(-5);
    Device::SetNetworkStatus("NOT_CONNECTED");
    model.registered = true;
    server.init({}, {}, false);
    EXPECT_FALSE(model.registered);
    Device::SetNetworkStatus(std::nullopt);
    QorVXP::SetGLOBAL_TIME_OFFSET(12);
    server.init({}, "", true);
    QorVXP::SetSERVER_PID("None");
    server.init({}, "", false);
    server.init_re({});
    server.register_({});
    server.init_session({});
    ASSERT_TRUE(Drain());

    const std::string device = "device_id=" + QORCommon::DeviceUniqueIdentifier();
    const std::string name = Http::Escape(Device::Model() + "_" + Device::OperatingSystem());
    const std::string lang = "lang=" + GameConfig::GetUserLanguageString();
    EXPECT_EQ(Paths(), "/init/v1 /init/re/v1 /init/v1 /init/re/v1 /register/v1 /init/session/v1 ");
    EXPECT_EQ(ParametersOf(0), "v_s=%7b%220%22%3a%220%22%7d&v_a=1.0.0&platform_id=55&country=US&os=a&" + device +
                                   "&device_name=" + name + "%5b0%5d%5bHD%5d&" + lang +
                                   "&push_agree=True&tz_offset=-05%3a00&boot=True&ca=a");
    EXPECT_THAT(ParametersOf(1), MatchesRegex("v_s=&v_a.*tz_offset=%2b12%3a00&boot=False&ca=a"));
    EXPECT_THAT(ParametersOf(2), MatchesRegex("v_s=&v_a=1.0.0&country.*boot=True&ca=a"));
    EXPECT_EQ(ParametersOf(3), device + "&os=a");
    EXPECT_EQ(ParametersOf(4),
              "platform_id=None&os=a&" + device + "&device_name=" + name + "&ca=a&" + lang + "&country=");
    EXPECT_EQ(ParametersOf(5), "v_a=1.0.0&platform_id=None&os=a&" + device);
}

TEST_F(CallsTest, Addresses) {
    using enum EServerMethod;
    StartOptions::Given().server.clear();
    EXPECT_EQ(ApiSpec::SERVER_URL(), "");
    ApiSpec::ChangeGameServer(ApiSpec::DEPLOY::STAGE, ApiSpec::MARKET::GALAXY, ApiSpec::REGION::EU);
    ApiSpec::ChangeGameServer(ApiSpec::DEPLOY::DEV, ApiSpec::MARKET::GALAXY, ApiSpec::REGION::EU);
    const std::string base = ApiSpec::SERVER_URL();
    EXPECT_TRUE(base.starts_with("https://stage."));

    ApiSpec::Instance().server_methods.push_back({"STAGE_INFO", 2});
    ApiSpec::Instance().urlPostfix = ".do";
    Rows("server_detour_url", R"({"index": 1, "api_ids": "", "server_url": "https://none"},
                                 {"index": 3, "api_ids": "INIT,STAGE_INFO", "server_url": "https://first"},
                                 {"index": 2, "api_ids": "STAGE_INFO", "server_url": "https://second"})");
    EXPECT_EQ(transport.GetURL(STAGE_INFO), base + "stage/info/v2.do");
    Connect("SERVICE");
    Connect("unknown");
    EXPECT_EQ(transport.GetURL(STAGE_INFO), "https://first/stage/info/v2.do");
    EXPECT_EQ(transport.GetURL(STAGE), base + "stage/v1.do");
}

}  // namespace
