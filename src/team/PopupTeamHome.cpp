#include "team/PopupTeamHome.h"

#include "app/PopupWebView.h"
#include "core/ExtensionMethod.h"
#include "data/PermanentEventExtension.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/team/TeamInfo.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "data/statics/Statics.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Numbers.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "events/rewards/PopupAngelReward.h"
#include "locale/ProjectExtensions.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "server/UnseenRewards.h"
#include "team/PopupTeamInfo.h"
#include "team/PopupTeamSettings.h"
#include "team/TeamSystemHelper.h"
#include "team/chat/TeamChatTableView.h"
#include "team/members/TeamHomeMemberTableView.h"
#include "team/search/PopupTeamSearch.h"
#include "team/search/TeamJoinTableView.h"
#include "team/search/TeamRankingTableView.h"
#include "ui/IndicatorUI.h"
#include "ui/popup/FinalButton.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/PopupSimple.h"
#include "ui/rewards/RewardShow.h"
#include "world/WorldMapManager.h"
#include "world/hud/WorldMapUI.h"

COMPONENT(PopupTeamHome);

using ProjectExtensions::Locale;

void PopupTeamHome::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_emblum, BTN_blog, IMG_emblum, TXT_teamName, OBJ_menu_has_team, OBJ_menu_no_team,
           BTN_teamHome, BTN_teamInfo, BTN_rank, BTN_rank2, BTN_join, IMG_teamHome_off, IMG_teamInfo_off, IMG_rank_off,
           IMG_rank2_off, IMG_join_off, IMG_newTeamHome, IMG_newTeamInfo, RT_mainTable, OBJ_noJoinableTeam,
           TXT_noJoinableTeam, teamChatTableView, teamMemberTableView, teamRankingTableView, teamJoinTableView,
           RT_bottomMenu, BTN_searchTeam, BTN_createTeam, BTN_teamSetting, BTN_kick, TXT_memberCount, BTN_conversation,
           BTN_heartRequest, BTN_conversation_disable, BTN_heartRequest_disable, TXT_conversation,
           TXT_conversation_disable, TXT_heartRequest, TXT_heartRequest_disable);
}

// Opening and closing

void PopupTeamHome::PrevOpen() {
    QorPopup::PrevOpen();
    FinalButton::Declare(*BTN_heartRequest, [this] { chatTableView->RequestHeart_API(); });
    SetMainMenu(true);
}

void PopupTeamHome::PrevClose() {
    QorPopup::PrevClose();
    for (const ItemIdsData& coins : _coins) RewardShow::UpdateCounter(coins, true, false);
    const auto map = WorldMapManager::Instance();
    if (map && map->worldMapUI()) map->worldMapUI()->ShowTeamBadge();
}

void PopupTeamHome::OnAndroidBackbutton() {
    if (!chatTableView || !chatTableView->HideMacroMenu()) QorPopup::OnAndroidBackbutton();
}

void PopupTeamHome::SetMainMenu(bool resetData) {
    if (resetData) _isRankingMenuOpend = false;
    _hasTeam = TeamSystemHelper::IsValidMember() && ServerModel::Instance().my_team_info;
    OBJ_menu_has_team->SetActive(_hasTeam);
    OBJ_menu_no_team->SetActive(!_hasTeam);
    BTN_blog->gameObject->SetActive(!ExtensionMethod::IsNullOrEmpty(TeamSystemHelper::BlogUrl()));
    ShowHeader();
    ClickSideMenu(_hasTeam ? ESideMenu::teamHome : ESideMenu::join);
    if (_hasTeam && !UserFlagExtension::FIRST_TEAM_GIFT_FLAG.Has()) TakeFirstTeamGift();
}

void PopupTeamHome::LookForTeam() {
    Server::Instance().team(SimpleLoading::ShowUntil([](bool) { ShowTeam(); }), false);
}

void PopupTeamHome::ShowTeam() {
    PopupManager& popups = PopupManager::Instance();
    if (const auto home = popups.GetPopup<PopupTeamHome>()) home->SetMainMenu(true);
    const int team = TeamSystemHelper::TeamID();
    if (team == 0) return;
    if (const auto search = popups.GetPopup<PopupTeamSearch>()) search->Close();
    for (auto* event : EventHelper::EventInstances()) event->OnJoinTeam(team);
}

