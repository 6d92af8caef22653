#include "core/GameConfig.h"
#include "data/model/UserFlagExtension.h"
#include "engine/Input.h"
#include "events/punch/Punch.h"
#include "events/shared/RewardsAtArrival.h"
#include "locale/words/BadWordFilterWrapper.h"
#include "server/PopupNetworkUnavailable.h"
#include "team/PopupTeamIntro.h"
#include "team/PopupTeamSettings.h"
#include "team/TeamScreens.h"
#include "team/TeamSystemHelper.h"
#include "team/search/PopupTeamSearch.h"

namespace {

class TeamHome : public TeamScreens {
protected:
    TeamHome() { EnterTheGame(); }

    void FailNext(const char* path) { Order(path, {Fault::ERROR, 9004}); }
    Json TeamOfBen() { return ben.Call("team"); }

    static void DescribeCrumbs() {
        Press("BTN_createTeam");
        Settle<PopupTeamSettings>();
        Write("IF_teamName", "Crumbs");
        Write("IF_introduce", "We <b>bake</b> & share.");
    }

    // With a failure, to which the player answers with the cross.
    void FoundCrumbs(const Fault& fault) {
        DescribeCrumbs();
        Order("team/maketeam", fault);
        Press("BTN_createTeam");
        ChooseProfile("Anna");
        ASSERT_TRUE(Opens<PopupNetworkUnavailable>());
        Top()->Exit();
    }
};

}  // namespace

TEST_F(TeamHome, TheFirstPageTellsWhoPlaysAndAsksForAgreement) {
    PopupManager::Instance().Show<PopupTeamIntro>();
    Settle<PopupTeamIntro>();
    Picture("team_intro");
    EXPECT_TRUE(Text::Contains(TextOf("TXT_content1"), "played by the game"));
    Press("BTN_close");
    ASSERT_TRUE(WaitUntil([] { return !Top(); }, 2));
    EXPECT_FALSE(Model().user_flag_set.Has(UserFlagExtension::TEAM_POLICY_AGREE));

    PopupManager::Instance().Show<PopupTeamIntro>();
    Settle<PopupTeamIntro>();
    Press("BTN_confirm");
    Settle<PopupTeamHome>();
    EXPECT_GT(ExtensionMethod::LongValue(UserFlagExtension::TEAM_POLICY_AGREE.Get()), 1'000'000'000'000);
    EXPECT_EQ(Rows(), "TideTable NetMenders SaltySpoons EarlyOvens NightLamps ");
    Picture("team_join");
}

TEST_F(TeamScreens, NeighboursIntroduceTheirTeamsInThePlayersLanguage) {
    GameConfig::SetUserLanguage("Korean");
    EnterTheGame("ko");
    OpenHome();
    PressIn("밀물식탁", "BTN_join");
    Settle<PopupTeamInfo>();
    EXPECT_EQ(TextOf("TXT_team_intro"), "물때에 맞춰 구워요. 썰물엔 차 한잔!");
}

