/*
 * Follows an advert from the button that offers it to the reward that the server confirms,
 * including adverts that are closed early, fail to open, are refused or lose their answer. Pretend
 * adverts take the place of real ones: with a fixed outcome they finish by themselves, without one
 * they show a popup that the test sits through or closes. Before an advert is asked for, the age
 * gate is switched off, the pretend adverts are installed and CheckAds is called. Results are read
 * from the shared model, the buttons on screen and the requests sent.
 */
#include <gmock/gmock.h>

#include "account/agegate/WithoutAgeGate.h"
#include "core/platform/QorPaymentSettings.h"
#include "data/model/records/shop/AdUserInfo.h"
#include "device/adverts/ADs.h"
#include "device/adverts/ADsWrapper.h"
#include "engine/objects/MessageBroker.h"
#include "shop/PopupCashShopV2.h"
#include "sound/SoundManager.h"
#include "stage/StartPopup.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "tools/PretendAdverts.h"
#include "tools/journey/Sight.h"
#include "ui/SimpleLoading.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"
#include "world/OnTheMap.h"
#include "world/hud/TopCoinUI.h"

namespace {

using enum ADsWrapper::AdsType;
using EOutcome = PretendAdverts::EOutcome;
using testing::HasSubstr;

// The player's hand and eye, for both fixtures.
template <class Game> class Watching : public Game {
protected:
    static ADsWrapper& Wrapper() { return ADsWrapper::Instance(); }
    static int Coins() { return ServerModel::Instance().user_attr->cash; }
    // A placement that was never watched has no history, which counts as 0 views.
    static int ViewsToday(ADsWrapper::AdsType placement) {
        const auto history = ServerDatas::AdUserInfo::GetHistoryByPlacement(int(placement));
        return history ? history->GetTodayAdsViewCount() : 0;
    }
    // Waits up to 8 seconds until this popup is on top and has the button. An empty popup name
    // means that nothing is open, which is how buttons of the map itself are reached.
    static bool Shows(const char* popup, const char* button) {
        return Game::WaitUntil([&] { return Sight::TopPopup() == popup && Sight::Find(Sight::Buttons(), button); }, 8);
    }
    // The pause before the tap lets the popup finish appearing, and it is longer when a picture is
    // taken. ASSERT leaves only this function, so after a failure the calling test still runs on.
    static void Choose(const char* popup, const char* button, const char* picture = nullptr) {
        ASSERT_TRUE(Shows(popup, button)) << popup << " " << button << " in " << Sight::Describe();
        Game::Wait(picture ? 1 : 0.4);
        if (picture) Game::Picture(picture);
        Game::Tap(*Sight::Find(Sight::Buttons(), button));
        Game::Frames(2);
    }
    static void SitThrough() { Choose("PopupPretendAdvert", "BTN_confirm"); }
    static void CloseEarly() {
        Choose("PopupPretendAdvert", "BTN_close", "pretend");
        EXPECT_THAT(DismissAlert(), HasSubstr("to the end"));
    }
    // The text is collected before the button is pressed, because the labels go away with the
    // popup. If no alert comes, the returned description makes a check of the text fail and tells
    // what was on screen instead.
    static std::string DismissAlert() {
        if (!Shows("PopupSimple", "BTN_confirm")) return "no alert in " + Sight::Describe();
        std::string text;
        for (const auto& label : PopupManager::Instance().topPopup()->gameObject->GetComponentsInChildren<Label>())
            text += label->GetText() + " ";
        Choose("PopupSimple", "BTN_confirm");
        Game::Wait(0.5);
        return text;
    }
    // The base depends on the template parameter, so Order is found only through this->.
    void RefuseNextReward() { this->Order("advertise/reward", {Local::Fault::ERROR, 9004}); }
};

class AdvertPlacements : public Watching<StartPopup> {
protected:
    // Without an outcome the pretend advert waits for the test's choice. Stage 25 is well past
    // stage 5, from which adverts are offered.
    void Begin(std::optional<EOutcome> outcome = {}, int stage = 25) {
        if (const char* width = std::getenv("WIDTH")) Screen::Close(), OpenWindow(std::atoi(width), 640);
        if (!WantsPictures()) Screen::Close();
        if (std::getenv("KOREAN")) UseTexts("ko");
        Calls().stage_info_set({}, stage, 1, false, false);
        SwitchAgeGateOff();
        PretendAdverts::Install(outcome);
        Wrapper().CheckAds();
        Frames(2);
    }
    void OpenShopAtItsAdvert() {
        PopupCashShopV2::OpenPopup(true, {}, {}, nullptr);
        Choose("PopupCashShopV2", "BTN_GetFreeCash");
        Wait(2);
    }
    // Ferrow comes for an advert from Friday to Sunday.
    void OpenStartPopupAtTheWeekend() {
        Later(TimeSpan::FromDays(5));
        serverOptions.tables.Remove("permanent_event");  // the game's own has his advert
        RestartServer();
        Start(true);
        InstallAllDownloads();
        Begin();
        Open();
        Choose("PopupInGameStart", "BTN_adFerrowTuto");
        Wait(2);
    }
    // Asks the server for a reward directly, without an advert, to test the server's own rules. No
    // answer counts as a refusal, and the alert is dismissed so that it does not cover what
    // follows.
    static bool Confirm(int row) {
        std::optional<bool> answer;
        Calls().advertise_reward([&](bool isSuccess) { answer = isSuccess; }, row, false);
        Drain();
        if (answer != true) DismissAlert();
        return answer.value_or(false);
    }
    static bool IsMusicOn() { return SoundManager::Instance().IsPlayingByClipAtGroup(MUSIC); }

