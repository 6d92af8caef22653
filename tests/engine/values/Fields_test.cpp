/*
 * Checks that one Describe method per record is enough to read and write it both as JSON and as a
 * binary cache. Most tests send a record through one form and compare the result with the fixed
 * text STAGE or a compact JSON text. The cache keeps more than JSON does, such as two pointers
 * sharing one record, and it has to refuse damaged bytes. Flags on a field decide which of the two
 * forms it takes part in.
 */
#include "engine/values/Fields.h"

#include <gtest/gtest.h>

#include "engine/Log.h"
#include "engine/Math.h"
#include "engine/objects/Object.h"
#include "engine/values/FieldsBinary.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"

namespace {

enum class EGoal : std::uint8_t { BLOCK, TILE };
constexpr EnumNames NamesOf(EGoal) { return MembersOf<EGoal>(); }

struct Goal {
    EGoal kind = EGoal::BLOCK;
    int count = 0;

    void Describe(Fields& field) { FIELDS(field, kind, count); }
};

// Holds many kinds of field side by side: numbers, texts, an optional, a date, raw JSON, lists,
// shared records and a map. A new kind of field can be tried here by adding it to both Describe
// and STAGE.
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

    // The order of these calls is the order of the keys in the written JSON, so it has to match
    // STAGE.
    void Describe(Fields& field) {
        FIELDS(field, number, played, open, ratio, middle, name, note, start, extra, goals, best);
        // This field goes into the cache but not into JSON, which is why setting it leaves the
        // text equal to STAGE.
        field("same", same, Fields::ONLY_CACHED);
        FIELDS(field, rewards);
        field("derived", derived, Fields::ONLY_CACHED);
        // The reverse case: JSON carries this field, while a record read from the cache keeps the
        // default 0.
        field("passing", passing, Fields::NOT_CACHED);
    }
};

// Written exactly as Write lays it out, with its blanks and with plain values in quotes, because
// the tests compare whole texts. The keys "7" and "3" are deliberately unsorted, to show that the
// map keeps the order of arrival.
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

    // An enum is also read by its name, whatever the case and the blanks around it. Keys that the
    // text lacks leave their fields alone, so number is still 12.
    FromJson(Json::Parse(R"({"name": "none", "goals": [{"kind": " tile "}]})"), stage);
    EXPECT_EQ(stage.number, 12);
    EXPECT_EQ(stage.goals.at(0).kind, EGoal::TILE);
    // The key is missing because the text "none" was read as an empty name.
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
    // This compares pointers: both fields must lead to one record, not to two equal copies.
    EXPECT_EQ(again.same, again.best);
    // The cache has not carried this value, so it is set by hand before the comparison with STAGE.
    again.passing = 4;
    EXPECT_EQ(ToJson(again).Write(), STAGE);
}

// A record that somebody holds stays as it was; a map is filled where it stands.
TEST(Fields, RepliesReplaceRecordsButKeepMaps) {
    struct Model {
        std::shared_ptr<Goal> goal;
        std::shared_ptr<OrderedMap<std::string, std::shared_ptr<Goal>>> friends;

        void Describe(Fields& field) { FIELDS(field, goal, friends); }
    } model;
    FromJson(Json::Parse(R"({"goal": {"count": 1}, "friends": {"a": {"count": 2}, "b": {"count": 3}}})"), model);
    // These extra handles keep the old records alive, so the test can see that the second reply
    // does not write into them.
    const auto goal = model.goal, a = *model.friends->Find("a");
    const auto friends = model.friends;
    // The null clears goal. In the map, "a" gets a new record, "b" is not mentioned and stays, and
    // "c" is added with default values.
    FromJson(Json::Parse(R"({"goal": null, "friends": {"a": {"count": 5}, "c": {}}})"), model);
    EXPECT_EQ(goal->count, 1);
    EXPECT_EQ(model.goal, nullptr);
    EXPECT_EQ(a->count, 2);
    EXPECT_EQ(friends->Get("a")->count, 5);
    EXPECT_EQ(ToJson(friends).WriteCompact(),
              R"({"a":{"kind":0,"count":5},"b":{"kind":0,"count":3},"c":{"kind":0,"count":0}})");
}

