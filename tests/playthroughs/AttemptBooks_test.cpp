#include <gmock/gmock.h>
#include <cstdlib>
#include <map>
#include <random>
#include <set>

#include "core/ExtensionMethod.h"
#include "core/listeners/ObserverManager.h"
#include "core/routines/DelayedCall.h"
#include "data/ItemIdsData.h"
#include "data/PTEnums.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/clocks/HeartSimulator.h"
#include "data/model/records/Ranking.h"
#include "data/model/records/events/QuestInfo.h"
#include "data/model/records/races/RoyaleInfo.h"
#include "data/model/records/team/Burrito.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/offers/FailItemOffer.h"
#include "data/statics/rewards/LevelupReward.h"
#include "data/statics/rewards/RoyaleReward.h"
#include "data/statics/rewards/StageReward.h"
#include "data/statics/shop/ItemPackage.h"
#include "engine/interface/Label.h"
#include "engine/values/Text.h"
#include "events/EventRound.h"
#include "events/burrito/Burrito.h"
#include "events/coffee_cave/CoffeeCave.h"
#include "events/hero/Hero.h"
#include "events/levelup/LevelUp.h"
#include "events/mission_event/Summer19.h"
#include "events/pizza/Pizza.h"
#include "events/punch/Punch.h"
#include "events/quillon/Quillon.h"
#include "events/royale/DiradAdizuz.h"
#include "events/shared/StagePoints.h"
#include "events/skin_collect/Spring.h"
#include "events/skin_collect/Valentine.h"
#include "events/taco_racing/TacoRacing.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/InGameMissionChecker.h"
#include "server/PopupNetworkUnavailable.h"
#include "server/ServerRequestManager.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "shop/offers/GrowthPackage.h"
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
#include "ui/popup/PopupSimple.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"
#include "world/talk/PopupTalkBox.h"

using EventHelper::Burrito, EventHelper::CoffeeCave, EventHelper::DiradAdizuz, EventHelper::GrowthPackage,
    EventHelper::Hero, EventHelper::LevelUp, EventHelper::Pizza, EventHelper::Punch, EventHelper::Quillon,
    EventHelper::Spring, EventHelper::Summer19, EventHelper::TacoRacing, EventHelper::Valentine;

