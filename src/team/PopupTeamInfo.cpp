#include "team/PopupTeamInfo.h"

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/StageInfo.h"
#include "data/model/records/team/TeamInfo.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "data/statics/Statics.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "locale/ProjectExtensions.h"
#include "server/DecideByState.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "team/PopupTeamHome.h"
#include "team/PopupTeamSettings.h"
#include "team/PopupTeamUserProfile.h"
#include "team/TeamSystemHelper.h"
#include "team/members/TeamInfoMemberTableView.h"
#include "team/search/PopupTeamSearch.h"
#include "ui/BalancedLines.h"
#include "ui/IndicatorUI.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

COMPONENT(PopupTeamInfo);

using ProjectExtensions::Locale;

void PopupTeamInfo::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_team_info_header, OBJ_member_list, IMG_locked, _memberTableView, IMG_emblum, TXT_member_list,
           TXT_team_name, TXT_team_intro, TXT_public, TXT_level, TXT_total_help, TXT_score, TXT_score_icy, BTN_close,
           BTN_confirm, BTN_join, BTN_setting, BTN_exit, RT_bg, RT_team_info, RT_intro);
}

// Opening

void PopupTeamInfo::OpenTeam(int teamId, bool isMyTeam) {
    const auto onAnswered = SimpleLoading::ShowUntil([isMyTeam](bool isSuccess) {
        if (!isSuccess) return;  // the record is still that of another team
        if (!ServerModel::Instance().team_info)
            return IndicatorUI::Show(IndicatorText::INDICATOR_TEAM_DELETED_TEAM_INFO);
        PopupManager::Instance().Show<PopupTeamInfo>({{EParam::isMyTeamInfo, isMyTeam}});
    });
    Server::Instance().team_team(onAnswered, teamId, false);
}

bool PopupTeamInfo::IsMyTeam(int teamId) {
    const auto& team = ServerModel::Instance().my_team_info;
    return team && team->id == teamId;
}

const ServerDatas::TeamInfo* PopupTeamInfo::Shown() const {
    const ServerModel& player = ServerModel::Instance();
    return _isMyTeamInfo ? player.my_team_info.get() : player.team_info.get();
}

// A member sees their own team on a narrow card, since its home lists the members already.
void PopupTeamInfo::PrevOpen() {
    QorPopup::PrevOpen();
    _isMyTeamInfo = GetParam<bool>(EParam::isMyTeamInfo);
    for (const auto& button : {BTN_confirm, BTN_join, BTN_exit, BTN_setting}) button->gameObject->SetActive(false);
    if (!TeamSystemHelper::IsValidMember()) ShowButton(BTN_join, 0);
    else if (_isMyTeamInfo) ShowNarrow();
    else ShowButton(BTN_confirm, 0);
    _memberTableView->FixScroll();
    ResetTeamInfo();
}

void PopupTeamInfo::PostOpen() {
    QorPopup::PostOpen();
    _memberTableView->UnfixScroll();
}

void PopupTeamInfo::ShowNarrow() {
    OBJ_team_info_header->SetActive(false);
    OBJ_member_list->SetActive(false);
    RT_bg->SetSize({542, 558});
    RT_team_info->SetSize({482, 394});
    RT_intro->SetSize({456, 162});
    const bool isLeader = ServerModel::Instance().my_team_user_info->IsLeader();
    if (isLeader) ShowButton(BTN_setting, 150);
    ShowButton(BTN_exit, isLeader ? -150 : 0);
}

void PopupTeamInfo::ShowButton(const Ref<Button>& button, float x) {
    constexpr float Y = -214;
    button->gameObject->SetActive(true);
    button->GetComponent<RectTransform>()->SetAnchoredPosition({x, Y});
}

void PopupTeamInfo::ResetTeamInfo() {
    const auto* team = Shown();
    if (!team) return;
    TeamSystemHelper::ShowSprite(IMG_emblum, TeamSystemHelper::EMBLUM_PREFIX_SMALL + team->emblem);
    IMG_locked->SetActive(!team->IsPublic());
    TXT_team_name->SetText(Label::Plain(team->name));
    SetBalancedText(*TXT_team_intro, Label::Plain(team->intro));
    TXT_public->SetText(team->PublicToString());
    TXT_level->SetText(team->min_level);
    TXT_total_help->SetText(Text::From(team->help_count));
    TXT_score->SetText(team->level);
    TXT_score_icy->SetText(team->r2_point);
    TXT_member_list->SetText(
        Text::Format("{0} ({1}/{2})", Locale("LABEL_TEAM_MEMBER_LIST"), team->member_count, team->max_count));
    if (!OBJ_member_list->IsActiveSelf()) return;
    _memberTableView->Init();
    _memberTableView->Refresh();
}

void PopupTeamInfo::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button || BTN_confirm == &button) Close();
    else if (BTN_join == &button) Join();
    else if (BTN_exit == &button) AskToLeave();
    else if (BTN_setting == &button) OpenSettings();
}

void PopupTeamInfo::OpenSettings() {
    const auto onClosed = WhileThere(*this, [this](const Parameters&) { ResetTeamInfo(); });
    PopupManager::Instance().Show<PopupTeamSettings>({{PopupTeamSettings::EParam::IsTeamCreate, false}}, onClosed);
}

static void RebuildTeamHome() {
    if (const auto home = PopupManager::Instance().GetPopup<PopupTeamHome>()) home->SetMainMenu(true);
}

// Joining

