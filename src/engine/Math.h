#pragma once

#include <cmath>
#include <numbers>

// Space of the game: x right, y up, the smaller z in front; 1 unit is 1 design pixel; angles in degrees,
// counter-clockwise.

struct Vector2 {
    float x = 0, y = 0;

    friend constexpr Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Vector2 operator-(Vector2 a) { return {-a.x, -a.y}; }
    friend constexpr Vector2 operator*(Vector2 a, float f) { return {a.x * f, a.y * f}; }
    friend constexpr Vector2 operator*(float f, Vector2 a) { return a * f; }
    friend constexpr Vector2 operator/(Vector2 a, float f) { return {a.x / f, a.y / f}; }
    constexpr Vector2& operator+=(Vector2 b) { return *this = *this + b; }
    constexpr Vector2& operator-=(Vector2 b) { return *this = *this - b; }
    friend constexpr bool operator==(const Vector2&, const Vector2&) = default;

    float Length() const { return std::sqrt(x * x + y * y); }
    Vector2 Normalized() const {
        float length = Length();
        return length > 0 ? *this / length : Vector2{};
    }
};

struct Vector3 {
    float x = 0, y = 0, z = 0;

    constexpr Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr Vector3(Vector2 xy, float z = 0) : x(xy.x), y(xy.y), z(z) {}
    constexpr operator Vector2() const { return {x, y}; }

    friend constexpr Vector3 operator+(Vector3 a, Vector3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend constexpr Vector3 operator-(Vector3 a, Vector3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend constexpr Vector3 operator-(Vector3 a) { return {-a.x, -a.y, -a.z}; }
    friend constexpr Vector3 operator*(Vector3 a, float f) { return {a.x * f, a.y * f, a.z * f}; }
    friend constexpr Vector3 operator*(float f, Vector3 a) { return a * f; }
    friend constexpr Vector3 operator/(Vector3 a, float f) { return {a.x / f, a.y / f, a.z / f}; }
    constexpr Vector3& operator+=(Vector3 b) { return *this = *this + b; }
    constexpr Vector3& operator-=(Vector3 b) { return *this = *this - b; }
    friend constexpr bool operator==(const Vector3&, const Vector3&) = default;

    float Length() const { return std::sqrt(x * x + y * y + z * z); }
    Vector3 Normalized() const {
        float length = Length();
        return length > 0 ? *this / length : Vector3{};
    }
};

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    friend constexpr Color operator*(Color p, Color q) { return {p.r * q.r, p.g * q.g, p.b * q.b, p.a * q.a}; }
    friend constexpr bool operator==(const Color&, const Color&) = default;
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
};

// A rectangle with its lower left corner.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    constexpr float Right() const { return x + width; }
    constexpr float Top() const { return y + height; }
    constexpr Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    constexpr Vector2 Size() const { return {width, height}; }
    constexpr bool Contains(Vector2 p) const { return p.x >= x && p.x < Right() && p.y >= y && p.y < Top(); }
    friend constexpr bool operator==(const Rect&, const Rect&) = default;
};

// Where the axes and the origin of one space lie in another.
struct Matrix {
    Vector3 right{1, 0, 0}, up{0, 1, 0}, forward{0, 0, 1}, origin;

    constexpr Vector3 Direction(Vector3 v) const { return right * v.x + up * v.y + forward * v.z; }
    constexpr Vector3 Point(Vector3 v) const { return Direction(v) + origin; }
    friend constexpr bool operator==(const Matrix&, const Matrix&) = default;
    friend constexpr Matrix operator*(const Matrix& outer, const Matrix& inner) {
        return {outer.Direction(inner.right), outer.Direction(inner.up), outer.Direction(inner.forward),
                outer.Point(inner.origin)};
    }

    // Of a flattened space (a scale of 0), the flat directions give 0 instead of nothing sensible.
    Matrix Inverse() const;

    static Matrix Rotation(Vector3 degrees);  // about z first, then x, then y
    Vector3 Angles() const;                   // the inverse of Rotation, each from 0 to 360
};

inline float ToRadians(float degrees) { return degrees * (std::numbers::pi_v<float> / 180); }
inline float ToDegrees(float radians) { return radians * (180 / std::numbers::pi_v<float>); }
inline float Lerp(float from, float to, float part) { return from + (to - from) * part; }
inline float Clamp01(float value) { return value < 0 ? 0 : value > 1 ? 1 : value; }
