#include "team/members/TeamInfoMemberCell.h"

#include "data/model/records/team/TeamUserInfo.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"

COMPONENT(TeamInfoMemberCell);

void TeamInfoMemberCell::Describe(Fields& field) {
    FIELDS(field, IMG_profile, IMG_level, IMG_leader_flag, TXT_userName, TXT_level, TXT_help);
}

void TeamInfoMemberCell::Init(const ServerDatas::TeamUserInfo& member) {
    ServerDatas::TeamUserInfo::SetProfile(member, IMG_profile, TXT_userName);
    IMG_leader_flag->SetActive(member.IsLeader());
    if (const auto icon = member.GetLevelIcon()) IMG_level->sprite = icon;
    TXT_level->SetText(Text::From(member.TotalLevel()));
    TXT_help->SetText(Text::From(member.help_count));
}
