#include "core/listeners/ObserverManager.h"
#include "core/platform/NetworkHelper.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/clocks/HeartSimulator.h"
#include "data/model/records/Ranking.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/offers/FailItemOffer.h"
#include "data/statics/rewards/StageReward.h"
#include "data/statics/shop/ItemPackage.h"
#include "engine/interface/Label.h"
#include "engine/values/Text.h"
#include "events/coffee_cave/CoffeeCave.h"
#include "events/hero/Hero.h"
#include "events/mission_event/Summer19.h"
#include "events/royale/DiradAdizuz.h"
#include "events/shared/StagePoints.h"
#include "playthroughs/DrawnPlay.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/InGameMissionChecker.h"
#include "stage/InGameLastpangController.h"
#include "stage/InGameTurnCounter.h"
#include "stage/display/InGameSettingPanel.h"
#include "stage/display/InGameUI.h"
#include "stage/items/InGameItemManager.h"
#include "stage/popups/PopupInGameExit.h"
#include "stage/popups/PopupInGameFail.h"
#include "stage/popups/PopupInGameInduce.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/records/Attempt.h"
#include "stage/records/InGameDataManager.h"
#include "team/TeamSystemHelper.h"
#include "tools/journey/Sight.h"

using EventHelper::CoffeeCave, EventHelper::DiradAdizuz, EventHelper::Hero, EventHelper::Summer19;

namespace {

// Notes in each frame whether there is a network, until the goals are met. A silent server is none.
class NetworkAtGoals : public Component {
public:
    bool* isThere = nullptr;

protected:
    void Update() override {
        if (Attempt::IsWon()) SetEnabled(false);
        else *isThere = NetworkHelper::IsOnline();
    }
};

// Attempts at stages, drawn at random, beside the books that the player would keep: boosters, axes, continues, offers;
// they win, lose, leave, and close the game at any moment; endless goods come and run out, and answers are late or
// lost. tools/attempts plays on with other seeds.
class AttemptBooks : public DrawnPlay, public testing::WithParamInterface<const char*> {
protected:
    static bool IsNight() { return GetParam() == std::string("NightShift"); }

    Books Now() override {
        Books now = DrawnPlay::Now();
        if (IsNight()) {
            now["points of the team"] = Player().my_team_user_info->r2_point;
            now["level"] = ServerDatas::Ranking::GetMyLevel();
            now["streak"] = InGameDataManager::it().GetWinningStreakCount();
        }
        return now;
    }
    void Book(Ending end) {
        const Books before = _books;
        end.shells = _shells, end.burrito = _burrito;
        for (const EventLine& line : EventLines()) _books[line.name] = line.after(before, end);
        if (end.how != Ending::WON) {
            if (IsNight()) _books["streak"] = 0;
            return;
        }
        if (_isHeartDue) ++_books["hearts"];
        if (IsNight()) {
            if (_hadNetwork) _books["points of the team"] += _books["level"] == 1 ? 2 : 1;
            ++_books["level"];
            ++_books["streak"];
            return;
        }
        ++_books["stars"];
        if (const auto reward = Statics::Instance().stage_reward.Get(_books["stage"]++)) Pay(reward->item_ids);
    }

    // What the player does

