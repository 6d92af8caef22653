#pragma once

#include <functional>

#include "core/QORBehaviour.h"

class AnimationObject;
class SpriteRenderer;

// The bed of one cell of a waterway, and the water that flows through it. Types are EBoardTileType, with the shape
// added.
class DynamicWayTile : public QORBehaviour {
public:
    void Draw(int type, float rotation, bool drawWater);
    void Clear();

    // The calls come in any case: at once where there is nothing to show.
    void DisplayDynamicWayOpenEffect(int cell, int type, std::function<void()> onOpened);
    void DisplayDynamicWayIdleEffect(int cell, int type);
    void DisplayDynamicWayEndEffect(int cell, int type, std::function<void()> onClosed);

    enum ESense { NO_BEND = -1, CLOCKWISE = 1, COUNTER_CLOCKWISE = 2 };
    static ESense GetWaterwayDirection(int cell);

    float RotateAngle() const { return _rotateAngle; }
    const Ref<::AnimationObject>& AnimationObject() const { return _effect; }

    void Describe(Fields& field) override;

private:
    static constexpr const char* WATER_WAY_EFFECT_PATH = "Prefabs/Effects/InGame/FX1_waterway1/FX1_waterway1";

    void AddWaterwayFX();
    void DrawEdge(bool drawWater);
    void DisplayDynamicWaterwayEffect(int cell, const char* motion, int type, std::function<void()> onComplete);

    Ref<SpriteRenderer> _mainSprite;
    Ref<SpriteRenderer> _edge;  // the inner corner of a bend
    Ref<::AnimationObject> _effect;
    float _rotateAngle = 0;
};