namespace {

constexpr int ROUND = 7, AX = PTEnums::INGAME_AX;
constexpr int BOOSTERS[] = {PTEnums::INGAME_ZUDAVU, PTEnums::INGAME_SKUNK, PTEnums::INGAME_RED_CLEANER,
                            PTEnums::INGAME_FERROW};

using Books = std::map<std::string, int>;

// How a stage has ended, for who keeps the books.
struct Ending {
    enum { WON, LOST, LEFT } how;
    int tacos = 0, beans = 0, sweets = 0, dandelions = 0;
    int shells = 0, burrito = 0;  // as promised at "Play"
    bool hasChampion = false;     // he was out, so his gauge stands still
    bool isNight = false;
};

// A live event has a line for each of its values. `after` is what a stage makes of the books before it.
struct EventLine {
    const char* name;
    int (*now)();
    int (*after)(const Books& before, const Ending& end);
};

int OnTheirWay(int event) {
    const auto portion = StagePoints::OnTheirWay(event, ROUND);
    return portion.progress + portion.backup;
}

template <class Event> int PointsOf(int waiting) {
    return Event::It().Points() + waiting + OnTheirWay(Event::EVENT_ID);
}

const EventLine EVENT_LINES[] = {
    {"charge of the drone", [] { return Pizza::It().GetBackupData(ROUND); },
     [](const Books& before, const Ending& end) {
         return end.how == Ending::WON ? before.at("charge of the drone") + 1 : 0;
     }},
    {"punch", [] { return Punch::It().GetPower(ROUND); },
     [](const Books& before, const Ending& end) {
         return std::clamp(before.at("punch") + (end.how == Ending::WON ? 1 : -1), 0, 3);
     }},
    {"coins of Punch", [] { return PointsOf<Punch>(Punch::It().GetBackupData(ROUND)); },
     [](const Books& before, const Ending& end) {
         return before.at("coins of Punch") +
                (end.how == Ending::WON ? Punch::It().GetScoreTable(before.at("punch")) : 0);
     }},
    {"champion", [] { return Hero::It().GetPower(ROUND); },
     [](const Books& before, const Ending& end) {
         int gauge = before.at("champion");
         if (end.how != Ending::WON && gauge >= Hero::It().MaxPower()) gauge = 0;
         return gauge + (end.how != Ending::LEFT && !end.hasChampion);
     }},
    {"stages of Hero", [] { return PointsOf<Hero>(Hero::It().GetBackupData(ROUND)); },
     [](const Books& before, const Ending& end) { return before.at("stages of Hero") + (end.how == Ending::WON); }},
    {"tacos", [] { return PointsOf<TacoRacing>(TacoRacing::It().GetProgressData(ROUND)); },
     [](const Books& before, const Ending& end) {
         return before.at("tacos") + (end.how == Ending::WON ? end.tacos : 0);
     }},
    {"beans",
     [] {
         return CoffeeCave::It().Beans(ROUND) + CoffeeCave::It().GetProgressData(ROUND) +
                OnTheirWay(CoffeeCave::EVENT_ID);
     },
     [](const Books& before, const Ending& end) { return before.at("beans") + end.beans; }},
    {"level-up", [] { return LevelUp::It().GetProgressData(ROUND); },
     [](const Books& before, const Ending& end) {
         const bool counts = end.how == Ending::WON && !end.isNight;
         return std::min(before.at("level-up") + counts, LevelUp::FullCount());
     }},
    {"growth package", [] { return GrowthPackage::It().GetProgressData(ROUND); },
     [](const Books& before, const Ending& end) {
         return std::min(before.at("growth package") + (end.how == Ending::WON), GrowthPackage::StageMax());
     }},
    {"sweets of the royale",
     [] {
         const auto& own = ServerModel::Instance().royale_private_info;
         const auto& inTeam = ServerModel::Instance().royale_race_info;
         return (own ? ExtensionMethod::IntValue(own->cnt) : 0) + (inTeam ? inTeam->Points() : 0) +
                DiradAdizuz::It().GetProgressData(ROUND) + OnTheirWay(DiradAdizuz::EVENT_ID);
     },
     [](const Books& before, const Ending& end) { return before.at("sweets of the royale") + end.sweets; }},
    {"burrito",
     [] {
         const auto& share = ServerModel::Instance().burrito_user_info;
         return (share ? share->point : 0) + Burrito::It().GetProgressData(ROUND) + OnTheirWay(Burrito::EVENT_ID);
     },
     [](const Books& before, const Ending& end) {
         return before.at("burrito") + (end.how == Ending::WON ? end.burrito : 0);
     }},
    {"quest",
     [] {
         const auto& quest = ServerModel::Instance().quest_info;
         return (quest ? quest->point : 0) + Quillon::It().GetProgressData(ROUND) + OnTheirWay(Quillon::EVENT_ID);
     },
     [](const Books& before, const Ending& end) { return before.at("quest") + (end.how != Ending::LEFT); }},
    {"shells", [] { return Summer19::It().GetBackupData(ROUND); },
     [](const Books& before, const Ending& end) {
         return before.at("shells") + (end.how == Ending::WON ? end.shells : 0);
     }},
    {"dandelions", [] { return Spring::It().GetBackupData(ROUND); },
     [](const Books& before, const Ending& end) {
         return before.at("dandelions") + (end.how == Ending::WON ? end.dandelions : 0);
     }},
    {"roses", [] { return Valentine::It().GetBackupData(ROUND); },
     [](const Books& before, const Ending& end) { return before.at("roses") + (end.how == Ending::WON); }},
};

// Attempts at stages, drawn at random, beside the books that the player would keep: boosters, axes, continues, offers;
// they win, lose, leave, and close the game at any moment; endless goods come and run out, and answers are late or
// lost. tools/attempts plays on with other seeds.
class AttemptBooks : public OnEventDays, public testing::WithParamInterface<const char*> {
protected:
    static ServerModel& Player() { return ServerModel::Instance(); }
    static OfflineValidationDataManager& Log() { return OfflineValidationDataManager::Instance(); }
    static bool IsNight() { return GetParam() == std::string("NightShift"); }
    static int Option(const char* name, int usual) {
        const char* given = std::getenv(name);
        return given ? std::atoi(given) : usual;
    }

