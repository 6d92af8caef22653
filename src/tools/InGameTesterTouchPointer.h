#pragma once

#include <vector>

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class SpriteRenderer;

// Shows where the automatic player has touched: it glides along the gesture and fades.
class InGameTesterTouchPointer : public QORBehaviour {
public:
    static constexpr float TWEEN_TIME = 0.3f;  // seconds

    using Pool = std::vector<Ref<InGameTesterTouchPointer>>;
    void MoveTo(Vector2 position, Pool& pool);  // and into the pool then

    void Describe(Fields& field) override;

private:
    Ref<SpriteRenderer> _renderer;
};
