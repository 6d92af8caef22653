#include "world/script/MissionScriptEventManager.h"

#include <gmock/gmock.h>

#include "core/platform/NetworkHelper.h"
#include "core/platform/QorBuildSettings.h"
#include "core/routines/Unasked.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/world/Character.h"
#include "data/model/records/world/MissionStat.h"
#include "data/model/records/world/StructureSkins.h"
#include "data/model/records/world/StructureStat.h"
#include "data/statics/Systems.h"
#include "data/statics/TableReader.h"
#include "data/statics/world/EventMission.h"
#include "engine/Time.h"
#include "engine/drawing/Sprite.h"
#include "engine/interface/Image.h"
#include "events/EventHelper.h"
#include "events/mission_event/Halloween19.h"
#include "gallery/Schedule.h"
#include "puzzle/board/EDirection.h"
#include "sound/SoundManager.h"
#include "tools/journey/Sight.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"
#include "world/TilePlaces.h"
#include "world/WorldMapManager.h"
#include "world/characters/CharacterManager.h"
#include "world/characters/CharacterObject.h"
#include "world/hud/WorldMapUI.h"
#include "world/missions/MissionEventManager.h"
#include "world/script/FastForwardButton.h"
#include "world/script/ScriptChanges.h"
#include "world/script/StoryOnTheMap.h"
#include "world/touch/WorldTouchController.h"

using testing::ElementsAre;
using testing::HasSubstr;

class MissionStory : public StoryOnTheMap {
protected:
    MissionStory() {
        Json rows = Json::Parse(R"([
            {"id": "WOOD", "type": 1, "area": 1, "prev": "null", "star": 1, "script_name": "wood"},
            {"id": "TEA", "type": 1, "area": 1, "prev": "WOOD", "star": 1, "script_name": "tea_1,tea_2",
             "duration": 300, "time_target_world_structure_id": "TEAROOM", "time_complete_price": "1:0:20"},
            {"id": "PARTY", "type": 100, "area": 1, "prev": "TEA", "script_name": "party"},
            {"id": "HILL", "type": 100, "area": 2, "prev": "PARTY", "script_name": "hill"},
            {"id": "MILL", "type": 1, "area": 2, "prev": "HILL", "star": 9, "script_name": "mill"},
            {"id": "ORCHARD", "type": 1, "area": 3, "prev": "MILL", "star": 9, "script_name": "mill",
             "world_id": "world_2"}])");
        const Json common = Json::Parse(R"({"world_id": "world_1", "enabled": 1, "max_version": "999.0.0",
            "min_version": "0.0.0", "market": "google", "inc_country": "all", "item_ids": "null"})");
        for (Json row : rows.Items())
            for (const auto& [column, value] : common.Members())
                if (!row.Has(column)) row.Set(column, value);
        ServeTable("mission", rows.WriteCompact());
        Start(true);
        ClearStage();
        ClearStage();

        auto& leaves = TestSteps::Get().leaves;
        leaves["wood"] = [](ScriptChanges& changes) {
            changes.SetStructure("WOOD", false, "");
            changes.SetStructure("DOOR", true, "");
            changes.SelectSkin("ROOF", "ROOF_2");
            changes.PlaceActor("NPC_TAMSIN", {30, 33.5f});
            changes.SetWeather("rain", "night");
        };
        leaves["hill"] = [](ScriptChanges& changes) {
            changes.SetGroup("WEEDS", false, "");
            changes.FixActor("NPC_TAMSIN", true, {31, 30}, ECharacterDirection::TOP_LEFT, "work1");
            changes.OpenArea(2);
        };
    }

    static MissionScriptEventManager& Story() { return MissionScriptEventManager::Instance(); }

    void OpenStory(const std::string& wood = "cue('wood', 3) {Leaves = 'wood'} wait(3)") {
        OpenMap({{"wood", wood},
                 {"tea_1", "cue('begin', 0.1)"},
                 {"tea_2", "cue('finish', 0.1)"},
                 {"party", "cue('party', 1)"},
                 {"hill", "cue('hill', 1) {Leaves = 'hill'}"},
                 {"mill", "cue('mill', 0.1) {Leaves = 'wood'}"}});
    }
    void Begin(const std::string& id, int area = 1) {
        ends = 0;
        Story().StartMission([this] { ++ends; }, area, id);
    }
    void PlayToEnd(const std::string& id) {
        Begin(id);
        ASSERT_TRUE(WaitUntil([this] { return ends > 0; })) << id;
        Drain();
    }
    static bool IsCleared(const std::string& id) { return ServerDatas::MissionStat::CheckMissionClearState(id); }
    static int Stars() { return int(Model().user_attr->star); }

    static Ref<FastForwardButton> FastButton() {
        const auto shown = GameObject::FindComponents<FastForwardButton>();
        return shown.empty() || !shown[0]->IsActiveAndEnabled() ? nullptr : shown[0];
    }
    void TapFastForward() {
        ASSERT_TRUE(FastButton());
        TapOn(*FastButton());
    }

    // As the server has it.
    static void ExpectWoodIsDone() {
        Pull();
        EXPECT_TRUE(IsCleared("WOOD"));
        EXPECT_EQ(Stars(), 1);
        ASSERT_EQ(Model().structure_stat_set.Count(), 3);
        EXPECT_FALSE(Model().structure_stat_set["WOOD"]->enable);
        EXPECT_EQ(Model().structure_stat_set["DOOR"]->animation, "Idle_1");
        EXPECT_EQ(Model().structure_stat_set["ROOF"]->animation, "Complete_1");
        EXPECT_EQ(Model().structure_skins_set["ROOF"]->usingSkinId(), "ROOF_2");
        EXPECT_EQ(Model().character_set["NPC_TAMSIN"]->Index(), Vector2(30, 33.5f));
        EXPECT_TRUE(Model().character_set["NPC_TAMSIN"]->Visible);
        EXPECT_THAT(UserFlagExtension::GetText(UserFlagExtension::WORLD_MAP_DATA()), HasSubstr("rain"));
    }

    int ends = 0;
};

