#include "tools/QuickStart.h"

#include "assets/download/ContentNetwork.h"
#include "core/QorBuildSettings.h"
#include "data/statics/LocaleUrl.h"
#include "data/statics/Statics.h"
#include "engine/Log.h"
#include "engine/files/Resources.h"
#include "engine/network/HttpRequest.h"
#include "server/ApiSpec.h"
#include "sound/SoundManager.h"

void QuickStart::ChooseServer(int button) {
    using Deploy = QorBuildSettings::DEPLOY;
    static constexpr Deploy KINDS[] = {Deploy::DEV, Deploy::DEV_STABLE, Deploy::STAGE, Deploy::SERVICE};
    QorBuildSettings::SetDeployForInGameTester(KINDS[size_t(button) % std::size(KINDS)]);
    ApiSpec::SetGlobalForInGameTester();
}

Routine QuickStart::Co_DownloadTexts() {
    const auto& languages = Statics::Instance().locale;
    const std::string address = languages ? languages->GetUrl() : "";
    if (address.empty()) co_return;

    Log::Info("[LOCALE] Downloading " + address);
    HttpRequest request(ContentNetwork::AddressOf(address));
    request.Send();
    while (!request.IsDone()) co_await NextFrame();
    if (!request.IsSuccess() || !ServerStatics::LocaleUrl::SetLocale(address, request.Text()))
        Log::Warning("[LOCALE] The download failed; the texts stay as they are");
}

void QuickStart::LoadSounds() {
    Log::Info("Initialize sounds");
    const Json catalogue = Json::Parse(Resources::Text("Sounds/catalogue"));
    if (!catalogue) return Log::Error("Sounds/catalogue is missing");
    SoundManager::Instance().Initialize(SoundManager::CHANNEL_COUNT);
    SoundManager::Instance().Load(catalogue);
    Log::Info("SoundData All Load Complete!");
}
