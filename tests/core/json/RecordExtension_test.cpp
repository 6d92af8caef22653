/*
 * Turns a plain struct, one without the JsonObject base, into JSON and text by its Describe alone,
 * and lists into JSON arrays of texts. The defaults of CachedPicture are deliberately not zero or
 * empty, so a field that was reset can be told from one that was left alone. The steps of the
 * first test build on each other through the same record.
 */
#include "core/json/RecordExtension.h"
#include "Headless.h"
#include "core/json/PTExtension.h"

namespace {

struct CachedPicture {
    std::string url, fileName = "old";
    bool isOpen = true;
    int uses = 7;
    float scale = 1;
    double accessed = 5;
    std::vector<int> sizes = {1, 2};

    void Describe(Fields& field) { FIELDS(field, url, fileName, isOpen, uses, scale, accessed, sizes); }
};

class FlatRecords : public Headless {};

TEST_F(FlatRecords, TravelAsJson) {
    const Json json = RecordExtension::EncodeToJsonClass(CachedPicture{.url = "a", .scale = 1.5f});
    // The list sizes is not written to JSON, though the text forms below do show it.
    EXPECT_EQ(json.WriteCompact(), R"({"url":"a","fileName":"old","isOpen":true,"uses":7,"scale":1.5,"accessed":5})");

    CachedPicture read{.accessed = 9};
    EXPECT_TRUE(RecordExtension::DecodeTo(json, read));
    EXPECT_EQ(read.url, "a");
    EXPECT_EQ(read.scale, 1.5f);
    // The JSON says 5, but decoding leaves the double as it was.
    EXPECT_EQ(read.accessed, 9);

    // Fields missing from the JSON are cleared, not kept and not set to their defaults: fileName
    // becomes empty instead of "old" and uses becomes 0 instead of 7. The double and the list keep
    // their values.
    EXPECT_TRUE(RecordExtension::DecodeTo(Json::Parse(R"({"url":"b"})"), read));
    // The text is compared from its first line break on, so the heading before it is not checked.
    EXPECT_EQ(RecordExtension::Obj2String(read).substr(RecordExtension::Obj2String(read).find('\n')),
              "\nurl:b\nfileName:\nisOpen:False\nuses:0\nscale:0\naccessed:9\nsizes:[1,2]\n");
    EXPECT_EQ(RecordExtension::ToStringTab(read),
              "url\tfileName\tisOpen\tuses\tscale\taccessed\tsizes\t\nb\t\tFalse\t0\t0\t9\t[1,2]\t\n");

    Log::Recorder log;
    EXPECT_FALSE(RecordExtension::DecodeTo(Json(), read));
    // A value that is no JSON object is refused before any field is cleared.
    EXPECT_EQ(read.url, "b");
    EXPECT_TRUE(log.Has(ELog::LOG, "Not JsonClass!!!"));
}

TEST_F(FlatRecords, ListsTravelAsTexts) {
    const Json json = PTExtension::ToJSONArray(std::vector{1, 2});
    EXPECT_EQ(json.WriteCompact(), R"(["1","2"])");
    EXPECT_EQ(PTExtension::ToList<int>(json), (std::vector{1, 2}));
    EXPECT_EQ(PTExtension::ToList<std::string>(json), (std::vector<std::string>{"1", "2"}));
    // One element that is no number makes the whole conversion throw; no partial list is returned.
    EXPECT_THROW(PTExtension::ToList<int>(Json::Parse(R"([1, "two"])")), std::runtime_error);
}

}  // namespace