void PopupTeamHome::ShowHeader() {
    const auto& team = ServerModel::Instance().my_team_info;  // other popups fetch it anew while this one is open
    const bool hasEmblem = TeamSystemHelper::TeamID() > 0 && ExtensionMethod::IntValue(team->emblem) > 0;
    TeamSystemHelper::ShowSprite(IMG_emblum,
                                 TeamSystemHelper::EMBLUM_PREFIX_LARGE + (hasEmblem ? team->emblem : std::string("0")));
    BTN_emblum->interactable = hasEmblem;
    TXT_teamName->gameObject->SetActive(bool(team));
    if (team) TXT_teamName->SetText(Label::Plain(team->name));
}

static constexpr const char* GIFT = "team/reward";

// The server gives it once.
static const KeptCalls GIFTS(GIFT, [](const Json&, const KeptCalls::Answer& answer) {
    if (!answer || !ServerModel::Instance().success) return;
    const std::string due = TeamSystemHelper::Get(Statics::Instance().team, "first_join_team_reward", "1:0:500");
    UnseenRewards::Add(GIFT, UnseenRewards::PaidFor(answer.data, GIFT, due));
    const std::string now = Text::From(Numbers::ToLong(TimeManager::GetUnixTimeStampServerNow()));
    UserFlagExtension::FIRST_TEAM_GIFT_FLAG.Set(now);
});

// After the words of welcome.
static Routine Co_ShowGift(UnseenRewards::Reward gift) {
    while (PopupManager::Instance().GetPopup<PopupSimple>()) co_await NextFrame();
    using enum PopupAngelReward::EParam;
    Parameters page = PopupAngelReward::Paid(gift);
    page.Set(S_TITLE, "POPUP_TEAM_FIRST_TEAM_REWARD_TITLE");
    page.Set(S_SUB_TITLE_CONTENT, "POPUP_TEAM_FIRST_TEAM_REWARD_CONTENT");
    PopupAngelReward::Show({}, false, {page});
}

void PopupTeamHome::TakeFirstTeamGift() {
    const auto onTried = SimpleLoading::ShowUntil([](bool) {
        if (const auto gift = UnseenRewards::Of(GIFT)) PopupManager::Instance().StartRoutine(Co_ShowGift(gift));
        else KeptCalls::TellIfPutOff();
    });
    if (GIFTS.Unanswered().empty()) GIFTS.Send({}, Server::Instance().team_reward({}, true), onTried);
    else KeptCalls::SendAgain(onTried);
}

void PopupTeamHome::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    PopupManager& popups = PopupManager::Instance();
    if (BTN_close == &button) Close();
    else if (BTN_blog == &button) PopupWebView::OpenPopup(TeamSystemHelper::BlogUrl(), false, {});
    else if (BTN_teamHome == &button) ClickSideMenu(ESideMenu::teamHome);
    else if (BTN_teamInfo == &button) ClickSideMenu(ESideMenu::teamInfo);
    else if (BTN_rank == &button || BTN_rank2 == &button) ClickSideMenu(ESideMenu::ranking);
    else if (BTN_join == &button) ClickSideMenu(ESideMenu::join);
    else if (BTN_searchTeam == &button) popups.Show<PopupTeamSearch>();
    else if (BTN_createTeam == &button)
        popups.Show<PopupTeamSettings>({{PopupTeamSettings::EParam::IsTeamCreate, true}});
    else if (BTN_emblum == &button || BTN_teamSetting == &button) OpenTeamInfo();
    else if (BTN_kick == &button) ResetMembers(!_kickMode);
    else if (BTN_conversation == &button) chatTableView->ShowMacroMenu();
}

void PopupTeamHome::OpenTeamInfo() {
    const auto onClosed = WhileThere(*this, [this](const Parameters&) { ShowHeader(); });
    PopupManager::Instance().Show<PopupTeamInfo>({{PopupTeamInfo::EParam::isMyTeamInfo, true}}, onClosed);
}

// Coins for a heart

PopupAttribute::EBars PopupTeamHome::Bars() const {
    return _coins.empty() ? PopupAttribute::EBars::NO_BARS : PopupAttribute::EBars::TOP_BAR;
}

void PopupTeamHome::ShowCoins(const ItemIdsData& coins, std::function<void()> fly) {
    StartRoutine(Co_ShowCoins(coins, std::move(fly)));
}

