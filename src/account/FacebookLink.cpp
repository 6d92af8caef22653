// What QorVXP does for a player who has signed in with Facebook.

#include "account/QorVXP.h"
#include "data/model/ServerModel.h"
#include "data/model/records/account/VxpPlatform.h"
#include "engine/Log.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Text.h"
#include "server/Server.h"

// A Facebook account is linked twice, by its member number and by its Facebook id. With one link the second is added.
void QorVXP::LinkFacebookId(std::function<void()> callback) {
    const auto onListed = [callback = std::move(callback)](bool) {
        int links = 0;
        for (const auto& link : ServerModel::Instance().vxp_platform_list) {
            if (!link) continue;
            Log::Info("QorVXP::LinkFacebookId()->vxpPlatform:" + link->platform);
            if (link->platform == NameOf(Platform::FACEBOOK)) ++links;
        }
        Log::Info(
            Text::Format("QorVXP::LinkFacebookId()->FACEBOOK_ID : {0}, SERVER_PID : {1}", FACEBOOK_ID(), SERVER_PID()));
        if (links != 1 || FACEBOOK_ID().empty()) return callback();
        Server::Instance().vxp_platform([callback](bool) { callback(); }, "FACEBOOK", FACEBOOK_ID(), VX_COUNTRY_ISO(),
                                        SERVER_PID(), false);
    };
    Server::Instance().vxp_platform_list(onListed, SERVER_PID(), "", false);
}

void QorVXP::ClearFacebookInfo() {
    FACEBOOK_ACCESS_TOKEN.clear();
    SetIsFacebookConnected(false);
    _facebookFriendsList.Clear();
}

// Not built: asking the social graph for the player's profile
Routine QorVXP::Co_RefreshFacebookInfo() {
    MessageBroker::Publish(Message{EMessageType::AFTER_REFRESHING_FACEBOOK_INFO});
    IS_FINISHED_REFRESH_FACEBOOK_INFO = true;
    co_return;
}

// Not built: the player's Facebook friends
void QorVXP::GetFacebookFriendsList(CALLBACK_FACEBOOK_CONNECT callback, const std::optional<std::string>&) {
    if (callback) callback(false, _facebookFriendsList);
}
