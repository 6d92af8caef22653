#pragma once

#include <string>

#include "core/QORBehaviour.h"
#include "stage/display/clear/ClearReward.h"

class Animator;
class Image;
class Label;
class Skeleton;

// What a clear has earned in one live event. It counts up in white, and then the bonus in yellow.
class InGameClearSubReward : public QORBehaviour {
public:
    using RewardData = ClearReward;

    void SetData(const RewardData& reward);

    void Describe(Fields& field) override;

private:
    // Seconds
    static constexpr float UPDATE_POINT_TIME = 0.75f, SHORTEST_STEP = 0.02f, LONGEST_STEP = 0.1f, COUNT_DELAY = 0.85f;
    static constexpr float PICTURE_WIDTH = 150;

    void SetPicture(const RewardData& reward);
    void SetBonusPanel(const RewardData& reward);
    Routine Co_Count();
    Routine Co_CountUp(int from, int to, bool punches);

    Ref<Animator> _animator;
    Ref<Label> TXT_count, TXT_bonusCount;
    Ref<Image> IMG_reward;
    Ref<Skeleton> _bonusPanel;
    int _totalPoint = 0, _bonusPoint = 0;
};
