#pragma once

#include "engine/Math.h"
#include "engine/files/Asset.h"

class Sprite;
class Texture;

// How a renderer's pixels meet the picture behind them. Shared: changing one changes all that use it.
//
// A file of the content (".material") holds a blend and any of the fields:
//
//   additive  color=#ffe2a0  lightOn=0
//   normal  gray  sprite=fog_edge
class Material : public Asset {
public:
    enum class EBlend { NORMAL, ADDITIVE, MULTIPLY, CUT_OUT };  // CUT_OUT makes a hole in a dark image of its canvas

    static Ref<Material> Create(EBlend blend);
    static Ref<Material> Gray();

    EBlend blend = EBlend::NORMAL;
    Color color;
    bool isGray = false;  // takes all hue away
    float lightOn = 1;    // "_LightOn": lamps and lit windows show at 1, and not at all at 0

    // What meshes without a texture of their own show: a whole texture, or else one sprite as if it were one.
    Ref<Texture> texture;
    Ref<Sprite> sprite;
};
