/*
 * Shows the team popups, first as a visitor without a team sees them and then as the leader of
 * one. The first function that needs a team founds it through the server and fills it with players
 * who log in through clients of their own; later ones find it there. The opening functions build
 * on one another: a popup is shown, awaited, and then a button in it is pressed, sometimes with a
 * second press for what lies deeper.
 */
#include "WireClient.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "gallery/Exhibit.h"
#include "server/Server.h"
#include "team/PopupTeamHome.h"
#include "team/PopupTeamInfo.h"
#include "team/PopupTeamIntro.h"
#include "team/PopupTeamSettings.h"
#include "team/PopupTeamUserProfile.h"
#include "team/PopupTeamUserProfileConfirm.h"
#include "team/TeamSystemHelper.h"
#include "team/search/PopupTeamSearch.h"
#include "ui/popup/PopupSimple.h"

namespace {

void Search(const char* keyword) {
    Visitor::Show<PopupTeamSearch>();
    // The field and the button belong to the popup, so it has to be up before anything is written.
    // If it doesn't come, ASSERT leaves the function here.
    ASSERT_TRUE(Visitor::AwaitPopup(typeid(PopupTeamSearch)));
    Visitor::Write("IF_search", keyword);
    Visitor::Press("BTN_search");
}

void ShowSettings(bool isNew) { Visitor::Show<PopupTeamSettings>({{PopupTeamSettings::EParam::IsTeamCreate, isNew}}); }

void ChooseEmblem() {
    ShowSettings(true);
    Visitor::Press("BTN_selectEmblum");
}

// From here on the visitor leads a team. Three others are in it, and two wait at its door.
void FoundTeam() {
    // Makes the call repeatable: with an id above 0 there is a team already, and nothing is
    // founded or joined twice. That is why the functions below can each begin with it.
    if (TeamSystemHelper::TeamID() > 0) return;
    UserFlagExtension::Set(ServerModel::Instance().user_flag_set, UserFlagExtension::FIRST_TEAM_GIFT_FLAG, "1");
    // Turns true only in the server's answer, and only if that reports success. After a refusal it
    // stays false, the wait runs to its limit of 5, and ASSERT returns before a player tries to
    // join.
    bool isDone = false;
    Server& server = Server::Instance();
    server.team_makeTeam([&](bool isSuccess) { isDone = isSuccess; }, "Crumbs", 7, 0, 20,
                         "We bake early and share the crumbs.", "Pibbo", 1, false);
    ASSERT_TRUE(Visitor::WaitUntil([&] { return isDone; }, 5));

    // Read only now, since the visitor has a team id only after the founding has succeeded.
    const int team = TeamSystemHelper::TeamID();
    for (const std::string name : {"Coco", "Kit", "Sunny", "Marigold", "Pip"}) {
        WireClient player(name);
        player.LogIn();
        // The progress is uploaded before the request to join, so the player comes to the team
        // with a current stage of 30.
        player.Upload("", R"({"stage_info": {"current_stage": "30"}})");
        player.Call("team/jointeam", {{"team_id", std::to_string(team)}, {"nickname", name}, {"img_id", "0"}});
        // Sunny, Marigold and Pip are let in; Coco and Kit are passed over and keep waiting. The
        // id comes as text from the player's client and the server call takes a number, hence
        // stoi.
        if (name != "Coco" && name != "Kit") server.team_memberApproval({}, team, std::stoi(player.userId), false);
    }
}

void ShowHome(const char* button) {
    FoundTeam();
    Visitor::Show<PopupTeamHome>();
    ASSERT_TRUE(Visitor::AwaitPopup(typeid(PopupTeamHome)));
    Visitor::Press(button);
}

// They can be asked for once in some hours, and the questions' walk comes here again.
void AskForHearts() {
    FoundTeam();
    Visitor::Show<PopupTeamHome>();
    ASSERT_TRUE(Visitor::AwaitPopup(typeid(PopupTeamHome)));
    const auto isOffered = [] { return bool(GameObject::Find("BTN_heartRequest")); };
    // Either form of the button ends the wait, as both mean that the chat has been built. Only the
    // enabled one is pressed; with the other the chat is shown as it is.
    ASSERT_TRUE(Visitor::WaitUntil([&] { return isOffered() || GameObject::Find("BTN_heartRequest_disable"); }, 10));
    if (isOffered()) Visitor::Press("BTN_heartRequest");
}

void ShowMembersToRemove() {
    ShowHome("BTN_teamInfo");
    // This button is in the view that "BTN_teamInfo" opens, so ShowHome() has to go there first.
    Visitor::Press("BTN_kick");
}

void ShowWhatALevelIs() {
    ShowHome("BTN_teamInfo");
    Visitor::Press("BTN_level");
}

void ShowOwnCard() {
    FoundTeam();
    Visitor::Show<PopupTeamInfo>({{PopupTeamInfo::EParam::isMyTeamInfo, true}});
}

void AskToLeave() {
    ShowOwnCard();
    // Only the question is raised. It is a PopupSimple, which is why the exhibit is registered for
    // that type and not for the card.
    Visitor::Press("BTN_exit");
}

void ShowOwnSettings() {
    FoundTeam();
    ShowSettings(false);
}

void EnterTooShortAName() {
    Visitor::Show<PopupTeamUserProfile>();
    ASSERT_TRUE(Visitor::AwaitPopup(typeid(PopupTeamUserProfile)));
    Visitor::Write("IF_nickname", "P");
    Visitor::Press("BTN_ok");
}

const Parameters PROFILE{{PopupTeamUserProfile::PARAM_KEY_NICKNAME, "Pibbo"},
                         {PopupTeamUserProfile::PARAM_KEY_IS_PUBLIC, false}};

// Up to "emblems" no entry founds a team, and from "own" on each of them makes sure that there is
// one. An entry meant for a visitor without a team has to stay in the first part.
const bool hasTeams = Exhibit::Add(
    ERoom::MAP,
    {
        Exhibit::Popup<PopupTeamIntro>(),
        Exhibit::Popup<PopupTeamHome>().After(2),
        Exhibit::Popup<PopupTeamSearch>(),
        Exhibit::Popup<PopupTeamSearch>("found", [] { Search("en"); }).After(2),
        Exhibit::Popup<PopupTeamSearch>("nothing", [] { Search("zzz"); }).After(2),
        Exhibit::Popup<PopupTeamInfo>([] { PopupTeamInfo::OpenTeam(5, false); }).After(2),
        Exhibit::Popup<PopupTeamUserProfile>(),
        Exhibit::Popup<PopupTeamUserProfile>("short", EnterTooShortAName),
        Exhibit::Popup<PopupTeamUserProfileConfirm>([] { Visitor::Show<PopupTeamUserProfileConfirm>(PROFILE); }),
        Exhibit::Popup<PopupTeamSettings>([] { ShowSettings(true); }),
        Exhibit::Popup<PopupTeamSettings>("emblems", ChooseEmblem),
        Exhibit::Popup<PopupTeamSettings>("own", ShowOwnSettings),
        Exhibit::Popup<PopupTeamInfo>("own", ShowOwnCard),
        Exhibit::Popup<PopupSimple>("leave_team", AskToLeave),
        Exhibit::Popup<PopupTeamHome>("chat", AskForHearts).After(2),
        Exhibit::Popup<PopupTeamHome>("chat_menu", [] { ShowHome("BTN_conversation"); }),
        Exhibit::Popup<PopupTeamHome>("members", [] { ShowHome("BTN_teamInfo"); }),
        Exhibit::Popup<PopupTeamHome>("removing", ShowMembersToRemove),
        Exhibit::Popup<PopupTeamHome>("level", ShowWhatALevelIs),
        Exhibit::Popup<PopupTeamHome>("ranking", [] { ShowHome("BTN_rank"); }).After(2),
    });

}  // namespace
