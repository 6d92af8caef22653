#pragma once

#include <string_view>

#include "engine/Camera.h"
#include "engine/Component.h"

// A surface of interface controls, drawn as one item of the world's order. With a camera it fills that
// camera's view and is scaled with it; without one it lies over everything, and its units in the world are pixels
// of the window, from the lower left corner.
class Canvas : public Component {
public:
    int sortingOrder = 0;
    bool overridesSorting = false;       // a canvas inside another: takes a place of its own in the order
    bool takesTouches = true;            // off, its controls are drawn but not hit
    bool pixelPerfect = false;

    void SetSortingLayer(std::string_view name);
    std::string_view GetSortingLayer() const;
    void SetCamera(Ref<Camera> camera);
    Ref<Camera> GetCamera() const { return _camera; }

    Canvas& Root();                      // the outermost one around it

    EDrawn Drawn() const override { return EDrawn::CANVAS; }
    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class CanvasScaler;
    Ref<Camera> _camera;
    int _sortingLayer = 0;
};
