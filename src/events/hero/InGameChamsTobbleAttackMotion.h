#pragma once

#include <functional>

#include "core/QORBehaviour.h"
#include "stage/events/InGameSplashAttackInfo.h"

class Skeleton;

// The champion on the board, seen from above. He runs down the band that he clears.
class InGameChamsTobbleAttackMotion : public QORBehaviour {
public:
    static constexpr const char* PREFAB_PATH = "Prefabs/Ingame/UI/Event/ChampsTobble/InGameChamsTobbleAttackMotion";
    static constexpr const char* LABEL_NAME_ATTACK = "start1";
    static Ref<InGameChamsTobbleAttackMotion> Create();  // none without its template

    void Display(Vector3 position, float rotation, InGameSplashAttackInfo::Size attackRange, float delay,
                 std::function<void()> onComplete);
    void After(float seconds, std::function<void()> call);  // unless he is taken away before

    void Describe(Fields& field) override;

private:
    Routine Co_Display(Vector3 position, float rotation, float delay, std::function<void()> onComplete);
    Routine Co_After(float seconds, std::function<void()> call);

    Ref<Skeleton> _skeleton;
};
