/*
 * Plays the royale race against a server whose faults can be ordered, from the points of one stage
 * to the team's final reward. Points first go to the player's own goal; once that is claimed the
 * player enters a team, and later clears count for it. Tests reach the second phase through
 * JoinTeam, and call Arrives to have waiting points sent. Faults ordered for a claim check that a
 * reward is paid once and shown once, right away or at a later arrival.
 */
#include <gmock/gmock.h>

#include "WireClient.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/Message.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/races/RoyaleInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/rewards/RoyaleReward.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "events/RaceDays.h"
#include "events/rewards/PopupAngelReward.h"
#include "events/royale/DiradAdizuz.h"
#include "events/royale/PopupDiradAdizuz.h"
#include "events/royale/PopupDiradAdizuzIntro.h"
#include "events/royale/SeenRoyale.h"
#include "events/shared/RewardsAtArrival.h"
#include "puzzle/blocks/EBlockType.h"
#include "social/PopupHeartBox.h"
#include "social/inbox/MessageBoxTableView.h"
#include "social/inbox/MessageInfo.h"
#include "stage/records/InGameDataManager.h"
#include "storage/ELOCAL_DATA_KEY.h"

namespace {

using EventHelper::DiradAdizuz;
using ServerDatas::RoyaleRaceInfo;

class Royale : public RaceDays {
protected:
    static constexpr int SHOW = RACE;

    Royale() {
        // The amounts are fixed here because later tests count on them: the leader of the team in
        // first place gets 300 + 200 = 500 coins, and the own goal pays 50.
        serverOptions.tables.Set("royale_reward",
                                 R"([{"id": 1, "rank": 1, "reward_type": "group", "item_ids": "1:0:300,3:3002:1"},
                                     {"id": 2, "rank": 0, "reward_type": "leader", "item_ids": "1:0:200,3:3003:1"},
                                     {"id": 3, "rank": 0, "reward_type": "private", "item_ids": "1:0:50"}])");
        Begin(DiradAdizuz::It(), 20);
    }

    // A stage in which so many blocks were removed.
    bool Clears(int blocks) {
        Remove(blocks);
        return RaceDays::Clears();
    }
    bool Loses(int blocks) {
        Remove(blocks);
        return RaceDays::Loses();
    }
    // Tops the stage's count up to the wanted number rather than adding to it: with 17 wanted and
    // 17 already counted, nothing is added. The remainder by 5 spreads the blocks over five
    // neighbouring types.
    static void Remove(int blocks) {
        InGameDataManager& play = InGameDataManager::it();
        for (int more = blocks - play.GetRemovedNormalBlockCount(); more > 0; --more)
            play.AddRemovedBlockType(EBlockType::NORMAL_1 + more % 5);
    }
    static int OwnPointsOnServer() {
        EXPECT_TRUE(Answers([](auto answered) { Calls().royale_privateInfo(answered, SHOW, false); }));
        return ExtensionMethod::IntValue(Model().royale_private_info->cnt);
    }
    // A cleared stage with 400 blocks gives 1200 points, enough for the own goal, and the claim
    // then goes straight to the server without a popup. An ASSERT here leaves only this helper,
    // not the test that called it.
    void JoinTeam() {
        Clears(400);
        EXPECT_TRUE(Answers([](auto answered) { Calls().royale_completePrivateMission(answered, SHOW, false); }));
        Arrives();
        ASSERT_TRUE(show.Entry());
    }
    template <class Popup> Ref<Popup> Open(double secondsToRest) {
        InstallBundle("angel_reward");
        return RaceDays::Open<Popup>(secondsToRest);
    }
    // The answer is lost, and comes a little later.
    Ref<PopupDiradAdizuzIntro> ClaimOwnGoalInVain() {
        Clears(400);
        Arrives();
        UserFlagExtension::Set(Model().user_flag_set, UserFlagExtension::ROYALE_INTRO, "7");
        const auto popup = Open<PopupDiradAdizuzIntro>(4);
        // The claim is booked on the server but the popup hears nothing of it, so its button can
        // still be pressed when this returns.
        Order("royale/completeprivatemission", {Fault::LOSE_REPLY});
        GivingUp([&] {
            EXPECT_TRUE(Press(*popup, "BTN_reward"));
            Wait(2);
        });
        return popup;
    }

