#include "ui/rewards/RewardEffector.h"

#include <algorithm>
#include <cmath>

#include "data/ItemIdsData.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Random.h"

COMPONENT(RewardEffector);

void RewardEffector::Awake() { rewardUnit->gameObject->SetActive(false); }

RectTransform& RewardEffector::RT() const { return *GetComponent<RectTransform>(); }

void RewardEffector::SetOrder(int sortingOrder) { canvas->sortingOrder = sortingOrder; }

void RewardEffector::Play(std::string_view rewardText, Vector2 goal, bool isLocal) {
    Play(ItemIdsData(rewardText), goal, isLocal);
}

void RewardEffector::Play(const ItemIdsData& reward, Vector2 goal, bool isLocal) {
    Play({reward.GetSpriteImage(false)}, reward.item_count, goal, isLocal);
}

void RewardEffector::Play(std::vector<Ref<Sprite>> pictures, int count, Vector2 goal, bool isLocal) {
    if (pictures.empty()) pictures.push_back(rewardUnit->sprite);
    StopRoutine("Co_Animate");
    StartRoutine(Co_Animate(std::move(pictures), std::min(count, maxCount), goal, isLocal), "Co_Animate");
}

Routine RewardEffector::Co_Animate(std::vector<Ref<Sprite>> pictures, int count, Vector2 goal, bool isLocal) {
    unitCount = count;
    const float scale = transform->Scale().y;
    if (count < 2) {
        StartRoutine(Co_AnimateUnit(pictures[Random::Int(0, int(pictures.size()))], {0, -10 * scale}, goal, isLocal));
        co_return;
    }
    for (size_t copy = 0; copy < size_t(count); ++copy) {
        const float distance = Random::Float(minRadius, maxRadius) * scale;
        const float angle = ToRadians(Random::Float(0, 360));
        const Vector2 spread(distance * std::cos(angle), distance * std::sin(angle));
        StartRoutine(Co_AnimateUnit(pictures[copy % pictures.size()], spread, goal, isLocal));
        co_await Seconds(generateSpeed);
    }
}

Routine RewardEffector::Co_AnimateUnit(Ref<Sprite> picture, Vector2 spread, Vector2 goal, bool isLocal) {
    for (const auto& image : {rewardUnit, glow}) {
        image->sprite = picture;
        image->SetNativeSize();
    }
    const auto copy = GameObject::Clone(*rewardUnit->gameObject, transform);
    copy->SetActive(true);
    Transform& place = *copy->transform;
    place.SetAsFirstSibling();
    place.SetLocalScale(1);
    place.SetLocalPosition({});

    const auto move = isLocal ? &Tween::MoveLocal : &Tween::Move;
    move(place, isLocal ? spread : Vector2(place.Position()) + spread, duration1).Ease(easeType1);
    co_await Seconds(duration1 + delay);
    move(place, goal, duration2).Ease(easeType2);
    co_await Seconds(duration2);
    GameObject::Destroy(copy);
    if (--unitCount < 1 && onFinished) onFinished();
}

void RewardEffector::Describe(Fields& field) {
    FIELDS(field, canvas, rewardUnit, glow, maxCount, generateSpeed, minRadius, maxRadius, duration1, delay, duration2,
           easeType1, easeType2);
}
