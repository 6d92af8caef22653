#pragma once

#include <functional>

#include "engine/Single.h"
#include "stage/tutorials/EIngameTutoStatus.h"

// Shows the player new things in the middle of a stage: it darkens all but some cells, and waits for the right move.
// Not built: tutorials
class InGameTutoManager {
public:
    static constexpr int CLEANER_TUTO_TARGET_INDEX = 49;  // the cell that the first robot cleaner has to reach

    static InGameTutoManager& it() { return Single<InGameTutoManager>(); }

    void Clear() {}

    bool HasTutorial() const { return false; }  // for the stage at hand
    void PreLoadTutorialData() {}
    bool TutoPreloaded() const { return false; }
    bool IsTutorialBeginningAtFirst() const { return false; }
    int BeginningTurn() const { return -1; }  // remaining turns at which it begins
    void ShowTutorial(std::function<void()> onCompleted = {}) {
        if (onCompleted) onCompleted();
    }
    void ShowPreviousScene() {}
    void ShowCleanerImageTutorial() {}
    void SetItemTutorialMode() {}

    bool IsPlaying() const { return false; }
    bool IsWatingForIdle() const { return false; }
    bool IsWatingFor(EIngameTutoStatus /*status*/) const { return false; }
    bool SceneTransionable() const { return true; }
    void SetStatus(EIngameTutoStatus /*status*/) {}

    bool CanTouchable() const { return true; }
    bool IsTouchableIndex(int /*cell*/) const { return true; }
    bool CheckSwapTutoValid(int /*cell*/, int /*other*/) const { return true; }
};
