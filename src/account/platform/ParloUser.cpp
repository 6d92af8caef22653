/*
 * Fills the game's user record from a platform login or from an entry of the Facebook friend list.
 */
#include "account/platform/ParloUser.h"

#include "engine/values/Fields.h"

void ParloUser::Set(const QorParlo::Model::LoginInfo& loginInfo) {
    const bool isFacebook = loginInfo.GetAccountType() == QorParlo::Model::AccountType::facebook;
    // A Facebook account is known by its id there, any other by its platform number written as
    // text.
    id = isFacebook ? loginInfo.member_id : std::to_string(loginInfo.member_no);
    accessToken = loginInfo.game_access_token;
    allowedMessage = false;
    uuid = playerId = "";
    nickname = loginInfo.nickname.empty() ? "GUEST" : loginInfo.nickname;
    thumbnail = loginInfo.profile_img_url;
    countryISO = "US";
}

void ParloUser::Set(const QorParlo::Model::FacebookFriend& facebookFriend, const std::string& server_pid) {
    // Only these four fields are set; the others keep what they held before.
    server_platform_id = server_pid;
    id = facebookFriend.id;
    nickname = facebookFriend.name;
    thumbnail = facebookFriend.picture.data.url;
}

void VellicorVXP::ResponseFacebookMe::Describe(Fields& field) { FIELDS(field, name, id); }
