#pragma once

#include <functional>

#include "core/QORBehaviour.h"

class Skeleton;

// The champion in the corner of the stage: he comes in, waits, and takes a run-up.
class InGameChamsTobbleInitialMotion : public QORBehaviour {
public:
    static constexpr const char* PREFAB_PATH_INITIAL =
        "Prefabs/Ingame/UI/Event/ChampsTobble/InGameChamsTobbleInitialMotion";
    static constexpr const char *LABEL_NAME_IN = "in1", *LABEL_NAME_READY = "ready1", *LABEL_NAME_ATTACK = "start1";
    static Ref<InGameChamsTobbleInitialMotion> Create();

    void DisplayComingIn();
    void DisplayAttackMotion(std::function<void()> onComplete);  // when the board is at rest

    void Describe(Fields& field) override;

private:
    Routine Co_DisplayComingIn();
    Routine Co_Display(std::function<void()> onComplete);

    Ref<Skeleton> _skeleton;
};