Routine PopupTeamHome::Co_ShowCoins(ItemIdsData coins, std::function<void()> fly) {
    constexpr double UNTIL_THERE = 0.4, FLIGHT = 0.9, UNTIL_READ = 1.6;
    _coins.push_back(coins);
    RewardShow::HoldBackCounter(*this, coins);
    PopupManager& popups = PopupManager::Instance();
    popups.SetWorldMapUI(popups.topPopup());
    RaiseCounters({ECounter::Cash}, ABOVE_EFFECTS);
    co_await Seconds(UNTIL_THERE);
    fly();
    co_await Seconds(FLIGHT);
    RewardShow::UpdateCounter(coins, true, true);
    co_await Seconds(UNTIL_READ);
    _coins.erase(_coins.begin());
    if (!_coins.empty()) co_return;
    LowerCounters();
    popups.SetWorldMapUI(popups.topPopup());
}

// The pages

void PopupTeamHome::ClickSideMenu(ESideMenu menu) {
    for (const auto& old : RT_mainTable->transform->Children()) GameObject::Destroy(Ref(old->gameObject));
    for (const auto& control : RT_bottomMenu->transform->Children()) control->gameObject->SetActive(false);
    OBJ_noJoinableTeam->SetActive(false);
    TurnPage();  // its buttons lie where others were
    MarkPage(menu);
    SetNewIcons();
    switch (menu) {
        case ESideMenu::teamHome: return ShowChat();
        case ESideMenu::teamInfo: return ShowMembers();
        case ESideMenu::ranking: return ShowRanking();
        case ESideMenu::join: return ShowJoinableTeams();
    }
}

void PopupTeamHome::MarkPage(ESideMenu menu) {
    struct Tab {
        ESideMenu menu;
        const Ref<Button>& button;
        const Ref<GameObject>& mark;
    };
    for (const Tab& tab : {Tab{ESideMenu::teamHome, BTN_teamHome, IMG_teamHome_off},
                           {ESideMenu::teamInfo, BTN_teamInfo, IMG_teamInfo_off},
                           {ESideMenu::ranking, BTN_rank, IMG_rank_off},
                           {ESideMenu::ranking, BTN_rank2, IMG_rank2_off},
                           {ESideMenu::join, BTN_join, IMG_join_off}}) {
        tab.button->interactable = tab.menu != menu;
        tab.mark->SetActive(tab.menu == menu);
    }
}

void PopupTeamHome::SetNewIcons() {
    IMG_newTeamHome->SetActive(TeamSystemHelper::CheckNewIcon("home"));
    IMG_newTeamInfo->SetActive(TeamSystemHelper::CheckNewIcon("member"));
}

Ref<GameObject> PopupTeamHome::Fill(const Ref<Template>& page) { return page->Instantiate(RT_mainTable->transform); }

void PopupTeamHome::ShowMessage(const char* key) {
    TXT_noJoinableTeam->SetText(Locale(key));
    OBJ_noJoinableTeam->SetActive(true);
}

void PopupTeamHome::ShowChat() {
    chatTableView = Fill(teamChatTableView)->GetComponentInChildren<TeamChatTableView>();
    chatTableView->Init(*this);
    chatTableView->View_API(TeamChatTableView::UpdateType::First, true, false, false);
}

void PopupTeamHome::ShowMembers() {
    BTN_teamSetting->gameObject->SetActive(true);
    TXT_memberCount->gameObject->SetActive(true);
    _members = Fill(teamMemberTableView)->GetComponentInChildren<TeamHomeMemberTableView>();
    ResetMembers(false);

    // Others may have asked to join, or left, since the player came.
    const auto onAnswered = WhileThere(*this, [this, page = _members](bool isSuccess) {
        if (!isSuccess || !page) return;
        if (TeamSystemHelper::TeamID() == 0) {  // removed since the player came
            SetMainMenu(true);
            return IndicatorUI::Show(Locale("E_TEAM_NOT_A_MEMBER"));
        }
        ResetMembers(_kickMode);
        page->TurnNoticeOff();
        SetNewIcons();
    });
    Json calls = Json::Array();
    for (const auto& call : {Server::Instance().team({}, true), Server::Instance().team_notice({}, true)})
        calls.Add(call);
    Server::Instance().batch(onAnswered, calls);
}

void PopupTeamHome::ResetMembers(bool kickMode) {
    const ServerModel& player = ServerModel::Instance();
    const bool canRemove =
        player.my_team_user_info && player.my_team_user_info->IsLeader() && player.my_team_user_info_list.size() > 1;
    BTN_kick->gameObject->SetActive(canRemove);
    ShowMemberCount();
    _kickMode = kickMode;
    _members->Init(*this, _kickMode);
    _members->Refresh();
}

