#include "events/EventHelper.h"
#include "data/Invitations.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/UserFlag.h"
#include "data/model/records/UserInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Image.h"
#include "engine/platform/Device.h"
#include "events/EventRows.h"
#include "events/hero/Hero.h"
#include "events/high_level/HighLevel.h"
#include "events/punch/Punch.h"
#include "events/quillon/Quillon.h"
#include "events/taco_racing/TacoRacing.h"
#include "events/taro/Taro.h"
#include "shop/offers/GrowthPackage.h"
#include "storage/Stored.h"
#include "ui/popup/SimplePopup.h"

namespace {

using namespace EventHelper;
using enum EventBase::FlowStatus;

// Wants what the test says, and notes what it is asked for.
class WishfulEvent : public EventBase {
public:
    static constexpr EventFacts FACTS{E_EventCategory::Unclassified, "wishes"};

    WishfulEvent(int id, std::vector<FlowStatus> wishes, std::string& asked)
        : _id(id), _wishes(std::move(wishes)), _asked(asked) {}

    int EventId() const override { return _id; }
    const EventFacts& Facts() const override { return FACTS; }
    bool IsActive() const override { return true; }
    bool WorldMapKickCondition_EndReward() const override { return Wants(EndReward); }
    bool WorldMapKickCondition_IntermediateReward() const override { return Wants(IntermediateReward); }
    bool WorldMapKickCondition_Intro() const override { return Wants(Intro); }
    bool WorldMapKickCondition_RankUpOrEtc() const override { return Wants(RankUpOrEtc); }
    Routine Co_CheckEvent(FlowStatus reason, std::function<bool()>) override {
        constexpr const char* NAMES[] = {"off", "end", "between", "intro", "rank"};
        co_await NextFrame();
        if (reason != EssentialCheck) _asked += Text::Format("{0}:{1} ", _id, NAMES[int(reason)]);
        if (reason == Intro) std::erase(_wishes, Intro);
    }
    std::optional<ClearReward> UpdateClear(Json&, bool) override { return std::nullopt; }
    void UpdateFail(Json&, bool) override {}
    void UpdateExit(Json&) override {}

private:
    bool Wants(FlowStatus what) const { return std::ranges::count(_wishes, what) > 0; }

    int _id;
    std::vector<FlowStatus> _wishes;
    std::string& _asked;
};

// Shows a reward, and doesn't wait for the player to close it. It needs an empty map.
class HastyEvent : public WishfulEvent {
public:
    using WishfulEvent::WishfulEvent;
    Routine Co_CheckEvent(FlowStatus reason, std::function<bool()> isBusy) override {
        if (reason == EndReward && !isBusy()) SimplePopup::Alert(Text::Format("reward {0}", EventId()));
        co_return;
    }
};

class LiveEvents : public EventRows {
protected:
    static constexpr int PAST_DOWNLOADS = 30;  // a stage at which events no longer wait for all bundles

    static void Flag(const std::string& key, const std::string& value) {
        Calls().userflag_update({}, key, value, false);
    }
};

}  // namespace

TEST_F(LiveEvents, ValuesBelongToTheirRound) {
    SignIn(5);
    TacoRacing& race = TacoRacing::It();
    for (const auto& [flag, value] : {std::pair{"7_2", 2}, {"8_2", 0}, {"7", 0}, {"7_2_1", 0}, {"7_x", 0}}) {
        Flag("PERMANENT_19", flag);
        EXPECT_EQ(race.GetProgressData(7), value) << flag;
    }
    race.ResetProgressData(7, true);
    EXPECT_EQ(Model().user_flag_set.Get("PERMANENT_19")->value, "7_x");
    race.SetProgressData(7, 3, true);
    race.SetBackupData(7, 40);
    EXPECT_EQ(Model().user_flag_set.Get("BACKUP_19")->value, "7_40");
    EXPECT_EQ(race.GetProgressData(8), 0) << "the next round begins while the game runs";
    EXPECT_EQ(race.GetProgressData(7), 3);

    UserFlagExtension::Set(Model().user_flag_set, "PERMANENT_19", "7_12");
    EXPECT_EQ(race.GetProgressData(7), 12) << "the player has been playing on another device";

    const RoundTime joined(DateTime(2026, 1, 5, 3, 4, 5, 678));
    race.SetDateData(7, joined);
    EXPECT_EQ(race.GetDateData(7), joined);
    EXPECT_EQ(race.GetDateData(8), RoundTime());

    race.ConfirmRewardPopup(5, false);
    race.ConfirmRewardPopup(5, true);
    EXPECT_TRUE(race.AlreadyRewardPopup(5, true));
    EXPECT_FALSE(race.AlreadyRewardPopup(5, false));
}

