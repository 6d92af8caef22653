/*
 * Sends one described record through JSON text, a JSON file and tab-separated lines, and checks
 * what comes back. KitchenSettings lists its fields in Describe, and both formats work from that
 * list. The counter timesRead is left out of it, so it tells how often a read was completed
 * without being stored itself.
 */
#include "core/json/JsonObject.h"

#include "Headless.h"
#include "core/json/JSONUtil.h"
#include "core/json/JsonParseObject.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"

namespace {

class KitchenRecords : public Headless {};

struct KitchenSettings : JsonObject {
    bool isOpen = false;
    int ovens = 0;
    float heat = 0;
    std::optional<std::string> cook;
    std::vector<int> trays;
    int timesRead = 0;

    void Describe(Fields& field) override { FIELDS(field, isOpen, ovens, heat, cook, trays); }
    void OnAfterDeserialize() override { ++timesRead; }
};

TEST_F(KitchenRecords, SurviveTheirFile) {
    KitchenSettings written, read;
    ASSERT_TRUE(written.FromJson(R"({"isOpen": true, "ovens": 2, "cook": "Pibbo \"P\"", "trays": [1, 2]})"));
    const std::string path = Files::SaveFolder() + "/new/kitchen.json";
    // The file is not there yet, so reading reports false; ToFile then has to cope with the folder
    // "new" being absent.
    EXPECT_FALSE(read.FromFile(path));
    ASSERT_TRUE(written.ToFile(path));
    ASSERT_TRUE(read.FromFile(path));
    EXPECT_EQ(read.cook, "Pibbo \"P\"");
    EXPECT_EQ(read.trays, written.trays);
    // ToJson(true) may lay the text out differently, so it is parsed and written compactly before
    // the two are compared.
    EXPECT_EQ(Json::Parse(*read.ToJson(true)).WriteCompact(), written.ToJson());

    EXPECT_FALSE(read.FromJson("{ovens"));
    ExpectLog(ELog::ERROR, "{ovens");
    // Text that cannot be parsed leaves the values of the earlier read in place.
    EXPECT_EQ(read.ovens, 2);
    // One for the file that was read: neither the absent file nor the broken text reached
    // OnAfterDeserialize.
    EXPECT_EQ(read.timesRead, 1);
}

TEST_F(KitchenRecords, GoToTabSeparatedLinesAndBack) {
    KitchenSettings written, read;
    written.FromJson(R"({"isOpen": true, "ovens": 5, "heat": 1.5, "trays": [1]})");
    const std::string lines = JsonParseObject::ToStringTab(written);
    EXPECT_EQ(lines, "isOpen\tovens\theat\tcook\ttrays\t\nTrue\t5\t1.5\t\t[1]\t\n");
    JsonParseObject::ParseFromTsv(Text::Split(lines, '\n'), read);
    // The absent cook was an empty cell and comes back as an empty text, while trays does not come
    // back at all.
    EXPECT_EQ(JsonParseObject::EncodeToJsonClass(read).WriteCompact(),
              R"({"isOpen":true,"ovens":5,"heat":1.5,"cook":""})");
    // The key is there with an empty text for a number, so the fallback "absent" is not used.
    EXPECT_EQ(JsonParseObject::EncodeToDictionary(read).Get("ovens", "absent"), "");

    // A column named twice and a row shorter than its header are among the tables that throw, so
    // callers must expect an exception here, not a false.
    for (const char* faulty : {"isOpen\tisOpen\ntrue\ttrue", "isOpen\tovens\ntrue", "isOpen\ntrue", "isOpen\nyes"})
        EXPECT_THROW(JsonParseObject::ParseFromTsv(Text::Split(faulty, '\n'), read), std::runtime_error) << faulty;

    const Json json = Json::Parse(R"({"at": {"x": 1, "y": 2, "z": 3}})");
    EXPECT_EQ(JSONUtil::GetVector2(json, "at"), Vector2(1, 2));
    // The fallback for an absent key depends on the type: -1 for an int, 0.5 for a float.
    EXPECT_EQ(JSONUtil::GetInt(json, "absent"), -1);
    EXPECT_EQ(JSONUtil::GetFloat(json, "absent"), 0.5f);
}

}  // namespace
