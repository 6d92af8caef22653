#include "SlowAnswers.h"
#include "core/GameConfig.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/team/TeamHelpInfo.h"
#include "engine/Input.h"
#include "server/KeptCalls.h"
#include "server/PopupNetworkUnavailable.h"
#include "server/UnseenAnswer.h"
#include "server/UnseenRewards.h"
#include "social/PopupHeartBox.h"
#include "team/TeamScreens.h"
#include "team/TeamSystemHelper.h"
#include "team/chat/TeamChatCell.h"
#include "team/chat/TeamChatTableView.h"

namespace {

// Anna and Ben are in the neighbours' team TideTable, and Anna looks at its chat.
class TeamChatPage : public TeamScreens {
protected:
    void Join(const char* language = "en") {
        EnterTheGame(language);
        ben.Call("team/jointeam", {{"team_id", "1"}, {"nickname", "Ben"}, {"img_id", "0"}});
        JoinTeamOnTheWire();
        OpenHome();
        Wait(1);
        Drain();
    }
    static void JoinTeamOnTheWire() {
        ASSERT_TRUE(Answers([](auto done) { Calls().team_joinTeam(done, 1, "Anna", 0, false); }));
        UserFlagExtension::Set(Model().user_flag_set, UserFlagExtension::FIRST_TEAM_GIFT_FLAG, "1");
    }
    static Ref<TeamChatTableView> Chat() { return GameObject::FindComponent<TeamChatTableView>(); }
    Json Says(WireClient& who, const char* type, const std::string& content) {
        return who.Call("teamchat/chat", {{"team_id", "1"}, {"type", type}, {"content", content}, {"last_id", "0"}});
    }

    void TypeInVain(const std::string& text, Fault::EKind fault) {
        Press("BTN_conversation");
        Write("IF_Message", text);
        Order("teamchat/chat", {fault});
        Control("BTN_Send")->GetComponent<Button>()->Click();
        ASSERT_TRUE(Opens<PopupNetworkUnavailable>());
        Top()->Exit();
    }

    // What the shown entries say, from above, one a line: "Ben: Ahoy!".
    static std::string Shown() {
        std::string all;
        for (const auto& cell : Cells()) {
            std::string name, content;
            for (const auto& label : cell->gameObject->GetComponentsInChildren<Label>()) {
                const std::string& control = label->gameObject->name;
                if (control == "TXT_Message" || control == "TXT_Macro" || control == "TXT_Help")
                    name = label->GetText() + ":";
                if (control == "TXT_MessageContent" || control == "TXT_MacroContent" || control == "TXT_Status")
                    content = " " + label->GetText();
            }
            all += name + content + "\n";
        }
        return all;
    }
    static bool Shows(const std::string& part) { return Text::Contains(Shown(), part); }
    static bool Hears(const std::string& part, double seconds = 30) {
        return WaitUntil([&] { return Shows(part); }, seconds);
    }
    static int Hearts(const std::string& name) {
        for (const auto& cell : Cells()) {
            int filled = 0;
            bool isTheirs = false;
            for (const auto& label : cell->gameObject->GetComponentsInChildren<Label>())
                isTheirs |= label->gameObject->name == "TXT_Help" && label->GetText() == name;
            for (const auto& image : cell->gameObject->GetComponentsInChildren<Image>())
                filled += image->gameObject->name.starts_with("IMG_Heart") && image->fill == 1;
            if (isTheirs) return filled;
        }
        return -1;
    }
    static Ref<Button> HeartFor(const std::string& name) {
        for (const auto& cell : Cells())
            for (const auto& label : cell->gameObject->GetComponentsInChildren<Label>())
                if (label->gameObject->name == "TXT_Help" && label->GetText() == name)
                    for (const auto& button : cell->gameObject->GetComponentsInChildren<Button>())
                        if (button->gameObject->name == "BTN_SendHeart") return button;
        throw std::runtime_error("no button");
    }
    static void Give(const std::string& name) { HeartFor(name)->Click(); }
    static int Coins() { return Model().user_attr->cash; }