TEST_F(TeamHome, JoiningAnOpenTeamBringsItsHomeAndAGiftOnce) {
    OpenHome();
    PressIn("TideTable", "BTN_join");
    Settle<PopupTeamInfo>();
    Picture("team_card");
    Press("BTN_join");
    Settle<PopupTeamUserProfile>();
    Write("IF_nickname", "x");
    EXPECT_EQ(Toast(), "A name has 2 to 24 letters.");
    Picture("team_profile");
    Press("BTN_close");
    ASSERT_TRUE(Opens<PopupTeamInfo>());
    EXPECT_EQ(MyTeam(), "none") << "the player has changed their mind";

    // The server fails: nothing has changed, and the next attempt goes through.
    Press("BTN_join");
    FailNext("team/jointeam");
    ChooseProfile("Anna");
    ExpectRefusal();
    Settle<PopupTeamHome>();
    EXPECT_EQ(MyTeam(), "none");
    Top()->Exit();
    ASSERT_TRUE(WaitUntil([] { return !Top(); }, 2));

    const int coins = Model().user_attr->cash;
    JoinTideTable();
    EXPECT_EQ(MyTeam(), "TideTable");
    EXPECT_EQ(TextOf("TXT_teamName"), "TideTable");
    EXPECT_EQ(Model().user_attr->cash, coins + 500);
    EXPECT_TRUE(Model().user_flag_set.Has(UserFlagExtension::FIRST_TEAM_GIFT_FLAG));
    Picture("team_home");
    const auto ownRow = GameObject::Create("OwnRow")->AddComponent<Label>();
    EventHelper::Punch::It().SetupMyProfile(nullptr, ownRow);
    EXPECT_EQ(ownRow->GetText(), "Anna") << "the races know the name too";
    EventHelper::Punch::It().SetupOtherProfile(1, nullptr, "", ownRow, "<b>Ben");
    EXPECT_EQ(ownRow->GetText(), Label::Plain("<b>Ben"));

    Press("BTN_teamInfo");
    EXPECT_EQ(TextOf("TXT_memberCount"), "(6/20)");
    EXPECT_TRUE(Row("Anna"));
    EXPECT_FALSE(Control("BTN_kick")) << "is for the leader";
    Picture("team_members");
    Press("BTN_teamSetting");
    Settle<PopupTeamInfo>();
    EXPECT_FALSE(Control("BTN_setting"));
    Picture("team_own_card");

    // Leaving: a failure changes nothing.
    FailNext("team/withdrawteam");
    Press("BTN_exit");
    SayYes();
    ExpectRefusal();
    ASSERT_TRUE(Opens<PopupTeamInfo>());
    EXPECT_EQ(MyTeam(), "TideTable");
    Press("BTN_exit");
    SayYes();
    Settle<PopupTeamHome>();
    EXPECT_EQ(MyTeam(), "none");
    EXPECT_TRUE(Control("OBJ_menu_no_team"));
    PressIn("NetMenders", "BTN_join");
    Settle<PopupTeamInfo>();
    Press("BTN_join");
    CloseAlertAbout("You can join again in 0");
}

TEST_F(TeamHome, AClosedTeamIsAskedAndAnswers) {
    OpenHome();
    PressIn("NightLamps", "BTN_join");
    Settle<PopupTeamInfo>();
    EXPECT_TRUE(Control("IMG_locked"));
    Press("BTN_join");
    ChooseProfile("Anna");
    CloseAlertAbout("The leader has your request");
    Settle<PopupTeamHome>();
    EXPECT_EQ(TeamSystemHelper::TeamID(), 0);
    EXPECT_TRUE(Control("BTN_join") && Rows().starts_with("TideTable ")) << "still looks for a team";

    PressIn("NightLamps", "BTN_join");
    Settle<PopupTeamInfo>();
    FailNext("team");
    Press("BTN_join");
    ExpectRefusal();
    ASSERT_TRUE(Opens<PopupTeamInfo>());
    Press("BTN_join");
    CloseAlertAbout("The leader has your request");

    const auto here = Model().my_team_user_info;
    const auto ask = [](int team) {
        ASSERT_TRUE(Answers([team](auto done) { Calls().team_joinTeam(done, team, "Anna", 0, false); }));
    };
    ask(std::stoi(FoundedByBen("Crumbs", false)));
    Model().my_team_user_info = here;  // that was on another device
    Press("BTN_join");
    ASSERT_TRUE(Opens<PopupSimple>());
    EXPECT_TRUE(TextOf("TXT_content").starts_with("You are still waiting for another team's answer"));
    Press("BTN_no");
    ASSERT_TRUE(Opens<PopupTeamInfo>());
    ask(5);
    Press("BTN_close");
    Settle<PopupTeamHome>();

    PressIn("TideTable", "BTN_join");
    Settle<PopupTeamInfo>();
    Press("BTN_join");
    ASSERT_TRUE(Opens<PopupSimple>()) << "asks about the other request first";
    Press("BTN_no");
    ASSERT_TRUE(Opens<PopupTeamInfo>());
    Press("BTN_join");
    ASSERT_TRUE(Opens<PopupSimple>());
    Press("BTN_yes");
    Settle<PopupTeamUserProfile>();
    EXPECT_EQ(Control("IF_nickname")->GetComponent<InputField>()->GetText(), "Anna") << "nobody types their name twice";
    Press("BTN_close");
    ASSERT_TRUE(Opens<PopupTeamInfo>());
    Press("BTN_close");
    Settle<PopupTeamHome>();

    Later(TimeSpan::FromMinutes(6));
    TeamOfBen();  // the neighbours act as soon as somebody looks
    PressIn("NightLamps", "BTN_join");
    Settle<PopupTeamInfo>();
    Set("max_team_member", Model().team_info->member_count);  // they were the last whom it had room for
    Press("BTN_join");
    TakeGift();
    Settle<PopupTeamHome>();
    EXPECT_EQ(TextOf("TXT_teamName"), "NightLamps");
}

