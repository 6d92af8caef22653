#pragma once

#include "engine/objects/Object.h"

class ComboCharacterEffect;

// Celebrates the end of a chain of combos: the longer it was, the more characters cheer. One celebration at a time.
class ComboEffector : public Object {
public:
    void Init();
    void Clear();
    void Show(int comboCount);

private:
    static void PlayTobbleSound(bool isOnlyTobble);
    static void PlayQuenbySound(bool isOnlyQuenby);
    static void PlayPibboSound();

    bool _isDisplaying = false;
    Ref<ComboCharacterEffect> _tobbleEffect, _quenbyEffect, _pibbotasticEffect;
};