    // From now on whoever closes the game loses it.
    static bool Counts() {
        const InGameDataManager& record = InGameDataManager::it();
        return IsPlayable() && record.GetStageTryCount() > record.GetStageFailCount() + record.GetStageQuitCount();
    }
    bool ReachesMap() override {
        const bool isThere = DrawnPlay::ReachesMap();
        if (isThere && IsNight()) AskForLevel();
        return isThere;
    }
    // As the ranking does it each time, since only the server pays the night shift.
    static void AskForLevel() {
        bool isTaken = false;
        for (int tries = 5; tries > 0 && !isTaken; --tries) {
            Json calls = Json::Array();
            Server::Instance().ranking_check_backup(calls, Player().highLevelSeason);
            calls.Add(Server::Instance().ranking({}, Player().highLevelSeason, true));
            calls.Add(Server::Instance().team({}, true));
            std::optional<bool> answer;
            StagePoints::Send([&](bool isSuccess) { answer = isSuccess; }, calls);
            EXPECT_TRUE(Comes([&] { return answer.has_value(); }));
            isTaken = answer.value_or(false);
        }
        EXPECT_TRUE(isTaken);
        InGameDataManager::it().UpdateWinCountValidation();
    }
    void OpenStart() {
        if (!IsNight()) return PopupInGameStart::GoStage({}, {}, {}, true);
        // The ranking comes by itself after a level, and late when its answer does.
        EXPECT_TRUE(DrawnPlay::ReachesMap()) << Sight::Describe();
        InGameStarter::SetHighLevel(true);
        InGameStarter::Load(Text::Format("STAGE_{0}", 20 + Draw(40)), 1);
        PopupManager::Instance().Show<PopupInGameStart>({{PopupInGameStart::EParam::IS_HIGH_STAGE, true}});
    }
    // The popup before a stage, once nobody talks or hands over rewards there.
    bool IsOffered() {
        int calm = 0;
        return Comes([&] {
            calm = ListensThere() || !Cast<PopupInGameStart>(Top()) ? 0 : calm + 1;
            return calm > 90;
        });
    }

    // One attempt, from the popup before a stage. False when the player is on the map again.
    bool Plays() {
        EXPECT_TRUE(IsOffered()) << _story << Sight::Describe();
        if (HasFailure()) return false;
        TakePrizes();
        ChangeEndlessGoods();
        _hasPaidHeart = !Player().AreHeartsEndless();
        _shells = Summer19::It().GetClearPoint();
        _burrito = TeamSystemHelper::TeamBurritoPoint(InGameStarter::IsHard());
        if (_hasPaidHeart && _books["hearts"] < 2) {
            Log().GrantAll(1004, "5:0:3");
            _books["hearts"] += 3;
        }
        std::vector<int> paid;
        InGameItemManager& items = InGameItemManager::it();
        for (const int id : BOOSTERS) {
            if (!items.IsEquipped(id) && _books[NameOf(id)] > 0 && Chance(30))
                items.EquipPassiveItem(id, InGameItemManager::EEquippedBy::NORMAL);
            if (items.IsPaidFromStock(id)) paid.push_back(id), Note(NameOf(id));
        }
        DisturbTheServer();
        EXPECT_TRUE(Comes([&] {
            if (!ListensThere()) PressIf("BTN_start");
            return !PopupManager::Instance().GetPopup<PopupInGameStart>();
        })) << _story;

        if (Chance(6)) {
            Wait(0.1 * Draw(10));
            Note("| closed before the stage");
            const bool counts = Counts();
            StartAnew();
            if (counts) BookStart(paid), Book({Ending::LEFT});
            Compare("after a kill before the stage");
            return false;
        }
        EXPECT_TRUE(Comes(Counts)) << _story << Sight::Describe();
        if (HasFailure()) return false;
        BookStart(paid);
        if (IsNight()) _books["streak"] = Now().at("streak");
        GameObject::Create("Network")->AddComponent<NetworkAtGoals>()->isThere = &_hadNetwork;
        Compare("in the stage");
        return GoesOn();
    }
    void BookStart(const std::vector<int>& paid) {
        if (_hasPaidHeart) --_books["hearts"];
        _areOthersFull = Player().heartSimulator->IsFull();
        _isHeartDue = _hasPaidHeart;
        for (const int id : paid) --_books[NameOf(id)];
    }

    // From the first move to the end. An end that comes by itself is as good as one that is drawn.
    bool GoesOn() {
        for (int moves = Draw(3); moves > 0; --moves) Move();
        if (_books["axes"] > 0 && Chance(30)) UseAx();
        while (!HasFailure()) {
            DisturbTheServer();
            if (Chance(10) && !Attempt::IsWon()) PassTime();
            const bool ends = InGameController::Instance().MissionChecker()->IsClearOrFail() || Attempt::IsWon();
            const int what = Attempt::IsWon() ? 0 : ends ? 99 : Draw(100);
            if (what < 40) return Wins();
            if (what < 55) return Leaves();
            if (what < 65) return Closes("| closed");
            LetTurnsRunOut();
            if (Attempt::IsWon()) return Wins();  // the last blocks have met the goals
            if (Chance(12)) return Closes("| lost, closed");
            if (!PlaysOn()) return IsAskedAgain("after losing");
            Compare("after a continue");
            if (Chance(50)) Move();
        }
        return false;
    }