TEST_F(TeamHome, WhoCannotJoinIsToldWhyBeforeAnythingIsSent) {
    OpenHome();
    PressIn("TideTable", "BTN_join");
    Settle<PopupTeamInfo>();
    const auto refusal = [](const char* part) {
        Press("BTN_join");
        CloseAlertAbout(part);
    };
    Model().team_info->min_level = "31";
    Set("max_team_member", "5");
    refusal("further along");
    Model().team_info->min_level = "30";
    refusal("full");
    EXPECT_EQ(std::ranges::count(Paths(), "team/jointeam"), 0);
}

TEST_F(TeamHome, SearchingFindsTeamsByAPartOfTheirNames) {
    OpenHome();
    Press("BTN_searchTeam");
    Settle<PopupTeamSearch>();
    EXPECT_TRUE(Control("IMG_nothing"));
    Write("IF_search", "e");
    Press("BTN_search");
    EXPECT_EQ(Toast(), "Please enter more letters.");
    Write("IF_search", "sp%");
    Press("BTN_search");
    EXPECT_TRUE(Control("OBJ_noResult"));
    Write("IF_search", "LE");
    Pointers::Select(Control("IF_search")->gameObject);
    Input::PressKey(EKey::ENTER);
    Wait(0.5);
    EXPECT_FALSE(Control("OBJ_noResult") || Control("IMG_nothing"));
    EXPECT_EQ(Rows(), "TideTable ");
    Picture("team_search");

    FailNext("team/searchteam");
    Press("BTN_search");
    ExpectRefusal();
    ASSERT_TRUE(Opens<PopupTeamSearch>());
    EXPECT_EQ(Rows(), "");
    Press("BTN_search");
    PressIn("TideTable", "BTN_base");
    JoinShownTeam();
    EXPECT_EQ(TextOf("TXT_teamName"), "TideTable");
}

TEST_F(TeamHome, TheFormRefusesTheNamesThatTheServerRefuses) {
    for (const auto& [name, isFit] : {std::pair("ADMIN", false),
                                      {"Staff", false},
                                      {"GM", false},
                                      {"gm", true},
                                      {"StAff", true},
                                      {"Staffer", true},
                                      {"운영", true}}) {
        SCOPED_TRACE(name);
        using enum BadWordFilterWrapper::CheckStatus;
        EXPECT_EQ(BadWordFilterWrapper::Instance().CheckNameText(name) == OK, isFit);
        ASSERT_TRUE(Answers([&](auto done) { Calls().team_checkName(done, name, false); }));
        EXPECT_EQ(Model().can_use, isFit);
    }
}

TEST_F(TeamHome, ATeamThatIsGoneIsNotShown) {
    const std::string id = FoundedByBen("Shortlived");
    OpenHome();
    ASSERT_TRUE(Row("Shortlived"));
    ben.Call("team/withdrawteam", {{"team_id", id}});
    PressIn("Shortlived", "BTN_join");
    EXPECT_EQ(Toast(), "This team does not exist any more.");
    FailNext("team/team");
    PressIn("TideTable", "BTN_join");
    ExpectRefusal();
    EXPECT_TRUE(Opens<PopupTeamHome>());
}

