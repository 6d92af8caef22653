#include "world/script/WorldMapScriptEventManager.h"

#include <gmock/gmock.h>

#include "data/model/records/world/Character.h"
#include "data/model/records/world/StructureStat.h"
#include "data/statics/world/Character.h"
#include "engine/motion/Skeleton.h"
#include "engine/values/Text.h"
#include "world/TilePlaces.h"
#include "world/camera/WorldCameraController.h"
#include "world/characters/CharacterManager.h"
#include "world/characters/CharacterObject.h"
#include "world/objects/WorldObjectManager.h"
#include "world/script/ScriptChanges.h"
#include "world/script/StoryOnTheMap.h"
#include "world/touch/WorldTouchController.h"

using testing::ElementsAre;

class MapScripts : public StoryOnTheMap {
protected:
    using EEnteranceEvent = WorldMapScriptEventManager::EEnteranceEvent;

    MapScripts() { Start(true); }

    static void Settle(const std::string& id, const std::string& cell, const std::string& idle = "null",
                       const std::string& click = "null") {
        const Json record = Json::Object().Set("index", cell).Set("visible", "True").Set("world_id", "world_1");
        Calls().character_set({}, Json::Object().Set(id, record), true);
        auto& row = *Statics::Instance().character[id];
        row.idle_script_names = idle;
        row.click_script_names = click;
        row.DecodeFromCustomData(Json::Object().Set("idle_script_names", idle).Set("click_script_names", click));
    }
    void LookAt(TileIndexer cell) {
        const Vector2 place = ExtensionMethod::ConvertToWorldPosition(cell);
        WorldCameraController::Instance()->SetCameraPosition(place.x, place.y);
        Frames(1);
    }
    bool Play(const std::string& name, bool overwrites = false, bool saves = false) {
        const auto note = [=, this](bool isSuccess) { ends.push_back(name + (isSuccess ? " ended" : " failed")); };
        return Scripts().PlayScriptForce(note, name, saves, overwrites, true);
    }
    WorldMapScriptEventManager& Scripts() { return *map->ScriptEventManager(); }

    std::vector<std::string> ends;
};

TEST_F(MapScripts, ANewScriptTakesItsCharactersFromThoseThatRun) {
    Settle("NPC_TAMSIN", "30,33");
    OpenMap({{"knit", "cue('knit', 1, 'NPC_TAMSIN')"},
             {"wave", "cue('wave', 1, 'NPC_TAMSIN')"},
             {"bell", "cue('ding') cue('dong', 1)"},
             {"sail", "cue('sail', 1, 'NPC_FERROW')"},
             {"empty", ""}});
    EXPECT_TRUE(Play("knit") && Play("bell") && Play("wave"));
    EXPECT_FALSE(Play("wave") || Play("sail") || Play("empty"));
    Frames(5);
    EXPECT_TRUE(Play("bell", true));
    Wait(1.5);
    EXPECT_EQ(Played(), "knit ding wave dong ding dong");
    EXPECT_THAT(ends, ElementsAre("knit failed", "wave failed", "sail failed", "empty failed", "bell failed",
                                  "wave ended", "bell ended"));

    map->CharacterManager()->GetCharacter("NPC_TAMSIN")->fixedStatus = true;
    EXPECT_FALSE(Play("knit"));
    EXPECT_TRUE(Scripts().PlayScriptForce({}, "knit", false, false, false));
}

TEST_F(MapScripts, ChangesStayOnlyWhenAskedForAndPlayedToTheEnd) {
    TestSteps::Get().leaves["gate"] = [](ScriptChanges& changes) { changes.SetStructure("GATE", true, "Complete_1"); };
    OpenMap({{"gate", "cue('gate', 0.5) {Leaves = 'gate'}"}});
    Play("gate");
    Wait(1);
    Play("gate", true, true);
    Scripts().StopIdleEvent();
    EXPECT_TRUE(Model().structure_stat_set.IsEmpty());
    ExpectLog(ELog::ERROR, "gate LuaScript Save Fail!");

    Play("gate", true, true);
    Wait(1);
    Pull();
    EXPECT_TRUE(Model().structure_stat_set.Has("GATE"));
    EXPECT_THAT(ends, ElementsAre("gate ended", "gate failed", "gate ended"));
}

TEST_F(MapScripts, ATapOnTheBakeryOrOnANeighbourPlaysItsScript) {
    Settle("NPC_TAMSIN", "29,35", "null", "greet");
    OpenMap({{"bakery_tap", "cue('knock')"}, {"greet", "cue('hello', 0, 'NPC_TAMSIN')"}});
    WorldTouchController::Instance()->SetTouchEnable(true);
    for (const Vector3 place : {map->ObjectManager()->GetObject("BAKERY")->CameraPivotPos() + Vector3(70, 90),
                                ExtensionMethod::ConvertToWorldPosition({29, 35}) + Vector3(0, 30)}) {
        Tap(WindowPoint(place));
        Frames(10);
    }
    EXPECT_EQ(Played(), "knock hello");
}

