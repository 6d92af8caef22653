/*
 * Checks the JSON tree: reading and writing text, converting plain values on access, sharing nodes
 * between handles, and the binary form. A plain value keeps its text as it was read and is
 * converted only when a caller asks for a number or a flag. Input that cannot be read gives a none
 * value, which still answers lookups with empty or zero results. Both readers also face input
 * nested very deeply.
 */
#include "engine/values/Json.h"

#include <gtest/gtest.h>

#include "engine/Log.h"
#include "engine/values/Text.h"

TEST(Json, ReadsAndWritesATree) {
    const Json json =
        Json::Parse("\xEF\xBB\xBF"
                    R"( {"id": 5, "price": 12.50, "open": true, "rows": [1, "2", {"a": null}], "empty": {},)"
                    R"( "t": "a\"\n\u00e9\ud83d\ude00\u0001/"} )");
    EXPECT_EQ(json.Count(), 6);
    EXPECT_EQ(json["price"].AsText(), "12.50");
    EXPECT_EQ(json["rows"][1].AsInt(), 2);
    EXPECT_EQ(json["rows"][2]["a"].AsText(), "null");
    EXPECT_EQ(json["t"].AsText(), "a\"\né😀\x01/");
    // Write puts every plain value in quotes, while WriteCompact remembers which ones had them.
    // Both escape the control character again but leave the slash as it is.
    EXPECT_EQ(json.Write(), R"({"id":"5", "price":"12.50", "open":"true", "rows":[ "1", "2", {"a":"null"} ], )"
                            R"("empty":{}, "t":"a\"\né😀\u0001/"})");
    EXPECT_EQ(json.WriteCompact(),
              R"({"id":5,"price":12.50,"open":true,"rows":[1,"2",{"a":null}],"empty":{},"t":"a\"\né😀\u0001/"})");
    EXPECT_EQ(Json::Parse(json.WriteCompact()).WriteCompact(), json.WriteCompact());
}

// Whole numbers must fit their type completely: "1.5" gives 0 and not 1, and 1561939200123 is 0 as
// an int but intact as a long. A flag is false just for an empty text, "false" and an empty object
// here, so "0" and "no" count as true.
TEST(Json, PlainValuesAreConvertedWhenTheyAreRead) {
    struct {
        std::string_view text;
        int whole;
        std::int64_t large;
        double real;
        bool flag;
    } cases[] = {
        {"5", 5, 5, 5, true},
        {"\" -7 \"", -7, -7, -7, true},
        {"1.5", 0, 0, 1.5, true},
        {"\"12abc\"", 0, 0, 0, true},
        {"\"\"", 0, 0, 0, false},
        {"\"1,500\"", 0, 0, 1500, true},
        {"false", 0, 0, 0, false},
        {"\"True\"", 0, 0, 0, true},
        {"\"no\"", 0, 0, 0, true},
        {"0", 0, 0, 0, true},
        {"1561939200123", 0, 1561939200123, 1561939200123.0, true},
        {"{}", 0, 0, 0, false},
        {"99999999999999999999", 0, 0, 1e20, true},
        {"-1.5e3", 0, 0, -1500, true},
    };
    for (const auto& [text, whole, large, real, flag] : cases) {
        const Json json = Json::Parse(text);
        EXPECT_FALSE(json.IsNone()) << text;
        EXPECT_EQ(json.AsInt(), whole) << text;
        EXPECT_EQ(json.AsLong(), large) << text;
        EXPECT_EQ(json.AsDouble(), real) << text;
        EXPECT_EQ(json.AsBool(), flag) << text;
    }
    // Looking into a none value gives none again, so a chain of lookups needs no checks in
    // between.
    EXPECT_EQ(Json()["missing"][3]["deeper"].AsInt(), 0);
    EXPECT_EQ(Json().AsText(), "");
}

TEST(Json, WhatCannotBeReadIsNone) {
    for (const std::string text :
         {"",           " ",         "{",         "[1,",         "[1 2]",   "{\"a\" 1}", "{\"a\":}", "{a:1}",
          "{\"a\":1,}", "{\"a\":1]", "[\"a\":1]", "tru",         "trueish", "1.",        "-",        "1 2",
          "\"a",        "\"\\",      "\"\\u12",   "\"\\u12G4\"", "\"\\x\"", "<html>"})
        EXPECT_TRUE(Json::Parse(text).IsNone()) << text;

    EXPECT_TRUE(Json::Parse(std::string(200, '[') + std::string(200, ']')).IsArray());
    // This text is also unfinished, so none is the natural answer. What matters is that reading a
    // million levels comes back at all instead of exhausting the stack.
    EXPECT_TRUE(Json::Parse(std::string(1'000'000, '[')).IsNone());
}

