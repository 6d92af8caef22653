#include "data/model/UserFlagExtension.h"
#include "data/model/records/Message.h"
#include "data/model/records/events/QuillonInfo.h"
#include "data/model/records/messages/MessageStat.h"
#include "data/model/records/tube/TubeUserInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "engine/interface/Label.h"
#include "engine/values/Text.h"
#include "events/EventRound.h"
#include "events/high_level/HighLevel.h"
#include "events/levelup/LevelUp.h"
#include "events/quillon/Quillon.h"
#include "events/skin_collect/Christmas.h"
#include "events/wendel/WendelFinds.h"
#include "locale/ProjectExtensions.h"
#include "localserver/Database.h"
#include "localserver/Settlement.h"
#include "server/UnseenRewards.h"
#include "shop/offers/GrowthPackage.h"
#include "social/PopupHeartBox.h"
#include "social/inbox/MessageBoxCell.h"
#include "tools/journey/Errands.h"
#include "tools/journey/EventTour.h"

namespace {

using EventHelper::Christmas;
using EventHelper::GrowthPackage;
using EventHelper::LevelUp;
using EventHelper::Quillon;
using EventHelper::SkinCollect;
using ServerDatas::Batch;

// What a player does for an event in the last minute of its round.
struct Deed {
    const char* name;
    int event;
    void (*act)();
    void (*prepare)() = [] {};  // on the first day
    int days = 2;
    int stage = 25;
    const char* rewards = "";    // reasons in the server's table "gains", where the event's tour has none
    bool (*isPaid)() = nullptr;  // for what isn't there either
    const char* claim = "";      // the call that asks for it, where the map does so by itself

    friend std::ostream& operator<<(std::ostream& out, const Deed& deed) { return out << deed.name; }
};

class DeedDays : public OnEventDays {
public:
    static constexpr int ROUND = 7;

    explicit DeedDays(const Deed& deed) : deed(deed) {}

    static void Send(const std::vector<Batch>& calls) {
        Json all = Json::Array();
        for (const Batch& call : calls) all.Add(call);
        std::optional<bool> answer;
        Server::Instance().batch([&](bool isSuccess) { answer = isSuccess; }, all);
        ASSERT_TRUE(WaitUntil([&] { return answer.has_value(); }) && *answer);
    }
    // Its end is for the test: the clear screen, and the arrival on the map.
    static void ClearStage() {
        InGameStarter::Start("STAGE_" + std::to_string(ServerModel::Instance().currentStage()), 1);
        ASSERT_TRUE(WaitUntil([] {
            const auto touch = InGameController::Instance().Touch();
            return InGame::isInitialized && touch && touch->IsTouchable() && !LoadingManager::Instance().IsShowing();
        }));
        InGameController::Instance().MissionFinisher()->ClearGame();
        Frames(1);
    }
    static void CloseAll() {
        EXPECT_TRUE(WaitUntil(
            [] {
                if (Top()) Top()->OnAndroidBackbutton();
                return PopupManager::Instance().hasNoPopup() && IsLive();
            },
            90));
    }

    // Before, or in the last minute
    static void JoinTeam() {
        bool hasJoined = false;
        Server::Instance().team_joinTeam([&](bool isSuccess) { hasJoined = isSuccess; }, 1, "Anna", 0, false);
        EXPECT_TRUE(WaitUntil([&] { return hasJoined; }));
        for (EventHelper::EventBase* event : EventHelper::EventInstances())
            event->OnJoinTeam(1);  // as the team's page does
        Wait(1);
    }

    static void DrawCard() {
        Send({Server::Instance().taro({}, ROUND, true), Server::Instance().taro_drawCard({}, ROUND, true)});
    }
    static void DrawFourCards() {
        for (int day = 1; day <= 4; ++day) {
            DrawCard();
            if (day < 4) Later(TimeSpan::FromHours(24));
        }
    }

    static void AskForQuest() {
        Server& server = Server::Instance();
        UserFlagExtension::QUILLON_TUTORIAL.Set(true);
        Send({server.quillon({}, false, ROUND, true),
              server.quillon_getQuest({}, false, ROUND, Quillon::METHOD_NONE, "", true)});
    }
    static void ChargeBattery() {
        Server& server = Server::Instance();
        while (!Quillon::It().IsBatteryFull() && !testing::Test::HasFailure()) {
            AskForQuest();
            Send({server.quillon_addPoint({}, false, ROUND, 1, true),
                  server.quillon_questClear({}, false, ROUND, true)});
        }
    }

