/*
 * Puts a player into a tube season on the local server and takes runs from their start to the map.
 * Enter lays out the tables, then signs in, and StartRun relies on the race that this brings. The
 * state is read from two sides: Likes asks the run itself, while LikesOnServer fetches the records
 * anew. EndCard and IsOnTheMap follow a run through its last screens.
 */
#pragma once

#include <string>
#include <string_view>

#include "app/LoadingManager.h"
#include "data/model/records/tube/TubeInfo.h"
#include "data/model/records/tube/TubeUserInfo.h"
#include "engine/Input.h"
#include "events/EventHelper.h"
#include "events/tube/EveryoneTube.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "stage/PlayingBySight.h"
#include "stage/display/InGameUI.h"
#include "stage/items/InGameItemManager.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "stage/tube/InGameEveryoneTubeUI.h"
#include "stage/tube/TubeTables.h"

// A player of the local server in the second day of a tube season, who starts runs, and presses only what they can
// reach.
//
//   Enter("goal box 1");       each level is such a stage; its boxes hold five likes
//   StartRun("tuto");          until the first move
//   ASSERT_TRUE(PlaysUntil([] { return Run().CurrentLevel() == 2; }));
class TubeRun : public PlayingBySight {
protected:
    static constexpr int TURNS = 6;

    void Enter(std::string_view rules,
               std::string_view rewards = R"([{"id": 1, "item_id": 1, "rate": 1, "items": "1:5-5"}])") {
        EnterLevels(TubeTables::Levels(rules), TURNS, rewards);
    }
    void EnterLevels(const std::string& rows, int turns, std::string_view rewards) {
        // The tables and the season are laid out before SignIn, so the player signs in to a season
        // that is already there.
        TubeTables::Use(serverOptions.tables, rows, turns, rewards);
        const DateTime today = DateTime::UtcNow().Date();
        Json season = Json::Parse(R"({"id": 32, "event_id": 32, "subevent_id": 7, "enabled": 1, "market": "google",
            "max_version": "999.0.0", "inc_country": "all", "week_days": "0,1,2,3,4,5,6", "start": "00:00", "end": "00:00",
            "ui_out": "00:00", "checker": "true", "timer_type": 1})");
        // The season goes from midnight of yesterday to midnight three days from now, by UTC. A
        // clock moved on by three days is therefore past its end at whatever hour the test runs.
        season.Set("start_date", today.AddDays(-1).ToText()).Set("end_date", today.AddDays(3).ToText());
        ServeTable("permanent_event", Json::Array().Add(season).WriteCompact());
        SignIn();
    }
    // Also after a kill.
    static void SignIn() {
        PlayingBySight::SignIn();
        // The player's stage is brought to the hurdle of the event first, then PreCheck looks at
        // the events, and Refresh needs the race that comes of it.
        Calls().stage_info_set({}, EventHelper::EveryoneTube::It().HurdleLevel(), 1, false, false);
        EventHelper::PreCheck(false);
        Refresh();
    }
    static void Refresh() {
        const int race = EventHelper::EveryoneTube::It().GetRaceID();
        // Both calls below ask for the records of one race, so without an id above 0 there is
        // nothing to ask for.
        ASSERT_GT(race, 0);
        Send({Calls().tube({}, race, true), Calls().tube_group({}, race, true)});
    }
    static void Send(std::initializer_list<Server::Batch> calls) {
        Json all = Json::Array();
        for (const Server::Batch& call : calls) all.Add(call);
        Calls().batch([](bool isSuccess) { EXPECT_TRUE(isSuccess); }, all);
        // Callers read the model right after Send, so the calls have to be through by then.
        Drain();
    }

    // The server grants the run, Init prepares it, and only then does the starter open the first
    // level. An ASSERT that fails here leaves this helper but not the test that called it.
    static void StartRun(const char* method) {
        bool isStarted = false;
        EventHelper::EveryoneTube::RequestRun(EventHelper::EveryoneTube::It().GetRaceID(), method,
                                              [&](bool started) { isStarted = started; });
        ASSERT_TRUE(WaitUntil([&] { return isStarted; }));
        bool isReady = false;
        Run().Init([&](bool ready) { isReady = ready; });
        ASSERT_TRUE(isReady);
        EXPECT_FALSE(Run().IsPlaying()) << "not before its first level is there";
        InGameStarter::StartEveryoneTube();
        // A hint on the board shows that the level is ready for a move.
        ASSERT_TRUE(WaitUntil([] { return bool(Sight::Hint()); }));
    }

    // The number can be 2 while the board is still changing, so the move must be over and a hint
    // shown.
    static bool IsAtSecondLevel() { return Run().CurrentLevel() == 2 && !Run().IsMovingNextLevel() && Sight::Hint(); }
    // Breaks the only box of the first level. Gives its cell, where the second one has a box too.
    static int WinWithAnAx() {
        const BlockLayer& blocks = *LayerManager::it().BlockLayer();
        // The search ends only at a box, so the level on the board must have one.
        int box = 0;
        while (!EBlockTypeUtil::IsDeliveryBox(blocks.GetBlockTypeAt(box))) ++box;
        InGameItemManager::it().DisplayAxItem(box, 20, true);
        EXPECT_TRUE(WaitUntil(IsAtSecondLevel));
        return box;
    }

    static EveryoneTubeManager& Run() { return EveryoneTubeManager::it(); }
    static Ref<InGameEveryoneTubeUI> Race() { return LayerManager::it().InGameUI()->EveryoneTubeUI(); }
    // The likes are the part after the first colon. A part that is no number throws here and does
    // not pass as 0.
    static int Likes() { return Text::ParseInt(Text::Split(Run().GetLikeCountResult(), ':')[1]).value(); }
    static int LikesOnServer() {
        // Asked anew, as the model may be older than what the server has booked.
        Refresh();
        return Text::ParseInt(Model().tube_info->cnt).value_or(0);
    }

    // The card counts, the player touches it or presses the back key, and comes to the map.
    static void EndCard(bool usesKey = false) {
        ASSERT_TRUE(WaitUntil([] { return bool(GameObject::Find("InGameEveryoneTubeEndEffect")); }));
        // The number on the card is compared below, so the counting needs time to reach its end.
        Wait(2.2);
        Picture("end_card");
        EXPECT_EQ(TextOf("txtPoint"), std::to_string(Likes()));
        if (usesKey) Input::PressKey(EKey::BACK);
        else TapOn("btnTouch");
    }
    // The scene can be loaded while the loading screen still covers it.
    static bool IsOnTheMap() { return Scene::IsLoaded("WorldMap") && !LoadingManager::Instance().IsShowing(); }
};
