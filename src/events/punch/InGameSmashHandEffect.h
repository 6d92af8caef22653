#pragma once

#include <functional>

#include "core/QORBehaviour.h"
#include "stage/events/InGameSplashAttackInfo.h"

class Animator;
class ParticleSystem;

// A giant oven glove that falls onto some cells. Its shadow is there first.
class InGameSmashHandEffect : public QORBehaviour {
public:
    static constexpr const char* PREFAB_PATH = "Prefabs/Effects/InGame/Blocks/FX1_smash_hand/InGameSmashHandEffect";
    static constexpr float ATTACK_DELAY = 0.9f;  // seconds from its start to its blow

    static bool IsLarge(const InGameSplashAttackInfo& area) { return area.size.CellCount() >= 6; }

    // The first callback comes with the blow, the other one when there is nothing left to see.
    void Display(const InGameSplashAttackInfo& area, float delay, std::function<void()> onTriggered,
                 std::function<void()> onComplete);

    void Describe(Fields& field) override;

private:
    static constexpr float INITIAL_POS_DELTA_Y = 800, LANDING_HEIGHT = 40;  // above the middle of its cells
    static constexpr float SMALL_SCALE = 0.7f;
    static constexpr float WIND_UP_TIME = 0.4f, MOVE_Y_TIME = 0.4f, SECONDS_TO_VANISH = 0.9f;

    static Vector3 LandingPoint(const InGameSplashAttackInfo& area);
    Routine Co_Fall(bool isLarge, float delay);

    Ref<Animator> _animator;
    Ref<Transform> _hand;  // its shadow waits below
    Ref<ParticleSystem> _explosionParticleLarge, _explosionParticleSmall;
    std::function<void()> _onTriggered, _onComplete;
};
