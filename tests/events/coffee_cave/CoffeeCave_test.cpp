#include "events/coffee_cave/CoffeeCave.h"

#include <set>

#include "assets/Installed.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/races/CoffeeInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/events/CoffeeCave.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/platform/Device.h"
#include "events/EventHelper.h"
#include "events/EventRows.h"
#include "events/coffee_cave/PopupCoffeeCave.h"
#include "events/coffee_cave/PopupCoffeeCaveDetail.h"
#include "events/coffee_cave/PopupCoffeeCaveMiniGame.h"
#include "events/coffee_cave/PopupCoffeeCaveReward.h"
#include "events/coffee_cave/PopupCoffeeCaveUseCash.h"
#include "events/rewards/PopupAngelReward.h"
#include "events/shared/StagePoints.h"
#include "localserver/Database.h"
#include "server/PopupNetworkUnavailable.h"
#include "shop/PopupCashShopV2.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupSimple.h"
#include "world/talk/PopupTalkBox.h"

namespace {

using EventHelper::CoffeeCave;

using E_STEP = PopupCoffeeCaveMiniGame::E_STEP;

constexpr int RACE = 7, HOUR = 3600;
constexpr int COFFEE = 1, CLEAN_CUPS = 12;  // rows of "coffee_cave" with a price

class CoffeeRace : public EventRows {
protected:
    explicit CoffeeRace(bool hasNext = false) {
        const DateTime today = DateTime::UtcNow().Date();
        Json runs = Json::Array();
        const auto add = [&](int eventId, DateTime from, DateTime until, int number = RACE) {
            Json run = Json::Object().Set("id", runs.Count() + 1).Set("event_id", eventId).Set("subevent_id", number);
            run.Set("timer_type", 1).Set("start_date", from.ToText()).Set("end_date", until.ToText());
            runs.Add(run);
        };
        const DateTime end = today.AddDays(hasNext ? 4 : 3);
        add(CoffeeCave::EVENT_ID, today, end.AddSeconds(-1));
        if (hasNext) add(CoffeeCave::EVENT_ID, end.AddDays(4), end.AddDays(7), RACE + 1);
        add(PermanentEventExtension::COFFEE_EVENT_HOTTIME, today.AddDays(2), today.AddDays(3).AddSeconds(-1));
        Serve("permanent_event", runs.WriteCompact());
        SignIn(12);
        Statics::Instance().assetbundle_url.Clear();  // nothing is on its way
        EventHelper::EventInstances();                // resets them when it is first asked
        race.PreCheck(false);
        InstallBundle("coffee");
        InstallBundle("angel_reward");
        InstallBundle("dialog_pictures");
        Calls().stage_attr_set({}, 11, Json::Object().Set("cash", "200").Set("star_cnt", "1"), false);
    }

    // The end of a stage, with the request that brings it to the server.
    bool Ends(bool isCleared) {
        Json calls = Json::Array();
        if (isCleared) race.UpdateClear(calls, true);
        else race.UpdateFail(calls, false);
        return Answers([&](auto answered) { StagePoints::Send(answered, calls); });
    }
    void Arrives() {
        Finish(race.Co_CheckEvent(CoffeeCave::FlowStatus::EssentialCheck, [] { return false; }));
    }
    int BeansOnServer(int number = RACE) {
        EXPECT_TRUE(Answers([&](auto answered) { Calls().coffee(answered, number, false); }));
        return CoffeeCave::Beans(number);
    }
    static int PriceIn(int row) { return ExtensionMethod::IntValue(Statics::Instance().coffee_cave.Get(row)->reward); }
    static void SetOnline(bool isOnline) { Device::SetNetworkStatus(isOnline ? "WIFI" : "NOT_CONNECTED"); }
    static void HadTodaysBeans() {
        Calls().userflag_update({}, UserFlagExtension::COFFEE_ATTEND_DATE, Model().serverTime().ToText(), false);
    }
    // Whoever isn't new, with so many beans.
    void Joins(int beans) {
        Calls().userflag_update({}, UserFlagExtension::COFFEE_TUTO_MINIGAME, "1", false);
        HadTodaysBeans();
        Arrives();
        EXPECT_TRUE(Answers([&](auto answered) { Calls().coffee_addBean(answered, RACE, beans + 1, false); }));
        EXPECT_TRUE(Answers([](auto answered) { Calls().coffee_makeCoffee(answered, RACE, "tuto", false, false); }));
        SpillTheMilk();
        Arrives();
    }
    // Or the cellar would begin with the pouring.
    static void SpillTheMilk() {
        EXPECT_TRUE(Answers([](auto answered) { Calls().coffee_addScore(answered, RACE, 0, false); }));
    }