    // Ben asks, and Anna sees it.
    Vector2 HeartThatBenAsksFor() {
        ben.Call("teamchat/askhelp", {{"team_id", "1"}});
        EXPECT_TRUE(WaitUntil([] { return Hearts("Ben") == 0; }, 25)) << Shown();
        Wait(0.5);
        return WindowPoint(HeartFor("Ben")->transform->Position());
    }
    static int Given() { return Model().my_team_user_info->help_count; }
    int GivenByServer() {
        for (const Json member : ben.Call("team")["my_team_user_info_list"].Items())
            if (member["user_id"].AsInt() == TeamSystemHelper::UserID()) return member["help_count"].AsInt();
        return -1;
    }
};

}  // namespace

TEST_F(TeamChatPage, ReadyMadeLinesGoOutAndNeighboursAnswer) {
    Join();
    EXPECT_TRUE(Shows("Ben has joined the team.") && Shows("Anna has joined the team.")) << Shown();
    Picture("chat");

    Press("BTN_conversation");
    Wait(0.5);
    EXPECT_TRUE(Chat()->IsActiveMacroMenu());
    EXPECT_FALSE(Chat()->ShowMacroMenu());
    EXPECT_EQ(Control("RT_MacroGrid_MacroText")->transform->Children().size(), 8u);
    Picture("chat_menu");
    Top()->OnAndroidBackbutton();
    Wait(0.5);
    EXPECT_TRUE(Cast<PopupTeamHome>(Top()) && !Control("RT_Macro")) << "the menu goes first";

    Press("BTN_conversation");
    Wait(0.5);
    Control("RT_MacroGrid_Page")->transform->Children().at(1)->gameObject->GetComponent<Button>()->Click();
    Frames(2);
    Picture("chat_pictures");
    EXPECT_EQ(Control("RT_MacroGrid_MacroEmoji")->transform->Children().size(), 8u);
    Control("RT_MacroGrid_MacroEmoji")->transform->Children().at(0)->gameObject->GetComponent<Button>()->Click();
    ASSERT_TRUE(Hears("Anna: \n", 3)) << Shown();
    Wait(0.5);
    EXPECT_FALSE(Control("RT_Macro"));

    const auto lines = Model().team_chat_info_set.Count();
    ASSERT_TRUE(WaitUntil([&] { return Model().team_chat_info_set.Count() > lines; }, 45)) << "nobody answers";
    Wait(0.5);
    Picture("chat_answered");
}

// A line lies over the button that opens the menu.
TEST_F(TeamChatPage, TwoTapsOnTheButtonSayNothing) {
    Join();
    const Vector2 button = WindowPoint(Control("BTN_conversation")->transform->Position());
    const auto lines = Model().team_chat_info_set.Count();
    for (int taps = 0; taps < 6; ++taps) {
        TapAtOnce(button);
        Wait(0.1);
    }
    EXPECT_TRUE(Chat()->IsActiveMacroMenu());
    Wait(1);
    TapAtOnce(button);
    EXPECT_TRUE(WaitUntil([&] { return Model().team_chat_info_set.Count() == lines + 1; }, 5)) << Shown();
}