    // Chance

    int Draw(int count) { return int(_random() % unsigned(count)); }
    bool Chance(int percent) { return Draw(100) < percent; }
    void Note(const std::string& what) { _story += " " + what; }

    // The books

    static Books Now() {
        Books now{{"hearts", Player().user_attr->heart},
                  {"coins", Player().user_attr->cash},
                  {"stars", Player().user_attr->star},
                  {"stage", Player().currentStage()},
                  {"axes", InGameItemManager::OwnedCount(AX)}};
        for (const int id : BOOSTERS) now[NameOf(id)] = InGameItemManager::OwnedCount(id);
        for (const EventLine& line : EVENT_LINES) now[line.name] = line.now();
        if (IsNight()) {
            now["level"] = ServerDatas::Ranking::GetMyLevel();
            now["streak"] = InGameDataManager::it().GetWinningStreakCount();
        }
        return now;
    }
    static std::string NameOf(int booster) { return Text::Format("booster {0}", booster); }

    // What the events have handed over: cards of the growth package, presents of the level-up, the own prize of the
    // royale.
    void TakePrizes() {
        const GrowthPackage& package = GrowthPackage::It();
        if (const auto rounds = package.Get(false); !rounds.empty())
            for (const int cards = package.GetCompletedRewardCount(*rounds.front()); _cards < cards; ++_cards)
                Pay(GrowthPackage::RewardItems());
        LevelUp::It().ServerAPI_info(ROUND);
        for (const auto& [id, present] : Statics::Instance().levelup_reward)
            if (LevelUp::It().IsTaken(ROUND, present->id) && _presents.insert(present->id).second)
                Pay(present->item_ids);
        const auto& own = Player().royale_private_info;
        if (own && own->IsCompleted() && !std::exchange(_isInTeam, true))
            Pay(DiradAdizuz::RewardFor("private")->item_ids);
    }
    void Compare(const char* when) {
        TakePrizes();
        const Books now = Now();
        std::string differences;
        for (const auto& [line, count] : now)
            if (count != _books[line])
                differences += Text::Format("\n    {0}: {1}, not {2}", line, count, _books[line]);
        EXPECT_EQ(differences, "") << when << ":" << _story;
        _books = now;
    }
    void Pay(const std::string& itemIds) {
        for (const ItemIdsData& item : ItemIdsData::ParseItemIDs(itemIds)) {
            if (item.item_type == ItemIdsData::CASH) _books["coins"] += item.item_count;
            if (item.item_type == ItemIdsData::ITEM && item.item_subId == AX) _books["axes"] += item.item_count;
            for (const int id : BOOSTERS)
                if (item.item_type == ItemIdsData::ITEM && item.item_subId == id) _books[NameOf(id)] += item.item_count;
        }
    }
    void Book(Ending end) {
        const Books before = _books;
        end.shells = _shells, end.burrito = _burrito;
        for (const EventLine& line : EVENT_LINES) _books[line.name] = line.after(before, end);
        if (end.how != Ending::WON) {
            if (IsNight()) _books["streak"] = 0;
            return;
        }
        if (_isHeartDue) ++_books["hearts"];
        if (IsNight()) {
            ++_books["level"];
            ++_books["streak"];
            return;
        }
        ++_books["stars"];
        if (const auto reward = Statics::Instance().stage_reward.Get(_books["stage"]++)) Pay(reward->item_ids);
    }

    // What the player does

