#include "data/model/UserFlagExtension.h"
#include "data/model/records/events/QuillonInfo.h"
#include "data/model/records/tube/TubeUserInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "engine/values/Text.h"
#include "events/EventRound.h"
#include "events/levelup/LevelUp.h"
#include "events/quillon/Quillon.h"
#include "events/skin_collect/Christmas.h"
#include "events/wendel/WendelFinds.h"
#include "localserver/Database.h"
#include "server/UnseenRewards.h"
#include "shop/offers/GrowthPackage.h"
#include "tools/journey/Errands.h"
#include "tools/journey/EventTour.h"

namespace {

using namespace EventHelper;
using ServerDatas::Batch;

// What a player does for an event in the last minute of its round. The races in a group have their own test, of
// EventRound.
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

constexpr int ROUND = 7;

class LastMinute : public OnEventDays, public testing::WithParamInterface<Deed> {
public:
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

    static void ClearTwoLevels() {
        Server& server = Server::Instance();
        for (int level = 1; level <= 2; ++level)
            Send({server.ranking_update_point({}, ROUND, 10, true),
                  server.ranking_stageClear({}, ROUND, level, 0, true, true)});
    }

    static void BuyAllLooks() {
        for (const auto& look : Christmas::It().SkinsOf(1)) EXPECT_TRUE(SkinCollect::TakeSkin(*look));
    }

    // For so many hours that they end with the sale.
    static void BuyGrowth() {
        GrowthPackage& package = GrowthPackage::It();
        package.SetDateData(ROUND, package.Get(true).front()->end_date.AddHours(-package.RewardTime()));
        package.SetProgressData(ROUND, GrowthPackage::StageStep() - 1, false);
    }

protected:
    // One after the other, without a pause.
    void ServeRounds(int count) {
        Json rounds = Json::Array();
        for (int number = ROUND; number < ROUND + count; ++number) {
            const DateTime begins = DateTime::UtcNow().Date().AddDays((number - ROUND) * GetParam().days);
            Json round = Json::Object().Set("id", number).Set("event_id", GetParam().event).Set("subevent_id", number);
            round.Set("timer_type", 1).Set("start_date", begins.ToText());
            rounds.Add(round.Set("end_date", begins.AddDays(GetParam().days).AddSeconds(-1).ToText()));
        }
        ServeEvents(rounds.WriteCompact());
        ServeTable("team",
                   R"([{"key": "join_min_level", "value": "20"}, {"key": "team_burrito_goal_point", "value": "10"},
                               {"key": "team_burrito_reward", "value": "1:0:200"}])");
        ServeRows("valentine", R"([{"id": 1, "race_id": 7, "index": "step_1", "price": 1, "item_ids": "1:0:10"}])");
        ServeRows("quillon_quest", R"([{"id": 21, "server_enable": 1, "weight": 1, "tier": 3, "goal": 1,
            "min_level_s1": 1, "type": "level", "condition": "{\"action\": \"Play\"}", "bonus_reward": "1:0:50"}])");
    }
    static TimeSpan Left() {
        for (const auto& [id, round] : Statics::Instance().permanent_event)
            if (round->event_id == GetParam().event && round->subevent_id == ROUND) return round->GetLeftTime();
        return {};
    }

    void EarnItInTheLastMinute();
    void CollectIt();

    bool IsPaid() {
        if (GetParam().isPaid) return GetParam().isPaid();
        std::string reasons = GetParam().rewards;
        for (const EventTour& tour : EventTour::All())
            if (reasons.empty() && tour.event == GetParam().event)
                reasons = std::string(tour.finalReward) + " " + (*tour.finalReward ? "" : tour.otherRewards);
        Local::Database books(serverOptions.database, false);
        const auto paid = books.Run("SELECT reason FROM gains");
        return std::ranges::any_of(
            paid, [&](const auto& row) { return std::ranges::count(Text::Split(reasons, ' '), row[0]) > 0; });
    }
    // The player presses what collects a reward, on the map too, and closes everything else.
    static void GoOn() {
        const Ref<QorPopup> top = Top();
        if (!top && !(IsLive() && PopupManager::Instance().hasNoPopup())) return;
        std::string place(Errands::MAP);
        if (const QorPopup* popup = top.Get()) place = TypeName(typeid(*popup));
        const std::string collects = EventTour::ButtonsIn(place, &EventTour::errands);
        for (const auto& button :
             top ? top->gameObject->GetComponentsInChildren<Button>() : GameObject::FindComponents<Button>())
            for (const std::string& name : Text::Split(collects, ' '))
                if (button->gameObject->name == Text::Trim(name, "*")) return button->Click();
        if (top) top->OnAndroidBackbutton();
    }
};