void PopupTeamInfo::Join() {
    using EStatus = ServerDatas::TeamUserInfo::EStatus;
    const auto refuse = [](const std::string& reason) {
        SimplePopup::Alert(reason, {}, "POPUP_TEAM_CAN_NOT_JOIN_TITLE");
    };
    const ServerModel& player = ServerModel::Instance();
    const auto& me = player.my_team_user_info;
    const auto* team = Shown();
    if (!team) return Close();
    const bool isWaiting = me && me->GetStatus() == EStatus::waiting;
    if (isWaiting && me->team_id == team->id) return LookForAnswer();  // they may be the last whom it had room for

    const int level = player.stage_info ? player.stage_info->GetTotalStage() : 0;
    const int room = TeamSystemHelper::Get(Statics::Instance().team, TeamSystemHelper::MAX_TEAM_MEMBER, 20);
    if (level < ExtensionMethod::IntValue(team->min_level)) return refuse("POPUP_TEAM_CAN_NOT_JOIN_BY_LEVEL");
    if (ExtensionMethod::IntValue(team->member_count) >= room) return refuse("POPUP_TEAM_CAN_NOT_JOIN_BY_MEMBER_COUNT");
    if (me && me->GetStatus() == EStatus::none && !me->IsJoinable())
        return refuse(Text::Replace(Locale("POPUP_TEAM_CAN_NOT_JOIN_CONTENT"), "[remain_time]", me->remainTime()));
    if (!isWaiting) return SetProfileAndJoinTeam();

    const auto joinAnyway = WhileThere(*this, [this] { SetProfileAndJoinTeam(); });
    SimplePopup::Confirm({.text = "POPUP_TEAM_JOIN_OTHER_TEAM_PROCESSING"}, joinAnyway);
}

// The leader may have decided since the player asked.
void PopupTeamInfo::LookForAnswer() {
    const auto onAnswered = SimpleLoading::ShowUntil(WhileThere(*this, [this](bool isSuccess) {
        if (!isSuccess) return;
        const auto& me = ServerModel::Instance().my_team_user_info;
        const auto* team = Shown();
        const bool waits = me && me->GetStatus() == ServerDatas::TeamUserInfo::EStatus::waiting;
        if (waits && team && me->team_id == team->id)  // and has asked no other on another device
            return SimplePopup::Alert("POPUP_TEAM_JOIN_NON_PUBLIC_DONE");
        if (TeamSystemHelper::TeamID() == 0) return Join();
        PopupTeamHome::ShowTeam();
        Close();
    }));
    Server::Instance().team(onAnswered, false);
}

void PopupTeamInfo::SetProfileAndJoinTeam() {
    PopupTeamUserProfile::Ask(WhileThere(
        *this, [this](const std::string& nickname, bool showsPicture) { SendJoin(nickname, showsPicture); }));
}

void PopupTeamInfo::SendJoin(const std::string& nickname, bool showsPicture) {
    const auto* team = Shown();
    if (!team) return Close();
    const auto onAnswered =
        SimpleLoading::ShowUntil([self = Ref(this), id = team->id, isPublic = team->IsPublic()](bool isSuccess) {
            if (isSuccess || ServerFailure::IsAnswerLost()) RebuildTeamHome();
            else PopupTeamHome::LookForTeam();
            if (self) self->Close();
            if (!isSuccess) return;
            if (const auto search = PopupManager::Instance().GetPopup<PopupTeamSearch>()) search->Close();
            SimplePopup::Alert(isPublic ? "POPUP_TEAM_JOIN_PUBLIC_DONE" : "POPUP_TEAM_JOIN_NON_PUBLIC_DONE");
            if (!isPublic) return;
            for (auto* event : EventHelper::EventInstances()) event->OnJoinTeam(id);
        });
    Server& server = Server::Instance();
    const auto isKnown = [id = team->id] {  // as a member, or as one who waits
        const auto& me = ServerModel::Instance().my_team_user_info;
        return me && me->team_id == id && me->GetStatus() != ServerDatas::TeamUserInfo::EStatus::none;
    };
    server.team_joinTeam(DecideByState({server.team({}, true)}, isKnown, onAnswered), team->id, nickname,
                         showsPicture ? 1 : 0, false);
}

// Leaving

// Neighbours don't keep up a team that a player has founded, and the others may have left since the card was opened.
void PopupTeamInfo::AskToLeave() {
    const auto ask = WhileThere(*this, [this](bool isSuccess) {
        if (!isSuccess) return;
        const auto& team = ServerModel::Instance().my_team_info;
        const bool isAlone = team && team->player_count == 1;
        const auto leave = WhileThere(*this, [this] { Leave(); });
        SimplePopup::Confirm({.text = isAlone ? "POPUP_TEAM_WITHDRAW_CONTENT_SOLO" : "POPUP_TEAM_WITHDRAW_CONTENT",
                              .title = "POPUP_TEAM_WITHDRAW_TITLE"},
                             leave);
    });
    Server::Instance().team(SimpleLoading::ShowUntil(ask), false);
}

void PopupTeamInfo::Leave() {
    const auto onAnswered = SimpleLoading::ShowUntil([self = Ref(this)](bool isSuccess) {
        if (!isSuccess) return;  // still a member
        ServerModel::Instance().my_team_info = nullptr;
        RebuildTeamHome();
        for (auto* event : EventHelper::EventInstances()) event->OnLeaveTeam();
        if (self) self->Close();
    });
    Server& server = Server::Instance();
    const auto hasLeft = [] { return TeamSystemHelper::TeamID() == 0; };
    server.team_withdrawTeam(DecideByState({server.team({}, true)}, hasLeft, onAnswered), TeamSystemHelper::TeamID(),
                             false);
}
