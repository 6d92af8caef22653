#pragma once

#include "engine/Math.h"
#include "engine/drawing/Material.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/Component.h"

class DrawList;

// A visible control on a canvas, drawn in the order of the tree.
class Graphic : public Component {
public:
    Graphic();

    Color color;
    Ref<Material> material;
    bool takesTouches = true;

    RectTransform& GetRect() const { return *_rect; }
    void SetAlpha(float alpha) { color.a = alpha; }
    virtual Vector2 PreferredSize() const;  // what it needs to show all of itself

    // What it looks like now, in world space; the alpha is that of the groups around it.
    virtual void Draw(DrawList& list, float alpha) = 0;

    EDrawn Drawn() const override { return EDrawn::CONTROL; }
    void Describe(Fields& field) override;

private:
    RectTransform* _rect;  // on the same object
};
