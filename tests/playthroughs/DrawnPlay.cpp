#include "playthroughs/DrawnPlay.h"

#include <cstdlib>
#include "core/ExtensionMethod.h"
#include "core/routines/DelayedCall.h"
#include "data/ItemIdsData.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/events/QuestInfo.h"
#include "data/model/records/races/RoyaleInfo.h"
#include "data/model/records/team/Burrito.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/rewards/LevelupReward.h"
#include "data/statics/rewards/RoyaleReward.h"
#include "engine/interface/Label.h"
#include "engine/values/Text.h"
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
#include "puzzle/board/BoardSize.h"
#include "server/PopupNetworkUnavailable.h"
#include "server/ServerRequestManager.h"
#include "shop/offers/GrowthPackage.h"
#include "stage/items/InGameItemManager.h"
#include "tools/journey/Sight.h"
#include "ui/popup/PopupSimple.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"
#include "world/talk/PopupTalkBox.h"

using EventHelper::Burrito, EventHelper::CoffeeCave, EventHelper::DiradAdizuz, EventHelper::GrowthPackage,
    EventHelper::Hero, EventHelper::LevelUp, EventHelper::Pizza, EventHelper::Punch, EventHelper::Quillon,
    EventHelper::Spring, EventHelper::Summer19, EventHelper::TacoRacing, EventHelper::Valentine;

static constexpr int ROUND = 7;

static int OnTheirWay(int event) {
    const auto portion = StagePoints::OnTheirWay(event, ROUND);
    return portion.progress + portion.backup;
}

template <class Event> static int PointsOf(int waiting) {
    return Event::It().Points() + waiting + OnTheirWay(Event::EVENT_ID);
}

static constexpr EventLine LINES[] = {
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

std::span<const EventLine> EventLines() { return LINES; }

static int Option(const char* name, int usual) {
    const char* given = std::getenv(name);
    return given ? std::atoi(given) : usual;
}

void DrawnPlay::Begin(int nextStage, std::initializer_list<int> furtherEvents) {
    std::vector<int> ids{PermanentEventExtension::GROWTH_PACKAGE,
                         PermanentEventExtension::LEVELUP_EVENT,
                         PermanentEventExtension::PUNCH,
                         PermanentEventExtension::HERO_EVENT,
                         PermanentEventExtension::TACO_RACING,
                         PermanentEventExtension::COFFEE_EVENT,
                         PermanentEventExtension::VALENTINE_EVENT,
                         PermanentEventExtension::HIGH_LEVEL,
                         PermanentEventExtension::PIZZA_DRON,
                         DiradAdizuz::EVENT_ID,
                         Burrito::EVENT_ID,
                         Quillon::EVENT_ID,
                         Summer19::EVENT_ID,
                         Spring::EVENT_ID};
    ids.insert(ids.end(), furtherEvents);
    Json events = Json::Array();
    for (const int id : ids) events.Add(Json::Object().Set("id", id).Set("event_id", id).Set("subevent_id", ROUND));
    ServeEvents(events.Write());
    ServeTable("team", R"([{"key": "team_burrito_goal_point", "value": "99999"}])");
    ServeTable("systems", SettingsWith({{"ingame_event_block_gauge_max_count", "4"}}));  // dandelions in a few moves
    ServeTable("quillon_quest",
               R"([{"id": 10002, "server_enable": 1, "weight": 1, "tier": 1, "type": "level", "min_level_s1": 1,
                    "condition": "{\"action\": \"Play\"}", "goal": 9999, "clear": 0, "indicator": 2,
                    "icon": "quest_play", "title": "QUILLON_QUEST_10001"}])");
    ServeTable("valentine", "[]");  // whose rewards the map pays
    ServeTable("ranking_stage", R"([{"id": 0, "stage": 0, "type": 999, "stage_id": "3-3"}])");  // and no treasure
    Approach(nextStage);
    for (const std::string_view known :
         {UserFlagExtension::PIZZA_DRON_TUTORIAL.Name(), UserFlagExtension::QUILLON_TUTORIAL.Name(),
          UserFlagExtension::TEAM_POLICY_AGREE.Name()})
        Server::Instance().userflag_update({}, std::string(known), "1", false);
    bool hasJoined = false;
    Server::Instance().team_joinTeam([&](bool isSuccess) { hasJoined = isSuccess; }, 1, "Anna", 0, false);
    ASSERT_TRUE(WaitUntil([&] { return hasJoined; }));
    StartGame();
    ASSERT_TRUE(ReachesMap()) << Sight::Describe();
    bool hasQuest = false;
    Server::Instance().quillon_getQuest([&](bool isSuccess) { hasQuest = isSuccess; }, false, ROUND, "none", "", false);
    ASSERT_TRUE(WaitUntil([&] { return hasQuest; }));
    GrowthPackage& package = GrowthPackage::It();
    ASSERT_FALSE(package.RunningOrInRewardTime().empty());
    package.Join(*package.RunningOrInRewardTime().front());
    Log().GrantAll(1004, "1:0:9000,3:3001:4,3:3002:4,3:3003:4,3:3004:4,3:3011:4");

    _random.seed(unsigned(Seed()));
    _books = Now();
}

