#include "data/model/records/UserAttr.h"
#include "data/model/records/world/MissionStat.h"
#include "data/statics/Statics.h"
#include "data/statics/rewards/SkinCollectReward.h"
#include "data/statics/world/EventMission.h"
#include "data/statics/world/WorldStructure.h"
#include "engine/platform/Device.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "events/mission_event/MissionEvent.h"
#include "localserver/Goods.h"
#include "playthroughs/InPlainSight.h"
#include "tools/journey/Sight.h"
#include "ui/popup/PopupManager.h"
#include "world/OnTheMap.h"
#include "world/objects/WorldObjectManager.h"
#include "world/script/MissionScriptEventManager.h"

namespace {

using ServerStatics::EventMission;

// The world of an event as a player goes through it, from the invitation to the greeting of the next round.
// PICTURES=FOLDER films it, and STORY=WORD only the pictures whose names begin so.
class EventWorld : public OnTheMap, public testing::WithParamInterface<GameConfig::EWorldInfo> {
protected:
    static constexpr double LONG_FRAME = 0.1;
    static constexpr int FIRST_STAGE = 14, ROUND = 1, FRAMES_BETWEEN_TAPS = 7;

    EventWorld() : world(NameOf(GetParam())) {
        ServeRound("2026-01-01", "2026-01-09");
        ServeRows("mission", R"([{"id": "AREA01_ABORTWORK_BROKENWOOD", "prev": "null"},
                                 {"id": "AREA01_ABORTWORK_PICTURESUGGEST", "prev": "AREA01_ABORTWORK_BROKENWOOD"},
                                 {"id": "AREA02_LIGHT", "prev": "AREA02_MILL"}])",
                  R"({"world_id": "world_1", "type": 1, "area": 1})");
        ServeRows("minimap",
                  Text::Format(R"([{{"id": 1, "order": 1, "type": 1, "world_id": "world_1"}},
            {{"id": 2, "order": 2, "type": 2, "world_id": "{0}", "title": "WORLD_NAME_{1}", "main_icon": "card_{0}",
              "start": "2026-01-01 00:00:00", "end": "2026-01-09 00:00:00"}}])",
                               world, Text::ToUpper(world)),
                  R"({"min_version": "0.0.0", "accessible_version": "0.0.0", "title": "WORLD_NAME_1",
                      "main_icon": "card_world_1"})");
    }
    void ServeRound(const std::string& start, const std::string& end) {
        ServeEvents(Text::Format(
            R"([{{"id": {0}, "event_id": {0}, "subevent_id": {1}, "start_date": "{2}", "end_date": "{3}"}}])",
            int(GetParam()), ROUND, start, end));
    }
    EventHelper::MissionEvent& Event() const {
        return static_cast<EventHelper::MissionEvent&>(*EventHelper::GetEventBaseByEventId(GetParam()));
    }

    void TellToItsEnd(bool hasMetPipwick);

    // Taps what leads on, as a player would who wants to see all of it.
    void PlayUntil(const std::string& part, const std::function<bool()>& isThere) {
        const char* wanted = std::getenv("STORY");
        const bool isFilmed = WantsPictures() && (!wanted || part.starts_with(wanted));
        for (int frame = 0; frame < 6000 && !isThere(); ++frame) {
            auto& story = MissionScriptEventManager::Instance();
            if (story.playingEvent() && story.IsFastForward() == isFilmed) story.SetFastFoward(!isFilmed);
            Frames(1, LONG_FRAME);
            _inPlainSight.ExpectAfterEachMission();
            if (frame % FRAMES_BETWEEN_TAPS == 0) TapOn();
            if (isFilmed && frame % 12 == 0) Picture(Text::Format("{0}_{1:0000}", part, frame));
        }
        ASSERT_TRUE(isThere()) << part << ": " << Sight::Describe();
    }
    void TapOn() const {
        const bool isThere = GameConfig::GetWorldInfo() == GetParam();
        std::string ways = "BTN_missionStart BTN_ok BTN_yes BTN_confirm BTN_skip ";
        if (Sight::TopPopup() == "PopupInGameStart") ways = "BTN_close ";
        const auto buttons = Sight::Buttons();
        if (const auto point = Sight::Find(buttons, ways + (isThere ? banner : world + " BTN_changeWorld")))
            Tap(*point);
        else if (!Sight::TopPopup().empty() || MissionScriptEventManager::Instance().playingEvent())
            Tap({float(Screen::Width()) / 2, float(Screen::Height()) / 2});
    }

    int PriceOfAll() const {
        int price = 0;
        for (const auto& [id, mission] : Statics::Instance().event_mission)
            if (mission->event_id == GetParam()) price += mission->price;
        return price;
    }
    // From its missions, and from the steps of the popup's gauge.
    int CashForAll() const {
        int cash = 0;
        const auto count = [&](const std::string& reward) {
            for (const Local::Goods& goods : Local::Goods::Parse(reward))
                if (goods.type == Local::Goods::CASH) cash += int(goods.count);
        };
        for (const auto& [id, mission] : Statics::Instance().event_mission)
            if (mission->event_id == GetParam()) count(mission->item_ids);
        for (const auto& [id, step] : Statics::Instance().skin_collect_reward)
            if (step->event_id == GetParam() && step->index != "final") count(step->item_ids);
        return cash;
    }
    static std::vector<std::string> Town() {
        std::vector<std::string> town;
        for (const auto& [id, row] : Statics::Instance().world_structure)
            if (const auto object = WorldMapManager::Instance()->ObjectManager()->GetObject(id))
                town.push_back(id + " " + object->CurrentAniId());
        return town;
    }

    const std::string world;
    const std::string banner = GetParam() == GameConfig::summer_19 ? "Summer19Banner" : "Halloween19Banner";

