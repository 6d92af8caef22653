#pragma once

#include <vector>

#include "engine/objects/Object.h"
#include "stage/events/InGameSplashAttackInfo.h"

class InGameSmashHandEffect;

// Which hands a level of the punch brings, where they land and when.
class InGameSmashHandController : public Object {
public:
    std::vector<InGameSplashAttackInfo::Size> GetSizeList(int level) const;  // the smallest first
    std::vector<InGameSplashAttackInfo> Find(int level) const;

    float Process(const std::vector<InGameSplashAttackInfo>& areas);  // seconds until the last hand is done
    void Clear();                                                     // takes the hands away, in the air too

private:
    static constexpr float SECONDS_BETWEEN_HANDS = 0.15f, SECONDS_BEFORE_LARGE_HAND = 0.3f, SECONDS_AFTER_HIT = 0.5f;

    void Display(const InGameSplashAttackInfo& area, float delay);

    std::vector<Ref<InGameSmashHandEffect>> _hands;
};
