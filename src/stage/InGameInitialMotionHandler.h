#pragma once

#include <functional>
#include <vector>

#include "engine/objects/Component.h"

class EnvironmentCharactorEffector;

// What happens on a stage between its opening and the first move: characters and boosters come onto the board.
class InGameInitialMotionHandler : public Object {
public:
    void Init(Component& parent);  // runs the motions
    void Clear();

    void ShowFirstStep(std::function<void()> onShown);   // boosters, or else the weather
    void ShowSecondStep(std::function<void()> onShown);  // after the tutorial: events and timed items
    void SetDoubleBombGaugeComingMotionAfterTutorial() { _doubleBombGaugeMotionRequired = true; }

    bool IsPlaying() const { return _currentStep != EStep::NONE; }
    bool IsTouchable() const { return _currentStep != EStep::SECOND; }
    // For the live events. What is kept leaves with the stage at last; what counts spares the player the weather.
    void Keep(const Ref<GameObject>& object) { _objects.push_back(object); }
    void CountMotion() { ++_displayedInitialMotionCount; }
    Transform& Stage() const { return *_parent->transform; }

private:
    enum class EStep { NONE, FIRST, SECOND };
    static constexpr float GAUGE_TIME = 0.5f;  // seconds

    Routine Co_DisplayInitialMotion(std::function<void()> onShown);
    Routine Co_DisplayFerrowBonusTurnMotion();
    Routine Co_DisplayInitialItemMotion();
    Routine Co_DisplayInitialEnvironmentMotion();

    Routine Co_DisplaySecondStepMotion(std::function<void()> onShown);
    static void DisplayInfinitySpecialBlockMotion();
    Routine Co_DisplayDoubleBombGaugeAppearMotion();

    Ref<Component> _parent;
    RoutineHandle _step;
    EStep _currentStep = EStep::NONE;
    Ref<EnvironmentCharactorEffector> _environmentObject;
    std::vector<Ref<GameObject>> _objects;
    int _displayedInitialMotionCount = 0;
    bool _doubleBombGaugeMotionRequired = false;
};