    static void ScoreInTheTube() {
        Server& server = Server::Instance();
        Send({server.tube_startgame({}, ROUND, "tuto", true)});
        const std::string key = ServerModel::Instance().tube_user_info->game_key;
        Send({server.tube_endgame({}, ROUND, key, 500, "", true)});
    }

    static void Brew() {
        Server& server = Server::Instance();
        Send({server.coffee_addBean({}, ROUND, 3, true), server.coffee_makeCoffee({}, ROUND, "tuto", false, true)});
    }

    static void ReachOwnGoal() { Send({Server::Instance().royale_addPrivateCnt({}, ROUND, 5000, true)}); }
    static void ShineInATeam() { Send({Server::Instance().royale_addCnt({}, ROUND, 5000, true)}); }
    static void JoinRoyaleTeam() {
        ReachOwnGoal();
        Send({Server::Instance().royale_completePrivateMission({}, ROUND, true)});
        CloseAll();
    }

    static void ClearTwoLevels() {
        Server& server = Server::Instance();
        for (int level = 1; level <= 2; ++level)
            Send({server.ranking_update_point({}, ROUND, 10, true),
                  server.ranking_stageClear({}, ROUND, level, 0, true, true)});
    }

    static void BuyAllLooks() {
        for (const auto& look : Christmas::It().SkinsOf(1)) EXPECT_TRUE(SkinCollect::TakeSkin(*look));
    }