TEST_F(TeamHome, TheFormSaysWhatANewTeamLacks) {
    OpenHome();
    Press("BTN_createTeam");
    Settle<PopupTeamSettings>();
    EXPECT_EQ(TextOf("TXT_coins"), "2,050") << "beside the price";
    Press("BTN_createTeam");
    EXPECT_EQ(Toast(), "Please give your team a name.");
    Write("IF_teamName", "bad name");
    EXPECT_EQ(Toast(), "A name has only letters and digits, no spaces.");
    EXPECT_EQ(Control("IF_teamName")->GetComponent<InputField>()->GetText(), "bad name");
    Picture("team_bad_name");
    Write("IF_introduce", "We bake.");
    Press("BTN_createTeam");
    EXPECT_EQ(Toast(), "A name has only letters and digits, no spaces.");
    Write("IF_introduce", "");
    Write("IF_teamName", "TideTable");
    Press("BTN_createTeam");
    EXPECT_EQ(Toast(), "Please introduce your team.");
    Write("IF_introduce", "We bake.");
    Press("BTN_createTeam");
    EXPECT_EQ(Toast(), "There is a team of this name already.");
}

TEST_F(TeamHome, AFounderChoosesTheLowestStageAndTheEmblem) {
    OpenHome();
    DescribeCrumbs();
    const auto expectOpen = [](std::initializer_list<const char*> buttons, bool isOpen) {
        for (const char* button : buttons) {
            EXPECT_EQ(Control(button)->GetComponent<Button>()->interactable, isOpen) << button << TextOf("TXT_level");
            EXPECT_EQ(Control(button)->GetComponent<CanvasGroup>()->alpha == 1, isOpen) << button << " in its looks";
        }
    };
    struct Step {
        const char *button, *level;
    };
    for (const Step& step : {Step{"BTN_level_down", "20"},
                             {"BTN_level_up", "21"},
                             {"BTN_level_up_10", "30"},
                             {"BTN_level_up", "30"},
                             {"BTN_level_down_10", "20"},
                             {"BTN_level_up", "21"}}) {
        expectOpen({"BTN_level_down", "BTN_level_down_10"}, TextOf("TXT_level") != "20");
        expectOpen({"BTN_level_up", "BTN_level_up_10"}, TextOf("TXT_level") != "30");
        TapOnScreen(step.button);
        EXPECT_EQ(TextOf("TXT_level"), step.level) << step.button;
    }
    Press("BTN_selectEmblum");
    Picture("team_emblems");
    Top()->OnAndroidBackbutton();
    EXPECT_FALSE(Control("OBJ_selectEmblum"));
    Settle<PopupTeamSettings>();
    Press("BTN_selectEmblum");
    Cast<PopupTeamSettings>(Top())->SetEmblum(7);
    EXPECT_FALSE(Control("OBJ_selectEmblum"));
    Press("BTN_nonPublic");
    Picture("team_founding");
}

TEST_F(TeamHome, FoundingATeamCostsItsPriceOnce) {
    OpenHome();
    const int coins = Model().user_attr->cash;
    DescribeCrumbs();
    FailNext("team/maketeam");
    Press("BTN_createTeam");
    ChooseProfile("Anna");
    EXPECT_TRUE(WaitUntil([] { return Toast() == "The team could not be made."; }, 3));
    ExpectLog(ELog::ERROR, "could not be founded");
    Settle<PopupTeamHome>();
    EXPECT_EQ(Model().user_attr->cash, coins);

    DescribeCrumbs();
    Order("team/maketeam", {Fault::LOSE_REPLY});
    Press("BTN_createTeam");
    ChooseProfile("Anna");
    ASSERT_TRUE(Opens<PopupNetworkUnavailable>());
    Press("BTN_Confirm");
    TakeGift();
    Settle<PopupTeamHome>();
    EXPECT_EQ(MyTeam(), "Crumbs");
    EXPECT_EQ(Model().user_attr->cash, coins - 1000 + 500);
}

