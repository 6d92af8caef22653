#pragma once

#include <vector>

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class Animator;
class SpriteRenderer;
struct ItemIdsData;

// A thing from a box: it shows itself, and hops to the baker in the shop window.
class EveryoneTubeNormalItemEffect : public QORBehaviour {
public:
    static constexpr const char* PREFAB_PATH = "Prefabs/Ingame/UI/Event/EveryoneTube/EveryoneTubeNormalItemEffect";

    void Show(const ItemIdsData& item);
    void JumpTo(Vector3 target, float seconds);

    void Describe(Fields& field) override;

private:
    Routine Co_Scale(float seconds);
    static void PleaseTheBaker();

    Ref<SpriteRenderer> _renderer;
    std::vector<Ref<SpriteRenderer>> _glowRenderer;
    Ref<Animator> _animator;
};
