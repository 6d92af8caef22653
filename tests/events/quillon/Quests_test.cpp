/*
 * Checks how Quillon quests turn stage results and other deeds into points, and that points, quest
 * changes and rewards count once when requests fail. The fixture serves one round, signs in and
 * fetches a quest, whose table row the tests then rewrite through Quest. Ends plays a stage result
 * into a list of calls and sends it as a batch. The later tests order a fault for a named call,
 * sometimes kill the game, and compare what the game and the server hold afterwards.
 */
#include <gmock/gmock.h>
#include "data/model/records/UserAttr.h"

#include "data/model/records/events/QuestInfo.h"
#include "data/model/records/events/QuillonInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/events/QuillonQuest.h"
#include "device/adverts/ADsWrapper.h"
#include "engine/platform/Device.h"
#include "events/EventHelper.h"
#include "events/EventRows.h"
#include "events/quillon/Quillon.h"
#include "events/quillon/QuillonQuestManager.h"
#include "events/shared/RewardsAtArrival.h"
#include "events/shared/StagePoints.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/cycle/EBlockRemovalType.h"
#include "server/UnseenRewards.h"
#include "stage/items/InGameItemManager.h"
#include "stage/records/Attempt.h"
#include "stage/records/InGameDataManager.h"

namespace {

using EventHelper::Quillon;
using PlayResult = QuillonQuestManager::PlayResult;

constexpr int ROUND = 7;

// A player with a quest, without a map.
class QuillonQuests : public EventRows {
protected:
    // The round must be in the table before ComeBack, whose PreCheck looks for a running one. It
    // lasts from midnight UTC today until four days later, so the hour of the test run doesn't
    // matter. The last two calls fill quillon_info and quest_info, which the tests read and change
    // directly.
    QuillonQuests() {
        const DateTime today = DateTime::UtcNow().Date();
        Json round = Json::Object().Set("id", 1).Set("event_id", Quillon::EVENT_ID).Set("subevent_id", ROUND);
        round.Set("timer_type", 1).Set("start_date", today.ToText()).Set("end_date", today.AddDays(4).ToText());
        Serve("permanent_event", Json::Array().Add(round).WriteCompact());
        ComeBack();
        EXPECT_TRUE(Answers([](auto answered) { Calls().quillon(answered, false, ROUND, false); }));
        EXPECT_TRUE(
            Answers([](auto answered) { Calls().quillon_getQuest(answered, false, ROUND, "tuto2", "", false); }));
    }

    // Also after a kill, which ends the event's instance.
    static void ComeBack() {
        // The instances are asked for before PreCheck, so that their one reset can't wipe out what
        // PreCheck finds.
        SignIn(12);
        Statics::Instance().assetbundle_url.Clear();  // nothing is on its way
        EventHelper::EventInstances();                // resets them when it is first asked
        Quillon::It().PreCheck(false);
    }
    // Rewrites the table row of the player's quest in place, so the manager sees the new rule at
    // once. The points already in the model stay as they are. A missing row ends only this helper,
    // not the test that called it.
    void Quest(const std::string& type, const std::string& condition, int clear = 0, const std::string& event = "") {
        const auto quest = Statics::Instance().quillon_quest.Get(10002);
        ASSERT_TRUE(quest);
        quest->type = type;
        quest->condition = condition;
        quest->clear = clear;
        quest->event_id = event;
    }
    // Goes the way of a real stage end: the event adds its calls to the list, then the list is
    // sent. Returns whether the server accepted it. After a false the points aren't lost but wait
    // in GetProgressData.
    bool Ends(PlayResult result) {
        Json calls = Json::Array();
        if (result == PlayResult::Clear) quillon.UpdateClear(calls, false);
        else if (result == PlayResult::Fail) quillon.UpdateFail(calls, false);
        else quillon.UpdateExit(calls);
        return Answers([&](auto answered) { StagePoints::Send(answered, calls); });
    }
    // Only what the server has confirmed; points still waiting are not in here.
    static int Points() { return Model().quest_info->point; }
    static void SetOnline(bool isOnline) { Device::SetNetworkStatus(isOnline ? "WIFI" : "NOT_CONNECTED"); }

    // Tests that kill the game ask Quillon::It() again instead, because a kill ends the instance.
    Quillon& quillon = Quillon::It();
};

// A quest's rule and the points it should give for each way a stage can end, as long as losses
// count too.
struct Worth {
    const char* type;
    const char* condition;
    int clear, fail, exit;
};

}  // namespace

