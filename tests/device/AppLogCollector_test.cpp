/*
 * Checks what becomes of a logged error: whether it is posted to the chat and to the monitor, how
 * often, and with its secret values turned into stars. The fixture points both addresses at a
 * scripted server, so a test logs through Fail and then reads the paths and bodies of the requests
 * that arrived there. The environment variable, the deploy level and the network status outlive a
 * single test, so the destructor sets them again. The last test goes through the file logger and
 * compares the text of its file with what was posted.
 */
#include "device/AppLogCollector.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <thread>

#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "core/logging/Logger.h"
#include "core/platform/QorBuildSettings.h"
#include "engine/files/Files.h"
#include "engine/network/Http.h"
#include "engine/platform/Device.h"
#include "server/ScriptedServer.h"

namespace {

using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

class ErrorReports : public ScriptedServer {
protected:
    // The chat is reached through an environment variable and the monitor through a row of the
    // systems table, so a test that wants silence has to take away both.
    ErrorReports() {
        setenv("GAME_ERROR_CHANNEL", peer.Address("/chat").c_str(), true);
        Rows("systems", R"({"key": "monitor_url", "value": ")" + peer.Address("/monitor") + "\"}");
    }
    ~ErrorReports() override {
        unsetenv("GAME_ERROR_CHANNEL");
        Become(QorBuildSettings::DEPLOY::DEV);
        Device::SetNetworkStatus({});
    }

    // The deploy level can be changed only while INGAME_TESTER is true, so the flag is raised just
    // for this call.
    static void Become(QorBuildSettings::DEPLOY deploy) {
        GameConfig::INGAME_TESTER = true;
        QorBuildSettings::SetDeployForInGameTester(deploy);
        GameConfig::INGAME_TESTER = false;
    }

    // The three frames give the posts time to leave before the caller looks at the requests.
    void Fail(const std::string& text) {
        Log::Error(text);
        ExpectLog(ELog::ERROR, text);
        Frames(3);
    }

    // The bodies of the posts to a path.
    std::vector<std::string> Posts(const std::string& path) const {
        std::vector<std::string> bodies;
        // A request begins like "POST /chat HTTP/1.1", so piece 1 of the split is its path.
        for (const std::string& request : peer.Requests())
            if (Text::Contains(Text::Split(request, ' ')[1], path)) bodies.push_back(BodyOf(request));
        return bodies;
    }
    // Pluses become spaces before the unescaping; the other way round, a real plus sent as %2B
    // would be turned into a space as well.
    static std::string Readable(const std::string& form) {
        return ExtensionMethod::Unescape(Text::Replace(form, "+", " "));
    }

    // Holds a secret in two shapes, as a quoted JSON value and as a loose "name : value"; both are
    // "hush", so one search finds either leak.
    static constexpr const char* LEAK = R"(Refused: {"game_access_token": "hush"} push_token : hush)";
};

// Enabling twice must not report twice. Without user_info the monitor hears nothing; afterwards
// the two repeats of the same text reach the monitor but not the chat again. The Kakao message,
// the warning and the error after switching off add no request.
TEST_F(ErrorReports, ADevelopersBuildTellsTheChatOnceAndTheMonitorEachTimeWithoutSecrets) {
    AppLogCollector::Instance().EnableRemoteReport();
    AppLogCollector::Instance().EnableRemoteReport();
    const auto player = std::exchange(model.user_info, nullptr);
    Fail(LEAK);
    EXPECT_EQ(Paths(), "/chat ");

    model.user_info = player;
    Fail(LEAK);
    Fail(LEAK);
    Fail("KakaoGameSDK object disabled");
    Log::Warning("only a warning");
    AppLogCollector::Instance().EnableRemoteReport(false);
    Fail("unheard");
    ASSERT_EQ(Paths(), "/chat /monitor /monitor ");

    // The body is a form field, so "payload=" is cut off before the rest can be parsed as JSON.
    const Json chat = Json::Parse(Readable(Posts("/chat")[0]).substr(std::string("payload=").size()));
    EXPECT_EQ(chat["attachments"][0]["text"].AsText(), R"(Refused: {"game_access_token": "***"} push_token : ***)");
    EXPECT_THAT(chat["attachments"][2]["text"].AsText(), testing::StartsWith("userId: UNKNOWN\nplatformId: UNKNOWN"));
    EXPECT_THAT(Readable(Posts("/monitor")[0]),
                AllOf(testing::StartsWith("game_id=1018&user_id=7&"), HasSubstr("Refused"),
                      HasSubstr(R"(report_data={"type":"Error"})"), Not(HasSubstr("hush"))));
}

