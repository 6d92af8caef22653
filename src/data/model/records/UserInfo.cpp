/*
 * Lists the account's fields for JSON and picks the name to show for the player.
 */
#include "data/model/records/UserInfo.h"

#include "account/QorVXP.h"
#include "account/SNS.h"
#include "core/ExtensionMethod.h"
#include "data/AskEvents.h"
#include "data/model/ReplyKey.h"

static const ReplyKey USER_INFO("user_info", &QorServerModel::user_info);

void ServerDatas::UserInfo::Describe(Fields& field) {
    FIELDS(field, platform_id, id, device_id, status, created, updated, player_id, log_idx, log_fits);
}

// A guest gets the default name even when a Facebook name is there, and so does anyone whose
// Facebook name is empty.
std::string ServerDatas::UserInfo::GetNickname() {
    const std::string name = QorVXP::FACEBOOK_NAME();
    return SNS::isGuest() || ExtensionMethod::IsNullOrEmpty(name) ? AskEvents::DefaultPlayerName() : name;
}
