#pragma once

#include "account/SNS.h"
#include "account/platform/Result.h"

// The player as the publishing platform knows them, or one of their Facebook friends.
struct ParloUser : SNS::User {
    std::string server_platform_id;  // of a friend: their player id at the game server

    void Set(const QorParlo::Model::LoginInfo& loginInfo);  // QorVXP keeps what is of a Facebook account
    void Set(const QorParlo::Model::FacebookFriend& facebookFriend, const std::string& server_pid);
    void SetFacebookInfo(const std::string& name) { nickname = name; }
};

namespace VellicorVXP {

// What the social graph says of the Facebook account that has signed in.
struct ResponseFacebookMe {
    std::string name, id;

    void Describe(Fields& field);
};

}  // namespace VellicorVXP
