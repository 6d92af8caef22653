/*
 * Checks how entities take their fields from JSON, on a first and on later parses, and the time
 * and file helpers of Misc. Basket has fields of many types, with defaults that show whether a
 * missing value was left alone or reset. Tag counts how often it is cleared, which the tests use
 * to follow the parsing.
 */
#include <cmath>

#include "Headless.h"
#include "core/json/RecordExtension.h"
#include "data/model/entities/BaseEntity.h"
#include "data/model/entities/Misc.h"
#include "engine/files/Files.h"
#include "engine/values/FieldsJson.h"

namespace {

using namespace GameService;
using Entities = Headless;

// The counter isn't described as a field, so JSON neither sets nor shows it, and Clear leaves the
// text as it was.
struct Tag : BaseEntity {
    std::string text = "blank";
    int clears = 0;

    void Clear() override { ++clears; }
    void DescribeFields(Fields& field) override { FIELDS(field, text); }
};

struct Basket : BaseEntity {
    int count = 4;
    unsigned bits = 0;
    std::int64_t time = 0;
    double weight = 1;
    std::optional<std::vector<int>> prices;
    std::vector<std::string> goods;
    OrderedMap<std::string, int> stock;
    Tag tag;
    std::shared_ptr<Tag> spare;

    void DescribeFields(Fields& field) override {
        FIELDS(field, count, bits, time, weight, prices, goods, stock, tag, spare);
    }
};

TEST_F(Entities, EachTypeOfFieldIsFilledInItsOwnWay) {
    // The missing count keeps its 4. bits wraps -1 round to 4294967295, time is cut towards zero,
    // and weight stays 1 in spite of the whole number 2. spare is null and isn't created from the
    // JSON.
    Basket basket = BaseEntity::From<Basket>(Json::Parse(R"({"bits": -1, "time": -3.9, "weight": 2, "prices": [1, "2"],
        "goods": ["a"], "stock": {"x": 1, "y": 2}, "tag": {"text": "red"}, "spare": {"text": "blue"}})"));
    EXPECT_EQ(ToJson(basket).WriteCompact(), R"({"count":4,"bits":4294967295,"time":-3,"weight":1,"prices":[1,2],)"
                                             R"("goods":["a"],"stock":{"x":1,"y":2},"tag":{"text":"red"}})");

    basket.spare = std::make_shared<Tag>();
    // A second parse adds to goods, merges stock by key and empties the missing prices. "x" is no
    // number and makes count 0, and spare is filled now that there is an object.
    basket.Parse(Json::Parse(R"({"count": "x", "goods": ["b"], "stock": {"x": 3}, "spare": {"text": "blue"}})"));
    EXPECT_EQ(ToJson(basket).WriteCompact(),
              R"({"count":0,"bits":4294967295,"time":-3,"weight":1,"prices":[],"goods":["a","b"],)"
              R"("stock":{"x":3,"y":2},"tag":{"text":"red"},"spare":{"text":"blue"}})");
    // Two parses make two clears, though the second JSON has no tag.
    EXPECT_EQ(basket.tag.clears, 2);

    basket.Parse(Json());
    EXPECT_EQ(basket.tag.clears, 2);
    // A value that is no list removes the optional prices but leaves the goods alone.
    basket.Parse(Json::Parse(R"({"prices": 5, "goods": 5})"));
    EXPECT_FALSE(basket.prices);
    EXPECT_EQ(basket.goods.size(), 2u);
}

TEST_F(Entities, DecodingParsesThemOnce) {
    Basket basket;
    EXPECT_TRUE(RecordExtension::DecodeTo(Json::Parse(R"({"goods": ["a"]})"), basket));
    // Parsing appends, so a second pass would leave two goods here.
    EXPECT_EQ(basket.goods.size(), 1u);
    // Decoding sets the missing count to 0, unlike From above, which kept the default of 4.
    EXPECT_EQ(basket.count, 0);
}

TEST_F(Entities, TimesAreRoundedToTicksAndFilesFailAloud) {
    // The argument is in milliseconds: 1.00016 of them are 10001.6 ticks, rounded to 10002.
    EXPECT_EQ(Misc::GetTimeFromUnixTimeStamp(1.00016), DateTime(1970, 1, 1).AddTicks(10'002));
    EXPECT_EQ(Misc::GetTimeFromUnixTimeStamp(1579089600000.5), DateTime(2020, 1, 15, 12).AddTicks(5'000));
    // A time beyond the calendar is held at its last year.
    EXPECT_EQ(Misc::GetTimeFromUnixTimeStamp(INFINITY).Year(), 9999);
    EXPECT_EQ(Misc::Now().size(), 19u);

    const std::string path = Files::SaveFolder() + "/note.txt";
    EXPECT_THROW(Misc::FileReadAllText(path), std::ios_base::failure);
    Misc::FileWriteAllText(path, "빵");
    EXPECT_EQ(Misc::FileReadAllText(path), "빵");
    EXPECT_THROW(Misc::FileWriteAllText(Files::SaveFolder() + "/nowhere/note.txt", ""), std::ios_base::failure);
}

}  // namespace
