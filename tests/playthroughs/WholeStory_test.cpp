/*
 * Plays the missions of the worlds by taps and compares the town on the map with written lists and
 * with what a new start shows. Stars come first, through requests to the server, so that no stage
 * has to be played for them. PlayUntil then runs the journey frame by frame, skipping the time
 * that missions take, until a condition holds. Town turns the map into lines of text for all the
 * comparisons. A second fixture goes on into the next chapter without a server and then connects
 * again.
 */
#include <gmock/gmock.h>

#include "WrittenDown.h"
#include "core/routines/WaitForAnswer.h"
#include "data/model/records/world/MissionStat.h"
#include "data/statics/Statics.h"
#include "data/statics/world/Character.h"
#include "data/statics/world/WorldStructure.h"
#include "engine/Input.h"
#include "engine/motion/Skeleton.h"
#include "engine/platform/Device.h"
#include "engine/values/Text.h"
#include "localserver/Downloads.h"
#include "localserver/Tables.h"
#include "playthroughs/InPlainSight.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "tools/journey/Journey.h"
#include "world/OnTheMap.h"
#include "world/WorldMapWeatherManager.h"
#include "world/characters/CharacterManager.h"
#include "world/characters/CharacterObject.h"
#include "world/objects/WorldObjectManager.h"
#include "world/script/MissionScriptEventManager.h"

namespace {

using testing::IsSupersetOf;

// The game's own missions and scripts, played by the journey's taps. The parameter turns fast forward on.
// PICTURES=FOLDER films it.
class WholeStory : public FromTitle, public testing::WithParamInterface<bool> {
protected:
    // Seconds. The 4000 frames of PlayUntil are thus at most 400 seconds of play, besides the time
    // it skips.
    static constexpr double LONG_FRAME = 0.1;

    // The chosen world is static and would otherwise be carried into the next test.
    ~WholeStory() override { GameConfig::ResetWorldInfo(); }

    void StartWithStars() {
        if (WantsPictures()) OpenWindow();
        ServeTable("permanent_event", "[]");  // a feast would bring its weather
        StartGame();
        // One star for each stage: if the missions cost 30, stages 1 to 30 are cleared and 31 is
        // next. The count is taken before the loop and so gives exactly what all missions need.
        const int stars = StarsLeft();
        for (int stage = 1; stage <= stars; ++stage) {
            const OfflineValidationDataManager::OneChange change;
            Server::Instance().stage_attr_set({}, stage, Json::Object().Set("star_cnt", 1), true);
            Server::Instance().stage_info_set({}, stage + 1, 1, false, true);
            Server::Instance().stage_reward_clear({}, stage, "normal", false, true);
        }
        // The stars were given behind the running game's back, so it starts again from what is
        // stored.
        KillAndStartAgain();
    }
    // Nothing is asked to save first, so a test sees only what had been stored by itself.
    void KillAndStartAgain() { StartGame(); }

    static bool IsDone(const std::string& id) { return ServerDatas::MissionStat::CheckMissionClearState(id); }
    // A mission that nobody has begun may have no state at all, which counts as not under way.
    static bool IsUnderWay(const std::string& id) {
        const auto state = ServerModel::Instance().mission_stat_set.Get(id);
        return state && state->playingTimeMission();
    }

    // What the missions of all worlds cost that nobody has begun yet
    static int StarsLeft() {
        // Read once for all tests in the process, since only the state of the missions changes and
        // not their table.
        static const Json MISSIONS = Local::Tables(Local::Downloads(), {}).Rows("mission");
        int stars = 0;
        for (const Json mission : MISSIONS.Items())
            if (const std::string id = mission["id"].AsText(); !IsDone(id) && !IsUnderWay(id))
                stars += mission["star"].AsInt();
        return stars;
    }