// One stage is recorded once and then measured against many rules. GetPoint_MainStream only
// computes, so the rows don't influence each other.
TEST_F(QuillonQuests, CountWhatHappenedInAStage) {
    UseSetting("ingame_collecting_data_removal_source", "30,52");
    InGameDataManager& stage = InGameDataManager::it();
    stage.Init();
    // Five blocks of type 1 here and one of type 2 below make the 6 that the "1,2" row expects;
    // the three special blocks don't belong to it.
    for (int i = 0; i < 5; ++i) stage.AddRemovedBlockType(1);
    for (int i = 0; i < 3; ++i) stage.AddRemovedBlockType(EBlockType::SPECIAL_MATCH_LT, 30);
    stage.AddRemovedBlockType(2, 52);
    // The 9 is what the "cook" rows ask for: param 9 is worth a point, while param 10 or a missing
    // param is worth none.
    stage.AddCreatedSpecialBlockType(EBlockType::SPECIAL_MATCH_4_V, 9);
    // The two combos add up to 2 + 4 = 6 for AccumulateCombo, and the longest is 4. Item 103
    // occurs once here and twice below, which gives the 3 of "explode". For "explode2" a partner
    // is used up by its pair: one pair here and two below make 3, and 103 with itself pairs only
    // once, in the second combo.
    stage.AddComboData(2, {101, 103});
    stage.AddComboData(4, {101, 102, 103, 103});
    InGameItemManager::it().AddItemUsedCount(3011);
    InGameItemManager::it().AddItemUsedCount(3011);

    // Leaving a stage earns nothing except for used items, which are spent either way. Empty or
    // unreadable conditions and unknown types must give 0 instead of failing.
    const Worth cases[] = {
        {"block", R"({"id": "1,2"})", 6, 6, 0},
        {"block", "", 0, 0, 0},
        {"cook", R"({"id": "101,102", "param": 9})", 1, 1, 0},
        {"cook", R"({"id": "101,102", "param": 10})", 0, 0, 0},
        {"cook", R"({"id": "101"})", 0, 0, 0},
        {"explode", R"({"id1": "103"})", 3, 3, 0},
        {"explode2", R"({"id1": "101,102", "id2": "103"})", 3, 3, 0},
        {"explode2", R"({"id1": "103", "id2": "103"})", 1, 1, 0},
        {"explode2", R"({"id1": "103"})", 0, 0, 0},
        {"cleaner", "", 4, 4, 0},
        {"combo", R"({"action": "MaxCombo", "param": 4})", 1, 1, 0},
        {"combo", R"({"action": "MaxCombo", "param": 5})", 0, 0, 0},
        {"combo", R"({"action": "AccumulateCombo"})", 6, 6, 0},
        {"combo", "nonsense", 0, 0, 0},
        {"item", R"({"id": "3011"})", 2, 2, 2},
        {"level", R"({"action": "Play"})", 1, 1, 0},
        {"level", R"({"action": "HardPlay"})", 0, 0, 0},
        {"sns", R"({"action": "Send"})", 0, 0, 0},
        {"unheard of", "{}", 0, 0, 0},
    };
    const auto& manager = QuillonQuestManager::It();
    for (const Worth& row : cases) {
        SCOPED_TRACE(std::string(row.type) + " " + row.condition);
        Quest(row.type, row.condition);
        EXPECT_EQ(manager.GetPoint_MainStream(PlayResult::Clear), row.clear);
        EXPECT_EQ(manager.GetPoint_MainStream(PlayResult::Fail), row.fail);
        EXPECT_EQ(manager.GetPoint_MainStream(PlayResult::Exit), row.exit);
        // The same rule with the clear mark set: a win keeps its worth, and even used items no
        // longer count on a loss or an exit.
        Quest(row.type, row.condition, 1);
        EXPECT_EQ(manager.GetPoint_MainStream(PlayResult::Clear), row.clear);
        EXPECT_EQ(manager.GetPoint_MainStream(PlayResult::Fail), 0) << "only clears count";
        EXPECT_EQ(manager.GetPoint_MainStream(PlayResult::Exit), 0);
    }
}

