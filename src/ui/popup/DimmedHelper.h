#pragma once

#include "core/QORBehaviour.h"

class SpriteRenderer;

// Darkens a scene: a dark sprite fades in over it.
class DimmedHelper : public QORBehaviour {
public:
    void SetVisible(bool visible);

    void Describe(Fields& field) override;

private:
    static constexpr float DARKNESS = 0.6f;
    static constexpr double SECONDS = 1;

    Ref<SpriteRenderer> _dimmedImage;
};
