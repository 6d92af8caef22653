#include "team/search/TeamRankingCell.h"

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/team/TeamInfo.h"
#include "data/model/records/team/TeamRankInfo.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "team/PopupTeamInfo.h"
#include "team/TeamSystemHelper.h"

COMPONENT(TeamRankingCell);

void TeamRankingCell::Describe(Fields& field) {
    FIELDS(field, IMG_base, IMG_rank, IMG_emblum, BTN_cell, TXT_rank, TXT_teamName, TXT_memberCount, TXT_level_defualt,
           TXT_level_zaruzuzid, spr_crown, color_font, color_bg);
}

void TeamRankingCell::Init(const ServerDatas::TeamRankInfo& team) {
    const auto number = [](const std::string& text) { return ExtensionMethod::IsNullOrEmpty(text) ? "0" : text; };
    team_id = ExtensionMethod::IntValue(team.id);
    TXT_teamName->SetText(Label::Plain(team.name));
    TXT_memberCount->SetText(Text::Format("({0}/{1})", team.member_count, team.max_count));
    TXT_level_defualt->SetText(number(team.level));
    TXT_level_zaruzuzid->SetText(number(team.r2_point));
    TeamSystemHelper::ShowSprite(IMG_emblum, TeamSystemHelper::EMBLUM_PREFIX_SMALL + team.emblem);
    ShowRank(team.rank);
    const auto& me = ServerModel::Instance().my_team_user_info;
    Paint(TeamSystemHelper::IsValidMember() && me->team_id == team_id);
}

void TeamRankingCell::ShowRank(const std::string& rank) {
    const int place = ExtensionMethod::IntValue(rank);
    const bool hasCrown = place >= 1 && place <= int(spr_crown.size());
    IMG_rank->gameObject->SetActive(hasCrown);
    TXT_rank->gameObject->SetActive(!hasCrown);
    if (hasCrown) IMG_rank->sprite = spr_crown[size_t(place - 1)];
    else TXT_rank->SetText(place <= LAST_SHOWN_RANK ? rank : "-");
}

void TeamRankingCell::Paint(bool isMyTeam) {
    for (const auto& label : {TXT_teamName, TXT_rank, TXT_memberCount, TXT_level_defualt, TXT_level_zaruzuzid})
        label->color = color_font.at(isMyTeam);
    IMG_base->color = color_bg.at(isMyTeam);
}

void TeamRankingCell::OnButtonEvent(Button& button) {
    if (BTN_cell == &button) PopupTeamInfo::OpenTeam(team_id, PopupTeamInfo::IsMyTeam(team_id));
}
