#pragma once

#include "puzzle/blocks/Block.h"

// A pigeon that sits in its cell. Matches and blasts only startle the normal ones; their bosses take one or two hits,
// and with the last boss all of them fly off.
class PigeonBlock : public Block {
public:
    void ReInit(int index, int type) override;
    void InitData(int index, int type) override;

    void GetAttacked(const RemovalRecord& source) override;
    void Remove(const RemovalRecord& source) override;
    void AnimateTension(int direction) override;

private:
    static constexpr const char* ANI_NORMAL_IDLE = "FX1_Pigeon_0_normal_idle1";
    static constexpr const char* ANI_BOSS_LV1_IDLE = "FX1_Pigeon_0_boss_lv1_idle1";
    static constexpr const char* ANI_BOSS_LV2_IDLE = "FX1_Pigeon_0_boss_lv2_idle1";
    static constexpr const char* ANI_NORMAL_EXPLODE = "FX1_Pigeon_0_normal_explode1";
    static constexpr const char* ANI_BOSS_LV1_EXPLODE = "FX1_Pigeon_0_boss_lv1_explode1";
    static constexpr const char* ANI_BOSS_LV2_EXPLODE = "FX1_Pigeon_0_boss_lv2_explode1";
    static constexpr const char* ANI_NORMAL_TENSION = "FX1_Pigeon_0_normal_tension1";

    // Seconds.
    static constexpr float DELAY_GETTING_ATTACK = 0.7f;
    static constexpr float DELAY_ABOVE_BLOCK_SLIDING = 1, DELAY_PIGEON_BLOCK_REMOVE = 1.5f;

    void SetImage(int type);
    Routine Co_GetAttacked();
    static void PlayEither(const char* sound, const char* other);
};
