#pragma once

#include "core/QORBehaviour.h"

class Image;
class Label;
class Sprite;

enum class ERewardType { UNKNOWN = -1, COIN, HEART, BURRITO, GIFT_BOX_01, GIFT_BOX_02, GIFT_BOX_03 };

// A tile with the picture of a reward and its count.
class RewardItemDetail : public QORBehaviour {
public:
    void Init(ERewardType type, int count, bool showEffect);
    void DisplayMissionType(ERewardType type);  // only the picture
    void SetImage(Ref<Sprite> sprite);
    void HideExceptImage();
    ERewardType GetRewardType() const { return _rewardType; }

    void Describe(Fields& field) override;

private:
    Ref<Image> _rewardImage, _rewardEffect;
    Ref<Label> _txtCount;
    ERewardType _rewardType = ERewardType::UNKNOWN;
};
