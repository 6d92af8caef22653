#include <gmock/gmock.h>

#include "data/model/UserFlagExtension.h"
#include "data/model/records/world/Character.h"
#include "data/model/records/world/MissionStat.h"
#include "data/model/records/world/StructureSkins.h"
#include "data/model/records/world/StructureStat.h"
#include "engine/Isometric.h"
#include "engine/Time.h"
#include "sound/SoundManager.h"
#include "world/TilePlaces.h"
#include "world/WorldMapWeatherManager.h"
#include "world/camera/WorldCameraController.h"
#include "world/characters/CharacterManager.h"
#include "world/characters/CharacterObject.h"
#include "world/objects/WorldObjectManager.h"
#include "world/script/MissionScriptEventManager.h"
#include "world/script/StoryOnTheMap.h"
#include "world/script/actions/PatientInterface.h"

using testing::ElementsAre;

static constexpr const char* EVERY_KIND = R"(
    fadeOut()
    pibbo.enter(26, 29) tobble.enter(26, 31) tamsin.enter(29, 39, "right")
    camera.cut(27, 30)
    together(fadeIn(), camera.zoom(0.2), build "BOAT")
    sound "Town_Finished" music "BGM_Title"
    together(pibbo.walk "DOOR" {CameraFollowing = 1}, tobble.run(27, 35, 29, 36))
    together(pibbo.act "wave1", tobble.feel(1), tamsin.mutter "E_CANNOT_CHANGE_SKIN")
    pibbo "E_CANNOT_CHANGE_SKIN"
    camera.shake()
    tobble.sad "E_CANNOT_CHANGE_SKIN"
    weather("rain", "night")
    remove "WOOD" build "DOOR" choose "ROOF"
    show("FOUNTAIN", "Complete_1") toggle "FOUNTAIN"
    buildGroup "TABLES" showGroup "PLANTERS"
    move("CRATE", 33, 28, 1)
    playProp("keepsake", 29, 31, "appear1") {SkinName = "spoon"} prop("butterfly", 28, 34, "fly1") effect("sparkles", 29, 31)
    together(moveProp("butterfly", 28, 29, 2) {Height = 1}, moveEffect("sparkles", 27, 33, 2))
    removeProp "keepsake" removeEffect "sparkles"
    openArea(2) camera.to "MILL" removeGroup "WEEDS"
    tobble.slide(28, 30, 0.5) tobble.wear "default" tobble.stay(28, 30, "top_left", "work1") tamsin.leave()
    picture "old_bakery" aMomentLater() cutScene("cut_scenes", "OpeningDay")
    action "CheckPoint" action "PopupOpening"
    camera.to(30, 33) camera.home(30, 33)
    action("UpdateActionPoint", {IndexGrid = "30,27", ScriptName = "fountain_splash", EventType = "Update"})
    announce "NEXT" reward "ALL"
)";

// One mission with every kind of action. The parameter is the speed of the game.
class EveryKindOfAction : public StoryOnTheMap, public testing::WithParamInterface<int> {
protected:
    static Vector3 Cell(int x, int y) { return ExtensionMethod::ConvertToIsoPosition(TileIndexer{x, y}); }

    void ExpectTheTownIsMended() {
        const auto objects = map->ObjectManager();
        const std::pair<const char*, const char*> looks[] = {
            {"BOAT", "Complete_1"},    {"DOOR", "Complete_1"},    {"FOUNTAIN", "T_Complete_1"},
            {"TABLE_1", "Complete_1"}, {"TABLE_3", "Complete_1"}, {"PLANTER_3", "Idle_1"},
            {"WOOD", "gone"},          {"WEEDS_1", "gone"},       {"WEEDS_6", "gone"}};
        for (const auto& [id, look] : looks)
            EXPECT_EQ(objects->GetObject(id) ? objects->GetObject(id)->CurrentAniId() : "gone", look) << id;
        EXPECT_EQ(objects->GetObject("CRATE")->Position(), Cell(33, 28));
        EXPECT_TRUE(objects->CheckArea(TileIndexer{45, 30}));

        const auto cast = map->CharacterManager();
        EXPECT_EQ(cast->GetCharacter("CHAR_PIBBO")->isoTransform()->Position(), Cell(31, 33));
        EXPECT_EQ(cast->GetCharacter("CHAR_TOBBLE")->isoTransform()->Position(), Cell(28, 30));
        EXPECT_TRUE(cast->GetCharacter("CHAR_TOBBLE")->fixedStatus);
        EXPECT_FALSE(cast->GetCharacter("NPC_TAMSIN")->IsEnable());

        EXPECT_LT(
            Vector2(WorldCameraController::Instance()->CameraPosition() - Isometric::ToWorld(Cell(30, 33))).Length(),
            1);
        EXPECT_EQ(map->WeatherManager()->GetWeather(), "rain");
        EXPECT_TRUE(SoundManager::Instance().IsPlayingByClipAtGroup("BGM_Title@bgm"));
        EXPECT_FALSE(SoundManager::Instance().IsPlayingByClipAtGroup("BGM_Town@bgm"));
        EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
    }