TEST_F(MissionStory, IsPaidAndRecordedAtItsEnd) {
    OpenStory();
    Begin("WOOD");
    Wait(5.8);
    EXPECT_TRUE(Story().playingEvent());
    EXPECT_EQ(Stars(), 2);
    EXPECT_TRUE(Model().structure_stat_set.IsEmpty());

    Wait(0.5);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(Story().playingEvent() || FastButton() || SimpleLoading::IsShowing());
    EXPECT_THAT(MissionEventManager::Instance().PrevCompleteMissionIds(), ElementsAre("WOOD"));
    Drain();
    EXPECT_FALSE(Offline().GetOfflineVaildateData()) << "the results wait for another call";
    ExpectWoodIsDone();
}

TEST_F(MissionStory, ClosesThePopupThatWouldHideIt) {
    OpenStory();
    SimplePopup::Alert("TIME_LEFT");
    Wait(1);
    Begin("WOOD");
    Wait(1);
    EXPECT_TRUE(Story().playingEvent() && PopupManager::Instance().hasNoPopup());
}

// Its counters come up for a reward. Nothing that the player opens then may hide the rest of the story.
TEST_F(MissionStory, ARewardLeavesNoButtonsBehind) {
    OpenStory("cue('wood', 12)");
    const auto hasBars = [] { return bool(Sight::Find(Sight::Buttons(), "BTN_setting")); };
    const auto bars = WorldMapManager::Instance()->worldMapUI();
    bars->SetWorldMapUIEnable(true);
    bars->SetWorldMapUI(true, true, true);
    ASSERT_TRUE(WaitUntil(hasBars)) << Sight::Describe();
    Begin("WOOD");
    Wait(1);
    EXPECT_FALSE(hasBars());
    PopupManager::Instance().Show<PopupSubtitleMissionAllClear>(
        {{PopupSubtitleMissionAllClear::EParam::S_REWARD_ITEM_IDS, "1:0:20"}});
    Wait(1);
    for (int taps = 0; taps < 8 && Top(); ++taps) {
        Top()->OnAndroidBackbutton();
        Wait(0.4);
    }
    ASSERT_TRUE(Story().playingEvent() && !Top());
    Wait(0.5);
    EXPECT_FALSE(hasBars());
}

// Its veil lifts while the rewards still fly.
TEST_F(MissionStory, TheTownIsFullBehindAReward) {
    OpenStory("cue('wood', 12)");
    Ref<CharacterObject> pibbo;
    map->CharacterManager()->CreateCharacter([&](auto one) { pibbo = one; }, "CHAR_PIBBO", {29, 33}, false, true);
    Begin("WOOD");
    Wait(1);
    PopupManager::Instance().Show<PopupSubtitleMissionAllClear>(
        {{PopupSubtitleMissionAllClear::EParam::S_REWARD_ITEM_IDS, "1:0:20"}});
    Wait(1);
    ASSERT_TRUE(Top());
    EXPECT_EQ(pibbo->CurrentAlpha(), 1);
}

