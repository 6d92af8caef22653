#pragma once

#include <string_view>

#include "engine/drawing/Camera.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/Component.h"

// A surface of interface controls, drawn as one item of the world's order. With a camera it fills that
// camera's view and is scaled with it; without one it lies over everything, and its units in the world are pixels
// of the window, from the lower left corner.
class Canvas : public Component {
public:
    Canvas();
    ~Canvas() override;

    int sortingOrder = 0;
    bool overridesSorting = false;  // a canvas inside another: takes a place of its own in the order
    bool takesTouches = true;       // when false, its controls are drawn but take no input
    bool standsInWorld = false;     // stays where its object is, like a sprite, and fills no view
    bool pixelPerfect = false;

    void SetSortingLayer(std::string_view name);
    std::string_view GetSortingLayer() const;
    void SetCamera(Ref<Camera> camera);
    Ref<Camera> GetCamera() const { return _camera; }

    Canvas& Root() const;        // the outermost one around it
    Ref<Camera> SeenBy() const;  // null for an overlay canvas
    // What the window shows of the world where this canvas is, and the way there from pixels of the window.
    Rect View() const;
    Vector2 ScreenToWorld(Vector2 point) const;
    Vector2 WorldToScreen(Vector2 point) const;

    int SortingLayerIndex() const { return _sortingLayer; }
    bool IsShownBy(const Camera* camera) const;  // null stands for the overlay

    EDrawn Drawn() const override { return EDrawn::CANVAS; }
    void Describe(Fields& field) override;

private:
    friend class RectTransform;
    void Fit();  // stretches a root canvas over its camera's view

    // What it was fitted to, and the result: as long as nobody changes either, there is nothing to do.
    struct Fitted {
        const Camera* camera = nullptr;
        Vector3 cameraPlace, cameraRight;
        float cameraSize = 0, fieldOfView = 0;
        int windowWidth = 0, windowHeight = 0;
        Vector2 reference;
        float match = 0;
        const Transform* parent = nullptr;
        Vector2 pivot, size;
        Vector3 place, scale;
        bool operator==(const Fitted&) const = default;
    };

    RectTransform* _rect;
    Ref<Camera> _camera;
    int _sortingLayer = 0;
    Fitted _fitted;
};