// Those of the last round may still have to reach the server.
TEST_F(LiveEvents, TheNextRoundsValuesLeaveThoseOfTheLastOne) {
    SignIn(5);
    TacoRacing& race = TacoRacing::It();
    race.SetBackupData(7, 50);
    race.SetBackupData(8, 5);
    race.SetBackupData(7, race.GetBackupData(7) - 20);
    race.SetBackupData(8, race.GetBackupData(8) + 1);
    EXPECT_EQ(race.GetBackupData(7), 30);
    EXPECT_EQ(race.GetBackupData(8), 6);
    EXPECT_EQ(Model().user_flag_set.Get("BACKUP_19")->value, "8_6");
    race.SetBackupData(9, 2);
    EXPECT_EQ(race.GetBackupData(9), 2);
    EXPECT_EQ(race.GetBackupData(8), 6);
    EXPECT_EQ(race.GetBackupData(7), 0) << "the oldest makes way";
}

// A season may follow the last one without a pause.
TEST_F(LiveEvents, ARunningRoundComesBeforeTheLastOneUnlessThatStillOwesAReward) {
    const DateTime change = DateTime::UtcNow().AddHours(1);
    Serve("permanent_event",
          Text::Format(R"([{{"id": 1, "event_id": 21, "subevent_id": 7, "timer_type": 1, "end_date": "{0}"}},
                           {{"id": 2, "event_id": 21, "subevent_id": 8, "timer_type": 1, "start_date": "{1}"}}])",
                       change.ToText(), change.AddSeconds(1).ToText()));
    SignIn(30);
    Statics::Instance().assetbundle_url.Clear();
    Hero& hero = Hero::It();
    const auto shown = [&] {
        hero.PreCheck(false);
        return hero.RunningOrInRewardTime().front()->subevent_id;
    };
    const auto arrive = [&] {
        hero.PreCheck(false);
        Finish(hero.Co_CheckEvent(EssentialCheck, [] { return false; }));
    };
    arrive();
    Calls().hero_clearStage({}, 7, 3, false);
    Drain();
    EXPECT_EQ(shown(), 7);

    Frames(2, 3600);
    Calls().hero({}, 8, false);  // a stage of the next round, before the player comes to the map
    Drain();
    EXPECT_EQ(shown(), 7) << "nobody knows yet what it owes";
    arrive();
    EXPECT_EQ(shown(), 7);
    EXPECT_TRUE(hero.WorldMapKickCondition_EndReward());
    Calls().hero_reward({}, 7, 1, false);
    Drain();
    EXPECT_EQ(shown(), 8);
    arrive();
    EXPECT_EQ(hero.RaceOfEntry(), 8);

    hero.Reset();  // on another device
    Model().hero_info = nullptr;
    arrive();
    EXPECT_EQ(shown(), 8);
    EXPECT_EQ(hero.RaceOfEntry(), 8);
}

TEST_F(LiveEvents, ARoundIsOpenPastTheHurdleAndLingersForItsRewards) {
    const std::string end = DateTime::UtcNow().AddHours(1).ToText();
    Serve("permanent_event", R"([{"id": 1, "event_id": 18, "timer_type": 1, "end_date": ")" + end + "\"}]");
    SignIn(2);
    Statics::Instance().assetbundle_url.Clear();
    UseSetting("competition_event_hurdle_level", "3");
    Punch& punch = Punch::It();
    punch.PreCheck(false);
    const auto open = [&] {
        return std::tuple(punch.Running().size(), punch.Get(true, true).size(), punch.RunningOrInRewardTime().size());
    };
    EXPECT_EQ(open(), std::tuple(0u, 0u, 0u));
    Reach(3);
    EXPECT_EQ(open(), std::tuple(1u, 0u, 1u));
    Reach(4);
    EXPECT_EQ(open(), std::tuple(1u, 1u, 1u));
    const auto held = punch.Running().front();

    ListBundle("punch");
    punch.PreCheck(false);
    EXPECT_EQ(open(), std::tuple(0u, 0u, 0u)) << "its bundle is still on its way";
    Statics::Instance().assetbundle_url.Clear();
    punch.PreCheck(false);

    Frames(72, 3600);
    EXPECT_EQ(open(), std::tuple(0u, 0u, 1u));
    Frames(2, 3600);
    EXPECT_EQ(open(), std::tuple(0u, 0u, 0u));
    Statics::Instance().permanent_event.Clear();
    punch.PreCheck(false);
    EXPECT_EQ(held->event_id, Punch::EVENT_ID) << "whoever holds a round keeps it";

    UseSetting("unclassified_event_hurdle_min_level", "37,13:20,38:5");
    EXPECT_EQ(HighLevel::It().GetUnclassifiedEventHurdleLevel(), 20);
    EXPECT_EQ(Quillon::It().GetUnclassifiedEventHurdleLevel(), 5);
    EXPECT_EQ(Taro::It().GetUnclassifiedEventHurdleLevel(), 3);
}

