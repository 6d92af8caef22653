#include <arpa/inet.h>
#include <gmock/gmock.h>
#include <sqlite3.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>

#include "Fuzz.h"
#include "Online.h"
#include "WireClient.h"
#include "engine/files/Files.h"
#include "engine/network/Http.h"
#include "engine/network/HttpRequest.h"
#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Feature.h"
#include "localserver/HttpListener.h"

using testing::HasSubstr;
using testing::ThrowsMessage;

namespace {

// A server with a few calls more, whose effect is easy to count.
class ServerFrame : public Online {
protected:
    ServerFrame() {
        RestartServer();
        anna.LogIn();
    }

    int Cash() { return anna.Call("userattr")["user_attr"]["cash"].AsInt(); }
    static int ErrorOf(const Json& reply) { return reply["error"]["code"].AsInt(); }
    static WireClient::Arguments Goods(const std::string& list) { return {{"goods", list}}; }

    const Local::Feature bank{{
        {"test/grant", [](Local::Call& call) { call.Grant(call.Text("goods")); }},
        {"test/spend", [](Local::Call& call) { call.Spend(call.Text("goods")); }},
        {"test/crash", [](Local::Call&) { throw std::runtime_error("the disk is full"); }},
    }};
    WireClient anna{"anna"};
};

}  // namespace

TEST_F(ServerFrame, ALostReplyChangesStateOnce) {
    const std::string form = anna.Form(Goods("1:0:10"));
    Order("test/grant", {Fault::LOSE_REPLY});
    EXPECT_FALSE(anna.Post("test/grant", form).IsSuccess());
    EXPECT_EQ(Cash(), 10);

    RestartServer();
    Later(TimeSpan::FromSeconds(20));
    const HttpRequest again = anna.Post("test/grant", form);
    EXPECT_EQ(WireClient::DataOf(again)["user_attr"]["cash"].AsInt(), 10);
    EXPECT_EQ(Json::Parse(again.Body())["_stm"].AsDouble(), DateTime::UtcNow().UnixMilliseconds());
    EXPECT_EQ(Cash(), 10);
}

// The device sends no other kept call until this one is answered, but all else, for as long as it takes.
TEST_F(ServerFrame, TheReplyToAKeptCallStaysUntilTheNextOne) {
    const auto kept = [this](const char* number) {
        auto arguments = Goods("1:0:10");
        arguments.emplace_back("kept", number);
        return anna.Form(arguments);
    };
    const std::string form = kept("1");
    anna.Post("test/grant", form);
    WireClient ben("anna");  // on the same device
    const Json account = ben.Call("vxp/platform", {{"platform", "QOR_GUEST"}, {"platform_id", "ben"}});
    ben.playerId = account["server_platform_info"]["server_pid"].AsText();
    ben.LogIn();
    ben.Call("test/grant", Goods("1:0:10"));
    for (int i = 0; i < 100; ++i) anna.Call("test/grant", Goods("1:0:1"));
    anna.Post("test/grant", form);
    EXPECT_EQ(Cash(), 110);

    anna.Post("test/grant", kept("2"));
    anna.Post("test/grant", form);  // no game does this
    EXPECT_EQ(Cash(), 130);
}

TEST_F(ServerFrame, APostThatTheHttpLibraryRepeatsByItselfCountsOnce) {
    Order("test/grant", {Fault::HANG_UP});
    EXPECT_EQ(anna.Call("test/grant", Goods("1:0:10"))["user_attr"]["cash"].AsInt(), 10);
    EXPECT_EQ(std::ranges::count(Paths(), "test/grant"), 2);
    EXPECT_EQ(Cash(), 10);
}

TEST_F(ServerFrame, OrderedFaultsHitOneRequestOfTheirPath) {
    for (const Fault& fault : {Fault{Fault::DROP},
                               {Fault::GARBAGE},
                               {Fault::STATUS, 502},
                               {Fault::ERROR, 1234},
                               {Fault::REJECT, 0, "too_late"}})
        Order("test/grant", fault);
    EXPECT_EQ(Cash(), 0);
    const auto grant = [&] { return anna.Post("test/grant", anna.Form(Goods("1:0:1"))); };
    EXPECT_FALSE(grant().IsSuccess());
    EXPECT_THAT(grant().Body(), HasSubstr("<html>"));
    EXPECT_EQ(grant().Status(), 502);
    EXPECT_EQ(ErrorOf(WireClient::DataOf(grant())), 1234);
    EXPECT_EQ(WireClient::DataOf(grant())["fail_reason"].AsText(), "too_late");
    EXPECT_EQ(Cash(), 0);
    grant();
    EXPECT_EQ(Cash(), 1);
}

