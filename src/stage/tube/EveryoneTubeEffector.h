#pragma once

#include "engine/objects/Component.h"
#include "stage/tube/EveryoneTubeInGameHiddenEffect.h"
#include "stage/tube/EveryoneTubeItemDotEffect.h"
#include "stage/tube/EveryoneTubeLikeChildEffect.h"
#include "stage/tube/EveryoneTubeLikeEffect.h"
#include "stage/tube/EveryoneTubeLoading.h"
#include "stage/tube/EveryoneTubeNormalItemEffect.h"
#include "stage/tube/InGameBonusTurnEffect.h"
#include "stage/tube/TubeEffectPool.h"

struct ItemIdsData;

// What is shown during a run: the blind between its levels, lamps in a hidden one, and what flies out of the boxes.
// Effects go on through a change of level; what they bring counts when they land.
class EveryoneTubeEffector : public Object {
public:
    static constexpr float LOADING_ANIMATION_OPEN_TIME = 0.34f;  // seconds, as for closing

    ~EveryoneTubeEffector() override { DestroyAll(); }

    void Init();   // at the start of each level
    void Clear();  // after the last one, all flights end

    void DisplayEveryoneTubeLoading();
    void HideEveryoneTubeLoading();
    bool IsCoveringBoard() const;
    void DisplayHiddenLevelEffect();
    void HideHiddenLevelEffect();

    void DisplayTubeRewardLikeEffect(int cell, int count);
    void DisplayTubeRewardTurnEffect(int cell, int count);
    void DisplayTubeRewardNormalItemEffect(int cell, const ItemIdsData& item);

    bool HasActiveBonusTurnEffect() const;  // turns are on their way
    Routine Co_WaitForFlyingSmallLikes();
    const std::vector<Ref<EveryoneTubeLikeChildEffect>>& ActiveSmallLikeList() const {
        return _likeChildEffects.Shown();
    }

private:
    static constexpr int LIKE_EFFECT_PRELOAD_CNT = 5, LIKE_CHILD_EFFECT_PRELOAD_CNT = 10,
                         NORMAL_ITEM_EFFECT_PRELOAD_CNT = 1;
    static constexpr float SECONDS_SHOWN = 1;  // a heart, and a thing before it leaves

    void FlySmallLikes(int cell, int count);
    void FlySmallLike(int cell, Ref<Transform> destination, int likes, int level);
    void DisplayDot(Vector2 place);
    void JumpToBaker(const Ref<EveryoneTubeNormalItemEffect>& effect);
    void DestroyAll();

    Ref<EveryoneTubeLoading> _everyoneTubeLoadingEffect;
    Ref<EveryoneTubeInGameHiddenEffect> _hiddenLevelEffect;
    TubeEffectPool<EveryoneTubeLikeEffect> _likeEffects;
    TubeEffectPool<EveryoneTubeLikeChildEffect> _likeChildEffects;
    TubeEffectPool<EveryoneTubeNormalItemEffect> _normalItemEffects;
    TubeEffectPool<EveryoneTubeItemDotEffect> _dotEffects;
    TubeEffectPool<InGameBonusTurnEffect> _bonusTurnEffects;
};
