#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/Math.h"
#include "engine/motion/Ease.h"
#include "engine/objects/Component.h"

class Canvas;
class Image;
class RectTransform;
class Sprite;
struct ItemIdsData;

// A reward is collected: copies of its icon spring out around the effector and stream to a goal. One for each use:
//
//   const auto effector = Template::Load(RewardEffector::TEMPLATE)->Instantiate<RewardEffector>(source->transform);
//   effector->SetOrder(sortingOrder() + 11);
//   effector->onFinished = [] { ... };  // now the counter may count
//   effector->Play("1:0:100", counterPlace, false);
class RewardEffector : public Component {
public:
    static constexpr const char* TEMPLATE = "Prefabs/Effects/RewardEffector";

    RectTransform& RT() const;
    void SetOrder(int sortingOrder);
    std::function<void()> onFinished;  // when the last copy has arrived

    // The goal is a point of the world, or with isLocal one within the effector. A copy flies also for a count of 0.
    void Play(std::string_view rewardText, Vector2 goal, bool isLocal);
    void Play(const ItemIdsData& reward, Vector2 goal, bool isLocal);
    // The copies use the pictures in turn.
    void Play(std::vector<Ref<Sprite>> pictures, int count, Vector2 goal, bool isLocal);
    bool IsPlaying() const { return unitCount > 0; }

    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    Routine Co_Animate(std::vector<Ref<Sprite>> pictures, int count, Vector2 goal, bool isLocal);
    Routine Co_AnimateUnit(Ref<Sprite> picture, Vector2 spread, Vector2 goal, bool isLocal);

    Ref<Canvas> canvas;
    Ref<Image> rewardUnit, glow;  // the copies' original, and a part of it
    int maxCount = 10;
    float generateSpeed = 0.025f;  // seconds between two copies
    float minRadius = 50, maxRadius = 100;
    float duration1 = 0.25f, delay = 0, duration2 = 0.5f;  // seconds to spread, to rest, to fly
    EEase easeType1 = EEase::LINEAR, easeType2 = EEase::IN_SINE;
    int unitCount = 0;  // still to arrive
};
