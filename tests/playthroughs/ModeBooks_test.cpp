/*
 * Plays stages in four modes with random input and disturbances, and keeps watch over the player's
 * counts. Each visit provides goods, takes a baseline, opens a stage, does up to 24 random things,
 * and gets out by one of three ways. All the waiting inside a stage goes through Pass, which calls
 * Look after each few frames; Look compares the counts with those of the last look and asks the
 * table of rules whether the change was due. At the end of a visit the wins counted by Look must
 * explain the stage, stars and level, and a fresh answer of the server must change nothing on the
 * device.
 */
#include <algorithm>

#include "app/AppManager.h"
#include "app/LoadingManager.h"
#include "assets/AssetbundleManager.h"
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "core/routines/DelayedCall.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/Ranking.h"
#include "data/model/records/tube/TubeInfo.h"
#include "data/model/records/tube/TubeUserInfo.h"
#include "engine/Input.h"
#include "engine/Time.h"
#include "engine/values/Text.h"
#include "events/shared/StagePoints.h"
#include "events/tube/EveryoneTube.h"
#include "playthroughs/DrawnPlay.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockSwapManager.h"
#include "puzzle/goals/InGameMissionChecker.h"
#include "puzzle/goals/InGameMissionUI.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "stage/InGameTurnCounter.h"
#include "stage/items/InGameItemManager.h"
#include "stage/popups/PopupInGameExit.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/records/Attempt.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "stage/tube/TubeTables.h"
#include "stage/tutorials/InGameTutoManager.h"
#include "tools/journey/Sight.h"

using EventHelper::EveryoneTube, ExtensionMethod::IntValue;

namespace {

// What a line of the books may do while the board is played, for each way to play it. A change at another moment is a
// fault, whoever has made it.
enum class May { NEVER, WITH_A_WIN, WITH_ANY_END, ANY_TIME };
using enum May;

struct Rule {
    const char* line;
    // The lessons and the road share the first column, since WhatMay falls back to it when the
    // mode is neither the tube nor the night shift.
    May onTheRoad, inTheNightShift, inTheTube;
};
// Each line that Now returns needs a rule here, as WhatMay reports a line without one. The one
// entry "booster" stands for all lines that begin with that word.
constexpr Rule RULES[] = {
    {"stage", WITH_A_WIN, NEVER, NEVER},
    {"stars", WITH_A_WIN, NEVER, NEVER},
    {"level", NEVER, WITH_ANY_END, NEVER},  // once the server has answered
    {"streak", NEVER, WITH_ANY_END, NEVER},
    {"attempt", ANY_TIME, ANY_TIME, NEVER},
    {"failures", WITH_ANY_END, WITH_ANY_END, NEVER},
    {"runs", NEVER, NEVER, WITH_ANY_END},
    {"likes", NEVER, NEVER, WITH_ANY_END},
    // The player buys, uses and gets them also in between.
    {"hearts", ANY_TIME, ANY_TIME, ANY_TIME},
    {"coins", ANY_TIME, ANY_TIME, ANY_TIME},
    {"axes", ANY_TIME, ANY_TIME, ANY_TIME},
    {"booster", ANY_TIME, ANY_TIME, ANY_TIME},
    // The events
    {"coins of Punch", WITH_A_WIN, WITH_A_WIN, NEVER},
    {"stages of Hero", WITH_A_WIN, WITH_A_WIN, NEVER},
    {"tacos", WITH_A_WIN, WITH_A_WIN, NEVER},
    {"level-up", WITH_A_WIN, NEVER, NEVER},
    {"growth package", WITH_A_WIN, WITH_A_WIN, NEVER},
    {"burrito", WITH_A_WIN, WITH_A_WIN, NEVER},
    {"shells", WITH_A_WIN, WITH_A_WIN, NEVER},
    {"dandelions", WITH_A_WIN, WITH_A_WIN, NEVER},
    {"roses", WITH_A_WIN, WITH_A_WIN, NEVER},
    {"punch", WITH_ANY_END, WITH_ANY_END, NEVER},
    {"champion", WITH_ANY_END, WITH_ANY_END, NEVER},
    {"charge of the drone", WITH_ANY_END, WITH_ANY_END, NEVER},
    {"beans", WITH_ANY_END, WITH_ANY_END, NEVER},
    {"sweets of the royale", WITH_ANY_END, WITH_ANY_END, NEVER},
    {"quest", WITH_ANY_END, WITH_ANY_END, NEVER},
};

// The board in each way to play it, with every control at any moment. The last goal is met and the last turn used up
// whenever that can happen; the game is closed, and the server silent. In the end each stage can still be won, lost or
// left, and the server knows what the device shows.
class ModeBooks : public DrawnPlay, public testing::WithParamInterface<const char*> {
protected:
    // The order matters: Look takes a falling value, such as ON (1) to OVER (0), for the end of an
    // attempt.
    enum AttemptState { OVER, ON, WON };

