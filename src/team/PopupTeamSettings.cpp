#include "team/PopupTeamSettings.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/StageInfo.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/team/TeamInfo.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "data/statics/Statics.h"
#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Label.h"
#include "engine/interface/Pointer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "locale/words/BadWordFilterWrapper.h"
#include "server/DecideByState.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "shop/PopupCashShopV2.h"
#include "team/PopupTeamHome.h"
#include "team/PopupTeamUserProfile.h"
#include "team/TeamEmblumCell.h"
#include "team/TeamSystemHelper.h"
#include "ui/IndicatorUI.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"
#include "ui/widgets/ClickPressed.h"
#include "ui/widgets/UiHelper.h"

COMPONENT(PopupTeamSettings);

using ProjectExtensions::Locale;

void PopupTeamSettings::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, IF_teamName, IF_introduce, BTN_teamName, BTN_inputIntroduce, IMG_emblum, BTN_selectEmblum,
           BTN_cancelEmblum, OBJ_selectEmblum, OBJ_EmblumIconCell, RT_emblum_layout, BTN_public, BTN_nonPublic,
           IMG_check_public, IMG_check_nonPublic, TXT_level, BTN_level_down_10, BTN_level_down, BTN_level_up,
           BTN_level_up_10, TXT_title, TXT_price, OBJ_purse, BTN_createTeam, BTN_confirm, BTN_close);
}

// Opening

void PopupTeamSettings::PrevOpen() {
    QorPopup::PrevOpen();
    const auto& road = ServerModel::Instance().stage_info;
    min_level = TeamSystemHelper::Get(Statics::Instance().team, TeamSystemHelper::TEAM_JOIN_MIN_LEVEL, 40);
    max_level = road ? road->GetTotalStage() : min_level;
    isTeamCreate = GetParam<bool>(EParam::IsTeamCreate);
    WireLevelButtons();
    SetLabels();
    if (isTeamCreate) ShowNewTeam();
    else ShowMyTeam();
    ShowLevel();
    SetEmblums(true);
}

void PopupTeamSettings::WireLevelButtons() {
    for (const auto& button : {BTN_level_down, BTN_level_down_10})
        button->GetComponent<ClickPressed>()->OnPointDown = [this](int count) { LevelDown(count); };
    for (const auto& button : {BTN_level_up, BTN_level_up_10})
        button->GetComponent<ClickPressed>()->OnPointUp = [this](int count) { LevelUp(count); };
}

void PopupTeamSettings::SetLabels() {
    TXT_title->SetText(Locale(isTeamCreate ? "POPUP_TEAM_CREATE_TITLE" : "POPUP_TEAM_SETTING_TITLE"));
    BTN_createTeam->gameObject->SetActive(isTeamCreate);
    BTN_confirm->gameObject->SetActive(!isTeamCreate);
    BTN_teamName->gameObject->SetActive(isTeamCreate);
    IF_teamName->interactable = isTeamCreate;
}

void PopupTeamSettings::ShowNewTeam() {
    TXT_price->SetText(Text::Format("{0:N0}", Price()));
    OBJ_purse->SetActive(true);  // the map's counters are away
    cur_level = min_level;
    SetPublic(true);
}

void PopupTeamSettings::ShowMyTeam() {
    const auto& team = ServerModel::Instance().my_team_info;
    if (!team) return;
    IF_teamName->SetText(team->name);
    IF_introduce->SetText(team->intro);
    cur_level = ExtensionMethod::IntValue(team->min_level);
    cur_emblum = ExtensionMethod::IntValue(team->emblem);
    SetPublic(team->IsPublic());
}

// The choices

void PopupTeamSettings::SetPublic(bool isOn) {
    isPublic = isOn;
    IMG_check_public->SetActive(isOn);
    IMG_check_nonPublic->SetActive(!isOn);
    BTN_public->interactable = !isOn;
    BTN_nonPublic->interactable = isOn;
}

void PopupTeamSettings::LevelUp(int count) {
    cur_level = std::min(max_level, cur_level + count);
    ShowLevel();
}

void PopupTeamSettings::LevelDown(int count) {
    cur_level = std::max(min_level, cur_level - count);
    ShowLevel();
}

void PopupTeamSettings::ShowLevel() {
    TXT_level->SetText(Text::From(cur_level));
    for (const auto& button : {BTN_level_down, BTN_level_down_10}) UiHelper::SetOpen(*button, cur_level > min_level);
    for (const auto& button : {BTN_level_up, BTN_level_up_10}) UiHelper::SetOpen(*button, cur_level < max_level);
}

void PopupTeamSettings::SetEmblums(bool isInit) {
    if (isInit) {
        SetEmblum(cur_emblum);
        emblumList = {OBJ_EmblumIconCell->GetComponent<TeamEmblumCell>()};
        while (std::ssize(emblumList) < EMBLEMS)
            emblumList.push_back(
                GameObject::Clone(*OBJ_EmblumIconCell, RT_emblum_layout->transform)->GetComponent<TeamEmblumCell>());
    }
    for (int emblem = 1; const auto& cell : emblumList) {
        cell->OnDelegate = [this](int index) { SetEmblum(index); };
        cell->Init(emblem, emblem == cur_emblum);
        ++emblem;
    }
}

void PopupTeamSettings::OnAndroidBackbutton() {
    if (OBJ_selectEmblum->IsActiveSelf()) OBJ_selectEmblum->SetActive(false);
    else QorPopup::OnAndroidBackbutton();
}

