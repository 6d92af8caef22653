#pragma once

#include "core/QORBehaviour.h"

class Texture;

// A quad as large as the view, which multiplies the map by the light that LightManager has found.
class LightRenderTexture : public QORBehaviour {
public:
    enum class SpriteOrientation { TopLeft, MiddleCenter };  // the point of the quad that lies at the object

    // A pixel of the texture covers so many of the screen, seen by a camera of that size.
    void SetRender(Ref<Texture> texture, int multiplier, float cameraSize);

    void Describe(Fields& field) override;

private:
    SpriteOrientation spriteOrientation = SpriteOrientation::MiddleCenter;
};