    // The last blocks may win a stage that was judged as lost, and this town has a mission without a story.
    static constexpr const char* HARMLESS[] = {"인게임 실패 처리 후 성공 처리", "there is no such script"};
    // Notes which of the harmless errors are really logged, because whether they occur depends on
    // the random play.
    ModeBooks() {
        _listener = Log::Listen([this](const Log::Line& line) {
            for (const char* part : HARMLESS)
                if (Text::Contains(line.text, part)) _heard.insert(part);
        });
    }
    // Listening stops before the members that the listener uses are gone. An error is announced as
    // expected only if it was heard, so a run without it expects nothing.
    ~ModeBooks() override {
        Log::StopListening(_listener);
        for (const char* part : _heard) ExpectLog(ELog::ERROR, part);
    }

    static bool HasLessons() { return GetParam() == std::string("Lessons"); }
    static bool IsTube() { return GetParam() == std::string("Tube"); }
    static bool IsNight() { return GetParam() == std::string("NightShift"); }
    static EveryoneTubeManager& Run() { return EveryoneTubeManager::it(); }
    static InGameMissionChecker& Checker() { return *InGameController::Instance().MissionChecker(); }
    static bool IsInStage() { return InGameController::IsRunning() && Scene::Active().Name() == "GameMain"; }
    // True only while a board is set up and being played, which is narrower than being in the
    // stage's scene.
    static bool HasBoard() { return IsInStage() && InGame::isInitialized && InGame::IsGamePlaying; }

    Books Now() override {
        Books now = DrawnPlay::Now();
        InGameDataManager& record = InGameDataManager::it();
        // Lost and abandoned attempts are added up, so one rule covers both kinds of failure.
        now["failures"] = record.GetStageFailCount() + record.GetStageQuitCount();
        now["level"] = ServerDatas::Ranking::GetMyLevel();
        now["streak"] = record.GetWinningStreakCount();
        // The tube's records may not be there, and then count as 0 instead of being read through
        // null.
        now["runs"] = Player().tube_user_info ? IntValue(Player().tube_user_info->cnt) : 0;
        now["likes"] = Player().tube_info ? IntValue(Player().tube_info->cnt) : 0;
        now["attempt"] = Attempt::IsWon() ? WON : Attempt::IsOn() ? ON : OVER;
        return now;
    }

    // Watching

    static May WhatMay(const std::string& line) {
        const auto rule = std::ranges::find_if(RULES, [&](const Rule& rule) {
            return line == rule.line || (std::string_view(rule.line) == "booster" && line.starts_with("booster"));
        });
        // The comma reports the missing rule and then returns ANY_TIME, so that Look doesn't add a
        // second failure for the same line.
        if (rule == std::end(RULES)) return ADD_FAILURE() << line << " has no rule", ANY_TIME;
        return IsTube() ? rule->inTheTube : IsNight() ? rule->inTheNightShift : rule->onTheRoad;
    }
    // Judges what has changed since the last look. The new counts become the baseline before the
    // early return further down, so changes outside a board are taken over without being judged,
    // and a change is reported once instead of at each later look.
    void Look() {
        if (Scene::Active().Name() == "Title" || !Player().user_attr || !Player().stage_info) return;
        const Books now = Now(), before = std::exchange(_seen, now);
        // A win on either side of the interval will do, since the goods of a win may be booked in
        // the same look as the win or in the one in which the attempt leaves WON.
        const bool isWon = now.at("attempt") == WON || before.at("attempt") == WON;
        const bool isOver = isWon || now.at("attempt") < before.at("attempt") || !InGame::IsGamePlaying;
        // Counts the step into WON and not the state, which may last for many looks. Visits sets
        // the count to 0 and later compares it with the stages or levels gained.
        if (isWon && before.at("attempt") != WON) ++_wins;
        // With the start popup still up, or without a board, the rules don't apply yet.
        if (!IsInStage() || !InGame::isInitialized || PopupManager::Instance().GetPopup<PopupInGameStart>()) return;
        for (const auto& [line, count] : now) {
            const May may = WhatMay(line);
            if (count == before.at(line) || may == ANY_TIME || (may == WITH_ANY_END && isOver)) continue;
            if (may == WITH_A_WIN && isWon) continue;
            ADD_FAILURE() << line << " from " << before.at(line) << " to " << count << ":" << _story;
        }
    }
    // Runs at least one group of six frames even for 0 seconds, because the condition is "<=".
    // Short groups keep the looks close together, so a change can be told apart from an end that
    // comes a moment later.
    void Pass(double seconds) {
        constexpr int FRAMES = 6;
        for (double passed = 0; passed <= seconds; passed += FRAMES * FRAME) {
            Frames(FRAMES);
            Look();
        }
    }
    // Each round is one Pass(0), booked as 0.1 seconds, so 60 seconds allow about 600 rounds. The
    // condition is asked before each round and once more for the result; it may act on the game,
    // as those of Opens and GetsOut do, but must still hold when asked again.
    bool PassUntil(const std::function<bool()>& condition, double seconds) {
        for (double passed = 0; passed < seconds && !condition(); passed += 0.1) Pass(0);
        return condition();
    }

