/*
 * Plays each seasonal event through on the world map, from its introduction to the last look of
 * its tree and on to the time after it. The fixture serves the event, mission and step tables,
 * which have to be in place before StartGame; PlayUntil then steps frames and taps buttons until a
 * condition holds. The test chains these parts in one run, so each begins with the state the one
 * before has left. Results are read from the player's records as well as from the map: weather,
 * start button and the layer the tree shows.
 */
#include "assets/loaders/BundleAsset.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/world/StructureSkins.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "engine/drawing/Sprite.h"
#include "engine/platform/Device.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "events/skin_collect/SkinCollect.h"
#include "tools/journey/Sight.h"
#include "ui/popup/PopupManager.h"
#include "world/OnTheMap.h"
#include "world/WorldMapWeatherManager.h"
#include "world/hud/WorldMapUI.h"
#include "world/objects/WorldObjectManager.h"
#include "world/script/MissionScriptEventManager.h"

namespace {

using EventHelper::SkinCollect;
using StartSkin = WorldMapUI::E_START_BT_SKIN;

// One run of the story. The defaults describe an event that changes neither the weather nor the
// start button.
struct FeastDay {
    const char* name;
    int id;
    const char* lastLook;  // of Saffron Quay, or the dearest
    std::string weather = "fine";
    StartSkin startButton = StartSkin::NORMAL;
    bool isOnTheHill = false;  // in the second town

    // The same id serves as the key of the owned looks and as the name of the object on the map,
    // so TreeWears and ShownLayer speak of one tree.
    const char* Tree() const { return isOnTheHill ? "AEA04_TAMSINHOUSE_TREE_01" : "EVENT01_AREA01_HELLOWEEN_BIGTREE"; }

    // GoogleTest prints parameters with this operator, so a failure names the event.
    friend std::ostream& operator<<(std::ostream& out, const FeastDay& feast) { return out << feast.name; }
};

// A feast as a player goes through it, from its letter to its last look, with taps alone. PICTURES=FOLDER films it.
class FeastStory : public OnTheMap, public testing::WithParamInterface<FeastDay> {
protected:
    static constexpr int ROUND = 7, ENOUGH = 1000;