    // For so many days that they end with the sale.
    static void BuyGrowth() {
        GrowthPackage& package = GrowthPackage::It();
        const auto round = package.Running().front();
        package.SetDateData(ROUND, round->start_date);
        const TimeSpan days = package.GetEndTime(*round) - round->start_date;
        package.SetDateData(ROUND, round->end_date.AddHours(-days.TotalHours()));
        package.SetProgressData(ROUND, GrowthPackage::StageStep() - 1, false);
    }

protected:
    // One after the other, without a pause.
    void ServeRounds(int count, int first = ROUND) {
        if (first == ROUND) _begun = DateTime::UtcNow().Date();
        Json rounds = Json::Array();
        for (int number = first; number < first + count; ++number) {
            const DateTime begins = _begun.AddDays((number - ROUND) * deed.days);
            Json round = Json::Object().Set("id", number).Set("event_id", deed.event).Set("subevent_id", number);
            round.Set("timer_type", 1).Set("start_date", begins.ToText());
            rounds.Add(round.Set("end_date", begins.AddDays(deed.days).AddSeconds(-1).ToText()));
        }
        ServeEvents(rounds.WriteCompact());
        ServeTable("team",
                   R"([{"key": "join_min_level", "value": "20"}, {"key": "team_burrito_goal_point", "value": "10"},
                               {"key": "team_burrito_reward", "value": "1:0:200"}])");
        ServeRows("valentine", R"([{"id": 1, "race_id": 7, "index": "step_1", "price": 1, "item_ids": "1:0:10"}])");
        ServeRows("quillon_quest", R"([{"id": 21, "server_enable": 1, "weight": 1, "tier": 3, "goal": 1,
            "min_level_s1": 1, "type": "level", "condition": "{\"action\": \"Play\"}", "bonus_reward": "1:0:50"}])");
    }
    TimeSpan Left() const {
        for (const auto& [id, round] : Statics::Instance().permanent_event)
            if (round->event_id == deed.event && round->subevent_id == ROUND) return round->GetLeftTime();
        return {};
    }

    void EarnItInTheLastMinute();
    void CollectIt();

    // Names of calls
    std::string RewardsOfEvent() const {
        if (*deed.rewards) return deed.rewards;
        for (const EventTour& tour : EventTour::All())
            if (tour.event == deed.event) return *tour.finalReward ? tour.finalReward : tour.otherRewards;
        return "";
    }
    std::int64_t CountInBooks(const std::string& reasons, bool lettersOnly = false) const {
        Local::Database books(serverOptions.database, false);
        return std::ranges::count_if(books.Run("SELECT reason, goods FROM gains"), [&](const auto& row) {
            return row[1].starts_with("letters:") == lettersOnly &&
                   std::ranges::count(Text::Split(reasons, ' '), row[0]) > 0;
        });
    }
    // How often it was paid, by a popup or by letter.
    std::int64_t CountPayments() const { return CountInBooks(RewardsOfEvent() + " message/accept"); }
    bool IsPaid() const { return deed.isPaid ? deed.isPaid() : CountPayments() > 0; }

    static Ref<Button> ButtonOfLetter() {
        for (const auto& [id, letter] : ServerModel::Instance().message_set) {
            if (letter->GetMessageType() != ServerDatas::EMessageType::EVENT_DEFAULT_REWARD) continue;
            for (const auto& row : Top()->gameObject->GetComponentsInChildren<MessageBoxCell>(false)) {
                Ref<Button> button;
                bool isIt = false;
                for (const auto& one : row->gameObject->GetComponentsInChildren<Button>(false)) button = one;
                for (const auto& label : row->gameObject->GetComponentsInChildren<Label>(false))
                    isIt |= label->GetText() == ProjectExtensions::Locale(letter->title);
                if (isIt && button) return button;
            }
        }
        return nullptr;
    }

    // While its season runs, the button that hands over the Night Shift's prize begins a stage.
    static bool LeadsToStage(const std::string& button) {
        const auto seasons = EventHelper::HighLevel::It().RunningOrInRewardTime();
        return button == "BTN_startGame" && !seasons.empty() && seasons.front()->GetLeftTime() > TimeSpan();
    }

    // The player presses what collects a reward, on the map too, opens what has come by post, and closes everything
    // else.
    void GoOn() {
        const Ref<QorPopup> top = Top();
        if (!top && !(IsLive() && PopupManager::Instance().hasNoPopup())) return;
        const auto& letters = ServerModel::Instance().message_stat;
        if (!top && letters && letters->unread_cnt > 0 && !std::exchange(_hasLooked, true))
            return PopupManager::Instance().Show<PopupHeartBox>();
        if (Cast<PopupHeartBox>(top))
            if (const auto button = ButtonOfLetter()) return button->Click();
        std::string place(Errands::MAP);
        if (const QorPopup* popup = top.Get()) place = TypeName(typeid(*popup));
        const std::string collects = EventTour::ButtonsIn(place, &EventTour::errands);
        for (const auto& button :
             top ? top->gameObject->GetComponentsInChildren<Button>() : GameObject::FindComponents<Button>())
            for (const std::string& name : Text::Split(collects, ' '))
                if (button->gameObject->name == Text::Trim(name, "*") && !LeadsToStage(button->gameObject->name))
                    return button->Click();
        if (top) top->OnAndroidBackbutton();
    }

    const Deed deed;

private:
    DateTime _begun;
    bool _hasLooked = false;
};

// The races in a group have a test of their own for what happens soon after their end, of EventRound.
const Deed RACES[] = {
    {.name = "Punch", .event = 18, .act = DeedDays::ClearStage},
    {.name = "Taco", .event = 19, .act = [] { DeedDays::Send({Server::Instance().taco_addWaffleCnt({}, 9, true)}); }},
    {.name = "Hero", .event = 21, .act = DeedDays::ClearStage},
    {.name = "Coffee", .event = 40, .act = DeedDays::Brew},
    {.name = "Lanterns", .event = 30, .act = DeedDays::ShineInATeam, .prepare = DeedDays::JoinRoyaleTeam},
    {.name = "OwnLantern", .event = 30, .act = DeedDays::ReachOwnGoal, .rewards = "royale/completeprivatemission"},
};