    DiradAdizuz& show = DiradAdizuz::It();
};

TEST_F(Royale, EveryRemovedBlockShines) {
    EXPECT_TRUE(Loses(17));
    EXPECT_EQ(OwnPointsOnServer(), 17);
    // A clear weighs three times as much as a loss: 17 lost blocks give 17 points, 17 cleared ones
    // 51.
    EXPECT_TRUE(Clears(17));
    EXPECT_EQ(OwnPointsOnServer(), 17 + 51);
    UseSetting("royale_clear_weight", "2.5");
    // The 17 blocks of the last stage still stand in the counter, and 17 times 2.5 is 42.5, a half
    // that is rounded to the even side.
    EXPECT_EQ(DiradAdizuz::StagePoints(true), 42) << "of 42.5 the even one";

    UseSetting("royale_min_stage", "16");
    Reach(16);
    EXPECT_TRUE(show.IsActive());
    EXPECT_TRUE(show.Get(true, true).empty()) << "the clear that is being booked was stage 15";
    UseSetting("royale_min_stage", "17");
    EXPECT_FALSE(show.IsActive());
}

TEST_F(Royale, PointsWaitUntilTheServerHasThem) {
    SetOnline(false);
    Clears(10);
    Loses(10);
    // Without a network the stages are booked on the device: 10 times 3 for the clear and 10 for
    // the loss.
    EXPECT_EQ(show.GetProgressData(SHOW), 40);
    SetOnline(true);
    // A refused batch must leave the 40 points waiting, and must not leave the loading screen up
    // either.
    Order("batch", {Fault::ERROR, 9004});
    Arrives();
    EXPECT_FALSE(SimpleLoading::IsShowing());
    EXPECT_EQ(show.GetProgressData(SHOW), 40);
    Arrives();
    EXPECT_EQ(show.GetProgressData(SHOW), 0);
    EXPECT_EQ(OwnPointsOnServer(), 40);
    Arrives();
    EXPECT_EQ(OwnPointsOnServer(), 40);
}

TEST_F(Royale, TheOwnGoalLeadsIntoATeam) {
    Arrives();
    EXPECT_FALSE(show.WorldMapKickCondition_Intro());
    Clears(400);
    Arrives();
    EXPECT_TRUE(show.WorldMapKickCondition_Intro());
    UserFlagExtension::Set(Model().user_flag_set, UserFlagExtension::ROYALE_INTRO, "7");
    UserFlagExtension::Set(Model().user_flag_set, UserFlagExtension::ROYALE_INTRO_VIEW, "3");

    auto popup = Open<PopupDiradAdizuzIntro>(4);
    // The first back press also claims the reward. A refused claim keeps the popup open, and the
    // next back press closes it.
    Order("royale/completeprivatemission", {Fault::ERROR, 9004});
    popup->OnAndroidBackbutton();
    Wait(1);
    ComeBackTo(popup);
    ASSERT_TRUE(popup && !popup->IsClosed());
    EXPECT_FALSE(Model().royale_private_info->IsCompleted());
    popup->OnAndroidBackbutton();
    EXPECT_TRUE(WaitUntil([&] { return !popup; })) << "whoever can't get the reward now may leave";

    popup = Open<PopupDiradAdizuzIntro>(4);
    EXPECT_TRUE(Press(*popup, "BTN_reward"));
    ASSERT_TRUE(Opens<PopupAngelReward>());
    // One click need not be enough to get past the reward, so it is clicked at each look until the
    // team's popup stands there.
    ASSERT_TRUE(WaitUntil([] {
        if (const auto reward = PopupManager::Instance().GetPopup<PopupAngelReward>()) reward->OnClick();
        return bool(PopupManager::Instance().GetPopup<PopupDiradAdizuz>());
    }));
    EXPECT_TRUE(show.Entry());
    EXPECT_FALSE(popup);
    EXPECT_FALSE(show.WorldMapKickCondition_Intro());
    Clears(400);
    Arrives();
    // Just this one clear, 400 times 3: the points of the own goal are not carried over into the
    // team.
    EXPECT_EQ(show.Points(), 1200);
}

