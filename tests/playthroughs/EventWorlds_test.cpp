#include "data/model/records/world/StructureStat.h"
#include "data/statics/Statics.h"
#include "data/statics/world/EventMission.h"
#include "data/statics/world/Mission.h"
#include "data/statics/world/WorldStructure.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "tools/journey/Journey.h"
#include "world/OnTheMap.h"
#include "world/objects/WorldObjectManager.h"
#include "world/script/MissionScriptEventManager.h"

namespace {

using ServerStatics::EventMission;
using ServerStatics::Mission;

// The world of an event, from the ride there to its last scene. PICTURES=FOLDER films what STORY=MISSION names, or all.
class EventWorld : public OnTheMap, public testing::WithParamInterface<GameConfig::EWorldInfo> {
protected:
    static constexpr double LONG_FRAME = 0.1;
    static constexpr int ROUND = 1, FRAMES_PER_PICTURE = 15;

    EventWorld() {
        ServeEvents(Text::Format(R"([{{"id": {0}, "event_id": {0}, "subevent_id": {1}}}])", int(GetParam()), ROUND));
    }

    static void Ride(GameConfig::EWorldInfo world) {
        LoadingManager::Instance().MoveWorld(LoadingManager::ESceneType(world));
    }

    // By the journey's taps, until the condition holds.
    void PlayUntil(const std::string& story, const std::function<bool()>& isThere) {
        const char* wanted = std::getenv("STORY");
        const bool isFilmed = WantsPictures() && (!wanted || story == wanted);
        const Ref<GameObject> journey(Journey::Begin(99).gameObject);
        for (int frame = 0; frame < 4000 && !isThere(); ++frame) {
            auto& player = MissionScriptEventManager::Instance();
            if (player.playingEvent() && player.IsFastForward() == isFilmed) player.SetFastFoward(!isFilmed);
            Frames(1, LONG_FRAME);
            if (isFilmed && frame % FRAMES_PER_PICTURE == 0) Picture(Text::Format("{0}_{1:000}", story, frame));
        }
        GameObject::Destroy(journey);
        ASSERT_TRUE(isThere()) << story << ": " << Sight::Describe();
    }

    void Tell(const EventMission& mission) {
        auto& event = *EventHelper::GetEventBaseByEventId(mission.event_id);
        event.SetBackupData(ROUND, mission.price);
        bool isTold = false;
        MissionScriptEventManager::Instance().StartEventMission([&] { isTold = true; }, mission);
        PlayUntil(mission.id, [&] { return isTold; });
        EXPECT_TRUE(mission.IsCleared()) << mission.id;
        EXPECT_EQ(event.GetBackupData(ROUND), 0) << mission.id;
    }

    static std::vector<std::string> Town() {
        std::vector<std::string> town;
        for (const auto& [id, row] : Statics::Instance().world_structure)
            if (const auto object = WorldMapManager::Instance()->ObjectManager()->GetObject(id))
                town.push_back(id + " " + object->CurrentAniId());
        return town;
    }
};

TEST_P(EventWorld, IsToldToItsEndAndStaysFinished) {
    if (WantsPictures()) OpenWindow();
    Arrive();
    const std::string world(NameOf(GetParam()));
    Ride(GetParam());
    PlayUntil("arrival", [&] { return EventMission::CheckAttendOnce(world) && IsLive(); });
    for (const auto& [id, mission] : Statics::Instance().event_mission)
        if (mission->world_id == world && mission->type != Mission::CONNECTION) Tell(*mission);
    EXPECT_TRUE(EventMission::IsAllClear(world));
    for (const std::string& thing : Town()) EXPECT_FALSE(thing.ends_with("Idle_1")) << thing;

    const auto town = Town();
    StartGame();
    ASSERT_TRUE(WaitUntil(IsLive));
    Picture("finished");
    EXPECT_EQ(Town(), town);
    Ride(GameConfig::world_1);
    ASSERT_TRUE(WaitUntil([] { return GameConfig::GetWorldInfo() == GameConfig::world_1 && IsLive(); }));
}

INSTANTIATE_TEST_SUITE_P(Each, EventWorld, testing::Values(GameConfig::summer_19, GameConfig::halloween_19),
                         [](const auto& info) { return std::string(NameOf(info.param)); });

}  // namespace
