/*
 * Keeps one provider and the platform chosen for it in a single shared record, which the static
 * accessors read. SetPlatform fills that record and has to run before anybody uses the provider.
 * The rest prepares user data: names are shortened for display, and profiles are read from JSON.
 */
#include "account/SNS.h"

#include <cstdlib>

#include "account/platform/SNSParlo.h"
#include "account/platform/StandAlone.h"
#include "core/ExtensionMethod.h"
#include "core/platform/QORCommon.h"
#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"

namespace {

struct ChosenProvider {
    SNS::EPlatform platform = SNS::EPlatform::STANDALONE;
    std::shared_ptr<SNS::IData> provider;
};

}  // namespace

void SNS::SetPlatform(EPlatform platform) {
    Log::Info(Text::Format("[SNS] Set platform: {0}", platform));
    // The binding is a reference, so the assignments below change the shared record itself.
    auto& [chosen, provider] = Single<ChosenProvider>();
    chosen = platform;
    if (platform == EPlatform::STANDALONE) provider = std::make_shared<StandAlone>(QORCommon::DeviceUniqueIdentifier());
    if (platform == EPlatform::PARLO && !provider) provider = std::make_shared<SNSParlo>();
}

SNS::EPlatform SNS::platform() { return Single<ChosenProvider>().platform; }
SNS::IData* SNS::Instance() { return Single<ChosenProvider>().provider.get(); }

std::string SNS::User::GetNickname() const {
    return ExtensionMethod::IsNullOrEmpty(nickname) ? "UNKNOWN_USER_NAME" : FitName(nickname);
}

std::string SNS::User::FitName(const std::string& name) {
    constexpr int LONGEST = 10;
    const std::string plain = ExtensionMethod::RemoveEmoji(name);
    // The length is measured after emoji are removed. A name of 12 characters becomes its first
    // ten plus "...", while one of exactly ten stays whole.
    return Text::Length(plain) <= LONGEST ? plain : Text::Cut(plain, 0, LONGEST) + "...";
}

void SNS::User::ImportFromJSON(const Json& data) {
    // Without "me" the user keeps all earlier values.
    if (!data.Has("me")) return;
    const Json own = data["me"];
    id = own["id"].AsText();
    playerId = own["player_id"].AsText();
    nickname = own["nickname"].AsText();
    thumbnail = own["thumbnail"].AsText();
    carrier = own["carrier"].AsText();
    allowedMessage = own["allowedMessage"].AsBool();
    supportedDevice = own["supportedDevice"].AsBool();
}

// The sign of count doesn't matter: 3 and -3 both take three away.
void SNS::User::DecrRemainingInviteCount(int count) { remainingInviteCount -= std::abs(count); }