TEST(Json, WhatIsSetThroughOneHandleIsSeenThroughAll) {
    Json reply = Json::Parse(R"({"user": {"heart": 3, "cash": 1}})");
    // This is a second handle to the same node, not a copy, so the changes below appear in reply.
    Json user = reply["user"];
    user.Set("heart", 4).Set("open", true).Set("ratio", 0.5f);
    reply.Set("items", Json::Array().Add("a").Add(2));
    // A flag set from code is written as "True", whereas one read from text keeps its own
    // spelling.
    EXPECT_EQ(reply.Write(),
              R"({"user":{"heart":"4", "cash":"1", "open":"True", "ratio":"0.5"}, "items":[ "a", "2" ]})");
    EXPECT_EQ(user.WriteCompact(), R"({"heart":4,"cash":1,"open":true,"ratio":0.5})");

    EXPECT_TRUE(reply.Remove("user"));
    EXPECT_FALSE(reply.Remove("user"));
    // Removing the node from its parent does not end it while another handle holds it.
    EXPECT_EQ(user["heart"].AsInt(), 4);

    std::string seen;
    for (const auto& [key, value] : user.Members()) {
        seen += std::string(key) + "=" + value.AsText() + ";";
        // "ratio" is the last member at this moment, so the loop must look for its end afresh to
        // reach "late".
        if (key == "ratio") user.Set("late", 1);
    }
    EXPECT_EQ(seen, "heart=4;cash=1;open=True;ratio=0.5;late=1;");
}

TEST(Json, ATreeNeverHoldsItself) {
    const Log::Recorder log;
    Json outer = Json::Object(), inner = Json::Array();
    outer.Set("inner", inner);
    // The outer object already holds this array, so adding it here would close a ring and Write
    // would never finish. This step and the next are both refused, each with one logged error.
    inner.Add(outer);
    outer.Set("self", outer);
    EXPECT_EQ(outer.Write(), R"({"inner":[  ]})");
    EXPECT_EQ(log.Count(ELog::ERROR), 2);
}

// Objects of every size: small ones are walked over, large ones have an index.
TEST(Json, ARepeatedKeyKeepsItsPlaceAndTakesTheLastValue) {
    for (const int count : {1, 10, 64, 65, 5000}) {
        std::string text = "{";
        for (int i = 0; i < count; ++i) text += Text::Format("\"k{0}\":{0},", i);
        // The repeated "k0" adds no member: for a count of 1 the text is {"k0":0,"k0":"last"} and
        // holds one.
        Json json = Json::Parse(text + "\"k0\":\"last\"}");
        ASSERT_EQ(json.Count(), count);
        EXPECT_EQ(json[0].AsText(), "last");
        json.Remove("k0");
        json.Set("k0", "end");
        EXPECT_EQ(json.KeyAt(count - 1), "k0");
        // Removing the first member moved all the others, so each key is looked up again to prove
        // that the lookup followed.
        for (int i = count - 1; i > 0; --i) ASSERT_EQ(json[Text::Format("k{0}", i)].AsInt(), i);
    }
}

// The layout is fixed: stored stages depend on it.
TEST(Json, HasABinaryForm) {
    using namespace std::string_literals;
    const Json json = Json::Parse(R"({"n":7,"t":"07","l":[{}]})");
    // A container is a tag (2 object, 1 array) and a four-byte count, lowest byte first. A member
    // is its key's length, the key, then a tagged value: 4 and four bytes for the number, 3 with a
    // length for the text. "07" stands apart because \207 would be one character, and the suffix s
    // keeps the zero bytes.
    const std::string bytes = "\2\3\0\0\0"
                              "\1n\4\7\0\0\0"
                              "\1t\3\2"
                              "07"
                              "\1l\1\1\0\0\0\2\0\0\0\0"s;
    EXPECT_EQ(json.ToBinary(), bytes);
    EXPECT_EQ(Json::FromBinary(bytes).Write(), json.Write());

    // A compact tag is used only where the exact text comes back. "True" can be stored as a flag
    // but "true" cannot, and "1.50" stays text because a number would lose its last zero.
    struct {
        std::string text;
        char tag;
    } cases[] = {{"-7", 4},   {"0.5", 7}, {"1561939200123", 5},         {"True", 6}, {"true", 3},
                 {"1.50", 3}, {"", 3},    {std::string(70'000, 'x'), 3}};
    for (const auto& [text, tag] : cases) {
        const std::string plain = Json(text).ToBinary();
        EXPECT_EQ(plain[0], tag) << text;
        EXPECT_EQ(Json::FromBinary(plain).AsText(), text);
    }
}

TEST(Json, DamagedBinaryFormsAreNone) {
    using namespace std::string_literals;
    const Log::Recorder log;
    const std::string bytes = Json::Parse(R"({"n":7,"f":0.5,"l":["text", true]})").ToBinary();
    for (std::size_t size = 0; size < bytes.size(); ++size)
        EXPECT_TRUE(Json::FromBinary(bytes.substr(0, size)).IsNone()) << size;

    std::string deep;
    // Each five bytes open an array with one element, giving 100,000 levels that must not exhaust
    // the stack.
    for (int i = 0; i < 100'000; ++i) deep += "\1\1\0\0\0"s;
    EXPECT_TRUE(Json::FromBinary(deep).IsNone());
    // The count claims 2,147,483,647 elements with no bytes behind it, so it must not be trusted
    // for reserving memory.
    EXPECT_TRUE(Json::FromBinary("\1\xFF\xFF\xFF\x7F").IsNone());
    EXPECT_TRUE(Json::FromBinary("\1\1\0\0\0\x63"s).IsNone());
    EXPECT_TRUE(log.Has(ELog::ERROR, "Error deserializing JSON. Unknown tag: 99")) << log.Text();
}