TEST_F(TeamHome, TheLeaderLetsMembersInAndKeepsTheSettings) {
    OpenHome();
    DescribeCrumbs();
    Press("BTN_nonPublic");
    Press("BTN_createTeam");
    ChooseProfile("Anna");
    TakeGift();
    Settle<PopupTeamHome>();

    // Ben knocks and is refused, knocks again, is let in, and removed.
    const std::string id = Text::From(TeamSystemHelper::TeamID());
    const WireClient::Arguments request{{"team_id", id}, {"nickname", "Ben"}, {"img_id", "0"}};
    for (const bool isRefused : {true, false}) {
        ben.Call("team/jointeam", request);
        Press("BTN_teamInfo");
        ASSERT_TRUE(WaitUntil([] { return bool(Row("Ben")); }, 3)) << "the home was open when he knocked";
        EXPECT_TRUE(Control("IMG_newTeamInfo"));
        if (!isRefused) break;
        PressIn("Ben", "BTN_reject");
        EXPECT_EQ(Rows(), "Anna ");
        EXPECT_FALSE(Control("BTN_kick")) << "there is nobody to remove";
        Press("BTN_teamHome");
    }
    EXPECT_EQ(Rows(), "Ben Anna ") << "whoever waits comes first";
    Picture("team_applicant");
    FailNext("team/memberapproval");
    PressIn("Ben", "BTN_approve");
    ExpectRefusal();
    EXPECT_EQ(Rows(), "Ben Anna ");
    PressIn("Ben", "BTN_approve");
    EXPECT_EQ(TextOf("TXT_memberCount"), "(2/20)");
    EXPECT_FALSE(Control("IMG_newTeamInfo"));
    EXPECT_EQ(TeamOfBen()["my_team_info"]["name"].AsText(), "Crumbs");
    const std::string tagged = "<size=9>Ben";
    for (const auto& member : Model().my_team_user_info_list)
        if (!member->IsMe()) member->nickname = tagged;
    Press("BTN_kick");
    Picture("team_removing");
    PressIn(Label::Plain(tagged), "BTN_kick");
    ASSERT_TRUE(Opens<PopupSimple>());
    EXPECT_TRUE(Text::Contains(TextOf("TXT_content"), Label::Plain(tagged))) << TextOf("TXT_content");
    SayYes();
    EXPECT_EQ(Rows(), "Anna ");
    EXPECT_FALSE(TeamOfBen()["my_team_info"].IsObject());

    // The settings, which the team's card then shows.
    Press("BTN_teamSetting");
    Settle<PopupTeamInfo>();
    EXPECT_EQ(TextOf("TXT_team_intro"), Label::Plain("We <b>bake</b> & share."));
    Press("BTN_setting");
    Settle<PopupTeamSettings>();
    EXPECT_FALSE(Control("IF_teamName")->GetComponent<InputField>()->interactable);
    Press("BTN_public");
    Write("IF_introduce", "");
    Picture("team_settings");
    Press("BTN_confirm");
    Settle<PopupTeamInfo>();
    EXPECT_EQ(TextOf("TXT_team_intro"), "");
    EXPECT_FALSE(Control("IMG_locked"));

    Press("BTN_close");
    Settle<PopupTeamHome>();
    Press("BTN_teamHome");
    Later(TimeSpan::FromDays(2));
    Press("BTN_teamInfo");
    EXPECT_GT(Cells().size(), 1u) << "neighbours don't keep it up";
    Press("BTN_teamSetting");
    Settle<PopupTeamInfo>();
    Press("BTN_exit");
    ASSERT_TRUE(Opens<PopupSimple>());
    EXPECT_TRUE(Text::Contains(TextOf("TXT_content"), "only player"));
    Picture("team_only_player");
    SayYes();
    Settle<PopupTeamHome>();
    EXPECT_FALSE(Row("Crumbs"));
}

TEST_F(TeamHome, AfterALostAnswerTheServerTellsWhetherThereIsATeam) {
    OpenHome();
    const int coins = Model().user_attr->cash;
    FoundCrumbs({Fault::DROP});
    EXPECT_TRUE(WaitUntil([] { return Toast() == "The team could not be made."; }, 3));
    ExpectLog(ELog::ERROR, "could not be founded");
    Settle<PopupTeamHome>();
    EXPECT_EQ(Model().user_attr->cash, coins);

    FoundCrumbs({Fault::LOSE_REPLY});
    TakeGift();
    Settle<PopupTeamHome>();
    EXPECT_EQ(MyTeam(), "Crumbs");
    EXPECT_EQ(Model().user_attr->cash, coins - 1000 + 500);
}