TEST_F(MapScripts, NeighboursIdleInViewAndAnswerTaps) {
    Settle("NPC_TAMSIN", "30,33", "knit", "wave");
    Settle("NPC_PIPWICK", "58,58", "lamps");
    Settle("NPC_FERROW", "58,60", "sail");
    OpenMap({{"pc_idle_script", "wait(9)"},
             {"knit", "cue('knit', 9, 'NPC_TAMSIN')"},
             {"wave", "cue('wave', 1, 'NPC_TAMSIN')"},
             {"lamps", "cue('lamps', 9, 'NPC_PIPWICK')"},
             {"sail", "cue('sail', 9, 'NPC_FERROW')"}});
    LookAt({30, 33});
    EXPECT_EQ(Played(), "");
    Scripts().StartIdleEvent();
    Frames(2);
    Scripts().PlayCharacterClickEvent("NPC_TAMSIN");
    Scripts().PlayCharacterClickEvent("NPC_TAMSIN");
    Scripts().PlayCharacterClickEvent("NPC_FERROW");
    Wait(1.5);
    Scripts().StopIdleEvent();
    Wait(10);
    EXPECT_EQ(Played(), "knit sail wave knit");
}

TEST_F(MapScripts, ThePlayerRestsBetweenSmallScenesAndNeverRepeatsOneAtOnce) {
    Settle("CHAR_PIBBO", "29,30");
    OpenMap({{"pc_idle_script", "cue('rest', 1)"}, {"fish", "cue('fish', 1, 'CHAR_PIBBO')"}, {"far", "cue('far')"}});
    WorldMapUserFlagDataManager::Instance().SetActionPointData({40, 20}, "fish", true);
    WorldMapUserFlagDataManager::Instance().SetActionPointData({60, 60}, "far", true);
    LookAt({40, 20});
    Scripts().StartIdleEvent();
    Wait(4.7);
    EXPECT_EQ(Played(), "rest fish rest rest fish");
}

// Small scenes at things

class SmallScene : public MapScripts {
protected:
    static constexpr const char* GUEST = "local who, x, y = whoComes({30, 33, 28, 35}, pibbo, tobble, quenby) "
                                         "cue(who and who.id:sub(6) .. x .. ',' .. y or 'nobody') ";

    void Put(const std::string& id, TileIndexer cell) {
        Settle(id, Text::Format("{0},{1}", cell.x, cell.y));
        map->CharacterManager()->CreateCharacter({}, id, {float(cell.x), float(cell.y)}, false, true);
    }
    CharacterObject& Actor(const std::string& id) { return *map->CharacterManager()->GetCharacter(id); }
    TileIndexer CellOf(const std::string& id) {
        return ExtensionMethod::ConvertToIndex(Actor(id).isoTransform()->Position());
    }
    // Who comes when something is tapped. Then everybody goes back.
    std::string Ask(const std::string& scene) {
        TestSteps::Get().played.clear();
        Scripts().PlayObjectClickEvent(scene);
        return Answer();
    }
    std::string Answer() {
        Wait(9);
        Scripts().StopIdleEvent();
        Wait(0.5);
        return Played();
    }
};

TEST_F(SmallScene, WhoeverCanComeTakesTurns) {
    OpenMap({{"one", GUEST}, {"two", std::string(GUEST) + GUEST}, {"wave", "cue('wave', 9, 'CHAR_TOBBLE')"}});
    Put("CHAR_PIBBO", {32, 31});
    Put("CHAR_TOBBLE", {26, 32});
    Put("CHAR_QUENBY", {28, 8});
    LookAt({30, 33});
    EXPECT_EQ(Ask("one"), "PIBBO30,33");
    EXPECT_EQ(Ask("one"), "TOBBLE30,33");
    EXPECT_EQ(Ask("two"), "PIBBO30,33 TOBBLE28,35");

    Put("NPC_TAMSIN", {31, 34});
    EXPECT_EQ(Ask("one"), "PIBBO28,35") << "Tamsin would hide him";
    Actor("CHAR_PIBBO").fixedStatus = true;
    EXPECT_EQ(Ask("one"), "TOBBLE28,35");
    Actor("CHAR_TOBBLE").SetVisible(false);
    Wait(0.5);
    EXPECT_EQ(Ask("one"), "nobody") << "Quenby is far away";
    EXPECT_TRUE(Play("one", true));
    EXPECT_EQ(Answer(), "nobody QUENBY28,35") << "who is in no hurry";

    Actor("CHAR_PIBBO").fixedStatus = false;
    LookAt({30, 12});
    EXPECT_EQ(Ask("one"), "nobody");
}