    // The way into a stage

    void Provide() {
        // Tops up before the visit's baseline is taken, so a long series of visits doesn't run out
        // of hearts, coins or boosters, and the gift isn't taken for a change.
        if (Player().user_attr->heart < 3) Log().GrantAll(1004, "5:0:3");
        if (Player().user_attr->cash < 2000)
            Log().GrantAll(1004, "1:0:9000,3:3001:4,3:3002:4,3:3003:4,3:3004:4,3:3011:4");
    }
    // The town from which a stage is entered is its episode.
    void Rides() {
        using enum LoadingManager::ESceneType;
        static constexpr LoadingManager::ESceneType TOWNS[] = {world_1, world_2, summer_19, halloween_19};
        const auto town = TOWNS[Draw(4)];
        const auto isThere = [town] { return int(GameConfig::GetWorldInfo()) == int(town); };
        // The ride is skipped when the player is already in the drawn town or its map isn't on the
        // device. The two enums are compared by number, so their values have to agree.
        if (isThere() || !AssetbundleManager::Instance().HasMapOf(GameConfig::EWorldInfo(town))) return;
        LoadingManager::Instance().MoveWorld(town);
        EXPECT_TRUE(Comes(isThere)) << Sight::Describe();
        EXPECT_TRUE(ReachesMap()) << Sight::Describe();
        Note(Text::Format("ride to {0};", int(town)));
    }
    // The tube has nothing to ask for here; Opens reaches it by tapping. The night shift loads one
    // of the stages 20 to 59 itself and marks it as a high one before its popup is shown.
    void AskForStage() {
        if (IsTube()) return;
        if (!IsNight()) return PopupInGameStart::GoStage({}, {}, {}, true);
        InGameStarter::SetHighLevel(true);
        InGameStarter::Load(Text::Format("STAGE_{0}", 20 + Draw(40)), 1);
        PopupManager::Instance().Show<PopupInGameStart>({{PopupInGameStart::EParam::IS_HIGH_STAGE, true}});
    }
    void Opens() {
        AskForStage();
        // Acts as well as asks: each call takes one step towards the stage, by closing a foreign
        // popup, putting on boosters or tapping a button, and returns true once the stage's scene
        // is there.
        const auto isThere = [this] {
            // While ListensThere holds, nothing is tapped and the next round asks again.
            if (IsInStage() || ListensThere()) return IsInStage();
            if (IsTube() && Top() && !Sight::TopPopup().starts_with("PopupEveryoneTube"))
                return Top()->OnAndroidBackbutton(), false;  // another event's
            if (Cast<PopupInGameStart>(Top()))
                for (const int id : BOOSTERS)
                    if (Chance(2)) InGameItemManager::it().EquipPassiveItem(id, InGameItemManager::EEquippedBy::NORMAL);
            TapOn(IsTube() ? "BTN_confirm BTN_everyone BTN_play"
                           : "BTN_start BTN_startObjFerrow BTN_count_base BTN_selected");  // two of a booster's lesson
            return false;
        };
        EXPECT_TRUE(PassUntil(isThere, 60)) << _story << Sight::Describe();
    }