TEST_F(TeamChatPage, TwoPlayersTalkInTheirOwnWords) {
    Join();
    Says(ben, "2", "Who <b>has</b> jam?");
    ASSERT_TRUE(Hears("Ben: " + Label::Plain("Who <b>has</b> jam?"), 8)) << Shown();

    Press("BTN_conversation");
    Wait(0.5);
    Write("IF_Message", "  ");
    Press("BTN_Send");
    EXPECT_TRUE(Chat()->IsActiveMacroMenu()) << "there was nothing to send";
    Write("IF_Message", "Me!");
    Press("BTN_Send");
    ASSERT_TRUE(Hears("Anna: Me!", 3)) << Shown();
    const Json heard = ben.Call("teamchat", {{"team_id", "1"}, {"last_id", "0"}})["team_chat_info_set"];
    EXPECT_TRUE(Text::Contains(heard.Write(), "Me!"));

    Press("BTN_conversation");
    Write("IF_Message", "And butter");
    Pointers::Select(Control("IF_Message")->gameObject);
    Input::PressKey(EKey::ENTER);
    ASSERT_TRUE(Hears("Anna: And butter", 3)) << Shown();

    // A line that the server doesn't take isn't shown, and the next one goes through.
    Order("teamchat/chat", {Fault::ERROR, 9004});
    Chat()->ChatText_API("Lost");
    ExpectRefusal();
    EXPECT_FALSE(Shows("Lost"));
    Chat()->ChatText_API("Found");
    EXPECT_TRUE(Hears("Anna: Found", 3)) << Shown();

    // What she typed is still there to be sent again.
    Press("BTN_conversation");
    Write("IF_Message", "Twice");
    Order("teamchat/chat", {Fault::ERROR, 9004});
    Press("BTN_Send");
    ExpectRefusal();
    Press("BTN_conversation");
    Press("BTN_Send");
    EXPECT_TRUE(Hears("Anna: Twice", 3)) << Shown();
    const auto field = Chat()->gameObject->GetComponentInChildren<InputField>(true);
    EXPECT_EQ(field->GetText(), "");

    // Unless the line is in the chat, and only the answer was lost.
    TypeInVain("Once", Fault::LOSE_REPLY);
    EXPECT_TRUE(Hears("Anna: Once", 3)) << Shown();
    EXPECT_EQ(field->GetText(), "");

    // Anna's earlier lines don't count, even if they come only now.
    Model().team_chat_info_set.Clear();
    TypeInVain("Never", Fault::DROP);
    Wait(1);
    Drain();
    EXPECT_EQ(field->GetText(), "Never");
}

TEST_F(TeamChatPage, LooksMoreOftenWhilePeopleTalk) {
    Join();
    const auto asked = [this] { return std::ranges::count(Paths(), "batch"); };
    const auto next = [&] {
        const auto before = asked();
        EXPECT_TRUE(WaitUntil([&] { return asked() > before; }));
        Drain();
        Frames(2);
        return Chat()->GetCurrentRefreshTime();
    };
    EXPECT_EQ(Chat()->GetCurrentRefreshTime(), 5);
    for (const float period : {10.0f, 20.0f, 20.0f}) EXPECT_EQ(next(), period) << "nobody speaks";
    for (const float period : {5.0f, 2.5f, 2.0f}) {
        ben.Call("teamchat/chat", {{"team_id", "1"}, {"type", "2"}, {"content", "Ho"}, {"last_id", "0"}});
        EXPECT_EQ(next(), period);
    }
}

TEST_F(TeamChatPage, WhoWritesTooMuchWaitsAlsoAfterComingBack) {
    Set("chat_limit_count", "3");
    Join();
    Set("chat_limit_count", "3");
    Chat()->ChatText_API("One");
    ASSERT_TRUE(Hears("Anna: One", 3));
    Wait(2);
    EXPECT_TRUE(Control("BTN_conversation")) << "two lines, with the one that she has come";
    Chat()->ChatText_API("Two");
    ASSERT_TRUE(Hears("Anna: Two", 3));
    Wait(1.5);
    EXPECT_FALSE(Control("BTN_conversation"));
    Press("BTN_teamInfo");
    Press("BTN_teamHome");
    Wait(1.5);
    EXPECT_FALSE(Control("BTN_conversation"));
    EXPECT_TRUE(WaitUntil([] { return bool(Control("BTN_conversation")); }, 65));
}

TEST_F(TeamChatPage, TheTeamFillsARequestForHearts) {
    Join();
    Order("teamchat/askhelp", {Fault::ERROR, 9004});
    Press("BTN_heartRequest");
    ExpectRefusal();
    EXPECT_EQ(Hearts("Anna"), -1);
    EXPECT_TRUE(Control("BTN_heartRequest")) << "she can ask again";

    Press("BTN_heartRequest");
    ASSERT_TRUE(WaitUntil([] { return Hearts("Anna") == 0; }, 8)) << Shown();
    EXPECT_FALSE(Control("BTN_heartRequest"));
    Picture("chat_asked");
    Later(TimeSpan::FromMinutes(6));
    ASSERT_TRUE(WaitUntil([] { return Hearts("Anna") == 2; }, 25)) << Hearts("Anna");
    ASSERT_TRUE(Chat()->GetMyHelpData());
    Later(TimeSpan::FromMinutes(180));
    EXPECT_TRUE(WaitUntil([] { return Hearts("Anna") == -1; }, 25)) << "full requests leave";

    // The hearts are in the inbox.
    ASSERT_TRUE(Answers([](auto done) { Calls().message_list(done, false, 0, false); }));
    EXPECT_GE(Model().message_set.Count(), 5);
}

