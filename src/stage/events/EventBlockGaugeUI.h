#pragma once

#include "core/QORBehaviour.h"
#include "engine/motion/Tween.h"

class Image;
class InGameRadialGaugeHead;
class Skeleton;
struct EventGauge;

// The round gauge of an event on the stage display. Every plain block that goes sends it one energy. A full gauge waits
// for a calm board, and turns some cells into the event's own block; what it held beyond that it keeps. The figure in
// its middle shows how far it is.
class EventBlockGaugeUI : public QORBehaviour {
public:
    enum class ESpineAniType { IDLE, SETTLE, CREATE, CHANGE };

    // Values are fills of the radial image, whose ring is open at the bottom.
    static constexpr float MIN_VALUE = 0.085f, MAX_VALUE = 0.915f;
    static constexpr float TOTAL_VALUE = MAX_VALUE - MIN_VALUE;  // what one creation costs

    void Init();
    void Clear();

    void UpdateProgressUI(int count);  // so many energies have arrived
    bool IsFull() const;
    bool IsCreating() const { return _isCreating; }

    void Describe(Fields& field) override;

private:
    // Seconds.
    static constexpr float TIME_TO_FILL_GAUGE = 0.5f, TIME_TO_FADE_PROGRESS = 0.7f, STABLE_CHECK_INTERVAL = 0.2f;

    void ShowValueAtOnce(float value);
    void UpdateBarHead(float fill);

    Routine Co_Create();
    Routine Co_CreateBlock();
    Routine Co_FlyEventBlock();
    void DisplayCreationEnergy(int cell);

    int GetCurrentLevelByIdleCount(float value) const;
    void PlaySpineAnimation(ESpineAniType type);
    void OnSpineAnimationComplete(const std::string& animation);

    Ref<Image> _bgImage, _progressBar, _progressBarBg;
    Ref<InGameRadialGaugeHead> _gaugeBarHead;
    Ref<Skeleton> _skeleton;

    const EventGauge* _gauge = nullptr;  // null while it takes no energy
    float _gaugeUIData = MIN_VALUE;
    int _maxGaugeCount = 0;            // energies for a whole ring
    int _creatingEventBlockCount = 0;  // blocks for a full gauge
    int _flyingCount = 0;              // of these, on their way
    bool _isStableChecking = false;    // is full, and waits for a calm board
    bool _isCreating = false;
    Tween _fillTween, _progressBarFadeSequence;

    // The figure has an "idle" animation for each level.
    int _level = 1, _idleAniCount = 0;
    bool _settleEffectDisplaying = false, _createEffectDisplaying = false;
};
