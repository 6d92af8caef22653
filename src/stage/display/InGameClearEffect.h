#pragma once

#include <functional>
#include <string>

#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"

// The celebration of a cleared stage, and the coins that the player earns meanwhile.
// Not built: the celebration
class InGameClearEffect : public QORBehaviour {
public:
    void Init() {}
    void Clear() {}
    void Hide() {}

    void DisplayClear(std::function<void()> onShown) {
        _cash = CASH_FOR_CLEARING;
        if (onShown) onShown();
    }
    void DisplayGetCoinAnimation(int /*cell*/) { ++_cash; }  // -1 for a turn that was left over
    void AddBonusCash(int cash, const std::string& /*title*/) { _cash += cash; }
    int GetCollectedCashCount() const { return _cash; }
    void DisplayComplete(bool /*skipped*/, std::function<void()> beforehand, std::function<void()> onCompleted) {
        if (beforehand) beforehand();
        if (onCompleted) onCompleted();
    }

private:
    static constexpr int CASH_FOR_CLEARING = 50;

    int _cash = 0;
};

inline const bool knowsInGameClearEffect = ComponentClasses::Add<InGameClearEffect>("InGameClearEffect");
