#include <gmock/gmock.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <memory>
#include <set>

#include "core/GameConfig.h"
#include "core/routines/WaitForAnswer.h"
#include "data/statics/Statics.h"
#include "data/statics/world/WorldStructure.h"
#include "engine/objects/Scene.h"
#include "engine/sound/AudioSource.h"
#include "engine/values/Text.h"
#include "playthroughs/InPlainSight.h"
#include "server/Server.h"
#include "tools/journey/Sight.h"
#include "world/OnTheMap.h"
#include "world/TilePlaces.h"
#include "world/WorldMapManager.h"
#include "world/camera/WorldCameraController.h"
#include "world/characters/CharacterManager.h"
#include "world/characters/CharacterObject.h"
#include "world/map/BaseMapObjectData.h"
#include "world/objects/WorldObject.h"
#include "world/objects/WorldObjectManager.h"
#include "world/script/MissionScriptEventManager.h"
#include "world/script/WorldMapScriptEventManager.h"
#include "world/touch/WorldTouchController.h"

namespace {

// The small scenes of all worlds, as each mission finds them. To film some, with whoever stands beside the thing:
//
//   export SDL_VIDEODRIVER=dummy PICTURES=FOLDER SCENE=boat_tap WHO=TOBBLE LANGUAGE=ko
//   build/test/tests --gtest_filter='*SmallScenes*/AREA02_LIGHT'
//
// SCENE is a part of the names, WHO of an id or ALL. Without LANGUAGE they speak English, and ZOOM=0 shows them from
// near by.
class SmallScenes : public OnTheMap, public testing::WithParamInterface<const char*> {
protected:
    static constexpr double LONG_FRAME = 0.1;
    static constexpr const char *LAST_OF_HILL = "HILL_FINISHED", *AFTER_ALL = "HILL_AFTER_ALL";
    static constexpr const char* FRIENDS[] = {"PIBBO", "TOBBLE", "QUENBY", "ALL"};

    SmallScenes() {
        serverOptions.tables.Remove("mission");
        RestartServer();
        if (Given("LANGUAGE") == "ko") UseDeviceLanguage("ko_KR");
    }

    static std::string Given(const char* name) {
        const char* given = std::getenv(name);
        return given ? given : "";
    }

    // The town as a player finds it who hasn't begun that mission yet.
    void ArriveBefore(const std::string& mission) {
        constexpr const char* LAST_OF_QUAY = "AREA02_FINISHED";
        HavePlayed(12, FIRST_MISSION);
        StartGame();
        if (const auto world = WorldOf(mission); world != GameConfig::world_1) {
            GoToJustBefore(LAST_OF_QUAY);
            Server::Instance().mission_clear({}, LAST_OF_QUAY, false, false);
            GameConfig::SetWorldMapInfo(world, {});
            Wait(1);
            StartGame();
        }
        GoToJustBefore(mission == AFTER_ALL ? LAST_OF_HILL : mission);
        if (mission == AFTER_ALL) Server::Instance().mission_clear({}, LAST_OF_HILL, false, false);
        if (WantsPictures()) OpenWindow();
        StartGame();
        ASSERT_TRUE(WaitUntil([] {
            if (const auto next = Sight::Find(Sight::Buttons(), "BTN_next")) Tap(*next);
            return IsLive() && Sight::TopPopup().empty();
        })) << Sight::Describe();
    }
    static GameConfig::EWorldInfo WorldOf(const std::string& mission) {
        if (mission.starts_with("HILL_")) return GameConfig::world_2;
        if (mission.starts_with("SANDBAR_")) return GameConfig::summer_19;
        return mission.starts_with("WOOD_") ? GameConfig::halloween_19 : GameConfig::world_1;
    }
    static void GoToJustBefore(const std::string& mission) {
        const WaitForAnswer isReset;
        MissionScriptEventManager::Instance().GotoMissionReady(isReset.Receiver(), mission, true);
        ASSERT_TRUE(WaitUntil([&] { return isReset.IsYes(); })) << mission;
    }

    // Things where the friends play a scene by themselves in their present state, by its name
    static std::map<std::string, Ref<WorldObject>> Stages() {
        std::map<std::string, Ref<WorldObject>> stages;
        for (const auto& [id, object] : WorldMapManager::Instance()->ObjectManager()->ObjectList())
            if (object && object->gameObject->IsActiveSelf() && object->Opened() &&
                object->CheckPlayingInterableAnimation() && object->GetTargetCharacterType() == ECharacterType::PC)
                stages.emplace(object->GetCurrentScriptName(), object);
        return stages;
    }

    // Only this friend is there, beside the thing. Or all are, where the story has left them.
    static bool Invite(const std::string& who, const WorldObject& thing) {
        bool isThere = false;
        for (const auto& [id, one] : WorldMapManager::Instance()->CharacterManager()->CharacterObjectList()) {
            if (!id.starts_with("CHAR_") || !one || one->fixedStatus) continue;
            const bool isInvited = who == "ALL" || Text::Contains(id, who);
            one->SetActive(isInvited);
            one->SetCurrentAlpha(isInvited);
            if (!isInvited) continue;
            if (who != "ALL")
                one->SetTo(ExtensionMethod::ConvertToIsoPosition(thing.MapObjectData()->DestPosition), {});
            isThere = true;
        }
        if (who == "ALL") {
            WorldMapManager::Instance()->ResetCharacters();
            Wait(0.5);  // they fade in
        }
        return isThere;
    }