INSTANTIATE_TEST_SUITE_P(
    Of, LastMinute,
    testing::Values(
        Deed{.name = "Homework",
             .event = LevelUp::EVENT_ID,
             .act = LastMinute::ClearStage,
             .prepare = [] { LevelUp::It().SetProgressData(ROUND, 2, false); }},
        Deed{.name = "Valentine", .event = 31, .act = LastMinute::ClearStage},
        Deed{.name = "Wedding", .event = 36, .act = LastMinute::ClearStage},
        Deed{.name = "LastLook",
             .event = Christmas::EVENT_ID,
             .act = LastMinute::BuyAllLooks,
             .isPaid = [] { return SkinCollect::HasSkin(*Christmas::It().GetFinalSkin_TypeA(1)); }},
        Deed{.name = "Cards",
             .event = 37,
             .act = LastMinute::DrawCard,
             .prepare = LastMinute::DrawFourCards,
             .days = 5,
             .claim = "taro/getfinalreward"},
        Deed{.name = "Quest",
             .event = Quillon::EVENT_ID,
             .act = LastMinute::ClearStage,
             .prepare = LastMinute::AskForQuest,
             .rewards = "quillon/questclear",
             .claim = "quillon/questclear"},
        Deed{.name = "Battery",
             .event = Quillon::EVENT_ID,
             .act = LastMinute::ClearStage,
             .prepare = LastMinute::ChargeBattery,
             .rewards = "quillon/reward",
             .claim = "quillon/reward"},
        Deed{.name = "Burrito", .event = 736, .act = LastMinute::ClearStage, .prepare = LastMinute::JoinTeam},
        Deed{.name = "NightShift", .event = 13, .act = LastMinute::ClearTwoLevels, .stage = 999},
        Deed{.name = "Tube", .event = 32, .act = LastMinute::ScoreInTheTube},
        Deed{.name = "Wendel",
             .event = 5,
             .act = [] { WendelFinds{.isFound = true, .begun = ServerModel::Instance().localServerTime()}.Note(); }},
        Deed{.name = "Growth",
             .event = GrowthPackage::EVENT_ID,
             .act = LastMinute::ClearStage,
             .prepare = LastMinute::BuyGrowth,
             .days = 7,
             .rewards = "action/1022"}),
    [](const auto& deed) { return deed.param.name; });

}  // namespace

void LastMinute::EarnItInTheLastMinute() {
    Approach(GetParam().stage);
    UserFlagExtension::TEAM_POLICY_AGREE.Set("1");  // knows the teams
    CloseAll();
    GetParam().prepare();
    EXPECT_FALSE(UnseenRewards::All(1) && GetParam().event != Quillon::EVENT_ID);
    Later(Left() - TimeSpan::FromMinutes(1));
    GetParam().act();
    EXPECT_GT(Left(), TimeSpan());
    if (GetParam().rewards == std::string()) EXPECT_FALSE(IsPaid());
    Later(TimeSpan::FromMinutes(2));
}

void LastMinute::CollectIt() {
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
    if (GetParam().event == Christmas::EVENT_ID) return;  // the next one is a year away, and its popup has the look
    ServeRounds(2);
    EarnItInTheLastMinute();
    if (*GetParam().claim) Order(GetParam().claim, {Fault::LOSE_REPLY});
    CollectIt();
    CloseAll();
    StartGame();
    CloseAll();
    if (const EventBase* event = GetEventBaseByEventId(GetParam().event)) EXPECT_EQ(event->RoundOnMap(), ROUND + 1);
}