// The game uses no connection a second time then, and the server takes only so many.
TEST_F(ServerFrame, ALostRequestDoesNotHoldUpThoseThatFollow) {
    Order("test/grant", {Fault::DROP});
    EXPECT_FALSE(anna.Post("test/grant", anna.Form(Goods("1:0:1"))).IsSuccess());
    const std::string file = gameServer->Address() + "content/locale/en.v1";
    const auto begun = std::chrono::steady_clock::now();
    for (unsigned i = 0; i < Local::HttpListener::MOST_CONNECTIONS + 10; ++i)
        EXPECT_TRUE(WireClient::Finish(HttpRequest(file, "HEAD")).IsSuccess());
    EXPECT_LT(std::chrono::steady_clock::now() - begun, std::chrono::seconds(Local::HttpListener::IDLE_SECONDS));
}

TEST_F(ServerFrame, AHeldReplyWaitsWhileOthersAreServed) {
    const auto sendHeld = [&](int cashAfterwards) {
        Order("test/grant", {Fault::HOLD});
        HttpRequest request(gameServer->Address() + "test/grant/v1", "POST");
        request.SetBody(anna.Form(Goods("1:0:5")));
        request.Send();
        while (Cash() < cashAfterwards) continue;
        return request;
    };
    const HttpRequest first = sendHeld(5);
    Wait(20);
    EXPECT_FALSE(first.IsDone());
    ReleaseHeld();
    Frames(1);
    EXPECT_EQ(WireClient::DataOf(first)["user_attr"]["cash"].AsInt(), 5);

    const HttpRequest second = sendHeld(10);
    RestartServer();  // must not hang on it
    EXPECT_EQ(Cash(), 10);
}

TEST_F(ServerFrame, ABatchRunsInOrderAndMergesItsReplies) {
    const Json reply = anna.Batch(
        {{"test/grant", Goods("1:0:10,3:3001:2")}, {"test/spend", Goods("1:0:4")}, {"test/grant", Goods("3:3002:1")}});
    EXPECT_EQ(reply["user_attr"]["cash"].AsInt(), 6);
    EXPECT_EQ(reply["user_attr"]["heart"].AsInt(), 5);  // the record is whole
    EXPECT_EQ(reply["item_set"].Write(),
              R"({"3001":{"item_id":"3001", "count":"2"}, "3002":{"item_id":"3002", "count":"1"}})");

    const std::string keyed = R"({"a-1": {"args": {}, "api": ""}, "b-2": {"api": "/test/grant/v3", "args": )"
                              R"({"goods": "1:0:1", "user_id": ")" +
                              anna.userId + R"("}}})";
    EXPECT_EQ(anna.Call("batch", {{"batch_list", keyed}})["user_attr"]["cash"].AsInt(), 7);
}

TEST_F(ServerFrame, AFailingBatchChangesNothing) {
    const struct {
        std::string path;
        WireClient::Arguments arguments;
        int code;
    } cases[] = {
        {"stage/fail", {}, 9001},
        {"wepisode/set", {{"world_id", "1"}, {"area", "two"}}, 9002},
        {"batch", {{"batch_list", "[]"}}, 9002},
        {"userattr", {{"user_id", "12345"}}, 9003},
        {"test/spend", Goods("1:0:11"), 9004},
    };
    for (const auto& [path, arguments, code] : cases) {
        const Json reply = anna.Batch({{"test/grant", Goods("1:0:10")}, {path, arguments}});
        EXPECT_EQ(ErrorOf(reply), code) << path;
        EXPECT_EQ(reply["error"]["api"].AsText(), path);
        EXPECT_EQ(reply.Count(), 1) << "an error stands alone";
        EXPECT_EQ(Cash(), 0) << path;
        ExpectLog(code <= 9002 ? ELog::ERROR : ELog::WARNING, "refuses " + path);
    }
    EXPECT_FALSE(anna.Batch({{"test/grant", Goods("1:0:10")}, {"test/crash", {}}}));
    EXPECT_EQ(anna.Post("test/crash", anna.Form()).Status(), 503);
    ExpectLog(ELog::ERROR, "the disk is full");
    EXPECT_EQ(Cash(), 0);
}