TEST_F(LiveEvents, TheRegistryIsMadeAnewForAnotherPlayer) {
    SignIn(PAST_DOWNLOADS);
    UseSetting("old_event_enable", "0");
    PreCheck(false);
    EXPECT_EQ(EventInstances().size(), 16u);
    EXPECT_EQ(GetEventBaseByEventId(20), nullptr);
    TacoRacing::It().SetProgressData(7, 3, false);

    UseSetting("old_event_enable", "1");
    Model().user_flag_set.Clear();
    Model().user_info->id = "4711";
    PreCheck(false);
    EXPECT_EQ(TacoRacing::It().GetProgressData(7), 0);
    std::string order;
    for (const EventBase* event : EventInstances()) order += Text::Format("{0} ", event->EventId());
    EXPECT_EQ(order, "44 734 735 37 34 20 26 32 25 15 35 40 736 13 31 36 30 19 18 21 8 38 ");
}

TEST_F(LiveEvents, AVisitShowsAllRewardsAndOnePieceOfNews) {
    Serve("permanent_event", R"([{"id": 1, "event_id": 903}, {"id": 2, "event_id": 904}, {"id": 3, "event_id": 905}])");
    SignIn(PAST_DOWNLOADS);
    PreCheck(false);
    std::string asked;
    WishfulEvent events[] = {{901, {RankUpOrEtc}, asked},
                             {902, {Intro}, asked},
                             {903, {IntermediateReward}, asked},
                             {904, {EndReward, Intro}, asked},
                             {905, {EndReward}, asked}};
    for (WishfulEvent& event : events) EventInstances().push_back(&event);

    for (const auto& [isKicked, shown] :
         {std::pair{true, "904:end 905:end 903:between 902:intro "}, {true, "904:intro "}, {false, "901:rank "}}) {
        Invitations::BeginArrival();
        EXPECT_EQ(CheckKickToWorldMap(), isKicked) << shown;
        Finish(Co_CheckEventFlow([] { return false; }));
        EXPECT_EQ(std::exchange(asked, ""), shown);
    }
}

TEST_F(LiveEvents, OfTwoRewardsTheSecondWaitsForTheFirst) {
    Serve("permanent_event", R"([{"id": 1, "event_id": 904}, {"id": 2, "event_id": 905}])");
    SignIn(PAST_DOWNLOADS);
    PreCheck(false);
    std::string asked;
    HastyEvent events[] = {{904, {EndReward}, asked}, {905, {EndReward}, asked}};
    for (HastyEvent& event : events) EventInstances().push_back(&event);

    bool isReserved = true;  // the player is on the way to somewhere else
    const auto isBusy = [&] { return isReserved || !PopupManager::Instance().hasNoPopup(); };
    const auto shownBy = [&] {
        std::string shown;
        const RoutineHandle flow = PopupManager::Instance().StartRoutine(Co_CheckEventFlow(isBusy));
        EXPECT_TRUE(WaitUntil([&] {
            if (const auto popup = Top(); popup && popup->IsOpened() && !popup->IsAnimating()) {
                shown += Shown() + ", ";
                popup->Exit();
            }
            return !flow && !Top();
        }));
        return shown;
    };
    EXPECT_EQ(shownBy(), "");
    EXPECT_TRUE(CheckKickToWorldMap()) << "they come at the next arrival";
    isReserved = false;
    EXPECT_EQ(shownBy(), "reward 904, reward 905, ");
    EXPECT_EQ(shownBy(), "");
}

TEST_F(LiveEvents, AnOfferOpensOnceUnlessTheMapIsBusyOrItIsBought) {
    Serve("permanent_event", R"([{"id": 1, "event_id": 25, "subevent_id": 4, "end_date": "2026-12-01 18:00:00"}])");
    SignIn(PAST_DOWNLOADS);
    Statics::Instance().assetbundle_url.Clear();
    PreCheck(false);
    const auto opens = [](bool isBusy) {
        const RoutineHandle flow = PopupManager::Instance().StartRoutine(CheckOfferFlow([isBusy] { return isBusy; }));
        const bool waits = bool(flow);
        EXPECT_TRUE(WaitUntil([&] {
            if (const auto popup = PopupManager::Instance().topPopup()) popup->OnAndroidBackbutton();
            return !flow;
        }));
        return waits;
    };
    EXPECT_FALSE(opens(true));
    Device::SetNetworkStatus("NOT_CONNECTED");
    EXPECT_FALSE(opens(false)) << "nobody could buy it";
    Device::SetNetworkStatus("WIFI");
    EXPECT_TRUE(opens(false));
    EXPECT_EQ(PlayerValue<std::string>("OFFER_POPUP_HISTROY").Get(), "25|2026-12-01 00:00:00");
    EXPECT_FALSE(opens(false));
    GrowthPackage::It().SetDateData(4, RoundTime(DateTime::UtcNow()));
    EXPECT_FALSE(GetActiveOfferInfo());
}