    // What the player does

    static bool TapOn(const char* names) {
        const auto point = Sight::Find(Sight::Buttons(), names);
        // Finding no such button is no failure here; callers use the result to try another way.
        if (point) TapAtOnce(*point);
        return bool(point);
    }
    bool TapOnAny() {
        const auto controls = Sight::Controls();
        if (controls.empty()) return false;
        const auto& control = controls[size_t(Draw(int(controls.size())))];
        Note(control.name);
        TapAtOnce(control.point);
        return true;
    }
    void Moves() {
        const auto move = Sight::Hint();
        if (!move) return;
        // A hint that starts and ends at the same point is a tap, as for a block that goes off
        // where it lies; otherwise it is a swap.
        move->from == move->to ? TapAtOnce(move->from) : Drag(move->from, move->to);
        // MeetsGoals measures from this moment whether blocks may still be falling.
        _movedAt = Time::scene;
        Note("move");
    }
    // All that is left is collected at once. Jelly would grow again.
    static void MeetGoals() {
        MissionManager& missions = MissionManager::it();
        if (missions.IsMissionItem(EBlockType::JELLY_LV_1)) return;
        // The types are copied first, so the loop doesn't walk a list that the updates below might
        // change.
        for (const int goal : std::vector(StageDataManager::it().stageData.missionData.MissionTypes()))
            for (int left = missions.GetRemainItemCount(goal); left > 0 && IsInStage(); --left) {
                // Lazy goals are counted in two places, the display and the data, so both are
                // updated by one for each item. The other types need a single call.
                if (goal < MissionData::TYPE_BOARD_TILE_DELTA && EBlockTypeUtil::IsLazyMissionType(goal)) {
                    LayerManager::it().InGameMissionUI()->UpdateMission(goal, 1, 0);
                    missions.UpdateLazyMissionData(goal);
                } else {
                    missions.UpdateMissionWithoutFlight(goal);
                }
            }
    }
    // While blocks fall, or boosters land.
    void MeetsGoals() {
        constexpr double LONGEST_FALL = 5;
        const bool isOpening = HasBoard() && !InGameController::Instance().Touch()->IsTouchable();
        // Goes on only within 5 seconds of the last move, or while the board takes no touch. After
        // a move at 40 the goals can be met at 43 but not at 46, unless touch is still blocked
        // then.
        if (!HasBoard() || Checker().IsClearOrFail() || (Time::scene - _movedAt > LONGEST_FALL && !isOpening)) return;
        Note("last goal");
        MeetGoals();
    }
    void UsesUpTurns() {
        // A swap under way would still take its own turn, so the turns are left alone until it is
        // over.
        if (!HasBoard() || BlockSwapManager::it().HasSwappingBlock()) return;
        InGameTurnCounter& turns = *InGameController::Instance().TurnCounter();
        if (!turns.HasRemainTurnOrTime() || !InGameController::Instance().Touch()->IsTouchable()) return;
        Note("last turn");
        // The counter is set to 1 just before the update, so that a single update stands for the
        // last turn, however many the stage had left.
        turns.SetEveryoneTubeData(1);
        turns.UpdateTurn(true);
    }
    // Ends both kinds of trouble that Disturbs can leave behind, the missing network and the held
    // answers.
    void GoOnline() {
        Device::SetNetworkStatus("WIFI");
        ReleaseHeld();
    }
    void StartsAnew() {
        Note("closed");
        // The way back to the map needs the server, so the network returns before the game is
        // closed.
        GoOnline();
        // A last look at the old game, so that its changes are judged before the restart replaces
        // what is in memory.
        Look();
        if (Chance(50)) Launch();
        else AppManager::GoToTitle(false);  // the player has signed in elsewhere
        EXPECT_TRUE(Comes([] { return Scene::Active().Name() == "WorldMap"; })) << _story << TitleStatus();
    }
    void Disturbs() {
        switch (Draw(5)) {
            case 0: return StartsAnew();
            // Lasts until GoOnline is called, be it by a later draw, by a restart or at the end of
            // the visit.
            case 1: return Note("offline"), Device::SetNetworkStatus("NOT_CONNECTED");
            case 2: return Note("online"), GoOnline();
            case 3: return Note("3 hours"), Later(TimeSpan::FromHours(3));
            default:
                Note("silence");
                Order("", {Fault::HOLD});
                // The delay is between 0 and 11.9, so the play goes on for a while without
                // answers; a draw of 45 gives 4.5.
                DelayedCall::Instance().Call(0.1f * float(Draw(120)), [this] { ReleaseHeld(); });
        }
    }
    void DoesSomething() {
        // Each bound is the sum of the shares so far: 30 of 100 draws move, 30 tap on anything, 6
        // each go to the gauge, the end button and the back key, 12 meet the goals, 5 use up the
        // turns and 5 disturb. A draw of 80 meets the goals.
        const int what = Draw(100);
        if (what < 30) Moves();
        else if (what < 60) TapOnAny();
        else if (what < 66) Note("gauge"), TapOn("cleanerGaugeUI");
        else if (what < 72) Note("end"), TapOn("btnEnd btnSetting");
        else if (what < 78) Note("back"), Input::PressKey(EKey::BACK);
        else if (what < 90) MeetsGoals();
        else if (what < 95) UsesUpTurns();
        else Disturbs();
    }