// The answer to an earlier claim, say, while the host still talks.
TEST_F(Royale, TheRewardForTheOwnGoalIsShownAlsoWhenItIsPaidMeanwhile) {
    Clears(400);
    Arrives();
    UserFlagExtension::Set(Model().user_flag_set, UserFlagExtension::ROYALE_INTRO, "7");
    UserFlagExtension::Set(Model().user_flag_set, UserFlagExtension::ROYALE_INTRO_VIEW, "3");
    // No seconds of rest, so that the claim below is answered while the intro still runs. The
    // popup then finds the goal already paid and must still show what it brought.
    const auto popup = Open<PopupDiradAdizuzIntro>(0);
    EXPECT_TRUE(Answers([](auto answered) { Calls().royale_completePrivateMission(answered, SHOW, false); }));
    Wait(4);
    popup->OnAndroidBackbutton();
    EXPECT_TRUE(Opens<PopupAngelReward>());
}

TEST_F(Royale, TheRewardForTheOwnGoalIsSeenAlsoAfterALostAnswer) {
    ClaimOwnGoalInVain();
    EXPECT_FALSE(PopupManager::Instance().GetPopup<PopupAngelReward>());
    Kill();
    ComeBack(DiradAdizuz::It(), 20);
    Arrives();
    EXPECT_THAT(RewardsAtArrival::Show(), testing::ElementsAre(DiradAdizuz::RewardFor("private")->item_ids));
    EXPECT_THAT(RewardsAtArrival::Show(), testing::IsEmpty());
}

TEST_F(Royale, TheRewardForTheOwnGoalIsShownOnceWhenItsAnswerComesBehindThePopup) {
    const auto popup = ClaimOwnGoalInVain();
    EXPECT_TRUE(Press(*popup, "BTN_reward"));
    ASSERT_TRUE(Opens<PopupAngelReward>());
    const auto reward = PopupManager::Instance().GetPopup<PopupAngelReward>();
    EXPECT_EQ(reward->GetParam<std::string>(PopupAngelReward::EParam::S_REWARD_ITEM_IDS),
              DiradAdizuz::RewardFor("private")->item_ids);
    // The second press has already shown the goods, so the late answer must not queue them again
    // for the map. Show also presses back on the angel reward, but lists the goods of
    // PopupSubtitleMissionAllClear alone.
    EXPECT_THAT(RewardsAtArrival::Show(), testing::IsEmpty());
}

TEST_F(Royale, HeartsGoOutOnceADayAndOneComesBack) {
    JoinTeam();
    const auto popup = Open<PopupDiradAdizuz>(8);
    Order("royale/sendheart", {Fault::ERROR, 9004});
    // The refused heart does not use up the day's turn: the second press sends it, and the third
    // finds the disabled button in its place.
    EXPECT_TRUE(Press(*popup, "BTN_sendHeart"));
    ComeBackTo(popup);
    EXPECT_TRUE(Press(*popup, "BTN_sendHeart"));
    EXPECT_FALSE(Press(*popup, "BTN_sendHeart"));
    EXPECT_TRUE(Press(*popup, "BTN_sendHeartDisable"));

    Calls().userAttr_heart_decr({}, 2, true, false);
    const auto inbox = Open<PopupHeartBox>(2);
    const auto list = inbox->gameObject->GetComponentsInChildren<MessageBoxTableView>(true).at(0);
    const auto isHeart = [](const auto& entry) { return entry->IsSocialHeartMessage(); };
    ASSERT_EQ(std::ranges::count_if(list->GetEntries(), isHeart), 1);
    const int before = ServerDatas::UserAttr::GetHeart();
    list->OnAccept_PopupMessage(*std::ranges::find_if(list->GetEntries(), isHeart));
    Wait(2);
    ComeBackTo(popup);
    EXPECT_EQ(ServerDatas::UserAttr::GetHeart(), before + 1);
    EXPECT_EQ(DiradAdizuz::GetTodayRecievedMessage(), 1);

    Frames(24, 3600);
    EXPECT_TRUE(Press(*popup, "BTN_sendHeart")) << "tomorrow";
}

