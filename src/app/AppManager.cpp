#include "app/AppManager.h"

#include "app/LoadingManager.h"
#include "core/QORCommon.h"
#include "core/QorSingletonManager.h"
#include "engine/Application.h"
#include "engine/Log.h"
#include "engine/files/Preferences.h"
#include "engine/platform/Device.h"

void AppManager::GoToTitle(bool cleanCache) {
    if (cleanCache) Preferences::DeleteAll();
    QorSingletonManager::RemoveAll();
    LoadingManager::Instance().LoadScene("Title", LoadingManager::ELoadingType::CENTER_TRANSITION);
}

void AppManager::GoToMarket() {
    if (!Device::OpenAddress(QORCommon::marketUrl())) Log::Warning("The game's page in its store can't be opened");
}

void AppManager::Quit() {
    Application::Quit();
    Log::Warning("QUIT!");
}

void AppManager::CloseApp() { Application::Quit(); }
