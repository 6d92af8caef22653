#include <gmock/gmock.h>

#include "Online.h"
#include "WireClient.h"
#include "data/statics/Stage.h"
#include "data/statics/Statics.h"
#include "engine/files/Files.h"
#include "engine/network/HttpRequest.h"
#include "engine/values/Text.h"
#include "puzzle/stage/StageFileImporter.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class ServedContent : public Online {
protected:
    // Logs in with the versions of all that came so far, and gives the names of what comes now.
    std::vector<std::string> LogIn() {
        Json versions = Json::Object();
        for (const auto& [name, table] : tables.Members()) versions.Set(name, table["version"]);
        std::vector<std::string> names;
        for (const auto& [name, table] : anna.LogIn(versions.Write())["statics"].Members()) {
            tables.Set(name, table);
            names.emplace_back(name);
        }
        return names;
    }

    std::string Columns(const char* table, std::initializer_list<const char*> columns) const {
        std::string text;
        for (const Json row : tables[table]["data"].Items()) {
            for (const char* column : columns) text += row[column].AsText() + " ";
            text.back() = '\n';
        }
        return text;
    }

    HttpRequest Download(const std::string& address, const char* method = "GET") const {
        return WireClient::Finish(HttpRequest(gameServer->Address() + "content/" + address, method));
    }

    WireClient anna{"anna"};
    Json tables = Json::Object();
};

}  // namespace

TEST_F(ServedContent, ASecondLoginGetsNoTableAndAnEditedOneComesAlone) {
    ServeTable("item", R"([{"id": 1, "value": 30}])");
    EXPECT_THAT(LogIn(),
                testing::IsSupersetOf({"systems", "error_msgs", "offline_action", "item", "locale", "data_url"}));
    RestartServer();
    EXPECT_THAT(LogIn(), IsEmpty());
    EXPECT_FALSE(Text::Contains(tables.Write(), "127.0.0.1"));

    ServeTable("item", R"([{"id": 1, "value": 60}])");
    EXPECT_THAT(LogIn(), ElementsAre("item"));
    EXPECT_EQ(Columns("item", {"value"}), "60\n");
}

TEST_F(ServedContent, TheGameGetsTheWrittenStagesButNotWhatIsBuiltIn) {
    ServeWrittenStages();
    Statics statics;
    const Json sent = anna.LogIn(statics.GetLocalSavedVersions())["statics"];
    EXPECT_FALSE(sent.Has("systems"));
    statics.Parse(sent);

    EXPECT_EQ(statics.stage.Count(), std::ssize(Files::ListContent("stages")));
    EXPECT_TRUE(statics.stage.Get(7)->CheckEnabled());
    EXPECT_EQ(StageFileImporter::ImportWithCompressedData(statics.stage.Get(7)->data).value().stageName, "STAGE_7");
}

TEST_F(ServedContent, ARepeatedLoginStillBringsTheTables) {
    const std::string form = anna.Form({{"v_s", R"({"0":0})"}});
    const Json first = WireClient::DataOf(anna.Post("init", form));
    EXPECT_GT(first["statics"]["systems"]["data"].Count(), 0);
    EXPECT_TRUE(WireClient::DataOf(anna.Post("init", form)).Write() == first.Write());
}

TEST_F(ServedContent, EveryListedFileIsServedAndNoOther) {
    LogIn();
    std::vector<std::pair<std::string, std::string>> files;  // address, built file
    for (const char* language : {"en", "ko"})
        files.emplace_back(tables["locale"]["data"][language].AsText(), Text::Format("statics/{0}.json", language));
    for (const Json row : tables["data_url"]["data"].Items())
        files.emplace_back(row["url"].AsText(), "cdn/data/" + row["group"].AsText() + ".txt");
    for (const Json row : tables["assetbundle_url"]["data"].Items())
        files.emplace_back("assetbundles/aos/" + row["path"].AsText() + ".v" + row["cdn_version"].AsText(),
                           "cdn/bundles/" + row["id"].AsText() + ".bundle");
    EXPECT_THAT(Columns("data_url", {"group"}), testing::HasSubstr("sound\n"));

    for (const auto& [address, path] : files) {
        const std::string bytes = Files::ReadContent(path).value();
        EXPECT_TRUE(Download(address).Body() == bytes) << address;
        EXPECT_EQ(Download(address, "HEAD").Header("Content-Length"), std::to_string(bytes.size())) << address;
    }
    EXPECT_TRUE(Download("locale/en.v1").Body() == Files::ReadContent("statics/en.json"));  // an outdated address
    for (const char* address :
         {"locale/EncryptedStatics.v1", "locale/%2e%2e/settings/Keys.json", "statics/en.json", ""})
        EXPECT_EQ(Download(address).Status(), 404) << address;
}