const Deed OTHERS[] = {
    {.name = "Homework",
     .event = LevelUp::EVENT_ID,
     .act = DeedDays::ClearStage,
     .prepare = [] { LevelUp::It().SetProgressData(DeedDays::ROUND, 2, false); }},
    {.name = "Valentine", .event = 31, .act = DeedDays::ClearStage},
    {.name = "Wedding", .event = 36, .act = DeedDays::ClearStage},
    {.name = "LastLook",
     .event = Christmas::EVENT_ID,
     .act = DeedDays::BuyAllLooks,
     .isPaid = [] { return SkinCollect::HasSkin(*Christmas::It().GetFinalSkin_TypeA(1)); }},
    {.name = "Cards",
     .event = 37,
     .act = DeedDays::DrawCard,
     .prepare = DeedDays::DrawFourCards,
     .days = 5,
     .claim = "taro/getfinalreward"},
    {.name = "Quest",
     .event = Quillon::EVENT_ID,
     .act = DeedDays::ClearStage,
     .prepare = DeedDays::AskForQuest,
     .rewards = "quillon/questclear",
     .claim = "quillon/questclear"},
    {.name = "Battery",
     .event = Quillon::EVENT_ID,
     .act = DeedDays::ClearStage,
     .prepare = DeedDays::ChargeBattery,
     .rewards = "quillon/reward",
     .claim = "quillon/reward"},
    {.name = "Burrito", .event = 736, .act = DeedDays::ClearStage, .prepare = DeedDays::JoinTeam},
    {.name = "NightShift", .event = 13, .act = DeedDays::ClearTwoLevels, .stage = 999},
    {.name = "Tube", .event = 32, .act = DeedDays::ScoreInTheTube},
    {.name = "Wendel",
     .event = 5,
     .act = [] { WendelFinds{.isFound = true, .begun = ServerModel::Instance().localServerTime()}.Note(); }},
    {.name = "Growth",
     .event = GrowthPackage::EVENT_ID,
     .act = DeedDays::ClearStage,
     .prepare = DeedDays::BuyGrowth,
     .days = 7,
     .rewards = "action/1022"}};

class LastMinute : public DeedDays, public testing::WithParamInterface<Deed> {
protected:
    LastMinute() : DeedDays(GetParam()) {}
};

INSTANTIATE_TEST_SUITE_P(Of, LastMinute, testing::ValuesIn(OTHERS), [](const auto& deed) { return deed.param.name; });

// How long the player stays away after closing the game in that minute.
enum class EAway { ONE_HOUR, A_DAY, TEN_DAYS, TWO_ROUNDS };
constexpr const char* NAMES[] = {"OneHour", "ADay", "TenDays", "TwoRounds"};

class Away : public DeedDays, public testing::WithParamInterface<std::tuple<Deed, EAway>> {
protected:
    Away() : DeedDays(std::get<Deed>(GetParam())), away(std::get<EAway>(GetParam())) {}

    void StayAway() {
        switch (away) {
            case EAway::ONE_HOUR: return Later(TimeSpan::FromHours(1));
            case EAway::A_DAY: return Later(TimeSpan::FromHours(25));
            case EAway::TEN_DAYS: return Later(TimeSpan::FromDays(10));
            case EAway::TWO_ROUNDS:  // the schedule has forgotten theirs
                Later(TimeSpan::FromDays(2 * deed.days + 1));
                ServeRounds(2, ROUND + 2);
        }
    }

    const EAway away;
};

const auto NAME_OF_CASE = [](const auto& one) {
    return std::string(std::get<Deed>(one.param).name) + NAMES[int(std::get<EAway>(one.param))];
};
// Each event with one of these times, and the rare cases: with the others.
std::vector<std::tuple<Deed, EAway>> Cases(bool areRare) {
    std::vector<Deed> deeds(std::begin(RACES), std::end(RACES));
    deeds.insert(deeds.end(), std::begin(OTHERS), std::end(OTHERS));
    std::vector<std::tuple<Deed, EAway>> cases;
    for (size_t deed = 0; deed < deeds.size(); ++deed)
        for (size_t away = 0; away < std::size(NAMES); ++away)
            if ((away != deed % std::size(NAMES)) == areRare) cases.emplace_back(deeds[deed], EAway(away));
    return cases;
}
INSTANTIATE_TEST_SUITE_P(Once, Away, testing::ValuesIn(Cases(false)), NAME_OF_CASE);
INSTANTIATE_TEST_SUITE_P(Rarely, Away, testing::ValuesIn(Cases(true)), NAME_OF_CASE);

}  // namespace

