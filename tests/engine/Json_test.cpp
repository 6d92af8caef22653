#include "engine/Json.h"

#include <gtest/gtest.h>

#include "engine/Log.h"

TEST(Json, ReadsAndWritesATree) {
    const Json json = Json::Parse(R"( {"id": 5, "price": 12.50, "open": true, "rows": [1, "2", {"a": null}], "empty": {}, "t": "a\"\n\u00e9\ud83d\ude00"} )");
    EXPECT_EQ(json.Count(), 6);
    EXPECT_EQ(json["id"].AsInt(), 5);
    EXPECT_EQ(json["price"].AsText(), "12.50");
    EXPECT_EQ(json["price"].AsFloat(), 12.5f);
    EXPECT_TRUE(json["open"].AsBool());
    EXPECT_EQ(json["rows"][1].AsInt(), 2);
    EXPECT_EQ(json["rows"][2]["a"].AsText(), "null");
    EXPECT_EQ(json["t"].AsText(), "a\"\né😀");
    EXPECT_TRUE(json["missing"]["deeper"][3].IsNone());
    EXPECT_EQ(json["missing"].AsInt(), 0);
    EXPECT_EQ(json.Write(),
              R"({"id":"5", "price":"12.50", "open":"true", "rows":[ "1", "2", {"a":"null"} ], "empty":{}, "t":"a\"\né😀"})");
    EXPECT_EQ(json.WriteCompact(),
              R"({"id":5,"price":12.50,"open":true,"rows":[1,"2",{"a":null}],"empty":{},"t":"a\"\né😀"})");
}

TEST(Json, WhatIsSetThroughOneHandleIsSeenThroughAll) {
    Json reply = Json::Parse(R"({"user": {"heart": 3, "cash": 1}})");
    Json user = reply["user"];
    user.Set("heart", 4).Set("open", true).Set("ratio", 0.5f);
    reply.Set("items", Json::Array().Add("a").Add(2));
    EXPECT_EQ(reply.Write(),
              R"({"user":{"heart":"4", "cash":"1", "open":"True", "ratio":"0.5"}, "items":[ "a", "2" ]})");
    reply.Remove("user");
    EXPECT_EQ(user["heart"].AsInt(), 4);

    std::string keys;
    for (const auto& [key, value] : user.Members()) keys += std::string(key) + "=" + value.AsText() + ";";
    EXPECT_EQ(keys, "heart=4;cash=1;open=True;ratio=0.5;");
}