// Streak quests take over the other event's streak as their points instead of adding to them. So a
// second win can leave them at 1, and a loss can bring them back to 0.
TEST_F(QuillonQuests, FollowTheStreakOfAnotherEvent) {
    Quest("events", R"({"action": "WinningStreak"})", 0, "p:35");
    EXPECT_EQ(QuillonQuestManager::It().GetPoint_MainStream(PlayResult::Clear), 1) << "the pizza's first win";
    EXPECT_TRUE(Ends(PlayResult::Clear));
    EXPECT_EQ(Points(), 1);
    EXPECT_TRUE(Ends(PlayResult::Clear));
    EXPECT_EQ(Points(), 1) << "it stands where the streak stands";
    // Changing the row leaves the 1 point standing, so the 0 below can only come from the lost
    // stage.
    Quest("events", R"({"action": "WinningStreak"})", 0, "p:13");
    EXPECT_TRUE(Ends(PlayResult::Fail));
    EXPECT_EQ(Points(), 0) << "a broken streak takes points away";
}

// Follows the points through two failures: the server has 1, then one waits after the stage
// without a network and two after the refused batch. The next win sends them along with its own, 1
// + 2 + 1 = 4, and nothing is left waiting.
TEST_F(QuillonQuests, PointsWaitUntilTheServerHasThem) {
    Quest("level", R"({"action": "Play"})");
    EXPECT_TRUE(Ends(PlayResult::Clear));
    EXPECT_EQ(Points(), 1);
    EXPECT_EQ(quillon.GetProgressData(ROUND), 0);

    SetOnline(false);
    Ends(PlayResult::Fail);
    SetOnline(true);
    EXPECT_EQ(quillon.GetProgressData(ROUND), 1);
    // An answer with an error must keep the points waiting just as a missing network does.
    Order("batch", {Fault::ERROR, 9004});
    EXPECT_FALSE(Ends(PlayResult::Clear));
    EXPECT_EQ(quillon.GetProgressData(ROUND), 2);
    EXPECT_EQ(Points(), 1);
    EXPECT_TRUE(Ends(PlayResult::Clear));
    EXPECT_EQ(Points(), 4);
    EXPECT_EQ(quillon.GetProgressData(ROUND), 0);

    quillon.SetOfflineMode(true);
    Ends(PlayResult::Clear);
    EXPECT_EQ(Points(), 4) << "his errands rest";
    quillon.SetOfflineMode(false);
    // With a full battery there is nothing left to fill, so a win adds no points even though the
    // game is online again.
    Model().quillon_info->gauge = Quillon::MaxBattery();
    Ends(PlayResult::Clear);
    EXPECT_EQ(Points(), 4) << "the battery is full";
}

TEST_F(QuillonQuests, CountAStageOnceWhenItsAnswerIsLost) {
    // To the game both faults look alike: the batch failed. With DROP the server never got it,
    // with LOSE_REPLY it has already counted the stage.
    const auto loses = [&](Fault::EKind fault) {
        Order("batch", {fault});
        GivingUp([&] { EXPECT_FALSE(Ends(PlayResult::Clear)); });
    };
    Quest("events", R"({"action": "WinningStreak"})", 0, "p:35");
    loses(Fault::LOSE_REPLY);
    Ends(PlayResult::Clear);
    // Asks the server for the event's state again, so that the points compared are the server's
    // own.
    EXPECT_TRUE(Answers([](auto answered) { Calls().quillon(answered, true, ROUND, false); }));
    EXPECT_EQ(Points(), 1) << "it stands where the streak stands";

    Quest("level", R"({"action": "Play"})");
    for (const Fault::EKind fault : {Fault::DROP, Fault::LOSE_REPLY}) {
        const int before = Points();
        loses(fault);
        EXPECT_TRUE(Ends(PlayResult::Clear));
        // One for the stage whose batch failed and one for the stage just won. Points added again
        // after a lost reply would make it 3, and points forgotten after a dropped request only 1.
        EXPECT_EQ(Points(), before + 2);
    }
}