TEST_F(LiveEvents, AnOfferWaitsForAnArrivalWithoutAPrize) {
    Serve("permanent_event", R"([{"id": 1, "event_id": 25, "subevent_id": 4, "end_date": "2026-12-01 18:00:00"},
                                 {"id": 2, "event_id": 904}])");
    SignIn(PAST_DOWNLOADS);
    Statics::Instance().assetbundle_url.Clear();
    PreCheck(false);
    std::string asked;
    WishfulEvent race(904, {EndReward}, asked);
    EventInstances().push_back(&race);
    const PlayerValue<std::string> offered("OFFER_POPUP_HISTROY");
    for (const bool hasPrize : {true, false}) {
        Invitations::BeginArrival();
        const RoutineHandle flow = PopupManager::Instance().StartRoutine(Co_CheckEventFlow([] { return false; }));
        EXPECT_TRUE(WaitUntil([&] {
            if (const auto popup = PopupManager::Instance().topPopup()) popup->OnAndroidBackbutton();
            return !flow;
        }));
        EXPECT_EQ(std::exchange(asked, ""), hasPrize ? "904:end " : "");
        EXPECT_EQ(offered.Get().empty(), hasPrize);
    }
}

TEST_F(LiveEvents, OvertakenPlayersAreToldByDayAndNotTooOften) {
    Serve("push_msg", R"([
        {"id": 1, "permanent_id": 18, "type": 2, "language": "en", "limit_time": "22:00~08:00", "cool_time": 500},
        {"id": 2, "permanent_id": 18, "type": 1, "language": "en", "limit_time": "22:00~08:00", "cool_time": 30}])");
    SignIn(5);
    const std::vector<PushUserData> ranking = {{"1", 100, "English", ""},    {"2", 90, "English", "-02:00"},
                                               {"3", 100, "English", ""},    {"4", 80, "English", "+11:00"},
                                               {"5", 80, "Korean", "00:00"}, {"6", 70, "English", ""},
                                               {"7", 60, "English", ""}};
    const auto told = [&](int myRank, int prevRank) {
        const size_t requests = Paths().size();
        Punch::It().CheckAndSendPushMsgOverRank(ranking, myRank, prevRank);
        Wait(0.5);
        std::string pushes;
        if (Paths().size() == requests) return pushes;
        for (const auto& [name, text] : LastArguments("batch"))
            if (const Json calls = Json::Parse(text); calls.IsArray())
                for (const Json call : calls.Items())
                    pushes += call["args"]["receiver_id"].AsText() + ":" + call["args"]["push_id"].AsText() + " ";
        return pushes;
    };
    EXPECT_EQ(told(4, 2), "");
    EXPECT_EQ(told(1, 6), "2:1 6:2 ");
    Frames(10, 60);
    EXPECT_EQ(told(1, 99), "7:2 ");
    Frames(21, 60);
    EXPECT_EQ(told(1, 99), "2:1 6:2 ");
}

TEST_F(LiveEvents, ARankingShowsShortNamesAndHidesWhoWantsIt) {
    SignIn(5);
    const auto image = GameObject::Create()->AddComponent<Image>();
    const auto name = GameObject::Create()->AddComponent<Label>();
    Punch::It().SetupOtherProfile(3, image, "null", name, "Marigolds");
    EXPECT_EQ(name->GetText(), "Marig...");
    EXPECT_TRUE(image->sprite);
    image->sprite = nullptr;
    Punch::It().SetupOtherProfile(3, image, "http://127.0.0.1:8080/shutdown", nullptr, "");
    EXPECT_EQ(image->sprite, EventBase::GetDefaultOtherPhoto(3)) << "a rival's address calls nothing on this machine";
    Punch::It().SetupOtherProfile(3, nullptr, "", name, "GUEST");
    EXPECT_EQ(name->GetText(), "Orla");
    UseSetting("default_other_name", "a,b,c");
    EXPECT_EQ(EventBase::GetDefaultOtherProfile(7), "b");

    for (const bool isVisible : {true, false}) {
        Punch::It().ChangeProfileVisible([isVisible] { return isVisible; }, 7);
        Wait(0.5);
        EXPECT_EQ(EventBase::IsProfileVisible(), isVisible);
    }
}