TEST_F(TeamHome, WhileTheServerIsOutOfReachNobodyIsToldThatThereIsNoTeam) {
    UserFlagExtension::TEAM_POLICY_AGREE.Set("1");
    UserFlagExtension::FIRST_TEAM_GIFT_FLAG.Set("1");  // the gift's answer would tell the coins too
    OpenHome();
    const int coins = Model().user_attr->cash;
    Order("batch", {Fault::DROP});  // that would tell
    FoundCrumbs({Fault::LOSE_REPLY});
    ASSERT_TRUE(Opens<PopupSimple>()) << Toast();
    Press("BTN_confirm");
    EXPECT_TRUE(WaitUntil([] { return !Top(); })) << "the home would offer to make another one";

    OpenMap({});
    map->worldMapUI()->OnButtonClickTeamBadge();
    Settle<PopupTeamHome>();
    EXPECT_EQ(MyTeam(), "Crumbs");
    EXPECT_EQ(Model().user_attr->cash, coins - 1000);
}

TEST_F(TeamHome, AfterALostAnswerTheServerTellsWhoHasJoinedOrLeft) {
    const auto giveUp = [] {
        ASSERT_TRUE(Opens<PopupNetworkUnavailable>());
        Top()->Exit();
    };
    OpenHome();
    for (const Fault& fault : {Fault{Fault::DROP}, Fault{Fault::LOSE_REPLY}}) {
        EXPECT_EQ(MyTeam(), "none");
        PressIn("TideTable", "BTN_join");
        Settle<PopupTeamInfo>();
        Press("BTN_join");
        Order("team/jointeam", fault);
        ChooseProfile("Anna");
        giveUp();
        if (fault.kind == Fault::LOSE_REPLY) {
            CloseAlertAbout("Welcome");
            TakeGift();
        }
        Settle<PopupTeamHome>();
    }
    EXPECT_EQ(MyTeam(), "TideTable");

    Press("BTN_teamInfo");
    Press("BTN_teamSetting");
    for (const Fault& fault : {Fault{Fault::DROP}, Fault{Fault::LOSE_REPLY}}) {
        Settle<PopupTeamInfo>();
        EXPECT_EQ(MyTeam(), "TideTable");
        Press("BTN_exit");
        ASSERT_TRUE(Opens<PopupSimple>());
        Order("team/withdrawteam", fault);
        Control("BTN_yes")->GetComponent<Button>()->Click();
        giveUp();
    }
    Settle<PopupTeamHome>();
    EXPECT_EQ(MyTeam(), "none");
}

TEST_F(TeamHome, TheFirstTeamsGiftIsShownOnTheMapWhenItsAnswerWasLost) {
    ASSERT_TRUE(Answers([](auto done) { Calls().team_makeTeam(done, "Crumbs", 3, 0, 20, "Hi", "Anna", 0, false); }));
    const int coins = Model().user_attr->cash;
    Order("team/reward", {Fault::LOSE_REPLY});
    GivingUp([] {
        PopupManager::Instance().Show<PopupTeamHome>();
        Wait(8);
        EXPECT_TRUE(WaitUntil([] {
            if (Top() && !Top()->IsAnimating()) Top()->OnAndroidBackbutton();
            return !Top();
        }));
    });
    EXPECT_TRUE(Answers([](auto done) { Calls().userAttr(done, false); }));
    EXPECT_EQ(Model().user_attr->cash, coins + 500);
    EXPECT_THAT(RewardsAtArrival::Show(), testing::ElementsAre("1:0:500"));
    OpenHome();
    Wait(3);
    EXPECT_TRUE(Cast<PopupTeamHome>(Top())) << "it came once";
}

TEST_F(TeamHome, TheNewsOfAnApplicantStayUntilTheLeaderDecides) {
    ASSERT_TRUE(Answers([](auto done) { Calls().team_makeTeam(done, "Crumbs", 3, 0, 20, "Hi", "Anna", 0, false); }));
    UserFlagExtension::Set(Model().user_flag_set, UserFlagExtension::FIRST_TEAM_GIFT_FLAG, "1");
    OpenHome();
    Wait(1);
    const std::string id = Text::From(TeamSystemHelper::TeamID());
    ben.Call("team/jointeam", {{"team_id", id}, {"nickname", "Ben"}, {"img_id", "0"}});
    ASSERT_TRUE(WaitUntil([] { return bool(Control("IMG_newTeamInfo")); }, 20)) << "the chat hears of him";
    Press("BTN_teamInfo");
    ASSERT_TRUE(WaitUntil([] { return bool(Row("Ben")); }, 3));
    Press("BTN_teamHome");
    Wait(8);
    EXPECT_TRUE(Control("IMG_newTeamInfo"));
}