void DeedDays::EarnItInTheLastMinute() {
    Approach(deed.stage);
    UserFlagExtension::TEAM_POLICY_AGREE.Set("1");  // knows the teams
    CloseAll();
    deed.prepare();
    EXPECT_FALSE(UnseenRewards::All(1) && deed.event != Quillon::EVENT_ID);
    Later(Left() - TimeSpan::FromMinutes(1));
    deed.act();
    EXPECT_GT(Left(), TimeSpan());
    if (deed.rewards == std::string()) EXPECT_FALSE(IsPaid());
    Later(TimeSpan::FromMinutes(2));
}

void DeedDays::CollectIt() {
    if (Scene::Active().Name() == "WorldMap") StartGame();
    EXPECT_TRUE(WaitUntil(
        [this, frames = 0]() mutable {
            if (++frames % 20 != 0) return false;
            GoOn();
            return IsPaid() && !UnseenRewards::All(1);
        },
        120));
}

TEST_P(LastMinute, IsPaidAtTheNextArrivalThoughTheRoundIsOver) {
    ServeRounds(1);
    EarnItInTheLastMinute();
    CollectIt();
}

// Then the new one has its turn.
TEST_P(LastMinute, IsPaidAlsoWhenTheNextRoundHasBegunAndTheAnswerIsLost) {
    if (deed.event == Christmas::EVENT_ID) return;  // the next one is a year away, and its popup has the look
    ServeRounds(2);
    EarnItInTheLastMinute();
    if (*deed.claim) Order(deed.claim, {Fault::LOSE_REPLY});
    CollectIt();
    CloseAll();
    StartGame();
    CloseAll();
    if (const EventHelper::EventBase* event = EventHelper::GetEventBaseByEventId(deed.event))
        EXPECT_EQ(event->RoundOnMap(), ROUND + 1);
}

TEST_P(Away, IsPaidOnceAndToldHoweverLongItTakes) {
    if (deed.isPaid && away == EAway::TWO_ROUNDS) return;  // two years; the next feast's popup has the look
    ServeRounds(1);
    EarnItInTheLastMinute();
    StayAway();
    StartGame();
    CollectIt();
    CloseAll();
    const auto payments = CountPayments();
    EXPECT_TRUE(CountInBooks(RewardsOfEvent()) == 0 || CountInBooks(RewardsOfEvent(), true) == 0) << "both ways";
    StartGame();
    CloseAll();
    EXPECT_FALSE(UnseenRewards::All(1));
    EXPECT_EQ(CountPayments(), payments);
}

// Each event is in the journey, and has a row above or a reason to do without.
using LastMinutes = Headless;
TEST_F(LastMinutes, HaveEachEventThatPaysForARound) {
    using namespace PermanentEventExtension;
    static const std::map<int, const char*> NOBODY_IS_LATE = {
        {HOT_TIME_ROULETTE, "pays at once"},
        {SPECIAL_OFFER, "sells"},
        {MSG_SPECIAL_OFFER, "sells"},
        {BRIEF_SPECIAL_OFFER, "sells"},
        {SEASON_OFFER, "sells"},
        {PIZZA_DRON, "helps in stages"},
        {HALLOWEEN, "a feast like Christmas"},
        {SPRING_EVENT, "a feast like Christmas"},
        {SUMMER_19, "a world, with a test of its own"},
        {HALLOWEEN_19, "a world, with a test of its own"},
    };
    std::map<int, std::string> names;
    for (const EventTour& tour : EventTour::All()) names[tour.event] = tour.name;
    for (const EventHelper::EventBase* event : EventHelper::EventInstances()) {
        const std::string name = TypeName(typeid(*event));
        EXPECT_TRUE(names.contains(event->EventId())) << name << " needs an EventTour";
        const bool isSettled = std::ranges::any_of(Local::Settlement::All(), [&](const Local::Settlement* settlement) {
            return settlement->rounds.event == event->EventId();
        });
        if (dynamic_cast<const EventHelper::GroupRace*>(event))
            EXPECT_TRUE(isSettled) << name << " needs a Settlement in localserver/calls/";
    }
    for (const auto& [event, name] : names) {
        const auto isIt = [&](const Deed& deed) { return deed.event == event; };
        EXPECT_NE(NOBODY_IS_LATE.contains(event), std::ranges::any_of(RACES, isIt) || std::ranges::any_of(OTHERS, isIt))
            << name << " needs a row or a reason: " << event;
    }
}