// In a SERVICE build the same error logged twice makes two requests in all, one to the monitor and
// one to the game's server, and none to the chat.
TEST_F(ErrorReports, APlayersBuildTellsTheMonitorAndTheServerOnce) {
    Become(QorBuildSettings::DEPLOY::SERVICE);
    Device::SetNetworkStatus("WIFI");
    Rows("systems", R"({"key": "monitor_on", "value": "true"}, {"key": "monitor_url", "value": ")" +
                        peer.Address("/monitor") + "\"}");
    AppLogCollector::Instance().EnableRemoteReport();
    Fail(LEAK);
    Fail(LEAK);
    ASSERT_TRUE(Drain());
    ASSERT_EQ(peer.Requests().size(), 2u) << Paths();
    EXPECT_EQ(Posts("/monitor").size(), 1u);
    // The two requests may arrive in either order. If the monitor's came first, the comparison is
    // true and gives index 1 for the server's; otherwise it gives 0.
    const size_t toServer = Paths().starts_with("/monitor");
    EXPECT_THAT(ParametersOf(toServer), AllOf(HasSubstr("Refused"), Not(HasSubstr("hush"))));
}

TEST_F(ErrorReports, NothingLeavesWithoutAnAddress) {
    unsetenv("GAME_ERROR_CHANNEL");
    Statics::Instance().systems.Clear();
    AppLogCollector::Instance().EnableRemoteReport();
    Log::Error("stays here");
    EXPECT_EQ(Http::OpenRequests(), 0);
    ExpectLog(ELog::ERROR, "stays here");
}

// Before Init a warning creates no file. Afterwards the plain log line is left out while warnings
// and exceptions are written, each with its secret starred.
TEST_F(ErrorReports, TheFileLoggerWritesItsLevelsAndPostsEachCallStackOnce) {
    using QorLog::Logger;
    const std::string path = Logger::GetLogFilePath(Logger::PRODUCT_NAME);
    Logger::Warning("before {0}", "Init");
    EXPECT_FALSE(Files::Exists(path));

    Logger::Init({}, true, {ELog::WARNING});
    Logger::SetupAddtionalData("Stage", "7");
    Logger::Log("left out");
    // Joining the thread at once puts its line in the file ahead of the exceptions, as the exact
    // ending below expects.
    std::thread([] { Logger::Warning("{0} buns", 3); }).join();
    // The loop logs both exceptions from one place, so their call stacks are equal; the volatile
    // counter keeps the compiler from unrolling it into two places. The file gets both, the chat
    // one.
    for (volatile int time = 0; time < 2; time = time + 1) Log::Exception("burnt, signature=hush");
    ExpectLog(ELog::EXCEPTION, "burnt");
    EXPECT_THAT(
        Files::Read(path).value(),
        AllOf(testing::StartsWith("\uFEFFLog file " + path),
              testing::EndsWith(
                  "\n\n\nWarning    3 buns\nException    burnt, signature=***\nException    burnt, signature=***\n")));
    Frames(3);
    ASSERT_EQ(Paths(), "/chat ");
    // This post is bare JSON, without the "payload=" that the first test has to cut off.
    const Json attachments = Json::Parse(Posts("/chat")[0])["attachments"];
    EXPECT_EQ(attachments[0]["text"].AsText(), "burnt, signature=***");
    EXPECT_EQ(attachments[2]["title"].AsText(), "Stage");

    // A folder at the file's path cannot be opened for writing: logging has to swallow that, while
    // Init has to throw.
    Files::Remove(path);
    Files::MakeFolder(path);
    EXPECT_NO_THROW(Logger::Warning("has nowhere to go"));
    EXPECT_ANY_THROW(Logger::Init({}, false, {}));
}

}  // namespace