TEST_F(TeamChatPage, AHeartForATeammateEarnsCoinsOnce) {
    Join();
    ben.Call("teamchat/askhelp", {{"team_id", "1"}});
    ASSERT_TRUE(WaitUntil([] { return Hearts("Ben") == 0; }, 8)) << Shown();
    const int coins = Coins(), given = Model().my_team_user_info->help_count;
    Order("teamchat/offerhelp", {Fault::ERROR, 9004});
    Give("Ben");
    ExpectRefusal();
    EXPECT_EQ(Coins(), coins);
    EXPECT_EQ(Model().my_team_user_info->help_count, given);

    Give("Ben");
    Wait(0.4);
    Picture("chat_gives");
    ASSERT_TRUE(WaitUntil([] { return Hearts("Ben") == 1; }, 8)) << Shown();
    EXPECT_EQ(Coins(), coins + 20);
    EXPECT_EQ(Model().my_team_user_info->help_count, given + 1);
    EXPECT_TRUE(ben.Call("teamchat/helpteam", {{"team_id", "1"}, {"is_new", "0"}}));
    Picture("chat_given");
    EXPECT_TRUE(Control("BTN_SendHeart_disable"));
}

TEST_F(TeamChatPage, AHeartWhoseAnswerWasLostHasEarnedItsCoins) {
    Join();
    ben.Call("teamchat/askhelp", {{"team_id", "1"}});
    ASSERT_TRUE(WaitUntil([] { return Hearts("Ben") == 0; }, 8)) << Shown();
    const int coins = Coins(), given = Model().my_team_user_info->help_count;
    Order("teamchat/offerhelp", {Fault::LOSE_REPLY});
    Give("Ben");
    ASSERT_TRUE(Opens<PopupNetworkUnavailable>());
    Top()->Exit();
    ASSERT_TRUE(WaitUntil([] { return Hearts("Ben") == 1; }, 8)) << Shown();
    Drain();
    EXPECT_EQ(Coins(), coins + 20);
    EXPECT_EQ(Model().my_team_user_info->help_count, given + 1);
}

// The look that shows the heart comes after its answer, and takes as long.
TEST_F(TeamChatPage, FurtherQuickTapsGiveNoFurtherHeart) {
    const SlowAnswers answers(serverOptions);
    RestartServer();
    Join();
    const Vector2 heart = HeartThatBenAsksFor();
    const int coins = Coins();
    answers.Take(1);
    for (int taps = 0; taps < 40; ++taps) {
        Input::Press(heart);
        Input::Release();
        if (taps > 0) answers.Run(0.05);  // the first two in one frame
    }
    answers.Take(0);
    ASSERT_TRUE(WaitUntil([] { return Hearts("Ben") == 1; }, 8)) << Shown();
    EXPECT_EQ(std::ranges::count(Paths(), "teamchat/offerhelp"), 1);
    EXPECT_EQ(Coins(), coins + 20);
    EXPECT_EQ(Given(), GivenByServer());
}

// Each time Ben asks anew, which he can after eight hours.
TEST_F(TeamChatPage, AHeartCountsOnceHoweverItsFirstTapEnds) {
    Join();
    for (const auto fault : {Fault::DROP, Fault::LOSE_REPLY, Fault::STATUS}) {
        Later(TimeSpan::FromHours(9));
        const Vector2 heart = HeartThatBenAsksFor();
        const int coins = Coins();
        Order("teamchat/offerhelp", {fault, 503});
        TapAtOnce(heart);
        ASSERT_TRUE(Opens<PopupNetworkUnavailable>());
        Top()->Exit();
        ASSERT_TRUE(WaitUntil([] { return bool(Cast<PopupTeamHome>(Top())); }, 5));
        for (int taps = 0; taps < 60; ++taps) TapAtOnce(heart);
        ASSERT_TRUE(WaitUntil([] { return Hearts("Ben") == 1; }, 25)) << fault << Shown();
        Drain();
        EXPECT_EQ(Coins(), coins + 20) << fault;
        EXPECT_EQ(Given(), GivenByServer()) << fault;
    }
}