    bool PlayUntil(const std::function<bool()>& isThere) {
        const Ref<GameObject> journey(Journey::Begin(ServerModel::Instance().currentStage() + 1).gameObject);
        for (int frame = 0; frame < 4000 && !isThere(); ++frame) {
            auto& story = MissionScriptEventManager::Instance();
            if (story.playingEvent() && story.IsFastForward() != GetParam()) story.SetFastFoward(GetParam());
            // Moves the clock to the end of each mission that takes time. Ten minutes would
            // otherwise need 6000 frames of 0.1 seconds, more than the loop allows. The server's
            // time is read anew for each mission, so a jump made for one shortens the wait for the
            // next.
            for (const auto& [id, state] : ServerModel::Instance().mission_stat_set)
                if (const TimeSpan left = state->complete_tm - ServerModel::Instance().serverTime();
                    state->playingTimeMission() && left > TimeSpan())
                    Later(left);
            Frames(1, LONG_FRAME);
            _inPlainSight.ExpectAfterEachMission();
            // Every 15th frame is a picture for each 1.5 seconds of play.
            if (frame % 15 == 0 && std::getenv("PICTURES"))
                Screen::SavePicture(Text::Format("{0}/{1:000}.png", std::getenv("PICTURES"), ++_pictures));
        }
        // The journey would go on tapping in the frames of later steps.
        GameObject::Destroy(journey);
        Input::Release(Input::MOUSE);  // it may have ended in the middle of a tap
        // Asked once more after the loop, so that arriving in the very last frame still counts.
        if (!isThere()) ADD_FAILURE() << Sight::Describe();
        return isThere();
    }

    // Whatever opens by itself is closed on the way.
    static bool ChoosesWorld(const std::string& id) {
        // Thirty rounds of 10 frames, or 30 seconds, unless the loading screen comes first.
        for (int tap = 0; tap < 30 && !LoadingManager::Instance().IsShowing(); ++tap) {
            Frames(10, LONG_FRAME);
            if (const auto point = Sight::Find(Sight::Buttons(), id + " BTN_close BTN_changeWorld")) Tap(*point);
        }
        return Reaches("WorldMap") && NameOf(GameConfig::GetWorldInfo()) == id;
    }

