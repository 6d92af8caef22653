#pragma once

#include <cmath>

#include "engine/Math.h"
#include "engine/objects/Object.h"

// Up to four numbers that move together.
struct TweenValue {
    float x = 0, y = 0, z = 0, w = 0;

    TweenValue() = default;
    TweenValue(float x, float y = 0, float z = 0, float w = 0) : x(x), y(y), z(z), w(w) {}
    TweenValue(Vector2 v) : x(v.x), y(v.y) {}
    TweenValue(Vector3 v) : x(v.x), y(v.y), z(v.z) {}
    TweenValue(Color c) : x(c.r), y(c.g), z(c.b), w(c.a) {}
    operator Vector2() const { return {x, y}; }
    operator Vector3() const { return {x, y, z}; }
    operator Color() const { return {x, y, z, w}; }

    friend TweenValue operator+(TweenValue a, TweenValue b) { return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w}; }
    friend TweenValue operator-(TweenValue a, TweenValue b) { return {a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w}; }
    friend TweenValue operator*(TweenValue a, float f) { return {a.x * f, a.y * f, a.z * f, a.w * f}; }
    bool IsNear(TweenValue b) const {
        auto near = [](float p, float q) { return std::fabs(p - q) < 1e-3f; };
        return near(x, b.x) && near(y, b.y) && near(z, b.z) && near(w, b.w);
    }
};

// What of an object a tween moves.
struct TweenProperty {
    TweenValue (*get)(const Object& target);
    void (*set)(Object& target, TweenValue value);
    bool isAngle = false;  // in degrees, back at 0 after a whole turn
};