TEST_F(MissionStory, FastForwardLeavesTheSameWorldSooner) {
    OpenStory();
    EXPECT_FALSE(FastButton());
    Begin("WOOD");
    Frames(2);
    Picture("normal");
    TapFastForward();
    TapFastForward();
    EXPECT_EQ(Time::scale, 1);
    TapFastForward();
    EXPECT_EQ(SoundManager::Instance().PitchMagnification(), 2);
    EXPECT_EQ(FastButton()->GetComponent<Image>()->sprite->name, "button_play");
    Picture("fast");

    Frames(120);  // a third of the story's length
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(Time::scale, 1);
    EXPECT_EQ(SoundManager::Instance().PitchMagnification(), 1);
    ExpectWoodIsDone();
}

TEST_F(MissionStory, FastForwardIsOfferedAnewWhileItsButtonStillGoes) {
    OpenStory();
    Begin("WOOD");
    Frames(2);
    const std::string offer = FastButton()->GetComponent<Image>()->sprite->name;
    TapFastForward();
    ASSERT_TRUE(WaitUntil([this] { return ends > 0; }));
    ASSERT_TRUE(FastButton());
    Begin("TEA");
    Frames(2);
    EXPECT_EQ(Time::scale, 1);
    EXPECT_EQ(FastButton()->GetComponent<Image>()->sprite->name, offer);
}

TEST_F(MissionStory, OneThatIsBrokenOffCostsNothingAndEndsFastForward) {
    OpenStory();
    Begin("WOOD");
    Frames(2);
    TapFastForward();
    EXPECT_EQ(Time::scale, 3);
    Story().Clear();
    EXPECT_EQ(Time::scale, 1);
    Wait(7);
    Pull();
    EXPECT_EQ(ends, 0);
    EXPECT_EQ(Stars(), 2);
    EXPECT_FALSE(IsCleared("WOOD") || Story().playingEvent());
}

TEST_F(MissionStory, OneThatCannotBeLoadedGivesAnAlertAndStaysOpen) {
    OpenStory();
    const auto expectRefused = [&](const std::map<std::string, std::string>& scripts, const std::string& alert) {
        InstallScripts(scripts);
        Begin("WOOD");
        EXPECT_EQ(ends, 1);
        EXPECT_THAT(Shown(), HasSubstr(alert));
        Picture("alert");
        CloseAlert();
        EXPECT_FALSE(Top() || Story().playingEvent() || IsCleared("WOOD") || FastButton());
        EXPECT_TRUE(WorldTouchController::Instance()->TouchEnable());
        EXPECT_EQ(Stars(), 2);
    };
    expectRefused({}, "[wood] there is no such script");
    expectRefused({{"wood", "cue('a') while true do end"}}, "runs too long");
    expectRefused({{"wood", "cue('a') io.open('x')"}}, "line 1");
    EXPECT_EQ(Played(), "");

    {
        const AsForPlayers build;
        Begin("WOOD");
    }
    EXPECT_THAT(Shown(), HasSubstr("Nothing was spent"));
    CloseAlert();

    InstallScripts({{"wood", "cue('wood') {Leaves = 'wood'}"}});
    PlayToEnd("WOOD");
    ExpectWoodIsDone();
    ExpectLog(ELog::ERROR, "[wood]");
}

TEST_F(MissionStory, ATimedOneHasTwoScriptsAndTheChapterGoesOnByItself) {
    OpenStory();
    PlayToEnd("WOOD");
    PlayToEnd("TEA");
    EXPECT_TRUE(Model().mission_stat_set["TEA"]->playingTimeMission());
    EXPECT_EQ(Stars(), 0);

    Model().mission_stat_set["TEA"]->TimeMissionPrice = 20;
    const auto cash = Model().user_attr->cash;
    Begin("TEA");
    for (const char* played : {"wood begin finish party", "wood begin finish party hill"}) {
        ASSERT_TRUE(WaitUntil([&] { return Played() == played; }));
        EXPECT_TRUE(FastButton() && ends == 0) << played;
    }
    ASSERT_TRUE(WaitUntil([this] { return ends > 0; }));
    Pull();
    EXPECT_TRUE(IsCleared("TEA") && IsCleared("PARTY") && IsCleared("HILL"));
    EXPECT_EQ(Model().currentEpisode(), 2);
    EXPECT_EQ(Model().user_attr->cash, cash - 20);
    EXPECT_EQ(Model().character_set["NPC_TAMSIN"]->Direction, "TOP_LEFT");
    EXPECT_EQ(WorldMapUserFlagDataManager::Instance().OpeningAreaId(), 2);
}