    FeastStory() {
        if (WantsPictures()) OpenWindow();
        ServeRound("2026-01-01", "2026-01-09");
        // The missions form a chain through prev. The last argument holds the fields the rows have
        // in common; HILL_KITCHEN names its own world, as it belongs to the second town.
        ServeRows("mission", R"([{"id": "AREA01_ABORTWORK_BROKENWOOD", "prev": "null"},
                                 {"id": "AREA01_PAVING", "prev": "AREA01_ABORTWORK_BROKENWOOD"},
                                 {"id": "HILL_KITCHEN", "prev": "AREA01_PAVING", "world_id": "world_2"}])",
                  R"({"world_id": "world_1", "type": 1, "area": 1})");
        // Step 1 costs 1 and step 2 costs 2, so ENOUGH covers both. The second one gives the tree
        // look that the Valentine run waits for.
        Json steps = Json::Array();
        for (int place = 1; place <= 2; ++place)
            steps.Add(Json::Object()
                          .Set("id", place)
                          .Set("race_id", ROUND)
                          .Set("index", Text::Format("step_{0}", place))
                          .Set("price", place)
                          .Set("item_ids", place == 1 ? "1:0:20" : "EVENT_AREA01_BIGTREE_VALENTINE"));
        ServeTable("valentine", steps.WriteCompact());
    }
    void ServeRound(const std::string& start, const std::string& end) {
        // The script field is put together from the name: Spring gets
        // "spring_town,spring_begin,spring_final_{0}", with the {0} left unfilled, and Wedding
        // gets "wedding_town,wedding_begin,wedding_final". Valentine has fine weather and no final
        // part, so its text is ",valentine_begin"; the comma stays and keeps the begin script in
        // second place.
        const std::string name = Text::ToLower(GetParam().name);
        const std::string town = GetParam().weather == "fine" ? "" : name + "_town";
        const std::string last = name == "wedding"                         ? ",wedding_final"
                                 : name == "spring" || name == "christmas" ? "," + name + "_final_{0}"
                                                                           : "";
        ServeEvents(Json::Array()
                        .Add(Json::Object()
                                 .Set("id", GetParam().id)
                                 .Set("event_id", GetParam().id)
                                 .Set("subevent_id", ROUND)
                                 .Set("lua_script", town + "," + name + "_begin" + last)
                                 .Set("start_date", start)
                                 .Set("end_date", end))
                        .WriteCompact());
    }
    // The cast holds only for ids of SkinCollect events, and the event must already be known, so a
    // new FeastDay has to keep to both.
    static SkinCollect& Feast() {
        return static_cast<SkinCollect&>(*EventHelper::GetEventBaseByEventId(GetParam().id));
    }

    // Taps what leads on, as a player would who wants to see and to have all of it.
    void PlayUntil(const std::string& part, const std::function<bool()>& isThere, const std::string& ways) {
        // At most 5000 frames of 0.1 s are played, with a tap on every seventh. If none of the
        // named buttons is in sight, the middle of the screen is tapped, but only while a popup is
        // open or the map is not live; on the free map such a tap could set off something else.
        for (int frame = 0; frame < 5000 && !isThere(); ++frame) {
            Frames(1, 0.1);
            if (frame % 7 == 0) {
                if (const auto point = Sight::Find(Sight::Buttons(), ways)) Tap(*point);
                else if (!Sight::TopPopup().empty() || !IsLive())
                    Tap({float(Screen::Width()) / 2, float(Screen::Height()) / 2});
            }
            // Pictures fall on frames 5, 19, 33 and so on, five frames after a tap, when its
            // effect can be seen. The "_hill" part keeps the two Christmas runs from sharing file
            // names.
            if (WantsPictures() && frame % 14 == 5)
                Picture(Text::Format("{0}{1}_{2}_{3:0000}", GetParam().name, GetParam().isOnTheHill ? "_hill" : "",
                                     part, frame));
        }
        ASSERT_TRUE(isThere()) << part << ": " << Sight::Describe();
    }
    static bool IsPeaceful() { return IsLive() && PopupManager::Instance().hasNoPopup(); }
    // A tree without a record and one with no look in use read the same here, so a wait for a
    // certain look simply goes on.
    static std::string TreeWears() {
        const auto owned = ServerModel::Instance().structure_skins_set.Get(GetParam().Tree());
        return owned ? owned->usingSkinId().value_or("") : "";
    }
    // While the tree is not on the map this gives -1, which lets PlayUntil ask from the first
    // frame on.
    static int ShownLayer() {
        const auto tree = WorldMapManager::Instance()->ObjectManager()->GetObject(GetParam().Tree());
        return tree ? tree->CurrentLayer() : -1;
    }
    static int LayerOf(const char* look) { return Statics::Instance().world_structure_skin_v2.Get(look)->layer_id; }
    static std::string Weather() { return WorldMapManager::Instance()->WeatherManager()->GetWeather(); }
    static StartSkin StartButton() { return WorldMapManager::Instance()->worldMapUI()->GetStartBtSkinName(); }

    static constexpr const char* LEAVING = "BTN_skip BTN_close BTN_confirm";
    // The space at the end matters: the banner's name is appended directly to this list.
    static constexpr const char* COLLECTING = "BTN_getReward BTN_buy BTN_ok BTN_skip ";
};

