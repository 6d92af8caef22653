/*
 * Describes a request for hearts and reads its five helper slots. Slots tells which are filled,
 * HasMyHelp whether one of them holds the player's own id.
 */
#include "data/model/records/team/TeamHelpInfo.h"

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"
#include "data/model/ServerModel.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "engine/values/Text.h"

static const ReplyKey TEAM_HELP_INFO_SET("team_help_info_set", &QorServerModel::team_help_info_set);

namespace ServerDatas {

void TeamHelpInfo::Describe(Fields& field) {
    FIELDS(field, user_id, team_id, nickname, img_url, img_id, created, updated, slot1, slot2, slot3, slot4, slot5);
}

std::array<bool, 5> TeamHelpInfo::Slots() const {
    const auto isTaken = [](const std::string& slot) { return !ExtensionMethod::IsNullOrEmpty(slot); };
    return {isTaken(slot1), isTaken(slot2), isTaken(slot3), isTaken(slot4), isTaken(slot5)};
}

bool TeamHelpInfo::HasMyHelp() const {
    const auto& member = ServerModel::Instance().my_team_user_info;
    // Without a membership there is no id to look for.
    if (!member) return false;
    const std::string me = Text::From(member->user_id);
    for (const std::string* slot : {&slot1, &slot2, &slot3, &slot4, &slot5})
        if (slot->substr(0, slot->find(':')) == me) return true;
    return false;
}

}  // namespace ServerDatas