TEST_F(ServerFrame, WhatCannotBeReadGetsAStatus) {
    const std::string good = anna.Form();
    const auto with = [&](const std::string& field) { return field + "&" + good; };  // the first of a name counts
    for (const std::string& form : {std::string(), with("_t=v1_100"), with("_t=v2_1"), with("_c=00000000"),
                                    with("_data=%"), with("_data=*"), WireClient::Scramble("dummy=1")})
        EXPECT_EQ(anna.Post("userattr", form).Status(), 400) << form;
    const std::string tooLong = good + "&more=" + std::string(4 << 20, 'x');
    EXPECT_EQ(anna.Post("userattr", tooLong).Status(), 413);

    const std::string& address = gameServer->Address();
    for (const std::string& wrong :
         {address.substr(0, address.size() - 2) + "x/", address.substr(0, address.size() - 33)}) {
        anna.address = wrong;
        EXPECT_EQ(anna.Post("userattr", good).Status(), 404);
        EXPECT_EQ(anna.Post("userattr", tooLong).Status(), 404) << "nobody looks at a stranger's body";
        EXPECT_EQ(WireClient::Finish(HttpRequest(wrong + "content/locale/en.v1")).Status(), 404);
    }
}

// Each connection takes one of the files that the game may open, and one of the places for the game's own.
TEST_F(ServerFrame, ACrowdOfSilentStrangersHoldsNobodyUp) {
    const auto openFiles = [] {
        const std::filesystem::directory_iterator files("/proc/self/fd");
        return std::distance(begin(files), end(files));
    };
    constexpr int CROWD = 1100, SPARE = 10;
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    const rlimit enough{std::min<rlim_t>(files.rlim_max, 4096), files.rlim_max};
    setrlimit(RLIMIT_NOFILE, &enough);

    RestartServer();  // so that the next call needs a new connection
    const auto before = openFiles();
    const int port = std::stoi(gameServer->Address().substr(gameServer->Address().rfind(':') + 1));
    std::vector<int> strangers;
    for (int i = 0; i < CROWD; ++i) {
        sockaddr_in address{.sin_family = AF_INET,
                            .sin_port = htons(uint16_t(port)),
                            .sin_addr = {htonl(INADDR_LOOPBACK)},
                            .sin_zero = {}};
        strangers.push_back(socket(AF_INET, SOCK_STREAM, 0));
        ASSERT_EQ(connect(strangers.back(), reinterpret_cast<sockaddr*>(&address), sizeof(address)), 0);
        if (i % 2 == 0) (void)send(strangers.back(), "GET / HTTP/1.1\r\n", 16, MSG_NOSIGNAL);
    }
    const auto start = std::chrono::steady_clock::now();
    EXPECT_EQ(Cash(), 0);
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(Local::HttpListener::IDLE_SECONDS));
    EXPECT_LE(openFiles(), before + CROWD + Local::HttpListener::MOST_CONNECTIONS + SPARE);
    for (const int stranger : strangers) close(stranger);
    setrlimit(RLIMIT_NOFILE, &files);
}

// Forms as they come, and parameter texts under a right check value, to every call there is.
TEST_F(ServerFrame, FuzzedRequestsNeverBreakIt) {
    const Log::Recorder refusals;
    std::vector<std::string> paths = {"batch"};
    for (const Local::Feature* feature : Local::Feature::All())
        for (const auto& row : feature->calls)
            if (feature != &bank) paths.emplace_back(row.path);

    const std::string who = "dummy=1&device_id=anna&user_id=" + anna.userId;
    const std::string entries = R"([{"api":"/item/v1","args":{"user_id":")" + anna.userId + R"("}}])";
    Fuzz({anna.Form(), who + "&batch_list=" + entries,
          who + R"(&log_idx=7&timestamp=1&heart_tm=5&logs=1012:1:0:3:3:9;2002:3:7:0:-1:9;&data={"stage_set":{"1":{}}})",
          who + "&season_num=1&world_id=1&event_id=734&ids=a,b&area=2&episode=2&test=True&age=20&disabled=False"
                "&item_id=7&time_zone=9&permanent_event_id=1&platform=P&platform_id=1&server_pid=1&member_no=5"},
         [&](const std::string& input) {
             const int status = anna.Post("item", input).Status();
             EXPECT_TRUE(status == 200 || status == 400) << status;
             const std::string form = WireClient::Scramble(input);
             for (const std::string& path : paths) {
                 const int status = anna.Post(path, form).Status();
                 EXPECT_TRUE(status == 200 || status == 400) << path << " " << status << "\n" << refusals.Text();
                 if (status != 200) return false;
             }
             return true;
         });
}

