#include "ui/rewards/RewardItemDetail.h"

#include "engine/files/Resources.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"

COMPONENT(RewardItemDetail);

void RewardItemDetail::Init(ERewardType type, int count, bool showEffect) {
    DisplayMissionType(type);
    if (!showEffect) _rewardEffect->gameObject->SetActive(false);
    _txtCount->SetText(Text::From(count));
    _rewardType = type;
}

void RewardItemDetail::DisplayMissionType(ERewardType type) {
    SetImage(Resources::Load<Sprite>(Text::Format("reward_{0}", int(type))));
}

void RewardItemDetail::SetImage(Ref<Sprite> sprite) {
    _rewardImage->sprite = sprite;
    _rewardImage->SetEnabled(bool(sprite));
}

void RewardItemDetail::HideExceptImage() {
    _txtCount->SetText("");
    _rewardEffect->gameObject->SetActive(false);
}

void RewardItemDetail::Describe(Fields& field) { FIELDS(field, _rewardImage, _rewardEffect, _txtCount); }
