#include <gmock/gmock.h>

#include "Fuzz.h"
#include "Screens.h"
#include "ScriptedServer.h"
#include "account/QorVXP.h"
#include "core/objects/QorSingletonManager.h"
#include "data/model/records/Error.h"
#include "data/model/records/UserAttr.h"
#include "engine/Application.h"
#include "engine/files/Compression.h"
#include "engine/files/Files.h"
#include "engine/network/Http.h"
#include "locale/ProjectExtensions.h"
#include "server/PopupNetworkUnavailable.h"
#include "ui/IndicatorUI.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/SimplePopup.h"

namespace {

using ProjectExtensions::Locale;

class RequestQueueTest : public ScriptedServer {
protected:
    // An offline log with so many uploads in it; each stays until it was answered with success.
    void Pending(int uploads) {
        _uploads = uploads;
        transport.prepareUpload = [this]() -> std::optional<OfflineValidationDataManager::Upload> {
            if (_uploads == 0) return std::nullopt;
            const auto onResult = [this](bool isSuccess) {
                Note("log")(isSuccess);
                _uploads -= isSuccess;
            };
            return {{{"1:2;", Json::Object().Set("a", 1), "900", 8, "800"}, onResult}};
        };
    }
    void Upload(const char* name) { server.offline_hb_log(Note(name), "old", "1", {}, "2", false, 3, false); }