TEST_F(ServedContent, ACutDownloadGoesOnWhereItEnded) {
    std::string received;
    const auto fetch = [&] {
        HttpRequest request(gameServer->Address() + "content/locale/ko.v1");
        request.ResumeFrom(received.size());
        HttpRequest answer = WireClient::Finish(std::move(request));
        if (answer.Status() < 300) received += answer.Body();
        return answer;
    };
    const std::string whole = Files::ReadContent("statics/ko.json").value();
    Order("content/locale/", {Fault::LOSE_REPLY});
    EXPECT_FALSE(fetch().IsSuccess());
    EXPECT_EQ(received.size(), whole.size() / 2);
    EXPECT_EQ(fetch().Status(), 206);
    EXPECT_TRUE(received == whole);
    EXPECT_EQ(fetch().Status(), 416);
}

TEST_F(ServedContent, EventsStillRunTenYearsOn) {
    serverOptions.tables.Set("hero_reward", R"([{"id": 1}, {"id": 2, "for_rounds_of": 7, "race_id": "{round}"}])");
    serverOptions.tables.Set("minimap", R"([{"id": 3, "start": "{begins}",
        "repeat": {"every": 14, "from": 3, "days": 4}, "once": true}])");
    ServeTable("permanent_event", R"([{"id": 7, "repeat": {"every": 14, "from": 3, "days": 4}}])");
    const auto rounds = [&] { return Columns("permanent_event", {"id", "subevent_id", "start_date", "end_date"}); };

    LogIn();  // on 5 January 2026
    EXPECT_EQ(rounds(), "700052 52 2025-12-18 00:00:00 2025-12-21 23:59:59\n"
                        "700053 53 2026-01-01 00:00:00 2026-01-04 23:59:59\n"
                        "700054 54 2026-01-15 00:00:00 2026-01-18 23:59:59\n"
                        "700055 55 2026-01-29 00:00:00 2026-02-01 23:59:59\n"
                        "700056 56 2026-02-12 00:00:00 2026-02-15 23:59:59\n"
                        "700057 57 2026-02-26 00:00:00 2026-03-01 23:59:59\n");
    EXPECT_THAT(Columns("hero_reward", {"id", "race_id"}),
                testing::StartsWith("1 \n200052 52\n200053 53\n200054 54\n"));
    EXPECT_EQ(Columns("minimap", {"id", "start"}), "300054 2026-01-15 00:00:00\n") << "the last round has ended";

    const auto isOurs = [](const std::string& name) { return name == "permanent_event" || name == "hero_reward"; };
    Later(TimeSpan::FromDays(5));
    RestartServer();
    EXPECT_EQ(std::ranges::count_if(LogIn(), isOurs), 0);

    Later(TimeSpan::FromDays(5 + 14 * 260));
    EXPECT_EQ(std::ranges::count_if(LogIn(), isOurs), 2);
    EXPECT_EQ(DateTime::UtcNow().ToText(), "2036-01-03 12:00:00");
    EXPECT_THAT(rounds(), testing::HasSubstr("700314 314 2036-01-03 00:00:00 2036-01-06 23:59:59\n700315"));
}

TEST_F(ServedContent, AnEventKeepsTheNumberThatItsRowHas) {
    ServeTable("permanent_event", R"([{"id": 8, "subevent_id": 1, "repeat": {"every": 28, "from": 3, "days": 4}}])");
    LogIn();
    EXPECT_EQ(Columns("permanent_event", {"id", "subevent_id"}), "800026 1\n800027 1\n800028 1\n800029 1\n");
}

