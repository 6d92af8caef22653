#pragma once

#include "engine/Math.h"
#include "engine/files/Asset.h"

// How a renderer's pixels meet the picture behind them. Shared: changing one changes all that use it.
class Material : public Asset {
public:
    enum class EBlend { NORMAL, ADDITIVE, MULTIPLY, CUT_OUT };  // CUT_OUT makes a hole in a dark image of its canvas

    static Ref<Material> Create(EBlend blend);
    static Ref<Material> Default();
    static Ref<Material> Additive();

    EBlend blend = EBlend::NORMAL;
    Color color;
};
