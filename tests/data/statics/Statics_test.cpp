/*
 * Follows the static tables from a server answer into memory and the saved files, and back at the
 * next start. Parse replaces the tables that an answer brings and saves them;
 * GetLocalSavedVersions loads what was saved and returns the versions as JSON text. A second
 * Statics object therefore plays the part of the next start. The later tests ask rows about
 * detours and feature versions, and read a table that carries its own version.
 */
#include "data/statics/Statics.h"

#include "Headless.h"
#include "Setting.h"
#include "core/platform/QorBuildSettings.h"
#include "data/statics/SDictionary.h"
#include "data/statics/ServerUrl.h"
#include "engine/files/Files.h"
#include "engine/values/FieldsJson.h"

namespace {

class StaticTablesOnThisDevice : public Headless {
protected:
    static Json Reply(std::string_view text) { return Json::Parse(text); }

    // Lists the rows in the order of the table, so that the tests also notice a changed order.
    static std::string Ids(const Statics& statics) {
        std::string ids;
        for (const auto& [number, row] : statics.stage) ids += std::to_string(number) + ":" + row->id + " ";
        return ids;
    }
};

TEST_F(StaticTablesOnThisDevice, AnAnswerReplacesTheTablesThatItBrings) {
    Statics statics;
    // The version "12" and the number "1" are read as numbers, while "damaged" and the row without
    // a key are skipped. The second row 2 replaces the first but keeps its place, hence "2:C 1:A
    // ". Its turn "12abc" is no number and gives 0; locale brings no version and gets 0.
    EXPECT_TRUE(statics.Parse(Reply(R"({
        "stage": {"version": "12", "data": [{"number": 2, "id": "B"}, {"number": "1", "id": "A"}, "damaged",
                                            {"number": 2, "id": "C", "turn": "12abc"}]},
        "systems": {"version": 3, "data": [{"key": "heart_max", "value": 5}, {"value": "without a key"}]},
        "locale": {"data": {"EN": "locale/en.json"}}})")));
    EXPECT_EQ(Ids(statics), "2:C 1:A ");
    EXPECT_EQ(statics.stage.Get(2)->turn, 0);
    EXPECT_EQ(statics.systems.Count(), 1);
    EXPECT_EQ(statics.systems.Get("heart_max")->intValue(), 5);
    EXPECT_TRUE(statics.locale);
    EXPECT_EQ(ToJson(statics.versions).WriteCompact(), Reply(R"({"stage":12,"systems":3,"locale":0})").WriteCompact());

    // Rows are shared: whoever holds one keeps it after an answer has replaced the table.
    const auto shown = statics.stage.Get(1);
    // The stage table is replaced as a whole, so rows 1 and 2 go. An empty data list leaves the
    // old systems row, and item, which isn't an object, is passed over without making Parse fail.
    EXPECT_TRUE(statics.Parse(Reply(R"({"stage": {"version": 13, "data": [{"number": 7, "id": "G"}]},
                                        "systems": {"version": 4, "data": []}, "item": 5})")));
    EXPECT_EQ(Ids(statics), "7:G ");
    EXPECT_EQ(statics.systems.Count(), 1);
    EXPECT_EQ(shown->id, "A");

    // A table without a reader turns the result to false, but the stage table after it is still
    // taken over.
    EXPECT_FALSE(statics.Parse(Reply(R"({"of_tomorrow": {"version": 1, "data": [{"id": 1}]},
                                         "stage": {"version": 14, "data": [{"number": 8, "id": "H"}]}})")));
    EXPECT_EQ(Ids(statics), "8:H ");
    EXPECT_FALSE(statics.Parse(Json()));
    EXPECT_FALSE(statics.Parse(Json::Object()));
    EXPECT_EQ(Ids(statics), "8:H ");
}

// What came with one answer or another is all there at the next start, also what this client doesn't know yet.
TEST_F(StaticTablesOnThisDevice, TheNextStartHasAllThatEverCame) {
    Statics first;
    first.GetLocalSavedVersions();
    first.Parse(Reply(R"({"stage": {"version": 12, "data": [{"number": 2, "id": "B"}, {"number": 1, "id": "A"}]},
                          "of_tomorrow": {"version": 9, "data": [{"id": 1}]}})"));
    first.Parse(Reply(R"({"systems": {"version": 3, "data": [{"key": "heart_max", "value": "5"}]}})"));

    Statics second;
    // This call also fills the tables: second has its rows without a Parse of its own.
    const Json versions = Reply(second.GetLocalSavedVersions());
    EXPECT_EQ(versions["stage"].AsInt(), 12);
    EXPECT_EQ(versions["systems"].AsInt(), 3);
    EXPECT_EQ(versions["of_tomorrow"].AsInt(), 9);
    EXPECT_EQ(Ids(second), "2:B 1:A ");
    EXPECT_EQ(second.systems.Get("heart_max")->value, "5");

    for (const std::string& name : Files::List(Files::SaveFolder()))  // nobody reads them on the disk
        EXPECT_EQ(Files::Read(Files::SaveFolder() + "/" + name)->find("heart_max"), std::string::npos) << name;
}

TEST_F(StaticTablesOnThisDevice, ADamagedFileCountsAsNone) {
    Statics().Parse(Reply(R"({"stage": {"version": 12, "data": [{"number": 2, "id": "B"}]}})"));
    for (const std::string& name : Files::List(Files::SaveFolder()))
        Files::Write(Files::SaveFolder() + "/" + name, "damaged");
    Statics statics;
    // An unreadable file gives version 0, as if the table had never come.
    EXPECT_EQ(Reply(statics.GetLocalSavedVersions())["stage"].AsInt(), 0);
    EXPECT_EQ(Ids(statics), "");
    EXPECT_GT(statics.systems.Count(), 0);  // those of the game itself

    Statics().Parse(Reply(R"({"stage": {"version": 12, "data": [{"number": 2, "id": "B"}]}})"));
    Statics::DeleteCacheFile();
    EXPECT_EQ(Reply(statics.GetLocalSavedVersions())["stage"].AsInt(), 0);
}

TEST_F(StaticTablesOnThisDevice, StagesWithoutAVersionAreKeptToo) {
    Statics().Parse(Reply(R"({"stage": {"data": [{"number": 2, "id": "B"}]}})"));
    Statics statics;
    statics.GetLocalSavedVersions();
    EXPECT_EQ(Ids(statics), "2:B ");
}

TEST_F(StaticTablesOnThisDevice, SomeCallsTakeADetour) {
    Statics statics;
    statics.Parse(Reply(R"({"server_detour_url": {"version": 1, "data": [
        {"index": 1, "game_server": "EU, US", "api_ids": "INIT, BATCH", "max_version": "999.0.0", "inc_country": "all"},
        {"index": 2, "game_server": "EU", "api_ids": "INIT", "max_version": "999.0.0", "inc_country": "all"}]}})"));
    // Blanks after the commas don't count, but upper and lower case do.
    const auto detour = statics.server_detour_url.Get(1);
    EXPECT_TRUE(detour->CheckEnabled());
    EXPECT_TRUE(detour->ContainsApiId("BATCH"));
    EXPECT_FALSE(detour->ContainsApiId("Batch"));
    EXPECT_FALSE(statics.server_detour_url.Get(2)->CheckEnabled());
}

TEST_F(StaticTablesOnThisDevice, SettingsNameTheFirstVersionOfAFeature) {
    struct Case {
        std::string since;
        bool reports, hasPlatform;
    };
    // The client's own version is enough for both features. "0" turns remote reports off but
    // leaves Parlo on, so the two settings don't treat it alike.
    for (const Case& c : {Case{QorBuildSettings::CLIENT_VERSION(), true, true}, Case{"0", false, true},
                          Case{"999.0.0", false, false}}) {
        Statics& statics = Statics::Instance();
        statics.systems.Clear();
        EXPECT_FALSE(statics.IsEnabledRemoteReport() || statics.IsEnabledParloSdk());
        for (const char* key : {"remote_report_client_version", "parlo_enable_version"}) UseSetting(key, c.since);
        EXPECT_EQ(statics.IsEnabledRemoteReport(), c.reports) << c.since;
        EXPECT_EQ(statics.IsEnabledParloSdk(), c.hasPlatform) << c.since;
    }
}

TEST_F(StaticTablesOnThisDevice, ATableCanCarryItsOwnVersion) {
    ServerStatics::AlbumItemDic album;
    FromJson(Reply(R"({"version": "4", "data": [{"id": 3, "value": 30}, {"id": 1, "value": 10}]})"), album);
    // Reading only sets the rows aside. OnSyncEnd puts them into the table in the order they came,
    // 3 before 1, and a second OnSyncEnd with nothing read in between leaves the table empty.
    EXPECT_EQ(album.Count(), 0);
    album.OnSyncEnd();
    EXPECT_EQ(album.version, "4");
    EXPECT_EQ(album.Values().First().value->value, 30);
    EXPECT_EQ(album[1]->value, 10);
    EXPECT_FALSE(album[2]);
    ExpectLog(ELog::ERROR, "not contains key - 2");
    album.OnSyncEnd();
    EXPECT_EQ(album.Count(), 0);
}

}  // namespace
