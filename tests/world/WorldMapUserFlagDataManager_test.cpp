#include "world/WorldMapUserFlagDataManager.h"

#include "Headless.h"
#include "core/GameConfig.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "engine/values/Json.h"

namespace {

class MapFlags : public Headless {
protected:
    MapFlags() {
        const ServerStatics::Systems camera{"world_camera_init_index", "33,35"};
        Statics::Instance().systems.Set(camera.key, std::make_shared<ServerStatics::Systems>(camera));
        flags.Init();
    }

    ~MapFlags() override { GameConfig::ResetWorldInfo(); }

    static void Reply(const std::string& key, const std::string& value) {
        UserFlagExtension::Set(ServerModel::Instance().user_flag_set, key, value);
        ServerModel::Instance().Dispatch(ServerModel::EEventListenerKey::user_flag_set);
    }

    WorldMapUserFlagDataManager& flags = WorldMapUserFlagDataManager::Instance();
};

constexpr const char* DEFAULT_FLAG =
    R"({"WORLD_MAP_ENTERANCE_CAMERA_INDEX":"33,35", "WORLD_MAP_OPENING_AREA_ID":"1", )"
    R"("WORLD_MAP_BGM":"BGM_Town@bgm", "WORLD_MAP_WEATHER":"fine", "WORLD_MAP_TIME":"day"})";

TEST_F(MapFlags, AreWrittenAsTheServerKeepsThemAndReadBack) {
    EXPECT_EQ(flags.ToJsonString(), DEFAULT_FLAG);
    flags.SetActionPointData({1, 0}, "sweep", true);
    flags.SetActionPointData({2, 2}, "gone", true);
    flags.SetActionPointData({0, -1}, "nap", false);
    flags.RemoveActionPointData({2, 2});
    flags.SetCameraIndex({12.5f, 40});
    flags.SetOpeningAreaId(2);
    flags.SetBGM("BGM_Night@bgm");
    flags.SetWeather("rain", "night");
    const std::string text =
        R"({"WORLD_MAP_ACTION_POINT_DATA":{"1,0":{"enabled":"True", "script_name":"sweep"}, )"
        R"("0,-1":{"enabled":"False", "script_name":"nap"}}, "WORLD_MAP_ENTERANCE_CAMERA_INDEX":"12.5,40", )"
        R"("WORLD_MAP_OPENING_AREA_ID":"2", "WORLD_MAP_BGM":"BGM_Night@bgm", "WORLD_MAP_WEATHER":"rain", )"
        R"("WORLD_MAP_TIME":"night"})";
    EXPECT_EQ(flags.ToJsonString(), text);

    flags.Parse(true);
    EXPECT_EQ(flags.ToJsonString(), DEFAULT_FLAG);
    Reply("WORLD_MAP_DATA", text);
    EXPECT_EQ(flags.ToJsonString(), text);
    EXPECT_EQ(flags.GetEnableActionPointScriptNames({-100, -100, 200, 200}), std::vector<std::string>{"sweep"});
    EXPECT_TRUE(flags.GetEnableActionPointScriptNames({-100, -100, 130, 200}).empty());
}

TEST_F(MapFlags, UnsentChangesOutliveOtherReplies) {
    flags.SetOpeningAreaId(2);
    Reply("TODAY_FIRST_LOGIN", "1");
    EXPECT_EQ(flags.OpeningAreaId(), 2);

    const std::string sent = flags.ToJsonString();
    flags.SetWeather("snow", "day");
    Reply("WORLD_MAP_DATA", sent);
    EXPECT_TRUE(flags.Isdirty());
    EXPECT_EQ(flags.Weather(), "snow");

    Reply("WORLD_MAP_DATA", flags.ToJsonString());
    EXPECT_FALSE(flags.Isdirty());
    Reply("WORLD_MAP_DATA", "{}");
    EXPECT_EQ(flags.OpeningAreaId(), 1);
}

TEST_F(MapFlags, AnotherWorldHasItsOwn) {
    flags.SetOpeningAreaId(2);
    Reply("CURRENT_SEASON", "2");
    EXPECT_FALSE(flags.Isdirty());
    EXPECT_EQ(flags.OpeningAreaId(), 1);
    EXPECT_EQ(flags.CameraIndex(), (Vector2{52, 99}));
}

TEST_F(MapFlags, StillHearRepliesAfterAReturnToTheTitle) {
    ServerModel::Instance().RemoveAllListeners();
    flags.Init();
    Reply("WORLD_MAP_DATA", R"({"WORLD_MAP_TIME": "night"})");
    EXPECT_EQ(flags.WorldMapTime(), "night");
}

TEST_F(MapFlags, WhatIsGarbledGetsItsDefault) {
    for (const char* text :
         {"{\"WORLD_MAP", "[1]", "null", R"({"WORLD_MAP_OPENING_AREA_ID": {}, "WORLD_MAP_BGM": []})"}) {
        Reply("WORLD_MAP_DATA", text);
        EXPECT_EQ(flags.ToJsonString(), DEFAULT_FLAG) << text;
    }
    Reply("WORLD_MAP_DATA", R"({"WORLD_MAP_OPENING_AREA_ID": "3", "WORLD_MAP_ACTION_POINT_DATA":
        {"7": {}, "a,1": {}, "1,1,9": {"enabled": "true", "script_name": "wave"}}})");
    EXPECT_EQ(flags.OpeningAreaId(), 3);
    EXPECT_EQ(flags.GetEnableActionPointScriptNames({-100, -100, 200, 200}), std::vector<std::string>{"wave"});
}

}  // namespace