    static void ExpectTheServerKnows() {
        Pull();
        EXPECT_TRUE(ServerDatas::MissionStat::CheckMissionClearState("ALL"));
        std::vector<std::string> structures;
        for (const auto& [id, stat] : Model().structure_stat_set)
            structures.push_back(id + " " + (stat->enable ? stat->animation : "gone"));
        EXPECT_THAT(structures, testing::IsSupersetOf({"BOAT Complete_1", "WOOD gone", "DOOR Complete_1",
                                                       "ROOF Complete_1", "FOUNTAIN Complete_1", "TABLE_2 Complete_1",
                                                       "PLANTER_2 Idle_1", "WEEDS_4 gone"}));
        EXPECT_EQ(Model().structure_skins_set["ROOF"]->usingSkinId(), "ROOF_3");

        const auto tobble = Model().character_set["CHAR_TOBBLE"];
        EXPECT_EQ(
            Text::Format("{0} {1} {2} {3}", tobble->Fixed, tobble->Direction, tobble->Animation, tobble->current_skin),
            "True TOP_LEFT work1 default");
        EXPECT_EQ(tobble->Index(), Vector2(28, 30));
        EXPECT_EQ(Model().character_set["CHAR_PIBBO"]->Index(), Vector2(26, 29));
        EXPECT_FALSE(Model().character_set["NPC_TAMSIN"]->Visible);

        auto& flags = WorldMapUserFlagDataManager::Instance();
        flags.Parse(false);
        EXPECT_EQ(flags.OpeningAreaId(), 2);
        EXPECT_EQ(flags.CameraIndex(), Vector2(30, 33));
        EXPECT_EQ(flags.WorldMapBGMClipAtGroup() + flags.Weather() + flags.WorldMapTime(), "BGM_Title@bgmrainnight");
        EXPECT_THAT(flags.ToJsonString(), testing::HasSubstr("fountain_splash"));
    }
};

TEST_P(EveryKindOfAction, LeavesTheSameWorldAtAnySpeed) {
    ServeTable("mission",
               R"([{"id": "ALL", "type": 1, "area": 1, "prev": "null", "script_name": "all", "item_ids": "null",
                               "world_id": "world_1", "enabled": 1},
                              {"id": "NEXT", "type": 1, "area": 1, "prev": "ALL", "script_name": "all", "item_ids": "null",
                               "world_id": "world_1", "enabled": 1}])");
    Start(true);
    OpenMap({{"all", EVERY_KIND}});
    const auto interface = PatientInterface::Install();
    interface->chosenSkin = "ROOF_3";
    SoundManager::Instance().PlayBGM("BGM_Town");

    bool hasEnded = false;
    MissionScriptEventManager::Instance().StartMission([&] { hasEnded = true; }, 1, "ALL");
    Frames(2);
    if (GetParam() > 1) {
        Statics::Instance().systems["mission_fast_forward_ratio"]->value = Text::From(GetParam());
        MissionScriptEventManager::Instance().SetFastFoward(true);
    }
    ASSERT_EQ(Time::scale, GetParam());
    for (int second = 0; second < 90 && !hasEnded; ++second) {
        WaitUntil([&] { return hasEnded; }, 1);
        if (GetParam() == 1) Picture(Text::Format("every_kind_{0:00}", second));
    }
    ASSERT_TRUE(hasEnded);
    Drain();

    EXPECT_THAT(interface->asked, ElementsAre("fade out 0.6", "fade in 0.6", "choose ROOF", "picture old_bakery ",
                                              "wait", "announce NEXT 1", "announced NEXT", "reward ALL"));
    ExpectTheTownIsMended();
    ExpectTheServerKnows();
}

INSTANTIATE_TEST_SUITE_P(Times, EveryKindOfAction, testing::Values(1, 3, 10), testing::PrintToStringParamName());