    static Ref<QorPopup> Top() {
        const auto top = PopupManager::Instance().topPopup();
        return top && top->IsOpened() && !top->IsAnimating() ? top : nullptr;
    }
    template <class Popup> static bool IsOnTop() { return bool(Cast<Popup>(Top())); }
    static Ref<PopupCoffeeCave> OpenCellar() {
        PopupManager::Instance().Show<PopupCoffeeCave>();
        EXPECT_TRUE(WaitUntil([] { return IsOnTop<PopupCoffeeCave>() && !SimpleLoading::IsShowing(); }));
        Wait(4);  // the ranking has settled
        return PopupManager::Instance().GetPopup<PopupCoffeeCave>();
    }
    static void Press(QorPopup& popup, const std::string& name) {
        for (const auto& button : popup.gameObject->GetComponentsInChildren<Button>())
            if (button->gameObject->name == name) return button->Click();
        ADD_FAILURE() << "no " << name;
    }
    static bool Shows(QorPopup& popup, const std::string& name) {
        for (const auto& button : popup.gameObject->GetComponentsInChildren<Button>())
            if (button->gameObject->name == name) return true;
        return false;
    }
    // Leaves what lies above the cellar, until its buttons answer again.
    static void ComeBackTo(const Ref<PopupCoffeeCave>& cellar) {
        EXPECT_TRUE(WaitUntil(
            [&] {
                if (Top() && Top() != cellar) Top()->OnAndroidBackbutton();
                return Top() == cellar && !SimpleLoading::IsShowing();
            },
            60));
        Wait(4);
    }