    // How many frames it took
    static int Play(const std::string& scene, const std::string& who, const WorldObject& thing, int mostFrames) {
        const Vector3 middle = thing.CameraPivotPos();
        WorldCameraController::Instance()->SetCameraPosition(middle.x, middle.y);
        if (const std::string zoom = Given("ZOOM"); !zoom.empty())
            WorldCameraController::Instance()->DoZoom(0, std::stof(zoom), EEase::LINEAR, {});
        const auto hasEnded = std::make_shared<bool>();
        WorldMapManager::Instance()->ScriptEventManager()->PlayScriptForce([=](bool) { *hasEnded = true; }, scene,
                                                                           false, true, true);
        int frame = 0;
        for (; frame < mostFrames && !*hasEnded; ++frame) {
            if (WantsPictures() && frame % 3 == 0) Picture(Text::Format("{0}_{1}_{2:000}", scene, who, frame));
            Frames(1, LONG_FRAME);
        }
        return frame;
    }

    // Figures, effects, bubbles and sounds
    static std::multiset<std::string> Things() {
        std::multiset<std::string> things;
        for (const auto& root : Scene::Active().Roots()) things.insert(root->name);
        for (const auto& source : GameObject::FindComponents<AudioSource>())
            if (source->IsPlaying()) things.insert(source->gameObject->name);
        return things;
    }

    static void ExpectNothingOf(const std::string& scene, const std::multiset<std::string>& before) {
        const auto& people = WorldMapManager::Instance()->CharacterManager()->CharacterObjectList();
        const auto restless = [&people] {
            std::string who;
            for (const auto& [id, one] : people)
                if (id.starts_with("CHAR_") && one->IsEnable() && !one->fixedStatus &&
                    !one->currentAnimationName().starts_with("idle"))
                    who += id + " " + one->currentAnimationName() + " ";
            return who;
        };
        const auto isTidy = [&before] { return std::ranges::includes(before, Things()); };
        WaitUntil([&] { return restless().empty() && isTidy(); }, 3);  // a short sound rings out
        EXPECT_EQ(restless(), "") << scene;
        EXPECT_TRUE(isTidy()) << scene << testing::PrintToString(Things());
        InPlainSight::Expect(scene);
    }
};

// Once to its end, and once cut off after some seconds, as a popup or a mission does it.
TEST_P(SmallScenes, LeaveNothingWheneverTheyEnd) {
    ArriveBefore(GetParam());
    const auto scripts = WorldMapManager::Instance()->ScriptEventManager();
    scripts->StopIdleEvent();
    Wait(1);
    const auto before = Things();
    for (const auto& [scene, thing] : Stages()) {
        if (!Text::Contains(scene, Given("SCENE"))) continue;
        for (const std::string who : FRIENDS) {
            if (!Text::Contains(who, Given("WHO")) || !Invite(who, *thing)) continue;
            const int frames = Play(scene, who, *thing, 200);
            EXPECT_LT(frames, 200) << scene << " has no end";
            ExpectNothingOf(scene, before);
            if (!WantsPictures()) {
                for (const int share : {4, 2}) {
                    Play(scene, who, *thing, frames / share);
                    scripts->StopIdleEvent();
                    ExpectNothingOf(scene + " that was cut off", before);
                }
            }
        }
    }
}

INSTANTIATE_TEST_SUITE_P(Before, SmallScenes,
                         testing::Values("AREA01_DOOR", "AREA01_TEAROOM", "AREA02_PATH", "AREA02_MILL", "AREA02_LIGHT",
                                         "AREA02_FINISHED", "HILL_PATH", "HILL_KITCHEN", "HILL_LADDERS", "HILL_BENCH",
                                         "HILL_LAMPS", "HILL_STALL", "HILL_FINISHED", "HILL_AFTER_ALL", "SANDBAR_STALL",
                                         "SANDBAR_FRAME", "WOOD_LANTERNS", "WOOD_GATE", "WOOD_CHAIR"),
                         [](const auto& info) { return std::string(info.param); });

// The player has just arrived, so everybody stands where the story has left them: far away, or in each other's way.
using FirstTap = SmallScenes;
TEST_P(FirstTap, BringsSomebody) {
    const auto words = Text::Split(GetParam(), ' ');  // the next mission, and things to tap
    ArriveBefore(words[0]);
    const auto scripts = WorldMapManager::Instance()->ScriptEventManager();
    const auto hasCome = [] {
        for (const auto& [id, one] : WorldMapManager::Instance()->CharacterManager()->CharacterObjectList())
            if (id.starts_with("CHAR_") && !one->currentAnimationName().starts_with("idle")) return true;
        return false;
    };
    for (std::size_t i = 1; i < words.size(); ++i) {
        const Vector3 middle = Stages().at(words[i])->CameraPivotPos();
        WorldCameraController::Instance()->SetCameraPosition(middle.x, middle.y);
        scripts->StopIdleEvent();
        Wait(0.5);  // they fade in
        scripts->PlayObjectClickEvent(words[i]);
        EXPECT_TRUE(WaitUntil(hasCome, 3)) << words[i];
    }
}

INSTANTIATE_TEST_SUITE_P(Before, FirstTap,
                         testing::Values("AREA01_TEAROOM bakery_tap", "AREA02_LIGHT tearoom_tap",
                                         "HILL_FINISHED hill_crate_tap hill_stall_tap", "WOOD_CHAIR wood_table_tap"),
                         [](const auto& info) { return Text::Split(info.param, ' ')[0]; });

}  // namespace
