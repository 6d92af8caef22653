#pragma once

#include <string_view>

#include "engine/Math.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/SortingLayer.h"
#include "engine/objects/Component.h"

class DrawList;

// Something that is drawn. Sprites, meshes, images, texts, skeletons and particles share one order: sorting
// layer, then order, then world z (the smaller in front), then the tree.
class Renderer : public Component {
public:
    Color color;
    Ref<Material> material;  // null draws plainly
    int sortingOrder = 0;

    void SetSortingLayer(std::string_view name) { _sortingLayer = SortingLayer::IndexOf(name); }
    std::string_view GetSortingLayer() const { return SortingLayer::NameOf(_sortingLayer); }
    int SortingLayerIndex() const { return _sortingLayer; }

    // Hides it without switching anything off.
    void SetVisible(bool visible) { _visible = visible; }
    bool IsVisible() const { return _visible; }

    void SetAlpha(float alpha) { color.a = alpha; }

    // What it looks like now, in world space.
    virtual void Draw(DrawList& list) = 0;

    // One that is drawn among the controls of its canvas, in the order of the tree, and not by itself.
    virtual bool IsAmongControls() const { return false; }

    EDrawn Drawn() const override { return EDrawn::RENDERER; }
    void Describe(Fields& field) override;

private:
    int _sortingLayer = 0;
    bool _visible = true;
};