private:
    InPlainSight _inPlainSight;
};

void EventWorld::TellToItsEnd(bool hasMetPipwick) {
    if (WantsPictures()) OpenWindow();
    Approach(FIRST_STAGE);
    Server::Instance().mission_clear({}, "AREA01_ABORTWORK_PICTURESUGGEST", false, false);
    if (hasMetPipwick) Server::Instance().mission_clear({}, "AREA02_LIGHT", false, false);
    StartGame();
    PlayUntil("invitation", [] { return GameConfig::GetWorldInfo() == GetParam(); });
    PlayUntil("arrival", [this] { return EventMission::CheckAttendOnce(world) && IsLive(); });

    Event().SetBackupData(ROUND, PriceOfAll());
    const int cash = ServerModel::Instance().user_attr->cash;
    PlayUntil("missions",
              [this] { return Event().TotalScore() == 0 && !MissionScriptEventManager::Instance().playingEvent(); });
    EXPECT_FALSE(EventMission::IsAllClear(GetParam()));
    StartGame();  // in the middle of the rewards
    PlayUntil("last_scene", [] { return EventMission::IsAllClear(GetParam()) && IsLive(); });
    EXPECT_EQ(ServerModel::Instance().user_attr->cash, cash + CashForAll());
    const auto town = Town();
    for (const std::string& thing : town) EXPECT_FALSE(thing.ends_with("Idle_1")) << thing;

    ServeRound("2026-01-20", "2026-01-29");
    Later(TimeSpan::FromHours(24 * 17));
    StartGame();
    PlayUntil("return", IsLive);
    InPlainSight::Expect("the greeting");
    EXPECT_EQ(Town(), town);
    LoadingManager::Instance().MoveWorld(LoadingManager::ESceneType::world_1);
    ASSERT_TRUE(WaitUntil([] { return GameConfig::GetWorldInfo() == GameConfig::world_1 && IsLive(); }));
}

TEST_P(EventWorld, IsToldToItsEndAndStaysFinished) { TellToItsEnd(false); }

using EventWorldWithPipwick = EventWorld;
TEST_P(EventWorldWithPipwick, IsToldToItsEndAndStaysFinished) { TellToItsEnd(true); }

// The line may be gone when the ride is to begin.
TEST_P(EventWorld, WhoeverCannotRideHasTheTown) {
    Approach(FIRST_STAGE);
    Server::Instance().mission_clear({}, "AREA01_ABORTWORK_PICTURESUGGEST", false, false);
    StartGame();
    PlayUntil("invitation",
              [] { return Sight::TopPopup() == "PopupChangeWorld" || Sight::TopPopup() == "PopupHalloween19Intro"; });
    Wait(2);
    Device::SetNetworkStatus("NOT_CONNECTED");
    PopupManager::Instance().OnAndroidBackButton();
    EXPECT_TRUE(WaitUntil([] { return IsLive() && PopupManager::Instance().hasNoPopup(); }));
    EXPECT_FALSE(WorldMapManager::Instance()->IsReservedClickBanner());
}

const auto WORLDS = testing::Values(GameConfig::summer_19, GameConfig::halloween_19);
const auto NAME_OF_WORLD = [](const auto& info) { return std::string(NameOf(info.param)); };
INSTANTIATE_TEST_SUITE_P(Each, EventWorld, WORLDS, NAME_OF_WORLD);
INSTANTIATE_TEST_SUITE_P(Rarely, EventWorldWithPipwick, WORLDS, NAME_OF_WORLD);

}  // namespace