    CoffeeCave& race = CoffeeCave::It();
};

TEST_F(CoffeeRace, BeansWaitUntilTheServerHasThem) {
    SetOnline(false);
    Ends(true);
    Ends(false);
    EXPECT_EQ(race.GetProgressData(RACE), 6);
    SetOnline(true);
    Order("batch", {Fault::ERROR, 9004});
    Arrives();
    EXPECT_EQ(race.GetProgressData(RACE), 6);
    EXPECT_TRUE(Ends(true));
    EXPECT_EQ(race.GetProgressData(RACE), 0);
    EXPECT_EQ(BeansOnServer(), 11);
    Arrives();
    EXPECT_EQ(BeansOnServer(), 11);
    UseSetting("coffee_cave_reward_bean", "0,0,0,0");
    Json calls = Json::Array();
    race.UpdateFail(calls, false);
    EXPECT_EQ(calls.Count(), 0);
}

// On the map, where the race may begin while the game is open.
TEST_F(CoffeeRace, ItsBannerAsksForTheEntryOnce) {
    for (const bool isLost : {true, false}) {
        race.Reset();
        race.PreCheck(false);
        Model().coffee_info = nullptr;
        const auto before = std::ranges::count(Paths(), "coffee");
        EXPECT_FALSE(race.HasBanner());
        if (isLost) Order("coffee", {Fault::DROP});
        GivingUp([&] {
            for (int midnight = 0; midnight < 3; ++midnight) {
                race.OnRunningOnMap();
                Wait(1);
            }
        });
        EXPECT_EQ(std::ranges::count(Paths(), "coffee"), before + 1);
        EXPECT_TRUE(race.HasBanner());
        EXPECT_EQ(bool(Model().coffee_info), !isLost);
    }
}

TEST_F(CoffeeRace, WhoeverHasComeInNeedsNoInvitation) {
    Arrives();
    ASSERT_TRUE(race.WorldMapKickCondition_Intro());
    PopupManager::Instance().Show<PopupCoffeeCave>();
    ASSERT_TRUE(Opens<PopupCoffeeCave>());
    EXPECT_FALSE(race.WorldMapKickCondition_Intro());
    PopupManager::Instance().CloseAll();
    ASSERT_TRUE(WaitUntil([] { return PopupManager::Instance().hasNoPopup(); }));

    const auto next = ELOCAL_DATA_KEY::COFFEE_CAVE_INTRO.In(RACE + 1);
    Frames(72, HOUR);
    next.Set(true);
    PopupManager::Instance().Show<PopupCoffeeCave>();
    ASSERT_TRUE(Opens<PopupCoffeeCave>());
    EXPECT_TRUE(next.Get()) << "the last one's result would bring its invitation again";
}

// The day's beans and the tutorial, also when the server is gone at first.
TEST_F(CoffeeRace, ANewcomerGetsBeansAndAnIntroduction) {
    Arrives();
    Order("batch", {Fault::ERROR, 9004});
    PopupManager::Instance().Show<PopupCoffeeCave>();
    ASSERT_TRUE(WaitUntil(IsOnTop<PopupTalkBox>));
    auto cellar = PopupManager::Instance().GetPopup<PopupCoffeeCave>();
    EXPECT_EQ(UserFlagExtension::GetText(UserFlagExtension::COFFEE_ATTEND_DATE), "");
    ComeBackTo(cellar);
    cellar->OnAndroidBackbutton();
    EXPECT_TRUE(WaitUntil([&] { return !cellar; }));

    EXPECT_TRUE(Ends(true));
    PopupManager::Instance().Show<PopupCoffeeCave>();
    ASSERT_TRUE(WaitUntil(IsOnTop<PopupAngelReward>));
    EXPECT_EQ(BeansOnServer(), 5 + 3);
    ASSERT_TRUE(WaitUntil([] {
        if (IsOnTop<PopupAngelReward>()) Top()->OnAndroidBackbutton();
        return IsOnTop<PopupTalkBox>();
    }));
    cellar = PopupManager::Instance().GetPopup<PopupCoffeeCave>();
    ComeBackTo(cellar);
    Press(*cellar, "BTN_take_coffee_multi");  // she points at the other one
    Wait(1);
    EXPECT_EQ(BeansOnServer(), 8);
    Press(*cellar, "BTN_take_coffee");
    ASSERT_TRUE(WaitUntil(IsOnTop<PopupTalkBox>)) << "she explains the pouring";
    EXPECT_EQ(BeansOnServer(), 7);

    const auto veil = [](const char* name) { return GameObject::Find(name)->GetComponent<Image>(); };
    EXPECT_EQ(Top()->Darkness(), 0) << "below two veils nobody sees the milk";

    const auto game = PopupManager::Instance().GetPopup<PopupCoffeeCaveMiniGame>();
    ASSERT_TRUE(game);
    std::set<E_STEP> lessons;
    bool getsLight = false;  // between her second talk and the hand
    EXPECT_TRUE(WaitUntil(
        [&] {
            if (!game) return true;
            if (IsOnTop<PopupTalkBox>()) Top()->OnAndroidBackbutton();
            getsLight |= game->Step() == E_STEP::tuto_2_start && veil("IMG_tutorial")->color.a == 0;
            const bool wantsTap = game->Step() == E_STEP::tuto_2_end || game->Step() == E_STEP::tuto_3_start;
            if (wantsTap && lessons.insert(game->Step()).second) Press(*game, "BTN_changeDir");
            return false;
        },
        60));
    EXPECT_EQ(lessons.size(), 2u);
    EXPECT_FALSE(getsLight);
    EXPECT_EQ(UserFlagExtension::GetText(UserFlagExtension::COFFEE_TUTO_MINIGAME), "1");
    EXPECT_TRUE(WaitUntil(IsOnTop<PopupCoffeeCaveReward>));
}

TEST_F(CoffeeRace, TheDaysBeansCountOnceAndAreSeenWhenTheyCome) {
    Joins(0);
    const int beans = BeansOnServer();
    for (const Fault::EKind fault : {Fault::DROP, Fault::LOSE_REPLY}) {
        Later(TimeSpan::FromDays(1));
        Order("batch", {fault});
        GivingUp([] {
            const auto cellar = OpenCellar();
            EXPECT_TRUE(IsOnTop<PopupCoffeeCave>()) << "no gift is shown yet";
            cellar->OnAndroidBackbutton();
            EXPECT_TRUE(WaitUntil([&] { return !cellar; }));
        });
        Arrives();
        PopupManager::Instance().Show<PopupCoffeeCave>();
        ASSERT_TRUE(WaitUntil(IsOnTop<PopupAngelReward>));
        const auto cellar = PopupManager::Instance().GetPopup<PopupCoffeeCave>();
        ComeBackTo(cellar);
        cellar->OnAndroidBackbutton();
        EXPECT_TRUE(WaitUntil([&] { return !cellar; }));
    }
    EXPECT_EQ(BeansOnServer(), beans + 6);
}

TEST_F(CoffeeRace, TheDaysBeansKeepNobodyInTheCellar) {
    Joins(0);
    for (const bool leaves : {true, false}) {
        Later(TimeSpan::FromDays(1));
        Order("batch", {Fault::HOLD});
        const auto cellar = OpenCellar();
        const auto press = [&](const char* button) { Press(*cellar, button); };
        press(leaves ? "BTN_close" : "BTN_info");
        EXPECT_TRUE(WaitUntil([&] { return leaves ? !cellar : IsOnTop<PopupCoffeeCaveDetail>(); }));
        ReleaseHeld();
        Wait(2);
        EXPECT_FALSE(PopupManager::Instance().GetPopup<PopupAngelReward>());
        if (leaves) PopupManager::Instance().Show<PopupCoffeeCave>();
        else Top()->OnAndroidBackbutton();
        ASSERT_TRUE(WaitUntil(IsOnTop<PopupAngelReward>));
        const auto again = PopupManager::Instance().GetPopup<PopupCoffeeCave>();
        ComeBackTo(again);
        again->OnAndroidBackbutton();
        EXPECT_TRUE(WaitUntil([&] { return !again; }));
    }
}

class LateBeans : public CoffeeRace, public testing::WithParamInterface<Local::Fault::EKind> {
protected:
    LateBeans() : CoffeeRace(true) {}