    // By what a player can reach: they win, lose, or leave. A run of the tube has no other end than the last two.
    bool GetsOut(int how) {
        Note(Text::Format("| ends by {0}", how));
        const auto isOut = [&, step = 0]() mutable {
            if (IsLive() && PopupManager::Instance().hasNoPopup()) return true;
            const bool isTaught = InGameTutoManager::it().IsPlaying();
            // After 300 of the about 1200 rounds that 120 seconds allow, the player leaves
            // whatever the plan was, so a stage that can't be ended as planned still ends in time.
            const int way = ++step > 300 ? 2 : how;
            if (ListensThere()) return false;
            // The exit popup may also come up when leaving isn't the plan, and then the game is
            // continued.
            if (Cast<PopupInGameExit>(Top())) return TapOn(way == 2 ? "BTN_quit" : "BTN_continue"), false;
            if (Top()) {
                if (!TapOn("BTN_close BTN_missionStart BTN_next BTN_ok BTN_start BTN_confirm"))
                    Top()->OnAndroidBackbutton();
            } else if (!HasBoard()) {
                TapOn("btnTouch BTN_next BTN_teamBadge");  // the last is a lesson of the map
            } else if (isTaught) {
                // A lesson is followed by its own hint, ahead of any plan to end the stage.
                Moves();
            } else if (IsPlayable() && !Checker().IsClearOrFail()) {
                if (InGameItemManager::it().ActiveItem() >= 1) TapOn("button");  // the ax, which shuts the gear
                else if (way == 0) MeetGoals();
                else if (way == 1) UsesUpTurns();
                else if (!TapOn("btnEnd")) TapOn("btnSetting");
            }
            return false;
        };
        return PassUntil(isOut, 120);
    }

    // As the night shift and the tube do it at each arrival.
    void AskForStanding() {
        const auto ask = [](const ServerCallback& onAnswered) {
            if (IsTube()) return EveryoneTube::Refresh(EveryoneTube::It().GetRaceID(), onAnswered);
            Json calls = Json::Array();
            Server::Instance().ranking_check_backup(calls, Player().highLevelSeason);
            calls.Add(Server::Instance().ranking({}, Player().highLevelSeason, true));
            StagePoints::Send(onAnswered, calls);
        };
        EXPECT_TRUE(Succeeds(ask));
    }
    // Asks up to five times, as a call may fail after the disturbances of the visit. The answer is
    // cleared before each try, so an old failure doesn't end the wait, and a try without any
    // answer counts as failed.
    static bool Succeeds(const std::function<void(const ServerCallback&)>& ask) {
        std::optional<bool> answer;
        for (int tries = 5; tries > 0 && !answer.value_or(false); --tries) {
            answer.reset();
            ask([&](bool isSuccess) { answer = isSuccess; });
            Comes([&] { return answer.has_value(); });
        }
        return answer.value_or(false);
    }
    void CompareWithServer() {
        const auto goods = [this] {
            Books now = DrawnPlay::Now(), some;
            for (const char* line : {"hearts", "coins", "stars", "stage", "axes"}) some[line] = now[line];
            for (const int id : BOOSTERS) some[NameOf(id)] = now[NameOf(id)];
            return some;
        };
        Books here;
        EXPECT_TRUE(Succeeds([&](const ServerCallback& onAnswered) {
            // Taken anew at each try, right before the calls go out, so the comparison spans just
            // the try that succeeded.
            here = goods();
            Server& server = Server::Instance();
            Json calls = Json::Array();
            for (const auto& call : {server.userAttr({}, true), server.item({}, true), server.stage_info({}, true)})
                calls.Add(call);
            server.batch(onAnswered, calls);
        }));
        // By now the server's answers have arrived, so any difference is something that the device
        // had shown and the server didn't know, or the reverse.
        EXPECT_EQ(here, goods()) << "the device and the server:" << _story;
    }