    // Alerts of a server out of reach are answered as they come.
    static bool Comes(const std::function<bool()>& condition, double seconds = 60) {
        return WaitUntil(
            [&] {
                if (Cast<PopupSimple>(Top()) || Cast<PopupNetworkUnavailable>(Top())) Top()->OnAndroidBackbutton();
                return condition();
            },
            seconds);
    }
    static bool PressIf(const char* name) {
        if (!Top()) return false;
        for (const auto& button : Top()->gameObject->GetComponentsInChildren<Button>())
            if (button->gameObject->name == name && button->gameObject->IsActive()) return button->Click(), true;
        return false;
    }
    // From now on it is lost by who closes the game.
    static bool Counts() {
        const InGameDataManager& record = InGameDataManager::it();
        return IsPlayable() && record.GetStageTryCount() > record.GetStageFailCount() + record.GetStageQuitCount();
    }
    static int PriceOn(const char* sign) {
        for (const auto& label : Top()->gameObject->GetComponentsInChildren<Label>())
            if (label->gameObject->name == sign)
                return Text::ParseInt(Text::Replace(label->GetText(), ",", "")).value_or(0);
        return 0;
    }
    static bool IsPlayable() {
        if (!InGameController::IsRunning()) return false;
        const auto touch = InGameController::Instance().Touch();
        return PopupManager::Instance().hasNoPopup() && InGame::isInitialized && touch && touch->IsTouchable() &&
               !LoadingManager::Instance().IsShowing();
    }
    static bool ReachesMap() {
        const bool isThere = WaitUntil(
            [] {
                if (Top()) Top()->OnAndroidBackbutton();
                return IsLive() && PopupManager::Instance().hasNoPopup();
            },
            120);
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
    bool ListensThere() {
        if (const auto talk = PopupManager::Instance().GetPopup<PopupTalkBox>()) return talk->OnNextBtnClicked(), true;
        const auto reward = PopupManager::Instance().GetPopup<PopupSubtitleMissionAllClear>();
        if (reward) reward->OnClick();
        return bool(reward);
    }

    void DisturbTheServer() {
        if (Chance(15)) {
            Order("", {Fault::HOLD});
            Note("late");
            DelayedCall::Instance().Call(0.3f + 0.1f * float(Draw(60)), [this] { ReleaseHeld(); });
        } else if (Chance(8)) {
            Order("batch", {Fault::LOSE_REPLY});
            Note("lost");
        } else if (Chance(8)) {
            Order("offline/hb/log", {Fault::LOSE_REPLY});
            Note("lost log");
        }
    }
    void ChangeEndlessGoods() {
        if (Chance(12)) Log().GrantAll(1004, "3:20001:1"), Note("endless hearts");
        if (Chance(12)) Log().GrantAll(1004, "3:30011:1"), Note("endless booster");
        if (Chance(12)) Log().GrantAll(1004, "3:50001:1"), Note("hot time");
        if (Chance(12)) LetHoursPass();
        Wait(1.5);
        _books["hearts"] = Player().user_attr->heart;
    }
    void LetHoursPass() {
        Later(TimeSpan::FromHours(3));
        Note("3 hours");
        ReleaseHeld();  // no heart grows before the answers are there
        Comes([] { return !ServerRequestManager::Instance().IsWaitingForServerResponse(); });
        Wait(2);
    }
    void StartAnew() {
        ReleaseHeld();
        Launch();
        EXPECT_TRUE(Comes([] { return Scene::Active().Name() == "WorldMap"; })) << _story << TitleStatus();
        EXPECT_TRUE(ReachesMap()) << _story << Sight::Describe();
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
        Compare("in the stage");
        return GoesOn();
    }
    void BookStart(const std::vector<int>& paid) {
        if (_hasPaidHeart) --_books["hearts"];
        _areOthersFull = Player().heartSimulator->IsFull();
        _isHeartDue = _hasPaidHeart;
        for (const int id : paid) --_books[NameOf(id)];
    }

    void Move() {
        if (!WaitUntil([] { return bool(Sight::Hint()); }, 10)) return;
        const auto move = Sight::Hint();
        if (move->from == move->to) Tap(move->from);
        else Drag(move->from, move->to);
        Note("move");
        Wait(3);
    }
    void UseAx() {
        if (!WaitUntil([] { return bool(Sight::Hint()); }, 10) || !InGameItemManager::it().ActivateItem(AX)) return;
        for (int cell = 0; cell < BoardSize::cells; ++cell) {
            if (!InGameItemManager::CheckRemovableByRemoveAtItem(cell)) continue;
            InGameItemManager::it().UseActiveItem(AX, cell);
            --_books["axes"];
            Note("ax");
            return Wait(4);
        }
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

    Books _books;
    std::string _story;
    bool _hasPaidHeart = false, _areOthersFull = false, _isHeartDue = false;
    bool _isInTeam = false;  // of the royale
    int _cards = 0, _shells = 0, _burrito = 0;
    std::set<int> _presents;
    std::minstd_rand _random;
};

}  // namespace

TEST_P(AttemptBooks, AgreeWithWhatThePlayerDid) {
    Json events = Json::Array();
    for (const int id : std::initializer_list<int>{
             PermanentEventExtension::GROWTH_PACKAGE, PermanentEventExtension::LEVELUP_EVENT,
             PermanentEventExtension::PUNCH, PermanentEventExtension::HERO_EVENT, PermanentEventExtension::TACO_RACING,
             PermanentEventExtension::COFFEE_EVENT, PermanentEventExtension::VALENTINE_EVENT,
             PermanentEventExtension::HIGH_LEVEL, PermanentEventExtension::PIZZA_DRON, DiradAdizuz::EVENT_ID,
             Burrito::EVENT_ID, Quillon::EVENT_ID, Summer19::EVENT_ID, Spring::EVENT_ID})
        events.Add(Json::Object().Set("id", id).Set("event_id", id).Set("subevent_id", ROUND));
    ServeEvents(events.Write());
    ServeTable("team", R"([{"key": "team_burrito_goal_point", "value": "99999"}])");
    ServeTable("systems", SettingsWith({{"ingame_event_block_gauge_max_count", "4"}}));  // dandelions in a few moves
    ServeTable("quillon_quest",
               R"([{"id": 10002, "server_enable": 1, "weight": 1, "tier": 1, "type": "level", "min_level_s1": 1,
                    "condition": "{\"action\": \"Play\"}", "goal": 9999, "clear": 0, "indicator": 2,
                    "icon": "quest_play", "title": "QUILLON_QUEST_10001"}])");
    ServeTable("valentine", "[]");  // whose rewards the map pays
    ServeTable("ranking_stage", R"([{"id": 0, "stage": 0, "type": 999, "stage_id": "3-3"}])");  // and no treasure
    Approach(IsNight() ? 61 : 26);
    for (const std::string_view known :
         {UserFlagExtension::PIZZA_DRON_TUTORIAL.Name(), UserFlagExtension::QUILLON_TUTORIAL.Name(),
          UserFlagExtension::TEAM_POLICY_AGREE.Name()})
        Server::Instance().userflag_update({}, std::string(known), "1", false);
    bool hasJoined = false;
    Server::Instance().team_joinTeam([&](bool isSuccess) { hasJoined = isSuccess; }, 1, "Anna", 0, false);
    ASSERT_TRUE(WaitUntil([&] { return hasJoined; }));
    StartGame();
    ASSERT_TRUE(ReachesMap()) << Sight::Describe();
    if (IsNight()) {
        Server::Instance().userflag_update({}, UserFlagExtension::HIGH_LEVEL_MY_SEASON, std::to_string(ROUND), false);
        Player().highLevelSeason = ROUND;
    }
    bool hasQuest = false;
    Server::Instance().quillon_getQuest([&](bool isSuccess) { hasQuest = isSuccess; }, false, ROUND, "none", "", false);
    ASSERT_TRUE(WaitUntil([&] { return hasQuest; }));
    GrowthPackage& package = GrowthPackage::It();
    ASSERT_FALSE(package.Get(false).empty());
    package.Join(*package.Get(false).front());
    Log().GrantAll(1004, "1:0:9000,3:3001:4,3:3002:4,3:3003:4,3:3004:4,3:3011:4");

    _random.seed(unsigned(Option("SEED", 1)));
    _books = Now();
    for (int visit = 0; visit < Option("VISITS", 3) && !HasFailure(); ++visit) {
        _story = "";
        OpenStart();
        while (Plays() && !HasFailure()) {
        }
        if (!std::getenv("VISITS")) continue;
        std::printf("%s\n   ", _story.c_str());
        for (const auto& [line, count] : _books) std::printf(" %s %d,", line.c_str(), count);
        std::printf("\n");
    }
}

INSTANTIATE_TEST_SUITE_P(Each, AttemptBooks, testing::Values("Road", "NightShift"),
                         [](const auto& info) { return std::string(info.param); });
