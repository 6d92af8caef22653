#pragma once

// What concerns the program as a whole.
class AppManager {
public:
    static AppManager& it() {
        static AppManager manager;
        return manager;
    }

    static void GoToTitle(bool cleanCache);  // with cleanCache the player starts from nothing
    void CloseApp();
};