// It begins from the list of missions, behind which everybody is put back. At its end the player taps the building, and
// sees who stands around it.
TEST_F(MissionStory, ATimedOneEndsAmongPeopleWhoWalkBackToTheirPlaces) {
    OpenStory();
    PlayToEnd("WOOD");
    map->CharacterManager()->CreateCharacter({}, "NPC_TAMSIN", {30, 33}, false, true);
    const auto tamsin = map->CharacterManager()->GetCharacter("NPC_TAMSIN");
    const auto isBack = [&] {
        const Vector3 place = ExtensionMethod::ConvertToIsoPosition(Model().character_set["NPC_TAMSIN"]->Index());
        return (tamsin->isoTransform()->Position() - place).Length() < 1;
    };
    for (const bool isAtItsEnd : {false, true}) {
        tamsin->SetTo(ExtensionMethod::ConvertToIsoPosition(Vector2(30, 37)), {});
        Wait(0.5);                                      // until she can be seen
        if (isAtItsEnd) tamsin->SetCurrentAlpha(0.9f);  // as behind a page that has just closed
        Begin("TEA");
        EXPECT_EQ(isBack(), !isAtItsEnd);
        EXPECT_TRUE(WaitUntil(isBack));
        ASSERT_TRUE(WaitUntil([this] { return ends > 0; }));
    }
}

TEST_F(MissionStory, OneThatCannotBePaidChangesNothing) {
    OpenStory();
    Statics::Instance().offline_action.Clear();
    Begin("MILL", 2);
    EXPECT_THAT(Shown(), HasSubstr("couldn't be completed"));
    EXPECT_TRUE(Model().structure_stat_set.IsEmpty());
    EXPECT_EQ(ends, 0);
}

TEST_F(MissionStory, AnEventsMissionGivesTouchBackHoweverItEnds) {
    OpenStory();
    const auto row = std::make_shared<ServerStatics::EventMission>();
    row->id = "STALL";
    row->event_id = 734;
    row->item_ids = "null";
    Statics::Instance().event_mission.Set(row->id, row);
    for (const char* script : {"unwritten", "party"}) {
        row->script_name = script;
        const bool plays = row->script_name == "party";
        ends = 0;
        Story().StartEventMission([this] { ++ends; }, *row);
        EXPECT_EQ(WorldTouchController::Instance()->TouchEnable(), !plays);
        ASSERT_TRUE(WaitUntil([this] { return ends > 0; }));
        EXPECT_TRUE(WorldTouchController::Instance()->TouchEnable());
        EXPECT_EQ(MissionEventManager::Instance().IsCompleteMission("STALL", true), plays);
    }
    ExpectLog(ELog::ERROR, "[unwritten]");
}

TEST_F(MissionStory, AnEventsMissionIsPaidByTheRoundInWhichItBegan) {
    OpenStory();
    Statics::Instance().systems.Remove("skin_event_hurdle_level");
    auto& event = EventHelper::Halloween19::It();
    EventHelper::EventInstances();  // resets them when it is first asked
    Schedule::Open(event.EventId(), 1, TimeSpan::FromSeconds(3));
    ASSERT_TRUE(event.IsActive());
    event.SetBackupData(1, 30);
    const auto row = std::make_shared<ServerStatics::EventMission>();
    row->id = "STALL";
    row->event_id = event.EventId();
    row->price = 20;
    row->item_ids = "null";
    row->script_name = "wood";
    Statics::Instance().event_mission.Set(row->id, row);
    Story().StartEventMission([this] { ++ends; }, *row);
    ASSERT_TRUE(WaitUntil([this] { return ends > 0; }));
    EXPECT_FALSE(event.IsActive());
    EXPECT_FALSE(Top());
    EXPECT_TRUE(MissionEventManager::Instance().IsCompleteMission("STALL", true));
    EXPECT_EQ(event.GetBackupData(1), 10);
}

