#pragma once

#include <functional>

#include "core/QORBehaviour.h"
#include "engine/Math.h"

// A trail of sugar from Tamsin's hand to a cell, where it bursts. It lies on the effect layer.
class TamsinItemEffect : public QORBehaviour {
public:
    void Init(Vector2 start);
    void Active(int cell, std::function<void()> onArrived);
    void Clear();

    void Describe(Fields& field) override;

private:
    static constexpr float MOVING_TIME = 0.5f;  // seconds

    Routine Co_Fly(Vector2 end, std::function<void()> onArrived);

    Ref<GameObject> _trailParticle, _endParticle;
    Vector2 _srcPos;
};
