#pragma once

#include <functional>

#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"

// The gauge of the robot cleaner on the stage display.
// Not built: the robot cleaner
class CleanerGaugeUI : public QORBehaviour {
public:
    void Init() {}
    void Clear() {}
    void UpdateProgressUI(float /*value*/) {}
    void CutGauge(float /*value*/) {}
    void DisplayCreateNewCleanerAnimation(int /*cell*/, std::function<void()> onCreated) {
        if (onCreated) onCreated();
    }
    void DisplayChangeToRedCleanerAnimation() {}
};

inline const bool knowsCleanerGaugeUI = ComponentClasses::Add<CleanerGaugeUI>("CleanerGaugeUI");