// While the server fails at the call from this one
TEST_F(TeamChatPage, AHeartFromThePlayersOtherDeviceCountsThere) {
    Join();
    const Vector2 heart = HeartThatBenAsksFor();
    Order("teamchat/offerhelp", {Fault::STATUS, 503});
    TapAtOnce(heart);
    ASSERT_TRUE(Opens<PopupNetworkUnavailable>());
    Top()->Exit();
    ASSERT_TRUE(WaitUntil([] { return KeptCalls::ArePutOff(); }, 5));
    const int anna = TeamSystemHelper::UserID(), him = Text::ParseInt(ben.userId).value();
    ASSERT_TRUE(Answers([&](auto done) { Calls().teamChat_offerHelp(done, 1, him, anna, false); }));
    ASSERT_TRUE(Answers([](auto done) { Calls().team(done, false); }));
    ASSERT_TRUE(Answers([](auto done) { KeptCalls::SendAgain(done); }));
    EXPECT_EQ(Given(), GivenByServer());
    EXPECT_EQ(UnseenRewards::Of(TeamChatTableView::THANKS).items, "");
}

// The request shrinks away under the player's finger.
TEST_F(TeamChatPage, MoreTapsOnARequestsLastHeartDoNothing) {
    Join();
    ben.Call("teamchat/askhelp", {{"team_id", "1"}});
    Later(TimeSpan::FromMinutes(70));
    ASSERT_TRUE(WaitUntil([] { return Hearts("Ben") == 4; }, 25)) << Shown();
    Wait(0.5);
    const int given = Model().my_team_user_info->help_count;
    const Vector2 heart = WindowPoint(HeartFor("Ben")->transform->Position());
    for (int taps = 0; taps < 60; ++taps) TapAtOnce(heart);
    EXPECT_EQ(Hearts("Ben"), -1);
    EXPECT_EQ(Model().my_team_user_info->help_count, given + 1);
}

TEST_F(TeamChatPage, ALostLineLeavesTheChatAsItWas) {
    Join();
    const std::string before = Shown();
    for (int i = 0; i < 2; ++i) Order("batch", {Fault::ERROR, 9004});
    Wait(12);
    EXPECT_EQ(Shown(), before);
    Says(ben, "2", "Still there?");
    EXPECT_TRUE(Hears("Ben: Still there?", 45)) << Shown();
}

TEST_F(TeamChatPage, RequestsThatCouldNotBeFetchedStayNew) {
    EnterTheGame();
    ben.Call("team/jointeam", {{"team_id", "1"}, {"nickname", "Ben"}, {"img_id", "0"}});
    JoinTeamOnTheWire();
    ben.Call("teamchat/askhelp", {{"team_id", "1"}});
    ASSERT_TRUE(Answers([](auto done) { Calls().team(done, false); }));
    Order("batch", {Fault::ERROR, 9004});
    OpenHome();
    Wait(3);
    EXPECT_EQ(Hearts("Ben"), -1);
    ASSERT_TRUE(WaitUntil([] { return Hearts("Ben") == 0; }, 20)) << Shown();
    EXPECT_TRUE(Control("IMG_newTeamHome"));
}

TEST_F(TeamChatPage, NewLinesDontMoveTheListWhileThePlayerReads) {
    Join();
    for (int line = 1; line <= 12; ++line) Says(ben, "2", "Line " + std::to_string(line));
    ASSERT_TRUE(Hears("Line 12", 25)) << Shown();
    EXPECT_FALSE(Shows("Line 1\n"));
    Chat()->LocateCell(0, TeamChatTableView::ERangeAnchor::FRONT);
    Frames(2);
    const std::string top = Shown();
    Says(ben, "2", "Line 13");
    const auto lines = Model().team_chat_info_set.Count();
    ASSERT_TRUE(WaitUntil([&] { return Model().team_chat_info_set.Count() > lines; }, 25));
    Frames(2);
    EXPECT_EQ(Shown(), top);
    Chat()->ChatText_API("Here I am");
    EXPECT_TRUE(Hears("Anna: Here I am", 3)) << "to one's own the list goes";
}

