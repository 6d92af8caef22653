#pragma once

#include <vector>

#include "engine/drawing/DrawList.h"
#include "engine/drawing/Renderer.h"

// A fading band behind a moving object.
class TrailRenderer : public Renderer {
public:
    float seconds = 0.3f;  // how long a piece of it stays
    float startWidth = 20, endWidth = 0;
    Color endColor{1, 1, 1, 0};

    void Clear();

    void Draw(DrawList& list) override;
    void Describe(Fields& field) override;

protected:
    void OnEnable() override;
    void LateUpdate() override;

private:
    struct Point {
        Vector3 position;
        double age;
    };
    std::vector<Point> _points;  // the oldest first
    std::vector<DrawList::Corner> _corners;
    std::vector<int> _triangles;
};
