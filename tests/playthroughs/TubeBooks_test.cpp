#include "core/ExtensionMethod.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/tube/TubeInfo.h"
#include "data/model/records/tube/TubeUserInfo.h"
#include "engine/values/Text.h"
#include "events/tube/EveryoneTube.h"
#include "events/tube/PopupEveryoneTubeCash.h"
#include "localserver/Database.h"
#include "playthroughs/DrawnPlay.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/InGameMissionChecker.h"
#include "stage/InGameTurnCounter.h"
#include "stage/display/InGameSettingPanel.h"
#include "stage/display/InGameUI.h"
#include "stage/popups/PopupInGameExit.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "stage/tube/PopupInGameEveryoneTubeFail.h"
#include "stage/tube/TubeTables.h"
#include "tools/journey/Sight.h"

using EventHelper::EveryoneTube, ExtensionMethod::IntValue;

namespace {

constexpr int COINS_IN_A_BOX = 20, TURNS = 6;

// Runs of the tube, drawn at random, beside the books that the player would keep: axes, continues, runs that cost
// coins; they lose, leave, and close the game at any moment, with all that DrawnPlay lets go wrong. No other event may
// notice.
class TubeBooks : public DrawnPlay {
protected:
    static EveryoneTubeManager& Run() { return EveryoneTubeManager::it(); }

    Books Now() override {
        Books now = DrawnPlay::Now();
        now["runs"] = Player().tube_user_info ? IntValue(Player().tube_user_info->cnt) : 0;
        now["likes"] = Player().tube_info ? IntValue(Player().tube_info->cnt) : 0;
        return now;
    }
    bool ReachesMap() override {
        const bool isThere = DrawnPlay::ReachesMap();
        if (isThere) AskForStanding();
        return isThere;
    }
    // Behind whatever the last run has left.
    static void AskForStanding() {
        std::optional<bool> isFresh;
        for (int tries = 5; tries > 0 && !isFresh.value_or(false); --tries) {
            isFresh.reset();
            EveryoneTube::Refresh(EveryoneTube::It().GetRaceID(), [&](bool isSuccess) { isFresh = isSuccess; });
            EXPECT_TRUE(Comes([&] { return isFresh.has_value(); }));
        }
        EXPECT_TRUE(isFresh.value_or(false));
        EXPECT_TRUE(Comes([] { return PopupManager::Instance().hasNoPopup(); }));
    }

    // What only the server knows after a kill
    int RunsBegun() const {
        Local::Database database(serverOptions.database, false);
        return IntValue(*database.First("SELECT COUNT(*) FROM gains WHERE goods LIKE 'runs:%'"));
    }

    static bool TapIf(const char* button) {
        const auto point = Sight::Find(Sight::Buttons(), button);
        if (point) Tap(*point);
        return bool(point);
    }
    static bool IsAsked() { return bool(Cast<PopupInGameEveryoneTubeFail>(Top())); }

    void Plays() {
        ChangeEndlessGoods();
        DisturbTheServer();
        const int begun = RunsBegun();
        int price = 0;
        const bool closes = Chance(8);
        int steps = closes ? Draw(40) : 0;
        const auto opens = [&] {
            if (ListensThere()) return false;
            if (Cast<PopupEveryoneTubeCash>(Top())) {
                EXPECT_FALSE(_hasUnplayedRun) << "a second price:" << _story;
                price = PriceOn("TXT_price");
                TapIf("BTN_confirm");
            } else {
                TapIf("BTN_everyone BTN_play");
            }
            return Run().IsPlaying() && IsPlayable();
        };
        if (closes) {
            for (; steps > 0 && !opens(); --steps) Wait(0.1);
            Note("| closed before the run");
            StartAnew();
        } else {
            EXPECT_TRUE(Comes(opens)) << _story << Sight::Describe();
        }
        const bool isNew = RunsBegun() > begun;
        if (isNew) _books["coins"] -= price;
        if (isNew && price > 0) Note(Text::Format("for {0}", price));
        _hasUnplayedRun |= isNew;
        Compare(closes ? "after a kill before the run" : "in the run");
        if (!closes && !HasFailure()) GoesOn();
    }