TEST(Fields, ARecordAddsItsOwnSteps) {
    struct Row {
        std::string markets;
        std::vector<std::string> marketSet;
        std::vector<int> cells;
        bool alone = false;

        void Describe(Fields& field) {
            FIELDS(field, markets);
            // An empty list or a false flag is left out of the JSON. A list holding a single 0 is
            // not empty and is written.
            field("cells", cells, Fields::UNLESS_EMPTY);
            field("alone", alone, Fields::UNLESS_EMPTY);
            field("market_set", marketSet, Fields::ONLY_CACHED);
        }
        // Runs once the described fields are read, so markets is already filled when it is split.
        void DecodeFromCustomData(const Json&) { marketSet = Text::Split(markets, ','); }
        void EncodeToCustomData(Json& json) { json.Set("count", static_cast<int>(marketSet.size())); }
    };
    std::vector<Row> rows;
    // The text "no row" still yields a row with default values. Its count is 0, although splitting
    // an empty text gives one part, so the decoding step is not run for it.
    FromJson(Json::Parse(R"([{"markets": "google,onestore", "cells": [0], "alone": 1}, "no row"])"), rows);
    EXPECT_EQ(ToJson(rows).WriteCompact(),
              R"([{"markets":"google,onestore","cells":[0],"alone":true,"count":2},{"markets":"","count":0}])");
}

TEST(Fields, ADamagedCacheIsRefused) {
    Stage stage;
    FromJson(Json::Parse(STAGE), stage);
    stage.same = stage.best;
    const std::string bytes = ToBytes(stage);
    const Log::Recorder quiet;
    // Every shorter beginning of the bytes must be refused, the empty one included.
    for (std::size_t size = 0; size < bytes.size(); ++size) {
        Stage part;
        EXPECT_FALSE(FromBytes(std::string_view(bytes).substr(0, size), part)) << size;
    }
    // Any answer will do, as long as nothing is read beyond the bytes and no count is believed.
    for (std::size_t place = 0; place < bytes.size(); ++place) {
        for (const char wrong : {'\0', '\x01', '\x7F', '\xFF'}) {
            std::string damaged = bytes;
            damaged[place] = wrong;
            Stage read;
            (void)FromBytes(damaged, read);
            // Writing walks through everything that was read, so a broken value or an endless ring
            // would show up here.
            ToJson(read).Write();
        }
    }
}

// The first start after an update reads what the version before has written.
TEST(Fields, WhatIsNewSinceACacheWasWrittenKeepsItsUsualValue) {
    struct Before {
        int number = 0;
        std::string name;
        std::vector<std::shared_ptr<Goal>> goals;
        void Describe(Fields& field) { FIELDS(field, number, name, goals); }
    };
    // The added fields stand at the front, in the middle and at the end, so fields cannot be
    // matched by their position alone.
    struct Now {
        bool isNew = true;
        int number = 0;
        std::vector<int> cells = {7};
        std::string name;
        std::vector<std::shared_ptr<Goal>> goals;
        std::shared_ptr<Goal> last = std::make_shared<Goal>();
        void Describe(Fields& field) { FIELDS(field, isNew, number, cells, name, goals, last); }
    };
    const auto goal = std::make_shared<Goal>(Goal{EGoal::TILE, 4});
    const std::vector<Before> written = {{1, "one", {goal, nullptr}}, {2, "two", {goal}}};
    std::vector<Now> read;
    ASSERT_TRUE(FromBytes(ToBytes(written), read));
    EXPECT_EQ(
        ToJson(read).WriteCompact(),
        R"([{"isNew":true,"number":1,"cells":[7],"name":"one","goals":[{"kind":1,"count":4},null],"last":{"kind":0,"count":0}},)"
        R"({"isNew":true,"number":2,"cells":[7],"name":"two","goals":[{"kind":1,"count":4}],"last":{"kind":0,"count":0}}])");
    // The goal shared by two rows is still one record after reading.
    EXPECT_EQ(read[0].goals[0], read[1].goals[0]);

    // A known name with another type makes the whole read fail instead of falling back to the
    // default.
    struct OtherType {
        std::string number;
        void Describe(Fields& field) { FIELDS(field, number); }
    };
    // Dropping this list from a record makes older caches unreadable, whereas adding a field does
    // not.
    struct WithoutGoals {
        int number = 0;
        std::string name;
        void Describe(Fields& field) { FIELDS(field, number, name); }
    };
    std::vector<OtherType> other;
    std::vector<WithoutGoals> without;
    EXPECT_FALSE(FromBytes(ToBytes(written), other));
    EXPECT_FALSE(FromBytes(ToBytes(written), without)) << "nobody knows how long the goals are";
}
