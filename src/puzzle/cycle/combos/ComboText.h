#pragma once

#include <functional>

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class Image;
class Label;

// The number of a combo, which rises from its cell.
class ComboText : public QORBehaviour {
public:
    using OnFading = std::function<void(Vector3 position)>;

    void DisplayCombo(Vector2 position, int count, OnFading onFading);
    void SetScale(int count);
    void Clear();  // back to its pool

    void Describe(Fields& field) override;

    static constexpr float TIME_FOR_FADE_IN = 0.3f;
    static constexpr float TIME_FOR_FADE_OUT = 0.5f;
    static constexpr float DEFAULT_MOVE_POS_DIFF = 60;  // board units that it rises, and some more for a higher count

private:
    Routine Co_DisplayaCombo(Vector2 position, int count, OnFading onFading);
    void Fade(float alpha, float seconds);

    Ref<Label> _txtCount;
    Ref<Image> _countLeftImage, _countRightImage, _comboImage;
    Ref<GameObject> _particleObject;
};
