#pragma once

#include <cmath>

#include "core/QORBehaviour.h"

class Image;

// The shadow of a card on the table. It shrinks and fades as the card rises towards the viewer.
class TaroCardShadow : public QORBehaviour {
public:
    void SetVisible(bool isVisible);

    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void LateUpdate() override;

private:
    Ref<Transform> target;  // the card
    Ref<Image> shadow;
    Vector3 maxPosition;    // where a card is nearest to the viewer
    Vector3 positionRange;  // from there to the table
    Vector3 _seen{NAN, NAN, NAN};
};
