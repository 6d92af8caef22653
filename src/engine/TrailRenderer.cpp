#include "engine/TrailRenderer.h"

#include <algorithm>

#include "engine/ComponentClasses.h"
#include "engine/DrawList.h"
#include "engine/Fields.h"
#include "engine/Time.h"

namespace {

[[maybe_unused]] const bool knowsTrailRenderer = ComponentClasses::Add<TrailRenderer>("TrailRenderer");

}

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
        Vector3 position = _points[i].position;
        _corners.push_back({position + Vector3(side), {}, faded});
        _corners.push_back({position - Vector3(side), {}, faded});
        if (i == 0) continue;
        int last = int(_corners.size()) - 1;
        for (int corner : {last - 3, last - 2, last - 1, last - 2, last, last - 1}) _triangles.push_back(corner);
    }
    list.AddTriangles(Matrix(), _corners, _triangles, nullptr);
}

void TrailRenderer::Describe(Fields& field) {
    Renderer::Describe(field);
    field("seconds", seconds);
    field("startWidth", startWidth);
    field("endWidth", endWidth);
    field("endColor", endColor);
}
