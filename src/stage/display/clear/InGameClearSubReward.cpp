#include "stage/display/clear/InGameClearSubReward.h"

#include <algorithm>

#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"

using ExtensionMethod::IsNullOrEmpty;

COMPONENT(InGameClearSubReward);

void InGameClearSubReward::Describe(Fields& field) {
    FIELDS(field, _animator, TXT_count, TXT_bonusCount, IMG_reward, _bonusPanel);
}

void InGameClearSubReward::SetData(const RewardData& reward) {
    _totalPoint = reward.count;
    _bonusPoint = reward.bonusCount;
    SetPicture(reward);
    _animator->Play("UI_InGameClearSubReward_create_1");
    if (_bonusPoint > 0 && !IsNullOrEmpty(reward.assetbundle_bonusPanel)) SetBonusPanel(reward);
    TXT_count->SetText(_totalPoint < 1 ? "0" : "");
    if (_totalPoint >= 1) StartRoutine(Co_Count());
}

void InGameClearSubReward::SetPicture(const RewardData& reward) {
    if (!IsNullOrEmpty(reward.assetbundle_path) && !IsNullOrEmpty(reward.assetbundle_fileName))
        IMG_reward->sprite = BundleAsset<Sprite>(reward.assetbundle_path, reward.assetbundle_fileName);
    IMG_reward->SetEnabled(bool(IMG_reward->sprite));
    if (!IMG_reward->sprite) return;
    const Vector2 size = IMG_reward->PreferredSize();
    IMG_reward->GetRect().SetSize({PICTURE_WIDTH, PICTURE_WIDTH * size.y / size.x});
    const auto canvas = IMG_reward->gameObject->GetOrAddComponent<Canvas>();
    canvas->overridesSorting = true;
    canvas->SetSortingLayer("UpperPopup");
}

// Points that are all bonus are no multiple of anything.
void InGameClearSubReward::SetBonusPanel(const RewardData& reward) {
    _bonusPanel->SetData(BundleAsset<SkeletonData>(reward.assetbundle_path, reward.assetbundle_bonusPanel));
    const int plain = _totalPoint - _bonusPoint;
    TXT_bonusCount->SetText(plain > 0 ? Text::Format("x{0:0.#}", float(_totalPoint) / float(plain)) : "");
}

Routine InGameClearSubReward::Co_Count() {
    constexpr Color BONUS_COLOUR{1, 247 / 255.0f, 0, 1};
    const int plain = _totalPoint - std::clamp(_bonusPoint, 0, _totalPoint);
    co_await Seconds(COUNT_DELAY);
    co_await Co_CountUp(0, plain, false);
    if (plain == _totalPoint) co_return;

    _bonusPanel->gameObject->SetActive(true);
    Tween::Fade(*_bonusPanel->GetComponent<CanvasGroup>(), 1, 1);
    if (_bonusPanel->GetData()) _bonusPanel->Play("idle_1", true);
    co_await Seconds(0.5);
    TXT_count->color = BONUS_COLOUR;
    co_await Co_CountUp(plain, _totalPoint, true);
}

// Many points go by several in a frame.
Routine InGameClearSubReward::Co_CountUp(int from, int to, bool punches) {
    const float step = std::min(UPDATE_POINT_TIME / float(_totalPoint), LONGEST_STEP);
    float due = 0;
    while (from < to) {
        TXT_count->SetText(std::to_string(++from));
        due += step;
        if (due <= SHORTEST_STEP) continue;
        if (punches) Tween::PunchScale(*TXT_count->transform, {0.2f, 0.2f, 0.2f}, due, 1, 0.2f);
        co_await Seconds(std::exchange(due, 0));
    }
}
