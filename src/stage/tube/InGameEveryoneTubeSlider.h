#pragma once

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class Image;

// The turns of a run that are used up, as a bar below the board.
class InGameEveryoneTubeSlider : public QORBehaviour {
public:
    void Init();
    void UpdateSlider(int inRemainTurn);        // full when none is left
    void Rewind(int inCount);                   // the player has got turns to go on
    void KeepBetween(float left, float right);  // places of the world, where other controls stand

    void Describe(Fields& field) override;

private:
    static constexpr float MAX_WIDTH = 830;
    static constexpr Vector2 BELOW_BOARD{-737, -195};
    static constexpr float GROOVE = 14 + 842;  // its end
    static constexpr float SLIDER_TWEEN_TIME = 0.5f;

    float Width() const;
    void SetSize(float inSize, bool inTweenRequired);

    Ref<Image> _slider;
};
