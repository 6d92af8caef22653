#include "team/search/TeamJoinCell.h"

#include "data/model/records/team/TeamInfo.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "team/PopupTeamInfo.h"
#include "team/TeamSystemHelper.h"

COMPONENT(TeamJoinCell);

void TeamJoinCell::Describe(Fields& field) {
    FIELDS(field, IMG_emblum, IMG_recommand_badge, BTN_join, TXT_teamName, TXT_memberCount);
}

void TeamJoinCell::Init(const ServerDatas::TeamInfo& team, int index) {
    team_id = team.id;
    TXT_teamName->SetText(Label::Plain(team.name));
    TXT_memberCount->SetText(Text::Format("{0}/{1}", team.member_count, team.max_count));
    TeamSystemHelper::ShowSprite(IMG_emblum, TeamSystemHelper::EMBLUM_PREFIX_SMALL + team.emblem);
    IMG_recommand_badge->SetActive(index < RECOMMENDED);
}

void TeamJoinCell::OnButtonEvent(Button& button) {
    if (BTN_join == &button) PopupTeamInfo::OpenTeam(team_id, false);
}
