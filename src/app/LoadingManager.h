#pragma once

#include <functional>
#include <string>

#include "core/Singleton.h"

// Changes scenes behind a loading screen. Whoever builds the new scene hides the screen when all is in place.
// Not built: the loading screens of the worlds
class LoadingManager : public Singleton<LoadingManager> {
public:
    enum class ELoadingType { DAILY_PICTURE, CENTER_TRANSITION, SEASON_MOVE };

    bool IsShowing() const { return _isShowing; }
    bool IsSceneLoading() const { return _isSceneLoading; }

    // Another call before the scene is there takes the place of this one.
    // Not built: the preload that loadWorldMapData asks for, and saving what was downloaded
    void LoadScene(std::string scene, ELoadingType type, std::function<void()> onLoaded = {},
                   bool loadWorldMapData = false);

    // For a stage that begins anew in its own scene: build makes it.
    void RestartInGame(std::function<void()> build);

    // Waits for the scene; calls both at once when the screen doesn't show.
    void Hiding(std::function<void()> onHidden = {}, std::function<void()> onHiding = {});

private:
    void Change(Routine change);
    Routine Co_LoadScene(std::string scene, std::function<void()> onLoaded);
    Routine Co_Restart(std::function<void()> build);
    Routine Co_Hide(std::function<void()> onHidden, std::function<void()> onHiding);

    RoutineHandle _change;
    bool _isShowing = false;
    bool _isSceneLoading = false;
};
