#pragma once

#include <vector>

#include "core/QORBehaviour.h"

class SpriteRenderer;

// The lamps round the screen in a hidden level. Each side has two pictures that take turns.
class EveryoneTubeInGameHiddenEffect : public QORBehaviour {
public:
    static constexpr const char* PREFAB_PATH = "Prefabs/Ingame/UI/Event/EveryoneTube/EveryoneTubeInGameHiddenEffect";

    void Display();
    void Hide();

    void Describe(Fields& field) override;

private:
    using Side = std::vector<Ref<SpriteRenderer>>;

    Routine Co_Display();
    void FitToScreen();

    Side _topImages, _rightImages, _bottomImages, _leftImages;
    RoutineHandle _coroutine;
};