    // Goods that were endless at the start run out, and the heart that the stage has cost may grow again.
    void PassTime() {
        LetHoursPass();
        _books["hearts"] = Player().user_attr->heart;
        const bool isBooked = Attempt::IsWon();  // the last move has met the goals
        _isHeartDue = _hasPaidHeart && !isBooked && (_areOthersFull || !Player().heartSimulator->IsFull());
    }
    bool Closes(const char* how) {
        Note(how);
        StartAnew();
        Book({Ending::LEFT});
        Compare("after a kill in the stage");
        return false;
    }

    static Ending Won() {
        const InGameDataManager& record = InGameDataManager::it();
        return {.how = Ending::WON,
                .tacos = std::min(record.GetCreatedTacoCount(true), 100),
                .beans = CoffeeCave::GetClearBeanCount(),
                .sweets = DiradAdizuz::StagePoints(true),
                .dandelions = record.GetCreatedSpecialBlockType(EBlockType::SPECIAL_POINT_ATTACKER),
                .hasChampion = Hero::IsUsingGauge,
                .isNight = IsNight()};
    }
    bool Wins() {
        const bool isKnown = !Attempt::IsWon();  // what the events have booked for the goals
        if (isKnown) _hadNetwork = NetworkHelper::IsOnline();
        InGameController::Instance().MissionChecker()->ProcessClear();
        Ending end = Won();
        int coins = InGameLastpangController::SureCoins();  // that the player sees
        bool isOver = false, isSkipped = false;
        if (isKnown && Chance(30)) {
            Note("| won, closed");
            for (int steps = Draw(90); steps > 0 && InGame::IsGamePlaying; --steps) Wait(0.1);
            if (!InGame::IsGamePlaying) {
                coins = LayerManager::it().EffectLayer()->GetLastPangCollectedCashCount();
                end = Won();
            }
            StartAnew();
        } else {
            Note("| won");
            if (Chance(25)) {
                Wait(0.1 * Draw(90));
                Note("and skipped");
                isSkipped = true;
                ObserverManager::it().Dispatch(EObserverEventKey::INGAME_SKIP_LASTPANG, {});
            }
            EXPECT_TRUE(Comes(
                [&] {
                    if (!InGame::IsGamePlaying && InGameController::Instance().Active()) {
                        if (!std::exchange(isOver, true)) end = Won();
                        coins = std::max(coins, LayerManager::it().EffectLayer()->GetLastPangCollectedCashCount());
                    }
                    ListensThere();  // what was given for the stage
                    return Scene::Active().Name() == "WorldMap" ||
                           PopupManager::Instance().GetPopup<PopupInGameStart>();
                },
                90))
                << _story << Sight::Describe();
        }
        Book(end);
        if (isSkipped)  // chains go on while the clear is booked
            for (const char* line : {"sweets of the royale", "tacos", "dandelions"}) _books[line] = Now().at(line);
        _books["coins"] += coins;
        const bool isOnMap = Scene::Active().Name() == "WorldMap";
        if (isOnMap) EXPECT_TRUE(ReachesMap()) << _story << Sight::Describe();
        if (!isOnMap && !HasFailure()) EXPECT_TRUE(IsOffered()) << _story << Sight::Describe();
        Compare("after a clear");
        return !isOnMap && StaysForNext();
    }

    bool Leaves() {
        Note("| left");
        const bool hasChampion = Hero::IsUsingGauge;
        LayerManager::it().InGameUI()->SettingPanel()->OnEndBtnClicked();
        EXPECT_TRUE(Comes([] { return Attempt::IsWon() || Cast<PopupInGameExit>(Top()); })) << _story;
        if (Attempt::IsWon()) return Wins();
        EXPECT_TRUE(PressIf("BTN_quit")) << _story;
        if (Chance(30)) {  // the board may still meet the last goal
            Note("with the last goal");
            InGameController::Instance().MissionChecker()->ProcessClear();
        }
        if (Chance(15)) {
            Wait(0.1 * Draw(20));
            return Closes(", closed");
        }
        Book({.how = Ending::LEFT, .hasChampion = hasChampion});
        return IsAskedAgain("after leaving");
    }

