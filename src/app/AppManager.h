#pragma once

#include <string>

#include "engine/Single.h"

// What concerns the program as a whole.
class AppManager {
public:
    static AppManager& it() { return Single<AppManager>(); }

    // With cleanCache the player starts from nothing: whatever the server has not heard of yet is lost.
    static void GoToTitle(bool cleanCache);
    static void GoToMarket();  // the game's page in the store

    void ShowExitAppPopup(bool setViewCameraNull);  // asks, and quits on yes
    static void Quit();
    void CloseApp();

    std::string appParam, installReferrer;  // what the program was started with, as the native plugin tells
};