TEST_F(MissionStory, TheSupportStaffPutsAWorldBackToBeforeAMission) {
    OpenStory();
    for (const char* id : {"WOOD", "TEA", "TEA"}) PlayToEnd(id);
    Calls().userflag_update({}, UserFlagExtension::MISSION_UPDATED_BY_ADMIN, "TEA", true);
    Pull();
    const auto goTo = [](const std::string& id) {
        const auto answer = std::make_shared<std::optional<bool>>();
        Story().GotoMissionReady([=](bool isSuccess) { *answer = isSuccess; }, id, true);
        EXPECT_TRUE(WaitUntil([&] { return answer->has_value(); }));
        return answer->value_or(false);
    };

    const auto before = Progress();
    InstallScripts({});
    EXPECT_FALSE(goTo("TEA"));
    CloseAlert();
    EXPECT_EQ(Progress(), before);
    ExpectLog(ELog::ERROR, "[wood]");

    InstallScripts({{"wood", "cue('wood') {Leaves = 'wood'}"}});
    for (const auto fault : {Fault::DROP, Fault::LOSE_REPLY}) {
        Order("batch", {fault});
        {
            const Unasked::Answer arrival(true);
            EXPECT_FALSE(goTo("TEA"));
        }
        EXPECT_FALSE(Top()) << "the player hasn't asked for it";
        ASSERT_TRUE(WaitUntil(NetworkHelper::IsOnline));
        Pull();
        EXPECT_EQ(UserFlagExtension::GetText(UserFlagExtension::MISSION_UPDATED_BY_ADMIN), "TEA") << "to be done again";
    }
    Calls().mission_clear({}, "PARTY", false, false);
    Order("offline/validate/log", {Fault::STATUS, 503});
    {
        const Unasked::Answer arrival(true);
        EXPECT_FALSE(goTo("TEA")) << "what still waits would bring the later missions back";
    }
    ASSERT_TRUE(goTo("TEA"));
    Pull();
    EXPECT_TRUE(IsCleared("WOOD"));
    EXPECT_EQ(Model().mission_stat_set.Count(), 1);
    EXPECT_EQ(Model().currentEpisode(), 1);
    EXPECT_FALSE(Model().structure_stat_set["WOOD"]->enable);
    EXPECT_TRUE(Model().structure_stat_set["WEEDS_1"]->enable);
    EXPECT_FALSE(Model().character_set["NPC_TAMSIN"]->Fixed);
    EXPECT_EQ(WorldMapUserFlagDataManager::Instance().OpeningAreaId(), 1);
    EXPECT_EQ(WorldMapUserFlagDataManager::Instance().Weather(), "rain");
    EXPECT_EQ(UserFlagExtension::GetText(UserFlagExtension::MISSION_UPDATED_BY_ADMIN), "");

    Calls().userflag_update({}, UserFlagExtension::MISSION_UPDATED_BY_ADMIN, "ORCHARD", true);
    EXPECT_FALSE(goTo("ORCHARD"));
    Pull();
    EXPECT_EQ(UserFlagExtension::GetText(UserFlagExtension::MISSION_UPDATED_BY_ADMIN), "ORCHARD")
        << "waits until the player is in that town";

    Calls().userflag_update({}, UserFlagExtension::MISSION_UPDATED_BY_ADMIN, "NOWHERE", true);
    EXPECT_FALSE(goTo("NOWHERE"));
    Pull();
    EXPECT_TRUE(IsCleared("WOOD"));
    EXPECT_EQ(UserFlagExtension::GetText(UserFlagExtension::MISSION_UPDATED_BY_ADMIN), "");
}

// The title comes next, and the arrival after it does the same again.
TEST_F(MissionStory, ARejectedLogPutsNoWorldBack) {
    OpenStory();
    Calls().mission_clear({}, "WOOD", false, false);
    Order("offline/validate/log", {Fault::REJECT, 0, "invalid_timestamp"});
    const auto requests = Paths().size();
    {
        const Unasked::Answer arrival(true);
        Story().GotoMissionReady({}, "WOOD", true);
    }
    ASSERT_TRUE(WaitUntil([] { return Scene::Active().Name() == "Title"; }));
    Wait(1);
    const auto paths = Paths();
    EXPECT_EQ(std::count(paths.begin() + requests, paths.end(), "batch"), 0);
    ExpectLog(ELog::ERROR, "Offline validation data is invalid");
}