// Another real player, who shows their name.
TEST_F(Royale, FriendsMeetInOneTeam) {
    WireClient mina("mina");
    const auto call = [&mina](const std::string& path, WireClient::Arguments arguments = {}) {
        arguments.emplace_back("race_id", "7");
        return mina.Call("royale/" + path, arguments);
    };
    // Mina goes the same way as the player: she reaches and claims her own goal before her 50000
    // points go to a team. All this comes before JoinTeam, so that the player can be put beside
    // her.
    mina.LogIn();
    mina.Call("userprofile/update", {{"name", "Mina"}, {"img_visible", "1"}, {"img_url", ""}});
    call("privateinfo");
    mina.Upload("1012:1:0:10:10:0;");
    call("addprivatecnt", {{"cnt", "2000"}});
    call("completeprivatemission");
    mina.Upload("1012:1:0:10:10:0;");
    call("addcnt", {{"cnt", "50000"}});
    JoinTeam();
    EXPECT_EQ(Model().royale_race_info_set.Count(), 6);
    EXPECT_EQ(show.GetSortedUsers().front()->user_id, mina.userId);

    const auto popup = Open<PopupDiradAdizuz>(8);
    Picture("two_players");
    const auto labels = popup->gameObject->GetComponentsInChildren<Label>(false);
    EXPECT_EQ(std::ranges::count_if(labels, [](const auto& label) { return label->GetText() == "Mina"; }), 1);
    const auto hearts = [](const Json& answer) { return answer["message_stat"]["total_cnt"].AsInt(); };
    const int before = hearts(mina.Call("message/stat"));
    EXPECT_TRUE(Press(*popup, "BTN_sendHeart"));
    EXPECT_EQ(hearts(mina.Call("message/stat")), before + 1);

    call("sendheart");
    const auto inbox = Open<PopupHeartBox>(2);
    Picture("two_players_hearts");
    const auto list = inbox->gameObject->GetComponentsInChildren<MessageBoxTableView>(true).at(0);
    EXPECT_EQ(
        std::ranges::count_if(list->GetEntries(), [](const auto& entry) { return entry->IsSocialHeartMessage(); }), 2)
        << "from Mina, and from a neighbour";
}

TEST_F(Royale, ThreeHeartsADayStayInTheInbox) {
    // Builds the same five hearts each time, out of order, and gives back the ids that survive the
    // policy, in the order of insertion. What is left of the day's three goes to the oldest: of
    // 1000 to 5000 the first three stay, printed as 3000 1000 2000.
    const auto left = [] {
        DiradAdizuz::Inbox inbox;
        for (const char* sent : {"5000", "3000", "1000", "4000", "2000"}) {
            const auto heart = std::make_shared<ServerDatas::Message>();
            heart->id = heart->tm = sent;
            heart->m_type = 3000;
            inbox.Set(heart->id, heart);
        }
        std::vector<std::string> deleted;
        DiradAdizuz::CheckMessagePolicy(inbox, deleted);
        // Each heart is either kept or named for deletion; none may vanish unnoticed.
        EXPECT_EQ(inbox.Count() + int(deleted.size()), 5);
        std::string ids;
        for (const auto& [id, heart] : inbox) ids += id + " ";
        return ids;
    };
    EXPECT_EQ(left(), "3000 1000 2000 ");
    DiradAdizuz::CountMessage();
    EXPECT_TRUE(WaitUntil([] { return !SimpleLoading::IsShowing(); }));
    EXPECT_EQ(left(), "1000 2000 ");
    // Four are counted by now, more than the three of a day. The remainder has to stop at none and
    // not turn negative.
    for (int more = 0; more < 3; ++more) DiradAdizuz::CountMessage();
    EXPECT_EQ(left(), "");
    Frames(24, 3600);
    EXPECT_EQ(left(), "3000 1000 2000 ");
}

