#include "app/AppManager.h"

#include "app/LoadingManager.h"
#include "core/QorSingletonManager.h"
#include "engine/Application.h"
#include "engine/files/Preferences.h"

void AppManager::GoToTitle(bool cleanCache) {
    if (cleanCache) Preferences::DeleteAll();
    QorSingletonManager::RemoveAll();
    LoadingManager::Instance().LoadScene("Title", LoadingManager::ELoadingType::CENTER_TRANSITION);
}

void AppManager::CloseApp() { Application::Quit(); }
