#pragma once

#include <functional>

#include "core/QORBehaviour.h"

class Image;
class RectTransform;

// Quillon's entrance into a stage: three pictures shoot in from the edges, stand together for a moment, and are gone.
class InGameQuillonCutScene : public QORBehaviour {
public:
    void Show(std::function<void()> inCallback) { StartRoutine(Co_Show(std::move(inCallback))); }

    void Describe(Fields& field) override;

private:
    static constexpr double TWEEN_TIME = 0.3, SLIDE_TIME = 0.15, READING_TIME = 1.3;

    Routine Co_Show(std::function<void()> inCallback);
    void MovePanels(bool areShown, double seconds);

    Ref<Image> IMG_dimmed;
    Ref<RectTransform> RT_top, RT_left, RT_right;
    Ref<GameObject> spineObj;  // its figures
};
