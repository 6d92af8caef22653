#include "engine/drawing/Renderer.h"

#include "engine/values/Fields.h"

void Renderer::Describe(Fields& field) {
    std::string layer(GetSortingLayer());
    field("color", color);
    field("material", material);
    field("sortingLayer", layer);
    field("sortingOrder", sortingOrder);
    field("visible", _visible);
    SetSortingLayer(layer);
}
