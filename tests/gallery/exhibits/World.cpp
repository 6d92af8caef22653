/*
 * Shows the popups of the world map and then a journey through the worlds. The popups can be
 * opened from the map one by one, with fixed missions, speakers and scenes. The journey is one
 * story in steps: the missions of the first world are cleared on the server, the player travels, a
 * film is skipped, the second world is finished, and the list is shown for a third. Its steps rely
 * on the world and the open popups that the step before has left, so they can't be reordered.
 */
#include "app/LoadingManager.h"
#include "core/GameConfig.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserFlag.h"
#include "gallery/Exhibit.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "ui/IndicatorUI.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"
#include "world/WorldMapManager.h"
#include "world/hud/PopupGuide.h"
#include "world/hud/WorldMapUI.h"
#include "world/missions/PopupNormalMissionList.h"
#include "world/missions/PopupNotEnoughNormalJuice.h"
#include "world/missions/PopupTimeMissionInfo.h"
#include "world/skins/SkinSelection.h"
#include "world/talk/PopupCutScene.h"
#include "world/talk/PopupTalkBox.h"
#include "world/talk/PopupWaitForMinute.h"
#include "world/travel/PopupChangeWorld.h"
#include "world/travel/PopupSeasonMove.h"

namespace {

void ShowBars(bool show) { WorldMapManager::Instance()->worldMapUI()->SetWorldMapUI(show, show, false); }
void ListMissions() { WorldMapManager::Instance()->worldMapUI()->ShowNormalMissionList({}, false); }

void VisitBuildingSite() {
    Visitor::Show<PopupTimeMissionInfo>({{PopupTimeMissionInfo::EParam::S_MISSION_ID, "AREA01_TEAROOM"}});
}

void PlayCutScene() {
    using enum PopupCutScene::EParam;
    Visitor::Show<PopupCutScene>({{S_ASSETBUNDLE_PATH, "cut_scenes"}, {S_PREFAB_NAME, "OpeningDay"}});
}

void Talk(const std::string& speaker, const std::string& listener) {
    // Copies both names, because the popup may call this after Talk() has returned. The type is
    // written out so that the parameter holds an OpenedCallback and not a bare lambda.
    const PopupTalkBox::OpenedCallback begin = [=](PopupTalkBox& box) {
        PopupTalkBox::Characters cast;
        // Everyone has to be in the cast before PlayScript() gets it. The speaker alone has a
        // talking pose; the other two begin idle.
        cast.Set(speaker, {speaker, "talk1", true, 0});
        cast.Set("CHAR_PIBBO", {"CHAR_PIBBO", "idle1", false, 5});
        cast.Set(listener, {listener, "idle1", false, 6});
        box.PlayScript(cast, {}, speaker, "", "LEVEL_UP_TUTORIAL_READY_3", "none", 0, 1);
        // The box leaves by itself when the dialogue is over, so the script needs nobody to close
        // it.
        box.OnEndDialogue.Add(box, &PopupTalkBox::Exit);
    };
    Visitor::Show<PopupTalkBox>({{PopupTalkBox::EParam::C_OPENED_CALLBACK, begin}});
}

void Toast() { IndicatorUI::Show(ProjectExtensions::Locale("INDICATOR_MINIMAP_LOW_LEVEL"), {}, 1); }

void ChooseRoof() {
    // The bars make room for the selection and come back in its callback. Without that the
    // exhibits after this one would have a map without bars.
    ShowBars(false);
    GameObject::FindComponent<SkinSelection>(true)->Open(
        "ROOF", 0, [](const std::string&) { ShowBars(true); }, false, std::nullopt);
}

void FinishWorld(const std::vector<const char*>& missions) {
    // The missions are cleared one after the other in the order given, so the vector has to follow
    // the order of the story. The list opens only after the last of them.
    for (const char* mission : missions) Server::Instance().mission_clear({}, mission, false, false);
    ListMissions();
}

void FinishTheQuay() {
    // The episode is set for the first world before its missions are cleared.
    Server::Instance().wepisode_set({}, 2, int(GameConfig::world_1), false);
    FinishWorld({"AREA01_TEAROOM", "AREA01_FOUNTAIN", "AREA01_TERRACE_1", "AREA01_TERRACE_2",
                 "AREA01_ABORTWORK_FINISHED", "AREA02_INTRO", "AREA02_PATH", "AREA02_MILL", "AREA02_LIGHT",
                 "AREA02_FINISHED"});
}

void FinishTheHill() {
    Visitor::Press("FastForward");  // they still tell why they came, which is the first mission
    const auto hasEnded = [] {
        return bool(PopupManager::Instance().GetOpenedPopup(typeid(PopupSubtitleMissionAllClear)));
    };
    // The talk of the intro and its reward take their time, hence a limit of 60. The missions
    // below are cleared only after this popup has come and gone.
    EXPECT_TRUE(Visitor::WaitUntil(hasEnded, 60));
    // At most two popups are closed, and for each there is a wait of up to 4. If none comes in
    // that time the loop ends early; after the second the count stops it before another wait
    // begins.
    for (int left = 0; left < 2 && Visitor::WaitUntil([] { return bool(Visitor::Top()); }, 4); ++left)
        Visitor::Leave(Visitor::Top());  // the reward comes second
    FinishWorld({"HILL_INTRO", "HILL_PATH", "HILL_KITCHEN", "HILL_LADDERS", "HILL_MILL", "HILL_BENCH", "HILL_HIVES",
                 "HILL_LAMPS", "HILL_BOAT", "HILL_STALL", "HILL_CLOTH", "HILL_FINISHED"});
}

void Travel() {
    // The mission list that FinishTheQuay() opened is still on top and is closed before the
    // journey begins.
    Visitor::Leave(Visitor::Top());
    LoadingManager::Instance().MoveWorld(LoadingManager::ESceneType::world_2);
}

// The list speaks of the towns, whose missions are done.
void ListMissionsInTheWood() {
    Visitor::Leave(Visitor::Top());
    const auto world = std::make_shared<ServerDatas::UserFlag>();
    // Flags hold text, so the number of the world is written as a string. It is set in the local
    // model alone, with no call to the server, and has to be there before the list opens.
    world->value = std::to_string(int(GameConfig::halloween_19));
    ServerModel::Instance().user_flag_set.Set("CURRENT_SEASON", world);
    ListMissions();
}

void SkipFilm() {
    Visitor::Press("BTN_skip");
    // The skipped film gives way to the map, and the picture is of the map.
    Visitor::AwaitScene("WorldMap");
}

const bool hasWorld = Exhibit::Add(
    ERoom::MAP, {
                    Exhibit::Popup<PopupNormalMissionList>(ListMissions).After(4),
                    Exhibit::Popup<PopupTimeMissionInfo>(VisitBuildingSite),
                    Exhibit::Popup<PopupNotEnoughNormalJuice>(),
                    Exhibit::Popup<PopupTalkBox>([] { Talk("NPC_TAMSIN", "CHAR_TOBBLE"); }).After(4),
                    Exhibit::Popup<PopupTalkBox>("Tobble", [] { Talk("CHAR_TOBBLE", "NPC_PIPWICK"); }).After(4),
                    Exhibit::Popup<PopupCutScene>(PlayCutScene),
                    Exhibit::Popup<PopupWaitForMinute>().After(1.5),
                    Exhibit::Popup<PopupGuide>([] {
                        Visitor::Show<PopupGuide>({{PopupGuide::EParam::TYPE, 0}});
                    }),
                    Exhibit::Popup<PopupChangeWorld>(),
                    Exhibit::Popup<PopupSeasonMove>(),
                    Exhibit::Panel<SkinSelection>("", ChooseRoof),
                });

// "WorldMap_film" only waits for the scene and lets the film run for 3; the entry after it presses
// the skip button of that same film.
const bool hasJourney =
    Exhibit::Add(ERoom::WORLD, {
                                   Exhibit::View("WorldMap", [] {}),
                                   Exhibit::View("WorldMap_toast", Toast).After(0.8),
                                   Exhibit::View("WorldMap_finished", FinishTheQuay).After(4),
                                   Exhibit::View("WorldMap_travel", Travel).After(1),
                                   Exhibit::View("WorldMap_film", [] { Visitor::AwaitScene("WorldMap"); }).After(3),
                                   Exhibit::View("WorldMap_world_2", SkipFilm).After(7),
                                   Exhibit::View("WorldMap_all_finished", FinishTheHill).After(4),
                                   Exhibit::View("WorldMap_wood_missions", ListMissionsInTheWood).After(4),
                               });

}  // namespace