    void LetTurnsRunOut() {
        Note("| lost");
        // Nobody moves while an event still opens the stage: its blows may even win it.
        Comes([] { return !LayerManager::it().EffectLayer()->IsBlockingTouch(); });
        InGameTurnCounter& turns = *InGameController::Instance().TurnCounter();
        if (!InGameController::Instance().MissionChecker()->IsClearOrFail()) {
            turns.SetEveryoneTubeData(1);
            turns.UpdateTurn(true);
        }
        EXPECT_TRUE(Comes([] { return Attempt::IsWon() || Cast<PopupInGameFail>(Top()); }))
            << _story << Sight::Describe();
        if (!Attempt::IsWon()) Wait(0.5);
    }
    // True when the player buys more turns.
    bool PlaysOn() {
        while (const auto popup = Cast<PopupInGameFail>(Top())) {
            const int price = PriceOn("TXT_price");
            const bool buys = price > 0 && _books["coins"] >= price && Chance(35);
            EXPECT_TRUE(PressIf(buys ? "BTN_buy" : "BTN_close")) << _story;
            Comes([&] { return !popup; }, 20);
            if (buys) {
                _books["coins"] -= price;
                Note(Text::Format("continue {0}", price));
                EXPECT_TRUE(Comes(IsPlayable)) << _story << Sight::Describe();
                EXPECT_EQ(InGameController::Instance().TurnCounter()->RemainTurn(), 5) << _story;
                return true;
            }
            Comes([] { return bool(Top()); }, 6);
        }
        Book({.how = Ending::LOST,
              .beans = 1,
              .sweets = DiradAdizuz::StagePoints(false),
              .hasChampion = Hero::IsUsingGauge});
        Comes([] { return Cast<PopupInGameInduce>(Top()) || PopupManager::Instance().GetPopup<PopupInGameStart>(); });
        TakeOffer();
        return false;
    }
    void TakeOffer() {
        const auto offer = Cast<PopupInGameInduce>(Top());
        if (!offer) return;
        Wait(0.5);
        const auto target =
            offer->GetParam<std::shared_ptr<ServerStatics::FailItemOffer>>(PopupInGameInduce::EParam::TARGET);
        const auto package = ServerStatics::ItemPackage::GetItemPackageById(target->item_package_id);
        const int price = package->cash;
        if (PressIf("BTN_use")) {
            Note("free " + package->item_ids);
        } else if (_books["coins"] >= price && Chance(60) && PressIf("BTN_buy")) {
            Note("bought " + package->item_ids);
            _books["coins"] -= price;
            Pay(package->item_ids);
        } else {
            PressIf("BTN_close");
        }
        Comes([&] { return !offer; }, 20);
    }

    bool IsAskedAgain(const char* when) {
        EXPECT_TRUE(IsOffered()) << _story << Sight::Describe();
        Compare(when);
        return StaysForNext();
    }
    bool StaysForNext() {
        if (HasFailure()) return false;
        if (Chance(60)) return Note("; again:"), true;
        PressIf("BTN_close");
        Wait(1);
        PressIf("BTN_ok");  // Ferrow, who came for an advert
        EXPECT_TRUE(ReachesMap()) << _story << Sight::Describe();
        Compare("on the map");
        return false;
    }

    bool _hasPaidHeart = false, _areOthersFull = false, _isHeartDue = false;
    bool _hadNetwork = false;  // when the goals were met: a clear without one brings the team nothing
    int _shells = 0, _burrito = 0;
};

}  // namespace

TEST_P(AttemptBooks, AgreeWithWhatThePlayerDid) {
    Begin(IsNight() ? 61 : 26);
    if (IsNight()) {
        Server::Instance().userflag_update({}, UserFlagExtension::HIGH_LEVEL_MY_SEASON, std::to_string(ROUND), false);
        Player().highLevelSeason = ROUND;
        _books = Now();
    }
    PlayVisits([this] {
        OpenStart();
        while (Plays() && !HasFailure()) {
        }
    });
}

INSTANTIATE_TEST_SUITE_P(Each, AttemptBooks, testing::Values("Road", "NightShift"),
                         [](const auto& info) { return std::string(info.param); });