void PopupTeamHome::RefreshMemberInfo() {
    if (!_members) return;
    ResetMembers(false);
    TurnPage();  // the next one stands in the place of the last
    _members->TurnNoticeOff();
    SetNewIcons();
}

void PopupTeamHome::ShowMemberCount() {
    if (const auto& team = ServerModel::Instance().my_team_info)
        TXT_memberCount->SetText(Text::Format("({0}/{1})", team->member_count, team->max_count));
}

Routine PopupTeamHome::Co_LetGoOn(SimpleLoading::Hold waiting) {
    co_await Seconds(4);
    waiting.Release();
}

// A list that takes long still comes, but the player can turn the page or leave meanwhile.
PopupTeamHome::Answered PopupTeamHome::WaitForList(Answered onAnswered) {
    const auto waiting = SimpleLoading::Show();
    StartRoutine(Co_LetGoOn(waiting));
    return WhileThere(*this, [waiting, onAnswered = std::move(onAnswered)](bool isSuccess) {
        waiting.Release();
        onAnswered(isSuccess);
    });
}

// Teams are ranked while a season of the high levels is on.
void PopupTeamHome::ShowRanking() {
    constexpr const char* NO_RANKING = "POPUP_TEAM_RANKING_WAIT_FOR_CALCULATE";
    BTN_searchTeam->gameObject->SetActive(true);
    BTN_createTeam->gameObject->SetActive(!_hasTeam);
    const auto list = Fill(teamRankingTableView)->GetComponentInChildren<TeamRankingTableView>();
    const auto& schedule = Statics::Instance().permanent_event;
    if (PermanentEventExtension::GetEnableListForUI(schedule, PermanentEventExtension::HIGH_LEVEL).empty())
        return ShowMessage(NO_RANKING);
    if (_isRankingMenuOpend && !ServerModel::Instance().team_rank_info_list.empty()) return list->Reset();

    const auto onAnswered = WaitForList([this, list](bool isSuccess) {
        if (!isSuccess || !list) return;  // or the player has turned the page
        if (ServerModel::Instance().team_rank_info_list.empty()) return ShowMessage(NO_RANKING);
        _isRankingMenuOpend = true;
        list->Reset();
    });
    Server::Instance().team_rank(onAnswered, TeamSystemHelper::TeamID(), false);
}

void PopupTeamHome::ShowJoinableTeams() {
    BTN_searchTeam->gameObject->SetActive(true);
    BTN_createTeam->gameObject->SetActive(true);
    const auto list = Fill(teamJoinTableView)->GetComponentInChildren<TeamJoinTableView>();
    const auto onAnswered = WaitForList([this, list](bool isSuccess) {
        if (!isSuccess || !list) return;
        if (ServerModel::Instance().team_info_list.empty()) ShowMessage("POPUP_TEAM_NO_JOINABLE_TEAM");
        list->Reset();
    });
    Server::Instance().team_recommendTeam(onAnswered, "", false);
}

// Below the chat

static void ShowWait(const Ref<Button>& open, const Ref<GameObject>& shut, const Ref<Label>& label,
                     const std::string& text, TimeSpan wait) {
    const bool isOpen = wait <= TimeSpan();
    open->gameObject->SetActive(isOpen);
    shut->SetActive(!isOpen);
    if (!isOpen) label->SetText(text + "\n" + TimeManager::GetTimeString(Numbers::ToInt(wait.TotalSeconds())));
}

void PopupTeamHome::RefreshConversation(std::optional<DateTime> chatDelayDate) {
    const std::string text = Locale("BT_TEAM_CONVERSATION");
    const ServerModel& player = ServerModel::Instance();
    TimeSpan wait;
    if (player.my_team_user_info) wait = TeamSystemHelper::GetChatRemainedTime(*player.my_team_user_info);
    if (wait <= TimeSpan() && chatDelayDate) wait = *chatDelayDate - player.serverTime();
    TXT_conversation->SetText(text);
    ShowWait(BTN_conversation, BTN_conversation_disable, TXT_conversation_disable, text, wait);
}

void PopupTeamHome::RefreshRequestHelp() {
    const std::string text = Locale("BT_TEAM_REQUEST_HELP");
    TXT_heartRequest->SetText(text);
    ShowWait(BTN_heartRequest, BTN_heartRequest_disable, TXT_heartRequest_disable, text,
             TeamSystemHelper::GetHelpRemainedTime());
}
