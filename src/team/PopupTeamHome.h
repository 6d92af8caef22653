#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "data/ItemIdsData.h"
#include "engine/values/DateTime.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/QorPopup.h"

class Button;
class Image;
class Label;
class TeamChatTableView;
class TeamHomeMemberTableView;
class Template;

// The home of the teams. A member finds their team's chat and its members here, everybody else teams to join, and both
// the ranking of all teams. What changes the player's membership calls SetMainMenu afterwards.
class PopupTeamHome : public QorPopup {
public:
    enum class ESideMenu { teamHome, teamInfo, ranking, join };

    void SetMainMenu(bool resetData);  // shows where the player stands now; with resetData the ranking is fetched anew
    // Fetches it first, after a refusal: the team that the player has asked may have let them in meanwhile.
    static void LookForTeam();
    static void ShowTeam();  // once it has been fetched
    void ClickSideMenu(ESideMenu menu);
    void SetNewIcons();
    void RefreshMemberInfo();

    // The two buttons below the chat, which calls these every second. One that can't be used yet counts down.
    void RefreshConversation(std::optional<DateTime> chatDelayDate);  // the player has written too much until then
    void RefreshRequestHelp();

    // The map's counter comes down, and counts them when they have flown there.
    void ShowCoins(const ItemIdsData& coins, std::function<void()> fly);
    PopupAttribute::EBars Bars() const override;

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PrevClose() override;

private:
    void ShowHeader();
    void TakeFirstTeamGift();
    void OpenTeamInfo();

    // The pages.
    void MarkPage(ESideMenu menu);
    Ref<GameObject> Fill(const Ref<Template>& page);
    void ShowChat();
    void ShowMembers();
    void ShowRanking();
    void ShowJoinableTeams();
    using Answered = std::function<void(bool isSuccess)>;
    Answered WaitForList(Answered onAnswered);
    Routine Co_ShowCoins(ItemIdsData coins, std::function<void()> fly);
    Routine Co_LetGoOn(SimpleLoading::Hold waiting);
    void ShowMessage(const char* key);
    void ShowMemberCount();
    void ResetMembers(bool kickMode);

    bool _hasTeam = false;
    bool _kickMode = false;            // each member has a button that removes them
    bool _isRankingMenuOpend = false;  // the ranking has been fetched
    std::vector<ItemIdsData> _coins;   // that the counter is there for
    Ref<TeamChatTableView> chatTableView;
    Ref<TeamHomeMemberTableView> _members;

    Ref<Button> BTN_close, BTN_emblum, BTN_blog;
    Ref<Image> IMG_emblum;
    Ref<Label> TXT_teamName;

    // The menu for members and the one for the others. An image lies over the button of the page that is open.
    Ref<GameObject> OBJ_menu_has_team, OBJ_menu_no_team;
    Ref<Button> BTN_teamHome, BTN_teamInfo, BTN_rank, BTN_rank2, BTN_join;
    Ref<GameObject> IMG_teamHome_off, IMG_teamInfo_off, IMG_rank_off, IMG_rank2_off, IMG_join_off;
    Ref<GameObject> IMG_newTeamHome, IMG_newTeamInfo;

    // The page, and what it is made from: an object whose first child is the list.
    Ref<GameObject> RT_mainTable, OBJ_noJoinableTeam;
    Ref<Label> TXT_noJoinableTeam;
    Ref<Template> teamChatTableView, teamMemberTableView, teamRankingTableView, teamJoinTableView;

    // Below the page; each page has its own.
    Ref<GameObject> RT_bottomMenu;
    Ref<Button> BTN_searchTeam, BTN_createTeam, BTN_teamSetting, BTN_kick;
    Ref<Label> TXT_memberCount;
    Ref<Button> BTN_conversation, BTN_heartRequest;
    Ref<GameObject> BTN_conversation_disable, BTN_heartRequest_disable;
    Ref<Label> TXT_conversation, TXT_conversation_disable, TXT_heartRequest, TXT_heartRequest_disable;
};