// The list then takes back the room that it gave to the menu.
TEST_F(TeamChatPage, FollowsTheTalkAfterTheMenuWasClosed) {
    Join();
    for (int line = 1; line <= 12; ++line) Says(ben, "2", "Line " + std::to_string(line));
    ASSERT_TRUE(Hears("Line 12", 25)) << Shown();
    Press("BTN_conversation");
    Wait(0.5);
    Top()->OnAndroidBackbutton();
    Wait(0.5);
    for (const char* line : {"Line 13", "Line 14"}) {
        Says(ben, "2", line);
        EXPECT_TRUE(Hears(line, 25)) << Shown();
    }
}

TEST_F(TeamChatPage, TheOwnRequestLeadsToTheInbox) {
    Join();
    Press("BTN_heartRequest");
    ASSERT_TRUE(WaitUntil([] { return Hearts("Anna") == 0; }, 8)) << Shown();
    Press("BTN_GoMessageBox");
    EXPECT_TRUE(Opens<PopupHeartBox>());
}

TEST_F(TeamChatPage, SpeaksKorean) {
    GameConfig::SetUserLanguage("Korean");
    Join("ko");
    EXPECT_TRUE(Shows("Anna님이 팀에 들어왔어요.")) << Shown();
    Press("BTN_conversation");
    Wait(0.5);
    Picture("chat_ko");
}

TEST_F(TeamChatPage, SaysThatItIsOnItsWay) {
    EnterTheGame("ko");
    JoinTeamOnTheWire();
    Order("batch", {Fault::HOLD});
    PopupManager::Instance().Show<PopupTeamHome>();
    ASSERT_TRUE(Opens<PopupTeamHome>());
    Wait(4);
    Picture("chat_to_come");
    EXPECT_TRUE(Control("TXT_loading"));
    ReleaseHeld();
    EXPECT_TRUE(Hears("Anna"));
    EXPECT_FALSE(Control("TXT_loading"));
}

// One after another, as an arrival does.
void Ask(int calls) {
    if (calls > 0) Server::Instance().item(UnseenAnswer{[calls](bool) { Ask(calls - 1); }}, false);
}

TEST_F(TeamChatPage, DoesntWaitForAllThatAnArrivalAsksFor) {
    const SlowAnswers answers(serverOptions);
    RestartServer();
    EnterTheGame();
    JoinTeamOnTheWire();
    answers.Take(2);
    Ask(10);
    answers.Run(5);
    PopupManager::Instance().Show<PopupTeamHome>();
    EXPECT_TRUE(answers.Until([] { return Cast<PopupTeamHome>(Top()) && Shows("Anna"); }, 7));
    EXPECT_FALSE(Control("TXT_loading"));
}

TEST_F(TeamChatPage, AfterABrokenConnectionItLooksForNewsAgain) {
    Join();
    Order("batch", {Fault::DROP});
    ASSERT_TRUE(WaitUntil([] { return Top() && !Cast<PopupTeamHome>(Top()); }, 30));
    Wait(0.5);
    Top()->Exit();
    ASSERT_TRUE(WaitUntil([] { return bool(Cast<PopupTeamHome>(Top())); }, 3));
    Order("message/stat", {Fault::DROP});
    Says(ben, "2", "Back again?");
    bool hasPopup = false;
    EXPECT_TRUE(WaitUntil(
        [&] {
            hasPopup |= !Cast<PopupTeamHome>(Top());
            return Shows("Ben: Back again?");
        },
        60))
        << Shown();
    EXPECT_FALSE(hasPopup);
}

TEST_F(TeamChatPage, ADeadLineIsToldOnce) {
    Join();
    const std::string before = Shown();
    gameServer.reset();
    int alerts = 0;
    for (int second = 0; second < 60; ++second) {
        Wait(1);
        if (!Top() || Cast<PopupTeamHome>(Top())) continue;
        ++alerts;
        Top()->OnAndroidBackbutton();
        WaitUntil([] { return bool(Cast<PopupTeamHome>(Top())); }, 3);
    }
    EXPECT_EQ(alerts, 1);
    EXPECT_EQ(Shown(), before);
    RestartServer();
}
