#pragma once

#include <tuple>
#include <vector>

#include "engine/Math.h"
#include "engine/objects/Object.h"

class Canvas;
class GameObject;
class Graphic;
class Transform;

// Finds what lies on top at a point of the window: the last control that is drawn there and takes touches, or, for the
// eyes, that isn't transparent.
class ControlSearch {
public:
    enum class EFor { TOUCHES, EYES };
    static Ref<Graphic> At(Vector2 screenPoint, EFor purpose = EFor::TOUCHES);

private:
    // Where a canvas lies among all others, from back to front.
    struct Depth {
        bool liesOverAll = false;
        int camera = 0, layer = 0, order = 0;
        float nearness = 0;
        auto operator<=>(const Depth&) const = default;
    };
    struct Surroundings {
        const Canvas* canvas = nullptr;
        Depth depth;
        Vector2 world;             // the point, as the canvas sees it
        bool takesTouches = true;  // the enclosing canvas takes touches
        bool isOpen = true;        // every enclosing group lets touches through
    };

    void Visit(const GameObject& object, Surroundings around);
    bool Enter(const Canvas& canvas, Surroundings& around) const;

    bool IsWanted(const Graphic& control, const Surroundings& around) const;

    EFor _purpose = EFor::TOUCHES;
    Vector2 _point;
    std::vector<const Transform*> _waysToCanvases;  // sorted; the thousands of other objects of a map are left out
    Graphic* _found = nullptr;
    Depth _depth;
};
