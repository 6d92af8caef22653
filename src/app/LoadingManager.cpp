#include "app/LoadingManager.h"

#include "engine/objects/Scene.h"

void LoadingManager::LoadScene(std::string scene, ELoadingType, std::function<void()> onLoaded, bool) {
    Change(Co_LoadScene(std::move(scene), std::move(onLoaded)));
}

void LoadingManager::RestartInGame(std::function<void()> build) { Change(Co_Restart(std::move(build))); }

void LoadingManager::Change(Routine change) {
    _change.Stop();
    _isShowing = _isSceneLoading = true;
    _change = StartRoutine(std::move(change));
}

Routine LoadingManager::Co_LoadScene(std::string scene, std::function<void()> onLoaded) {
    co_await NextFrame();  // the code that asked comes to its end in the old scene
    Scene::Load(scene);
    co_await Until([] { return !Scene::IsLoading(); });
    _isSceneLoading = false;
    if (onLoaded) onLoaded();
}

Routine LoadingManager::Co_Restart(std::function<void()> build) {
    co_await NextFrame();
    _isSceneLoading = false;
    build();
}

void LoadingManager::Hiding(std::function<void()> onHidden, std::function<void()> onHiding) {
    if (_isShowing) {
        StartRoutine(Co_Hide(std::move(onHidden), std::move(onHiding)));
        return;
    }
    if (onHiding) onHiding();
    if (onHidden) onHidden();
}

Routine LoadingManager::Co_Hide(std::function<void()> onHidden, std::function<void()> onHiding) {
    co_await Until([this] { return !_isSceneLoading; });
    if (onHiding) onHiding();
    co_await NextFrame();
    _isShowing = _isSceneLoading;  // another change may have begun
    if (onHidden) onHidden();
}