TEST_F(TeamHome, TwoPlayersShareATeamUntilOneIsRemoved) {
    const std::string id = FoundedByBen("Crumbs");
    OpenHome();
    PressIn("Crumbs", "BTN_join");
    JoinShownTeam();
    Press("BTN_teamInfo");
    EXPECT_EQ(Rows(), "Ben Anna ");
    EXPECT_EQ(TeamOfBen()["my_team_user_info_list"].Count(), 2);

    ben.Call("team/memberkick", {{"team_id", id}, {"tgt_user_id", Model().user_id()}});
    Press("BTN_teamSetting");
    Settle<PopupTeamInfo>();
    Press("BTN_exit");
    SayYes();
    Settle<PopupTeamHome>();
    EXPECT_EQ(MyTeam(), "none") << "and no error, since she wanted to go";
    EXPECT_TRUE(Control("OBJ_menu_no_team"));
}

TEST_F(TeamHome, AFounderIsWarnedWhenTheOthersHaveLeftMeanwhile) {
    ASSERT_TRUE(Answers([](auto done) { Calls().team_makeTeam(done, "Crumbs", 3, 0, 20, "Hi", "Anna", 0, false); }));
    const std::string id = Text::From(TeamSystemHelper::TeamID());
    ben.Call("team/jointeam", {{"team_id", id}, {"nickname", "Ben"}, {"img_id", "0"}});
    ASSERT_TRUE(
        Answers([&](auto done) { Calls().team_memberApproval(done, std::stoi(id), std::stoi(ben.userId), false); }));
    PopupManager::Instance().Show<PopupTeamInfo>({{PopupTeamInfo::EParam::isMyTeamInfo, true}});
    Settle<PopupTeamInfo>();
    ben.Call("team/withdrawteam", {{"team_id", id}});
    Press("BTN_exit");
    ASSERT_TRUE(Opens<PopupSimple>());
    EXPECT_TRUE(Text::Contains(TextOf("TXT_content"), "only player")) << TextOf("TXT_content");
}

TEST_F(TeamHome, WhoIsRemovedMeanwhileReadsItAndLooksForAnotherTeam) {
    const std::string id = FoundedByBen("Crumbs");
    OpenHome();
    PressIn("Crumbs", "BTN_join");
    JoinShownTeam();
    Press("BTN_teamInfo");
    Press("BTN_teamSetting");
    Settle<PopupTeamInfo>();
    ben.Call("team/memberkick", {{"team_id", id}, {"tgt_user_id", Model().user_id()}});
    ASSERT_TRUE(Answers([](auto done) { Calls().team(done, false); }));
    Press("BTN_close");
    Settle<PopupTeamHome>();
    EXPECT_FALSE(Control("TXT_teamName"));

    Press("BTN_rank");
    Press("BTN_teamInfo");
    EXPECT_EQ(Toast(), "You are no longer in that team.");
    EXPECT_TRUE(Control("OBJ_menu_no_team"));
    EXPECT_TRUE(Row("TideTable"));
}

// The others refuse them then, and the home shows why.
TEST_F(TeamHome, WhoIsLetInWhileLookingAtOtherTeamsFindsTheirOwn) {
    ASSERT_TRUE(Answers([](auto done) { Calls().team_joinTeam(done, 5, "Anna", 0, false); }));
    UserFlagExtension::Set(Model().user_flag_set, UserFlagExtension::FIRST_TEAM_GIFT_FLAG, "1");
    OpenHome();
    Later(TimeSpan::FromMinutes(6));
    TeamOfBen();  // the neighbours act as soon as somebody looks
    PressIn("TideTable", "BTN_join");
    Settle<PopupTeamInfo>();
    Press("BTN_join");
    SayYes();
    ChooseProfile("Anna");
    Settle<PopupTeamHome>();
    EXPECT_EQ(TextOf("TXT_teamName"), "NightLamps");
}