    void LooksInInVain() {
        Order("batch", {GetParam(), 503});
        GivingUp([] {
            const auto cellar = OpenCellar();
            EXPECT_TRUE(IsOnTop<PopupCoffeeCave>()) << "no gift is shown yet";
            cellar->OnAndroidBackbutton();
            EXPECT_TRUE(WaitUntil([&] { return !cellar; }));
        });
    }
    // In one visit to the cellar.
    static int BeansShown() {
        static constexpr std::string_view BEANS = "Beans x";
        int beans = 0;
        PopupManager::Instance().Show<PopupCoffeeCave>();
        while (WaitUntil(IsOnTop<PopupAngelReward>, 8)) {
            const Ref<QorPopup> gift = Top();
            for (const auto& label : gift->gameObject->GetComponentsInChildren<Label>(false))
                if (const auto start = label->GetText().find(BEANS); start != std::string::npos)
                    beans += std::stoi(label->GetText().substr(start + BEANS.size()));
            EXPECT_TRUE(WaitUntil([&] {
                if (Top() && Top() == gift) gift->OnAndroidBackbutton();
                return !gift;
            }));
        }
        return beans;
    }
};

// An answer of yesterday keeps nobody from today's beans, and those of a race that is over don't show in the next one.
TEST_P(LateBeans, AreSeenTheNextDayButNotInTheNextRace) {
    Joins(0);
    for (const auto& [race, daysLater, shown, owned] : {std::tuple(RACE, 1, 6, 6), {RACE + 1, 5, 3, 3}}) {
        SCOPED_TRACE(race);
        Later(TimeSpan::FromDays(1));
        LooksInInVain();
        Later(TimeSpan::FromDays(daysLater));
        EventHelper::PreCheck(false);
        Arrives();
        EXPECT_EQ(BeansShown(), shown);
        EXPECT_EQ(BeansOnServer(race), owned);
        PopupManager::Instance().CloseAll();
        Wait(1);
    }
}

INSTANTIATE_TEST_SUITE_P(After, LateBeans,
                         testing::Values(Local::Fault::DROP, Local::Fault::LOSE_REPLY, Local::Fault::STATUS));

// Coffees whose answer is lost are made, and still want their milk.
TEST_F(CoffeeRace, ACoffeeThatWasMadeUnseenIsPoured) {
    Joins(12);
    const auto makeUnseen = [](const Ref<PopupCoffeeCave>& cellar) {
        const int beans = CoffeeCave::Beans(RACE);
        GivingUp([&] {
            Press(*cellar, "BTN_take_coffee_multi");
            Wait(2);
        });
        EXPECT_EQ(CoffeeCave::Beans(RACE), beans) << "nobody knows yet";
    };
    const auto cellar = OpenCellar();
    Order("batch", {Fault::DROP});
    makeUnseen(cellar);
    Press(*cellar, "BTN_take_coffee");  // none was made, and this only asks for that
    Wait(2);
    EXPECT_FALSE(IsOnTop<PopupCoffeeCaveMiniGame>());
    EXPECT_EQ(BeansOnServer(), 12);

    Order("batch", {Fault::LOSE_REPLY});
    makeUnseen(cellar);
    Press(*cellar, "BTN_take_coffee");  // asks what there is, and makes no other
    ASSERT_TRUE(WaitUntil(IsOnTop<PopupCoffeeCaveMiniGame>));
    EXPECT_EQ(BeansOnServer(), 3);
    const int score = CoffeeCave::It().Points();
    ComeBackTo(cellar);
    EXPECT_GT(CoffeeCave::It().Points(), score);
    ExpectLog(ELog::ERROR, "No CoffeeList!");
}

// The tap has to look for the server first, and the cellar covers the map.
TEST_F(CoffeeRace, AfterASilenceTheMilkIsPouredOverTheMap) {
    OpenMap({});
    Joins(12);
    const auto cellar = OpenCellar();
    Order("batch", {Fault::LOSE_REPLY});
    Order("message/stat", {Fault::DROP});  // the game looks for it by itself
    GivingUp([&] {
        TapControl("BTN_take_coffee_multi");
        Wait(12);
    });
    ASSERT_FALSE(NetworkHelper::IsOnline());
    TapControl("BTN_take_coffee");
    ASSERT_TRUE(WaitUntil(IsOnTop<PopupCoffeeCaveMiniGame>));
    ComeBackTo(cellar);
    TapControl("BTN_close");
    EXPECT_TRUE(WaitUntil([] { return PopupManager::Instance().hasNoPopup(); }));
    ExpectLog(ELog::ERROR, "No CoffeeList!");
}

TEST_F(CoffeeRace, QuenbysIntroductionEndsWithTheRace) {
    HadTodaysBeans();
    Arrives();
    PopupManager::Instance().Show<PopupCoffeeCave>();
    ASSERT_TRUE(WaitUntil(IsOnTop<PopupTalkBox>));
    const auto cellar = PopupManager::Instance().GetPopup<PopupCoffeeCave>();
    ComeBackTo(cellar);
    Frames(75, HOUR);
    Wait(2);
    Press(*cellar, "BTN_reward");  // it says that all is over
    EXPECT_TRUE(WaitUntil([&] { return !cellar; }));
}

TEST_F(CoffeeRace, BeansAndCupsBecomeCoffee) {
    Joins(12);
    const auto cellar = OpenCellar();
    for (const char* button : {"BTN_take_coffee", "BTN_take_coffee_multi"}) {
        const int beans = CoffeeCave::Beans(RACE), score = CoffeeCave::It().Points();
        Order("batch", {Fault::ERROR, 9004});
        Press(*cellar, button);
        ComeBackTo(cellar);
        EXPECT_EQ(BeansOnServer(), beans);
        EXPECT_FALSE(race.GetSortedUsers().empty());
        Press(*cellar, button);
        ASSERT_TRUE(WaitUntil(IsOnTop<PopupCoffeeCaveReward>, 90)) << button;
        ComeBackTo(cellar);
        EXPECT_GT(CoffeeCave::It().Points(), score);
    }
    EXPECT_EQ(CoffeeCave::Beans(RACE), 3);
    EXPECT_EQ(CoffeeCave::CleanCups(RACE), 0);
    EXPECT_TRUE(Shows(*cellar, "BTN_wash"));
    EXPECT_FALSE(Shows(*cellar, "BTN_take_coffee"));
    ExpectLog(ELog::ERROR, "No Coffee Data!");
    ExpectLog(ELog::ERROR, "No CoffeeList!");
}

TEST_F(CoffeeRace, CupsAreWashedForCashOrInTwoHours) {
    Joins(30);
    const auto useAllCups = [] {
        EXPECT_TRUE(Answers([](auto answered) { Calls().coffee_makeCoffeeAll(answered, RACE, "per_low", false); }));
        SpillTheMilk();
        EXPECT_EQ(CoffeeCave::CleanCups(RACE), 0);
    };
    useAllCups();
    const auto cellar = OpenCellar();
    const int cash = Model().user_attr->cash;
    Press(*cellar, "BTN_wash");
    ASSERT_TRUE(WaitUntil(IsOnTop<PopupCoffeeCaveUseCash>));
    Press(*Top(), "BTN_useCash");
    ComeBackTo(cellar);
    EXPECT_EQ(CoffeeCave::CleanCups(RACE), 10);
    EXPECT_EQ(Model().user_attr->cash, cash - PriceIn(CLEAN_CUPS));
    EXPECT_TRUE(Shows(*cellar, "BTN_take_coffee"));

    useAllCups();
    Press(*cellar, "BTN_take_coffee");  // a press that comes too late shows what there is
    Wait(2);
    ASSERT_TRUE(Shows(*cellar, "BTN_wash"));
    SetOnline(false);
    Frames(2, HOUR + 10);
    Wait(5);
    EXPECT_FALSE(SimpleLoading::IsShowing()) << "the player can leave";
    EXPECT_EQ(CoffeeCave::CleanCups(RACE), 0);
    SetOnline(true);
    Press(*cellar, "BTN_wash");
    EXPECT_TRUE(WaitUntil([] { return CoffeeCave::CleanCups(RACE) == 10; }));
    EXPECT_EQ(Model().user_attr->cash, cash - PriceIn(CLEAN_CUPS)) << "clean cups are free";
}

TEST_F(CoffeeRace, APressDuringTheSecondTryIsNotChargedAgain) {
    Joins(0);
    const auto cellar = OpenCellar();
    const int before = Model().user_attr->cash;
    Press(*cellar, "BTN_take_coffee");
    ASSERT_TRUE(WaitUntil(IsOnTop<PopupCoffeeCaveUseCash>));
    const auto offer = Top();
    Order("batch", {Fault::DROP});
    Press(*offer, "BTN_useCash");
    ASSERT_TRUE(WaitUntil(IsOnTop<PopupNetworkUnavailable>));
    Order("batch", {Fault::HOLD});
    Press(*Top(), "BTN_Confirm");
    ASSERT_TRUE(WaitUntil([&] { return Top() == offer; }));
    Press(*offer, "BTN_useCash");
    ReleaseHeld();
    ComeBackTo(cellar);
    EXPECT_EQ(Model().user_attr->cash, before - PriceIn(COFFEE)) << "the price of one";
}

TEST_F(CoffeeRace, ACoffeeThatWasBoughtUnseenCostsItsPriceAtTheNextLook) {
    Joins(0);
    const int before = Model().user_attr->cash;
    const auto cellar = OpenCellar();
    Press(*cellar, "BTN_take_coffee");
    ASSERT_TRUE(WaitUntil(IsOnTop<PopupCoffeeCaveUseCash>));
    Order("batch", {Fault::LOSE_REPLY});
    GivingUp([&] {
        Press(*Top(), "BTN_useCash");
        EXPECT_TRUE(WaitUntil([&] { return Top() == cellar; }));
    });
    cellar->OnAndroidBackbutton();
    EXPECT_TRUE(WaitUntil([&] { return !cellar; }));
    EXPECT_EQ(Model().user_attr->cash, before) << "nobody knows yet";
    Arrives();
    EXPECT_EQ(Model().user_attr->cash, before - PriceIn(COFFEE));
}

TEST_F(CoffeeRace, WhoeverLacksCashIsLedToTheShop) {
    Joins(0);
    Model().user_attr->cash = 5;
    const auto cellar = OpenCellar();
    Press(*cellar, "BTN_take_coffee");
    ASSERT_TRUE(WaitUntil(IsOnTop<PopupCoffeeCaveUseCash>));
    Press(*Top(), "BTN_useCash");
    ASSERT_TRUE(WaitUntil(IsOnTop<PopupSimple>));
    Press(*Top(), "BTN_confirm");
    EXPECT_TRUE(WaitUntil(IsOnTop<PopupCashShopV2>));
    EXPECT_FALSE(cellar);
}

// A steady hand fills the cup; without one most of the milk is spilled.
TEST_F(CoffeeRace, PouringWellBringsMore) {
    Joins(3);
    const auto makeCoffee = [] {
        EXPECT_TRUE(Answers([](auto answered) { Calls().coffee_makeCoffee(answered, RACE, "tuto", false, false); }));
    };
    makeCoffee();
    const auto pour = [](bool isSteady) {
        const int before = CoffeeCave::It().Points();
        PopupManager::Instance().Show<PopupCoffeeCaveMiniGame>({{"tuto", false}, {"race_id", RACE}, {"add_score", 2}});
        EXPECT_TRUE(WaitUntil(IsOnTop<PopupCoffeeCaveMiniGame>));
        const auto game = Top();
        const auto jug = game->transform->Find("Background/Game/RT_jug")->GetComponent<RectTransform>();
        float x = jug->AnchoredPosition().x;
        EXPECT_TRUE(WaitUntil(
            [&] {
                if (!game) return true;
                const float before = std::exchange(x, jug->AnchoredPosition().x);
                const bool leaves = (x > 110 && x > before) || (x < -50 && x < before);
                if (isSteady && leaves) Press(*game, "BTN_changeDir");
                return false;
            },
            40));
        return CoffeeCave::It().Points() - before;
    };
    EXPECT_GE(pour(true), 16);
    makeCoffee();
    const int spilled = pour(false);
    EXPECT_GE(spilled, 2);
    EXPECT_LE(spilled, 12);

    // Points that don't arrive wait, and go before the next coffee.
    makeCoffee();
    Order("batch", {Fault::ERROR, 9004});
    EXPECT_FALSE(Answers([&](auto answered) { race.AddPoured(RACE, 12, answered); }));
    const int score = CoffeeCave::It().Points();
    EXPECT_TRUE(Answers([&](auto answered) {
        race.Send(
            RACE, [&](Json& calls) { race.AddStandingCalls(calls, RACE); }, answered);
    }));
    EXPECT_EQ(CoffeeCave::It().Points(), score + 12);
    EXPECT_EQ(race.GetBackupData(RACE), 0);
}

// The server keeps the milk of one coffee only, so the next one would take its place.
TEST_F(CoffeeRace, MilkThatTheServerHasFailedAtCountsAheadOfTheNextCoffee) {
    Joins(9);
    const auto cellar = OpenCellar();
    const auto makeCoffeeWithMilk = [&] {
        do {
            ComeBackTo(cellar);
            Press(*cellar, "BTN_take_coffee");
            ASSERT_TRUE(WaitUntil([] { return !SimpleLoading::IsShowing(); }));
        } while (CoffeeCave::CoffeeOf(Model().coffee->id)->game == 0);
        ASSERT_TRUE(WaitUntil(IsOnTop<PopupCoffeeCaveMiniGame>));
    };
    makeCoffeeWithMilk();
    Order("batch", {Fault::STATUS, 503});
    ComeBackTo(cellar);
    EXPECT_GT(StagePoints::OnTheirWay(CoffeeCave::EVENT_ID, RACE).backup, 0);
    makeCoffeeWithMilk();
    EXPECT_EQ(StagePoints::OnTheirWay(CoffeeCave::EVENT_ID, RACE).backup, 0);
    ComeBackTo(cellar);
    const auto counted = Local::Database(serverOptions.database, false)
                             .First("SELECT COUNT(*) FROM gains WHERE goods LIKE 'points:%' AND goods != 'points:0'");
    EXPECT_EQ(counted, "2") << "that of each coffee";
}

TEST_F(CoffeeRace, TheHotTimeMakesStrongCoffee) {
    ASSERT_TRUE(race.GetHotTimeEvent());
    EXPECT_FALSE(race.IsHotTimeEvent());
    Joins(1);
    Frames(50, HOUR);
    EXPECT_TRUE(race.IsHotTimeEvent());
    HadTodaysBeans();
    const auto cellar = OpenCellar();
    Press(*cellar, "BTN_take_coffee");
    ASSERT_TRUE(WaitUntil([] { return !SimpleLoading::IsShowing(); }));
    EXPECT_EQ(CoffeeCave::CoffeeOf(Model().coffee->id)->type, "per_hot");

    // Quenby is still at work when the race ends.
    Frames(24, HOUR);
    EXPECT_FALSE(race.GetHotTimeEvent());
    ComeBackTo(cellar);
    EXPECT_TRUE(Shows(*cellar, "BTN_reward"));
    EXPECT_FALSE(Shows(*cellar, "BTN_take_coffee"));
    Press(*cellar, "BTN_close");
    EXPECT_TRUE(WaitUntil([&] { return !cellar; }));
}

TEST_F(CoffeeRace, ARewardThatWasNotPaidCanBeClaimedAgain) {
    Joins(3);
    Frames(75, HOUR);
    const auto cellar = OpenCellar();
    for (const char* call : {"batch", "coffee/reward"}) {
        Order(call, {Fault::ERROR, 9004});
        Press(*cellar, "BTN_reward");
        ComeBackTo(cellar);
        EXPECT_TRUE(race.HasUnclaimedResult()) << call;
        EXPECT_FALSE(race.GetSortedUsers().empty()) << call;
    }
    Model().coffee_info->rank = "0";  // claimed, but outside the places
    EXPECT_FALSE(race.HasUnclaimedResult());
    Model().coffee_info->rank = "";
    const int cash = Model().user_attr->cash;
    Press(*cellar, "BTN_reward");
    ASSERT_TRUE(WaitUntil(IsOnTop<PopupAngelReward>));
    EXPECT_FALSE(race.HasUnclaimedResult());
    EXPECT_GT(Model().user_attr->cash, cash);
    const auto caption = GameObject::Find("TXT_reward")->GetComponent<Label>();
    EXPECT_TRUE(WaitUntil([&] {
        PopupManager::Instance().topPopup()->OnAndroidBackbutton();
        return caption->GetText() == "Close";
    }));
    EXPECT_TRUE(PopupManager::Instance().GetPopup<PopupAngelReward>()) << "nobody sees an offer that is over";
    ComeBackTo(cellar);
    Press(*cellar, "BTN_reward");  // it closes now
    EXPECT_TRUE(WaitUntil([&] { return !cellar; }));
}

}  // namespace