void PopupTeamSettings::SetEmblum(int index) {
    cur_emblum = index;
    OBJ_selectEmblum->SetActive(false);
    TeamSystemHelper::ShowSprite(IMG_emblum, TeamSystemHelper::EMBLUM_PREFIX_SMALL + Text::From(index));
}

// What was typed stays, so that it can be mended.
void PopupTeamSettings::OnInputFieldEnd(InputField& field) {
    QorPopup::OnInputFieldEnd(field);
    if (!ExtensionMethod::IsNullOrEmpty(field.GetText())) IsFit(field);
}

// A toast says what is wrong.
bool PopupTeamSettings::IsFit(const InputField& field) const {
    BadWordFilterWrapper& words = BadWordFilterWrapper::Instance();
    return BadWordFilterWrapper::CheckStatus::OK ==
           (IF_introduce == &field ? words.CheckContentText(field.GetText()) : words.CheckNameText(field.GetText()));
}

void PopupTeamSettings::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button) Close();
    else if (BTN_confirm == &button) SaveSettings();
    else if (BTN_createTeam == &button) CreateTeam();
    else if (BTN_teamName == &button) Pointers::Select(IF_teamName->gameObject);
    else if (BTN_inputIntroduce == &button) Pointers::Select(IF_introduce->gameObject);
    else if (BTN_public == &button) SetPublic(true);
    else if (BTN_nonPublic == &button) SetPublic(false);
    else if (BTN_cancelEmblum == &button) OBJ_selectEmblum->SetActive(false);
    else if (BTN_selectEmblum == &button) {
        SetEmblums(false);
        OBJ_selectEmblum->SetActive(true);
    }
}

void PopupTeamSettings::SaveSettings() {
    const ServerModel& player = ServerModel::Instance();
    if (!player.my_team_info || !player.my_team_user_info || !player.my_team_user_info->IsLeader()) return Close();
    if (!IF_introduce->GetText().empty() && !IsFit(*IF_introduce)) return;
    const auto onAnswered = SimpleLoading::ShowUntil(WhileThere(*this, [this](bool) { Close(); }));
    Server::Instance().team_changeTeamInfo(onAnswered, player.my_team_info->id, cur_emblum, isPublic ? 1 : 0, cur_level,
                                           IF_introduce->GetText(), false);
}

// Founding

int PopupTeamSettings::Price() {
    return TeamSystemHelper::Get(Statics::Instance().team, TeamSystemHelper::MAKE_TEAM_PRICE, 1000);
}

void PopupTeamSettings::CreateTeam() {
    const auto& purse = ServerModel::Instance().user_attr;
    if (!purse || purse->cash < Price()) {
        const auto goShopping = [self = Ref(this)] {
            PopupCashShopV2::ReservePopup(true, {}, {}, nullptr);
            if (self) self->Close();
        };
        return SimplePopup::Alert("POPUP_TEAM_CANT_CREATE_TEAM_BY_CASH", goShopping);
    }
    if (ExtensionMethod::IsNullOrEmpty(IF_teamName->GetText()))
        return IndicatorUI::Show(IndicatorText::INDICATOR_TEAM_NEED_TEAM_NAME);
    if (ExtensionMethod::IsNullOrEmpty(IF_introduce->GetText()))
        return IndicatorUI::Show(IndicatorText::INDICATOR_TEAM_NEED_TEAM_INTRODUCE);
    if (IsFit(*IF_teamName) && IsFit(*IF_introduce)) CheckName();
}

void PopupTeamSettings::CheckName() {
    const auto onAnswered = SimpleLoading::ShowUntil(WhileThere(*this, [this](bool isSuccess) {
        if (!isSuccess) return;
        if (ServerModel::Instance().can_use) AskForProfile();
        else IndicatorUI::Show(IndicatorText::INDICATOR_TEAM_ALREADY_TEAMNAME);
    }));
    Server::Instance().team_checkName(onAnswered, IF_teamName->GetText(), false);
}

void PopupTeamSettings::AskForProfile() {
    PopupTeamUserProfile::Ask(WhileThere(
        *this, [this](const std::string& nickname, bool showsPicture) { SendTeam(nickname, showsPicture); }));
}

void PopupTeamSettings::SendTeam(const std::string& nickname, bool showsPicture) {
    const auto onAnswered = SimpleLoading::ShowUntil([self = Ref(this)](bool isSuccess) {
        if (self) self->Close();
        const auto home = PopupManager::Instance().GetPopup<PopupTeamHome>();
        if (isSuccess) {
            if (home) home->SetMainMenu(true);
        } else if (ServerModel::Instance().error && ServerFailure::IsAnswerLost()) {
            if (home) home->Close();  // nobody knows yet whether there is a team; the map's button will ask
            ServerFailure::Alert();
        } else {
            Log::Error("The team could not be founded");
            IndicatorUI::Show(IndicatorText::INDICATOR_TEAM_FAIL_CREATE_TEAM);
            PopupTeamHome::LookForTeam();
        }
    });
    Server& server = Server::Instance();
    const auto hasTeam = [] { return TeamSystemHelper::TeamID() > 0; };
    const auto onMade = DecideByState({server.team({}, true), server.userAttr({}, true)}, hasTeam, onAnswered);
    server.team_makeTeam(onMade, IF_teamName->GetText(), cur_emblum, isPublic ? 1 : 0, cur_level,
                         IF_introduce->GetText(), nickname, showsPicture ? 1 : 0, false);
}