    int _uploads = 0;
};

TEST_F(RequestQueueTest, CallsGoOneAfterAnotherWhateverTheirCallbacksDo) {
    server.item([&](bool) { server.todo(Note("c"), false); }, false);
    server.userAttr([](bool) { throw std::runtime_error("broken"); }, false);
    server.userflag(Note("b"), false);
    EXPECT_EQ(transport.callQueueCnt(), 2);
    EXPECT_EQ(Http::OpenRequests(), 1);
    ASSERT_TRUE(Drain());
    EXPECT_EQ(outcomes + Paths(), "b+ c+ /item/v1 /userattr/v1 /userflag/v1 /todo/v1 ");
    ExpectLog(ELog::EXCEPTION, "broken");
}

TEST_F(RequestQueueTest, ANewStartDropsWhatWaits) {
    server.item(Note("a"), false);
    server.userflag(Note("b"), false);
    Connect("DEV");
    server.todo(Note("c"), false);
    ASSERT_TRUE(Drain());
    EXPECT_EQ(outcomes, "c+ ");
}

TEST_F(RequestQueueTest, TheOfflineLogGoesFirst) {
    Pending(2);
    server.logs_stats({}, "m", {}, false);
    server.message_stat({}, false);
    server.init_session({});
    server.item(Note("a"), false);
    ASSERT_TRUE(Drain());
    EXPECT_EQ(
        Paths(),
        "/logs/stats/v1 /message/stat/v1 /init/session/v1 /offline/validate/log/v1 /offline/validate/log/v1 /item/v1 ");
    EXPECT_EQ(outcomes, "log+ log+ a+ ");
    EXPECT_EQ(ParametersOf(3),
              "user_id=7&logs=1%3a2%3b&timestamp=900&log_idx=8&heart_tm=800&data=%7b%22a%22%3a%221%22%7d");
}

TEST_F(RequestQueueTest, AFailedUploadIsTriedOnceForEachCall) {
    Pending(1);
    LineUp({Refusal("77"), Success(), Refusal("77")});
    server.item(Note("a"), false);
    server.todo(Note("b"), false);
    ASSERT_TRUE(Drain());
    EXPECT_EQ(outcomes, "log- a+ log- b+ ");
}

TEST_F(RequestQueueTest, AQueuedUploadSendsWhatIsPendingAndAlwaysCallsBack) {
    Rows("systems", R"({"key": "use_upload_bzip2_compress", "value": "1"})");
    Pending(1);
    Upload("a");
    Upload("b");
    server.item({}, false);
    ASSERT_TRUE(Drain());
    EXPECT_EQ(outcomes + Paths(), "log+ a+ b+ /offline/hb/log/v1 /item/v1 ");
    const std::string packed = Http::Escape(Crypto::ToBase64(Compression::ToBZip2(R"({"a":"1"})")));
    EXPECT_EQ(ParametersOf(0), "user_id=7&logs=1%3a2%3b&timestamp=900&log_idx=8&heart_tm=800&c_data=" + packed);
}

TEST_F(RequestQueueTest, WhatThePlayerWaitsForOutlastsALostReportAheadOfIt) {
    Rows("error_msgs", R"({"code": -9999, "msg": "E_OFFLINE", "type": 2})");
    Pending(1);
    LineUp({"", ""});
    Upload("a");
    server.logs_stats(Note("b"), "m", {}, false);
    server.message_stat(Note("c"), false);
    server.item(Note("d"), false);
    ASSERT_TRUE(Drain());
    EXPECT_EQ(outcomes, "log- a- b- c- log+ d+ ");
    EXPECT_EQ(Paths(), "/offline/hb/log/v1 /logs/stats/v1 /offline/validate/log/v1 /item/v1 ");
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
}

TEST_F(RequestQueueTest, WhatRepliesLeadTo) {
    const std::string good = R"({"data": {"user_attr": {"cash": "5"}}})", packed = Compression::ToGzip(good);
    const std::string padding(5 << 20, ' ');
    const struct {
        const char* name;
        std::string reply;
        int error;
    } cases[] = {
        {"plain", Reply(good), ServerModel::NOERROR},
        {"packed", Reply(packed, "custom/gzip; charset=utf-8"), ServerModel::NOERROR},
        {"no content type", Reply(good, ""), -8888},
        {"packed but not marked", Reply(packed), -8888},
        {"marked but not packed", Reply(good, "custom/gzip"), -8888},
        {"cut", Reply(packed.substr(0, 20), "custom/gzip"), -8888},
        {"no UTF-8", Reply(Compression::ToGzip("{\"data\": {\"left\": \"\xff\"}}"), "custom/gzip"), -8888},
        {"bomb", Reply(Compression::ToGzip(good + padding), "custom/gzip"), -8888},
        {"empty", Reply(""), -8888},
        {"noise", Reply(Crypto::RandomBytes(999)), -8888},
        {"deep", Reply(std::string(200'000, '[')), -8888},
        {"a list", Reply("[1]"), -8888},
        {"data is a list", Reply(R"({"data": [1]})"), -8888},
        {"error is a text", Reply(R"({"data": {"error": "no"}})"), 0},
        {"code is no number", Refusal("x"), 0},
        {"status", Reply(good, "application/json", 503), -9999},
        {"no HTTP", "hello\r\n\r\n", -9999},
        {"hangs up", "", -9999},
    };
    for (const auto& [name, reply, error] : cases) {
        outcomes.clear();
        LineUp({reply});
        server.userAttr(Note(""), false);
        ASSERT_TRUE(Drain()) << name;
        EXPECT_EQ(model.latestErrorCode(), error) << name;
        EXPECT_EQ(outcomes, error == ServerModel::NOERROR ? "+ " : "- ") << name;
    }
}

TEST_F(RequestQueueTest, FuzzReplies) {
    const std::string reply =
        R"({"_stm": 1700000000000, "data": {"user_attr": {"cash": "5", "heart": 1}, "maintenance_list": [{}],
        "item_set": {"1": {"count": 2}}, "error": {"code": 1}, "user_flag_set": {"A": {"value": "b"}}, "success": "True"}})";
    Log::Error("A wrong shape may be logged");
    ExpectLog(ELog::ERROR, "");
    Fuzz({reply, Compression::ToGzip(reply),
          R"({"data": {"user_attr": [1], "item_set": 3, "statics": {"stage": [], "item": {"data": [1]}}}})"},
         [&](const std::string& body) {
             return transport.ParseResponse("custom/gzip", body) || transport.ParseResponse("text/plain", body);
         });
}

class ServerErrorsTest : public WithScreens<ScriptedServer> {
protected:
    ServerErrorsTest() {
        AllowMissing("Kind ");
        std::string rows =
            R"({"code": -9999, "msg": "E_OFFLINE", "type": 2}, {"code": -8888, "msg": "E_OFFLINE", "type": 2})";
        for (int kind = 1; kind <= 9; ++kind)
            rows += Text::Format(R"(, {{"code": {0}, "msg": "Kind {0}", "type": {0}}})", kind);
        Rows("error_msgs", rows);
    }
};

TEST_F(ServerErrorsTest, WhatIsPaidMayBeRepeatedThreeTimesWithLongerLimits) {
    LineUp({"", "", "", ""});
    server.payment_cash_status(Note("a"), false);
    for (const double limit : {15, 20, 25}) {
        EXPECT_EQ(transport.Timeout(), limit);
        EXPECT_EQ(Shown(), Locale("POPUP_NETWORK_UNAVAILABLE_DESC"));
        server.todo(Note("b"), false);                // waits, and doesn't slip past the question
        const auto waiting = SimpleLoading::Show(0);  // doesn't take the player's touch
        Press("BTN_Confirm");
    }
    EXPECT_EQ(Shown(), Locale("E_OFFLINE"));
    EXPECT_EQ(outcomes, "");
    Press("BTN_confirm");
    EXPECT_EQ(outcomes, "a- b- b- b- ");
    const std::string path = "/payment/cash/status/v1 ";
    EXPECT_EQ(Paths(), path + path + path + path);
    EXPECT_EQ(peer.Requests().at(3), peer.Requests().at(0));
    EXPECT_EQ(transport.Timeout(), 15);
}

TEST_F(ServerErrorsTest, TheRetryCountOutlastsASuccessButNotAQuietError) {
    QorVXP::SetCDN_COUNTRY_ISO("kr");
    Rows("country_code",
         R"({"country_code": "KR", "server_response_timeout": 8, "server_response_timeout_increase": 0})");
    LineUp({"", Success(), Refusal("1")});
    server.payment_cash_status(Note("a"), false);
    Press("BTN_Confirm");
    ASSERT_TRUE(Drain());
    EXPECT_EQ(transport.Timeout(), 13);
    server.item(Note("b"), false);
    ASSERT_TRUE(Drain());
    EXPECT_EQ(transport.Timeout(), 8);
    EXPECT_EQ(outcomes, "a+ b- ");
}

TEST_F(ServerErrorsTest, GivingUpFailsWhatWaitsButNotWhatIsAskedThen) {
    LineUp({""});
    server.item([&](bool isSuccess) { Note("a")(isSuccess), server.userAttr(Note("c"), false); }, false);
    server.todo(Note("b"), false);
    Press("BTN_close");
    ASSERT_TRUE(Drain());
    EXPECT_EQ(outcomes + Paths(), "a- b- c+ /item/v1 /userattr/v1 ");
}

TEST_F(ServerErrorsTest, AQuestionThatCannotBeShownComesLater) {
    using EParam = PopupNetworkUnavailable::EParam;
    PopupManager::Instance().Show<PopupNetworkUnavailable>(
        {{EParam::S_DESCRIPTION, "Notice"}, {EParam::B_EXIT_BTN_ENABLED, false}});
    LineUp({""});
    server.item(Note("a"), false);
    EXPECT_EQ(Shown(), "Notice");
    EXPECT_FALSE(Control("BTN_close"));
    Press("BTN_Confirm");
    EXPECT_EQ(Shown(), Locale("POPUP_NETWORK_UNAVAILABLE_DESC"));
    PopupManager::Instance().Clear();
    Press("BTN_Confirm");
    ASSERT_TRUE(Drain());
    EXPECT_EQ(outcomes, "a+ ");

    LineUp({""});
    server.item(Note("b"), false);
    EXPECT_NE(Shown(), "");
    QorSingletonManager::RemoveAll();  // as on the way to the title
    EXPECT_EQ(Shown(), "");
    EXPECT_FALSE(transport.IsWaitingForServerResponse());
}

// It may wait for a call itself, and so for that answer.
TEST_F(ServerErrorsTest, WhatOpensOverAQuestionComesAfterIt) {
    LineUp({""});
    server.item(Note("a"), false);
    EXPECT_EQ(Shown(), Locale("POPUP_NETWORK_UNAVAILABLE_DESC"));
    SimplePopup::Alert("later");
    Frames(30);
    Press("BTN_Confirm");
    ASSERT_TRUE(Drain());
    EXPECT_EQ(outcomes, "a+ ");
    EXPECT_EQ(Shown(), "later");
}

TEST_F(ServerErrorsTest, AnAlertHoldsTheQueueAndAToastDoesNot) {
    IndicatorUI::CreateInstance();
    LineUp(
        {Reply(
             R"({"data": {"user_attr": {"cash": "5"}, "error": {"code": 3, "msg": "why", "data": "d", "api": "x"}}})"),
         Refusal("9")});
    server.item(Note("a"), false);
    server.todo(Note("b"), false);
    server.userAttr(Note("c"), false);
    EXPECT_THAT(Shown(), testing::MatchesRegex("Kind 3\n\n<.*>\ndata : d\nmsg : why\napi : x\n\\(ITEM\\)"));
    EXPECT_EQ(model.user_attr->cash, 5);
    EXPECT_EQ(outcomes, "");
    Press("BTN_confirm");
    ASSERT_TRUE(Drain());
    EXPECT_EQ(outcomes, "a- b- c+ ");
    EXPECT_EQ(GameObject::FindComponents<IndicatorUI>().at(0)->gameObject->GetComponentInChildren<Label>()->GetText(),
              "Kind 9");
}

class FatalServerErrorTest : public ServerErrorsTest, public testing::WithParamInterface<int> {};

TEST_P(FatalServerErrorTest, EndsTheQueueAndLeaves) {
    const int kind = GetParam();
    QorVXP::SetSERVER_PID("55");
    Files::Write(ServerModel::FilePath(), "cache");
    const Ref<PopupManager> popups = &PopupManager::Instance();
    LineUp({Refusal(std::to_string(kind))});
    server.item(Note("a"), false);
    server.todo(Note("b"), false);
    EXPECT_TRUE(Shown().starts_with("Kind " + std::to_string(kind)));
    EXPECT_FALSE(Application::IsQuitting());
    Press("BTN_confirm");

    const bool goesToTitle = kind == 4 || kind == 8;
    EXPECT_EQ(!popups, goesToTitle);
    EXPECT_EQ(Application::IsQuitting(), !goesToTitle);
    EXPECT_EQ(bool(Files::Read(ServerModel::FilePath())), kind != 8);
    EXPECT_EQ(outcomes + Paths(), "/item/v1 ");
}

INSTANTIATE_TEST_SUITE_P(Kinds, FatalServerErrorTest, testing::Range(4, 9));

}  // namespace
