#pragma once

#include "engine/Single.h"

// What concerns the program as a whole.
// Not built: returning to the title and ending the game
class AppManager {
public:
    static AppManager& it() { return Single<AppManager>(); }

    static void GoToTitle(bool cleanCache);  // with cleanCache the player starts from nothing
    static void GoToMarket();                // opens the game's page in its store
    static void Quit();
    void CloseApp();
    void ShowExitAppPopup(bool /*setViewCameraNull*/) {}
};