    // What stands on the map, and who is there. A tap may have toggled the fountain, which is not saved.
    static std::vector<std::string> Town() {
        // The weather comes first, then objects and characters in the order of their tables. "T_"
        // is dropped from an animation, so T_Work_1 and Work_1 both give a line like "MILL
        // Work_1". A character with a fixed status reads "CHAR_TOBBLE stays spoon".
        const auto map = WorldMapManager::Instance();
        std::vector<std::string> town{map->WeatherManager()->GetWeather()};
        for (const auto& [id, row] : Statics::Instance().world_structure)
            if (const auto object = map->ObjectManager()->GetObject(id))
                town.push_back(id + " " + Text::Replace(object->CurrentAniId(), "T_", ""));
        for (const auto& [id, row] : Statics::Instance().character)
            if (const auto one = map->CharacterManager()->GetCharacter(id); one && one->IsEnable())
                town.push_back(id + (one->fixedStatus ? " stays " : " ") + one->CharacterSpine()->Skin());
        return town;
    }
    // Objects in Idle_1 are left out, which keeps the written lists short. The checks after a kill
    // use the whole Town instead.
    static std::vector<std::string> Changes() {
        auto town = Town();
        std::erase_if(town, [](const std::string& thing) { return thing.ends_with(" Idle_1"); });
        return town;
    }
    // Both speeds are held against the same file, so fast forward must leave the same town as
    // normal play.
    static void ExpectTown(const char* name) {
        ExpectWrittenDown(Text::Format("tests/playthroughs/towns/{0}.txt", name), Text::Join(Changes(), "\n") + "\n",
                          "TOWNS=keep ./test playthroughs");
    }
    // The list is made before the restart. It may also be of an earlier moment than the kill, as
    // at the roof below.
    void ExpectAKillLeaves(const std::vector<std::string>& town) {
        KillAndStartAgain();
        EXPECT_THAT(Town(), testing::UnorderedElementsAreArray(town));
        // As many stars were given as all missions cost, so those in hand must equal the cost of
        // what is not begun. With 30 given and 12 spent, 18 must be left on both sides. A star
        // paid twice or given back by the kill would show here.
        EXPECT_EQ(Standing::Now().stars, StarsLeft());
    }

private:
    InPlainSight _inPlainSight;
    int _pictures = 0;
};

TEST_P(WholeStory, LeavesTheSameWorldsAtAnySpeedAndAfterAKill) {
    StartWithStars();
    ASSERT_TRUE(PlayUntil([] { return IsDone("AREA01_DOOR"); }));
    const auto beforeTheRoof = Town();
    // An open skin selection already changes what the map shows, but nothing has been chosen yet.
    // So a kill at this point must bring back the town from before it.
    ASSERT_TRUE(PlayUntil([] { return WorldMapManager::Instance()->IsSkinSelectionActive(); }));
    ASSERT_NE(Town(), beforeTheRoof);
    ExpectAKillLeaves(beforeTheRoof);

    ASSERT_TRUE(PlayUntil([] { return IsUnderWay("AREA02_MILL"); }));
    EXPECT_THAT(Town(), IsSupersetOf({"MILL Work_1", "CHAR_TOBBLE stays spoon"}));
    ExpectAKillLeaves(Town());

    ASSERT_TRUE(PlayUntil([] { return IsDone("AREA02_FINISHED"); }));
    ExpectTown("saffron_quay");
    ExpectAKillLeaves(Town());

    const int cash = Standing::Now().cash;
    ASSERT_TRUE(PlayUntil([] { return IsDone("HILL_FINISHED"); }));
    ExpectTown("orchard_hill");
    ExpectAKillLeaves(Town());
    // Read after the kill above, so the 1100 must have been stored, and paid only once.
    EXPECT_EQ(Standing::Now().cash, cash + 100 + 1000);

    // Going back must show the first world as it was left, while the chapter stays the second.
    ASSERT_TRUE(ChoosesWorld("world_1"));
    ExpectTown("saffron_quay");
    EXPECT_EQ(ServerModel::Instance().currentEpisode(), 2);
}

class StoryWithoutNetwork : public WholeStory {
protected:
    // As the support staff do it.
    void GoToJustBefore(const std::string& mission) {
        const WaitForAnswer isReset;
        MissionScriptEventManager::Instance().GotoMissionReady(isReset.Receiver(), mission, true);
        // The restart waits for the yes, or it could come before the missions have been reset.
        EXPECT_TRUE(WaitUntil([&] { return isReset.IsYes(); }));
        KillAndStartAgain();
    }
    // Until the server has answered, currentEpisode would only be what the game holds by itself.
    // The optional tells no answer yet from a refusal.
    int ChapterOnServer() {
        std::optional<bool> answer;
        Server::Instance().wepisode([&](bool isSuccess) { answer = isSuccess; }, false);
        EXPECT_TRUE(WaitUntil([&] { return answer.has_value(); }));
        return ServerModel::Instance().currentEpisode();
    }
};

TEST_P(StoryWithoutNetwork, GoesOnIntoTheNextChapter) {
    StartWithStars();
    GoToJustBefore("AREA01_ABORTWORK_FINISHED");
    // The server goes as well as the network status, so no request can reach it by any way.
    gameServer.reset();
    Device::SetNetworkStatus("NOT_CONNECTED");
    ASSERT_TRUE(PlayUntil([] { return IsDone("AREA02_INTRO"); }));
    EXPECT_EQ(ServerModel::Instance().currentEpisode(), 2);

    // Started again while still offline, so the chapter can only come from the device.
    KillAndStartAgain();
    EXPECT_EQ(ServerModel::Instance().currentEpisode(), 2);
    ASSERT_TRUE(PlayUntil([] { return IsDone("AREA02_PATH"); }));

    Device::SetNetworkStatus("WIFI");
    RestartServer();
    KillAndStartAgain();
    // The server was away when the chapter changed, so it must have learned of it from the game
    // since then.
    EXPECT_EQ(ChapterOnServer(), 2);
    EXPECT_TRUE(IsDone("AREA02_PATH"));
}

INSTANTIATE_TEST_SUITE_P(FastForward, StoryWithoutNetwork, testing::Values(true));
INSTANTIATE_TEST_SUITE_P(FastForward, WholeStory, testing::Bool(), testing::PrintToStringParamName());

}  // namespace
