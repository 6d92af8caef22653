#pragma once

#include <functional>
#include <string_view>

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class BlockAnimator;

// A spark that carries energy between the board and a gauge. It hops, fades, and goes back to its factory.
class GaugeEnergyObject : public QORBehaviour {
public:
    int Type() const { return _type; }  // GaugeEnergyFactory::EType
    void SetType(int type) { _type = type; }

    void DisplayEffect(Vector3 pos, Vector3 target, std::string_view animationLabel, std::function<void()> onArrived);
    void Clear();  // ends its flight, without the callback

    void Describe(Fields& field) override;

    static constexpr float FIRST_HOP_TIME = 0.4f, SECOND_HOP_TIME = 0.6f, FADE_OUT_TIME = 0.8f;  // seconds

private:
    static constexpr Vector2 FIRST_HOP{-50, 100};
    static constexpr float SECOND_HOP_HEIGHT = 30, DEPTH = -10;

    void AnimateTrail(std::string_view animationLabel);
    Routine Co_FadeOut();
    void PushBackToFactory();

    Ref<BlockAnimator> _animator;
    int _type = 0;
    bool _isActive = false;
};