void DrawnPlay::BeginWithoutEvents(int nextStage) {
    Approach(nextStage);
    ASSERT_TRUE(ReachesMap()) << Sight::Describe();
    _random.seed(unsigned(Seed()));
    _books = Now();
}

int DrawnPlay::Seed() { return Option("SEED", 1); }

void DrawnPlay::PlayVisits(const std::function<void()>& visit) {
    for (int visits = Option("VISITS", 3); visits > 0 && !HasFailure(); --visits) {
        _story = "";
        visit();
        if (!std::getenv("VISITS")) continue;
        std::printf("%s\n   ", _story.c_str());
        for (const auto& [line, count] : _books) std::printf(" %s %d,", line.c_str(), count);
        std::printf("\n");
    }
}

// The books

Books DrawnPlay::Now() {
    Books now{{"hearts", Player().user_attr->heart},
              {"coins", Player().user_attr->cash},
              {"stars", Player().user_attr->star},
              {"stage", Player().currentStage()},
              {"axes", InGameItemManager::OwnedCount(AX)}};
    for (const int id : BOOSTERS) now[NameOf(id)] = InGameItemManager::OwnedCount(id);
    for (const EventLine& line : LINES) now[line.name] = line.now();
    return now;
}

std::string DrawnPlay::NameOf(int booster) { return Text::Format("booster {0}", booster); }

// What the events have handed over: cards of the growth package, presents of the level-up, the own prize of the
// royale.
void DrawnPlay::TakePrizes() {
    const GrowthPackage& package = GrowthPackage::It();
    if (const auto rounds = package.RunningOrInRewardTime(); !rounds.empty())
        for (const int cards = package.GetCompletedRewardCount(*rounds.front()); _cards < cards; ++_cards)
            Pay(GrowthPackage::RewardItems());
    LevelUp::It().ServerAPI_info(ROUND);
    for (const auto& [id, present] : Statics::Instance().levelup_reward)
        if (LevelUp::It().IsTaken(ROUND, present->id) && _presents.insert(present->id).second) Pay(present->item_ids);
    const auto& own = Player().royale_private_info;
    if (own && own->IsCompleted() && !std::exchange(_isInTeam, true)) Pay(DiradAdizuz::RewardFor("private")->item_ids);
}

void DrawnPlay::Compare(const char* when) {
    TakePrizes();
    const Books now = Now();
    std::string differences;
    for (const auto& [line, count] : now)
        if (count != _books[line]) differences += Text::Format("\n    {0}: {1}, not {2}", line, count, _books[line]);
    EXPECT_EQ(differences, "") << when << ":" << _story;
    _books = now;
}

void DrawnPlay::Pay(const std::string& itemIds) {
    for (const ItemIdsData& item : ItemIdsData::ParseItemIDs(itemIds)) {
        if (item.item_type == ItemIdsData::CASH) _books["coins"] += item.item_count;
        if (item.item_type == ItemIdsData::ITEM && item.item_subId == AX) _books["axes"] += item.item_count;
        for (const int id : BOOSTERS)
            if (item.item_type == ItemIdsData::ITEM && item.item_subId == id) _books[NameOf(id)] += item.item_count;
    }
}

