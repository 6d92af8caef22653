#include "team/search/TeamSearchCell.h"

#include "data/model/records/team/TeamInfo.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "team/PopupTeamInfo.h"
#include "team/TeamSystemHelper.h"

COMPONENT(TeamSearchCell);

void TeamSearchCell::Describe(Fields& field) {
    FIELDS(field, IMG_emblum, BTN_base, TXT_teamName, TXT_memberCount, TXT_level_defualt, TXT_level_zaruzuzid);
}

void TeamSearchCell::Init(const ServerDatas::TeamInfo& team) {
    team_id = team.id;
    TXT_teamName->SetText(Label::Plain(team.name));
    TXT_memberCount->SetText(Text::Format("({0}/{1})", team.member_count, team.max_count));
    TXT_level_defualt->SetText(team.level);
    TXT_level_zaruzuzid->SetText(team.r2_point);
    TeamSystemHelper::ShowSprite(IMG_emblum, TeamSystemHelper::EMBLUM_PREFIX_SMALL + team.emblem);
}

void TeamSearchCell::OnButtonEvent(Button& button) {
    if (BTN_base == &button) PopupTeamInfo::OpenTeam(team_id, PopupTeamInfo::IsMyTeam(team_id));
}
