#include "team/members/TeamHomeMemberCell.h"

#include "data/model/records/team/TeamUserInfo.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "team/PopupTeamHome.h"
#include "team/TeamSystemHelper.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/FinalButton.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

COMPONENT(TeamHomeMemberCell);

using ProjectExtensions::Locale;
using ServerDatas::TeamUserInfo;

void TeamHomeMemberCell::Describe(Fields& field) {
    FIELDS(field, RT_base, IMG_profile, IMG_level, IMG_leader, IMG_newIcon, IMG_help, TXT_userName, TXT_help, TXT_level,
           BTN_level, BTN_kick, BTN_approve, BTN_reject, RT_balloon_body, TXT_balloon_level, TXT_balloon_zaruzuzid,
           _balloon, _balloonCanvas, _color_bg, _color_font);
}

void TeamHomeMemberCell::Init(const ServerDatas::MyTeamUserInfo& member, PopupTeamHome& parent, bool kickMode) {
    _parent = &parent;
    user_id = member.user_id;
    userName = member.nickname;
    TeamUserInfo::SetProfile(member, IMG_profile, TXT_userName);
    IMG_leader->SetActive(member.IsLeader());
    ShowNumbers(member);

    FinalButton::Declare(*BTN_reject, [this] { Approve(false); });
    const bool isRemovable = kickMode && member.IsValidMember() && !member.IsLeader();
    BTN_kick->gameObject->SetActive(isRemovable);
    RT_base->SetSize({isRemovable ? WIDTH_BESIDE_BUTTON : WIDTH, HEIGHT});
    if (member.GetStatus() == TeamUserInfo::EStatus::waiting) ShowAs(APPLICANT);
    else ShowAs(member.IsMe() ? ME : OTHER);
}

void TeamHomeMemberCell::ShowNumbers(const ServerDatas::MyTeamUserInfo& member) {
    TXT_help->SetText(Text::From(member.help_count));
    TXT_level->SetText(Text::From(member.TotalLevel()));
    if (const auto icon = member.GetLevelIcon()) IMG_level->sprite = icon;
    TXT_balloon_level->SetText(Text::From(member.level));
    TXT_balloon_zaruzuzid->SetText(Text::From(member.r2_point));
    RT_balloon_body->SetActive(false);
    // Above the rows around it.
    _balloonCanvas->SetSortingLayer(_parent->sortingLayerName());
    _balloonCanvas->sortingOrder = _parent->sortingOrder() + 1;
}

void TeamHomeMemberCell::ShowAs(ELook look) {
    const bool isApplicant = look == APPLICANT;
    const float levelX = isApplicant ? APPLICANT_LEVEL_X : LEVEL_X;
    const auto moveTo = [](const Component& control, float x) {
        const auto place = control.GetComponent<RectTransform>();
        place->SetAnchoredPosition({x, place->AnchoredPosition().y});
    };
    moveTo(*IMG_level, levelX);
    moveTo(*TXT_level, levelX + ICON_TO_LEVEL);
    IMG_help->SetActive(!isApplicant);
    TXT_help->gameObject->SetActive(!isApplicant);
    BTN_level->gameObject->SetActive(!isApplicant);
    IMG_newIcon->SetActive(isApplicant);
    BTN_approve->gameObject->SetActive(isApplicant);
    BTN_reject->gameObject->SetActive(isApplicant);
    RT_base->GetComponent<Image>()->color = _color_bg.at(look);
    for (const auto& label : {TXT_userName, TXT_level, TXT_help}) label->color = _color_font.at(look);
}

void TeamHomeMemberCell::OnButtonEvent(Button& button) {
    if (BTN_approve == &button) Approve(true);
    else if (BTN_kick == &button) AskToRemove();
    else if (BTN_level == &button) {
        RT_balloon_body->SetActive(true);
        _balloon->Play("balloon_show");
    }
}

// Whatever the answer is, the list shows who is there now.
void TeamHomeMemberCell::Approve(bool isWelcome) {
    const auto onAnswered = SimpleLoading::ShowUntil([home = _parent](bool) {
        if (home) home->RefreshMemberInfo();
    });
    Server& server = Server::Instance();
    if (isWelcome) server.team_memberApproval(onAnswered, TeamSystemHelper::TeamID(), user_id, false);
    else server.team_memberReject(onAnswered, TeamSystemHelper::TeamID(), user_id, false);
}

void TeamHomeMemberCell::AskToRemove() {
    const std::string name = Label::Plain(ProjectExtensions::Decrypt(userName));
    const std::string question = Text::Replace(Locale("POPUP_TEAM_MEMBER_KICK_CONTENT"), "[user_name]", name);
    const auto remove = [member = user_id] {
        const auto onAnswered = SimpleLoading::ShowUntil([](bool) {
            if (const auto home = PopupManager::Instance().GetPopup<PopupTeamHome>())
                home->ClickSideMenu(PopupTeamHome::ESideMenu::teamInfo);
        });
        Server::Instance().team_memberKick(onAnswered, TeamSystemHelper::TeamID(), member, false);
    };
    SimplePopup::Confirm({.text = question, .title = "POPUP_TEAM_MEMBER_KICK_TITLE"}, remove);
}