// Alerts of a server out of reach are answered as they come.
bool DrawnPlay::Comes(const std::function<bool()>& condition, double seconds) {
    return WaitUntil(
        [&] {
            if (Cast<PopupSimple>(Top()) || Cast<PopupNetworkUnavailable>(Top())) Top()->OnAndroidBackbutton();
            return condition();
        },
        seconds);
}

bool DrawnPlay::PressIf(const char* name) {
    if (!Top()) return false;
    for (const auto& button : Top()->gameObject->GetComponentsInChildren<Button>())
        if (button->gameObject->name == name && button->gameObject->IsActive()) return button->Click(), true;
    return false;
}

int DrawnPlay::PriceOn(const char* sign) {
    for (const auto& label : Top()->gameObject->GetComponentsInChildren<Label>())
        if (label->gameObject->name == sign)
            return Text::ParseInt(Text::Replace(label->GetText(), ",", "")).value_or(0);
    return 0;
}

bool DrawnPlay::IsPlayable() {
    if (!InGameController::IsRunning()) return false;
    const auto touch = InGameController::Instance().Touch();
    return PopupManager::Instance().hasNoPopup() && InGame::isInitialized && touch && touch->IsTouchable() &&
           !LoadingManager::Instance().IsShowing();
}

bool DrawnPlay::ListensThere() {
    if (const auto talk = PopupManager::Instance().GetPopup<PopupTalkBox>()) return talk->OnNextBtnClicked(), true;
    const auto reward = PopupManager::Instance().GetPopup<PopupSubtitleMissionAllClear>();
    if (reward) reward->OnClick();
    return bool(reward);
}

bool DrawnPlay::ReachesMap() {
    return WaitUntil(
        [] {
            if (Top()) Top()->OnAndroidBackbutton();
            return IsLive() && PopupManager::Instance().hasNoPopup();
        },
        120);
}

void DrawnPlay::Move(double seconds) {
    if (!WaitUntil([] { return bool(Sight::Hint()); }, 10)) return;
    const auto move = Sight::Hint();
    if (move->from == move->to) Tap(move->from);
    else Drag(move->from, move->to);
    Note("move");
    Wait(seconds);
}

void DrawnPlay::UseAx() {
    if (!WaitUntil([] { return bool(Sight::Hint()); }, 10) || !InGameItemManager::it().ActivateItem(AX)) return;
    for (int cell = 0; cell < BoardSize::cells; ++cell) {
        if (!InGameItemManager::CheckRemovableByRemoveAtItem(cell)) continue;
        InGameItemManager::it().UseActiveItem(AX, cell);
        --_books["axes"];
        Note("ax");
        return Wait(4);
    }
}

void DrawnPlay::DisturbTheServer() {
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

void DrawnPlay::ChangeEndlessGoods() {
    if (Chance(12)) Log().GrantAll(1004, "3:20001:1"), Note("endless hearts");
    if (Chance(12)) Log().GrantAll(1004, "3:30011:1"), Note("endless booster");
    if (Chance(12)) Log().GrantAll(1004, "3:50001:1"), Note("hot time");
    if (Chance(12)) LetHoursPass();
    Wait(1.5);
    _books["hearts"] = Player().user_attr->heart;
}

void DrawnPlay::LetHoursPass() {
    Later(TimeSpan::FromHours(3));
    Note("3 hours");
    ReleaseHeld();  // no heart grows before the answers are there
    Comes([] { return !ServerRequestManager::Instance().IsWaitingForServerResponse(); });
    Wait(2);
}

void DrawnPlay::StartAnew() {
    ReleaseHeld();
    Launch();
    EXPECT_TRUE(Comes([] { return Scene::Active().Name() == "WorldMap"; })) << _story << TitleStatus();
    EXPECT_TRUE(ReachesMap()) << _story << Sight::Describe();
}