TEST_F(ServerFrame, TwoProcessesShareADatabase) {
    constexpr int GRANTS = 60;
    gameServer.reset();
    Http::Reset();
    const pid_t child = fork();
    ASSERT_GE(child, 0);

    RestartServer();
    int booked = 0;
    for (int i = 0; i < GRANTS; ++i)
        booked += anna.Call("test/grant", {{"goods", "1:0:1"}, {"by", child ? "parent" : "child"}}).Has("user_attr");
    if (child == 0) _exit(booked);

    int status = 0;
    waitpid(child, &status, 0);
    EXPECT_EQ(booked + WEXITSTATUS(status), 2 * GRANTS);
    EXPECT_EQ(Cash(), 2 * GRANTS);
}

TEST_F(ServerFrame, WhatItCannotUseStopsTheStartAndStaysAsItIs) {
    const auto refuses = [&](const std::string& message) {
        EXPECT_THAT([&] { RestartServer(); }, ThrowsMessage<std::runtime_error>(HasSubstr(message)));
    };
    {
        const Local::Feature second{{{"userattr", Local::Read("user_attr")}}};
        refuses("userattr is declared twice");
    }
    serverOptions.tables = {{"item", "[{"}};
    refuses("item can't be read");
    serverOptions.tables = {{"permanent_event", R"([{"id": 7, "repeat": {"every": 0, "days": 1}}])"}};
    refuses("event 7");
    serverOptions.tables = {};

    const std::string path = serverOptions.database;
    Local::Database(path, false).RunAll("PRAGMA user_version = 1000");
    EXPECT_THROW(RestartServer(), Local::Database::OfNewerGame);
    const std::string newer = Files::Read(path).value();
    for (const std::string& bytes : {newer, std::string(5000, 'x'), newer.substr(0, 6000)}) {
        Files::Write(path, bytes);
        refuses(path);
        EXPECT_TRUE(Files::Read(path) == bytes);
    }

    Files::Write(path, "");
    serverOptions.hasPlayers = true;
    refuses("is empty");
    Files::Remove(path);
    refuses("is missing");
    serverOptions.hasPlayers = false;
    RestartServer();
}

// What the message about a damaged town advises.
TEST_F(ServerFrame, ACopyThatIsPutBackAfterAKillIsSparedTheOldLog) {
    gameServer.reset();
    const std::string path = serverOptions.database, log = path + "-wal";
    const std::string copy = Files::Read(path).value();
    Local::Database(path, false).RunAll("CREATE TABLE more AS SELECT randomblob(100000)");
    const std::string damaged = Files::Read(path).value().substr(0, copy.size() + 10000);
    std::string lastChanges;
    {
        Local::Database database(path, false);
        database.RunAll("CREATE TABLE last (id)");
        lastChanges = Files::Read(log).value();
    }
    Files::Write(path, damaged);
    Files::Write(log, lastChanges);
    EXPECT_THROW(RestartServer(), Local::Database::Unreadable);
    EXPECT_TRUE(Files::Read(path) == damaged);
    EXPECT_TRUE(Files::Read(log) == lastChanges);

    Files::Write(path, copy);
    RestartServer();
    EXPECT_EQ(anna.Call("test/grant", Goods("1:0:10"))["user_attr"]["cash"].AsInt(), 10);
}

TEST_F(ServerFrame, AUsedUpQuotaIsAFullDisk) {
    gameServer.reset();
    const auto refuse = [](int, const void*, std::size_t, std::int64_t) -> ssize_t {
        errno = EDQUOT;
        return -1;
    };
    sqlite3_vfs* system = sqlite3_vfs_find(nullptr);
    for (const char* call : {"write", "pwrite", "pwrite64"})
        system->xSetSystemCall(system, call, reinterpret_cast<sqlite3_syscall_ptr>(+refuse));
    EXPECT_THROW(RestartServer(), Local::Database::DiskIsFull);
    system->xSetSystemCall(system, nullptr, nullptr);
}

TEST_F(ServerFrame, KeepsTheNewestLogsOfAnybody) {
    std::vector<std::pair<std::string, WireClient::Arguments>> logs;
    for (int i = 1; i <= 1005; ++i) logs.push_back({"logs/error", {{"msg", std::to_string(i)}, {"vars", "{}"}}});
    EXPECT_EQ(WireClient("stranger").Batch(logs).Write(), "{}");
    Local::Database database(serverOptions.database, false);
    EXPECT_EQ(database.First("SELECT count(*) FROM logs"), "1000");
    EXPECT_EQ(database.First("SELECT text FROM logs ORDER BY id"), "6 {}");
}