    void Visits() {
        if (!HasLessons() && Chance(12)) Rides();
        Provide();
        Wait(0.1);
        // The baseline for both the looks and the sums at the end, taken after the ride and the
        // gifts so that neither counts as a result of the stage.
        const Books before = _seen = Now();
        _wins = 0;
        // Far in the past, so MeetsGoals doesn't believe that a move has just been made.
        _movedAt = -100;
        Opens();
        // The loop ends early once the stage is left, as by a restart or by a win.
        for (int deeds = Draw(25); deeds > 0 && IsInStage(); --deeds) {
            DoesSomething();
            // Half of the pauses are short, up to 0.38 seconds, so that the next deed falls into a
            // running animation; the others last up to 2.9.
            Pass(Chance(50) ? 0.02 * Draw(20) : 0.1 * Draw(30));
        }
        // In the other cases the network may still be missing while the stage ends, so a result
        // can also be booked offline. Further down it is restored in any case, before the map and
        // the server are needed.
        if (Chance(70)) GoOnline();
        EXPECT_TRUE(GetsOut(Draw(3))) << _story << Sight::Describe();
        GoOnline();
        EXPECT_TRUE(ReachesMap()) << _story << Sight::Describe();
        if (IsNight() || IsTube()) AskForStanding();
        Look();
        // A win counts for one mode's books alone. One win on the road adds one stage and one star
        // and leaves the level; one in the night shift adds a level and leaves the others; the
        // tube changes none of them.
        const int stages = IsNight() || IsTube() ? 0 : _wins, levels = IsNight() ? _wins : 0;
        EXPECT_EQ(_seen["level"], before.at("level") + levels) << _story;
        EXPECT_EQ(_seen["stage"], before.at("stage") + stages) << _story;
        EXPECT_EQ(_seen["stars"], before.at("stars") + stages) << _story;
        CompareWithServer();
    }

    Books _seen;
    int _wins = 0;
    double _movedAt = -100;
    int _listener = 0;
    std::set<const char*> _heard;
};

}  // namespace

TEST_P(ModeBooks, ChangeWhenTheyMay) {
    // Spreads the seeds over the stages: seed 3 gives 21, which begins the lessons at stage 2 + 3
    // = 5 and the other modes at 24 + 21 = 45.
    const int number = Seed() * 7;
    if (HasLessons()) {
        BeginWithoutEvents(2 + number % 18);
    } else {
        ServeWrittenStages(true);
        TubeTables::Use(serverOptions.tables, TubeTables::Levels("goal box 2"), 6,
                        R"([{"id": 1, "item_id": 1, "rate": 2, "items": "1:5-5"},
                            {"id": 2, "item_id": 2, "rate": 1, "items": "1:0:20", "limit": 999, "limit_group": 1}])");
        ServeRows("events", R"([{"id": 32, "campaign": "32", "condition_type": 32, "start": "2024-01-01 00:00:00",
                                 "ui_out": "2099-01-01 00:00:00", "end": "2099-01-01 00:00:00"}])");
        Begin(24 + number % 30, {EveryoneTube::EVENT_ID});
        // The season is set on the server and on the device alike, since the night shift's calls
        // are made with the device's value.
        Server::Instance().userflag_update({}, UserFlagExtension::HIGH_LEVEL_MY_SEASON, std::to_string(ROUND), false);
        Player().highLevelSeason = ROUND;
    }
    PlayVisits([this] { Visits(); });
}

// The names are compared as text by HasLessons, IsTube and IsNight, so they must be changed
// together. "Road" matches none of these and is the case that is left.
INSTANTIATE_TEST_SUITE_P(Each, ModeBooks, testing::Values("Lessons", "Road", "NightShift", "Tube"),
                         [](const auto& info) { return std::string(info.param); });
