#pragma once

#include <optional>

#include "engine/values/DateTime.h"
#include "ui/popup/QorPopup.h"

class Button;
class Image;
class Label;
class TeamChatTableView;
class TeamHomeMemberTableView;

// The home of the teams. A member finds their team's chat and its members here, everybody else teams to join, and both
// the ranking of all teams. What changes the player's membership calls SetMainMenu afterwards.
class PopupTeamHome : public QorPopup {
public:
    enum class ESideMenu { teamHome, teamInfo, ranking, join };

    void SetMainMenu(bool resetData);  // shows where the player stands now; resetData: the ranking is fetched anew
    void ClickSideMenu(ESideMenu menu);
    void SetNewIcons();
    void RefreshMemberInfo();

    // The two buttons below the chat, which calls these every second. One that can't be used yet counts down.
    void RefreshConversation(std::optional<DateTime> chatDelayDate);  // the player has written too much until then
    void RefreshRequestHelp();

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PrevClose() override;

private:
    static constexpr float SPINNER_DELAY = 3;  // seconds

    void SetLabels();
    void ShowEmblem(bool isOwnTeam);
    void ShowMemberCount();
    void ShowMessage(const char* key);
    void OpenTeamInfo();
    void OpenBlog();
    void TakeFirstTeamGift();

    Ref<GameObject> Fill(const Ref<GameObject>& sample);  // the content, with a copy of that list
    Ref<TeamHomeMemberTableView> Members() const;
    void ShowChat();
    void ShowMembers();
    void ShowRanking();
    void ShowJoinableTeams();

    bool _hasTeam = false;
    bool _kickMode = false;             // each member has a button that removes them
    bool _isRankingMenuOpend = false;   // the ranking is there
    Ref<TeamChatTableView> chatTableView;

    Ref<Button> BTN_close, BTN_emblum, BTN_blog;
    Ref<Label> TXT_teamName, TXT_blog;

    // The pages. There is a menu for members and one for the others; an image lies over the page that is open.
    Ref<GameObject> OBJ_menu_has_team, OBJ_menu_no_team;
    Ref<Button> BTN_teamHome, BTN_teamInfo, BTN_rank, BTN_rank2, BTN_join;
    Ref<Label> TXT_teamHome, TXT_teamInfo, TXT_rank, TXT_rank2, TXT_join;
    Ref<Image> IMG_teamHome_off, IMG_teamInfo_off, IMG_rank_off, IMG_rank2_off, IMG_join_off;
    Ref<Image> IMG_newTeamHome, IMG_newTeamInfo;

    Ref<GameObject> RT_mainTable, OBJ_noJoinableTeam;
    Ref<Label> TXT_noJoinableTeam;
    Ref<GameObject> teamChatTableView, teamMemberTableView, teamRankingTableView, teamJoinTableView;  // samples

    // Below the page, each where it belongs.
    Ref<GameObject> RT_bottomMenu;
    Ref<Button> BTN_searchTeam, BTN_createTeam, BTN_teamSetting, BTN_kick;
    Ref<Label> TXT_searchTeam, TXT_createTeam, TXT_teamSetting, TXT_kick, TXT_memberCount;
    Ref<Button> BTN_conversation, BTN_conversation_disable, BTN_heartRequest, BTN_heartRequest_disable;
    Ref<Label> TXT_conversation, TXT_conversation_disable, TXT_heartRequest, TXT_heartRequest_disable;
};
