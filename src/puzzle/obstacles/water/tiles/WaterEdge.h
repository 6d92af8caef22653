#pragma once

#include <string_view>

#include "core/QORBehaviour.h"

class AnimationObject;
class Sprite;
class SpriteRenderer;

// The bit of bank in an inner corner of a gully or of the sea.
class WaterEdge : public QORBehaviour {
public:
    enum class EType { GULLY, WATER, SEA, PAINT };
    static std::string_view GetSpriteName(EType type);

    void Init(std::string_view spriteName);
    void SetSprite(Ref<Sprite> sprite);
    void DisplayOpenAnimation(std::string_view spriteName);
    void DisplayLoopAnimation();
    void DisplayCloseAnimation();

    void Describe(Fields& field) override;

private:
    Ref<SpriteRenderer> _renderer;
    Ref<AnimationObject> _animator;
};
