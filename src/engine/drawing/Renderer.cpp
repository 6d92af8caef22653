#include "engine/drawing/Renderer.h"

#include "engine/values/Fields.h"

void Renderer::Describe(Fields& field) {
    std::string layer(GetSortingLayer());
    FIELDS(field, color, material);
    field("sortingLayer", layer);
    FIELDS(field, sortingOrder, _visible);
    SetSortingLayer(layer);
}
