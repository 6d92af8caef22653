#include "tools/QuickStart.h"

#include "core/platform/QorBuildSettings.h"
#include "engine/Log.h"
#include "engine/files/Resources.h"
#include "server/ApiSpec.h"
#include "sound/SoundManager.h"

void QuickStart::ChooseServer(int button) {
    using Deploy = QorBuildSettings::DEPLOY;
    static constexpr Deploy KINDS[] = {Deploy::DEV, Deploy::DEV_STABLE, Deploy::STAGE, Deploy::SERVICE};
    QorBuildSettings::SetDeployForInGameTester(KINDS[size_t(button) % std::size(KINDS)]);
    ApiSpec::SetGlobalForInGameTester();
}

void QuickStart::LoadSounds() {
    Log::Info("Initialize sounds");
    const Json catalogue = Json::Parse(Resources::Text("Sounds/catalogue"));
    if (!catalogue) return Log::Error("Sounds/catalogue is missing");
    SoundManager::Instance().Initialize(SoundManager::CHANNEL_COUNT);
    SoundManager::Instance().Load(catalogue);
    Log::Info("SoundData All Load Complete!");
}