// At first nobody can be asked either whether another one has come.
TEST_F(QuillonQuests, AreChangedForOneAdvertOrOnePriceWhateverIsLost) {
    using enum ADsWrapper::AdsType;
    // The routine writes its result through the pointer to a local, so Finish has to bring it to
    // its end before this returns.
    const auto ask = [](const char* method) {
        bool isAnswered = false;
        GivingUp([&] { Finish(Quillon::It().Co_AskForQuest(method, &isAnswered)); });
        return isAnswered;
    };
    // Cash for the four bought changes, one for each pairing of fault and start.
    Calls().stage_attr_set({}, 11, Json::Object().Set("cash", "200").Set("star_cnt", "1"), false);
    // Eight rounds on one player: quest and cash carry over from round to round, which is why they
    // are read anew at the start of each.
    for (const char* method : {Quillon::METHOD_CASH, Quillon::METHOD_AD})
        for (const Fault::EKind fault : {Fault::DROP, Fault::LOSE_REPLY})
            for (const bool startsAnew : {false, true}) {
                SCOPED_TRACE(Text::Format("{0}, fault {1}, new start: {2}", method, int(fault), startsAnew));
                // Compares pointers, which is enough because method is taken from this very
                // constant.
                const bool isBought = method == Quillon::METHOD_CASH;
                Frames(2, 60);  // a request that comes again within a minute is the same to the server
                // Given in the bought rounds too, to show that paying with cash leaves the earned
                // advert alone.
                Calls().userflag_update({}, "EARNED_BY_ADVERT_8", "1", false);
                const std::string quest = Model().quest_info->id;
                const int cash = Model().user_attr->cash;
                Order("quillon/getquest", {fault});
                // Fails the question that follows the lost request, so the game can't yet know
                // whether the quest was changed.
                Order("batch", {Fault::STATUS, 503});
                EXPECT_FALSE(ask(method));
                // While the outcome is unknown the advert must stay earned, or a dropped request
                // would cost the player a change.
                EXPECT_TRUE(ADsWrapper::HasEarned(QuillonQuestRefresh));
                Frames(2, 60);
                if (startsAnew) {
                    Kill();
                    ComeBack();
                    Finish(Quillon::It().Co_CheckEvent(Quillon::FlowStatus::EssentialCheck, [] { return false; }));
                }
                // After a new start with a lost reply, the check above has already brought the new
                // quest, and asking again would be a second change. In the other cases the player
                // asks again and must end up with one change and one payment.
                if (!startsAnew || fault == Fault::DROP) EXPECT_TRUE(ask(method));
                EXPECT_NE(Model().quest_info->id, quest);
                EXPECT_EQ(ADsWrapper::HasEarned(QuillonQuestRefresh), isBought);
                // Fetches the server's figures first, so that a second payment there would show
                // up.
                Pull();
                EXPECT_EQ(Model().user_attr->cash, cash - (isBought ? Quillon::Price() : 0));
            }
}

TEST_F(QuillonQuests, AndTheBatteryPayOnceAndAreSeenWhateverIsLost) {
    // The table's one quest needs 6 points and gives 50 cash. The 6 points added below therefore
    // finish it at once, and its reward is easy to tell in the cash.
    ServeTable("quillon_quest", R"([{"id": 21, "server_enable": 1, "weight": 1, "tier": 3, "goal": 6, "min_level_s1": 1,
                                     "type": "level", "condition": "{}", "bonus_reward": "1:0:50"}])");
    ComeBack();
    // Claims once under a fault and returns the rewards that the player gets to see afterwards.
    // The claim itself is not sent again: the event check has to find out or catch up by itself,
    // whether the request or only its reply was lost. The second Show must be empty, since a
    // reward may be seen only once.
    const auto claim = [&](const char* call, Fault::EKind fault, bool startsAnew, const auto& send) {
        Order(call, {fault});
        GivingUp([&] {
            EXPECT_FALSE(Answers(send));
            // Nothing may be noted as won before the server has confirmed it.
            EXPECT_EQ(UnseenRewards::Of(Quillon::REWARDS).items, "");
        });
        if (startsAnew) {
            Kill();
            ComeBack();
        }
        Finish(Quillon::It().Co_CheckEvent(Quillon::FlowStatus::EssentialCheck, [] { return false; }));
        const auto seen = RewardsAtArrival::Show();
        EXPECT_THAT(RewardsAtArrival::Show(), testing::IsEmpty());
        return seen;
    };
    const auto cash = [] {
        Pull();
        return Model().user_attr->cash;
    };
    for (const Fault::EKind fault : {Fault::DROP, Fault::LOSE_REPLY})
        for (const bool startsAnew : {false, true}) {
            SCOPED_TRACE(Text::Format("fault {0}, new start: {1}", int(fault), startsAnew));
            // Read anew in each round, because the rewards of the earlier rounds are already in
            // it.
            const int before = cash();
            EXPECT_TRUE(Answers([](auto done) { Calls().quillon_getQuest(done, false, ROUND, "ad", "", false); }));
            EXPECT_TRUE(Answers([](auto done) { Calls().quillon_addPoint(done, false, ROUND, 6, false); }));
            const auto ofQuest = claim("quillon/questclear", fault, startsAnew,
                                       [](auto done) { Quillon::ClaimQuest(*Quillon::It().Running().front(), done); });
            EXPECT_THAT(ofQuest, testing::ElementsAre("1:0:50"));
            EXPECT_EQ(cash(), before + 50);

            // The gauge carries over between rounds, so the battery is claimed only in a round
            // whose quest has filled it.
            if (!Quillon::It().IsBatteryFull()) continue;
            const auto ofBattery =
                claim("quillon/reward", fault, startsAnew, [](auto done) { Quillon::It().ClaimBattery(ROUND, done); });
            EXPECT_EQ(ofBattery.size(), 1u);
            // Emptied and unused again, so the next quests can fill it once more.
            EXPECT_EQ(Quillon::It().Gauge(), 0);
            EXPECT_FALSE(Quillon::It().IsBatteryUsed());
        }
}

