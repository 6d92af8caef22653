#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/QORBehaviour.h"

class Skeleton;

// The living part of a stage's background. It idles, shakes when a large blast goes off, plays for events, and answers
// whoever taps one of its props: colliders whose names end with "_" and their number.
class InGameBGMotion : public QORBehaviour {
public:
    // Nothing for an animation that it lacks, or while one plays that must not be cut short.
    void Display(std::string_view label, bool loops, bool mustEnd);
    void DisplayIdle() { Display(ANI_IDLE, true, false); }
    void DisplayShakeAnimation(int kind);  // -1 for none
    void DisplayTouchAnimation(int prop);  // many taps in a row make it do something else
    void SetSkin(std::string_view name);
    void Clear() { _isDisplaying = false; }

    static int GetClickedObjectId(std::string_view colliderName);  // -1 for no prop

    void Describe(Fields& field) override;

    static constexpr int MULTIPLE_TOUCH_COUNT = 5;
    static constexpr float MULTIPLE_TOUCH_TIME = 1;  // seconds from tap to tap
    static constexpr const char* ANI_IDLE = "idle_1";
    static constexpr const char* ANI_SHAKE = "shake";
    static constexpr const char* ANI_TOUCH = "touch";
    static constexpr const char* ANI_MULTIPLE_TOUCH = "multiple_touch";

protected:
    void Awake() override;
    void Update() override;

private:
    void OnCompleted(const std::string& label);
    void DisplaySound(int prop, bool isMultipleTouch);

    Ref<Skeleton> _skeleton;
    std::vector<std::string> _availableAniLabels;
    std::string _playingLabel;
    bool _isDisplaying = false;  // an animation plays that must not be interrupted
    bool _isPressed = false;     // by a touch that began on no popup or button
    int _lastTouchObjectId = -1;
    int _lastTouchObjectCount = 0;
    double _lastTouchObjectTime = 0;  // in scene time
};
