#include <algorithm>
#include <cstdlib>

#include "account/QorParloSDK.h"
#include "account/QorVXP.h"
#include "account/SNS.h"
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "core/platform/NetworkHelper.h"
#include "core/platform/QORCommon.h"
#include "core/platform/QorBuildSettings.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserInfo.h"
#include "engine/files/Files.h"
#include "engine/platform/Device.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"
#include "server/LoginUnderWay.h"
#include "server/Server.h"
#include "server/offline/OfflineValidationDataManager.h"

// None of these calls names a user: it is their reply that tells the user's id

static Server::MaybeText KnownPlayerId() {
    const std::string id = QorVXP::SERVER_PID();
    return ExtensionMethod::IsNullOrEmpty(id) ? Server::MaybeText() : id;
}

static std::string DeviceName() { return Device::Model() + "_" + Device::OperatingSystem(); }

// 0 without a network, 1 through the carrier, 2 through a local one.
static int Reachability() {
    if (!NetworkHelper::IsOnline()) return 0;
    return Device::NetworkStatus() == "MOBILE" ? 1 : 2;
}

static void EndMove() {
    const std::string file = LoginUnderWay::MoveOf(QorVXP::SERVER_PID());
    const auto account = Files::Read(file);
    if (!account) return;
    ServerDatas::UserInfo before;
    FromJson(Json::Parse(*account), before);
    const auto now = ServerModel::Instance().user_info;
    const bool isHere = now && now->device_id == QORCommon::DeviceUniqueIdentifier();
    const bool isOutdated = !before.log_fits;  // the version before has kept such a log until the answer
    if (now && now->id == before.id && (isHere || isOutdated))
        OfflineValidationDataManager::Instance().MoveHere(before);
    Files::Remove(file);
}

void Server::init(Callback onAnswered, MaybeText localSavedVersion, Flag reinit) {
    ServerModel::Instance().registered = false;
    const auto callback = [onAnswered = std::move(onAnswered)](bool isLoggedIn) {
        if (isLoggedIn) EndMove();
        if (onAnswered) onAnswered(isLoggedIn);
    };

    const std::string player = QorVXP::SERVER_PID();
    const bool isBoot = std::ranges::find(_loginedPlatformId, player) == _loginedPlatformId.end();
    if (isBoot) _loginedPlatformId.push_back(player);

    const std::int64_t member = QorParloSDK::MEMBER_NO();
    const int zone = QorVXP::GLOBAL_TIME_OFFSET();
    const char* textures = QORCommon::IsSDMode() ? "SD" : "HD";
    Send(callback, reinit.value ? Method::INIT_RE : Method::INIT,
         {{V_S, localSavedVersion.text.value_or(Json::Object().Set("0", 0).Write())},
          {V_A, QorBuildSettings::CLIENT_VERSION()},
          {PLATFORM_ID, KnownPlayerId()},
          {UUID, member > 0 ? Text::From(member) : MaybeText()},
          {COUNTRY, QorVXP::VX_COUNTRY_ISO()},
          {OS, QORCommon::serverOsKey},
          {DEVICE_ID, QORCommon::DeviceUniqueIdentifier()},
          {DEVICE_NAME, Text::Format("{0}[{1}][{2}]", DeviceName(), Reachability(), textures)},
          {LANG, GameConfig::GetUserLanguageString()},
          {PUSH_AGREE, Flag(true)},
          {TZ_OFFSET, Text::Format("{0}{1:00}:00", zone < 0 ? "-" : "+", std::abs(zone))},
          {BOOT, Flag(isBoot)},
          {CA, QORCommon::marketKey()}},
         false);
}

// Once the player has moved, the server takes this device for up to date, whether or not its answer arrives. So an
// outdated log goes before the request.
void Server::init_re(Callback callback) {
    if (const auto before = ServerModel::Instance().user_info) {
        if (!before->log_fits) OfflineValidationDataManager::Instance().MoveHere(*before);
        Files::Write(LoginUnderWay::MoveOf(QorVXP::SERVER_PID()), ToJson(*before).Write(), Files::EWrite::FOR_GOOD);
    }
    const auto onAnswered = [callback = std::move(callback)](bool isMoved) {
        if (isMoved) EndMove();
        if (callback) callback(isMoved);
    };
    QORServer::init_re(onAnswered, KnownPlayerId(), QORCommon::DeviceUniqueIdentifier(), QORCommon::serverOsKey, {},
                       false);
}

void Server::init_session(Callback callback) {
    Send(std::move(callback), Method::INIT_SESSION,
         {{V_A, QorBuildSettings::CLIENT_VERSION()},
          {PLATFORM_ID, QorVXP::SERVER_PID()},
          {OS, QORCommon::serverOsKey},
          {DEVICE_ID, QORCommon::DeviceUniqueIdentifier()}},
         false);
}

void Server::register_(Callback callback) {
    const std::string player = QorVXP::SERVER_PID();
    const SNS::User* me = SNS::me();
    QORServer::register_(std::move(callback), player.empty() ? MaybeText() : player, QORCommon::serverOsKey,
                         QORCommon::DeviceUniqueIdentifier(), DeviceName(), QORCommon::marketKey(),
                         GameConfig::GetUserLanguageString(), me ? me->countryISO : "", {}, false);
}
