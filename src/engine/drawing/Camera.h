#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/Math.h"
#include "engine/drawing/ChangedParts.h"
#include "engine/drawing/DrawList.h"
#include "engine/drawing/Texture.h"
#include "engine/objects/Component.h"

// Looks at the world from its object. The picture is half as high as the size says twice; its width follows the window.
class Camera : public Component {
public:
    static Ref<Camera> Main();  // the active one on an object tagged MainCamera, else the first

    float size = 320;  // half the visible height, in units
    int depth = 0;     // cameras draw in this order
    Color background{0, 0, 0, 1};
    bool clears = true;  // when false, it draws over the earlier cameras' picture
    bool perspective = false;
    float fieldOfView = 60;                        // degrees, for a perspective one
    uint32_t layers = 0x7f;                        // sorting layers that it sees, a bit for each: all but Light
    void SeeOnly(std::string_view sortingLayers);  // "UI,Popup"; in a template: sees=UI,Popup

    // With one of Texture::CreateTarget it draws there in every frame, before the cameras of the window.
    Ref<Texture> target;
    std::function<void()> beforeDrawing;  // in every frame that is drawn, after LateUpdate

    // Screen points are pixels of the window from its lower left corner.
    Vector3 ScreenToWorld(Vector2 point) const;
    Vector2 WorldToScreen(Vector3 point) const;
    Rect View() const;  // what it sees of the world at z = 0

    // One picture of what it sees now, also while it is switched off.
    Ref<Texture> Render(int width, int height);

    void Describe(Fields& field) override;

    // For the window: all cameras in their order; finding what one sees in a picture of so many pixels; painting that.
    static const std::vector<Ref<Camera>>& InUse();
    const DrawList& Collect(int width, int height);
    void CollectForTarget();
    void Paint() const;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    DrawList::View ViewFor(int width, int height) const;
    DrawList _list;         // keeps its memory from frame to frame
    ChangedParts _changes;  // in its target
};