TEST_P(FeastStory, GoesFromItsLetterToItsLastLook) {
    const FeastDay& feast = GetParam();
    Approach(16);
    // The mission is cleared on the server before the game starts, so the first load already sees
    // it as done.
    Server::Instance().mission_clear({}, "AREA01_PAVING", false, false);
    StartGame();
    // A quiet map is not enough, as it may be quiet before the introduction has played; the event
    // must also no longer ask for it.
    const auto hasBegun = [] { return IsPeaceful() && !Feast().WorldMapKickCondition_Intro(); };
    PlayUntil("begin", hasBegun, LEAVING);
    if (feast.isOnTheHill) {
        LoadingManager::Instance().MoveWorld(LoadingManager::ESceneType::world_2);
        ASSERT_TRUE(WaitUntil([] { return GameConfig::GetWorldInfo() == GameConfig::world_2; }));
        PlayUntil("hill", hasBegun, LEAVING);
        Server::Instance().mission_clear({}, "HILL_KITCHEN", false, false);
    }
    EXPECT_EQ(Weather(), feast.weather);
    EXPECT_EQ(StartButton(), feast.startButton);
    // Events that count every clear are left out. Halloween's sprite has a name of its own.
    if (Feast().GetFeast().specialBlockType != SkinCollect::EACH_CLEAR) {
        const char* points = feast.id == PermanentEventExtension::HALLOWEEN ? "pumpkin_reward" : "reward_icon";
        EXPECT_TRUE(BundleAsset<Sprite>(Feast().ASSETBUNDLE_KEY(), points)) << "a cleared stage shows it";
    }

    Feast().SetBackupData(ROUND, ENOUGH);
    // All collecting is played with the device reporting no connection, until WIFI is set again
    // before the restart.
    Device::SetNetworkStatus("NOT_CONNECTED");
    const std::string banner = std::string(feast.name) + "Banner";
    // Both the record and the layer shown are awaited, because the record alone would not prove
    // that the tree on the map has changed.
    PlayUntil(
        "collect",
        [&] { return IsPeaceful() && TreeWears() == feast.lastLook && ShownLayer() == LayerOf(feast.lastLook); },
        COLLECTING + banner + " BTN_close");
    EXPECT_FALSE(Feast().IsRewardable(*Feast().PreCheckedEvents.front()));

    Device::SetNetworkStatus("WIFI");
    StartGame();
    // After a restart the look and the weather must come back without any collecting, so only the
    // leaving buttons are offered.
    PlayUntil("again", IsPeaceful, LEAVING);
    EXPECT_EQ(TreeWears(), feast.lastLook);
    EXPECT_EQ(Weather(), feast.weather);
    if (Weather() != "fine") {  // somebody who was last here at another feast
        const auto sky = WorldMapManager::Instance()->WeatherManager();
        // The weather chosen must differ from the event's own: snow is replaced by fog, and fog or
        // flower by snow. The check that follows then has something to put right.
        sky->SetWeather(Weather() == "snow" ? "fog" : "snow", "day", true);
        WorldMapManager::Instance()->StartRoutine(
            Feast().Co_CheckEvent(EventHelper::EventBase::FlowStatus::EssentialCheck, [] { return false; }));
        EXPECT_TRUE(WaitUntil([&] { return Weather() == feast.weather; }, 5));
    }

    // The event is served again with later dates. Eleven days are more than the first round lasts,
    // so that round is over wherever in it the story began; weather and button go back to normal,
    // while the look stays.
    ServeRound("2026-01-20", "2026-01-29");
    Later(TimeSpan::FromHours(24 * 11));
    StartGame();
    PlayUntil("after", IsPeaceful, LEAVING);
    EXPECT_EQ(Weather(), "fine");
    EXPECT_EQ(StartButton(), StartSkin::NORMAL);
    EXPECT_EQ(TreeWears(), feast.lastLook);
}

// Christmas is played in both towns, and GoogleTest wants unique names, so the second run becomes
// ChristmasOnTheHill.
INSTANTIATE_TEST_SUITE_P(
    Each, FeastStory,
    testing::Values(FeastDay{"Spring", 34, "EVENT_AREA01_BIGTREE_SPRING_03", "flower"},
                    FeastDay{"Christmas", 26, "EVENT_AREA01_BIGTREE_03", "snow", StartSkin::CHRISTMAS},
                    FeastDay{"Christmas", 26, "AEA04_TAMSINHOUSE_TREE_01_03", "snow", StartSkin::CHRISTMAS, true},
                    FeastDay{"Halloween", 20, "EVENT_AREA01_BIGTREE_HALLOWEEN_02", "fog", StartSkin::HALLOWEEN},
                    FeastDay{"Valentine", 31, "EVENT_AREA01_BIGTREE_VALENTINE"},
                    FeastDay{"Wedding", 36, "EVENT_AREA01_BIGTREE_WEDDING", "flower"}),
    [](const auto& info) { return info.param.name + std::string(info.param.isOnTheHill ? "OnTheHill" : ""); });

}  // namespace
