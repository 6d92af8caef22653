#include "events/burrito/PrefabTeamBurritoCell.h"

#include "data/model/ServerModel.h"
#include "data/model/records/team/Burrito.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"

COMPONENT(PrefabTeamBurritoCell);

void PrefabTeamBurritoCell::Describe(Fields& field) {
    FIELDS(field, IMG_profile, IMG_plus, IMG_dimmed, IMG_leader, TXT_name, TXT_score);
}

void PrefabTeamBurritoCell::SetInfo(const ServerDatas::BurritoUserInfo& inData, bool isLastItem) {
    constexpr Color ME(0x94 / 255.0f, 1, 0x21 / 255.0f), OTHER(1, 1, 1);
    const bool isMe = inData.user_id == ServerModel::Instance().user_id() && !inData.left;
    ServerDatas::TeamUserInfo::SetPicture(IMG_profile, inData.img_id, inData.img_url);
    TXT_name->SetText(Label::Plain(inData.nickname));
    TXT_name->color = isMe ? ME : OTHER;
    TXT_score->SetText(Text::From(inData.point));
    IMG_dimmed->SetActive(inData.left);
    IMG_leader->SetActive(inData.leader == 1);
    IMG_plus->SetEnabled(!isLastItem);
}