    void GoesOn() {
        for (;;) {
            for (int moves = Draw(8); moves > 0 && !IsAsked(); --moves) Move();
            if (!IsAsked() && _books["axes"] > 0 && Chance(30)) UseAx();
            DisturbTheServer();
            if (Chance(10)) LetHoursPass(), _books["hearts"] = Player().user_attr->heart;
            const int what = IsAsked() ? 99 : Draw(100);
            if (what < 20) {
                if (Chance(60)) Move(0.1 * Draw(60));  // also on the way to the next level
                return Closes("| closed");
            }
            if (what < 45) return Leaves();
            if (!LosesAfterAll()) continue;
            if (Chance(12)) return Closes("| lost, closed");
            if (!PlaysOn()) return Ends("after losing");
            if (HasFailure()) return;
            Compare("after a continue");
        }
    }
    // False when the last turn has won a level instead.
    bool LosesAfterAll() {
        const auto isBetweenLevels = [] { return Run().IsMovingNextLevel() || !IsPlayable(); };
        if (!IsAsked() && !isBetweenLevels() && !InGameController::Instance().MissionChecker()->IsClearOrFail()) {
            InGameTurnCounter& turns = *InGameController::Instance().TurnCounter();
            turns.SetEveryoneTubeData(1);
            turns.UpdateTurn(true);
        }
        const int level = Run().CurrentLevel();
        const bool isWon = isBetweenLevels();
        EXPECT_TRUE(Comes([&] { return IsAsked() || (!isBetweenLevels() && (isWon || Run().CurrentLevel() > level)); }))
            << _story << Sight::Describe();
        return IsAsked();
    }
    bool PlaysOn() {
        const int price = PriceOn("TXT_price");
        const bool buys = price > 0 && _books["coins"] >= price && Chance(50);
        Note(buys ? Text::Format("| continue {0}", price) : "| lost");
        if (buys) _books["coins"] -= price;
        EXPECT_TRUE(Comes([&] {  // after a lost answer they ask again
            if (IsAsked()) PressIf(buys ? "BTN_buy" : "BTN_close");
            return !PopupManager::Instance().GetPopup<PopupInGameEveryoneTubeFail>();
        })) << _story
            << Sight::Describe();
        return buys;
    }
    void Leaves() {
        Note("| left");
        bool hasQuit = false;
        EXPECT_TRUE(Comes([&] {  // a level that is just being won takes the question away
            if (Cast<PopupInGameExit>(Top())) hasQuit |= PressIf("BTN_quit");
            else if (!hasQuit && IsPlayable() && !Run().IsMovingNextLevel())
                LayerManager::it().InGameUI()->SettingPanel()->OnEndBtnClicked();
            return !InGame::IsGamePlaying || IsAsked();
        })) << _story
            << Sight::Describe();
        Ends("after leaving");
    }
    void Closes(const char* how) {
        Note(how);
        const Result result = Brought();
        StartAnew();
        Book(result);
        Compare("after a kill in the run");
    }

    // What the run has brought counts when it is over. Boxes may break until then.
    struct Result {
        int likes, coins;
    };
    static Result Brought() {
        const std::string goods = Run().GetItemResult();
        return {IntValue(Text::Split(Run().GetLikeCountResult(), ':')[1]),
                goods.empty() ? 0 : COINS_IN_A_BOX * int(Text::Split(goods, ',').size())};
    }
    void Ends(const char* when) {
        EXPECT_TRUE(Comes([] {
            if (IsAsked()) PressIf("BTN_close");  // the turns ran out meanwhile
            return !InGame::IsGamePlaying;
        })) << _story
            << Sight::Describe();
        Result result = Brought();
        _isOver = true;
        if (Chance(20)) {
            Note("and closed");
            Wait(0.1 * Draw(60));
            StartAnew();
        } else {
            EXPECT_TRUE(Comes([] {
                TapIf("btnTouch BTN_next");  // the card, and the goods
                return Scene::Active().Name() == "WorldMap";
            })) << _story
                << Sight::Describe();
            EXPECT_TRUE(ReachesMap()) << _story << Sight::Describe();
        }
        Book(result);
        Compare(when);
    }
    // One that was closed with nothing is still to be played.
    void Book(const Result& result) {
        const bool isOver = std::exchange(_isOver, false) || result.likes + result.coins > 0;
        _hasUnplayedRun = !isOver;
        _books["runs"] += isOver;
        _books["likes"] = std::max(_books["likes"], result.likes);
        _books["coins"] += result.coins;
    }

    bool _hasUnplayedRun = false, _isOver = false;
};

}  // namespace

TEST_F(TubeBooks, AgreeWithWhatThePlayerDid) {
    TubeTables::Use(serverOptions.tables, TubeTables::Levels("goal box 2"), TURNS,
                    R"([{"id": 1, "item_id": 1, "rate": 2, "items": "1:5-5"},
                        {"id": 2, "item_id": 2, "rate": 1, "items": "1:0:20", "limit": 999, "limit_group": 1}])");
    ServeRows("events", R"([{"id": 32, "campaign": "32", "condition_type": 32, "start": "2024-01-01 00:00:00",
                             "ui_out": "2099-01-01 00:00:00", "end": "2099-01-01 00:00:00"}])");
    Begin(26, {EveryoneTube::EVENT_ID});
    PlayVisits([this] { Plays(); });
}
