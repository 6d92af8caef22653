#include "account/platform/StandAlone.h"

#include "engine/files/Crypto.h"

StandAlone::StandAlone(const std::string& id) { me = std::make_shared<StandaloneUser>(id); }

void StandAlone::Logout() {
    status = SNS::EStatus::LOGOUT;
    OnLogout.Raise({});
}

void StandAlone::SendInviteMessage(SentCallback callback, const SNS::User*, const std::string&, const Parameters&) {
    if (callback) callback(true, 0, "");
}

void StandAlone::SendGameMessage(SentCallback callback, const SNS::User*, const std::string&, const Parameters&) {
    if (callback) callback(true, 0, "");
}

StandaloneUser::StandaloneUser(const std::string& deviceId) {
    id = deviceId;
    playerId = std::to_string(Crypto::Crc32(id));
    nickname = "PC" + playerId;
    countryISO = "US";
    carrier = "STD";
}