    static constexpr const char* MUSIC = "BGM_Town@bgm";
};

// Closing early and a refused confirmation both leave the coins as they were and the button
// usable. The third view succeeds, after which the button is gone and the pause is about an hour.
TEST_F(AdvertPlacements, TheShopPaysOnlyForAnAdvertThatWasWatchedAndConfirmed) {
    Begin();
    OpenShopAtItsAdvert();
    const int coins = Coins();
    Choose("PopupCashShopV2", "BTN_watchAds");
    CloseEarly();

    RefuseNextReward();
    Choose("PopupCashShopV2", "BTN_watchAds");
    SitThrough();
    DismissAlert();
    EXPECT_EQ(Coins(), coins);

    Order("advertise/reward", {Fault::HANG_UP});  // so it is sent twice
    Choose("PopupCashShopV2", "BTN_watchAds");
    SitThrough();
    Wait(3);
    // The request was sent twice for one view, so the gain must be 40 and not 80.
    EXPECT_EQ(Coins(), coins + 40);
    EXPECT_EQ(TextOf("TXT_userCash"), Text::Format("{0:N0}", coins + 40));
    EXPECT_FALSE(Sight::Find(Sight::Buttons(), "BTN_watchAds"));
    EXPECT_NEAR(Wrapper().GetNextAdsCoolTime(CashShopFreeCash), 3600, 5);
    EXPECT_THAT(LastArguments("batch").Get("batch_list"), HasSubstr("ad/r/1/7"));
}

// The start popup has to be usable again after an early close, a lost network and a refusal, which
// is shown by pressing the same button after each of them.
TEST_F(AdvertPlacements, FerrowComesAlongOnlyAfterAConfirmedAdvertAndThePopupNeverStaysLocked) {
    OpenStartPopupAtTheWeekend();
    Choose("PopupInGameStart", "BTN_ferrowByAd", "ferrow");
    CloseEarly();

    Device::SetNetworkStatus("NOT_CONNECTED");
    Choose("PopupInGameStart", "BTN_ferrowByAd");
    EXPECT_THAT(DismissAlert(), HasSubstr("no ad"));
    Device::SetNetworkStatus("WIFI");

    RefuseNextReward();
    Choose("PopupInGameStart", "BTN_ferrowByAd");
    SitThrough();
    DismissAlert();
    EXPECT_FALSE(Items().IsEquipped(FERROW));

    // Ferrow comes along for this game only: he is equipped, but the number owned stays the same.
    const int owned = Owned(FERROW);
    Choose("PopupInGameStart", "BTN_ferrowByAd");
    SitThrough();
    ASSERT_TRUE(WaitUntil([] { return Items().GetEquippedItemByAds() == FERROW; }, 3));
    ASSERT_TRUE(WaitUntil([] { return !Top() && InGame::isInitialized; }, 10)) << Sight::Describe();
    EXPECT_EQ(Owned(FERROW), owned);
    EXPECT_EQ(ViewsToday(InGameItemFerrow), 1);
}

TEST_F(AdvertPlacements, WhoLeavesTheHeartShopWithoutAHeartIsOfferedOneOnTheMapAndThenOneMore) {
    Begin({}, 7);
    // Takes the five hearts away, so the player leaves the heart shop with none. Each watched
    // advert then brings one, which gives 1 and finally 2.
    Calls().userAttr_heart_decr({}, 5, true, false);
    Open();
    Choose("PopupInGameStart", "BTN_start");
    Choose("PopupHeartShop", "BTN_close");
    Choose("PopupAdvertise", "BTN_view", "before");
    EXPECT_TRUE(Scene::IsLoaded("WorldMap"));
    SitThrough();
    Choose("PopupAdvertise", "BTN_viewMore", "after");
    Wait(0.55);
    Picture("flying");
    SitThrough();
    EXPECT_EQ(Hearts(), 1);

    ASSERT_TRUE(Shows("PopupAdvertise", "BTN_confirm2"));
    Wait(0.5);
    Picture("after_more");
    // Back is pressed again while the popup is finishing; the repeated presses must not add a
    // heart or keep the popup open.
    for (int presses = 0; presses < 3; ++presses) Top()->OnAndroidBackbutton(), Wait(0.3);
    ASSERT_TRUE(WaitUntil([] { return !Top(); }, 5));
    EXPECT_EQ(Hearts(), 2);
    EXPECT_EQ(ViewsToday(HeartLack), 2);
}

// The stored text is the day and the count. Two refusals on day 5 give "5,1" and "5,2", and the
// next day starts again with "6,1".
TEST_F(AdvertPlacements, DeclinedHeartsAreCountedByTheDay) {
    Begin();
    const auto decline = [] {
        Wrapper().TryShowPopup(HeartLack);
        Choose("PopupAdvertise", "BTN_close");
        Wait(0.5);
        return ELOCAL_DATA_KEY::HEART_ADS_CLOSE_COUNT.Get();
    };
    EXPECT_EQ(decline(), "5,1");
    EXPECT_EQ(decline(), "5,2");
    Later(TimeSpan::FromDays(1));
    EXPECT_EQ(decline(), "6,1");
}

TEST_F(AdvertPlacements, WhoHasDeclinedThreeTimesIsLeftInPeaceForTheDayInAnyZone) {
    Begin();
    // All hearts are taken, since leaving the heart shop leads to the offer only when none is
    // left.
    Calls().userAttr_heart_decr({}, Model().user_attr->heart, true, false);
    // Opens and leaves the heart shop, declines the advert if one is offered, and tells whether it
    // was. A missing offer costs the full 8 seconds of waiting.
    const auto isOffered = [] {
        PopupManager::Instance().Show<PopupHeartShop>();
        Choose("PopupHeartShop", "BTN_close");
        if (!Shows("PopupAdvertise", "BTN_close")) return false;
        Choose("PopupAdvertise", "BTN_close");
        Wait(0.5);
        return true;
    };
    for (const int zone : {9, -8}) {
        SCOPED_TRACE(zone);
        QorVXP::SetGLOBAL_TIME_OFFSET(zone);
        const DateTime now = Model().localServerTime();
        // Jumps to an exact local hour two days on, so the count starts afresh for each zone. At
        // +9, 01:00 is 16:00 UTC of the day before; at -8, 23:00 is 07:00 UTC of the day after. A
        // count kept by the UTC day would use the wrong date.
        Later(now.Date().AddDays(2).AddHours(zone > 0 ? 1 : 23) - now);  // where UTC has another date
        for (const bool isExpected : {true, true, true, false}) EXPECT_EQ(isOffered(), isExpected);
    }
}

// After each failure the music has to be back and IsPlaying false; otherwise the next advert would
// be blocked.
TEST_F(AdvertPlacements, AnAdvertThatDoesNotComeLeavesTheGameAudibleAndTheNextOnePossible) {
    Begin();
    SoundManager::Instance().PlayWithClipAtGroup(MUSIC);
    for (const EOutcome outcome : {EOutcome::NEVER_OPENS, EOutcome::BROKEN, EOutcome::NONE_LEFT}) {
        SCOPED_TRACE(int(outcome));
        PretendAdverts::Install(outcome);
        // Throws away the video that is already loaded, so that this outcome really meets an empty
        // stock.
        if (outcome == EOutcome::NONE_LEFT) Adverts::Discard(Adverts::EKind::VIDEO);
        Wrapper().TryViewAdvertise(CashShopFreeCash, false);
        EXPECT_THAT(DismissAlert(), HasSubstr("no ad"));
        EXPECT_TRUE(IsMusicOn());
        EXPECT_FALSE(Wrapper().IsPlaying());
    }
    EXPECT_FALSE(Wrapper().IsAvailable(CashShopFreeCash, true));

    PretendAdverts::Install(EOutcome::WATCHED);
    // Three taps one frame apart must start a single advert, so one reward is asked for.
    for (int taps = 0; taps < 3; ++taps) Wrapper().TryViewAdvertise(CashShopFreeCash, false), Frames(1);
    Wait(3);
    EXPECT_EQ(std::ranges::count(Paths(), "advertise/reward"), 1);
}

// A reward request is still unanswered when the request manager is initialized anew, and its reply
// is released only afterwards. That view must neither leave the loading sign up nor block the next
// advert.
TEST_F(AdvertPlacements, ARewardWhoseAnswerTheTitleHasDroppedHoldsUpNoOther) {
    Begin(EOutcome::WATCHED);
    const auto rewards = [&] { return std::ranges::count(Paths(), "advertise/reward"); };
    Order("advertise/reward", {Local::Fault::HOLD});
    Wrapper().TryViewAdvertise(CashShopFreeCash, false);
    ASSERT_TRUE(WaitUntil([&] { return rewards() == 1; }, 5));

    ServerRequestManager::Instance().Initialize(Model(), "DEV");
    ReleaseHeld();
    Wrapper().CheckAds();
    Frames(1);
    EXPECT_FALSE(SimpleLoading::IsShowing());
    Wrapper().TryViewAdvertise(CashShopFreeCash, true);
    Wait(3);
    // The held request is the first, its repetition the second, and the reward for the new view
    // the third.
    EXPECT_EQ(rewards(), 3) << "the first is asked for again";
}

// The first try does not open and the outcome is changed while the wrapper is still busy, so its
// own second try succeeds. The music is off from the request on and returns at the end, with one
// view counted.
TEST_F(AdvertPlacements, AVideoThatDidNotOpenGetsASecondTry) {
    Begin(EOutcome::NEVER_OPENS);
    SoundManager::Instance().PlayWithClipAtGroup(MUSIC);
    Wrapper().TryViewAdvertise(CashShopFreeCash, false);
    EXPECT_FALSE(IsMusicOn());
    PretendAdverts::Install(EOutcome::WATCHED);
    Wait(3);
    EXPECT_EQ(ViewsToday(CashShopFreeCash), 1);
    EXPECT_TRUE(IsMusicOn());
}

TEST_F(AdvertPlacements, AnInterstitialCountsByOpeningAndHasItsOwnLogLetters) {
    // The table has to be served before Start, so that the game begins with this row. Its type 102
    // and tier 2 come back in the log text checked below.
    ServeTable("advertise_reward", R"([{"id": 9, "enabled": 1, "type": 102, "form": 3, "tier": 2, "daily_limit": 5}])");
    Start(true);
    Begin();
    EXPECT_FALSE(Wrapper().IsAvailable(Taro_CardDraw, false)) << "it is loaded after the video";
    Wait(4.2);
    Wrapper().TryViewAdvertise(Taro_CardDraw, false);
    Wait(1);
    // Nobody sits through or closes this advert: opening it is enough for the view to count.
    EXPECT_EQ(ViewsToday(Taro_CardDraw), 1);
    EXPECT_THAT(LastArguments("batch").Get("batch_list"), HasSubstr("adi/i/2/102"));
    EXPECT_NEAR(Wrapper().GetNextAdsCoolTime(Taro_CardDraw), 9, 1);
}

// A cool time of -1 means that no advert is offered at all, as at stage 4, while 0 at stage 5
// means that one may be watched now.
TEST_F(AdvertPlacements, NoneIsOfferedToBeginnersOfflineOrInAMarketWithoutThem) {
    Begin({}, 4);
    EXPECT_EQ(Wrapper().GetNextAdsCoolTime(Mission), -1);
    Calls().stage_info_set({}, 5, 1, false, false);
    EXPECT_EQ(Wrapper().GetNextAdsCoolTime(Mission), 0);
    EXPECT_FALSE(Wrapper().IsAvailable(ADsWrapper::AdsType::None, true)) << "it has no row";
    Device::SetNetworkStatus("NOT_CONNECTED");
    EXPECT_FALSE(Wrapper().IsAvailable(Mission, true));
    Device::SetNetworkStatus("WIFI");
    QorPaymentSettings::SetMarket(QorPaymentSettings::MARKET::ONE_STORE);
    EXPECT_FALSE(Wrapper().IsAvailable(Mission, true));
    EXPECT_EQ(ADs::AdUnitId_RewardVideo(), "unexpected_platform");
}

// Asks past the client, so the limits checked here are the server's. The shop's row pays once and
// then refuses. The mission's row pays twice per visit, the second time as "One more", and refuses
// a third.
TEST_F(AdvertPlacements, TheServerKeepsEachRowsPauseAndDailyLimit) {
    constexpr int MISSION_ROW = 3, SHOP_ROW = 7;
    Begin();
    const int coins = Coins();
    EXPECT_FALSE(Confirm(99));
    EXPECT_TRUE(Confirm(SHOP_ROW));
    EXPECT_FALSE(Confirm(SHOP_ROW)) << "the shop has no 'One more'";

    for (int visit = 0; visit < 2; ++visit) {
        EXPECT_TRUE(Confirm(MISSION_ROW));
        // The second argument asks for "One more": that is still open after the first view, while
        // an ordinary view has to wait.
        EXPECT_TRUE(Wrapper().IsAvailable(Mission, true) && !Wrapper().IsAvailable(Mission, false));
        EXPECT_TRUE(Confirm(MISSION_ROW));
        EXPECT_FALSE(Confirm(MISSION_ROW));
        Later(TimeSpan::FromMinutes(30));
    }
    // Half an hour has passed since the last view, which was enough between the visits, so it is
    // the daily limit of four that refuses now.
    EXPECT_FALSE(Wrapper().IsAvailable(Mission, true));
    EXPECT_FALSE(Confirm(MISSION_ROW));
    // One shop reward of 40 and four mission rewards of 50 make 240.
    EXPECT_EQ(Coins(), coins + 40 + 4 * 50);

    // With the two half hours this is 12 hours after the start and already the next day, so the
    // count begins again at 1.
    Later(TimeSpan::FromHours(11));
    EXPECT_TRUE(Wrapper().IsAvailable(Mission, false));
    EXPECT_TRUE(Confirm(MISSION_ROW));
    EXPECT_EQ(ViewsToday(Mission), 1);
}

class AdvertsOnTheMap : public Watching<OnTheMap> {};

TEST_F(AdvertsOnTheMap, TheMissionListOffersCoinsAndTheBarShowsThemAsTheyLand) {
    if (WantsPictures()) OpenWindow();
    Arrive();
    SwitchAgeGateOff();
    PretendAdverts::Install();
    Wrapper().CheckAds();
    const int coins = Coins();
    int onTheBar = coins;
    // The bar announces the number it shows. Keeping that apart from the model's coins reveals the
    // time between being paid and seeing the coins land.
    MessageBroker::Subscribe<TopCoinUI::MessageUpdateCount>(Wrapper(), [&](const auto& bar) { onTheBar = bar.Count; });
    const auto watch = [](const char* picture) {
        Choose("", "BTN_mission");
        Choose("PopupNormalMissionList", "BTN_viewAdvertise", picture);
    };

    watch("mission_list");
    CloseEarly();

    RefuseNextReward();
    watch(nullptr);
    SitThrough();
    DismissAlert();
    EXPECT_EQ(onTheBar, coins);
    EXPECT_EQ(Coins(), coins);

    // The model has the 50 coins as soon as the reward is confirmed, while the bar keeps the old
    // number until the player takes them and they have flown there.
    watch(nullptr);
    SitThrough();
    ASSERT_TRUE(Shows("PopupAdvertise", "BTN_viewMore"));
    EXPECT_EQ(Coins(), coins + 50) << "theirs before they take it";
    EXPECT_EQ(onTheBar, coins) << "until it lands there";
    Choose("PopupAdvertise", "BTN_confirm", "map_after");
    Wait(0.8);
    Picture("map_flying");
    Choose("", "BTN_mission");
    EXPECT_EQ(Coins(), coins + 50);
    ASSERT_TRUE(Shows("PopupNormalMissionList", "BTN_close"));
    EXPECT_FALSE(Sight::Find(Sight::Buttons(), "BTN_viewAdvertise")) << "until its cool time is over";
}

// How the request fails, and whether the player closes the game after it.
class LostView : public AdvertsOnTheMap, public testing::WithParamInterface<std::tuple<Local::Fault::EKind, bool>> {};

// However the request fails, the coins are unchanged at first. The next start of the game brings
// the 50 coins and shows them, and the start after that does neither again.
TEST_P(LostView, BringsItsGoodsOnceAndTheyAreSeen) {
    const auto [fault, closesGame] = GetParam();
    Arrive();
    SwitchAgeGateOff();
    PretendAdverts::Install();
    Wrapper().CheckAds();
    const int coins = Coins();
    Choose("", "BTN_mission");
    Choose("PopupNormalMissionList", "BTN_viewAdvertise");
    Order("advertise/reward", {fault});
    SitThrough();
    Choose("PopupNetworkUnavailable", "BTN_close");
    ASSERT_TRUE(WaitUntil([] { return PopupManager::Instance().hasNoPopup(); }, 5)) << Sight::Describe();
    EXPECT_EQ(Coins(), coins);

    // A player who stays in the game has the attributes fetched once more; that must not use up
    // the showing of the goods at the next start.
    if (!closesGame) Server::Instance().userAttr({}, false);
    for (const bool isFirstArrival : {true, false}) {
        StartGame();
        // On the first arrival this ends when the popup has stopped moving; on the second it waits
        // the whole 8 seconds to prove that none comes.
        const bool areShown = WaitUntil(
            [] {
                const auto popup = PopupManager::Instance().GetPopup<PopupSubtitleMissionAllClear>();
                return popup && !popup->IsAnimating();
            },
            8);
        EXPECT_EQ(areShown, isFirstArrival);
        EXPECT_EQ(Coins(), coins + 50);
    }
}

// Two faults, each with and without closing the game, make four runs.
INSTANTIATE_TEST_SUITE_P(After, LostView,
                         testing::Combine(testing::Values(Local::Fault::DROP, Local::Fault::LOSE_REPLY),
                                          testing::Bool()));

}  // namespace
