#pragma once

#include "core/QORBehaviour.h"

class Image;
class RectTransform;
class Sprite;

// The small picture that rides on the rim of a round gauge, at the end of its fill.
class InGameRadialGaugeHead : public QORBehaviour {
public:
    void Init(Ref<Sprite> sprite);  // none keeps the template's
    void Clear();                   // hides it
    void UpdatePosition(float fill);
    void AdjustBarPosition(float fill);

    void Describe(Fields& field) override;

private:
    Ref<Image> _image;
    Ref<RectTransform> _rootTransform;
};