TEST_F(QuillonQuests, CountOtherDeeds) {
    QuillonQuestManager& manager = QuillonQuestManager::It();
    // Returns how many points a deed brought. A deed that doesn't suit the quest may add no calls;
    // then nothing is sent and the difference is 0.
    const auto worth = [&](const std::function<void(Json&)>& deed) {
        const int before = Points();
        Json calls = Json::Array();
        deed(calls);
        if (calls.Count() > 0) EXPECT_TRUE(Answers([&](auto answered) { StagePoints::Send(answered, calls); }));
        return Points() - before;
    };
    // The 3 is the amount sent, and a matching quest gets all of it, not one point per call.
    const auto send = [&](Json& calls) { manager.SnsQuestProcess("Send", 3, calls); };
    const auto watch = [&](Json& calls) { manager.AdsQuestProcess(calls); };
    const auto run = [&](Json& calls) { manager.EventQuestProcess("p:32", "Play", calls); };
    Quest("sns", R"({"action": "Send"})");
    EXPECT_EQ(worth(send), 3);
    EXPECT_EQ(worth(watch), 0);
    Quest("sns", R"({"action": "Request"})");
    EXPECT_EQ(worth(send), 0);
    Quest("ads", R"({"action": "ViewAds"})");
    EXPECT_EQ(worth(watch), 1);
    EXPECT_EQ(worth(run), 0);
    Quest("events", R"({"action": "Play"})", 0, "p:32");
    EXPECT_EQ(worth(run), 0) << "no tube stage is being played";
}

TEST_F(QuillonQuests, TheBatteryKeepsAFinishedQuest) {
    EXPECT_TRUE(quillon.CurrentQuest());
    EXPECT_TRUE(quillon.IsTutorialQuest());
    // A finished quest no longer counts as current, and the player needs another one.
    Model().quest_info->quest_reward = true;
    EXPECT_TRUE(quillon.NeedQuest());
    EXPECT_FALSE(quillon.CurrentQuest());

    // With a full battery the finished quest is kept and no new one is wanted until the battery
    // has been dealt with.
    Model().quillon_info->gauge = Quillon::MaxBattery();
    EXPECT_FALSE(quillon.NeedQuest());
    EXPECT_TRUE(quillon.IsBatteryUsable());
    // The backup value marks the battery as used: it is still full but can't be used a second
    // time.
    quillon.SetBackupData(ROUND, 1);
    EXPECT_TRUE(quillon.IsBatteryFull() && quillon.IsBatteryUsed());
    EXPECT_FALSE(quillon.IsBatteryUsable());
    quillon.SetOfflineMode(true);
    EXPECT_FALSE(quillon.IsBatteryFull());
    quillon.SetOfflineMode(false);

    Model().quest_info->id = "999";
    EXPECT_FALSE(quillon.NeedQuest());
    EXPECT_FALSE(quillon.CurrentQuest()) << "the table lacks it";
}

// As when the player comes back while the server is silent.
TEST_F(QuillonQuests, AndTheBatteryOfTheLastRoundAreNotForTheNext) {
    Model().quillon_info->gauge = Quillon::MaxBattery();
    // Begins while the battery is full, before the round changes; the stage keeps what it started
    // with.
    Attempt::Begin("");
    // A copy, so that the event object already in use keeps its round 7 while the table gets round
    // 8.
    const auto next = std::make_shared<ServerStatics::PermanentEvent>(*quillon.Running().front());
    next->subevent_id = ROUND + 1;
    Statics::Instance().permanent_event.Clear();
    Statics::Instance().permanent_event.Set(2, next);
    quillon.PreCheck(false);
    EXPECT_TRUE(quillon.IsBatteryFull()) << "in a stage that began with it";
    Attempt::End();
    // Outside a stage the round counts again: gauge and quest still lie in the model but belong to
    // round 7.
    EXPECT_FALSE(quillon.IsBatteryFull());
    EXPECT_FALSE(quillon.CurrentQuest());
}