TEST_F(ServedContent, ARowMayBelongToEveryOtherYear) {
    serverOptions.tables.Set("hero_reward", R"([{"id": 1, "for_rounds_of": 8, "years": "odd", "race_id": "{round}"},
                                                {"id": 2, "for_rounds_of": 8, "years": "even", "race_id": "{round}"}])");
    ServeTable("permanent_event", R"([{"id": 8, "repeat": {"each_year": "03-05", "days": 28}}])");
    LogIn();
    EXPECT_EQ(Columns("hero_reward", {"race_id"}), "2025\n2024\n2026\n");
}

TEST_F(ServedContent, AFeastComesOnItsDayOfTheYear) {
    serverOptions.tables.Set("minimap", R"([{"id": 3, "for_rounds_of": 8, "once": true, "start": "{begins}"}])");
    ServeTable("permanent_event", R"([{"id": 8, "repeat": {"each_year": "03-05", "days": 28}}])");
    const struct {
        int daysLater;
        const char *rounds, *world;
    } DAYS[] = {
        {0, "2024-03-05\n2025-03-05\n2026-03-05\n", "2026-03-05\n"},  // 59 days ahead
        {59, "2025-03-05\n2026-03-05\n", "2026-03-05\n"},
        {28, "2025-03-05\n2026-03-05\n", "2026-03-05\n"},  // it has ended last night, and the next one is far
        {277, "2025-03-05\n2026-03-05\n2027-03-05\n", "2027-03-05\n"},
    };
    for (const auto& [daysLater, rounds, world] : DAYS) {
        Later(TimeSpan::FromDays(daysLater));
        LogIn();
        SCOPED_TRACE(DateTime::UtcNow().ToText());
        EXPECT_EQ(Text::Replace(Columns("permanent_event", {"start_date"}), " 00:00:00", ""), rounds);
        EXPECT_EQ(Text::Replace(Columns("minimap", {"start"}), " 00:00:00", ""), world);
    }
}

// The calendar changes with an update of the game, while a round of the old one may be under way.
TEST_F(ServedContent, ARoundThatRunsWhenItsEventGetsOtherDaysEndsAsPromised) {
    const auto rounds = [&] { return Columns("permanent_event", {"subevent_id", "end_date"}); };
    const char* newDays = R"([{"id": 7, "repeat": {"each_year": "01-07", "days": 28,
                                                   "before": {"every": 14, "from": 4, "days": 6}}}])";
    ServeTable("permanent_event", R"([{"id": 7, "repeat": {"every": 14, "from": 4, "days": 6}}])");
    LogIn();
    EXPECT_THAT(rounds(), testing::HasSubstr("53 2026-01-07 23:59:59\n54"));

    ServeTable("permanent_event", newDays);
    LogIn();
    const char* promised = "53 2026-01-07 23:59:59\n2026 2026-02-03 23:59:59\n";
    EXPECT_EQ(rounds(), promised);
    EXPECT_THAT(Columns("permanent_event", {"start_date"}), testing::HasSubstr("2026-01-08 00:00:00"))
        << "waits for it";
    Later(TimeSpan::FromDays(10));
    RestartServer();
    LogIn();
    EXPECT_EQ(rounds(), promised);

    serverOptions.database += ".new";  // nobody there has been promised anything
    RestartServer();
    anna = WireClient("anna");
    LogIn();
    EXPECT_EQ(rounds(), "2025 2025-02-03 23:59:59\n2026 2026-02-03 23:59:59\n");
}

TEST_F(ServedContent, AGameThatStaysOpenGetsTheCalendarAlone) {
    ServeTable("permanent_event", R"([{"id": 7, "repeat": {"every": 28, "from": 3, "days": 4}}])");
    LogIn();
    Later(TimeSpan::FromDays(70));
    tables = anna.Call("init/session")["statics"];
    EXPECT_FALSE(tables.Has("stage") || tables.Has("systems") || tables.Has("locale"));
    EXPECT_THAT(Columns("permanent_event", {"start_date"}), testing::HasSubstr("2026-04-"));
}
