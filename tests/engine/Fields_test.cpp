#include "engine/Fields.h"

#include <gtest/gtest.h>

#include "engine/FieldsBinary.h"
#include "engine/FieldsBinding.h"
#include "engine/FieldsJson.h"
#include "engine/Math.h"

namespace {

enum class EGoal : std::uint8_t { BLOCK, TILE };
constexpr EnumName GOAL_NAMES[] = {{"BLOCK", EGoal::BLOCK}, {"TILE", EGoal::TILE}};
constexpr EnumNames NamesOf(EGoal) { return GOAL_NAMES; }

struct Goal {
    EGoal kind = EGoal::BLOCK;
    int count = 0;

    void Describe(Fields& field) {
        field("kind", kind);
        field("count", count);
    }
};

struct Stage {
    int number = 0;
    std::int64_t played = 0;
    bool open = false;
    double ratio = 0;
    Vector2 middle;
    std::string name;
    std::optional<std::string> note;
    DateTime start;
    Json extra;
    std::vector<Goal> goals;
    std::shared_ptr<Goal> best, same;
    OrderedMap<int, std::vector<std::string>> rewards;
    int derived = 0;
    int passing = 0;

    void Describe(Fields& field) {
        field("number", number);
        field("played", played);
        field("open", open);
        field("ratio", ratio);
        field("middle", middle);
        field("name", name);
        field("note", note);
        field("start", start);
        field("extra", extra);
        field("goals", goals);
        field("best", best);
        field("same", same, Fields::ONLY_CACHED);
        field("rewards", rewards);
        field("derived", derived, Fields::ONLY_CACHED);
        field("passing", passing, Fields::NOT_CACHED);
    }
};

constexpr std::string_view STAGE =
    R"({"number":"12", "played":"1500000000000", "open":"True", "ratio":"0.5", "middle":[ "1.5", "-2" ], )"
    R"("name":"Twelve", "note":"", )"
    R"("start":"2019-05-01 04:00:00", "extra":{"a":"1"}, "goals":[ {"kind":"1", "count":"3"} ], )"
    R"("best":{"kind":"0", "count":"9"}, "rewards":{"7":[ "a", "b" ], "3":[  ]}, "passing":"4"})";

}  // namespace

TEST(Fields, OneListReadsAndWritesJson) {
    Stage stage;
    FromJson(Json::Parse(STAGE), stage);
    EXPECT_EQ(stage.goals.at(0).kind, EGoal::TILE);
    EXPECT_EQ(stage.rewards.First().key, 7);
    EXPECT_EQ(ToJson(stage).Write(), STAGE);

    FromJson(Json::Parse(R"({"name": "none", "goals": [{"kind": " tile "}]})"), stage);
    EXPECT_EQ(stage.number, 12);
    EXPECT_EQ(stage.goals.at(0).kind, EGoal::TILE);
    EXPECT_FALSE(ToJson(stage, EEmptyTexts::LEFT_OUT).Has("name"));
}

TEST(Fields, OneListFillsACache) {
    Stage stage, again;
    FromJson(Json::Parse(STAGE), stage);
    stage.same = stage.best;
    stage.derived = 8;
    const std::string bytes = ToBytes(stage);
    ASSERT_TRUE(FromBytes(bytes, again));
    EXPECT_EQ(again.derived, 8);
    EXPECT_EQ(again.passing, 0);
    EXPECT_EQ(again.same, again.best);
    again.passing = 4;
    EXPECT_EQ(ToJson(again).Write(), STAGE);
}