TEST_F(Royale, ARewardThatWasNotPaidCanBeClaimedAgain) {
    JoinTeam();
    Clears(60'000);
    Arrives();
    EXPECT_FALSE(show.WorldMapKickCondition_EndReward());
    Frames(60, 3600);
    // The handle tells whether the arrival still runs: it has to wait for the popup and end with
    // it.
    const RoutineHandle arrival =
        PopupManager::Instance().StartRoutine(EventHelper::Co_CheckEventFlow([] { return false; }));
    ASSERT_TRUE(WaitUntil([] { return bool(PopupManager::Instance().GetPopup<PopupDiradAdizuz>()); }));
    Wait(9);
    const auto popup = PopupManager::Instance().GetPopup<PopupDiradAdizuz>();
    EXPECT_TRUE(arrival);
    const int before = Model().user_attr->cash;
    ExpectARewardAfterFailures(popup, "BTN_go", "royale/reward");
    EXPECT_EQ(show.ClaimedRank(), 1);
    // First place pays the team's 300 and the leader's 200. The failed attempts before must not
    // add to that.
    EXPECT_EQ(Model().user_attr->cash, before + 300 + 200);
    ComeBackTo(popup);
    EXPECT_TRUE(WaitUntil([&] { return !popup && !arrival; }));
    EXPECT_FALSE(show.WorldMapKickCondition_EndReward());

    const auto inbox = Open<PopupHeartBox>(2);
    const auto images = inbox->gameObject->GetComponentsInChildren<Image>(true);
    EXPECT_EQ(std::ranges::count_if(images,
                                    [](const auto& image) {
                                        return image->gameObject->name == "IMG_badge" && image->IsEnabled() &&
                                               image->sprite;
                                    }),
              1)
        << "whoever has led their team wears its badge";
}

TEST_F(Royale, ARewardWhoseAnswerComesAfterItsHoursIsShown) {
    JoinTeam();
    Clears(60'000);
    Arrives();
    Frames(60, 3600);
    const auto popup = Open<PopupDiradAdizuz>(9);
    Order("royale/reward", {Fault::LOSE_REPLY});
    GivingUp([&] {
        EXPECT_TRUE(Press(*popup, "BTN_go"));
        Wait(2);
    });
    Kill();
    // After these four days the goods can only be shown by the arrival. The two rewards come
    // merged: 300 + 200 coins as one entry, then one piece of each item.
    Later(TimeSpan::FromDays(4));
    ComeBack(DiradAdizuz::It(), 20);
    Arrives();
    EXPECT_THAT(RewardsAtArrival::Show(), testing::ElementsAre("1:0:500,3:3002:1,3:3003:1"));
    EXPECT_THAT(RewardsAtArrival::Show(), testing::IsEmpty());
}

TEST_F(Royale, ItsPopupsCloseWithoutAShow) {
    ExpectPopupToCloseWithoutARace<PopupDiradAdizuz>({"BTN_close", "BTN_go"});
    ExpectPopupToCloseWithoutARace<PopupDiradAdizuzIntro>({"BTN_close", "BTN_gameStart"});
}

TEST_F(Royale, ANewPlaceIsNews) {
    JoinTeam();
    // What the player is taken to have seen last. isNews holds it by reference, so a change of
    // teamRank between two calls takes effect in the next one.
    SeenRoyale seen = SeenRoyale::Of(SHOW);
    seen.teamRank = show.Rank();
    const auto isNews = [&](int place, int before) {
        Model().diradAdizuzRank = place;
        seen.rank = before;
        // The condition is asked without this record as an argument, so the record has to be
        // stored first.
        seen.Remember(SHOW);
        return show.WorldMapKickCondition_RankUpOrEtc();
    };
    EXPECT_TRUE(isNews(1, 3));
    EXPECT_FALSE(isNews(1, 1));
    EXPECT_FALSE(isNews(1, 0)) << "never looked before";
    EXPECT_FALSE(isNews(2, 3)) << "only the first place counts";
    seen.teamRank = show.Rank() - 1;
    EXPECT_TRUE(isNews(2, 2)) << "the team has fallen back";
    SetOnline(false);
    EXPECT_FALSE(isNews(1, 3));
}

TEST_F(Royale, TheBadgeIsThatOfTheLastShow) {
    // The running show has no result yet, so the badge belongs to the round before. Once it has
    // ended it counts itself, and without event rows there is no season, which is told as 0.
    EXPECT_EQ(DiradAdizuz::GetBadgeSeasonId(), SHOW - 1);
    Frames(60, 3600);
    EXPECT_EQ(DiradAdizuz::GetBadgeSeasonId(), SHOW);
    Statics::Instance().permanent_event.Clear();
    EXPECT_EQ(DiradAdizuz::GetBadgeSeasonId(), 0);
}

}  // namespace
