#pragma once

#include <functional>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class Sprite;
class SpriteRenderer;

// A small heart that carries some likes from the board to the player's row. It rises, waits for nobody, and follows the
// row when that moves on.
class EveryoneTubeLikeChildEffect : public QORBehaviour {
public:
    static constexpr const char* PREFAB_PATH = "Prefabs/Ingame/UI/Event/EveryoneTube/EveryoneTubeLikeChildEffect";

    using OnMoved = std::function<void(Ref<EveryoneTubeLikeChildEffect> self, int likes)>;

    // Times are seconds. onMoved comes at the end of the flight, also when there is no row to be found any more.
    void Display(int cell, Ref<Transform> destination, int likes, int effectLevel, float riseTime, float flyingTime,
                 OnMoved onMoved);

    void Describe(Fields& field) override;

private:
    Routine Co_Move(Ref<Transform> destination, int likes, int effectLevel, float riseTime, float flyingTime,
                    OnMoved onMoved);
    void SetBezierPoints(Vector2 from, Vector2 to);
    void PlaySettleEffect(const Ref<Transform>& destination) const;

    Ref<SpriteRenderer> _renderer;
    std::vector<Ref<Sprite>> _looks;
    float _flyBezierTime = 0;  // 0 to 1
    Vector2 _bezierPoints[3];  // the row is the fourth
};