TEST_F(TeamHome, WhoComesAMomentTooLateReadsThatTheTeamIsFull) {
    ServeTable("team", R"([{"key": "join_min_level", "value": "20"}, {"key": "max_team_member", "value": "5"}])");
    ASSERT_TRUE(Answers([](auto done) { Calls().team_team(done, 1, false); }));
    PopupManager::Instance().Show<PopupTeamInfo>();
    Settle<PopupTeamInfo>();
    Press("BTN_join");
    ChooseProfile("Anna");
    EXPECT_TRUE(WaitUntil([] { return Toast() == "This team is full."; }, 3)) << Toast();
}

TEST_F(TeamHome, WhoCannotPayGoesToTheShop) {
    Set("make_team_price", "5000");
    PopupManager::Instance().Show<PopupTeamSettings>({{PopupTeamSettings::EParam::IsTeamCreate, true}});
    Settle<PopupTeamSettings>();
    Press("BTN_createTeam");
    CloseAlertAbout("enough coins");
    EXPECT_TRUE(WaitUntil([] { return !PopupManager::Instance().GetPopup<PopupTeamSettings>(); }, 3));
}

TEST_F(TeamHome, TheButtonsBelowTheChatCountDown) {
    JoinTideTable();
    const auto home = Cast<PopupTeamHome>(Top());
    home->RefreshConversation({});
    home->RefreshRequestHelp();
    EXPECT_TRUE(Control("BTN_conversation") && Control("BTN_heartRequest"));
    home->RefreshConversation(Model().serverTime().AddMinutes(1.5));
    EXPECT_FALSE(Control("BTN_conversation"));
    const std::string wait =
        Control("BTN_conversation_disable")->gameObject->GetComponentInChildren<Label>()->GetText();
    EXPECT_TRUE(wait == "Chat\n00:01:30" || wait == "Chat\n00:01:29") << wait;
    Picture("team_waiting");
}

TEST_F(TeamHome, AListThatTakesLongComesWhileThePlayerGoesOn) {
    Statics::Instance().permanent_event.Clear();
    Order("team/recommendteam", {Fault::HOLD});
    PopupManager::Instance().Show<PopupTeamHome>();
    ASSERT_TRUE(Opens<PopupTeamHome>());
    EXPECT_TRUE(SimpleLoading::IsShowing());
    Wait(5);
    EXPECT_FALSE(SimpleLoading::IsShowing());
    EXPECT_EQ(Rows(), "");
    TapOnScreen("BTN_rank2");
    EXPECT_TRUE(Control("OBJ_noJoinableTeam")) << "there is no ranking";
    TapOnScreen("BTN_join");
    ReleaseHeld();
    Drain();
    Frames(3);
    EXPECT_EQ(Rows(), "TideTable NetMenders SaltySpoons EarlyOvens NightLamps ");
}

TEST_F(TeamHome, WithoutASeasonThereIsNoRanking) {
    Statics::Instance().permanent_event.Clear();
    OpenHome();
    Press("BTN_rank2");
    EXPECT_TRUE(Control("OBJ_noJoinableTeam"));
    EXPECT_EQ(std::ranges::count(Paths(), "team/rank"), 0);
}

class TeamSeason : public TeamScreens {
protected:
    TeamSeason() {
        Serve("permanent_event", R"([{"id": 13, "event_id": 13, "subevent_id": 7, "timer_type": 1}])");
        EnterTheGame();
    }
};

TEST_F(TeamSeason, TeamsAreRankedByTheirLevelsOnceAVisit) {
    JoinTideTable();
    Press("BTN_rank");
    Picture("team_ranking");
    EXPECT_EQ(Cells().size(), 6u);
    Press("BTN_teamInfo");
    Press("BTN_rank");
    EXPECT_EQ(std::ranges::count(Paths(), "team/rank"), 1);
    PressIn("NetMenders", "BTN_cell");
    Settle<PopupTeamInfo>();
    EXPECT_TRUE(Control("BTN_confirm") && !Control("BTN_join")) << "a member of another team";
}
