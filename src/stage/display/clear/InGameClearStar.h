#pragma once

#include <functional>

#include "core/QORBehaviour.h"

class AnimationObject;
class Image;
class InGameClearRankingEvent;

// The middle of the celebration: its banner, the star or the ranking points, and the button that skips the bonus phase.
class InGameClearStar : public QORBehaviour {
public:
    void Init(Transform& layer);
    void DisplayLevelClearText();
    void HideSkipButton();

    Routine Co_Appear(float delay, std::function<void()> onTouched);  // touches are ignored until it has appeared
    Routine Co_Disappear();
    Routine Co_FlyStar();  // flies to the star bar

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    static constexpr double SKIP_FADE_TIME = 0.3;

    void OnSkipButtonClicked();

    Ref<AnimationObject> _rewardAnimator;
    Ref<Image> _flyingRewardObject;
    Ref<GameObject> _trailObject, _arrivalParticleObject;
    Ref<InGameClearRankingEvent> _rankingEvent;
    Ref<Button> _skipButton;
    std::function<void()> _onTouched;
    bool _leavesAtOnce = false;
};
