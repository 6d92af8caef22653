#pragma once

#include <functional>

#include "engine/objects/Component.h"
#include "events/high_level/InGameVivErediQuenbyObject.h"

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
    int GetSmashHandLevel() const;

    // Quillon's cut scene plays once for each stage and run of his event.
    static bool CutSceneActiveRequired();
    static void SetCutSceneLocalData();
    static void DisplayQuillonCutScene();

private:
    enum class EStep { NONE, FIRST, SECOND };
    static constexpr int FERROW_TURNS = 2, TESTED_SMASH_HAND_LEVEL = 3;
    static constexpr float WIN_BONUS_TIME = 1.2f, QUILLON_TIME = 1, HERO_TIME = 0.5f, GAUGE_TIME = 0.5f;  // seconds

    Routine Co_DisplayInitialMotion(std::function<void()> onShown);
    Routine Co_DisplayFerrowBonusTurnMotion();
    Routine Co_DisplayInitialItemMotion();
    Routine Co_DisplayInitialVivErediAxMotion();
    Routine Co_DisplayInitialEnvironmentMotion();

    Routine Co_DisplaySecondStepMotion(std::function<void()> onShown);
    Routine Co_DisplayInitialQuillonMotion();
    Routine Co_DisplayInitialSmashHandsMotion();
    Routine Co_DisplayInitialPizzaDronMotion();
    Routine Co_DisplayInitialChamsTobbleMotion();
    static void DisplayInfinitySpecialBlockMotion();
    Routine Co_DisplayDoubleBombGaugeAppearMotion();

    Routine Co_LetQuenbyAct(InGameVivErediQuenbyObject::EAction action);

    Ref<Component> _parent;
    RoutineHandle _step;
    EStep _currentStep = EStep::NONE;
    Ref<EnvironmentCharactorEffector> _environmentObject;
    Ref<InGameVivErediQuenbyObject> _vivErediObject;
    Ref<GameObject> _passingObject;  // what a motion would take away at its end
    int _displayedInitialMotionCount = 0;
    bool _doubleBombGaugeMotionRequired = false;
};