TEST_F(SmallScene, WhoeverIsGreetedOnTheWayGoesOnToAPlaceThatNobodyElseTakes) {
    OpenMap({{"stall", "whoComes({30, 33}, pibbo, tobble) wait(1)"}, {"hello", "pibbo.mutter 'A'"}});
    Put("CHAR_PIBBO", {26, 32});
    Put("CHAR_TOBBLE", {32, 31});
    Settle("CHAR_PIBBO", "26,32", "null", "hello");
    LookAt({30, 33});
    Scripts().PlayObjectClickEvent("stall");
    Wait(0.3);
    Scripts().PlayCharacterClickEvent("CHAR_PIBBO");
    Wait(0.5);
    Scripts().PlayObjectClickEvent("stall");
    Wait(9);
    EXPECT_EQ(CellOf("CHAR_PIBBO"), TileIndexer(30, 33));
    EXPECT_NE(CellOf("CHAR_TOBBLE"), TileIndexer(30, 33));
}

TEST_F(SmallScene, NothingIsLeftOfOneThatIsCutOff) {
    OpenMap({{"busy", "prop('butterfly', 30, 32) effect('steam', 30, 32) meanwhile(pibbo.mutter('A')) "
                      "together(pibbo.keep('work1'), wait(1)) pibbo.walk(30, 33) cue('there', 9)"},
             {"next", "cue('next', 9)"},
             {"pc_idle_script", "wait(9)"}});
    Put("CHAR_PIBBO", {28, 29});
    LookAt({30, 33});
    const auto isLeft = [this] {
        return GameObject::Find("butterfly") || GameObject::Find("steam") ||
               map->BubbleUITransform()->ChildCount() > 0 ||
               Actor("CHAR_PIBBO").CharacterSpine()->AnimationName() == "work1";
    };
    for (const double seconds : {0.1, 0.9, 1.3, 9.0}) {
        Scripts().PlayObjectClickEvent("busy");
        Wait(seconds);
        EXPECT_TRUE(isLeft());
        Scripts().PlayObjectClickEvent("next");
        Frames(1);
        EXPECT_FALSE(isLeft()) << seconds;
        Wait(4);
        EXPECT_FALSE(Actor("CHAR_PIBBO").IsWalking());
        EXPECT_EQ(CellOf("CHAR_PIBBO"), seconds > 1 ? TileIndexer(30, 33) : TileIndexer(28, 29)) << seconds;
        Scripts().StopIdleEvent();
        EXPECT_EQ(CellOf("CHAR_PIBBO"), TileIndexer(28, 29));
    }

    Scripts().StartIdleEvent();
    Scripts().PlayObjectClickEvent("busy");
    Frames(5);
    map->CharacterManager()->SetVisible(false);  // as popups do
    Wait(0.5);
    EXPECT_FALSE(isLeft());
}

TEST_F(MapScripts, BrokenIdleScriptsAreReportedOnce) {
    Settle("CHAR_PIBBO", "29,30");
    Settle("NPC_TAMSIN", "30,33", "trips");
    OpenMap({{"trips", "cue('a') cue('b') {Throws = true}"}});
    LookAt({30, 33});
    Scripts().StartIdleEvent();
    Wait(1);
    CloseAlert();
    CloseAlert();
    Wait(1);
    EXPECT_FALSE(Top());
    ExpectLog(ELog::ERROR, "[pc_idle_script]");
    ExpectLog(ELog::ERROR, "[trips]");
}

TEST_F(MapScripts, OnlyTheFirstArrivalHasAScript) {
    OpenMap({{"first_enterance", "cue('hello', 1)"}});
    for (const auto event :
         {EEnteranceEvent::STAGE_CLEAR, EEnteranceEvent::FIRST_ENTERANCE, EEnteranceEvent::FIRST_ENTERANCE})
        WorldMapScriptEventManager::AddEnteranceEvent(event);
    Scripts().StartRoutine(Scripts().StartEnteranceEvent());
    Wait(0.5);
    EXPECT_TRUE(WorldMapScriptEventManager::HasEnteranceEvent(EEnteranceEvent::STAGE_CLEAR));
    Wait(1);
    EXPECT_FALSE(WorldMapScriptEventManager::HasEnteranceEvent(EEnteranceEvent::STAGE_CLEAR));

    WorldMapScriptEventManager::AddEnteranceEvent(EEnteranceEvent::STAGE_FAILED);
    Scripts().StartRoutine(Scripts().StartEnteranceEvent());
    EXPECT_FALSE(WorldMapScriptEventManager::HasEnteranceEvent(EEnteranceEvent::STAGE_FAILED));
    EXPECT_EQ(Played(), "hello");
}

TEST_F(MapScripts, ScriptsAskAboutTheMap) {
    Settle("NPC_TAMSIN", "30,33");
    OpenMap({{"ask", "local at = statics.GetCharacterCurrentPosById('NPC_TAMSIN') "
                     "cue(('%d,%d %s %s %s'):format(at.x, at.y, statics.CheckActorEnabled('NPC_TAMSIN'), "
                     "statics.CheckActorEnabled('NPC_FERROW'), statics.GetObjectAnimationName('DOOR')))"}});
    map->ObjectManager()->CreateObject("DOOR", "Complete_1", 0, {}, WorldObject::EBuildingCreationType::SYNC);
    Play("ask");
    EXPECT_EQ(Played(), "30,33 true false Complete_1");
}
