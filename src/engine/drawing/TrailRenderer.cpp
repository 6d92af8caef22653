#include "engine/drawing/TrailRenderer.h"

#include <algorithm>
#include <cmath>

#include "engine/Time.h"
#include "engine/drawing/DrawList.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

namespace {

COMPONENT(TrailRenderer);

constexpr float SOLID = 0.7f;  // part of the width; the rest fades to both sides

}  // namespace

void TrailRenderer::Clear() { _points.clear(); }

void TrailRenderer::OnEnable() { Clear(); }

void TrailRenderer::LateUpdate() {
    for (Point& point : _points) point.age += Time::delta;
    std::erase_if(_points, [this](const Point& point) { return point.age >= seconds; });
    Vector3 position = transform->Position();
    if (!_points.empty() && _points.back().position == position) _points.back().age = 0;
    else _points.push_back({position, 0});
}

void TrailRenderer::Draw(DrawList& list) {
    if (_points.size() < 2 || seconds <= 0) return;
    _corners.clear();
    _triangles.clear();
    for (size_t i = 0; i < _points.size(); ++i) {
        Vector2 along = Vector2(_points[std::min(i + 1, _points.size() - 1)].position) -
                        Vector2(_points[i > 0 ? i - 1 : 0].position);
        along = along.Normalized();
        float age = Clamp01(float(_points[i].age) / seconds);
        Vector2 side = Vector2{-along.y, along.x} * (Lerp(startWidth, endWidth, age) / 2);
        Color faded{Lerp(color.r, endColor.r, age), Lerp(color.g, endColor.g, age), Lerp(color.b, endColor.b, age),
                    Lerp(color.a, endColor.a, age)};
        for (float across : {-1.0f, -SOLID, SOLID, 1.0f})
            _corners.push_back({_points[i].position + Vector3(side * across),
                                {},
                                std::abs(across) > SOLID ? faded.WithAlpha(0) : faded});
        if (i == 0) continue;
        int own = int(_corners.size()) - 4, before = own - 4;
        for (int strip = 0; strip < 3; ++strip)
            for (int corner : {before, before + 1, own, own, before + 1, own + 1}) _triangles.push_back(corner + strip);
    }
    list.AddTriangles(Matrix(), _corners, _triangles, nullptr);
}

void TrailRenderer::Describe(Fields& field) {
    Renderer::Describe(field);
    FIELDS(field, seconds, startWidth, endWidth, endColor);
}
