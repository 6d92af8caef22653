#pragma once

#include <functional>

#include "core/QORBehaviour.h"
#include "engine/motion/Tween.h"

class AnimationObject;
class CleanerCreator;
class InGameRadialGaugeHead;

// The round gauge of the robot cleaner on the stage display. It fills as energy arrives; when it is full it waits for
// a calm board and asks CleanerEnergyManager for the cleaner.
class CleanerGaugeUI : public QORBehaviour {
public:
    // Values are fills of the radial image, whose ring is open at the bottom.
    static constexpr float MIN_VALUE = 0.085f, MAX_VALUE = 0.915f;
    static constexpr float TOTAL_VALUE = MAX_VALUE - MIN_VALUE;  // what a cleaner costs
    static bool IsFullAt(float value) { return int(value * 100) >= int(MAX_VALUE * 100); }
    static float Raised(float value, float amount);  // in the stage that introduces the cleaner nothing carries over

    void Init();
    void Clear();
    static bool KeepsItsFill();  // from one level of a tube run to the next

    void UpdateProgressUI(float amount);
    void CutGauge();
    float Value() const { return _gaugeUIData; }
    bool IsFull() const { return IsFullAt(_gaugeUIData); }

    void DisplayCreateNewCleanerAnimation(int cell, std::function<void()> onCreated);
    void DisplayChangeToRedCleanerAnimation();

    void OnClicked();  // explains the cleaner
    void OnButtonEvent(Button&) override { OnClicked(); }

    void Describe(Fields& field) override;

private:
    // Seconds.
    static constexpr float TIME_TO_FILL_GAUGE = 0.5f, TIME_TO_FADE_PROGRESS = 0.7f;
    static constexpr float CHARGING_EFFECT_TIME = 1.1f, STABLE_CHECK_INTERVAL = 0.2f;

    void InitProgressBar();
    void CreateProgressBarFadeSequence();
    void ShowValueAtOnce(float value);
    void UpdateBarHead(float fill);
    void PlayChargingEffect();
    void CreateCleaner();
    Routine Co_CreateCleaner();

    Ref<Image> _cleanerBgImage, _progressBar, _progressBarBg;
    Ref<InGameRadialGaugeHead> _gaugeBarHead;
    Ref<CleanerCreator> _cleanerCreator;
    Ref<AnimationObject> _chargingEffect;

    float _gaugeUIData = MIN_VALUE;
    bool _isStableChecking = false;  // a new cleaner waits for a calm board
    bool _chargingEffectPlaying = false;
    Tween _fillTween, _progressBarFadeSequence;
};
